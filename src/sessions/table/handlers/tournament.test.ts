/*
 * Plays server messages, written as XML, into a test table and checks what the session does as a
 * result. Each test joins a tournament table with a starting state, sends changes or a fresh full
 * state, and then reads the requests sent, the kept state or the notices. The tests cover rebuys
 * and add-ons, rematches, prizes and results, breaks, and cancellation. Time is counted from a
 * fixed `NOW` and moved on by fake timers, so limits can be checked to the millisecond.
 */
import { describe, expect, it, vi } from 'vitest';
import { QVTicker } from '../../../core/time/QVTicker';
import { DataService } from '../../../data/DataService';
import { isOver } from '../isOver';
import { ActionsConstants as C } from '../state/ActionsConstants';
import type { TournamentTableStatuses } from '../state/TournamentTableStatuses';
import { gameState, NOW, TestTable, TOURNAMENT_TABLE, withTables } from '../testTable';

withTables();

const MINUTE = 60_000;
/**
 * The high stake of 100 is also the big blind that the cancellation test at the end expects.
 */
const LEVEL = '<CurrentLevel number="3" lowStake="50" highStake="100"/>';
/**
 * Rebuys are allowed up to level 3, which is the current one in `LEVEL`, so they are still open. A
 * single one costs 10 and a double one 20; the wallet amounts below are chosen around these
 * prices.
 */
const TERMS = '<Rebuy count="2" cost="10" cost2x="20" levels="3"/>';
const REBUYS = `${TERMS}<RebuyTypes><Type type="BALANCE"/></RebuyTypes>`;
/**
 * The break starts at `NOW`, so the add-on is on sale as soon as the table receives this.
 */
const ADDON_BREAK =
  `<NextLevel number="4"/><Break periodFrom="${NOW}" periodTo="${NOW + MINUTE}" duration="${MINUTE}"/>` +
  '<Addon cost="5" count="1" chips="300"/><RebuyTypes><Type type="BALANCE"/></RebuyTypes>';

const info = (content: string, status = 'RUNNING') =>
  `<TournamentInfo status="${status}">${content}</TournamentInfo>`;
const joined = (content: string) => TestTable.joined(TOURNAMENT_TABLE, gameState(info(content)));
const notices = (table: TestTable) =>
  (DataService.getData(`${table.dataRoot}.tourneyStatuses`) as TournamentTableStatuses).statuses;

// The columns are the setting, the money in the wallet, the expected request and the seats still
// waiting. Setting 1 buys a single rebuy and 2 a double one, while 0 leaves the question to the
// player. With setting 2 and 19 in the wallet nothing is sent: the double costs 20, and the
// session doesn't fall back to a single one. A sent request takes seat 0, the player's, off the
// list.
it.each([
  [1, 10, '<ReBuy type="BALANCE"/>', [1]],
  [2, 20, '<ReBuy type="BALANCE" number="2"/>', [1]],
  [2, 19, '', [0, 1]],
  [0, 99, '', [0, 1]],
  // These terms name no payment method.
  [1, 10, '<ReBuy/>', [1], TERMS],
  [2, 20, '<ReBuy number="2"/>', [1], TERMS],
  [1, 9, '', [0, 1], TERMS],
])(
  'with automatic rebuy %d and %d in the wallet sends "%s"',
  (choice, money, sent, waiting, terms = REBUYS) => {
    const table = joined(LEVEL + terms);
    table.balance.getTargetBalance().total = money;
    table.actionsStates.setGameSetting(C.GS_AUTO_REBUY, choice);
    table.play(
      `<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="0"/><Seat id="1"/></WaitingForRebuy>`,
    );
    expect(table.sent()).toBe(sent);
    expect(table.items[0]?.$).toMatchObject({ seats: waiting.map(id => ({ id })) });
  },
);

// The same question can come as a change during play or inside a full state after a reconnection,
// and both must lead to the same purchase.
it.each(['change', 'state'])('buys an automatic rebuy that a %s asks for, and an add-on', how => {
  const table = joined(LEVEL + REBUYS);
  table.balance.getTargetBalance().total = 99;
  // Sends the question in the form under test. For a full state, `more` supplies the tournament
  // info around it, and `change` isn't used.
  const tell = (question: string, change = question, more = LEVEL + REBUYS) =>
    how === 'state' ? table.receive(gameState(info(more) + question)) : table.play(change);
  table.actionsStates.setGameSetting(C.GS_AUTO_REBUY, 1);
  tell(`<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="0"/></WaitingForRebuy>`);
  // Seat 0 was the only one waiting, so the whole question disappears once the rebuy is ordered.
  expect([table.sent(), table.gameState?.waitingForRebuy]).toEqual(['<ReBuy type="BALANCE"/>', undefined]);
  table.actionsStates.setGameSetting(C.GS_AUTO_ADDON, 1);
  tell('', `<TournamentInfoChange>${info(ADDON_BREAK)}</TournamentInfoChange>`, ADDON_BREAK);
  expect(table.sent()).toBe('<ReBuy type="BALANCE" addon="true"/>');
});

// Each case is something that can happen between the order and the next full state. None of them
// may lead to a second order, not even a refusal.
it.each<[string, (table: TestTable) => void]>([
  ['was ordered on this connection', () => {}],
  ['is confirmed', table => table.play('<PendingReBuy amount="300" addon="true"/>', '<EndHand/>')],
  ['has added the chips', table => table.play('<ChipsRebuy seat="0" amount="300"/>')],
  ['is refused', table => table.refuse()],
])('orders an automatic add-on once, even if it %s', (_case, happen) => {
  const table = joined(LEVEL + REBUYS);
  table.balance.getTargetBalance().total = 99;
  table.actionsStates.setGameSetting(C.GS_AUTO_ADDON, 1);
  table.receive(gameState(info(ADDON_BREAK)));
  happen(table);
  // Reading the requests also empties the list, so the last check sees only what the second state
  // causes.
  table.sent();
  table.receive(gameState(info(ADDON_BREAK)));
  expect(table.sent()).toBe('');
});

// After a refusal, the player's seat 0 returns at the end of the list, which gives 1, 0. If the
// purchase was already confirmed, the error must be about something else, and the seat stays off.
it.each([
  ['', [1, 0]],
  ['<PendingReBuy amount="1500"/>', [1]],
])('asks the player if the automatic rebuy is refused, unless "%s" came first', (bought, waiting) => {
  const table = joined(LEVEL + REBUYS);
  table.balance.getTargetBalance().total = 10;
  table.actionsStates.setGameSetting(C.GS_AUTO_REBUY, 1);
  const seats = '<Seat id="0"/><Seat id="1"/>';
  table.play(`<WaitingForRebuy time="9000" startTime="${NOW}">${seats}</WaitingForRebuy>${bought}`);
  table.refuse();
  expect(table.gameState?.waitingForRebuy?.seats?.map(({ id }) => id)).toEqual(waiting);
});

// A pending rebuy or delivered chips take a seat off the list, but a pending add-on doesn't answer
// the question. When the last seat is gone, the question is removed and not left with an empty
// list.
it.each([
  ['<PendingReBuy amount="1500"/>', [1]],
  ['<PendingReBuy amount="1500" addon="true"/>', [0, 1]],
  ['<ChipsRebuy seat="0" amount="1500"/>', [1]],
  ['<ChipsRebuy seat="0" amount="1500"/><ChipsRebuy seat="1" amount="1500"/>', undefined],
])('after %s the table waits for the seats %j', (bought, waiting) => {
  const table = joined(LEVEL + REBUYS);
  table.play(
    `<WaitingForRebuy time="9000" startTime="${NOW}"><Seat id="0"/><Seat id="1"/></WaitingForRebuy>${bought}`,
  );
  expect(table.gameState?.waitingForRebuy?.seats?.map(({ id }) => id)).toEqual(waiting);
});

describe('a rematch that the player can only afford with the new prize', () => {
  const PARAMETERS = '<Parameters buyIn="5"/><RegistrationTypes><Type type="BALANCE"/></RegistrationTypes>';
  // The offer costs 5 and also carries the player's result, with seat 0 ranked. The wallet doesn't
  // cover the price until a new balance arrives.
  const OFFER = `<Rematch time="20000" startTime="${NOW}" mode="USD">${PARAMETERS}<TournamentPlayerRanked seat="0"/></Rematch>`;
  const balance = (cash: number) => (table: TestTable) =>
    table.receive(`<TargetBalance wallet="USD" cash="${cash}"/>`);
  // Three seconds are enough for the session to stop waiting for a balance.
  const wait = () => void vi.advanceTimersByTime(3000);
  // Replaces the connection and sends the offer again in a full state, so the wait for the prize
  // must start over.
  const freshState = (table: TestTable) => {
    table.restoreConnection();
    table.receive(gameState(OFFER));
  };
  const REFUSAL = '<RejectRematch/>';

  // The prize decides the outcome: 10 covers the buy-in of 5, and 4 doesn't. The refusal for 4
  // goes out without any waiting, while a missing balance is refused only after the wait.
  it.each<[string, ((table: TestTable) => void)[], string, boolean]>([
    ['is offered if the prize covers it', [balance(10), wait], '', false],
    ['is declined if the prize is too small', [balance(4)], REFUSAL, true],
    ['is declined if no balance arrives', [wait], REFUSAL, true],
    ['is offered after a lost connection', [freshState, balance(10), wait], '', false],
    ['is declined after a lost connection', [freshState, wait], REFUSAL, true],
  ])('%s', (_what, steps, sent, ranked) => {
    const table = joined(LEVEL);
    table.details.playerInfo = { tickets: { count: 0 } } as never;
    table.play(OFFER, '<RematchAccepted seat="1"/>');
    // Before the balance is known, the session must neither answer nor show the offer.
    expect([table.sent(), table.announced()]).toEqual(['', '']);
    for (const step of steps) step(table);
    expect([table.sent(), table.status.meRanked]).toEqual([sent, ranked]);
    // `\b` keeps longer names such as `RematchAccepted` out of the count. The offer must be
    // announced once, even if it arrived twice.
    expect(table.announced().match(/Rematch\b/g)).toHaveLength(1);
    expect(table.gameState?.rematch).toBeDefined();
  });

  it('counts the game as finished when the rematch is rejected', () => {
    const table = joined(LEVEL);
    table.details.playerInfo = { tickets: { count: 0 } } as never;
    table.balance.getTargetBalance().total = 99;
    table.play(OFFER, '<RematchRejected seat="1"/>');
    // Clearing the result stands for a player who has seen it, so only the rematch can keep the
    // game from being over.
    table.unseenResult = undefined;
    // Here another seat has rejected, and that alone doesn't finish the game. The rejection
    // without a seat does.
    expect(isOver(table)).toBe(false);
    table.play('<RematchRejected/>');
    expect(isOver(table)).toBe(true);
  });

  // An accepted rematch keeps the game going until the table closes.
  it('counts the game as finished once the table has closed for the rematch', () => {
    const table = joined(LEVEL);
    table.play(OFFER, '<RematchAccepted/>');
    table.status.rematchAccepted = true;
    // Clears the result before each check, because closing the table may store it again.
    const isRead = () => {
      table.unseenResult = undefined;
      return isOver(table);
    };
    expect(isRead()).toBe(false);
    table.close();
    expect(isRead()).toBe(true);
  });

  // The offer carries the result. If the fresh state has no offer any more, the result of seat 0
  // must wait in `unseenResult`; if the offer is still there, nothing is left over.
  it.each([
    ['leaves the result to be shown if the offer ends while the connection is down', '', 0],
    ['shows the result itself if the offer is still open after that', OFFER, undefined],
  ])('%s', (_what, offered, seat) => {
    const table = joined(LEVEL);
    table.details.playerInfo = { tickets: { count: 0 } } as never;
    table.play(OFFER);
    table.restoreConnection();
    table.receive(gameState(offered));
    expect(table.unseenResult?.seat).toBe(seat);
  });
});

// Places 4 to 6 share one payment. With 5 players left, everyone is sure of that payment, so the
// current prize starts at 4 and the next at 3. With 7 left and 6 places paid, nobody has a prize
// yet, and the next one starts at 4. The last player has place 1 for both.
it.each([
  [5, 4, 3, 'IN_PRIZES'],
  [7, undefined, 4, 'BUBBLE'],
  [1, 1, 1, 'IN_PRIZES'],
])(
  'with %d players left, the next prizes are those of places %s and %d',
  (remaining, current, next, play) => {
    const payments = ['1', '2', '3', '4-6'].map(place => {
      // A single place such as `1` has no second part, so `to` takes the value of `from`.
      const [from, to = from] = place.split('-');
      return `<Payment place="${place}" placeFrom="${from}" placeTo="${to}" amount="1"/>`;
    });
    const prizes = `<PrizeInfo placesPaid="6">${payments.join('')}</PrizeInfo>`;
    const { tiPrize, tiStatus } = joined(`<Participants remaining="${remaining}"/>${prizes}`).details;
    expect([tiPrize?.current?.placeFrom, tiPrize?.next?.placeFrom, tiStatus.play]).toEqual([
      current,
      next,
      play,
    ]);
  },
);

it('keeps the result for a player who was offline when the tournament ended, and shows it once', () => {
  const ended = info('', 'COMPLETED') + '<TournamentPlayerRanked seat="4" placeFrom="2" placeTo="2"/>';
  const table = TestTable.joined(TOURNAMENT_TABLE, gameState(ended));
  expect([table.unseenResult?.placeFrom, table.status.meRanked]).toEqual([2, true]);
  // takeGameState deletes the result from the state once the session has it, so drawing the table
  // again can't show it twice.
  expect(table.gameState?.tournamentPlayerRanked).toBe(undefined);
});

// The status alone must be enough here: the state has no ranking, and the player still holds seat
// 0.
it('is over for a player with a seat in a completed tournament, even without a place', () => {
  const table = joined(LEVEL);
  table.restoreConnection();
  table.receive(gameState(info('', 'COMPLETED')));
  expect([table.status.mySeat, isOver(table)]).toEqual([0, true]);
});

it('keeps place and prize from the queue when the table closes', () => {
  const table = joined(LEVEL);
  table.addQueueHandler(table);
  // While paused, the table leaves the messages after this in the queue, so closing has to find
  // the result there.
  table.pause();
  const ranked = (seat: number, place: number) =>
    `<TournamentPlayerRanked seat="${seat}" placeFrom="${place}"/><NewPlayer seat="${seat}"/>`;
  table.play('<EndHand/>', ranked(1, 9), ranked(0, 8));
  table.close();
  // Seat 1 with place 9 comes first in the queue. The result must be that of the player's own seat
  // 0, which is place 8.
  expect(table.unseenResult?.placeFrom).toBe(8);
});

// The break is 20 minutes away, so the first notice is due after 15. The test checks one
// millisecond before that moment and then the moment itself.
it('announces a break five minutes ahead, and then for the end of the hand', () => {
  const table = joined(`${LEVEL}<Break periodFrom="${NOW + 20 * MINUTE}" duration="${MINUTE}"/>`);
  // Without frames, the twenty minutes pass faster.
  QVTicker.instance.stop();
  const after = (time: number) => (vi.advanceTimersByTime(time), [...notices(table).keys()]);
  expect(after(15 * MINUTE - 1)).toEqual([]);
  expect(after(1)).toEqual(['WAIT_FOR_BREAK']);
  // The start of the break has passed by half a second, but the hand is still running, so the
  // notice changes.
  expect(after(5 * MINUTE + 500)).toEqual(['BREAK_DURING_HAND']);
  table.play(
    `<TournamentInfoChange>${info(`<Break periodFrom="${NOW}" periodTo="${NOW + 21 * MINUTE}"/>`)}</TournamentInfoChange>`,
  );
  expect(after(0)).toEqual([]);
  // The message gives no duration, so the 21 minutes must come from the start and end of the
  // break.
  expect(table.details.tiLevelProgress).toMatchObject({ duration: 21 * MINUTE });
});

// Without a start time for the next level there is nothing to count down to, and the label is
// plain text. With one, it holds a timer that ends at that moment.
it('counts down to the end of rebuys only if its time is known', () => {
  const label = (next: string) => notices(joined(LEVEL + REBUYS + next)).get('REBUY_OVER')?.label;
  expect(label('')).toBe('(rebuy) {locale|STR_TOURNAMENT_STATUS_REBUY_OVER}');
  expect(label(`<NextLevel number="4" periodFrom="${NOW + MINUTE}"/>`)).toContain(
    `{timeLeft|${NOW + MINUTE}|`,
  );
});

// Both sets of terms allow rebuys in level 3, but only `REBUYS` names a way to pay, so `TERMS`
// must give no notice.
it('in the last level, announces when rebuys end, if a payment method is named', () => {
  const end = NOW + MINUTE;
  const last = `<NextLevel number="4" periodFrom="${end}"/><Finishing number="3" periodTo="${end}"/>`;
  const shown = (rebuys: string) => [...notices(joined(LEVEL + rebuys + last)).keys()];
  expect([shown(REBUYS), shown(TERMS)]).toEqual([['REBUY_OVER'], []]);
});

// The table details arrive first, to show that they fill in the buy-in without changing the big
// blind or sending a request. The cancellation then closes the table with a reason that can be
// shown.
it('stays on the screen as a closed table when the tournament is cancelled', () => {
  const table = joined(LEVEL);
  table.receive(
    '<TableDetails type="SCHEDULED_TOURNAMENT"><Tournament><Parameters buyIn="5"/></Tournament></TableDetails>',
  );
  expect([table.details.tournamentBuyInInfo?.buyIn, table.status.handBB, table.sent()]).toEqual([
    '5',
    100,
    '',
  ]);
  table.play(`<TournamentInfoChange>${info('', 'CANCELED')}</TournamentInfoChange>`);
  expect([table.status.closed, table.closeReason]).toEqual([
    true,
    '{locale|STR_TABLE_INFO_TOURNAMENT_CANCELLED}',
  ]);
});
