// Journeys at a single table.
import { setTimeout as pause } from 'node:timers/promises';
import { expect } from 'vitest';
import {
  amountIn,
  atTable,
  awaitTurn,
  BUTTONS,
  cardsOn,
  holdHands,
  playTurn,
  reload,
  seeStacks,
  serverStacks,
  sitDown,
  tell,
} from './atTable';
import { journey } from './driver/journey';

/**
 * Plays scripted hands at one table, and compares three things: what the buttons and labels show,
 * which frames the client sends, and what the server has in its stacks. The amounts in the
 * settings are cents, while the frames and labels use dollars. Most steps first wait for a label
 * or a frame, because the next tap depends on that state. The last journey goes further and feeds
 * the client frames that its own game would not produce, such as a state with three boards.
 */
const HEADS_UP = { seats: 2, small: 10, big: 20, house: { 1: 20_00 } };
const ACES = { button: 0, cards: { 0: 'ah ad', 1: 'kh kd' }, board: '2c 7d 9s 3h 4c' };

journey(
  'a heads-up hand is paid exactly, and the client asks before an unnecessary fold',
  async player => {
    await sitDown(player, 'Test', 20);
    // The player has the button and has posted the small blind of 0.10, so 0.10 more matches the
    // big blind.
    expect(await playTurn(player, 'call')).toBe('<Call amount="0.1"/>');
    holdHands(player);
    await player.see(`${BUTTONS.call} 0.70`);
    await player.picture('a bet on the flop');
    expect(await playTurn(player, 'call')).toBe('<Call amount="0.7"/>');

    // The button's text contains the seconds that are left, and this reads the number from it.
    const secondsLeft = async () => amountIn((await player.see(`${BUTTONS.call} Check`)).text);
    await player.until('the clock', secondsLeft);
    const before = await secondsLeft();
    await player.tap(BUTTONS.fold);
    await player.see('STR_QST_CONFIRM_FOLD');
    await player.picture('the question');
    await pause(2000);
    await player.tap('#interaction Cancel');
    await player.until('the clock', secondsLeft);
    // The clock has to run on behind the question, so the pause of 2000 ms must cost at least two
    // seconds.
    expect(await secondsLeft()).toBeLessThanOrEqual(before - 2);
    expect(player.wire.sent('<Fold')).toEqual([]);

    // With nothing to pay, the same button sends a check.
    for (const _street of ['turn', 'river']) expect(await playTurn(player, 'call')).toBe('<Check/>');
    // Both players put in 0.20 and then 0.70, a pot of 1.80. The winner gets 1.71 of it, so 0.09
    // is taken off.
    await player.see('$1.71');
    await player.picture('show-down');
    const [me = '', other = ''] = Object.keys(serverStacks(player));
    // The winner has 20 - 0.90 + 1.71 = 20.81, and the loser 20 - 0.90 = 19.10.
    await seeStacks(player, { [me]: 20.81, [other]: 19.1 });
  },
  atTable({ ...HEADS_UP, scripts: [{ ...ACES, moves: { 1: 'check, bet 0.7' } }] }, 60_000),
);

journey(
  'the buttons wait for the last card, but the turn still ends on time',
  async player => {
    let timedOutAt = 0;
    // This has to come before the player sits down, because the page reports only sockets that
    // open after the listener is added.
    player.page.on('websocket', socket =>
      socket.on(
        'framesent',
        ({ payload }) => String(payload).startsWith('<TimedOut') && (timedOutAt = Date.now()),
      ),
    );
    await sitDown(player);
    const deal = await player.received(/<DealingCards.*<ActiveChange/s);
    // The script makes the turn 47 seconds late, so its startTime lies that far before the deal.
    // Adding the same amount gives the moment of the deal.
    const dealtAt = Number(/<ActiveChange[^>]* startTime="(\d+)/.exec(deal)?.[1]) + 47_000;
    // Checks every frame in the page, because the test would miss the moment from outside.
    const inTheAir = await player.page.waitForFunction(() => {
      const seen = globalThis.probe.look();
      const cards = (row: string) =>
        seen.filter(one => one.type === 'MobileCard' && one.within.includes(row));
      // The result stays false, and the polling goes on, until a button is visible. The cards are
      // counted from the same look at the stage, so nothing can move in between.
      const offered = seen.some(({ name }) => name === 'buttonGameMid');
      return offered && { flying: cards('cardsDistributor').length, held: cards('seatsBuilder').length };
    });
    // Six players hold two cards each, and none may still be on its way.
    expect(await inTheAir.jsonValue()).toEqual({ flying: 0, held: 12 });
    await player.sent('<TimedOut');
    // On a busy computer, it can only be later.
    expect(timedOutAt - dealtAt).toBeGreaterThan(12_800);
    // Counted from startTime, the limits are 59.8 and 61.5 seconds, around the turn of 60 seconds.
    // The late deal must not extend it.
    expect(timedOutAt - dealtAt).toBeLessThan(14_500);
    await player.see('#buttonGameSit');
    await player.picture('timed out');
    expect(player.wire.sent('<TimedOut')).toHaveLength(1);
  },
  atTable(
    {
      house: { 1: 20_00, 2: 20_00, 3: 20_00, 4: 20_00, 5: 20_00 },
      scripts: [{ button: 3, atOnce: true, late: 47_000 }],
    },
    60_000,
  ),
);

journey(
  'a raise shows the total bet, and sends the added amount once',
  async player => {
    await sitDown(player, 'Test', 220);
    // The player has posted 20, and the opponent adds 30 to a small blind of 10. That is a bet of
    // 40 after a raise of 20, so the smallest raise goes to 60.
    await player.see(`${BUTTONS.raise} $60`);
    await player.tap('MAX');
    await player.see(`${BUTTONS.raise} $220`);
    await player.tap('MIN');
    for (const amount of ['$80', '$100']) {
      await player.tap('#more');
      await player.see(`${BUTTONS.raise} ${amount}`);
    }
    await player.picture('raise to 100');
    // The answer is late, so only the first tap can hide the button.
    player.practice.switches.delay = 1500;
    // The position is kept, because the button may be gone at the second tap and could not be
    // looked up again.
    const { box } = await player.see(BUTTONS.raise);
    const spot = { x: box.x + box.width / 2, y: box.y + box.height / 2 };
    await player.tap(spot);
    await player.tap(spot);
    await player.received('<Raise amount="80"');
    // The button says $100, but 20 of that was already posted as the big blind, so 80 is sent.
    expect(player.wire.sent('<Raise')).toEqual(['<Raise amount="80"/>']);
  },
  atTable({
    seats: 2,
    small: 10_00,
    big: 20_00,
    house: { 1: 500_00 },
    scripts: [{ button: 1, moves: { 1: 'raise 30, think' } }],
  }),
);

journey(
  'the table looks the same after a rotation, a reload and a lost connection',
  async player => {
    await sitDown(player, 'Test', 20);
    await player.received('<DealingCards');
    // The rotation has to happen while the cards are still being dealt.
    await pause(400);
    await player.turn();
    await awaitTurn(player);
    // Two hands of two cards: the rotation may neither lose a card nor draw one twice.
    expect(await cardsOn(player, 'seatsBuilder')).toBe(4);
    await player.picture('turned during the deal');
    await player.turn();
    await playTurn(player, 'call');

    // Runs before and after the reload, so both must give the same picture. The pot of $1.10 is 2
    // x $0.20 from before the flop plus the opponent's bet of $0.70.
    const standsOnTheFlop = async () => {
      await player.see(`${BUTTONS.call} $0.70`);
      await seeStacks(player, serverStacks(player));
      await player.see('#totalPotLabel $1.10');
      await player.see('#handStrengthLabel aces');
      expect([await cardsOn(player, 'seatsBuilder'), await cardsOn(player, 'dealerCards')]).toEqual([4, 3]);
    };
    await standsOnTheFlop();
    await reload(player);
    await standsOnTheFlop();
    await player.picture('after the reload');
    expect(await playTurn(player, 'call')).toBe('<Call amount="0.7"/>');

    await player.see(`${BUTTONS.call} $1.50`);
    // Without this, the state from before the lost connection would satisfy the wait below.
    player.wire.clear();
    // Has to be announced before the connection drops. The missing first letters let the pattern
    // match both upper and lower case.
    player.expectFault(/onnection|ocket/);
    player.practice.switches.drop({ place: 'table' });
    await player.received('<GameState');
    await player.see(`${BUTTONS.call} $1.50`);
    expect(await playTurn(player, 'call')).toBe('<Call amount="1.5"/>');
    holdHands(player);
    await playTurn(player, 'call');
    await player.received('<EndHand');
    await seeStacks(player, serverStacks(player));
  },
  atTable({ ...HEADS_UP, scripts: [{ ...ACES, moves: { 1: 'check, bet 0.7, bet 1.5' } }] }),
);

journey(
  'the time bank, a vote of several players, and a state with three boards',
  async player => {
    await sitDown(player, 'Test', 20);
    await player.tap('#timeBank');
    await player.received('<UseTimeBank');
    await pause(1000);
    await player.picture('on the time bank');
    await playTurn(player, 'call');
    await player.received(/<ActiveChange seat="1"/);

    const turn = (seat: number, actions = '') =>
      `<ActiveChange seat="${seat}" time="30000" startTime="${Date.now()}"><Actions>${actions}</Actions></ActiveChange>`;
    const vote = '<RejectMultiBoards/><AcceptMultiBoards boards="3"/>';
    // Both seats are active at once, but only seat 0, the player's, gets the actions of the vote.
    tell(player, `<SynchronousActions>${turn(1)}${turn(0, vote)}</SynchronousActions>`);
    await player.see('STR_CTRL_GAMECONTROL_ACCEPT_3_BOARDS');
    expect(await player.tree()).toContain('SeatTimer');

    // Puts each card into its own element. Every board repeats the three shared cards, so '5s 6s'
    // becomes 2c 3d 4h 5s 6s.
    const board = (number: number, cards: string) =>
      `<Board number="${number}" cardsBeforeSplit="3">${`2c 3d 4h ${cards}`.replace(/\w+/g, '<Card>$&</Card>')}</Board>`;
    const seat = (id: number) => `<Seat id="${id}"><PlayerInfo nickname="n${id}"/></Seat>`;
    const state = `<GameState serverTime="${Date.now()}" numberOfBoards="3"><Seats me="0">${seat(0)}${seat(1)}</Seats>
      <Pots><Pot id="0" amount="10.01"/></Pots>${['5s 6s', '7s 8s', '9s ts'].map((cards, at) => board(at, cards)).join('')}
      </GameState>`;
    player.practice.switches.sendFrame(`<Message><Changes><NewGameState/></Changes>${state}</Message>`, {
      place: 'table',
    });
    await player.see('#pots $10.01');
    // Three shared cards and two more for each of the three boards make 9. Drawing every board in
    // full would give 15.
    expect(await cardsOn(player, 'dealerCards')).toBe(9);
    await player.picture('three boards');
  },
  atTable({ ...HEADS_UP, scripts: [{ ...ACES, moves: { 1: 'think' } }] }, 12_000),
);
