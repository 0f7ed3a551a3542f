import { type Card, pickings, rankOf, RANKS } from './cards';

/** The hand that a player's cards make. */
export interface Made {
  /** The higher score wins. Equal scores split the pot. */
  score: number;
  /** For example "pair of kings". */
  name: string;
  /** The cards that count, most important first. */
  cards: Card[];
}

/** A way to rank hands. */
export interface Ranking {
  /** Returns the score of these cards, or 0 if they make no hand. */
  score(cards: readonly Card[]): number;
  describe(cards: readonly Card[], score: number): Omit<Made, 'score'>;
}

export function bestOf(candidates: readonly (readonly Card[])[], ranking: Ranking): Made | undefined {
  let best: readonly Card[] | undefined;
  let score = 0;
  for (const cards of candidates) {
    const own = ranking.score(cards);
    if (own > score) {
      best = cards;
      score = own;
    }
  }
  return best && new Best(score, best, ranking);
}

/** A hand that creates its name only on request. Odds compare thousands of hands and need no names. */
class Best implements Made {
  constructor(
    readonly score: number,
    private readonly best: readonly Card[],
    private readonly ranking: Ranking,
  ) {}

  get name(): string {
    return this.ranking.describe(this.best, this.score).name;
  }

  get cards(): Card[] {
    return this.ranking.describe(this.best, this.score).cards;
  }
}

const WORDS = 'two three four five six seven eight nine ten jack queen king ace'.split(' ');
const one = (card: Card | undefined): string => WORDS[rankOf(card!)]!;
const many = (card: Card | undefined): string => `${one(card)}${one(card) === 'six' ? 'es' : 's'}`;

const NAMES = {
  high: ([high]) => `${one(high)} high`,
  pair: ([high]) => `pair of ${many(high)}`,
  pairs: ([high, , low]) => `two pair, ${many(high)} and ${many(low)}`,
  three: ([high]) => `three ${many(high)}`,
  straight: ([high]) => `straight to the ${one(high)}`,
  flush: ([high]) => `flush, ${one(high)} high`,
  house: ([high, , , low]) => `full house, ${many(high)} over ${many(low)}`,
  four: ([high]) => `four ${many(high)}`,
  both: ([high, ...others]) => {
    if (others.length === 4 && high![0] === 'a') return 'royal flush';
    // With three cards, A-2-3 is the second-best straight flush.
    if (others.length === 2 && others[1]![0] === 'a') return 'straight flush to the three';
    return `straight flush, ${one(high)} high`;
  },
} satisfies Record<string, (cards: Card[]) => string>;

type Kind = keyof typeof NAMES;

// A set of ranks is a bit mask, so the set with the higher cards is also the higher number.
const ACE = 1 << 12;
const SET = 1 << 13;
const KIND = SET * SET;

/**
 * Returns the ranking for hands of `size` cards. `lowest` is the lowest rank in the deck, `order` lists the
 * kinds from worst to best.
 */
function highHands(size: number, lowest: string, order: string): Ranking {
  const kinds = order.split(' ') as Kind[];
  const worth = Object.fromEntries(kinds.map((kind, at) => [kind, at * KIND])) as Record<Kind, number>;
  const row = (1 << size) - 1;
  const wheel = (row >> 1) << RANKS.indexOf(lowest);
  // With three cards, A-2-3 is the second-highest straight. With five cards, the wheel is the lowest.
  const wheelWorth = size === 3 ? ACE | wheel : wheel;
  return {
    score(cards) {
      let [once, twice, thrice, four] = [0, 0, 0, 0];
      let flush = cards.length === size;
      for (const card of cards) {
        const bit = 1 << rankOf(card);
        four |= thrice & bit;
        thrice |= twice & bit;
        twice |= once & bit;
        once |= bit;
        flush &&= card[1] === cards[0]![1];
      }
      if (four) return worth.four + four * SET + (once ^ four);
      if (thrice) return worth[twice === thrice ? 'three' : 'house'] + thrice * SET + (once ^ thrice);
      if (twice) return worth[twice & (twice - 1) ? 'pairs' : 'pair'] + twice * SET + (once ^ twice);
      const straight = once === (ACE | wheel) ? wheelWorth : once / (once & -once) === row ? once : 0;
      if (straight) return worth[flush ? 'both' : 'straight'] + straight;
      return worth[flush ? 'flush' : 'high'] + once;
    },
    describe(cards, score) {
      const kind = kinds[Math.floor(score / KIND)]!;
      const times = (card: Card) => cards.filter(other => other[0] === card[0]).length;
      const sorted = cards.toSorted((a, b) => times(b) - times(a) || rankOf(b) - rankOf(a));
      if ((kind === 'straight' || kind === 'both') && score % KIND === wheelWorth)
        sorted.push(sorted.shift()!);
      return { name: NAMES[kind](sorted), cards: sorted };
    },
  };
}

export const HIGH = highHands(5, '2', 'high pair pairs three straight flush house four both');

/** Ranking for short decks. A flush beats a full house, and the ace also counts below the lowest rank. */
export const shortDeck = (lowest: string): Ranking =>
  highHands(5, lowest, 'high pair pairs three straight house flush four both');

export const THREE_CARDS = highHands(3, '2', 'high pair flush straight both three');

/** Returns 0 for an ace, up to 12 for a king. */
const lowRank = (card: Card): number => (rankOf(card) + 1) % 13;

/** Returns the ranks as a bit mask with aces low, or 0 if a rank appears twice. */
function lowRanks(cards: readonly Card[]): number {
  let ranks = 0;
  for (const card of cards) {
    if (ranks & (1 << lowRank(card))) return 0;
    ranks |= 1 << lowRank(card);
  }
  return ranks;
}

function describeLow(cards: readonly Card[], title: string): Omit<Made, 'score'> {
  const sorted = cards.toSorted((a, b) => lowRank(b) - lowRank(a));
  return { name: `${sorted.map(card => card[0]!.toUpperCase()).join('-')}${title}`, cards: sorted };
}

/** Low hand: five different ranks, none higher than an eight. */
export const EIGHT_OR_BETTER: Ranking = {
  score(cards) {
    const ranks = cards.length === 5 ? lowRanks(cards) : 0;
    return ranks && ranks < 256 ? 256 - ranks : 0;
  },
  describe: cards => describeLow(cards, ''),
};

/** Badugi: cards of different ranks and suits. More cards win, then lower cards. */
export const BADUGI: Ranking = {
  score(cards) {
    const ranks = new Set(cards.map(card => card[1])).size === cards.length ? lowRanks(cards) : 0;
    return ranks && (cards.length + 1) * SET - ranks;
  },
  describe: cards => describeLow(cards, cards.length === 4 ? ' badugi' : ''),
};

/** The joker, which matches every suit and rank. */
export const SEKA_JOKER: Card = '7c';

/** Points for cards of one suit or one rank: eleven for an ace or the joker, ten for any other card. */
export const SEKA_POINTS: Ranking = {
  score(cards) {
    const plain = cards.filter(card => card !== SEKA_JOKER);
    const alike = (sign: number) => plain.every(card => card[sign] === plain[0]![sign]);
    const counts = alike(1) || (alike(0) && (cards.length === 3 || plain[0]![0] === 'a'));
    return counts
      ? cards.reduce((sum, card) => sum + (card[0] === 'a' || card === SEKA_JOKER ? 11 : 10), 0)
      : 0;
  },
  describe: (cards, score) => ({ name: `${score} points`, cards: [...cards] }),
};

/** Returns the best hand of up to five of these cards. */
export const makeHand = (cards: readonly Card[]): Made => bestOf(pickings(cards, 5), HIGH)!;
