// Calculations for the reel of a windfall.

export interface PrizeCell {
  amount: number;
  /** True for the drawn prize. */
  selected?: boolean;
  /** True if an image replaces the amount. */
  jackpot?: boolean;
}

/** Times are in milliseconds. */
export const REEL = {
  FADE_IN: 400,
  REMOVE: 3300,
  ONE_STEP: 210,
  SLOWMO: 3000,
  STOP: 3500,
  INTERRUPT: 100,
  CYCLE_LENGTH: 2389,
} as const;

const FULL_STOP = REEL.SLOWMO - 600 + REEL.STOP - 2000 + REEL.INTERRUPT;

/** Returns how often the sound is repeated, how long the reel has full speed, and the number of lines. */
export function reelPlan(timeLeft: number): { cycles: number; rolling: number; lines: number } {
  const time = Math.max(3000, timeLeft - FULL_STOP - REEL.REMOVE);
  const cycles = Math.max(1, Math.floor((time - 1050) / REEL.CYCLE_LENGTH));
  const rolling = cycles * REEL.CYCLE_LENGTH - 1050 - 450;
  return { cycles, rolling, lines: Math.round((rolling + 0.65 * FULL_STOP) / REEL.ONE_STEP) };
}

/** Returns a cell for each possible prize. The prize nearest to the drawn one is replaced by it. */
export function prizeCells(
  rows: readonly { total: number; jackpot?: boolean }[],
  drawn: number,
  jackpot: boolean,
): PrizeCell[] {
  const cells: PrizeCell[] = rows.slice(rows[0]?.jackpot ? 1 : 0).map(({ total }) => ({ amount: total }));
  const distances = cells.map(({ amount }) => Math.abs(amount - drawn));
  cells[Math.max(0, distances.indexOf(Math.min(...distances)))] = { amount: drawn, selected: true, jackpot };
  return cells;
}

/**
 * Returns the lines of the reel. The drawn prize is the first one, because the reel moves down and ends
 * there.
 */
export function reelLines(cells: readonly PrizeCell[], count: number): PrizeCell[] {
  const after = cells.findIndex(({ selected }) => selected) + 1;
  const round = [...cells.slice(0, after).toReversed(), ...cells.slice(after)];
  return Array.from({ length: count }, (_, line) => round[line % round.length]!);
}
