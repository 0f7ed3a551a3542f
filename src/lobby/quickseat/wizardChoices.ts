// Calculates the wizard's choices and texts from its configuration.
import type { QuickSeatItem } from '../../net/parsers/lobby/LobbyDataParser.answers';
import type { BuyInOption, WizardConfig } from '../../net/parsers/lobby/QuickSeatParser';
import { TargetBalance } from '../../sessions/balance/TargetBalance';

export type WizardData = WizardConfig & {
  readonly balance?: TargetBalance | undefined;
  readonly lossAmountLeft?: number | undefined;
};

const countsOf = (group: string) => group.split('|').map(Number);

/**
 * Returns the index of the group of seats that is most similar to another one. If several are, returns the
 * last.
 */
export function nearestGroup(groups: readonly { value: string }[], previous: string | undefined): number {
  if (!previous) return 0;
  const ends = (counts: number[]) => [counts[0]!, counts.at(-1)!] as const;
  const [p, q] = ends(countsOf(previous));
  const offered = groups.map(({ value }) => countsOf(value));
  const same = offered.findIndex(counts => counts.includes(p) || counts.includes(q));
  if (same >= 0) return same;
  const distances = offered
    .map(ends)
    .map(([first, last]) => Math.min(Math.abs(first - p), Math.abs(last - q)));
  return Math.max(0, distances.lastIndexOf(Math.min(...distances)));
}

/**
 * Returns the stakes within the loss limit. If none is, returns all of them, and the server applies the
 * limit.
 */
export const withinLossLimit = (
  stakes: readonly BuyInOption[],
  left: number | undefined,
): readonly BuyInOption[] =>
  !left || left < (stakes[0]?.amount ?? 0) ? stakes : stakes.filter(({ amount }) => amount <= left);

/** Returns the game with the most players for a stake. Prefers games with the selected number of seats. */
export function representativeGame(
  { source }: WizardConfig,
  stake: number,
  seats: string,
): QuickSeatItem | undefined {
  const games = (source.singleTables ?? source.tournaments ?? []).filter(
    game => game.highStake === stake || game.pointScore === stake,
  );
  const seated = games.filter(({ maxPlayers }) => countsOf(seats).includes(maxPlayers));
  const more = (a: QuickSeatItem, b: QuickSeatItem, name: 'players' | 'maxPlayers' | 'startDate') =>
    (b[name] || 0) - (a[name] || 0);
  return (seated.length ? seated : games).toSorted(
    (a, b) => more(a, b, 'players') || more(a, b, 'maxPlayers') || more(a, b, 'startDate'),
  )[0];
}
