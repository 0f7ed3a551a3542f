/*
 * Plays at practice tables through test clients and compares the messages they receive with the
 * state of the server. A test starts a server, stores it in `practice` and mostly acts through a
 * `TestSocket`; some tests call the table directly or change its stacks to reach a rare situation.
 * Helpers read that shared variable, so it must be set before they are used, and the hook closes
 * it after the test. Waiting is done by message, by polling or by yielding to the event loop,
 * because the server runs in the same process.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { TABLES } from '../lobby/games';
import { toAmount } from '../money';
import { Random } from '../Random';
import { type Practice, type PracticeOptions, startPractice } from '../startPractice';
import { TestPlayer, type TestSocket } from '../testPlayer';
import type { Element } from '../xml';

let practice: Practice;
afterEach(() => practice.close());

/**
 * The options are spread last, so a test can replace the seed or the `instant` mode as well as add
 * settings. `practice` is assigned before the login because `logIn` needs the running server.
 */
const start = async (options: PracticeOptions = {}) => {
  practice = await startPractice({ instant: true, seed: 'tables', ...options });
  return TestPlayer.logIn(practice);
};

/** Returns all money in a wallet: cash, chips and the balance of the house. */
function money(wallet: string): number {
  // House players' chips are part of the table totals and are paid for by the house. Its balance
  // must therefore be in the sum, or the total would change whenever a house player sits down. A
  // wallet without a house balance counts as 0.
  const { accounts, tables, house } = practice.world;
  const cash = [...accounts.all].reduce((sum, account) => sum + account.cash[wallet]!, 0);
  const chips = tables.filter(table => table.settings.wallet === wallet).map(table => table.total);
  return chips.reduce((sum, total) => sum + total, cash + (house[wallet] ?? 0));
}

/** Makes a seated player choose random actions with random amounts. */
function playAnyhow(socket: TestSocket, seed: string): void {
  const random = new Random(seed);
  // Keeps the listener that is already there and runs it first. A test that wants its own listener
  // must set it before calling `playAnyhow`, since a later assignment to `watch` would replace
  // both.
  const before = socket.watch;
  socket.watch = element => {
    before(element);
    const actions = element.children.find(({ name }) => name === 'Actions')?.children ?? [];
    if (element.name !== 'ActiveChange' || actions.length === 0) return;
    const { name, attributes } = random.pick(actions);
    // An action with a fixed `amount` is sent with it. Otherwise one of the two limits is picked,
    // and an action without limits, such as a fold, is sent with 0.
    const { amount, min, max } = attributes;
    if (mySeat(socket) === element.attributes.seat)
      socket.send(name, { amount: amount ?? random.pick([min, max]) ?? 0 });
  };
}

/**
 * Takes the seat from the newest message about the player, so it stays right after a change of
 * seat. The result is a string as in the protocol, or `undefined` before such a message has
 * arrived.
 */
const mySeat = ({ elements }: TestSocket) =>
  elements.findLast(({ name, attributes }) => /^(NewPlayer|PlayerAction)$/.test(name) && attributes.me)
    ?.attributes.seat;

it('keeps the total amount of money constant, and updates the balance in the lobby when chips return', async () => {
  const player = await start();
  const lobby = await player.open('EnterLobby');
  // The reference is taken before the player sits down, so the move of cash into chips is covered
  // too.
  const all = money('USD');
  const socket = await player.sit('1001', 80);
  const random = new Random('whatever');
  const moods = ['SitOut', 'SitIn', 'UseTimeBank', 'ReBuy', 'WaitForBigBlind', 'JoinTable'];
  let hands = 0;
  const wrong: string[] = [];
  socket.watch = ({ name }) => {
    // Compares the totals at each message, not just between hands, and collects the differences in
    // cents. The list is checked once at the end, so a failure shows the messages and hands where
    // money appeared or vanished.
    if (money('USD') !== all) wrong.push(`${name} of hand ${hands}: ${money('USD') - all}`);
    if (name !== 'EndHand') return;
    hands++;
    if (random.below(3) === 0) socket.send(random.pick(moods), { whenBlind: 'true', value: 'true' });
    if (random.below(4) === 0) socket.send('BuyChips', { amount: random.between(1, 200) });
  };
  playAnyhow(socket, 'player');
  // oxlint-disable-next-line no-unmodified-loop-condition -- the listener above counts them
  while (hands < 200) await socket.next('EndHand');
  expect(wrong).toEqual([]);
  socket.send('LeaveTable');
  // 1000 is the WebSocket code for a normal closure. The socket may close while the seat is still
  // taken, so the loop below waits for the seat to be free before the money is counted again.
  expect(await socket.closed).toBe(1000);
  const [account] = practice.world.accounts.all;
  while (practice.world.tables[0]!.seatOf(account!) >= 0) await new Promise(setImmediate);
  expect(money('USD')).toBe(all);
  const told = () => {
    const balances = lobby.elements.findLast(({ name }) => name === 'PlayerInfo')?.children;
    return balances?.find(({ attributes }) => attributes.wallet === 'USD')?.attributes;
  };
  const cash = String(toAmount(account!.cash['USD']!));
  // The lobby learns of the new balance in a separate message, so the newest `PlayerInfo` is
  // polled. Its attributes are strings, which is why the expected cash is converted.
  await expect.poll(told).toMatchObject({ cash, 'cash-in-play': '0' });
});

it('deals the same hands again with the same seed', async () => {
  // Starts a server of its own for each run, with the same seed for the cards and for the player's
  // choices. Both must match, because a different action would change the course of the hand.
  const run = async () => {
    const player = await start();
    // Uses a table for two, so that the first hand waits for the player.
    const socket = await player.sit('1005', 200);
    playAnyhow(socket, 'again');
    while (socket.elements.filter(({ name }) => name === 'EndHand').length < 15) await socket.next('EndHand');
    // Compares just the cards and the winners. Other messages, such as the session statistics,
    // contain clock times that differ between two runs.
    const told = ['DealingCards', 'DealingFlop', 'DealingTurn', 'DealingRiver', 'Winners'];
    const hands = JSON.stringify(socket.elements.filter(({ name }) => told.includes(name)));
    await practice.close();
    return hands;
  };
  const first = await run();
  expect(await run()).toBe(first);
  // `run` has closed its server, so a new one is started for the hook to close.
  practice = await startPractice();
});

it('acts for a player who has run out of time, and sits the player out until they return', async () => {
  // A turn lasts 30 milliseconds here, and the test never answers, so the time runs out by itself.
  const player = await start({ times: { turn: 30 } });
  const socket = await player.sit('1005', 100);
  const acts = (name: string) => (element: Element) =>
    element.name === 'PlayerAction' && element.attributes.me === 'true' && element.children[0]!.name === name;
  while (!socket.elements.some(acts('TimedOut'))) await socket.next('PlayerAction');
  // The loop stops at `TimedOut`. The action that the server takes for the player follows as
  // another `PlayerAction`, and the pattern below needs it.
  await socket.next('PlayerAction');
  const mine = socket.elements.filter(({ name, attributes }) => name === 'PlayerAction' && attributes.me);
  const names = mine.map(({ children }) => children[0]!.name);
  // The timeout must come last: it tells the client that the server made the player sit out.
  expect(names.slice(names.indexOf('SitOut')).join(' ')).toMatch(/^SitOut TimedOut (Fold|Check)/);
  while (!socket.elements.some(({ name }) => name === 'LastActionChange')) await socket.next('EndHand');
  await socket.ask('JoinTable', 'GameState');
  // Checks the raw frame, because the nesting and the order of the attributes matter here. A
  // client that joins again must see that the player is out, and that this was due to the time
  // limit.
  expect(socket.frames.at(-1)).toMatch(/status="out" timedOut="true"><LastAction><SitOut\/>/);
  socket.send('SitIn');
  // Skips the messages received so far. A second `TimedOut` after this point proves that the
  // player was given a turn again, and so is back in the game.
  const { length } = socket.elements;
  while (!socket.elements.slice(length).some(acts('TimedOut'))) await socket.next('PlayerAction');
});

it('frees a seat if its player buys no chips, and offers a free seat to a waiting player', async () => {
  const player = await start({ times: { buyIn: 500 } });
  const table = practice.world.tables.find(({ settings }) => settings.name === 'Draco')!;
  const socket = await player.join('1006');
  socket.send('TakeSeat', { seat: 3 });
  // The direct request for a seat is refused, so the player has to go through the waiting list.
  // The seat number then comes from the server's `TakeSeat` offer.
  expect((await socket.next('Error')).attributes.code).toBe('031');
  socket.send('JoinWaitingList');
  await socket.next('NewWaitingPlayer');
  const { seat } = (await socket.next('TakeSeat')).attributes;
  // Only one house player leaves for each waiting player.
  expect(table.playerCount).toBeGreaterThan(2);
  socket.send('TakeSeat', { seat: seat! });
  expect((await socket.next('BalanceInfo')).attributes).toMatchObject({ min: '10', max: '25', time: '500' });
  const mine = () => table.seats[Number(seat)]?.account;
  expect(mine()).toBeDefined();
  // No chips are bought, so the 500 milliseconds pass and the server clears the seat. The loop
  // checks the seat again after each `NewPlayer`, since that message can also be about someone
  // else.
  while (mine()) await socket.next('NewPlayer');

  // A client that still shows the offer may send these requests automatically.
  const { length } = socket.elements;
  for (const late of ['WaitForBigBlind', 'AutoRebuy', 'CancelBuyChips']) socket.send(late);
  // The late requests have no answer to wait for. `Ping` is sent after them, so its answer marks
  // the point at which an error for them would have shown up.
  await socket.ask('Ping', 'Ping');
  expect(socket.elements.slice(length).map(({ name }) => name)).not.toContain('Error');
});

it('keeps a player on the waiting list after they leave the table, and offers them a seat in the lobby', async () => {
  const player = await start();
  const lobby = await player.open('EnterLobby');
  await lobby.next('LobbyInfo');
  const socket = await player.open('EnterTable', { tableId: '1006' });
  for (const request of ['JoinWaitingList', 'LeaveTable']) socket.send(request);
  expect((await lobby.next('OpenTable')).attributes.id).toBe('1006');
  await (await player.join('1006')).next('TakeSeat');
});

it('lets house players buy chips after they sit down, and deals first to the left of the button', async () => {
  const player = await start();
  const socket = await player.join('1003');
  // A `NewPlayer` without children does not describe an arriving person, so it is skipped.
  const arrives = ({ name, children }: Element) => name === 'NewPlayer' && children.length > 0;
  while (!socket.elements.some(arrives)) await socket.next('EndHand');
  const { elements } = socket;
  const at = elements.findIndex(arrives);
  const { seat } = elements[at]!.attributes;
  expect(elements[at]!.children[0]!.children[0]!.attributes).toEqual({ 'stack-size': '0' });
  // The purchase must be the very next message after the arrival, for the same seat. The player
  // therefore appears with a stack of 0 first and gets chips afterwards.
  expect(elements[at + 1]).toMatchObject({ name: 'ChipsRebuy', attributes: { seat } });

  let button = 0;
  for (const { name, attributes, children } of elements) {
    if (name === 'Dealer') button = Number(attributes.number);
    if (name !== 'DealingCards') continue;
    // Turns a seat into its distance from the seat left of the button, at nine seats. With the
    // button at 3, seat 4 gives (4 + 8 - 3) % 9 = 0, seat 0 gives 5, and the button itself gives
    // 8, the last to be dealt to.
    const steps = children.map(({ attributes: { id } }) => (Number(id) + 8 - button) % 9);
    // `toSorted` without a comparison function sorts as text. That is correct here because the
    // steps are single digits from 0 to 8.
    expect(steps).toEqual(steps.toSorted());
  }
});

/** Takes a seat against one house player and plays until the player's first turn. */
async function untilMyTurn(amount: number): Promise<[TestPlayer, TestSocket]> {
  const player = await start();
  const socket = await player.sit('1005', amount);
  // The loop has no body: it drops the turns of the opponent and ends at the first `ActiveChange`
  // for the player's own seat.
  while ((await socket.next('ActiveChange')).attributes.seat !== mySeat(socket));
  return [player, socket];
}

it("follows the player's last choice about sitting out, even if they are all-in", async () => {
  const [, socket] = await untilMyTurn(200);
  const flags = async (request: string, whenBlind = '') =>
    (await socket.ask(request, 'GameFlagsChange', { whenBlind })).attributes.flags;
  expect(await flags('SitOut', 'true')).toBe('SitOutOnBB');
  // The second request replaces the first choice instead of adding to it, so one flag is reported
  // at a time.
  expect(await flags('SitOut', 'false')).toBe('SitOutNextHand');
  expect(await flags('SitOut', 'true')).toBe('SitOutOnBB');

  // Put the player all-in.
  const { hand } = practice.world.tables.find(({ settings }) => settings.id === '1005')!.dealer;
  Object.assign(hand!.player(Number(mySeat(socket)))!, { stack: 0, bet: 0 });
  expect(await flags('SitIn')).toBe('');
});

it('deals a returning player in on the big blind if they chose that, before or after sitting in', async () => {
  practice = await startPractice({ instant: true, seed: 'tables' });
  const [table] = practice.world.tables;
  const { dealer } = table!;
  const [account] = practice.world.accounts.all;
  // The two calls that bring the player back, run in either order. After an odd number of hands
  // the wish for the big blind comes first, after an even number the player sits in first.
  const comeBack = [() => table!.waitForBigBlind(account!, true), () => table!.sitIn(account!)];
  const posts: (string | undefined)[] = [];
  let plays = false;
  const send = (text: string) => {
    const seat = table!.seatOf(account!);
    // Passing is put off with `setImmediate`, because `send` is called while the table is still
    // telling its viewers about the turn.
    if (text.includes('<ActiveChange')) setImmediate(() => dealer.pass(seat));
    if (text.includes('<NewHand')) {
      const mine = dealer.hand!.setup.entries.find(entry => entry.seat === seat);
      plays = !!mine;
      if (mine) posts.push(mine.post?.name);
    }
    // Hands without the player are ignored. Otherwise the end of a hand they are waiting through
    // would make them sit out again, and `posts.length` would not have moved on to the other
    // order.
    if (!text.includes('<EndHand') || !plays) return;
    table!.sitOut(account!, false);
    for (const act of posts.length % 2 ? comeBack : comeBack.toReversed()) act();
  };
  table!.join(account!, 200_00);
  table!.watch({ account: account!, backlog: 0, send });
  // Needs at least seven hands, so that both orders of coming back are tried several times.
  await expect.poll(() => posts.length).toBeGreaterThan(6);
  // In a new game, nobody owes a blind.
  expect(new Set(posts.slice(1))).toEqual(new Set(['PostBigBlind']));
});

it('gives a player who buys chips at the end of a hand enough time to wait for the big blind', async () => {
  practice = await startPractice({ instant: true, seed: 'tables' });
  const { tables, pace, accounts } = practice.world;
  const [table, [account]] = [tables[0]!, [...accounts.all]];
  const { dealer } = table;
  const { pause } = pace;
  // Replaces the clock but not the timers, so polling with `setImmediate` goes on working.
  vi.useFakeTimers({ toFake: ['Date'] });
  // Moves the clock forward by the length of a pause just before its callback runs. Times measured
  // with `Date.now()` then add up the planned pauses, however fast the test really runs. `call` is
  // needed because `pause` was taken off its object.
  pace.pause = (time, run) =>
    pause.call(pace, time, () => {
      vi.setSystemTime(Date.now() + time);
      run();
    });
  let shown = 0;
  /** Waiting times of players who post out of position in their first hand, in milliseconds. */
  const waits: number[] = [];
  const send = (text: string) => {
    const seat = table.seatOf(account!);
    if (text.includes('<ActiveChange')) setImmediate(() => dealer.pass(seat));
    // Buy chips after the winners are announced. Clients show the winners until the hand ends.
    if (text.includes('<Winners') && seat < 0 && table.hasFreeSeat)
      setImmediate(() => table.join(account!, 200_00));
    if (text.includes('<EndHand')) shown = Date.now();
    if (!text.includes('<NewHand') || seat < 0) return;
    const { entries, bigBlindSeat } = dealer.hand!.setup;
    const mine = entries.find(entry => entry.seat === seat);
    // A big blind posted in another seat than `bigBlindSeat` means that the player did not wait
    // for their turn to post. The value is the time from the end of the last hand to the start of
    // this one.
    if (mine?.post?.name === 'PostBigBlind' && seat !== bigBlindSeat) waits.push(Date.now() - shown);
    // Gives up the seat after each first hand, so that the player can buy in again at a later
    // `Winners` message and provide another sample.
    setImmediate(() => table.leave(account!));
  };
  table.watch({ account: account!, backlog: 0, send });
  while (waits.length < 4) await new Promise(setImmediate);
  // Restores the clock before the assertion, so that a failed comparison does not leave a fake
  // date to later tests.
  vi.useRealTimers();
  expect(waits).toEqual([6000, 6000, 6000, 6000]);
});

it('gives a player who reconnects their turn, and a player who left their seat', async () => {
  const [player] = await untilMyTurn(200);
  const table = practice.world.tables.find(({ settings }) => settings.id === '1005')!;
  practice.switches.drop();
  // Waits until the server has noticed the lost connection. Joining earlier could find the old
  // viewer still at the table.
  while (table.viewers.size > 0) await new Promise(setImmediate);
  const socket = await player.join('1005');
  const { children } = await socket.next('GameState');
  expect(children.find(({ name }) => name === 'Active')!.attributes).not.toHaveProperty('absent');
  // The `Actions` in the new game state show that the interrupted turn still belongs to the player
  // and can be played.
  expect(children.map(({ name }) => name)).toContain('Actions');

  const [account] = practice.world.accounts.all;
  table.leave(account!);
  table.sitIn(account!);
  playAnyhow(socket, 'back');
  await socket.next('NewHand');
  expect(table.seatOf(account!)).toBeGreaterThanOrEqual(0);
});

// The columns are the request, the stack before and the stack after, in whole currency units. The
// first buy-in is 100 and stands in for a missing `when` or `addTo`: `{ when: 40 }` raises 39.5 to
// 100 but leaves 40 alone, since the stack must be below the limit.
it.each<[string, Record<string, number>, number, number]>([
  ['never', { when: 0, addTo: 0 }, 0, 0],
  ['when out of chips', { when: 0, addTo: 200 }, 0, 200],
  ['not before the player is out of chips', { when: 0, addTo: 200 }, 1, 1],
  ['below an amount, up to the first buy-in', { when: 40 }, 39.5, 100],
  ['not at that exact amount', { when: 40 }, 40, 40],
  ['below the first buy-in, up to the first buy-in', {}, 99.5, 100],
  ['not above the first buy-in', { addTo: 200 }, 150, 150],
])('buys chips automatically for a player who asked for it: %s', async (_, wish, stack, after) => {
  practice = await startPractice({ tables: [{ ...TABLES[0]!, company: 0 }] });
  const socket = await (await TestPlayer.logIn(practice)).sit('1001', 100, 0);
  socket.send('AutoRebuy', wish);
  await socket.ask('Ping', 'Ping');
  const [table] = practice.world.tables;
  // Sets the stack in cents, so 39.5 becomes 3950, and calls `tidy` directly instead of playing
  // until the player has lost that much.
  table!.seats[0]!.stack = stack * 100;
  table!.tidy();
  expect(table!.seats[0]!.stack).toBe(after * 100);
});

it('keeps the order of changes when answers are delayed', async () => {
  const [, socket] = await untilMyTurn(200);
  practice.switches.delay = 30;
  // Remembers the position before folding. The first message after it must be the player's own
  // fold, although the answers are delayed and the end of the hand follows.
  const { length } = socket.elements;
  await socket.ask('Fold', 'EndHand');
  expect(socket.elements[length]).toMatchObject({ name: 'PlayerAction', children: [{ name: 'Fold' }] });
});

it('handles earlier messages after a normal close, but not after a lost connection', async () => {
  practice = await startPractice({ tables: [{ ...TABLES[0]!, company: 0 }] });
  const [table] = practice.world.tables;
  for (const [end, left] of [
    ['terminate', false],
    ['close', true],
  ] as const) {
    const socket = await (await TestPlayer.logIn(practice)).join('1001');
    // The first pass loses the connection and must leave the player seated, so the second pass
    // finds the seat taken and skips the purchase.
    if (!table!.seats[0]) {
      socket.send('TakeSeat', { seat: 0 });
      await socket.next('BalanceInfo');
      await socket.ask('BuyChips', 'ChipsRebuy', { amount: 100 });
    }
    // The delay makes sure that `LeaveTable` is still waiting when the connection ends.
    // `terminate` cuts it off without a closing handshake, while `close` ends it in the regular
    // way.
    practice.switches.delay = 50;
    socket.send('LeaveTable');
    socket.socket[end]();
    await expect.poll(() => practice.world.sockets.size).toBe(0);
    // Removes the delay before the next login, which would otherwise be slowed down as well.
    practice.switches.delay = 0;
    expect(!table!.seats[0]).toBe(left);
  }
});

it('requires the password of a private table, and sells only an allowed amount of chips', async () => {
  const player = await start();
  const socket = await player.open('EnterTable', { tableId: '1007' });
  // Sends a request that is expected to fail and returns the error code.
  const code = async (name: string, attributes: Record<string, string | number> = {}) =>
    (await socket.ask(name, 'Error', attributes)).attributes.code;
  expect(await code('JoinTable')).toBe('022');
  expect(await code('JoinTable', { password: 'arg' })).toBe('023');
  await socket.ask('JoinTable', 'NewGameState', { password: 'argo' });
  // Clients send the password only once.
  await socket.ask('TakeSeat', 'BalanceInfo', { password: '' });
  // The first two amounts miss the allowed range by a cent at either end, and the third is far
  // above it. The purchase of 40.5 then shows that a refusal does not use up the offer and that
  // fractions are accepted.
  for (const amount of [39.99, 100.01, 99_999]) expect(await code('BuyChips', { amount })).toBe('030');
  expect((await socket.ask('BuyChips', 'ChipsRebuy', { amount: 40.5 })).attributes.amount).toBe('40.5');
});

it('offers no chips to a player who already has the maximum', async () => {
  practice = await startPractice({ tables: [{ ...TABLES[0]!, company: 0 }] });
  const socket = await (await TestPlayer.logIn(practice)).sit('1001', 200);
  // The request is answered with a range of 0 to 0 rather than with an error.
  expect((await socket.ask('ReBuy', 'BalanceInfo')).attributes).toMatchObject({ min: '0', max: '0' });
});
