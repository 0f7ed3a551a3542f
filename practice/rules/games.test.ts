/*
 * Drives whole hands through their event generator and checks what players are offered, what they
 * win and which totals stay constant. `deal` builds a hand with the blinds assigned, and `play`
 * feeds it scripted moves until it ends. The tables of cases combine these two helpers with fixed
 * cards. The last test drops the script: it answers with seeded random choices and checks chips
 * and cards at each event.
 */
import { expect, test } from 'vitest';
import { Random } from '../Random';
import { shuffledDeck } from './cards';
import { createHand } from './createHand';
import type { Answer, Choice, HandSetup, Specials } from './events';
import { GAMES, type GameRules, NO_LIMIT_HOLDEM } from './GameRules';

/** Creates a hand. Seat 0 has the button, and the blinds are 1 and 2. */
function deal(rules: GameRules, stacks: number[], more: Partial<HandSetup> = {}, cards: string[] = []) {
  // With two players, the button posts the small blind. Otherwise seat 1 does, and the next seat
  // posts the big blind.
  const small = stacks.length === 2 ? 0 : 1;
  // `more` is spread last, so it can replace any default here, such as the seeded deck or the
  // empty rake.
  return createHand({
    rules,
    entries: stacks.map((stack, seat) => ({
      seat,
      stack,
      cards: cards[seat]?.split(' ') ?? [],
      ...(seat === small && { post: { name: 'PostSmallBlind', amount: 1 } }),
      ...(seat === small + 1 && { post: { name: 'PostBigBlind', amount: 2 } }),
    })),
    button: 0,
    bigBlindSeat: small + 1,
    bigBlind: 2,
    deck: shuffledDeck(new Random('games'), rules.deck),
    rake: [],
    ...more,
  });
}

/**
 * Plays moves such as "Raise 7, Call". After them, everybody takes the default action. Returns the choices of
 * each turn, the final stacks, and the odds of the all-in.
 */
function play(hand: ReturnType<typeof deal>, script: string) {
  // An empty script still yields one move with an empty name, which `settle` turns into the
  // default action.
  const moves = script.split(', ');
  const offers: string[] = [];
  let odds = new Map<number, number>();
  const run = hand.play();
  for (let step = run.next(); !step.done;) {
    const event = step.value;
    // Joins the values of each choice in property order: a Blind with min 4 and max 8 reads "Blind
    // 4 8".
    if (event.kind === 'turn')
      offers.push(`${event.seat}: ${event.choices.flatMap(Object.values).join(' ')}`);
    if (event.kind === 'odds') odds = new Map(hand.odds);
    // Only events that take an answer use up a move. A move without an amount sends 0, which
    // `settle` lifts to the minimum.
    const [name = '', amount] = /^(turns?|next)$/.test(event.kind) ? (moves.shift()?.split(' ') ?? []) : [];
    step = run.next({ name, amount: Number(amount ?? 0), accept: true });
  }
  return { offers, odds, stacks: hand.players.map(({ stack, aside }) => stack + aside) };
}

const board = (cards: string) => ({ coming: cards.split(' ') });
const LIMIT: GameRules = { ...NO_LIMIT_HOLDEM, limit: 'LIMIT' };

// The last column maps the index of a turn to its expected offer. In the pot-limit case the blinds
// make 3 and a call makes 5, so the first raise costs at most 2 + 5 = 7. The pot is then 10, the
// next call of 7 makes it 17, and the limit is 7 + 17 = 24.
test.each<[string, GameRules, Specials, string, Record<number, string>]>([
  [
    'a pot-limit raise is limited to the pot after the call',
    GAMES.OMAHA,
    {},
    'Raise 7',
    { 0: '3: Fold Call 2 Raise 4 7', 1: '0: Fold Call 7 Raise 12 24' },
  ],
  [
    'a fixed-limit round allows four bets',
    LIMIT,
    {},
    'Raise, Raise, Raise',
    { 2: '1: Fold Call 5 Raise 7 7', 3: '2: Fold Call 6' },
  ],
  [
    'a fixed limit is doubled on the turn',
    LIMIT,
    {},
    'Call, Fold, Fold',
    { 4: '2: Fold Check Bet 2 2', 6: '2: Fold Check Bet 4 4' },
  ],
  [
    'a straddle acts as a higher big blind',
    NO_LIMIT_HOLDEM,
    { straddle: true },
    'PostStraddle, SkipRestraddle, Call, Fold, Fold',
    { 2: '0: Fold Call 4 Raise 8 100', 5: '3: Fold Check Raise 4 96' },
  ],
  ['a cap limits the stack', NO_LIMIT_HOLDEM, { cap: 40 }, '', { 0: '3: Fold Call 2 Raise 4 40' }],
  [
    'all-in or fold allows no call before an all-in',
    NO_LIMIT_HOLDEM,
    { allInOrFold: true },
    'Raise',
    { 0: '3: Fold Raise 100 100', 1: '0: Fold Call 100' },
  ],
  [
    'a blind bet in Teen Patti raises the stake',
    GAMES.TEEN_PATTI,
    {},
    'Blind 4, Pack, Pack',
    { 1: '2: Pack Blind 4 8', 3: '0: Pack Blind 4 8 Show 4' },
  ],
])('Betting: %s', (_, rules, specials, moves, offers) => {
  // Spreading the list into an object makes the turn indexes its keys, so turns that a case does
  // not list are not compared.
  expect({ ...play(deal(rules, [100, 100, 100, 100], specials), moves).offers }).toMatchObject(offers);
});

// The last column holds the final stacks by seat. In the Teen Patti case both seats pay a boot of
// 2, seat 1 bets 2 blind and seat 0 pays 2 for the show. The pot is 8 and the hands are equal, so
// seat 0 loses: 96 against 96 + 8 = 104.
test.each<[string, GameRules, Partial<HandSetup>, string[], string, number[]]>([
  [
    'two players with equal lows get a quarter of the pot each',
    GAMES.OMAHA_HIGH_LOW,
    { flipOut: true, ...board('3c 5d 8s kh 9d') },
    ['ah 2c kd ks', 'ad 2d qs jc'],
    '',
    [150, 50],
  ],
  [
    'without a low hand, the high hand wins the whole pot',
    GAMES.OMAHA_HIGH_LOW,
    { flipOut: true, ...board('3c 5d ts kh 9d') },
    ['7h 7c kd ks', 'ad 2d 4s 6c'],
    '',
    [200, 0],
  ],
  [
    'each of two boards wins half of the pot',
    NO_LIMIT_HOLDEM,
    { boards: 2, ...board('2c 7d 9s 3h 4c kc 8d 5s jh 2d') },
    ['ah ad', 'kh kd'],
    'Raise 99, Call, AcceptMultiBoards, AcceptMultiBoards',
    [100, 100],
  ],
  [
    'one refusal is enough for a single board',
    NO_LIMIT_HOLDEM,
    { boards: 2, ...board('2c 7d 9s 3h 4c kc') },
    ['ah ad', 'kh kd'],
    'Raise 99, Call, AcceptMultiBoards, RejectMultiBoards',
    [200, 0],
  ],
  [
    'parole splits the pot',
    GAMES.POKER32CARD,
    {},
    ['ah ad ac as kh', '7h 8d 9c js qh'],
    'Call, Check, ChangeCards, ChangeCards, Parole, Parole',
    [100, 100],
  ],
  [
    'with equal hands, the player who paid for the show loses',
    GAMES.TEEN_PATTI,
    {},
    ['ah kc 9d', 'ad kh 9s'],
    'Blind 2, Show',
    [96, 104],
  ],
  [
    'a tie in Seka is dealt again',
    GAMES.SEKA21,
    board('ah ad ac tc jd qs'),
    ['th jh qd', 'ts js kd'],
    '',
    [102, 98],
  ],
])('Winning: %s', (_, rules, more, cards, moves, stacks) => {
  expect(play(deal(rules, [100, 100], more, cards), moves).stacks).toEqual(stacks);
});

test('An insured hand gets its value less the fee, even if it loses', () => {
  const hand = deal(NO_LIMIT_HOLDEM, [1000, 1000], { insurance: true, ...board('kc 7d 9s 3h 4c') }, [
    'ah ad',
    'kh kd',
  ]);
  const [insured, winner] = play(hand, 'Raise 999, Call, BuyInsurance').stacks;
  // The pot is 2000 and the aces win about four times in five. The tolerance leaves room for the
  // fee.
  expect(Math.abs(insured! / 2000 - 0.8)).toBeLessThan(0.04);
  // The king on the board lets the other player win the full pot, so the payment to the insured
  // player comes from the house and `taken` is negative.
  expect([winner, hand.taken]).toEqual([2000, -insured!]);
});

test('A player who names no card to discard keeps the best possible hand', () => {
  // On the flop kc 7d 9s, the first player keeps three kings. The second keeps the pair of sevens
  // with the eight, which beats the same pair with the two.
  const cards = ['kh 2c kd', '7h 8h 2s'];
  const hand = deal(NO_LIMIT_HOLDEM, [100, 100], { burn: true, ...board('kc 7d 9s 6h 4c') }, cards);
  play(hand, 'Call');
  expect(hand.players.map(player => player.cards.join(' '))).toEqual(['kh kd', '7h 8h']);
});

// The all-in comes on the turn, with four board cards and two known hands, which leaves 52 - 8 =
// 44 cards. Four of the 13 hearts are visible, so nine complete the flush. Folded cards must still
// count as unknown, even if they are hearts.
test.each(['3h 5h', 'ah 6h', '2c kd'])('Nine outs have the same odds when %s were folded', folded => {
  const hand = deal(NO_LIMIT_HOLDEM, [100, 100, 100], { tellsOdds: true, ...board('4h 9h 7c 8s 3c') }, [
    'kh 2h',
    'as ad',
    folded,
  ]);
  const { odds } = play(hand, 'Call, Call, Fold, Check, Check, Bet 98, Call');
  expect(odds.get(0)).toBeCloseTo(9 / 44);
});

/**
 * The empty entry lets some of these hands run without special rules.
 */
const SPECIALS: Partial<HandSetup>[] = [
  { ante: 1, straddle: true, cap: 30 },
  { boards: 3, insurance: true, jackpotFee: 1 },
  { burn: true, bombPot: 3 },
  { flipOut: true },
  { allInOrFold: true },
  {},
];

test.each(Object.values(GAMES))(
  'In random hands of $game, the number of chips and cards stays the same',
  rules => {
    // The seed is the name of the game, so a failing round can be repeated.
    const random = new Random(rules.game);
    for (let round = 0; round < 100; round++) {
      // The upper bound is picked again for each player, so short and deep stacks can meet at one
      // table.
      const stacks = Array.from({ length: random.between(2, 5) }, () =>
        random.between(1, random.pick([8, 200])),
      );
      const hand = deal(rules, stacks, {
        deck: shuffledDeck(random, rules.deck),
        rake: [{ players: 2, part: 1, per: 20, most: 5 }],
        ...(rules.engine === 'flop' && rules.holeCards < 6 && random.pick(SPECIALS)),
      });
      // The second choice is listed twice to make it more likely. `seat` and `amount` come after
      // the spread because they must replace those of the choice. An amount of 0 is raised to the
      // minimum, and 1000 is cut to the maximum.
      const any = (seat: number, choices: Choice[]): Answer => ({
        ...random.pick([...choices, choices[1] ?? choices[0]!]),
        seat,
        amount: random.pick([0, 0, 1000]),
        accept: true,
        cards: hand.player(seat)!.cards.filter(() => random.below(2)),
      });
      const run = hand.play();
      const answers: Answer[] = [];
      let asks = false;
      // Taking the newest answer gives a single turn its own answer, even if a group question
      // ended early and left some unused.
      for (let step = run.next(); !step.done; step = run.next(asks ? answers.pop() : undefined)) {
        const event = step.value;
        asks = /^(turns?|next)$/.test(event.kind);
        // Looking here changes the state after the choices were offered. In Teen Patti a chosen
        // "Blind" may then no longer exist, and `settle` falls back to "Pack".
        if (event.kind === 'turn' && random.below(3) === 0) hand.look(event.seat);
        if (event.kind === 'turn') answers.push(any(event.seat, event.choices));
        if (event.kind === 'turns') for (const each of event.asked) answers.push(any(...each));
        // The sum starts with the pot and what the house has taken. It must match at every event,
        // so a hand may not yield halfway through a transfer of chips.
        const held = hand.players.reduce(
          (sum, { stack, aside }) => sum + stack + aside,
          hand.potSize + hand.taken,
        );
        // No card may appear twice among hands and board, and each must belong to the deck of this
        // game.
        const cards = [...hand.players.flatMap(player => player.cards), ...hand.board];
        const sound = new Set(cards).size === cards.length && cards.every(card => rules.deck.includes(card));
        if (!sound || held !== stacks.reduce((sum, stack) => sum + stack))
          expect.fail(`hand ${round}, ${event.kind}`);
      }
      expect(hand.potSize).toBe(0);
    }
  },
);
