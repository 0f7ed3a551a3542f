import { Interfaces } from '../../core/events/Interfaces';
import { Rectangle } from '../../core/geometry/Rectangle';
import { StringUtils } from '../../core/utils/StringUtils';
import { letsTapPass } from '../input/letTapPass';
import type { BaseContainer } from '../renderer/base';
import { freeBuffers } from '../renderer/rebuild';
import { Resolution } from '../stage/Resolution';
import './markers';
import { Visibility } from './Visibility';
import { VisibilityController } from './VisibilityController';

export type Constructor<T> = new (...args: any[]) => T;

/** Converts a length from a configuration. Anything that isn't a number becomes 0. */
const toNumber = (value: unknown): number => Number(value) || 0;

/**
 * Mixin with the common features of all display objects. Each object has a name, a position and a size that
 * layouts set, and several visibility sources. Position and size don't depend on the drawing.
 * Each feature has a hook that is called immediately after a real change. `mark` is part of the generated
 * names.
 */
export function displayed<T extends Constructor<BaseContainer>>(Base: T, mark: string) {
  class Displayed extends Base {
    /** The number of created objects. */
    static _componentId = 0;

    protected _x = 0;
    protected _y = 0;
    protected _width = 0;
    protected _height = 0;
    private _objectName = '';
    private _visibility: VisibilityController | undefined;

    constructor(...args: any[]) {
      super(...args);
      this._objectName = `${this.toClassName()}${mark}${Displayed._componentId++}`;
      this.eventMode = 'static';
    }

    /**
     * Created when it is first needed. Most objects don't need it, and thousands of them use less memory
     * without it.
     */
    get visibility(): VisibilityController {
      if (this._visibility) return this._visibility;
      const visibility = (this._visibility = new VisibilityController());
      visibility.process(Visibility.CORE, true);
      if (!this.destroyed) visibility.addEvent('change', this.eventListenerVisibility, this);
      return visibility;
    }

    toClassName(): string {
      return StringUtils.extractClassName(this);
    }

    override toString(): string {
      return `[- ${this.toClassName()} -]`;
    }

    /** Doesn't remove the object from its parent and doesn't change its children. */
    destructor(): void {
      if (this.destroyed) return;
      this.destroyed = true;
      this.release();
    }

    /** Called once by the destructor to release everything. */
    protected release(): void {
      this.hitArea = null;
      this.mask = null;
      freeBuffers(this.renderGroup);
      this._visibility?.destructor();
    }

    override get name(): string {
      return this._objectName;
    }

    override set name(value: string) {
      this._objectName = value;
    }

    /** The renderer's name of the object. Components with a text use this property for the text. */
    override get label(): string {
      return this._objectName;
    }

    override set label(value: string) {
      this._objectName = value;
    }

    // A drawing that is destroyed during an animation has no scale or position any more.

    get scaleX(): number {
      return this.scale?.x ?? 1;
    }

    set scaleX(value: number) {
      if (this.scale) this.scale.x = value;
    }

    get scaleY(): number {
      return this.scale?.y ?? 1;
    }

    set scaleY(value: number) {
      if (this.scale) this.scale.y = value;
    }

    get clickable(): boolean {
      return this.eventMode !== 'passive';
    }

    set clickable(value: boolean) {
      this.eventMode = value ? 'static' : 'passive';
    }

    /**
     * True if the object currently accepts touches. An object that has just appeared ignores them for a
     * moment.
     */
    get takesTouch(): boolean {
      return this.clickable && !letsTapPass(this);
    }

    override get width(): number {
      return this._width;
    }

    override set width(value: number) {
      this.setSize(value, this._height);
    }

    override get height(): number {
      return this._height;
    }

    override set height(value: number) {
      this.setSize(this._width, value);
    }

    override setSize(width: number, height: number): void {
      const newWidth = toNumber(width);
      const newHeight = toNumber(height);
      const horizontal = newWidth !== this._width;
      const vertical = newHeight !== this._height;
      if (!horizontal && !vertical) return;
      this.renderSize(newWidth, newHeight);
      this.drawSize(horizontal, vertical);
    }

    /** Stores a new size before the hook is called. */
    renderSize(width: number, height: number): void {
      this._width = width;
      this._height = height;
    }

    override get x(): number {
      return this._x;
    }

    override set x(value: number) {
      this.setPosition(value, this._y);
    }

    override get y(): number {
      return this._y;
    }

    override set y(value: number) {
      this.setPosition(this._x, value);
    }

    setPosition(x: number, y: number): void {
      const newX = toNumber(x);
      const newY = toNumber(y);
      const horizontal = newX !== this._x;
      const vertical = newY !== this._y;
      if (!horizontal && !vertical) return;
      this._x = newX;
      this._y = newY;
      this.position?.set(newX, newY);
      this.drawPosition(horizontal, vertical);
    }

    /** True if all visibility sources are visible. Setting it only changes the object's own source. */
    override get visible(): boolean {
      return super.visible;
    }

    override set visible(value: boolean) {
      if (this.destroyed) super.visible = value;
      else this.visibility.process(Visibility.CORE, value);
    }

    eventListenerVisibility(_type: string, _target: unknown, visible: boolean): void {
      if (visible === super.visible) return;
      super.visible = visible;
      this.drawVisibility(visible);
    }

    /** Returns the area of the drawing, in canvas coordinates or relative to the corner of another object. */
    getRect(targetCoordinateSpace?: BaseContainer | null): Rectangle {
      const { x, y, width, height } = this.getBounds();
      const rect = new Rectangle(x, y, width, height);
      if (targetCoordinateSpace) {
        const stage = Resolution.stage;
        const origin = targetCoordinateSpace === stage ? stage : targetCoordinateSpace.getBounds();
        rect.x -= origin.x;
        rect.y -= origin.y;
      }
      return rect;
    }

    drawVisibility(_value: boolean): void {}

    drawPosition(_horizontal: boolean, _vertical: boolean): void {}

    drawSize(_horizontal: boolean, _vertical: boolean): void {}
  }
  Interfaces.mark(
    Displayed,
    'INamed',
    'IClickable',
    'IDisplayObject',
    'IVisible',
    'IFastPosition',
    'IFastResize',
    'IDestructor',
  );

  return Displayed;
}
