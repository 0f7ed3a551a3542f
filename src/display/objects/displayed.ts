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

/** What configurations hand over as a length: anything that is not a number counts as 0. */
const toNumber = (value: unknown): number => Number(value) || 0;

/**
 * What every display base has in common, whatever the renderer's class: a name, a position and a size that a layout
 * sets and that don't follow the drawing, a visibility with several sources, and a hook for each that runs at once
 * when a value really changes. The mark stands in the generated names.
 */
export function displayed<T extends Constructor<BaseContainer>>(Base: T, mark: string) {
  class Displayed extends Base {
    /** How many objects of this base have been made. */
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

    /** Made when it is first needed: most objects just show, and thousands of them fit the caches better without. */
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

    /** Neither leaves the parent nor touches the children. */
    destructor(): void {
      if (this.destroyed) return;
      this.destroyed = true;
      this.release();
    }

    /** What the destructor lets go of, once. */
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

    /** What the renderer calls the name; components with a text have that here. */
    override get label(): string {
      return this._objectName;
    }

    override set label(value: string) {
      this._objectName = value;
    }

    // A drawing that is destroyed in the middle of a transition has neither scale nor position any more.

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

    /** Whether a touch reaches it now: what has just come lets one pass. */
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

    /** Takes a new size over, before the hook hears of it. */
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

    /** Whether all sources of the visibility say so; writing changes the object's own source. */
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

    /** The bounds of what is drawn, on the drawing surface or seen from the corner of another object. */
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
