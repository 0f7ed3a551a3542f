/*
 * Turns presses, drags and the wheel into a value between minimum and maximum, and places the
 * thumb accordingly. A press on the thumb starts a drag that sets the value directly, while a
 * press beside it or the wheel runs a short tween of "value" and raises "change" at its end. The
 * subscriptions in _pointer switch between a passive set on the rail and an active set on the
 * stage, which lasts until the release. Each switch starts with removeAllEvents, which also ends a
 * held press. Steps build on the target of a running tween, not on the value in transit.
 */
import { gsap } from 'gsap';
import { SliderUtils, type ForbiddenList } from '../../controls/sliders/SliderUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Direction } from '../../core/geometry/Direction';
import type { Padding } from '../../core/geometry/Padding';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelSize } from '../../core/geometry/PixelSize';
import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';
import { Delay } from '../../core/time/Delay';
import type { ClickData } from '../../display/objects/ClickData';
import { HitArea } from '../../display/objects/HitArea';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { CompositeComponent, type ElementView } from '../component/CompositeComponent';
import { hasAny, share } from './share';

const TWEEN_SECONDS = 0.1;
/**
 * In milliseconds, and longer than the tween of 0.1 seconds, so the animation of one step can end
 * before the next step measures its interval.
 */
const HOLD_STEP_TIME = 150;
const WHEEL_STEPS = 10;

/**
 * Rail of a composite slider with an element "thumb". The player can drag the thumb, tap or hold outside it,
 * or turn the wheel. Raises "start", "stop", and "change" for each new value.
 */
export class CompositeSliderRail extends CompositeComponent {
  /** The description defines these as properties. */
  value = 0;
  minimum = 0;
  maximum = 0;
  forbidden: ForbiddenList;

  private readonly _pointer = new Subscriptions(this);
  private _tween: { readonly animation: gsap.core.Tween; readonly target: number } | undefined;
  private _holdStep: Delay | undefined;
  /**
   * The value and pointer position at the beginning of a drag. Each move is calculated from here
   * and not from the previous move, so snapping and correction don't add up to a drift.
   */
  private _start = { value: 0, position: 0 };

  override destructor(): void {
    // A tween left running would go on writing to the destroyed rail.
    this.stopTween();
    this.removeAllEvents();
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    // The area is empty until drawLayout gives it a size.
    this.hitArea = new HitArea(0, 0, 0, 0, this.clickable);
    this.addPassiveEvents();
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    // A tween only assigns "value", so this is also what moves the thumb during an animation.
    if (hasAny(keys, 'value', 'minimum', 'maximum')) this.drawThumb();
  }

  get thumb(): ElementView | undefined {
    return this.view('thumb');
  }

  get isHorizontal(): boolean {
    return this.params.direction === Direction.HORIZONTAL;
  }

  override drawLayout(): void {
    super.drawLayout();
    this.drawThumb();
    const { thumb, hitArea, width, height } = this;
    if (!thumb || !(hitArea instanceof HitArea)) return;
    const expansion = this.getStyle<PixelSize>('hitAreaExpansion') ?? PixelSize.ZERO;
    const [moreX, moreY] = [Resolution.conv(expansion.width), Resolution.conv(expansion.height)];
    // Along the rail the area has the rail's length. Across it, the area is centred on the rail
    // and as thick as the thumb plus the expansion. A rail 10 high with a thumb of 20 and an
    // expansion of 3 gets y = -5 - 3 = -8 and height 26.
    Object.assign(
      hitArea,
      this.isHorizontal
        ? { x: 0, width, y: -Math.round(thumb.height - height) / 2 - moreY, height: thumb.height + 2 * moreY }
        : { y: 0, height, x: -Math.round(thumb.width - width) / 2 - moreX, width: thumb.width + 2 * moreX },
    );
  }

  /** Places the thumb. The element "lineActive" extends from the minimum to the centre of the thumb. */
  drawThumb(): void {
    const { thumb, width, height, travel } = this;
    if (!thumb) return;
    const { left, top } = this.insets;
    // With a width of 120, side paddings of 10, a thumb of 20 and the range 0 to 100, the value 20
    // gives the share 0.2. The travel is 100, so x is 20 - 10 + 10 = 20.
    const part = share(this.value, this.minimum, this.maximum);
    const line = this.view('lineActive');
    if (this.isHorizontal) {
      thumb.setPosition(
        Math.round(travel * part - thumb.width / 2) + left,
        Math.round((height - thumb.height) / 2),
      );
      line?.setSize(thumb.x + thumb.width / 2 - line.x, line.height);
      return;
    }
    // Screen coordinates grow downwards, so the share is inverted to put the minimum at the
    // bottom.
    thumb.setPosition(
      Math.round((width - thumb.width) / 2),
      Math.round(travel * (1 - part) - thumb.height / 2 + top),
    );
    // The active line begins at the centre of the thumb here and ends at the bottom edge of the
    // rail. Its size depends on the position set just before.
    line?.setPosition(line.x, thumb.y + thumb.height / 2);
    line?.setSize(line.width, height - line.y);
  }

  private get insets(): Padding {
    return (this.getStyle<PixelPadding>('thumbPadding') ?? PixelPadding.ZERO).convert(Resolution.conv, this);
  }

  /** The distance that the centre of the thumb can move. */
  private get travel(): number {
    const { left, right, top, bottom } = this.insets;
    return this.isHorizontal ? this.width - left - right : this.height - top - bottom;
  }

  private get range(): number {
    return BigMath.sum(this.maximum, -this.minimum);
  }

  /** The value, or the target of the running animation. */
  private get heading(): number {
    return this._tween?.target ?? this.value;
  }

  private addPassiveEvents(): void {
    this._pointer.on(this, { [MouseCall.DOWN]: this.eventListenerPassive });
    if (!AppInfo.platform('mobile')) this._pointer.on(this, { [MouseCall.WHEEL]: this.eventListenerWheel });
  }

  /** Listens until the pointer is released. */
  private addActiveEvents(): void {
    const release = this.eventListenerFixValue;
    // The stage is used because the pointer may be released outside the rail.
    this._pointer.on(Resolution.stage, { [MouseCall.UP]: release, [MouseCall.LEAVE]: release });
  }

  /**
   * Ends any state of the pointer: no further held step, no subscription. Each call raises "stop",
   * also when no drag was running, so startDrag raises "stop" before "start".
   */
  private removeAllEvents(): void {
    this._holdStep?.destructor();
    this._holdStep = undefined;
    this._pointer.clear();
    this.callEvent(SimpleCall.STOP);
  }

  private eventListenerFixValue(): void {
    this.removeAllEvents();
    // A listener of "stop" may have destroyed the rail, and then it must not subscribe again.
    if (!this.destroyed) this.addPassiveEvents();
  }

  private eventListenerPassive(_type: string, _target: unknown, data: ClickData): void {
    const { thumb } = this;
    if (!thumb) return;
    const [along, length] = this.isHorizontal
      ? [data.localX - thumb.x, thumb.width]
      : [data.localY - thumb.y, thumb.height];
    // The edges of the thumb don't belong to it. With the thumb at 20 and 20 wide, a press at 30
    // drags, while a press at 40 is a tap.
    if (along > 0 && along < length) this.startDrag(data);
    else this.tap(data);
  }

  /** Increases with the value. */
  private positionOf({ stageX, stageY }: ClickData): number {
    return this.isHorizontal ? stageX : -stageY;
  }

  private startDrag(data: ClickData): void {
    // The heading must be read before stopTween clears the target. A drag that interrupts an
    // animation thus starts from where the thumb was going.
    this._start = { value: this.heading, position: this.positionOf(data) };
    this.stopTween();
    this.removeAllEvents();
    this.addActiveEvents();
    this._pointer.on(Resolution.stage, { [MouseCall.MOVE]: this.eventListenerSetValue });
    this.callEvent(SimpleCall.START);
  }

  private eventListenerSetValue(_type: string, _target: unknown, data: ClickData): void {
    // Without travel, the division below would be by zero.
    if (this.travel <= 0) return;
    // Converts pixels to units of value. A move of 35.5 pixels on a travel of 100 with the range 0
    // to 50 gives 17.75.
    const moved = BigMath.divide(
      BigMath.multiply(this.positionOf(data) - this._start.position, this.range),
      this.travel,
    );
    const snapped = SliderUtils.getSnapValue(
      BigMath.sum(this._start.value, moved),
      this.params.snapIntervals,
    );
    const value = this.correct(snapped, true);
    // Several moves can snap to the same value, which is reported only once.
    if (value === this.value) return;
    QVLog.info(`New slider value ${value} [ previous: ${this.value} ]`, this);
    this.value = value;
    this.callEvent(SimpleCall.CHANGE);
  }

  private tap({ localX, localY }: ClickData): void {
    this.stopTween();
    const { width, height, value } = this;
    const { left, right, top, bottom } = this.insets;
    const part = this.isHorizontal
      ? share(localX, left, width - right)
      : share(height - localY, top, height - bottom);
    let target = BigMath.sum(this.minimum, BigMath.multiply(part, this.range));
    // The step is 0 if there are no intervals to snap to. The tap then goes straight to the
    // pressed place.
    const step = this.stepTowards(target > value);
    if (step > 0) target = SliderUtils.getSnapValue(target, this.params.snapIntervals);
    if (target === value) return;
    if (!this.params.snapChangeOnClick || !(step > 0)) {
      this.tweenTo(this.correct(target));
      return;
    }
    this.removeAllEvents();
    this.addActiveEvents();
    // Upwards, the limit lies one step beyond the last full step. A target of 60 with step 10
    // gives 6 + 1 steps, so the limit is 70. Downwards, the same target gives 60.
    const steps = BigMath.floor(BigMath.divide(target, step)) + (target > value ? 1 : 0);
    this.snapValue(target > value ? 1 : -1, BigMath.multiply(step, steps));
  }

  /** Moves one step while the press is held, and schedules the next one. */
  private snapValue(side: 1 | -1, limit: number): void {
    // The heading already includes the previous step, even if its animation is still running.
    const next = this.correct(BigMath.sum(this.heading, side * this.stepTowards(side > 0)));
    const last = this.correct(limit);
    // The sign makes one comparison serve both directions. When the next step would pass the
    // limit, the thumb goes to the limit, and the rail returns to passive listening although the
    // pointer is still down.
    if (side * (next - last) > 0) {
      this.tweenTo(last);
      this.eventListenerFixValue();
      return;
    }
    this.tweenTo(next);
    // A release destructs this delay through removeAllEvents, which ends the chain of steps.
    this._holdStep = Delay.wait(HOLD_STEP_TIME, () => this.snapValue(side, limit));
  }

  private eventListenerWheel(_type: string, _target: unknown, data: ClickData): void {
    data.stopPropagation();
    const upward = (data.delta ?? 0) > 0;
    // Without snap intervals, the wheel moves by a tenth of the range, for example 10 for 0 to
    // 100.
    const step = this.stepTowards(upward) || BigMath.divide(this.range, WHEEL_STEPS);
    const value = Math.min(
      Math.max(BigMath.sum(this.heading, upward ? step : -step), this.minimum),
      this.maximum,
    );
    if (value !== this.heading) this.tweenTo(value);
  }

  private stepTowards(upward: boolean): number {
    return SliderUtils.getSnapInterval(this.value, this.params.snapIntervals, upward);
  }

  /**
   * By default, a value in a forbidden interval moves on in the direction of the change. With
   * "nearest", it takes the closer end, as a drag does.
   */
  private correct(value: number, nearest = false): number {
    return SliderUtils.correctValue(value, this.value, this.minimum, this.maximum, this.forbidden, nearest);
  }

  private tweenTo(target: number): void {
    this.stopTween();
    const onComplete = () => {
      // Cleared before "change" is raised, so that a listener may start a new tween without losing
      // it here.
      this._tween = undefined;
      // Set the exact value, because the animation rounds it.
      this.value = target;
      this.callEvent(SimpleCall.CHANGE);
    };
    const animation = gsap.to(this, { value: target, duration: TWEEN_SECONDS, ease: 'none', onComplete });
    this._tween = { animation, target };
    Resolution.registerAnimation(animation);
  }

  private stopTween(): void {
    // A killed tween doesn't run onComplete, so an interrupted animation raises no "change" of its
    // own.
    this._tween?.animation.kill();
    this._tween = undefined;
  }
}

Interfaces.mark(CompositeSliderRail, 'ISliderRail');
