/** The games that the client can show and play, as the server names them. */
const ids = {
  POKER32CARD: 'POKER32CARD',
  BADUGI: 'BADUGI',
  DRAW5CARD: 'DRAW5CARD',
  HOLDEM_BLACKJACK: 'HOLDEM_BLACKJACK',
  OMAHA: 'OMAHA',
  OMAHA_HIGH_LOW: 'OMAHA_HIGH_LOW',
  OMAHA5CARD: 'OMAHA5CARD',
  OMAHA5CARD_HIGH_LOW: 'OMAHA5CARD_HIGH_LOW',
  OMAHA6CARD: 'OMAHA6CARD',
  OMAHA6CARD_HIGH_LOW: 'OMAHA6CARD_HIGH_LOW',
  OMAHA7CARD: 'OMAHA7CARD',
  OMAHA7CARD_HIGH_LOW: 'OMAHA7CARD_HIGH_LOW',
  STUD7CARD: 'STUD7CARD',
  STUD7CARD_HIGH_LOW: 'STUD7CARD_HIGH_LOW',
  RAZZ: 'RAZZ',
  AMERICANA: 'AMERICANA',
  STOPPA: 'STOPPA',
  TEXAS_HOLDEM: 'TEXAS_HOLDEM',
  REVERSE_HOLDEM: 'REVERSE_HOLDEM',
  POKER3X4: 'POKER3X4',
  TEXAS_6PLUS: 'TEXAS_6PLUS',
  OMAHA_6PLUS: 'OMAHA6PLUS',
  OFC_PINEAPPLE: 'OFC_PINEAPPLE',
  OFC_PINEAPPLE_OH: 'OFC_PINEAPPLE_OH',
  JOKER_PINEAPPLE: 'JOKER_PINEAPPLE',
  JOKER_PINEAPPLE_OH: 'JOKER_PINEAPPLE_OH',
  TURKISH: 'TURKISH',
  TEEN_PATTI: 'TEEN_PATTI',
  MASTOURA: 'MASTOURA',
  SEKA21: 'SEKA21',
} as const;

export type GameType = (typeof ids)[keyof typeof ids];

/** What sets a game apart. Lists of games that only one place needs stand there. */
interface GameFacts {
  /** How many cards the player holds, where the rows at a seat need measures for it. */
  readonly cards?: 3 | 4 | 5 | 6 | 7;
  /** How many of them may be changed. */
  readonly changes?: number;
  /** With a big blind to sit out at or to wait for, and to count stacks in. */
  readonly bigBlind?: true;
  /** Played for an ante, without blinds. */
  readonly ante?: true;
  /** An Omaha in which the lowest hand has its share. */
  readonly highLow?: true;
  /** The cards come street by street. */
  readonly stud?: true;
  readonly openFace?: true;
}

const omaha = (cards: 4 | 5 | 6 | 7): GameFacts => ({ cards, bigBlind: true });
const highLow = (cards: 4 | 5 | 6 | 7): GameFacts => ({ ...omaha(cards), highLow: true });
const draw = (cards: 4 | 5, changes: number): GameFacts => ({ cards, changes, bigBlind: true });
const openFace: GameFacts = { openFace: true };

const GAMES: Readonly<Record<GameType, GameFacts>> = {
  POKER32CARD: draw(5, 4),
  BADUGI: draw(4, 4),
  DRAW5CARD: draw(5, 5),
  HOLDEM_BLACKJACK: {},
  OMAHA: omaha(4),
  OMAHA_HIGH_LOW: highLow(4),
  OMAHA5CARD: omaha(5),
  OMAHA5CARD_HIGH_LOW: highLow(5),
  OMAHA6CARD: omaha(6),
  OMAHA6CARD_HIGH_LOW: highLow(6),
  OMAHA7CARD: omaha(7),
  OMAHA7CARD_HIGH_LOW: highLow(7),
  STUD7CARD: { cards: 7, stud: true },
  STUD7CARD_HIGH_LOW: { cards: 7, stud: true },
  RAZZ: { cards: 7, stud: true },
  AMERICANA: { cards: 5, stud: true },
  STOPPA: {},
  TEXAS_HOLDEM: { bigBlind: true },
  REVERSE_HOLDEM: { bigBlind: true },
  POKER3X4: { cards: 3 },
  TEXAS_6PLUS: { bigBlind: true },
  OMAHA6PLUS: omaha(4),
  OFC_PINEAPPLE: openFace,
  OFC_PINEAPPLE_OH: openFace,
  JOKER_PINEAPPLE: openFace,
  JOKER_PINEAPPLE_OH: openFace,
  TURKISH: { cards: 5, ante: true },
  TEEN_PATTI: { cards: 3 },
  MASTOURA: draw(5, 3),
  SEKA21: { cards: 3, ante: true },
};

/** Nothing is known of a game that a newer server names. */
export const factsOf = (game: unknown): GameFacts =>
  typeof game === 'string' && Object.hasOwn(GAMES, game) ? GAMES[game as GameType] : {};

const gamesWith = (fact: keyof GameFacts): readonly string[] =>
  Object.keys(GAMES).filter(game => factsOf(game)[fact]);

const HOLDEM_GAMES = gamesWith('bigBlind');

export const GameTypes = {
  ...ids,
  /** The open-face games. */
  CHINESE_GAMES: gamesWith('openFace'),
  /** The games that are played for an ante, without blinds. */
  ANTE_GAMES: gamesWith('ante'),
  /** The games whose stacks can be shown in big blinds. */
  HOLDEM_GAMES,
  /** The games with a big blind to sit out at or to wait for. */
  BB_POSSIBILITY: HOLDEM_GAMES,
  AUTO_GAME_POSSIBILITY: HOLDEM_GAMES,
} as const;
