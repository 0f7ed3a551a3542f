/*
 * Plays hands and lobby requests against a practice server, and checks both the messages the
 * client receives and the server's own tables and accounts. Each test stores its server in the
 * shared `practice`, directly or through `sit`, and `afterEach` closes it, so the tests must not
 * run concurrently. Scripts can fix the button, the cards and the moves of the house, while `play`
 * and `myTurn` follow the turns of the player in seat 0. Reading a turn consumes it, so the calls
 * have to match the order of the messages.
 */
import { afterEach, expect, it } from 'vitest';
import { customTable, TABLES } from '../lobby/games';
import { GAMES } from '../rules/GameRules';
import { type Practice, startPractice } from '../startPractice';
import { TestPlayer, type TestSocket } from '../testPlayer';
import type { TableSettings } from './TableSettings';

let practice: Practice;
afterEach(() => practice.close());

/**
 * Neither pair improves on this board, so aces beat kings at a showdown and the winner is known in
 * advance.
 */
const ACES = { button: 0, cards: { 0: 'ah ad', 1: 'kh kd' }, board: '2c 7d 9s 3h 4c' };

/**
 * Seats the player with 20.00 against one house player with the same stack. `settings` is spread
 * last, so a test can replace the seats and the house. Settings and accounts count in cents, so
 * 20_00 here equals the 20 that the client sends.
 */
async function sit(settings: Partial<TableSettings>) {
  practice = await startPractice({
    instant: true,
    tables: [customTable({ seats: 2, house: { 1: 20_00 }, ...settings })],
  });
  const socket = await (await TestPlayer.logIn(practice)).sit('9001', 20);
  const [account] = practice.world.accounts.all;
  return { socket, account: account!, table: practice.world.tables[0]! };
}

/** Returns the names of the actions in the player's next turn. */
async function myTurn(socket: TestSocket): Promise<string> {
  // Turns of other seats are read and dropped. The returned turn is consumed too, so another call
  // waits for a new one.
  for (;;) {
    const { attributes, children } = await socket.next('ActiveChange');
    if (attributes.seat === '0') return children[0]!.children.map(({ name }) => name).join(' ');
  }
}

async function play(socket: TestSocket, ...moves: string[]): Promise<void> {
  // A move is a name with an optional amount: 'Call 0.7' sends 0.7, and 'Check' sends 0.
  for (const [name, amount = 0] of moves.map(move => move.split(' '))) {
    await myTurn(socket);
    socket.send(name!, { amount });
  }
}

it('plays a hand as scripted, and sends its beginning in one message', async () => {
  const { socket, table } = await sit({
    scripts: [{ ...ACES, moves: { 1: 'bet 0.7' }, atOnce: true, late: 2000 }],
  });
  table.dealer.scripts.push({ button: 1, moves: { 1: 'think' } });
  expect(Number((await socket.next('ActiveChange')).attributes.elapsed)).toBeGreaterThanOrEqual(2000);
  // This matches a single frame, so the three elements have to share one message in this order.
  expect(socket.frames.at(-1)).toMatch(/<NewHand.*<DealingCards.*<ActiveChange/);
  // `next` has already read this turn above, so `play` would wait for another one.
  socket.send('Call', { amount: 0.1 });
  await play(socket, 'Call 0.7', 'Check', 'Check', 'Check');
  await socket.next('EndHand');
  // Both players put in 0.20 and then 0.70. The loser keeps 20.00 - 0.90 = 19.10. The winner has
  // 20.81 instead of 20.90, because 0.09, or 5% of the 1.80 pot, goes to neither player.
  expect(table.seats.map(seated => seated!.stack)).toEqual([20_81, 19_10]);
});

it('offers a blind, sits out a player who declines it, and asks a lone winner whether to show', async () => {
  const { socket, table } = await sit({ offersBlinds: true, scripts: [{ ...ACES, moves: { 1: 'fold' } }] });
  expect(await myTurn(socket)).toBe('SitOut PostSmallBlind');
  await socket.ask('SitOut', 'GameFlagsChange');
  // The number is still 0, so the declined blind did not count as a hand.
  expect([table.seats[0]!.out, table.dealer.number]).toEqual([true, 0]);
  socket.send('SitIn');
  await play(socket, 'PostSmallBlind 0.1', 'Raise 1');
  expect(await myTurn(socket)).toBe('Muck Show');
  await socket.ask('Show', 'Winners');
  expect(socket.frames.join()).toContain('<Show combination="pair of aces">');
});

it('draws for the button with the cards of the game', async () => {
  const house = Object.fromEntries([1, 2, 3, 4, 5, 6, 7, 8].map(seat => [seat, 20_00]));
  const { socket } = await sit({ rules: GAMES.TEXAS_6PLUS, seats: 9, house });
  const { children } = await socket.next('DetermineDealer');
  // Nine players draw from a deck with nine ranks, and the expected string has each rank once.
  // Digits sort before letters, so the ace comes between the 9 and the jack.
  const ranks = children.map(({ text }) => text[0]);
  expect(ranks.toSorted().join('')).toBe('6789ajkqt');
});

it('shows mucked cards only to their player', async () => {
  const moves = { 1: '' };
  const kings = { 0: 'kh kd', 1: 'ah ad' };
  const { socket } = await sit({
    scripts: [
      { ...ACES, moves, cards: kings },
      { ...ACES, moves, button: 1 },
    ],
  });
  // The player has the small blind in the first hand, which takes a call, three checks and the
  // muck. In the second hand the button moves, so the player has the big blind and checks four
  // times.
  await play(socket, 'Call 0.1', 'Check', 'Check', 'Check', 'Muck', 'Check', 'Check', 'Check', 'Check');
  await socket.next('EndHand');
  // The lookahead accepts a muck that contains the king of diamonds, or one with nothing inside.
  // The player's own kings have to match the first way, and the house player's kings in the second
  // hand the other way.
  const mucked = socket.frames.join('').match(/<Muck[^>]*>(?=<Cards>.*?>kd<|<\/PlayerAction>)/g);
  expect(mucked).toEqual(['<Muck combination="pair of kings">', '<Muck/>']);
});

it('hides the cards of a blind Teen Patti player until they look', async () => {
  const cards = { 0: 'ah ad ac', 1: 'kh kd kc' };
  const { socket } = await sit({ rules: GAMES.TEEN_PATTI, scripts: [{ button: 1, cards }] });
  expect(await myTurn(socket)).toBe('Pack Blind Show');
  // Joining again brings a new state of the game, which must not reveal the cards either.
  await socket.ask('JoinTable', 'GameState');
  expect(socket.frames.join()).not.toMatch(/>[ak][hdc]<|aces/);
  socket.send('SeeCards');
  // Looking at the cards announces the turn again, now with Chaal in place of Blind.
  expect(await myTurn(socket)).toBe('Pack Chaal Show');
  expect(socket.frames.join()).toMatch(/>ah</);
  expect(socket.frames.join()).not.toMatch(/>kh</);
  // Both hands have names, including the hand of the player who paid for the show.
  await socket.ask('Show', 'Winners', { amount: 0.4 });
  expect(socket.frames.join()).toMatch(/<Show combination="three aces">.*<Show combination="three kings">/);
});

it('sends no player names at an anonymous table', async () => {
  const { socket, table } = await sit({ anonymous: true, scripts: [ACES] });
  await myTurn(socket);
  const { nickname, uuid } = table.seats[1]!.profile;
  expect(socket.frames.join()).not.toMatch(new RegExp(`${nickname}|${uuid}`));
});

it('announces a reached limit, sells no more chips, and keeps the player out until the break ends', async () => {
  const { socket, table, account } = await sit({ scripts: [{ ...ACES, moves: { 1: 'bet 5' } }] });
  await socket.ask('SetLimitsOnPokerSessions', 'LimitsOnPokerSessions', {
    lossAmount: 0.2,
    lossPeriodMinutes: 60,
    cooldownPeriodMinutes: 30,
  });
  // `ask` skips whatever arrived before its request. If the turn is already open, its message may
  // be among the skipped ones, and waiting for it would never end.
  if (!practice.world.tables[0]!.dealer.turn) await myTurn(socket);
  // The small blind of 0.1 and this call of 0.1 add up to the loss limit of 0.2, so the fold
  // reaches it exactly.
  socket.send('Call', { amount: 0.1 });
  await play(socket, 'Fold');
  expect((await socket.next('LimitsOnPokerSessionsNotification')).attributes.lossAmountLeft).toBe('0');
  const cash = account.cash.USD;
  await socket.ask('BuyChips', 'Error', { amount: 5 });
  await socket.ask('SetLimitsOnPokerSessions', 'Error', { lossAmount: 100, lossPeriodMinutes: 60 });
  expect(account.cash.USD).toBe(cash);

  const wants = () => socket.ask('SitIn', 'PlayerRestrictedByLimits');
  // The break also applies before the table has sat the player out.
  await wants();
  await expect.poll(() => table.seats[0]!.out).toBe(true);
  const { cooldownPeriodMillis } = (await wants()).attributes;
  // The 90 minutes equal the loss period of 60 plus the cooldown of 30. Rounding absorbs small
  // delays.
  expect(Math.round(Number(cooldownPeriodMillis) / 60_000)).toBe(90);
  await socket.ask('JoinTable', 'PlayerRestrictedByLimits');
  const hand = table.dealer.number;
  // There is no message to wait for when nothing happens, so a new hand gets 50 ms to start and
  // change the number.
  await new Promise(done => setTimeout(done, 50));
  expect([table.seats[0]!.out, table.dealer.number]).toEqual([true, hand]);
});

it('keeps a ban and a captcha in the state, and sits out a player who gives a wrong answer', async () => {
  const { socket, table, account } = await sit({ house: {} });
  table.guard.ban(account, 'Be kind');
  const digits = await table.guard.askCaptcha(account);
  await socket.ask('SendChatMessage', 'Error', { message: 'no' });
  const { children } = await socket.ask('JoinTable', 'GameState');
  expect(children.slice(-2).map(({ name }) => name)).toEqual(['Ban', 'CaptchaState']);
  const answer = async (text: string) =>
    (await socket.ask('AnswerCaptcha', 'CaptchaState', { answer: text })).attributes;
  expect(await answer(digits)).toEqual({ success: 'true' });
  await table.guard.askCaptcha(account);
  // This reads the new challenge. Otherwise, `ask` could take it for the reply to the answer,
  // because both have the same name.
  await socket.next('CaptchaState');
  expect([(await answer('x')).failReason, table.seats[0]!.out]).toEqual(['WRONG_ANSWER', true]);
});

it('counts the positions on a waiting list from 1', async () => {
  // House players fill both seats, so the waiting list is the only place left.
  practice = await startPractice({ tables: [customTable({ seats: 2, house: { 0: 1_00, 1: 1_00 } })] });
  const socket = await (await TestPlayer.logIn(practice)).join('9001');
  expect((await socket.ask('JoinWaitingList', 'NewWaitingPlayer')).attributes.id).toBe('1');
  expect((await socket.ask('JoinTable', 'WaitingList')).attributes.me).toBe('1');
  expect((await socket.ask('LeaveWaitingList', 'NewWaitingPlayer')).attributes.id).toBe('1');
});

it('filters tables, and seats a player at several tables of a group or adds them to its waiting list', async () => {
  practice = await startPractice({ tables: TABLES });
  const lobby = await (await TestPlayer.logIn(practice)).open('EnterLobby');
  const list = async (kind: string, filter: Record<string, string>) =>
    (await lobby.ask(`Get${kind}`, kind, filter)).children.map(({ attributes }) => attributes);
  const micro = { games: 'TEXAS_HOLDEM', stakes: 'MICRO' };
  expect((await list('SingleTables', { ...micro, hide: 'full|empty' })).map(({ name }) => name)).toEqual([
    'Pavo',
    'Lepus',
  ]);
  const [full, open] = await list('TableGroups', micro);
  await lobby.ask('PutPlayerAtTablesGroup', 'PutPlayerAtTablesGroupResult', {
    id: open!.id!,
    numbers: 2,
    buyIn: 10,
  });
  // The result has been awaited, so both tables must have been opened before it arrived.
  expect(lobby.elements.filter(({ name }) => name === 'OpenTable')).toHaveLength(2);
  const unseated = await lobby.ask('PutPlayerAtTablesGroup', 'PutPlayerAtTablesGroupResult', {
    id: full!.id!,
    buyIn: 10,
  });
  // This request has no `numbers`. The one spot left is the seat that the full group could not
  // give.
  expect(unseated.attributes.spotsLeft).toBe('1');
  // The value is a difference, not a position: 1 after joining and -1 after leaving.
  const change = async (request: string) =>
    (await lobby.ask(request, 'TableGroupWaitingListUpdate', { id: full!.id! })).attributes.change;
  expect(await change('JoinTablesGroupWaitingList')).toBe('1');
  expect(await list('TableGroups', micro)).toMatchObject([
    { myWait: '1' },
    { myTables: '2', maxAvailableTables: '1' },
  ]);
  expect(await change('LeaveTableGroupWaitingList')).toBe('-1');
});

it('pays out a player who left during a hand when they are folded, while the others continue', async () => {
  const house = { 1: 20_00, 2: 20_00, 3: 20_00 };
  const { socket, account, table } = await sit({
    seats: 4,
    house,
    scripts: [{ button: 3, moves: { 1: 'think', 2: 'think', 3: 'think' } }],
  });
  // The house players are scripted to think, so the test decides for them, directly at the dealer.
  const call = async (seat: number) => {
    await expect.poll(() => table.dealer.turns.has(seat)).toBe(true);
    const { name, amount = 0 } = table.dealer.turns
      .get(seat)!
      .choices.find(choice => choice.name === 'Call')!;
    table.dealer.decide(seat, { name, amount });
  };
  // With the button at seat 3, seat 0 has the small blind and seat 2 acts first. The blind is
  // therefore posted, and the player leaves before their own turn.
  await expect.poll(() => table.dealer.turns.has(2)).toBe(true);
  const chips = table.chipsOf(account);
  const money = account.cash['USD']! + chips;
  socket.send('LeaveTable');
  await socket.closed;
  // Leaving does not pay out yet. The chips stay at the table until the turn gets to seat 0.
  expect(table.chipsOf(account)).toBe(chips);
  await call(2);
  await call(3);
  // Seat 1 acts after seat 0, so its turn shows that the absent player was folded. `money` still
  // includes the posted blind, so a stack of 20.00 pays out 19.90.
  await expect.poll(() => table.dealer.turns.has(1)).toBe(true);
  // The small blind stays in the pot.
  expect(account.cash['USD']).toBe(money - table.settings.small);
});

it('pays out a player who folds and leaves immediately, while the others continue', async () => {
  const house = { 1: 20_00, 2: 20_00 };
  const { socket, account, table } = await sit({
    seats: 3,
    house,
    scripts: [{ button: 0, moves: { 1: 'think' } }],
  });
  // With three players the button posts no blind, so the whole 20.00 has to come back.
  const money = account.cash['USD']! + 20_00;
  const { total } = table;
  await play(socket, 'Fold');
  // The next turn shows that the server has processed the fold before the player leaves.
  await socket.next('ActiveChange');
  socket.send('LeaveTable');
  await socket.closed;
  // The table loses exactly these 20.00, while the thinking player in seat 1 keeps the hand open.
  expect([account.cash['USD'], table.total, !!table.dealer.hand]).toEqual([money, total - 20_00, true]);
});
