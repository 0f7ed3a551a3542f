/** The room of a list of notices. */
export interface NoticeRoom {
  readonly top: number;
  readonly bottom: number;
  readonly gap: number;
  readonly height: number;
}

/** The y of notices that stack upwards from the bottom, the first one lowest. */
export function stackUpwards(heights: readonly number[], { height, bottom, gap }: NoticeRoom): number[] {
  let floor = height - bottom + gap;
  return heights.map(own => (floor -= own + gap));
}

/** How many notices fit: those that are there, and one more when the tallest would. */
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
