import { type Card, deckFrom, FULL_DECK, pickings } from './cards';
import {
  BADUGI,
  EIGHT_OR_BETTER,
  HIGH,
  type Ranking,
  SEKA_JOKER,
  SEKA_POINTS,
  shortDeck,
  THREE_CARDS,
} from './made';

export type Limit = 'NO_LIMIT' | 'POT_LIMIT' | 'LIMIT';

/** Rules of an open-face game. It has no betting, and its own dealer runs it. */
export interface OpenFaceRules {
  /** The number of games that are played for one cap. */
  games: number;
  /** True if all players place their cards at the same time. */
  together: boolean;
  fantasy: 'NONE' | 'CLASSIC' | 'CLASSIC_PROGRESSIVE';
  royalty: 'AMERICAN' | 'RUSSIAN';
  /** Makes fantasy rounds frequent. */
  generous?: boolean;
}

/** The rules of one game. */
export interface GameRules {
  /** The name of the game in the protocol. */
  game: string;
  limit: Limit;
  /** The engine that plays the hands. */
  engine: 'flop' | 'draw' | 'teenPatti' | 'seka';
  deck: readonly Card[];
  holeCards: number;
  /** The number of cards on the flop, turn and river. */
  streets: readonly number[];
  /** The maximum number of cards to exchange in each draw. */
  draws: readonly number[];
  /** Returns every hand that a player can make from the hole cards and the board. */
  hands(hole: readonly Card[], board: readonly Card[]): Card[][];
  ranking: Ranking;
  /** The low hand, which wins half of the pot if a player has one. */
  low?: Ranking;
  /** The name of the big blind in the protocol. */
  bigBlind?: 'PostOverBlind';
  /** True if players may agree to split the pot after the draw. */
  parole?: boolean;
  openFace?: OpenFaceRules;
}

const anyFive: GameRules['hands'] = (hole, board) => pickings([...hole, ...board], 5);

const twoAndThree: GameRules['hands'] = (hole, board) => {
  const threes = pickings(board, 3);
  const hands: Card[][] = [];
  for (const two of pickings(hole, 2)) for (const three of threes) hands.push([...two, ...three]);
  return hands;
};

const anyOfMine: GameRules['hands'] = hole => hole.flatMap((_, at) => pickings(hole, at + 1));

type Rules = Omit<GameRules, 'game'>;

const HOLDEM: Rules = {
  limit: 'NO_LIMIT',
  engine: 'flop',
  deck: FULL_DECK,
  holeCards: 2,
  streets: [3, 1, 1],
  draws: [],
  hands: anyFive,
  ranking: HIGH,
};

const omaha = (holeCards: number): Rules => ({
  ...HOLDEM,
  limit: 'POT_LIMIT',
  holeCards,
  hands: twoAndThree,
});
const highLow = (holeCards: number): Rules => ({ ...omaha(holeCards), low: EIGHT_OR_BETTER });
const from = (lowest: string) => ({ deck: deckFrom(lowest), ranking: shortDeck(lowest) });

const DRAW: Rules = { ...HOLDEM, engine: 'draw', limit: 'POT_LIMIT', holeCards: 5, streets: [], draws: [5] };
const THREE: Rules = { ...HOLDEM, holeCards: 3, streets: [] };

const RULES = {
  TEXAS_HOLDEM: HOLDEM,
  TEXAS_6PLUS: { ...HOLDEM, ...from('6') },
  REVERSE_HOLDEM: { ...HOLDEM, streets: [1, 1, 3] },
  POKER3X4: { ...HOLDEM, holeCards: 3, streets: [2, 1, 1] },
  OMAHA: omaha(4),
  OMAHA5CARD: omaha(5),
  OMAHA6CARD: omaha(6),
  OMAHA7CARD: omaha(7),
  OMAHA6PLUS: { ...omaha(4), ...from('6') },
  OMAHA_HIGH_LOW: highLow(4),
  OMAHA5CARD_HIGH_LOW: highLow(5),
  OMAHA6CARD_HIGH_LOW: highLow(6),
  OMAHA7CARD_HIGH_LOW: highLow(7),
  DRAW5CARD: DRAW,
  POKER32CARD: { ...DRAW, ...from('7'), draws: [4], bigBlind: 'PostOverBlind', parole: true },
  MASTOURA: { ...DRAW, ...from('7'), limit: 'NO_LIMIT', draws: [3] },
  BADUGI: { ...DRAW, limit: 'LIMIT', holeCards: 4, draws: [4, 4, 4], hands: anyOfMine, ranking: BADUGI },
  TEEN_PATTI: { ...THREE, engine: 'teenPatti', limit: 'LIMIT', ranking: THREE_CARDS },
  SEKA21: {
    ...THREE,
    engine: 'seka',
    deck: [...deckFrom('t'), SEKA_JOKER],
    hands: anyOfMine,
    ranking: SEKA_POINTS,
  },
} satisfies Record<string, Rules>;

export const GAMES = Object.fromEntries(
  Object.entries<Rules>(RULES).map(([game, rules]) => [game, { ...rules, game }]),
) as Readonly<Record<keyof typeof RULES, GameRules>>;

export const NO_LIMIT_HOLDEM = GAMES.TEXAS_HOLDEM;

/** True if the game has blinds. All other games have an ante. */
export const hasBlinds = ({ engine }: GameRules): boolean => engine === 'flop' || engine === 'draw';
