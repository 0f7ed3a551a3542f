/** The seats of the button and the blinds. Those of button and small blind may be empty or belong to a player who waits. */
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
  /** Blinds to make good before the player is dealt in anywhere but in the big blind. A newcomer owes the big one. */
  owes: Debts;
  /** Is dealt in nowhere but in the big blind, owing or not. */
  waits: boolean;
}

export interface Posting {
  seat: number;
  blind?: 'small' | 'big';
  /** The small blind on top, which counts for no bet. */
  dead?: boolean;
}

export interface Lineup extends Positions {
  /** Who is dealt in and what each posts, by seat number. */
  dealt: Posting[];
}

/** The seats of a list clockwise behind a seat, that seat last. */
export const behind = <T extends { seat: number }>(items: readonly T[], seat: number): T[] => [
  ...items.filter(item => item.seat > seat),
  ...items.filter(item => item.seat <= seat),
];

/** Whether a seat lies clockwise between two others, both excluded. */
const isBetween = (seat: number, from: number, to: number): boolean =>
  from < to ? seat > from && seat < to : seat > from || seat < to;

/**
 * Who plays the next hand, from where. The big blind moves to the next player and never hits anybody twice in a row; the
 * small blind and the button follow the seats it has been to, even when they are empty by now (the dead button).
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
  // After a game of two somebody may come back between its blinds. The button is theirs: the other one is the big blind.
  const late = behind(dealt, last.small).filter(({ seat }) => isBetween(seat, last.small, last.big));
  if (dealt.length > 2) return { ...positions, button: late.at(-1)?.seat ?? last.small, dealt };
  const players = sorted.filter(({ seat }) => dealt.some(each => each.seat === seat));
  return start(last, players.length === 2 ? players : sorted);
}

/** A game that begins, or one of two players: all are in, nobody owes anything. Of two, the button is the small blind. */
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

/** The blinds that passed a seat whose player sat out. */
export function missedBlinds(seat: number, last: Positions | undefined, next: Positions): Debts {
  const passed = (blind: 'small' | 'big') =>
    seat === next[blind] ||
    (!!last && last[blind] !== next[blind] && isBetween(seat, last[blind], next[blind]));
  return { big: passed('big'), small: passed('small') };
}

/** A hand that all play, with the button on a given seat. */
export function lineUpAt(button: number, candidates: readonly Candidate[]): Lineup | undefined {
  const sorted = candidates.toSorted((a, b) => a.seat - b.seat);
  if (sorted.length < 2) return undefined;
  const small = sorted.length === 2 ? button : behind(sorted, button)[0]!.seat;
  return start({ button, small: button, big: small }, sorted);
}
