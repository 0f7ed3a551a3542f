// Lengths along the band of the strip.

/** Where the row of mini tables starts: centred, or scrolled in proportion to the position when it is too long. */
export function contentOffset(area: number, content: number, count: number, position: number): number {
  if (area >= content) return Math.round((area - content) / 2);
  return count < 2 ? 0 : ((area - content) * Math.min(Math.max(position, 0), count - 1)) / (count - 1);
}

/** The position of the frame that comes in at one end while the main one leaves at the other; none between the ends. */
export function wrappedPosition(count: number, position: number): number | undefined {
  if (position < 0) return position + count;
  return position > count - 1 ? position - count : undefined;
}
