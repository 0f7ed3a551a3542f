import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';

/** An entry with one number forbids that value. An entry with two numbers forbids all values between them. */
export type ForbiddenList = readonly (readonly number[])[] | null | undefined;

/**
 * One step, or the allowed values in ascending order, separated by "|". Empty or 0 if all values are allowed.
 */
export type SnapList = string | number | null | undefined;

const stopsOf = (snap: SnapList) =>
  String(snap ?? '')
    .split('|')
    .map(Number);

/** Rules for the values of all sliders. */
export class SliderUtils {
  /** Returns the first entry that forbids the value. */
  static getForbiddenInterval(forbidden: ForbiddenList, value: number): readonly number[] | undefined {
    return forbidden?.find(entry => {
      if (entry.length > 2) {
        QVLog.error(`Incorrect length of excluded value ranges in 'exclude'.. ${entry.length}`, SliderUtils);
        return false;
      }
      return entry.length === 2 ? value > entry[0]! && value < entry[1]! : value === entry[0];
    });
  }

  /**
   * Returns an allowed value. From a forbidden range, continues in the direction of the move, or with
   * `nearest` to the nearest end. Never returns a value outside the range of the slider.
   */
  static correctValue(
    newValue: number,
    oldValue: number,
    minimum: number,
    maximum: number,
    forbidden?: ForbiddenList,
    nearest = false,
  ): number {
    const value = Math.min(Math.max(newValue, minimum), maximum);
    const entry = SliderUtils.getForbiddenInterval(forbidden, value);
    if (!entry) return value;
    const [low = 0, high] = entry;
    if (high === undefined) return oldValue;
    const upward = nearest ? BigMath.sum(value, -low) > BigMath.sum(high, -value) : value > oldValue;
    return (upward ? [high, low] : [low, high]).find(end => end >= minimum && end <= maximum) ?? oldValue;
  }

  /**
   * Returns the distance to the next allowed value. Returns the first number if the value isn't in the list
   * or is its last one.
   */
  static getSnapInterval(value: number, snap: SnapList, upward = false): number {
    const stops = stopsOf(snap);
    const index = stops.indexOf(value);
    const next = index < 0 ? undefined : stops[index + (upward ? 1 : -1)];
    return next === undefined ? stops[0]! : Math.abs(BigMath.sum(next, -value));
  }

  /** Rounds to the nearest multiple of the step, or to the nearest allowed value. */
  static getSnapValue(value: number, snap: SnapList, _upward = false): number {
    const stops = stopsOf(snap);
    if (!Number.isFinite(value)) return value;
    if (stops.length > 1) {
      const distance = (stop: number) => Math.abs(BigMath.sum(stop, -value));
      return stops.reduce((best, stop) => (distance(stop) < distance(best) ? stop : best));
    }
    const [step] = stops;
    return step
      ? BigMath.multiply(step, BigMath.floor(BigMath.sum(BigMath.divide(value, step), 0.5)))
      : value;
  }
}
