/*
 * Turns touches on a panel into one of two results, thrown or returned. begin() notes where and
 * when the touch started and listens on the stage, onMove() shifts the panel once the touch counts
 * as a drag, and onUp() decides the result. During a drag and on the way back, the position and
 * alpha change together through the offset setter.
 */
import { gsap } from 'gsap';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';

/** A touch that is shorter than this is a flick, otherwise a drag. */
const FLICK_MS = 200;
const MINIMAL_TRAVEL = 20;
const TRAVEL_TO_HIDE = 100;
const SLIDE_AWAY = 400;
const RETURN_TIME = 0.2;
/** Alpha after a drag by the full height. */
const MINIMAL_ALPHA = 0.3;

interface Sheet {
  y: number;
  alpha: number;
  readonly height: number;
}

/** Lets the player drag a panel down to close it. */
export class SwipeAway {
  private readonly _touch = new Subscriptions(this);
  private _following = false;
  private _offset = 0;
  private _restingY = NaN;
  /**
   * Pointer position at which the drag began, or NaN while the touch isn't a drag.
   */
  private _dragStart = NaN;
  private _downY = 0;
  private _downTime = 0;

  constructor(
    private readonly _sheet: Sheet,
    private readonly _onThrown: () => void,
    private readonly _onReturned: () => void,
  ) {}

  /** Distance between the panel and its normal position. */
  get offset(): number {
    return this._offset;
  }

  set offset(value: number) {
    if (value === this._offset) return;
    this._offset = value;
    this._sheet.y = this._restingY + value;
    // At a height of 400, an offset of 100 gives 1 - 0.7 * 100 / 400 = 0.825.
    this._sheet.alpha = 1 - ((1 - MINIMAL_ALPHA) * value) / this._sheet.height;
  }

  begin({ stageY }: ClickData): void {
    if (this._following) return;
    gsap.killTweensOf(this);
    this._following = true;
    // The panel may be caught on its way back. At y 150 with an offset of 50, the resting position
    // is still 100.
    this._restingY = this._sheet.y - this._offset;
    this._dragStart = NaN;
    this._downY = stageY;
    this._downTime = performance.now();
    this._touch.on(Resolution.stage, { [MouseCall.MOVE]: this.onMove, [MouseCall.UP]: this.onUp });
  }

  letGo(): void {
    this._following = false;
    this._touch.clear();
  }

  /** Moves the panel down. The owner fades it out. */
  slideAway(duration: number): void {
    const y = this._sheet.y + SLIDE_AWAY;
    Resolution.registerAnimation(gsap.to(this._sheet, { y, duration, ease: 'none' }));
  }

  /** Moves the panel back immediately. Doesn't change its alpha. */
  reset(): void {
    this.letGo();
    gsap.killTweensOf(this);
    // Before the first touch there is no resting position, and NaN must not reach the panel.
    if (!Number.isNaN(this._restingY)) this._sheet.y = this._restingY;
    this._offset = 0;
    this._restingY = NaN;
  }

  private get isFlick(): boolean {
    return performance.now() - this._downTime <= FLICK_MS;
  }

  private onMove(_type: string, _stage: unknown, { stageY }: ClickData): void {
    // Measures from where the drag began, so the panel doesn't jump by the travel before it.
    // Upward moves stop at 0.
    if (!Number.isNaN(this._dragStart)) this.offset = Math.max(0, stageY - this._dragStart);
    else if (!this.isFlick && stageY - this._downY > MINIMAL_TRAVEL) this._dragStart = stageY;
  }

  private onUp(_type: string, _stage: unknown, { stageY }: ClickData): void {
    this.letGo();
    if (this._offset > TRAVEL_TO_HIDE || (this.isFlick && stageY - this._downY > MINIMAL_TRAVEL))
      this._onThrown();
    else if (!this._offset) this._onReturned();
    else {
      // Animates the offset of this object, so its setter restores the position and the alpha
      // together.
      const back = { offset: 0, duration: RETURN_TIME, ease: 'sine.in', onComplete: this._onReturned };
      Resolution.registerAnimation(gsap.to(this, back));
    }
  }
}
