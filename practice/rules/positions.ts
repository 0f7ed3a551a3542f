/**
 * The seats of the button and the blinds. The seats of the button and the small blind may be empty, or their
 * player may be waiting.
 */
export interface Positions {
  button: number;
  small: number;
  big: number;
}

export interface Debts {
  big: boolean;
  small: boolean;
}

export interface Candidate {
  seat: number;
  /**
   * The blinds that the player owes. They must post them to join anywhere but in the big blind. New players
   * owe the big blind.
   */
  owes: Debts;
  /** True if the player waits for the big blind, even if they owe nothing. */
  waits: boolean;
}

export interface Posting {
  seat: number;
  blind?: 'small' | 'big';
  /** True if the player also posts a dead small blind, which does not count as a bet. */
  dead?: boolean;
}

export interface Lineup extends Positions {
  /** The players who are dealt in, with their blinds, by seat number. */
  dealt: Posting[];
}

/** Returns the items clockwise from the seat after this one. The item in this seat comes last. */
export const behind = <T extends { seat: number }>(items: readonly T[], seat: number): T[] => [
  ...items.filter(item => item.seat > seat),
  ...items.filter(item => item.seat <= seat),
];

/** True if a seat is between two others, clockwise. Both ends are excluded. */
const isBetween = (seat: number, from: number, to: number): boolean =>
  from < to ? seat > from && seat < to : seat > from || seat < to;

/**
 * Returns the positions and players of the next hand. The big blind moves to the next player, so nobody posts
 * it twice in a row. The small blind and the button move to the seats where the big blind was, even if these
 * are empty (dead button).
 */
export function lineUp(last: Positions | undefined, candidates: readonly Candidate[]): Lineup | undefined {
  const sorted = candidates.toSorted((a, b) => a.seat - b.seat);
  if (sorted.length < 2) return undefined;
  if (!last || sorted.length === 2) return start(last, sorted);

  const big = behind(sorted, last.big)[0]!.seat;
  const positions = { button: last.small, small: last.big, big };
  const dealt: Posting[] = [];
  for (const { seat, owes, waits } of sorted) {
    const debt = owes.big || owes.small;
    if (seat === big) dealt.push({ seat, blind: 'big' });
    else if (waits) continue;
    else if (!debt) dealt.push(seat === positions.small ? { seat, blind: 'small' } : { seat });
    else if (!isBetween(seat, positions.button, big)) {
      dealt.push({ seat, blind: owes.big ? 'big' : 'small', dead: owes.big && owes.small });
    }
  }
  // After a hand of two players, others may join between its blinds. The last of them gets the button.
  const late = behind(dealt, last.small).filter(({ seat }) => isBetween(seat, last.small, last.big));
  if (dealt.length > 2) return { ...positions, button: late.at(-1)?.seat ?? last.small, dealt };
  const players = sorted.filter(({ seat }) => dealt.some(each => each.seat === seat));
  return start(last, players.length === 2 ? players : sorted);
}

/**
 * Starts a game, or continues it with two players. Everybody is dealt in and owes nothing. With two players,
 * the button is the small blind.
 */
function start(last: Positions | undefined, sorted: readonly Candidate[]): Lineup {
  const big = last ? behind(sorted, last.big)[0]!.seat : sorted[Math.min(2, sorted.length - 1)]!.seat;
  const before = behind(sorted, big);
  const small = before.at(-2)!.seat;
  const blinds: Record<number, Posting['blind']> = { [small]: 'small', [big]: 'big' };
  return {
    button: (before.at(-3) ?? before.at(-2)!).seat,
    small,
    big,
    dealt: sorted.map(({ seat }) => (blinds[seat] ? { seat, blind: blinds[seat] } : { seat })),
  };
}

/** Returns the blinds that passed this seat while its player sat out. */
export function missedBlinds(seat: number, last: Positions | undefined, next: Positions): Debts {
  const passed = (blind: 'small' | 'big') =>
    seat === next[blind] ||
    (!!last && last[blind] !== next[blind] && isBetween(seat, last[blind], next[blind]));
  return { big: passed('big'), small: passed('small') };
}

/** Returns a hand with all players and the button on the given seat. */
export function lineUpAt(button: number, candidates: readonly Candidate[]): Lineup | undefined {
  const sorted = candidates.toSorted((a, b) => a.seat - b.seat);
  if (sorted.length < 2) return undefined;
  const small = sorted.length === 2 ? button : behind(sorted, button)[0]!.seat;
  return start({ button, small: button, big: small }, sorted);
}
