/*
 * Turns presses, drags and wheel turns on a track into a value, and places the thumb by that
 * value. A pointer position or step becomes a wanted value, is checked against limits and
 * forbidden ranges, and reaches the value setter directly in a drag or through a short tween
 * otherwise. The setter only invalidates the properties; drawProperties() passes them to the line
 * and the thumb. At most one tween runs at a time, and steps continue from its target instead of
 * the current value. A press owns the stage listeners until endGesture() clears them.
 */
import { gsap } from 'gsap';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Direction } from '../../core/geometry/Direction';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { Delay } from '../../core/time/Delay';
import { MathQV } from '../../core/utils/MathQV';
import type { ClickData } from '../../display/objects/ClickData';
import { HitArea } from '../../display/objects/HitArea';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { skinned } from '../../framework/components/skinned';
import { Button } from '../buttons/Button';
import { Style } from '../contracts/Style';
import { ProgressBar } from '../progress/ProgressBar';
import { SliderUtils, type ForbiddenList } from './SliderUtils';

declare module '../../core/events/Interfaces' {
  interface Markers {
    ISliderRail: object;
  }
}

/** In seconds. */
const JUMP_TIME = 0.1;
/**
 * Pause between two steps of a held tap, as walk() passes it to Delay.wait.
 */
const STEP_DELAY = 150;
/**
 * Without snap intervals, a wheel turn moves the value by a tenth of the range, such as 5 for a
 * range from 0 to 50.
 */
const WHEEL_STEPS = 10;

/**
 * Track and thumb of a slider. Raises "change" when the player has changed the value, "start" and "stop" for
 * a drag, and "switch" whenever the thumb is placed.
 */
export class SliderRail extends skinned(ComplexQVComponent) {
  static readonly INCREASE = 'inc';
  static readonly DECREASE = 'dec';

  /** Single values, and pairs with the limits of a range. */
  forbidden: ForbiddenList = null;
  /** One step, or the allowed values separated by "|". */
  snapIntervals = '';
  /** If true, a tap outside the thumb moves it step by step towards the finger. Otherwise the thumb jumps. */
  snapChangeOnClick = false;

  private _value = 0;
  private _minimum = 0;
  private _maximum = 1;
  private _direction: string = Direction.HORIZONTAL;
  private _type: string = SliderRail.INCREASE;
  private _enabled = true;
  private _padding = PixelPadding.ZERO;
  private _thumbSize = PixelSize.ZERO;
  private readonly _line = new ProgressBar();
  private readonly _thumb = new Button();
  /** Listeners during a drag or a held tap. */
  private readonly _gesture = new Subscriptions(this);
  /**
   * True from startGesture() to endGesture(). Meanwhile further presses and wheel turns are
   * ignored, so that a second finger can't start another drag.
   */
  private _held = false;
  /**
   * The value lags behind the target until the tween ends, so both the tween and its target are
   * kept.
   */
  private _jump: { readonly tween: gsap.core.Tween; readonly target: number } | undefined;
  private _nextStep: Delay | undefined;

  override destructor(): void {
    if (this.destroyed) return;
    this.stopJump();
    this.endGesture();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    this._line.style = `${this.style}Line`;
    this._thumb.style = `${this.style}Thumb`;
    this._thumb.hideLabel = true;
    // The area is empty until drawLayout() below gives it a size through drawHitArea().
    this.hitArea = new HitArea(0, 0, 0, 0, this.clickable);
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
    this.addChild(this._line, this._thumb);
    this.addEvent(MouseCall.DOWN, this.eventListenerDown, this);
    if (!AppInfo.mobile) this.addEvent(MouseCall.WHEEL, this.eventListenerWheel, this);
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const thumbSize = this._configurator!.size(Style.THUMB_SIZE);
    if (!thumbSize) {
      throw new Error(
        `Set the style ${Style.THUMB_SIZE} for SliderRail (theme: '${this.theme}', style: '${this.style}')`,
      );
    }
    // Kept as the style gives it. drawLayout() converts it with conv each time, and track does the
    // same for the padding.
    this._thumbSize = thumbSize;
    this._padding = this._configurator!.padding(Style.PADDING, PixelPadding.ZERO);
  }

  // Properties

  get value(): number {
    return this._value;
  }

  /**
   * Keeps four decimals and doesn't apply the limits, so callers correct the value first. The
   * tween of jumpTo() also writes here, on each of its updates. An equal value causes no redraw,
   * and "change" is left to the callers.
   */
  set value(value: number) {
    const rounded = MathQV.round(Number(value), 4);
    if (rounded === this._value) return;
    this._value = rounded;
    this.invalidateProperties();
  }

  get minimum(): number {
    return this._minimum;
  }

  set minimum(value: number) {
    this._minimum = Number(value);
    this.invalidateProperties();
  }

  get maximum(): number {
    return this._maximum;
  }

  set maximum(value: number) {
    this._maximum = Number(value);
    this.invalidateProperties();
  }

  get direction(): string {
    return this._direction;
  }

  set direction(value: string) {
    this._direction = value;
    this.invalidateLook();
  }

  /** "dec" has the maximum at the left or at the bottom. */
  get type(): string {
    return this._type;
  }

  set type(value: string) {
    this._type = value;
    this.invalidateLook();
  }

  /** Only changes the look. */
  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = value;
    this.invalidateStyles();
  }

  getThumbPositionX(): number {
    return this._thumb.x + this._thumb.width / 2;
  }

  getThumbPositionY(): number {
    return this._thumb.y + this._thumb.height / 2;
  }

  /**
   * Adds the limits and forbidden ranges of this rail. With limits 0 and 10, a forbidden pair 3
   * and 7 and a current value of 2, a wanted 4 gives 7, because the move goes up. With `nearest`
   * it gives 3, because 4 is closer to that end.
   */
  correctValue(value: number, nearest = false): number {
    return SliderUtils.correctValue(
      value,
      this._value,
      this._minimum,
      this._maximum,
      this.forbidden,
      nearest,
    );
  }

  /**
   * Clamps the share to 0 to 1, so a value outside the limits leaves the thumb at an end. For 3
   * between 0 and 10 the result is 0.3, or 0.7 for "dec". Equal limits give 1 and avoid a division
   * by zero.
   */
  getPercent(value: number, min: number, max: number): number {
    if (max === min) return 1;
    const share = Math.min(Math.max((value - min) / (max - min), 0), 1);
    return this._type === SliderRail.DECREASE ? 1 - share : share;
  }

  /** Raises "change" at the end of the animation. */
  setValueAnimated(value: number): void {
    // The target is used as given: limits, steps and forbidden ranges aren't applied here.
    if (Number(value) !== this._value) this.jumpTo(Number(value));
  }

  // Pointer

  eventListenerDown(_type: string, _target: unknown, press: ClickData): void {
    if (this._held) return;
    const { x, y, width, height } = this._thumb;
    // Only the position along the rail decides between drag and tap. A press above or below the
    // thumb of a horizontal rail, but within its width, still starts a drag.
    const [along, length] = this.horizontal ? [press.localX - x, width] : [press.localY - y, height];
    if (along > 0 && along < length) this.startDrag(press);
    else this.tap(press);
  }

  eventListenerWheel(_type: string, _target: unknown, turn: ClickData): void {
    if (this._held) return;
    turn.stopPropagation();
    const up = (turn.delta ?? 0) > 0;
    const step = this.snapIntervals ? this.stepOf(up) : (this._maximum - this._minimum) / WHEEL_STEPS;
    // Starts from the target of a running jump, so that fast turns add up. With a step of 5, two
    // quick turns up from 10 lead to 20, even if the first animation hasn't ended.
    const next = this.correctValue(this.heading + (up ? step : -step));
    // At a limit the corrected value equals the heading, so no animation starts and no "change"
    // follows.
    if (next !== this.heading) this.jumpTo(next);
  }

  private startDrag(press: ClickData): void {
    // Finish the jump. Otherwise the value could remain between two allowed ones.
    this._jump?.tween.progress(1);
    // Read after the jump is completed, because the jump still changes the value.
    const startValue = this._value;
    this.startGesture();
    this.callEvent(SimpleCall.START);
    this._gesture.on(Resolution.stage, {
      [MouseCall.MOVE]: (_type, _stage, { stageX, stageY }: ClickData) => {
        const travel = this.horizontal ? stageX - press.stageX : press.stageY - stageY;
        // Measured from the start of the drag, not from the last move, so rounding to steps
        // doesn't add up. On a track of 200 with a range from 0 to 10, a travel of 40 adds 2 to
        // the start value.
        const wanted = startValue + (travel * (this._maximum - this._minimum)) / this.track.length;
        const before = this._value;
        // Snaps first and corrects afterwards, so a step can't put the value beyond a limit. With
        // `nearest`, the thumb stays at the end of a forbidden range that is closer to the finger.
        this.value = this.correctValue(SliderUtils.getSnapValue(wanted, this.snapIntervals), true);
        if (this._value !== before) this.callEvent(SimpleCall.CHANGE);
      },
    });
  }

  private tap({ localX, localY }: ClickData): void {
    const { start, length } = this.track;
    // Reuses getPercent() in the other direction, from a position to a share. This works for "dec"
    // too, because 1 - share is its own inverse. On a horizontal track from 0 to 200, a tap at 50
    // gives 0.25, or 0.75 for "dec".
    const share = this.getPercent(this.horizontal ? localX : this.height - localY, start, start + length);
    let target = this._minimum + (this._maximum - this._minimum) * share;
    // A step of 0 means that all values are allowed, so the target isn't rounded.
    const snaps = this.stepOf(target > this._value) > 0;
    if (snaps) target = SliderUtils.getSnapValue(target, this.snapIntervals);
    if (target === this._value) return this.stopJump();
    if (snaps && this.snapChangeOnClick) {
      const up = target > this._value;
      const step = this.stepOf(up);
      this.startGesture();
      // The limit is a multiple of the step. From 30 with a step of 5, a tap at 17 snaps to 15 and
      // the limit is 15. A held press then walks to 25, 20 and 15, and ends when the next step
      // would be 10.
      this.walk(up, (Math.floor(target / step) + (up ? 1 : 0)) * step);
    } else {
      this.jumpTo(this.correctValue(target));
      this.callEvent(SimpleCall.CHANGE);
    }
  }

  /** Moves one step towards the limit, and repeats this while the press is held. */
  private walk(up: boolean, limit: number): void {
    // Counts from the target of the last step, since its animation may still be running when the
    // next step is due.
    const next = this.correctValue(this.heading + (up ? 1 : -1) * this.stepOf(up));
    const end = this.correctValue(limit);
    // Both sides are corrected first, so the comparison also holds if the limit lies outside the
    // range or in a forbidden part.
    const passes = up ? next > end : next < end;
    this.jumpTo(passes ? end : next);
    if (passes) this.endGesture();
    else this._nextStep = Delay.wait(STEP_DELAY, () => this.walk(up, limit));
  }

  private startGesture(): void {
    // Clears an earlier gesture first, so that its stage listeners and its waiting step don't
    // outlive it.
    this.endGesture();
    this._held = true;
    this._gesture.on(Resolution.stage, {
      [MouseCall.UP]: this.endGesture,
      [MouseCall.LEAVE]: this.endGesture,
    });
  }

  private endGesture(): void {
    this._held = false;
    this._gesture.clear();
    // Without this, a step that is already waiting would still move the thumb after the release.
    this._nextStep?.destructor();
    this._nextStep = undefined;
    this.callEvent(SimpleCall.STOP);
  }

  private stepOf(up: boolean): number {
    return SliderUtils.getSnapInterval(this._value, this.snapIntervals, up);
  }

  /** The value, or the target of the running animation. */
  private get heading(): number {
    return this._jump?.target ?? this._value;
  }

  private jumpTo(target: number): void {
    // Two tweens on the same value would overwrite each other.
    this.stopJump();
    const onComplete = () => {
      // Cleared before the event, so that a listener finds no running jump and can start a new
      // one.
      this.stopJump();
      this.callEvent(SimpleCall.CHANGE);
    };
    this._jump = {
      target,
      tween: gsap.to(this, { value: target, duration: JUMP_TIME, ease: 'none', onComplete }),
    };
  }

  private stopJump(): void {
    // Killing the tween leaves the value where it is and skips onComplete, so no "change" is
    // raised for a cancelled jump.
    this._jump?.tween.kill();
    this._jump = undefined;
  }

  // Drawing

  override drawStyles(): void {
    const { _line: line, _thumb: thumb } = this;
    line.skin = `${this._skin}Line`;
    line.type = this._type;
    line.direction = this._direction;
    line.alpha = this._enabled ? 1 : 0.5;
    line.setPadding(this._padding);
    thumb.skin = `${this._skin}Thumb`;
    thumb.enabled = this._enabled;
  }

  override drawProperties(): void {
    Object.assign(this._line, { minimum: this._minimum, maximum: this._maximum, value: this._value });
    this.drawLayoutThumb();
  }

  override drawLayout(): void {
    this._line.setSize(this.width, this.height);
    this._thumb.setSize(this.conv(this._thumbSize.width), this.conv(this._thumbSize.height));
    // Comes after the thumb has its size, because the hit area and the thumb position are both
    // computed from it.
    this.drawHitArea();
    this.drawLayoutThumb();
  }

  /**
   * The height of the thumb for a horizontal rail, its width for a vertical one. "hitAreaExpansion" is added
   * on both sides.
   */
  drawHitArea(): void {
    const { width, height, _thumb: thumb, hitArea } = this;
    if (!(hitArea instanceof HitArea)) return;
    const [moreX, moreY] = this.sizeOf('hitAreaExpansion');
    if (this.horizontal) {
      // Centres the area on the rail. With a rail height of 10, a thumb height of 30 and an
      // expansion of 5, it starts at -15 and is 40 high.
      hitArea.setTo(0, -Math.round(thumb.height - height) / 2 - moreY, width, thumb.height + 2 * moreY);
    } else hitArea.setTo(-Math.round(thumb.width - width) / 2 - moreX, 0, thumb.width + 2 * moreX, height);
  }

  drawLayoutThumb(): void {
    const thumb = this._thumb;
    const { start, length } = this.track;
    const along = length * this.getPercent(this._value, this._minimum, this._maximum);
    // The centre of the thumb. y grows downwards, so a vertical rail counts from the lower end:
    // with start 0, length 100 and a share of 0.25, y is 75.
    const [x, y] = this.horizontal
      ? [start + along, this.height / 2]
      : [this.width / 2, start + length - along];
    const offset = this._configurator!.point(Style.OFFSET, PixelPoint.ZERO);
    thumb.setPosition(
      Math.round(x - thumb.width / 2 + this.conv(offset.x)),
      Math.round(y - thumb.height / 2 + this.conv(offset.y)),
    );
    this.callEvent(SimpleCall.SWITCH);
  }

  private get horizontal(): boolean {
    // Every direction other than vertical counts as horizontal.
    return this._direction !== Direction.VERTICAL;
  }

  /** The range for the centre of the thumb. */
  private get track(): { start: number; length: number } {
    const { left, right, top, bottom } = this._padding.convert(this.conv, this);
    return this.horizontal
      ? { start: left, length: this.width - left - right }
      : { start: top, length: this.height - top - bottom };
  }

  /**
   * The line takes direction and type in drawStyles(), while the thumb position depends on them in
   * the layout, so both must be redrawn.
   */
  private invalidateLook(): void {
    this.invalidateStyles();
    this.invalidateSize();
  }
}

Interfaces.mark(SliderRail, 'ISliderRail');
