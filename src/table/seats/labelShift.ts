/** Labels within this distance from the middle of the table may cross it. */
const MIDDLE_ZONE = 50;

export const roundDown = (length: number): number => Math.floor(length + 0.001);

/**
 * Returns by how much a label centred on `x` must move to stay inside a span, with a margin of 1. With
 * `halves`, it also stays in its own half, so that labels of opposite seats don't overlap.
 */
export function labelShift(
  x: number,
  width: number,
  span: { x: number; width: number },
  halves: boolean,
): number {
  const reach = width / 2 + 1;
  const middle = span.x + span.width / 2;
  let shift = 0;
  if (halves && x < middle - MIDDLE_ZONE) shift = Math.min(roundDown(middle - x - reach), 0);
  if (halves && x > middle + MIDDLE_ZONE) shift = Math.max(roundDown(middle - x + reach), 0);
  if (x - reach < span.x) shift = span.x - x + reach;
  if (x + reach > span.x + span.width) shift = span.x + span.width - x - reach;
  return shift;
}
