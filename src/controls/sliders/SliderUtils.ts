import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';

/** An entry of one number forbids that value; one of two forbids what lies strictly between them. */
export type ForbiddenList = readonly (readonly number[])[] | null | undefined;

/** A step, or the stops in rising order joined by "|"; empty or 0 for no snapping. */
export type SnapList = string | number | null | undefined;

const stopsOf = (snap: SnapList) =>
  String(snap ?? '')
    .split('|')
    .map(Number);

/** The rules for the values of all sliders. */
export class SliderUtils {
  /** The first entry that forbids the value. */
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
   * The allowed value to take. Out of a forbidden interval it goes on in the direction of the move, or with `nearest`
   * to the nearer end, but never to an end outside the range.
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

  /** The distance to the next stop; away from the stops, and past the last one, the first number. */
  static getSnapInterval(value: number, snap: SnapList, upward = false): number {
    const stops = stopsOf(snap);
    const index = stops.indexOf(value);
    const next = index < 0 ? undefined : stops[index + (upward ? 1 : -1)];
    return next === undefined ? stops[0]! : Math.abs(BigMath.sum(next, -value));
  }

  /** The nearest multiple of the step, halves going up, or the nearest stop, the earlier of two. */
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
