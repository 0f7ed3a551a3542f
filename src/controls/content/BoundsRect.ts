/*
 * Holds a position, size and scale, and tells listeners when one of them changes. The setters
 * compare with the old value and pass real changes to `noteChange`, which raises the event at once
 * or leaves that to a later call of `refresh`. Moves and scale changes raise the same "resize"
 * event as changes of size.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';

/** Rectangle that layouts can size, place and scale like a component. It draws nothing. Raises "resize". */
export class BoundsRect extends EventCaller {
  private _x = 0;
  private _y = 0;
  private _width = 0;
  private _height = 0;
  private _scale = 1;
  /** True after the first change. Never reset. */
  private _changed = false;

  /** If `_autoRefresh` is true, every change raises "resize" immediately. */
  constructor(private readonly _autoRefresh = false) {
    super();
  }

  override toString(): string {
    return `[- BoundsRect x='${this._x}' y='${this._y}' width='${this._width}' height='${this._height}' -]`;
  }

  get x(): number {
    return this._x;
  }

  set x(value: number) {
    this.setPosition(value, this._y);
  }

  get y(): number {
    return this._y;
  }

  set y(value: number) {
    this.setPosition(this._x, value);
  }

  get width(): number {
    return this._width;
  }

  set width(value: number) {
    this.setSize(value, this._height);
  }

  get height(): number {
    return this._height;
  }

  set height(value: number) {
    this.setSize(this._width, value);
  }

  get scale(): number {
    return this._scale;
  }

  /**
   * Only stored and reported: width and height keep their values.
   */
  set scale(value: number) {
    if (value === this._scale) return;
    this._scale = value;
    this.noteChange();
  }

  /**
   * Changes both sides with one event. Setting `width` and then `height` can raise two, the first
   * with the old height.
   */
  setSize(width: number, height: number): void {
    if (width === this._width && height === this._height) return;
    this._width = width;
    this._height = height;
    this.noteChange();
  }

  setPosition(x: number, y: number): void {
    if (x === this._x && y === this._y) return;
    this._x = x;
    this._y = y;
    this.noteChange();
  }

  /**
   * By default it stays silent until something has changed for the first time; after that, each
   * call raises the event. With false it raises the event in any case and also counts as that
   * first change.
   */
  refresh(onlyChanged = true): void {
    if (!onlyChanged) this._changed = true;
    if (this._changed) this.callEvent(SimpleCall.RESIZE);
  }

  private noteChange(): void {
    this._changed = true;
    if (this._autoRefresh) this.refresh();
  }
}

Interfaces.mark(BoundsRect, 'IFastResize', 'IFastPosition');
