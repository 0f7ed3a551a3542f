import type { Rectangle } from '../../core/geometry/Rectangle';
import type { Size } from '../../core/geometry/Size';
import type { AtlasFrame } from './atlasFrames';

/** Position and length of a column or row. */
export interface Span {
  start: number;
  length: number;
}

/** The maximum number of slices in one direction. */
const MOST_SLICES = 5;

/** Limit for choosing the next larger scale, as a fraction of the difference between two scales. */
const SCALE_SCOPE = 0.42;

export const newSpans = (): Span[] => Array.from({ length: MOST_SLICES }, () => ({ start: 0, length: 0 }));

/** The small addition corrects floating point errors just below a whole number. */
const whole = (value: number) => Math.floor(value + 0.0001);

/** Calculates the area that is drawn. The outer bounds may extend beyond the layout size. */
export function skinBounds(
  result: Rectangle,
  frame: AtlasFrame,
  width: number,
  height: number,
  scaleX: number,
  scaleY: number,
): void {
  const { ob } = frame;
  if (!ob) return result.setTo(0, 0, width, height);
  const left = Math.round(ob.l * scaleX);
  const top = Math.round(ob.t * scaleY);
  result.setTo(
    -left,
    -top,
    Math.round(left + width + Math.round(ob.r * scaleX)),
    Math.round(top + height + Math.round(ob.b * scaleY)),
  );
}

/**
 * Places the slices of a sliced image in one direction. A single slice fills the area. With three slices, the
 * middle one is stretched.
 * Five slices are a cap, a stretched part, a pointer, a stretched part and a cap. If `pointerPosition` is 0
 * or more, it sets the position of the pointer. Otherwise the stretched parts keep their original
 * proportions.
 * Caps never shrink. They overlap if the area is too small.
 */
export function layOutSlices(
  spans: Span[],
  sizes: readonly (readonly Size[])[],
  horizontal: boolean,
  start: number,
  length: number,
  scale: number,
  pointerPosition = -1,
): void {
  const count = horizontal ? sizes[0]!.length : sizes.length;
  if (count === 1) {
    place(spans, 0, start, length);
    return;
  }
  const near = Math.round(sideOf(sizes, horizontal, 0) * scale);
  const far = Math.round(sideOf(sizes, horizontal, count - 1) * scale);
  let end = place(spans, 0, start, near);
  if (count === 3) {
    end = place(spans, 1, end, whole(length - near - far));
    place(spans, 2, end, far);
    return;
  }
  const pointer = Math.round(sideOf(sizes, horizontal, 2) * scale);
  let before: number;
  let after: number;
  if (pointerPosition < 0) {
    const free = whole(length - near - pointer - far);
    const first = sideOf(sizes, horizontal, 1);
    const share = Math.round((100 * first) / (first + sideOf(sizes, horizontal, 3))) / 100;
    before = Math.round(free * share);
    after = whole(free - before);
  } else {
    const wanted = Math.max(Math.round(pointerPosition - pointer / 2), near + start);
    const at = Math.min(wanted, length - far - pointer);
    before = Math.max(0, at - near);
    after = Math.max(0, length - at - pointer - far);
  }
  end = place(spans, 1, end, before);
  end = place(spans, 2, end, pointer);
  place(spans, 3, end, after);
  place(spans, 4, whole(start + length - far), far);
}

/** Returns the original length of a column or row in the atlas. */
function sideOf(sizes: readonly (readonly Size[])[], horizontal: boolean, index: number): number {
  return horizontal ? sizes[0]![index]!.width : sizes[index]![0]!.height;
}

/** Sets a span and returns its end. */
function place(spans: Span[], index: number, start: number, length: number): number {
  const span = spans[index]!;
  span.start = start;
  span.length = length;
  return start + length;
}

/** Returns the scale whose frame fits the wanted scale best. Scales must be in ascending order. */
export function pickQualityScale(scales: readonly number[], wanted: number): number {
  if (scales.length < 2) return 1;
  for (let i = 1; i < scales.length; i++) {
    const smaller = scales[i - 1]!;
    if (wanted < smaller + SCALE_SCOPE * (scales[i]! - smaller)) return smaller;
  }
  return scales.at(-1)!;
}
