/** The games that the client supports, with the server's names. */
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

/** The properties of a game. Lists of games that only one part of the client needs are defined there. */
interface GameFacts {
  /** The number of the player's cards, if the rows at a seat need their own measures for it. */
  readonly cards?: 3 | 4 | 5 | 6 | 7;
  /** The number of cards that the player may change. */
  readonly changes?: number;
  /** True if the game has a big blind: players can sit out at it, wait for it, and show stacks in big blinds. */
  readonly bigBlind?: true;
  /** True if the game has an ante, but no blinds. */
  readonly ante?: true;
  /** True for an Omaha game in which the lowest hand wins a share of the pot. */
  readonly highLow?: true;
  /** True if the players' cards are dealt street by street. */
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

/** Returns the properties of a game. They are empty for an unknown game of a newer server. */
export const factsOf = (game: unknown): GameFacts =>
  typeof game === 'string' && Object.hasOwn(GAMES, game) ? GAMES[game as GameType] : {};

const gamesWith = (fact: keyof GameFacts): readonly string[] =>
  Object.keys(GAMES).filter(game => factsOf(game)[fact]);

const HOLDEM_GAMES = gamesWith('bigBlind');

export const GameTypes = {
  ...ids,
  CHINESE_GAMES: gamesWith('openFace'),
  /** The games with an ante, but without blinds. */
  ANTE_GAMES: gamesWith('ante'),
  /** The games with stacks that can be shown in big blinds. */
  HOLDEM_GAMES,
  /** The games with a big blind: players can sit out at it or wait for it. */
  BB_POSSIBILITY: HOLDEM_GAMES,
  AUTO_GAME_POSSIBILITY: HOLDEM_GAMES,
} as const;
