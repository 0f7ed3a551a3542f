/*
 * Runs a popout through its delays, its placement and its show and hide animations. `start` only
 * waits and raises "show"; the owner then calls `show`, which places the target and starts the
 * animation. `hide` plays the closing animation, and `close` resets the state at its end. `_place`
 * decides whether the popout counts as open, while `_opening` and `_closing` mark a running
 * animation. Controllers that share a target coordinate through the close event of the target, so
 * a target without events can't be taken over this way.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { PopoutAnimation, type PopoutTarget } from '../animation/PopoutAnimation';
import { PopoutEffect } from '../animation/PopoutEffect';
import { PopoutStyle } from '../animation/PopoutStyle';
import { PopoutLayouter, type PopoutPlace, type PopoutRect } from './PopoutLayouter';

export interface Popout extends PopoutTarget {
  readonly width: number;
  readonly height: number;
  readonly pivot?: { readonly x: number; readonly y: number };
}

/**
 * Shows a popout next to its anchor or at the pointer, and hides it again. Raises "opened" and "closed" at
 * the end of the animation.
 * If the style has delays, raises "show" and "hide" after them. The owner must then show or hide the popout.
 * Several controllers may share a popout. It belongs to the last one that showed it.
 */
export class PopoutController extends EventCaller {
  /**
   * Set from `show` until `close`, so it is still set during the hide animation.
   */
  private _place: PopoutPlace | undefined;
  private _direction = '';
  private _opening = false;
  private _closing = false;
  private _showDelay: Delay | undefined;
  private _hideDelay: Delay | undefined;
  private _area: Readonly<PopoutRect> | null | undefined;
  /** The position of the pointer when the popout was shown. */
  private _pointer: PopoutRect | undefined;

  constructor(
    private _target?: Popout | null,
    private readonly _style: PopoutStyle = PopoutStyle.ZERO,
    private _around?: PopoutRect | null,
    private _root?: unknown,
  ) {
    super();
  }

  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    // The listeners are removed through `_target`, so the fields may be cleared only after that.
    this.stopDelays();
    this.listen(SimpleCall.CLOSE, false);
    this.listen(SimpleCall.RESIZE, false);
    if (this.opened) PopoutAnimation.clear(this._target);
    this._opening = this._closing = false;
    this._place = this._target = this._around = this._root = this._area = undefined;
  }

  get target(): Popout | null | undefined {
    return this._target;
  }

  set target(value: Popout | null | undefined) {
    if (value === this._target) return;
    // The listeners and the animation belong to the current target and would be left on it.
    if (this.opened) QVLog.error('Your cant switch target while popout opened!', this);
    else this._target = value;
  }

  get opening(): boolean {
    return this._opening;
  }

  get closing(): boolean {
    return this._closing;
  }

  get opened(): boolean {
    return this._place !== undefined;
  }

  /** True if the popout is visible or will soon appear. */
  get active(): boolean {
    // Remains true during the hide animation, because `_place` is cleared only at its end.
    return this._showDelay !== undefined || this._opening || this.opened;
  }

  setAround(element: PopoutRect | null | undefined): void {
    this._around = element;
  }

  /** Sets the limits for the position. See `PopoutLayouter`. */
  setArea(area: Readonly<PopoutRect> | null | undefined): void {
    this._area = area;
  }

  /** Sets the container of the popout. */
  setRoot(container: unknown): void {
    this._root = container;
  }

  /** Starts the delay of the style. Returns false if there is none. */
  start(): boolean {
    if (this.destroyed || this.opened) return false;
    // A delay that is already running is kept, so repeated calls don't start it again.
    if (this._style.delay > 0) this._showDelay ??= Delay.wait(this._style.delay, this.eventShowDelay, this);
    return this._showDelay !== undefined;
  }

  show(direction: string = this._style.direction, instantly = false): void {
    if (this.destroyed) return;
    const target = this._target;
    if (!target) {
      QVLog.error('Why are there no targets in the popout controller? [show]', this);
      return;
    }
    // Also stops an earlier automatic hide, so showing an open popout again restarts that time.
    this.stopDelays();
    if (!this.opened) this.claim(target);
    // The end of the old hide animation would otherwise close the popout that is being shown
    // again.
    if (this._closing) PopoutAnimation.clear(target);
    // Keeps a resize during the placement from calling `draw`, and avoids a second registration
    // below.
    this.listen(SimpleCall.RESIZE, false);
    this._direction = direction;
    // `findPlace` reads the pointer again for each `show`, but later calls of `draw` reuse it. The
    // popout therefore doesn't follow the pointer when it resizes.
    this._pointer = undefined;
    const place = (this._place = this.findPlace(target));
    // Must be read before the flags change. It is true if this call interrupts an animation.
    const finalize = this._opening || this._closing;
    this._closing = false;
    this._opening = true;
    target.visible = true;
    this.listen(SimpleCall.RESIZE, true);
    const { autoHide, show } = this._style;
    if (autoHide > 0) this._hideDelay = Delay.wait(autoHide, this.eventHideDelay, this);
    const effect = instantly ? PopoutEffect.INSTANTLY : show;
    PopoutAnimation.show(target, place, effect, finalize, this.eventOpened, this);
  }

  hide(instantly = false): void {
    if (this.destroyed) return;
    // Done even if nothing is open, so hiding during the delay prevents the "show" event.
    this._showDelay?.destructor();
    this._showDelay = undefined;
    const place = this._place;
    if (!place) return;
    this.stopDelays();
    const target = this._target;
    if (!target) {
      QVLog.error('Why are there no targets in the popout controller? [hide]', this);
      return;
    }
    const finalize = this._opening || this._closing;
    // From here on `draw` does nothing, so the popout keeps its place while it disappears.
    this._closing = true;
    this._opening = false;
    target.visible = true;
    const effect = instantly ? PopoutEffect.INSTANTLY : this._style.hide;
    PopoutAnimation.hide(target, place, effect, finalize, this.eventHidden, this);
  }

  /** Updates the position of an open popout. */
  draw(): void {
    const target = this._target;
    if (!this.opened || this._closing || !target) return;
    // A resize caused by the new placement would otherwise call this method again.
    this.listen(SimpleCall.RESIZE, false);
    this._place = this.findPlace(target);
    PopoutAnimation.show(target, this._place, PopoutEffect.INSTANTLY);
    // The instant call has no callback, so the end of an unfinished opening is reported here.
    if (this._opening) this.eventOpened();
    // A listener of "opened" may have closed the popout in the meantime.
    if (this.opened) this.listen(SimpleCall.RESIZE, true);
  }

  private findPlace(target: Popout): PopoutPlace {
    const around = this._around
      ? PopoutLayouter.generateAreaInResolution(this._around, this._style.padding, this._root ?? undefined)
      : (this._pointer ??= PopoutLayouter.generateMousePosition());
    const place = PopoutLayouter.layout(target, this._direction, around, this._area);
    // The pivot shifts the drawing against its position. With a pivot of 20, a place at 100
    // becomes 120.
    place.x += target.pivot?.x ?? 0;
    place.y += target.pivot?.y ?? 0;
    return place;
  }

  /** Takes the popout from the controller that currently shows it. */
  private claim(target: Popout): void {
    this.listen(SimpleCall.CLOSE, false);
    // The previous controller receives this in `eventTargetClose` and gives up its state. The
    // value false tells it not to remove the popout, which is about to be shown here. The own
    // listener is off during the call.
    if (Interfaces.check(target, 'IEventCaller')) target.callEvent(SimpleCall.CLOSE, false);
    this.listen(SimpleCall.CLOSE, true);
  }

  private listen(type: string, on: boolean): void {
    const target = this._target;
    // A target without events is neither taken over nor placed again after a resize.
    if (!Interfaces.check(target, 'IEventCaller')) return;
    const listener = type === SimpleCall.CLOSE ? this.eventTargetClose : this.draw;
    if (on) target.addEvent(type, listener, this);
    else target.removeEvent(type, listener, this);
  }

  private close(remove: boolean): void {
    if (!this.opened) return;
    // The whole state is reset before "closed" is raised, so a listener may call `show` again at
    // once.
    this._place = undefined;
    this._opening = this._closing = false;
    this.stopDelays();
    PopoutAnimation.clear(this._target, remove);
    this.listen(SimpleCall.CLOSE, false);
    this.listen(SimpleCall.RESIZE, false);
    this.callEvent(SimpleCall.CLOSED);
  }

  private stopDelays(): void {
    this._showDelay?.destructor();
    this._hideDelay?.destructor();
    this._showDelay = this._hideDelay = undefined;
  }

  private eventShowDelay(): void {
    // Cleared before the event, because the owner usually calls `show` from it and the delay is
    // already over.
    this._showDelay = undefined;
    this.callEvent(SimpleCall.SHOW);
  }

  private eventHideDelay(): void {
    this._hideDelay = undefined;
    this.callEvent(SimpleCall.HIDE);
  }

  private eventOpened(): void {
    this._opening = false;
    this.callEvent(SimpleCall.OPENED);
  }

  private eventHidden(): void {
    this.close(true);
  }

  private eventTargetClose(_type: string, _target: unknown, remove: unknown): void {
    // Only an explicit true removes the popout. Other data, such as null, just ends the control
    // over it.
    this.close(remove === true);
  }
}
