/** Size and margins of the area for a list of notices. */
export interface NoticeRoom {
  readonly top: number;
  readonly bottom: number;
  readonly gap: number;
  readonly height: number;
}

/** Returns the y of each notice. They stack upwards, and the first is at the bottom. */
export function stackUpwards(heights: readonly number[], { height, bottom, gap }: NoticeRoom): number[] {
  let floor = height - bottom + gap;
  return heights.map(own => (floor -= own + gap));
}

/** Returns how many notices fit: the present ones, and one more if there is room for the tallest. */
export function countFitting(
  heights: readonly number[],
  { height, top, bottom, gap }: NoticeRoom,
  tallest: number,
): number {
  if (!heights.length) return Math.floor(height / (top + bottom + tallest + gap));
  let used = top + bottom;
  let count = 0;
  while (count < heights.length && (used += heights[count]! + gap) < height) count++;
  return height - used > tallest ? count + 1 : count;
}
