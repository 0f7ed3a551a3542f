// The input and the events of a hand.
import type { Cents } from '../money';
import type { Card } from './cards';
import type { GameRules } from './GameRules';
import type { Made } from './made';
import type { Bettor, PotMove, RakeStep } from './pots';

/** Special rules that a table can add to its game. */
export interface Specials {
  ante?: Cents;
  /** The smallest unit for bets and wins. The default is one cent. */
  chip?: Cents;
  /** The two players after the big blind may each double it. */
  straddle?: boolean;
  /** The most boards that all-in players may agree on. */
  boards?: 2 | 3;
  /** When all players are all-in, the leader may sell their hand to the house. */
  insurance?: boolean;
  /** The most that a player can lose in one hand. */
  cap?: Cents;
  /** Each player gets an extra hole card and discards one on the flop. */
  burn?: boolean;
  allInOrFold?: boolean;
  /** All players are all-in before the deal. */
  flipOut?: boolean;
  /** Nobody may muck at the showdown. */
  forcedShowdown?: boolean;
  /** The amount that each raked pot pays into the bad-beat jackpot. */
  jackpotFee?: Cents;
}

export interface Entry {
  seat: number;
  stack: Cents;
  /** The blind that the player posts before the deal, with its name in the protocol. */
  post?: { name: string; amount: Cents; dead?: Cents };
  /** True if the player is asked whether to show cards that they may muck. */
  asksToShow?: boolean;
  /** Fixed hole cards, which replace cards from the deck. */
  cards?: readonly Card[];
}

export interface HandSetup extends Specials {
  rules: GameRules;
  /** By seat number. */
  entries: readonly Entry[];
  /** The seat of the button, which may be empty. */
  button: number;
  /** The seat of the big blind. The player after it acts first. */
  bigBlindSeat: number;
  bigBlind: Cents;
  deck: readonly Card[];
  rake: readonly RakeStep[];
  /** Fixed cards that are dealt after the hole cards, to the board or in a draw. */
  coming?: readonly Card[];
  /** The ante of a bomb pot, in big blinds. It replaces the betting before the flop. */
  bombPot?: number;
  /** True if the odds are calculated on each street when all players are all-in. */
  tellsOdds?: boolean;
}

export interface Player extends Bettor {
  /** The chips that the player can still bet. */
  stack: Cents;
  /** The chips above the cap, which are not part of this hand. */
  aside: Cents;
  cards: Card[];
  /** True if the player has not looked at their cards. */
  blind: boolean;
  /** The highest bet when the player last acted in this round, or `null` if they have not acted. */
  spokeAt: Cents | null;
  /** The total that the player has put into the pots in this hand. */
  spent: Cents;
  shown: boolean;
}

/** A possible action, by its name in the protocol. Amounts are the chips that it adds, not totals. */
export interface Choice {
  name: string;
  amount?: Cents;
  min?: Cents;
  max?: Cents;
  dead?: Cents;
  fee?: Cents;
  /** The seat of the other player involved. */
  seat?: number;
  boards?: number;
  /** The number of cards. */
  number?: number;
}

export interface Decision {
  name: string;
  amount: Cents;
  /** The cards to discard. */
  cards?: readonly Card[];
  boards?: number | undefined;
  accept?: boolean;
}

/** A decision with the seat that made it. Without a name, the player did not answer in time. */
export type Answer = Partial<Decision> & { seat?: number };

export interface Win {
  pot: number;
  seat: number;
  amount: Cents;
  /** Absent if all other players folded. */
  made?: Made;
  low?: boolean;
  /** Set if there are several boards. */
  board?: number;
}

export interface Deed {
  seat: number;
  name: string;
  amount: Cents;
  dead?: Cents;
  /** The seat of the other player involved. */
  other?: number;
  boards?: number | undefined;
  accept?: boolean;
  /** True if the action also shows the player's cards. */
  shows?: boolean;
}

/** A card with its index among the player's cards. */
export interface Placed {
  id: number;
  card: Card;
}

/** The vote on several boards. `boards` is 0 until the first player has proposed a number. */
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
  /**
   * Asks several players at the same time. This event takes the first answer, and each `next` takes another.
   */
  | { kind: 'turns'; asked: Map<number, Choice[]> }
  | { kind: 'next' }
  | { kind: 'uncalled'; seat: number; amount: Cents }
  | { kind: 'pots'; moves: PotMove[] }
  | { kind: 'board'; street: Street; cards: Card[]; board: number }
  | { kind: 'discard'; seat: number; name: string; cards: Placed[] }
  | { kind: 'drawn'; seat: number; cards: Placed[] }
  | { kind: 'round'; number: number }
  /** One player looks at their cards. Without a seat, all players do. */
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

/** The default actions of a player who does not answer. */
const PASSIVE = /^(Check|Muck|Skip|Reject|SideShowReject|ChangeCards|Discard|BuyInsurance|SitOut)/;

/** Limits an answer to the allowed choices. Without a valid answer, the player gets a default action. */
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
