/*
 * Plays server messages, written as XML, through a test table and checks what the open-face
 * handler makes of them: status, seats, scores, requests sent and chat lines. Most tests join a
 * cash table with a cap of 10 and a stack of 20, then either play single changes or receive a full
 * state, as after a reconnection. Seat 0 is the player, Ann; seat 1 is Fox. Time matters in
 * several tests, so start times are given relative to NOW.
 */
import { beforeAll, expect, it, vi } from 'vitest';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { DataService } from '../../data/DataService';
import { TableNetwork } from '../table/TableNetwork';
import { act, cashTable, gameState, NOW, TestTable, TOURNAMENT_TABLE, withTables } from '../table/testTable';
import type { ChineseCardsStatus } from './ChineseCardsStatus';
import type { ChineseChatMessages } from './ChineseChatMessages';
import { ChineseProtocolHandler } from './ChineseProtocolHandler';

withTables();
beforeAll(() => TableNetwork.openFaceHandler.fill(ChineseProtocolHandler));

const joined = (cap = 10, game = 'JOKER_PINEAPPLE') =>
  TestTable.joined(cashTable(game, `cap="${cap}" pointScore="1"`));
const dataOf = <T>(table: TestTable, key: string) =>
  DataService.getData(DataService.join(table.dataRoot, key)) as T;
/**
 * Takes only the totals of the unseen cards: the jokers first, then one number for each suit.
 */
const unseen = (table: TestTable) =>
  dataOf<ChineseCardsStatus>(table, 'ChineseCardsStatus').cardsState.map(({ total }) => total);
/**
 * Strips time stamps, format marks and the currency, and reduces white space to single blanks, so
 * that the expectations contain only the words a player reads.
 */
const lastLines = (table: TestTable, count: number) =>
  dataOf<ChineseChatMessages>(table, 'chatMessages')
    .getLastMessages(-1, count)
    .map(({ simpleText }) =>
      simpleText
        .replace(
          /\{\{#showTimeStamp.*showTimeStamp\}\}|\{format\||\|(selection|levelSummary|resultLabel|levelInfo)\}|<\/?text>|\{currency\||\|USD\}/g,
          '',
        )
        .replace(/\s+/g, ' ')
        .trim(),
    );

/**
 * Numbers the cards upwards from `first`: "2s 3s" become the ids 1 and 2.
 */
const cards = (values: string, first = 1) =>
  values
    .split(' ')
    .map((value, at) => `<Card id="${first + at}">${value}</Card>`)
    .join('');
const deal = (seat: number, values: string) =>
  `<DealingCards street="1"><Seat id="${seat}"><Cards>${cards(values)}</Cards></Seat></DealingCards>`;
const rows = (name: string, values: string, more = '') =>
  `<Hands><Hand name="${name}" ${more}><Cards>${cards(values)}</Cards></Hand></Hands>`;
/**
 * Starts a hand with seats 0 and 1. The number serves both as the hand number and as the place in
 * a round of two games.
 */
const game = (number: number) =>
  `<NewHand number="${number}" dealer="0" gameNumber="${number}" gamesCount="2"/><ActiveSeats><Seat id="0"/><Seat id="1"/></ActiveSeats>`;

// The limit is 30 seconds: 29 is in time and 31 is too late. In the third case the time is fine,
// but a stack of 20 cannot pay a cap of 50.
it.each([
  [29, 10, '<PostCap amount="10"/>'],
  [31, 10, ''],
  [1, 50, ''],
])(
  'posts the cap automatically %i s after a round, with a cap of %i and a stack of 20',
  (seconds, cap, request) => {
    const table = joined(cap);
    table.status.autoNewRound = true;
    table.play('<EndHand endRound="true"/>');
    // The clock and the start time of the call move by the same amount, so the call is fresh and
    // only the break between the rounds varies.
    vi.advanceTimersByTime(seconds * 1000);
    table.play(
      `<MutualActions time="9000" startTime="${NOW + seconds * 1000}"><Seats><Seat id="0"/></Seats></MutualActions>`,
    );
    // The switch stays on exactly when the cap was posted.
    expect([table.sent(), table.status.autoNewRound]).toEqual([request, !!request]);
  },
);

it('does not leave in the middle of a round when a player stops after a time-out', () => {
  const table = joined();
  table.play(`${game(1)}${act(0, 'TimedOut sitOut="true"')}`);
  table.sessionOptions.stopThisTable = true;
  table.sessionOptions.checkCloseTable();
  // The setting is 2 after a time-out and 1 after the player's own choice. Nothing may be sent
  // yet, because the round is still running.
  expect([table.actionsStates.getGameSetting('gameSettingSitOut'), table.sent()]).toEqual([2, '']);
  table.play(act(0, 'SitOut'));
  expect(table.sent()).toBe('<LeaveTable/>');
});

it.each([
  ['a time-out', 'timedOut="true"', 2],
  ['their own choice', '', 1],
])('shows that a returning player will sit out after the round because of %s', (_reason, more, setting) => {
  const table = joined();
  const flags = 'flags="SitOutNextHand"';
  // A string pattern replaces only the first match, so the flags and the time-out reach only the
  // first places that fit.
  table.receive(gameState().replace('me="0"', `me="0" ${flags}`).replace('id="0"', `id="0" ${more}`));
  expect(table.actionsStates.getGameSetting('gameSettingSitOut')).toBe(setting);
  // This change repeats the flags without a reason. The setting must keep the reason known from
  // the state.
  table.play(`<GameFlagsChange ${flags}/>`);
  expect(table.actionsStates.getGameSetting('gameSettingSitOut')).toBe(setting);
});

it('asks a player who returns during the call for the cap, but not after the cap is posted', () => {
  const table = joined();
  table.status.autoNewRound = true;
  const call = `<MutualActions time="9000" startTime="${NOW}"><Seats><Seat id="0"/><Seat id="1"/></Seats></MutualActions>`;
  table.receive(gameState(call));
  // A call found in a full state is not answered automatically: the switch goes off and both seats
  // are still awaited.
  expect([table.status.autoNewRound, table.status.activeSeats]).toEqual([false, [0, 1]]);
  table.play(act(0, 'PostCap amount="10"'));
  // Seat 0 has paid, so only seat 1 is still awaited.
  expect(table.status.activeSeats).toEqual([1]);
});

it('treats a call for the cap without seats as a call to all players', () => {
  const table = joined();
  const call = `<MutualActions time="9000" startTime="${NOW}"/>`;
  table.status.autoNewRound = true;
  table.play(call);
  expect([table.sent(), table.status.activeSeats]).toEqual(['<PostCap amount="10"/>', [0, 1]]);
  // This state was written before the cap arrived.
  table.receive(gameState(call));
  // The cap for this start time has been ordered already, so the older state neither sends it
  // again nor turns the switch off.
  expect([table.sent(), table.status.autoNewRound]).toEqual(['', true]);
  // Seat 0 sits out now, so a call without seats no longer includes it.
  table.play(act(0, 'SitOut'), call);
  expect([table.sent(), table.status.activeSeats]).toEqual(['', [1]]);
});

it('counts the seen cards, and after a full state only those in the state', () => {
  const table = joined();
  table.play(game(1), deal(1, 'xx xx 2s'), deal(0, 'Td Joker1 Ah'));
  table.play(`<PlayerAction seat="1"><LayOut>${rows('BACK', '2s 3s')}</LayOut></PlayerAction>`);
  // Seen so far are Joker1, 2s, 3s, Td and Ah. One of two jokers is left, 11 spades, 12 diamonds,
  // 12 hearts and 13 clubs. The 2s was dealt and then laid out, but counts once.
  expect(unseen(table)).toEqual([1, 11, 12, 12, 13]);
  table.receive(
    gameState('', `<LayOut><Discarded>${cards('9c', 7)}</Discarded>${rows('FRONT', 'Kc')}</LayOut>`),
  );
  // Only 9c and Kc are in the state, so the clubs fall to 11 and everything seen before is
  // forgotten.
  expect(unseen(table)).toEqual([2, 13, 13, 13, 11]);
});

it('warns of a dead hand until the server stops warning', () => {
  const table = joined();
  const moved = (more: string) =>
    `<PlayerAction seat="0"><MoveCards><Moves ${more}><Move id="1" name="Ah"/></Moves></MoveCards></PlayerAction>`;
  table.play(game(1), deal(0, 'Ah Kh Qh Jh Th 9h'), moved('deadHands="FRONT"'));
  // A later message with a single move does not end the fantasy; that status comes from the size
  // of the deal.
  expect(table.status).toMatchObject({ meInFantasy: true, meDeadHandWarning: true });
  table.play(moved('deadHands=""'));
  expect(table.status.meDeadHandWarning).toBe(false);
});

it('adds up the games of a round, announces them, and returns the bets at the end', () => {
  const table = joined();
  // With 1 point the winner gets (10 - 1) / 100 = 0.09 after a rake of 0.01, and the loser pays
  // 0.1. With 2 points it is 0.19 and 0.2.
  const won = (points: number, more: string) =>
    `<Showdown firstSeat="0" secondSeat="1" points="${points}" cash="${points / 10}"/><Winners ${more}>
      <Winner seat="0" score="${points}" amount="${(points * 10 - 1) / 100}" rake="0.01"/>
      <Winner seat="1" score="${-points}" amount="${-points / 10}"/></Winners>`;
  table.play(act(0, 'PostCap amount="10"'), act(1, 'PostCap amount="10"'));
  // The first hand ends without the end of the round, so its scores must survive into the second
  // game.
  table.play(game(1), won(1, ''), '<EndHand/>', game(2), won(2, 'endRound="true"'));
  expect(
    dataOf<ArrayCollection>(table, 'chineseScoring')
      .toArray()
      .map(({ players }) => players),
  ).toEqual([
    [
      { seat: 0, points: '1', cash: '0.09' },
      { seat: 1, points: '-1', cash: '-0.1' },
    ],
    [
      { seat: 0, points: '2', cash: '0.19' },
      { seat: 1, points: '-2', cash: '-0.2' },
    ],
  ]);
  // The round adds both games: 1 + 2 points, 0.09 + 0.19 = 0.28, and a rake of 0.01 twice.
  expect(lastLines(table, 1)[0]).toMatch(
    /^Round result .* Rake 0.02 Player Ann \[ 3 points, 0.28 \] Player Fox \[ -3 points, -0.3 \]/,
  );
  expect(lastLines(table, 9).join()).toMatch(/Ann \[ 1 point, 0.09 \] Player Fox \[ -1 point, -0.1 \]/);
  table.play('<EndHand endRound="true"/>');
  // The caps come back with the results: 20 + 0.28 and 20 - 0.3. The bets and caps are gone, and
  // the third seat has no chips.
  expect(table.gameState!.seats.seat.map(seat => seat.playerInfo?.chips)).toEqual([
    { stackSize: 20.28 },
    { stackSize: 19.7 },
    undefined,
  ]);
});

it('announces the rows of a hand only if the hand is complete or dead', () => {
  const table = joined();
  const change = (more: string) =>
    `<CombinationChange seat="1" ${more}>${rows('FRONT', 'Qh Qd 2c', 'strength="Pair" royalty="7"')}</CombinationChange>`;
  // The same three cards are played twice. Only the dead hand leaves a line, since three cards are
  // not a complete hand.
  table.play(change(''), change('dead="true"'));
  expect(lastLines(table, 9)).toEqual(['Player Fox fouls Qh Qd 2c [ royalty 7 ] [ Pair ]']);
});

it('adjusts the stacks only at tournament tables', () => {
  const tables = [TestTable.joined(TOURNAMENT_TABLE.replace('TEXAS_HOLDEM', 'OFC_PINEAPPLE')), joined()];
  for (const table of tables)
    table.play('<PlayerStackAdjusted seat="0" adjustment="5" pointScore="5" stack="25"/>');
  // The tournament stack follows the adjustment to 25; the cash stack stays at 20.
  expect(tables.map(table => table.gameState!.seats.seat[0]!.playerInfo!.chips!.stackSize)).toEqual([25, 20]);
  expect([tables[0]!.status.myMoneyInPlay, lastLines(tables[0]!, 1)[0]]).toEqual([
    25,
    expect.stringMatching(/Ann.*5/),
  ]);
});

it('announces when another player is away, and when they return', () => {
  const table = joined();
  const away = (seat: number) =>
    `<ActiveChange seat="${seat}" time="9000" startTime="${NOW}" absent="true"/>`;
  table.play(
    away(0),
    '<PlayerAction me="true"><Reconnected/></PlayerAction>',
    away(1),
    act(1, 'Reconnected'),
  );
  // Both lines concern Fox. Neither the absence nor the return of the player's own seat is
  // announced.
  expect(lastLines(table, 9)).toEqual([expect.stringMatching(/Fox.*disconn/), expect.stringMatching(/Fox/)]);
});

it('posts the cap automatically for an open call, but not for an old one in a backlog', () => {
  const call = `<MutualActions time="9000" startTime="${NOW}"/>`;
  // In the second case a new hand waits behind the call, so the round has begun by the time the
  // call is handled.
  const posted = ['', game(1)].map(later => {
    const table = joined();
    table.status.autoNewRound = true;
    table.addQueueHandler({});
    table.pause();
    table.play(call, later);
    table.resume();
    return table.sent();
  });
  expect(posted).toEqual(['<PostCap amount="10"/>', '']);
});

it("keeps the player's turn while others sit out or act", () => {
  const table = joined();
  const turn = (seat: number, startTime = NOW) =>
    `<ActiveChange seat="${seat}" time="9000" startTime="${startTime}"><Actions><LayOut/></Actions></ActiveChange>`;
  table.play(game(1), turn(0), act(1, 'SitOut'));
  // Seat 1 sitting out must not take the turn away from seat 0.
  expect([table.gameState?.active?.seat, table.status.activeSeats]).toEqual([0, [0]]);
  table.addQueueHandler({});
  table.play('<Dealer number="0"/>', turn(1, NOW + 100));
  // A newer turn of another seat leaves the player's turn open; only a newer turn of the player's
  // own seat closes it.
  expect(table.offers.isTurnOpen({ time: 9000, startTime: NOW })).toBe(true);
  table.play(turn(0, NOW + 200));
  expect(table.offers.isTurnOpen({ time: 9000, startTime: NOW })).toBe(false);
});
