// Lengths along the strip.

/** Returns the start of the row of mini tables. A short row is centred, a long one scrolls with the position. */
export function contentOffset(area: number, content: number, count: number, position: number): number {
  if (area >= content) return Math.round((area - content) / 2);
  return count < 2 ? 0 : ((area - content) * Math.min(Math.max(position, 0), count - 1)) / (count - 1);
}

/** Returns the position of a second frame, which appears at one end while the main one leaves at the other. */
export function wrappedPosition(count: number, position: number): number | undefined {
  if (position < 0) return position + count;
  return position > count - 1 ? position - count : undefined;
}
