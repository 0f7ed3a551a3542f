import { autoSizing } from '../../framework/components/autoSizing';
import { Content } from '../../framework/components/Content';

abstract class MeasuredContent extends Content {
  /** Called when a size limit has changed. */
  abstract invalidateSize(): void;
}

/** Container that calculates its own size within limits. */
export abstract class LimitedContent extends autoSizing(MeasuredContent) {}

/** A limit of 0 means no limit. If the limits conflict, the maximum applies. */
export const withinLimits = (length: number, min: number, max: number): number =>
  Math.min(Math.max(length, min || -Infinity), max || Infinity);
