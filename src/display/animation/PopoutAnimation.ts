/*
 * Turns an animation text into one GSAP tween on a popout. Showing and hiding first kill the
 * target's running tweens, then pick an effect function by name; it returns the end values and a
 * time, and for a full show also puts the target in its start state. Without a tween, the end
 * state is set at once and the callback runs before the call returns. Progress is kept only in the
 * target's own properties, which is how a finalizing call can continue from the point where an
 * earlier tween stopped.
 */
import { gsap } from 'gsap';
import { AppInfo } from '../../core/environment/AppInfo';
import { Direction } from '../../core/geometry/Direction';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../stage/Resolution';
import { PopoutEffect } from './PopoutEffect';
import { PurposeOfAnimation } from './PurposeOfAnimation';

export interface PopoutTarget {
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
  alpha: number;
  visible: boolean;
  setPosition(x: number, y: number): void;
  removeFromParent(): void;
}

/** Position of a popout. */
export interface PopoutLayout {
  readonly x: number;
  readonly y: number;
  /** The side of the anchor on which the popout is. */
  readonly direction: string;
}

type Property = 'x' | 'y' | 'scaleX' | 'scaleY' | 'alpha';
type Values = Partial<Record<Property, number>>;
/**
 * The time is in milliseconds and is taken out before the other values reach GSAP.
 */
type TweenValues = Values & { ease: string; time: number };

export type PopoutEffectOperation = (
  purpose: PurposeOfAnimation,
  target: PopoutTarget,
  layout: PopoutLayout,
  ...parameters: string[]
) => TweenValues;

/**
 * Default times in milliseconds, used if the text has no time, an invalid one or 0.
 */
const HIDE_TIME = 120;
const FADE_TIME = 170;
const SLIDE_TIME = 190;
const DEFAULT_FACTOR = 0.9;

/** Axis and direction of the movement when a popout appears, by the side of its anchor. */
const SLIDES: Partial<Record<string, ['x' | 'y', 1 | -1]>> = {
  [Direction.TOP]: ['y', 1],
  [Direction.BOTTOM]: ['y', -1],
  [Direction.LEFT]: ['x', 1],
  [Direction.RIGHT]: ['x', -1],
};

/**
 * Animations that show and hide popouts. The animation text contains the effect and its parameters:
 * "fade,time", "slide,time,offset,direction" or "scale,time,offset,factor,direction". Parameters at the end
 * may be missing.
 */
export class PopoutAnimation {
  static readonly SHOW = 1;
  static readonly HIDE = 2;
  static readonly FINALIZE = 4;

  /**
   * The effects are function declarations further down. They are hoisted, so they exist when this
   * table is built.
   */
  static readonly ANIMATIONS: Record<string, PopoutEffectOperation> = {
    [PopoutEffect.FADE]: fade,
    [PopoutEffect.SLIDE]: slide,
    [PopoutEffect.SCALE]: scale,
  };

  static show(
    target: PopoutTarget,
    layout: PopoutLayout,
    animation: string,
    finalize = false,
    complete?: () => void,
    context?: unknown,
  ): void {
    // An unfinished hide would otherwise keep writing to the same properties. A killed tween
    // doesn't call its callback, so the caller of the earlier animation isn't told.
    PopoutAnimation.clear(target);
    const purpose = finalize ? PurposeOfAnimation.SHOW_FINALIZE : PurposeOfAnimation.SHOW_FULL;
    if (PopoutAnimation.animate(purpose, target, layout, animation, complete, context)) return;
    // Also reached for an unknown effect, so a wrong text still leaves the popout visible at its
    // place.
    target.alpha = target.scaleX = target.scaleY = 1;
    target.setPosition(layout.x, layout.y);
    complete?.call(context);
  }

  static hide(
    target: PopoutTarget,
    layout: PopoutLayout,
    animation: string,
    finalize = false,
    complete?: () => void,
    context?: unknown,
  ): void {
    PopoutAnimation.clear(target);
    const purpose = finalize ? PurposeOfAnimation.HIDE_FINALIZE : PurposeOfAnimation.HIDE_FULL;
    if (PopoutAnimation.animate(purpose, target, layout, animation, complete, context)) return;
    // Position and scale stay as they are. The next full show sets them again.
    target.alpha = 0;
    complete?.call(context);
  }

  /**
   * Stops the tweens where they are, without moving the target to their end. With `remove`, the
   * target is also hidden and detached, and `show` changes neither of these back.
   */
  static clear(target: PopoutTarget | null | undefined, remove = false): void {
    if (!target) return;
    gsap.killTweensOf([target]);
    if (!remove) return;
    target.visible = false;
    target.removeFromParent();
  }

  /** Returns undefined if there is no animation. */
  static animate(
    purpose: PurposeOfAnimation,
    target: PopoutTarget,
    layout: PopoutLayout,
    animation: string,
    complete?: () => void,
    context?: unknown,
  ): gsap.core.Tween | undefined {
    // Tested before the lookup, because this name has no entry in the table and would be logged as
    // an error.
    if (animation === PopoutEffect.INSTANTLY) return undefined;
    // "slide,,20,left" gives the name "slide" and the parameters "", "20" and "left". The empty
    // time then falls back to the default.
    const [name = '', ...parameters] = animation.split(',');
    // A plain lookup would also find inherited members such as "toString" and call them as
    // effects.
    const effect = Object.hasOwn(PopoutAnimation.ANIMATIONS, name)
      ? PopoutAnimation.ANIMATIONS[name]
      : undefined;
    if (!effect) {
      QVLog.error('You are using a non-existent animation type!', PopoutAnimation);
      return undefined;
    }
    const { time, ...values } = effect(purpose, target, layout, ...parameters);
    // Wrap the target in an array. Otherwise an empty list would be treated as a list of targets.
    const tween = gsap.to([target], {
      ...values,
      duration: time / 1000,
      ...(complete && { onComplete: complete, callbackScope: context as object }),
    });
    Resolution.registerAnimation(tween);
    return tween;
  }

  /**
   * Sets the initial state of the target. Returns the values for its final position, full size and opacity.
   */
  static prepareForShow<T extends Values>(
    target: PopoutTarget,
    values: T,
    layout: PopoutLayout,
    finalize: boolean,
    start: Values,
  ): T {
    // The complete final state of a shown popout. Its keys are also the list of properties
    // compared below.
    const end = { x: layout.x, y: layout.y, scaleX: 1, scaleY: 1, alpha: 1 };
    // The start values come last and win over the final ones. When finalizing, nothing is set, so
    // the tween begins at the current state.
    if (!finalize) Object.assign(target, { ...end, ...start });
    for (const property of Object.keys(end) as Property[]) {
      // Adds just the properties that still have to change, directly in the passed object. A full
      // slide at x 100 and y 200 that starts at y 172 gets y 200 and alpha 1, but no x or scale.
      // Values that the effect has already chosen are kept.
      if (!(property in values) && target[property] !== end[property]) values[property] = end[property];
    }
    return values;
  }

  static toString(): string {
    return '[- PopoutAnimation -]';
  }
}

/**
 * The purposes are sums of flags: 6 is 2 + 4, so it both hides and finalizes.
 */
const hides = (purpose: PurposeOfAnimation) => (purpose & PopoutAnimation.HIDE) !== 0;
const finalizes = (purpose: PurposeOfAnimation) => (purpose & PopoutAnimation.FINALIZE) !== 0;

function timeOf(text: string | undefined, defaultTime: number, purpose: PurposeOfAnimation): number {
  // Missing, empty, invalid and "0" all give the default, so "fade,0" takes 170 ms when showing.
  const time = Number(text) || defaultTime;
  // An interrupted animation has less way to go and gets half the time: 300 becomes 150.
  return Math.round(finalizes(purpose) ? time / 2 : time);
}

function fade(
  purpose: PurposeOfAnimation,
  target: PopoutTarget,
  layout: PopoutLayout,
  time?: string,
): TweenValues {
  if (hides(purpose)) return { ease: 'none', time: timeOf(time, HIDE_TIME, purpose), alpha: 0 };
  const values: TweenValues = { ease: 'sine.out', time: timeOf(time, FADE_TIME, purpose) };
  return PopoutAnimation.prepareForShow(target, values, layout, finalizes(purpose), { alpha: 0 });
}

function slide(
  purpose: PurposeOfAnimation,
  target: PopoutTarget,
  layout: PopoutLayout,
  time?: string,
  offset?: string,
  direction?: string,
): TweenValues {
  const hide = hides(purpose);
  // Without "sp" the number goes to the conversion without a unit. A hide moves less than a show
  // in both cases.
  const defaultOffset = AppInfo.mobile ? (hide ? '18' : '28') : hide ? '10sp' : '17sp';
  const distance = Math.round(Resolution.convertStringValue(offset || defaultOffset));
  // Undefined for a side without an axis, such as "center". The two branches below treat this
  // differently.
  const way = SLIDES[direction || layout.direction];
  if (hide) {
    const values: TweenValues = { ease: 'none', time: timeOf(time, HIDE_TIME, purpose), alpha: 0 };
    // Moves by half the distance, measured from the layout and not from the current position. On
    // mobile, "bottom" at y 200 ends at 200 - 18 / 2 = 191. Without an axis, the popout just
    // fades.
    if (way) values[way[0]] = Math.round(layout[way[0]] + (way[1] * distance) / 2);
    return values;
  }
  // A show needs a movement, so an unknown side is treated like the bottom.
  const [axis, sign] = way ?? SLIDES[Direction.BOTTOM]!;
  // Starts shifted by the whole distance and moves back to the layout: with 28, "top" at y 200
  // starts at 228 and "bottom" at 172.
  const start = { alpha: 0, [axis]: Math.round(layout[axis] + sign * distance) };
  const values: TweenValues = { ease: 'sine.out', time: timeOf(time, SLIDE_TIME, purpose) };
  return PopoutAnimation.prepareForShow(target, values, layout, finalizes(purpose), start);
}

function scale(
  purpose: PurposeOfAnimation,
  target: PopoutTarget,
  layout: PopoutLayout,
  time?: string,
  offset?: string,
  factorText?: string,
  direction?: string,
): TweenValues {
  const factor = Number(factorText) || DEFAULT_FACTOR;
  // Supplies movement, opacity and time, and for a full show sets the start state. Only the scale
  // is added here.
  const values = slide(purpose, target, layout, time, offset, direction);
  if (hides(purpose)) return { ...values, scaleX: factor, scaleY: factor };
  // Must follow the call of `slide`, which has just set the scale to 1. When finalizing, the
  // current scale is kept as the start.
  if (!finalizes(purpose)) target.scaleX = target.scaleY = factor;
  // The scale was still 1 when `slide` compared the values in a full show, so it is missing from
  // them and has to be named here.
  return { ...values, scaleX: 1, scaleY: 1 };
}
