import { Measure } from '../../core/geometry/Measure';
import type { Pixel } from '../../core/geometry/Pixel';

/** Converts a value with its unit into stage units. */
export type Converter = (value: number, measure: string) => number;

/**
 * Converts a length with its limits. A negative limit applies in the negative direction. A limit of 0 means
 * no limit.
 */
export function boundedLength(pixel: Pixel | null | undefined, convert: Converter): number {
  if (!pixel) return 0;
  let result = convert(pixel.value, pixel.valueMeasure);
  if (pixel.min) {
    const min = convert(pixel.min, pixel.minMeasure);
    result = min < 0 ? Math.min(result, min) : Math.max(result, min);
  }
  if (pixel.max) {
    const max = convert(pixel.max, pixel.maxMeasure);
    result = max < 0 ? Math.max(result, max) : Math.min(result, max);
  }
  return result;
}

/** Parses a number with or without a unit. */
export function parseLength(text: string, convert: Converter): number {
  for (const measure of [Measure.HAIR_LINE, Measure.SCALABLE_PIXEL]) {
    const end = text.indexOf(measure);
    if (end > 0) return convert(Number(text.slice(0, end)), measure);
  }
  return Number(text);
}
