/*
 * Plays whole hands of `PokerHand` from known cards and scripted moves, then compares the offered
 * choices, the events, the stacks and the rake with fixed results. `deal` turns a short plan into
 * a setup whose deck is stacked in dealing order. `play` drives the hand's generator, answers its
 * turns from the script and records what was on offer. The final test replaces the script with
 * random choices and lets a `Referee` watch the events while the test counts the chips. Amounts in
 * moves and offers are the chips a player adds now, not the total of their bet.
 */
import { describe, expect, test } from 'vitest';
import { Random } from '../Random';
import { type Card, shuffledDeck } from './cards';
import { type GameRules, NO_LIMIT_HOLDEM } from './GameRules';
import { Referee } from './testReferee';
import type { Choice, Decision, HandEvent, HandSetup } from './events';
import { PokerHand } from './PokerHand';

const BLINDS = { small: 100, big: 200 };

interface Plan {
  stacks: number[];
  button?: number;
  /** The hole cards by seat, two for each, then the board. */
  cards?: string;
  rake?: HandSetup['rake'];
  /**
   * Dead chips by seat. A seat that is not a blind also posts a live big blind with them; a zero
   * there posts nothing.
   */
  dead?: Record<number, number>;
  limit?: GameRules['limit'];
}

/** Creates a hand with the blinds after the button. Seats count from 0. */
function deal({ stacks, button = 0, cards = '', rake = [], dead = {}, limit = 'NO_LIMIT' }: Plan): PokerHand {
  const count = stacks.length;
  // With two players the button is also the small blind.
  const small = count === 2 ? button : (button + 1) % count;
  const big = (small + 1) % count;
  const known = cards.split(' ').filter(Boolean) as Card[];
  // Must run before the splices below, while `known` still holds the hole cards and the board.
  // Otherwise a named card could be in the deck twice.
  const rest = shuffledDeck(new Random('rest')).filter(card => !known.includes(card));
  const hole = known.splice(0, 2 * count);
  // `dealStreet` moves the top card to the bottom before it draws, so an unnamed card must precede
  // the flop, the turn and the river. The fillers are `rest[0]`, `rest[4]` and `rest[6]`, because
  // `board` has 4 and then 6 cards when the loop reads its length.
  const board = known.length > 0 ? [rest[0]!, ...known.splice(0, 3)] : [];
  for (const card of known) board.push(rest[board.length]!, card);
  return new PokerHand({
    rules: { ...NO_LIMIT_HOLDEM, limit },
    entries: stacks.map((stack, seat) => {
      const blind = seat === small ? BLINDS.small : seat === big ? BLINDS.big : 0;
      if (!blind && !dead[seat]) return { seat, stack };
      const name = seat === small ? 'PostSmallBlind' : 'PostBigBlind';
      return { seat, stack, post: { name, amount: blind || BLINDS.big, dead: dead[seat] ?? 0 } };
    }),
    button,
    bigBlindSeat: big,
    bigBlind: BLINDS.big,
    deck: [...hole, ...board, ...rest.filter(card => !board.includes(card))],
    rake,
  });
}

/** Plays "seat:decision" moves in turn, such as "0:c 1:r600 2:f". After them, everybody checks or folds. */
function play(hand: PokerHand, script: string) {
  const moves = script.split(' ').filter(Boolean);
  const events: HandEvent[] = [];
  // Keyed by the text of the move, so a move that occurs twice keeps only its later offer.
  const offers: Record<string, string> = {};
  const run = hand.play();
  let decision: Decision | undefined;
  // The value passed to `next` answers the event that was yielded last. The first call has nothing
  // to answer.
  for (let step = run.next(); !step.done; step = run.next(decision)) {
    events.push(step.value);
    // Without this reset, the answer to one turn would also be sent to the events that follow it.
    decision = undefined;
    if (step.value.kind !== 'turn') continue;
    const { seat } = step.value;
    const move = moves.shift();
    if (!move) continue;
    const [who, what] = move.split(':') as [string, string];
    // Makes the order of a script an assertion too: a move for a seat that is not on turn fails
    // the test.
    expect(seat, move).toBe(Number(who));
    const choices = hand.choices(seat);
    offers[move] = choices.map(tell).join(' ');
    // Only the first letter counts, so "c" means Check or Call, whichever is on offer.
    const choice = choices.find(({ name }) => name.toLowerCase().startsWith(what[0]!))!;
    expect(choice, `${move} of ${offers[move]}`).toBeDefined();
    decision = { name: choice.name, amount: Number(what.slice(1)) };
  }
  // Fails if the hand ended before the script did.
  expect(moves).toEqual([]);
  return { events, offers, stacks: hand.players.map(player => player.stack) };
}

const tell = (choice: Choice) =>
  'min' in choice
    ? `${choice.name} ${choice.min}-${choice.max}`
    : 'amount' in choice
      ? `${choice.name} ${choice.amount}`
      : choice.name;
const names = (events: HandEvent[]) => events.map(({ kind }) => kind).join(' ');

describe('Betting', () => {
  test('The big blind acts last before the flop and may raise', () => {
    // The offers for "1:c" and "2:b400" come from the flop. The last bet of 400 finds no caller,
    // so it is returned and no second `pots` event appears.
    const { offers, events } = play(deal({ stacks: [9000, 9000, 9000] }), '0:c 1:c 2:c 1:c 2:b400 0:f 1:f');
    expect(offers).toEqual({
      '0:c': 'Fold Call 200 Raise 400-9000',
      '1:c': 'Fold Check Bet 200-8800',
      '2:c': 'Fold Check Raise 200-8800',
      '2:b400': 'Fold Check Bet 200-8800',
      '0:f': 'Fold Call 400 Raise 800-8800',
      '1:f': 'Fold Call 400 Raise 800-8800',
    });
    expect(names(events)).toBe(
      'post post cards turn act turn act turn act pots board turn act turn act turn act turn act uncalled win',
    );
  });

  test('With two players, the small blind acts first before the flop and last after it', () => {
    const hand = deal({ stacks: [5000, 5000] });
    // The seat check in `play` proves the order: seat 0 opens before the flop, seat 1 after it.
    const { events } = play(hand, '0:c 1:c 1:c 0:c');
    expect(events.slice(0, 2)).toMatchObject([
      { seat: 0, name: 'PostSmallBlind' },
      { seat: 1, name: 'PostBigBlind' },
    ]);
  });

  test('A raise must be at least as large as the last one', () => {
    // Seat 0 raises from 200 to 700, a step of 500. Seat 1 has 100 in, so the least raise is 700 +
    // 500 - 100 = 1100. Adding 2000 makes 2100, a step of 1400, so seat 0 needs 2100 + 1400 - 700
    // = 2800.
    const { offers } = play(deal({ stacks: [9000, 9000, 9000] }), '0:r700 1:r2000 2:f 0:c');
    expect(offers['1:r2000']).toBe('Fold Call 600 Raise 1100-8900');
    expect(offers['0:c']).toBe('Fold Call 1400 Raise 2800-8300');
  });

  test('After an all-in for less than a full raise, players who have acted may not raise again', () => {
    // The all-in reaches 900, only 300 above 600, while a full raise is 400. Seat 2 has not acted
    // yet and may raise to 1300, which costs 1100 more. Seats 3 and 0 may only call.
    const { offers } = play(deal({ stacks: [9000, 900, 9000, 9000] }), '3:r600 0:c 1:r800 2:c 3:c 0:c');
    expect(offers['1:r800']).toBe('Fold Call 500 Raise 800-800');
    expect(offers['2:c']).toBe('Fold Call 700 Raise 1100-8800');
    expect(offers['3:c']).toBe('Fold Call 300');
    expect(offers['0:c']).toBe('Fold Call 300');
  });

  test('Two short all-ins that add up to a full raise allow another raise', () => {
    // The all-ins reach 900 and 1100. Together they add 500 to the 600 of seat 3, more than the
    // full step of 400, so seat 3 may raise to 1500 by adding 900.
    const { offers } = play(deal({ stacks: [900, 1100, 9000, 9000] }), '3:r600 0:r900 1:r1000 2:c 3:r2000');
    expect(offers['3:r2000']).toBe('Fold Call 500 Raise 900-8400');
  });

  // The step is 200. An all-in to 450 adds 50, so seat 1 may only complete the raise to 600, and
  // seat 3 may not raise again. An all-in to 500 adds 100 and counts as a raise, so the next level
  // is 800 for both.
  test.each([
    [450, 'Fold Call 350 Raise 500-500', 'Fold Call 50'],
    [500, 'Fold Call 400 Raise 700-700', 'Fold Call 100 Raise 400-400'],
  ])('In a fixed-limit game, a raise to 400 and an all-in of %i are followed by "%s"', (all, next, first) => {
    const hand = deal({ stacks: [all, 9000, 9000, 9000], limit: 'LIMIT' });
    const { offers } = play(hand, `3:r400 0:r${all} 1:c 2:f 3:c`);
    expect(offers).toMatchObject({ '1:c': next, '3:c': first });
  });

  test('If the big blind is all-in for less, the price to call stays the same', () => {
    // The refund is 200 - 100, because the folded small blind has 100 in.
    const { offers, events } = play(deal({ stacks: [9000, 9000, 50] }), '0:c 1:f');
    expect(offers['0:c']).toBe('Fold Call 200 Raise 400-9000');
    // Only 50 can be matched, so the caller gets back the rest.
    expect(events).toContainEqual({ kind: 'uncalled', seat: 0, amount: 100 });
  });

  test('Nobody has to act when all others are all-in and there is nothing to call', () => {
    // Seat 0 posts 100 against an all-in of 60, so 40 comes back without a turn. `runOut` then
    // opens both hands before the three streets.
    const { events } = play(deal({ stacks: [5000, 60] }), '');
    expect(names(events)).toBe('post post cards uncalled pots show show board board board win');
  });

  test('A player may not raise when nobody can call', () => {
    // Seat 1 has chips left, but seat 2 has only 2100 in total and cannot even match the 2400.
    const { offers } = play(deal({ stacks: [2400, 5300, 2100] }), '0:r2400 1:c 2:c');
    expect(offers['1:c']).toBe('Fold Call 2300');
  });

  test('When everybody folds, the big blind wins the small blind, and there is no rake', () => {
    // The hand ends without a board, so `play` in `PokerHand` calls `payOut` with `raked` false
    // although a rake is set.
    const hand = deal({ stacks: [900, 900, 900], rake: [{ players: 2, part: 5, per: 100, most: 300 }] });
    expect(play(hand, '0:f 1:f').stacks).toEqual([900, 800, 1000]);
  });

  test('A missed small blind goes into the pot and does not count as a bet', () => {
    const hand = deal({ stacks: [900, 900, 900, 900], dead: { 0: 100 } });
    const { offers, events } = play(hand, '3:c 0:c 1:f 2:c');
    expect(offers['0:c']).toBe('Fold Check Raise 200-600');
    const moves = events.find(event => event.kind === 'pots')!.moves;
    expect(moves.filter(({ seat }) => seat === 0).map(({ amount }) => amount)).toEqual([200, 100]);
  });
});

describe('Pots', () => {
  // The row is chosen by the players dealt in, including those who fold.
  const rake = [
    { players: 2, part: 5, per: 100, most: 50 },
    { players: 3, part: 5, per: 100, most: 300 },
  ];

  test('Each all-in has its own pot and wins no other pot', () => {
    // The shorter the stack, the better the hand, so each all-in player wins just the pot that
    // their own stack closes: 4 x 1000, 3 x 2000 and 2 x 3000.
    const hand = deal({
      stacks: [1000, 3000, 6000, 9000],
      cards: 'ah ad kh kd qh qd jh jd 2c 3c 7s 8s 9d',
    });
    const { stacks, events } = play(hand, '3:r9000 0:c 1:c 2:c');
    expect(events.find(event => event.kind === 'uncalled')).toEqual({
      kind: 'uncalled',
      seat: 3,
      amount: 3000,
    });
    expect(events.at(-1)).toMatchObject({
      wins: [
        { pot: 0, seat: 0, amount: 4000 },
        { pot: 1, seat: 1, amount: 6000 },
        { pot: 2, seat: 2, amount: 6000 },
      ],
    });
    expect(stacks).toEqual([4000, 6000, 6000, 3000]);
  });

  test('Bets after an all-in go into a side pot', () => {
    const hand = deal({ stacks: [500, 9000, 9000], cards: 'ah ad kh kd qh qd 2c 3c 7s 8s 9d' });
    const { events } = play(hand, '0:r500 1:c 2:c 1:b1000 2:c');
    expect(events.at(-1)).toMatchObject({
      wins: [
        { pot: 0, seat: 0, amount: 1500 },
        { pot: 1, seat: 1, amount: 2000 },
      ],
    });
  });

  test('Odd chips go to the first winners after the button', () => {
    const board = '2c 3c 4s 5s 6d';
    // 3203 is 3 x 1067 with 2 left over. From button 2 the winners come in the order 3, 1, 2, so
    // seats 3 and 1 get the odd chips.
    const hand = deal({
      stacks: [1001, 1001, 1001, 1001],
      button: 2,
      cards: `ah kd ad kh qh qd kc qs ${board}`,
    });
    // Three players play the board and share 3203. The fourth has folded the big blind.
    expect(play(hand, '1:r1001 2:c 3:c 0:f').stacks).toEqual([801, 1068, 1067, 1068]);
  });

  // The pots are 600, 4000 and 720. They give 30, then 200 cut to the limit of 50, then 35 because
  // the last 20 is no full step.
  test.each([
    ['takes a share of each full step', [1000, 1000, 1000], '0:c 1:c 2:c', 30],
    ['is limited by the number of players', [9000, 9000], '0:r1900 1:c', 50],
    ['ignores amounts below a step', [240, 240, 240], '0:r240 1:c 2:c', 35],
  ])('The rake %s', (_, stacks, script, expected) => {
    const hand = deal({ stacks, rake });
    play(hand, script);
    expect(hand.rake).toBe(expected);
  });
});

describe('Showdown', () => {
  // Seat 0 holds aces, seat 1 kings and seat 2 queens, so the better hand is always the lower
  // seat.
  const cards = 'ah ad kh kd qh qd 2c 3c 7s 8s 9d';
  const shown = (events: HandEvent[]) =>
    events.flatMap(event =>
      event.kind === 'show' || event.kind === 'muck' ? [`${event.kind} ${event.seat}`] : [],
    );

  test('The last player to bet shows first, and beaten players muck', () => {
    const { events } = play(
      deal({ stacks: [900, 900, 900], cards }),
      '0:c 1:c 2:c 1:c 2:c 0:c 1:c 2:c 0:c 1:c 2:b200 0:c 1:c',
    );
    expect(shown(events)).toEqual(['show 2', 'show 0', 'muck 1']);
  });

  test('After an all-in on the river, the loser shows, too', () => {
    // The river bet of 700 empties both stacks, so `showInTurn` opens the hands clockwise from the
    // button, and the bettor in seat 0 comes last.
    const hand = deal({ stacks: [900, 900, 900], cards });
    const { events } = play(hand, '0:c 1:f 2:c 2:c 0:c 2:c 0:c 2:c 0:b700 2:c');
    expect(shown(events)).toEqual(['show 2', 'show 0']);
  });

  test('When the last round is checked, the first player after the button shows first', () => {
    // Kings show as the first hand, queens cannot beat them and are mucked, and aces show because
    // they win.
    const { events } = play(deal({ stacks: [900, 900, 900], cards }), '0:c 1:c 2:c');
    expect(shown(events)).toEqual(['show 1', 'muck 2', 'show 0']);
    expect(events.at(-1)).toMatchObject({ wins: [{ seat: 0, made: { name: 'pair of aces' } }] });
  });
});

test('In random hands, the referee finds no fault and the number of chips stays the same', () => {
  // The rounds share this generator, so one more or one fewer draw changes the hands after it.
  const random = new Random('hands');
  for (let round = 0; round < 2500; round++) {
    const deep = random.pick([300, 3000, 20_000]);
    const stacks = Array.from({ length: random.between(2, 9) }, () => random.between(1, deep));
    const hand = deal({
      stacks,
      button: random.below(stacks.length),
      // New players who also owe a small blind.
      dead: stacks.length > 3 ? { [random.below(stacks.length)]: random.pick([0, BLINDS.small]) } : {},
      rake: random.pick([[], [{ players: 2, part: 5, per: 100, most: 300 }]]),
    });
    const referee = new Referee(hand);
    const before = stacks.reduce((sum, stack) => sum + stack, 0);
    const run = hand.play();
    let decision: Decision | undefined;
    for (let step = run.next(); !step.done; step = run.next(decision)) {
      decision = undefined;
      referee.see(step.value);
      const held = hand.players.reduce((sum, player) => sum + player.stack, 0);
      // Must hold at each event, not just at the end: chips may only move between stacks, bets,
      // pots and rake. A setup with a jackpot fee would need `hand.fee` in this sum as well.
      if (held + hand.potSize + hand.rake !== before) referee.faults.push('chips appear or vanish');
      if (step.value.kind !== 'turn') continue;
      const choice = random.pick(hand.choices(step.value.seat));
      const { min = 0, max = 0 } = choice;
      // Offering `min` as a separate pick makes the smallest bets and raises come up often.
      decision = { name: choice.name, amount: random.pick([min, random.between(min, max)]) };
    }
    expect(referee.faults, `hand ${round}`).toEqual([]);
  }
});
