// What goes into a hand and what comes out of it.
import type { Cents } from '../money';
import type { Card } from './cards';
import type { GameRules } from './GameRules';
import type { Made } from './made';
import type { Bettor, PotMove, RakeStep } from './pots';

/** What a table may have beyond the rules of its game. */
export interface Specials {
  ante?: Cents;
  /** The smallest amount that is bet or won, where it is not a cent. */
  chip?: Cents;
  /** The two players behind the big blind may double it in turn. */
  straddle?: boolean;
  /** Players who are all in may agree on up to so many boards. */
  boards?: 2 | 3;
  /** Who is ahead when all are in may sell the hand to the house. */
  insurance?: boolean;
  /** Nobody can lose more in one hand. */
  cap?: Cents;
  /** Everybody gets one card more, and gives one up when the flop lies. */
  burn?: boolean;
  allInOrFold?: boolean;
  /** Everybody is all in before the cards are dealt. */
  flipOut?: boolean;
  /** Nobody may muck at the show-down. */
  forcedShowdown?: boolean;
  /** Goes from each raked pot to the bad-beat jackpot. */
  jackpotFee?: Cents;
}

export interface Entry {
  seat: number;
  stack: Cents;
  /** What the player posts before the cards are dealt, and under which name. */
  post?: { name: string; amount: Cents; dead?: Cents };
  /** Is asked whether to show cards that need not be shown. */
  asksToShow?: boolean;
  /** Cards that the player gets, whatever the deck says. */
  cards?: readonly Card[];
}

export interface HandSetup extends Specials {
  rules: GameRules;
  /** By seat number. */
  entries: readonly Entry[];
  /** The seat of the button, which may be empty. */
  button: number;
  /** The seat of the big blind: the first to speak sits behind it. */
  bigBlindSeat: number;
  bigBlind: Cents;
  deck: readonly Card[];
  rake: readonly RakeStep[];
  /** Cards that come next after the deal, to the boards or in a draw, whatever the deck says. */
  coming?: readonly Card[];
  /** So many big blinds from everybody stand for the betting before the flop. */
  bombPot?: number;
  /** When all are in, their odds are worked out for each street. */
  tellsOdds?: boolean;
}

export interface Player extends Bettor {
  /** What the player can still bet. */
  stack: Cents;
  /** What the cap keeps out of this hand. */
  aside: Cents;
  cards: Card[];
  /** Has not looked at the own cards. */
  blind: boolean;
  /** The highest bet when the player last spoke in this round; `null` before. */
  spokeAt: Cents | null;
  /** Put into the pots in the whole hand. */
  spent: Cents;
  shown: boolean;
}

/** Something that a player may do, by its name on the wire. Amounts are the chips put in now, not totals. */
export interface Choice {
  name: string;
  amount?: Cents;
  min?: Cents;
  max?: Cents;
  dead?: Cents;
  fee?: Cents;
  /** The other player that it concerns. */
  seat?: number;
  boards?: number;
  /** Of cards. */
  number?: number;
}

export interface Decision {
  name: string;
  amount: Cents;
  /** Those given up. */
  cards?: readonly Card[];
  boards?: number | undefined;
  accept?: boolean;
}

/** A decision with who made it; without one where none came in time. */
export type Answer = Partial<Decision> & { seat?: number };

export interface Win {
  pot: number;
  seat: number;
  amount: Cents;
  /** Absent when nobody else was left. */
  made?: Made;
  low?: boolean;
  /** Where there are several. */
  board?: number;
}

export interface Deed {
  seat: number;
  name: string;
  amount: Cents;
  dead?: Cents;
  /** The other player that it concerns. */
  other?: number;
  boards?: number | undefined;
  accept?: boolean;
  /** The player's cards are turned up with it. */
  shows?: boolean;
}

/** A card with its place in a row. */
export interface Placed {
  id: number;
  card: Card;
}

/** Who has proposed how many boards to whom; no number while the first is still asked. */
export interface Vote {
  chooser: number;
  boards: number;
  voters: number[];
}

export type Street = 'Flop' | 'Turn' | 'River';

export type HandEvent =
  | ({ kind: 'post' } & Deed)
  | ({ kind: 'act' } & Deed)
  | { kind: 'bomb'; blinds: number }
  | { kind: 'cards' }
  | { kind: 'turn'; seat: number; choices: Choice[] }
  /** Several are asked at once. It takes the first answer, and each "next" takes another. */
  | { kind: 'turns'; asked: Map<number, Choice[]> }
  | { kind: 'next' }
  | { kind: 'uncalled'; seat: number; amount: Cents }
  | { kind: 'pots'; moves: PotMove[] }
  | { kind: 'board'; street: Street; cards: Card[]; board: number }
  | { kind: 'discard'; seat: number; name: string; cards: Placed[] }
  | { kind: 'drawn'; seat: number; cards: Placed[] }
  | { kind: 'round'; number: number }
  /** One player sees the own cards, or all do. */
  | { kind: 'look'; seat?: number }
  | { kind: 'show'; seat: number; made: Made }
  | { kind: 'muck'; seat: number }
  | { kind: 'odds' }
  | ({ kind: 'vote' } & Vote)
  | { kind: 'boards'; count: number }
  | { kind: 'seka' }
  | { kind: 'rake'; parts: Cents[] }
  | { kind: 'fee'; amount: Cents }
  | { kind: 'win'; wins: Win[]; parole: boolean };

export type Play<Result = void> = Generator<HandEvent, Result, Answer | undefined>;

/** What is done for a player who says nothing, the most harmless first. */
const PASSIVE = /^(Check|Muck|Skip|Reject|SideShowReject|ChangeCards|Discard|BuyInsurance|SitOut)/;

/** Takes a wish as far as the choices allow it; without one, or with an impossible one, the player stays passive. */
export function settle(choices: readonly Choice[], wanted: Answer | undefined): Decision {
  const named = choices.filter(({ name }) => name === wanted?.name);
  const choice =
    named.find(({ boards }) => boards === wanted?.boards) ??
    named[0] ??
    choices.find(({ name }) => PASSIVE.test(name)) ??
    choices[0]!;
  const { name, amount = 0, min = amount, max = amount, boards } = choice;
  const { cards = [], accept = false } = (named.length > 0 && wanted) || {};
  return { name, amount: Math.min(max, Math.max(min, wanted?.amount ?? 0)), boards, cards, accept };
}
