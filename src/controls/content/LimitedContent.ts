import { autoSizing } from '../../framework/components/autoSizing';
import { Content } from '../../framework/components/Content';

abstract class MeasuredContent extends Content {
  /** Runs when a limit has changed. */
  abstract invalidateSize(): void;
}

/** A container that finds its size itself, within limits. */
export abstract class LimitedContent extends autoSizing(MeasuredContent) {}

/** Limits of 0 are none; the maximum wins. */
export const withinLimits = (length: number, min: number, max: number): number =>
  Math.min(Math.max(length, min || -Infinity), max || Infinity);
