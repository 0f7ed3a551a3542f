/*
 * Checks a table's behaviour through TestTable, without a connection. Changes go in through play()
 * and whole messages through receive(); announced() then gives the names shown to the view, and
 * sent() the frames written, each since its previous call. The first groups cover the queue and
 * pre-actions, the later tests time-outs, errors, moves between tables and the options to sit out
 * or stop. Stored settings have to be set before the step that reads them, and arrive() stands at
 * the points where the table waits for the server.
 */
import { describe, expect, it, vi } from 'vitest';
import { AppSettings } from '../../core/settings/AppSettings';
import { NetworkCall, TableNetworkCall } from '../../net/connection/NetworkCall';
import type { GameState } from './state/records';
import {
  act,
  cashTable,
  gameState,
  hand,
  NOW,
  stacks,
  TestTable,
  TOURNAMENT_TABLE,
  turn,
  withTables,
} from './testTable';

withTables();

describe('the queue', () => {
  it('takes one release for each item, and none for the state of a fast join', () => {
    const table = TestTable.joined();
    table.addQueueHandler({});
    table.play('<NewHand number="1"/>', act(1, 'Check'), act(0, 'Check'), act(1, 'Fold'));
    const [first] = table.items;
    // The item is released three times, but that counts once: one further item appears, and the
    // second check keeps waiting.
    for (let i = 0; i < 3; i++) table.release(first!);
    expect(table.announced()).toBe('NewHand PlayerActionCheck');

    table.fastJoinTable();
    vi.advanceTimersByTime(5);
    // The state and the waiting list appear without a release. Of these two releases only one
    // moves the queue, so a single change follows.
    for (const item of table.items.slice(0, 2)) table.release(item);
    expect(table.announced()).toBe('GameState WaitingList PlayerActionCheck');
  });

  it.each([
    ['before', (table: TestTable) => [table.joinTable(), table.fastJoinTable()]],
    ['after', (table: TestTable) => [table.fastJoinTable(), table.joinTable()]],
  ])('continues when a state was requested right %s the table is drawn', (_when, ask) => {
    const table = TestTable.joined();
    table.addQueueHandler({});
    table.play(turn(0, '<Check/>'), '<Dealer number="1"/>');
    // The order of the two requests varies, but the outcome must not: the table is drawn at once
    // from what it knows, and the requested state comes later through the queue.
    ask(table);
    table.play('<Dealer number="2"/>');
    vi.advanceTimersByTime(5);
    const drawn = table.items.find(item => item['#name'] === 'GameState')!.$ as unknown as GameState;
    // The requested state offers the turn if it is still open.
    expect(drawn.active).toBeUndefined();
    table.receive(gameState());
    // Five releases are more than the queue needs. The final GameState shows that drawing the
    // table has not left it stuck before the requested state.
    for (let i = 0; i < 5; i++) table.release(table.items.at(-1)!);
    expect(table.announced()).toMatch(/ GameState WaitingList .*GameState$/);
  });

  it('offers an open turn again when the table is drawn again', () => {
    const table = TestTable.joined();
    // Draws the table again and reads what the newest state offers: the seat whose turn it is and
    // the number of its actions, or undefined for both.
    table.addQueueHandler({});
    const offers = () => {
      table.pause();
      table.fastJoinTable();
      vi.advanceTimersByTime(5);
      const state = table.items.findLast(item => item['#name'] === 'GameState')!.$ as unknown as GameState;
      return [state.active?.seat, state.actions?.length];
    };
    table.play(turn(0, '<Check/><Bet min="1" max="2"/>'));
    expect(offers()).toEqual([0, 2]);
    // The player's check has now been received, so a redrawn state must not offer that turn, even
    // though the table is still paused.
    table.play(act(0, 'Check'), turn(1, '', NOW + 100));
    expect(offers()).toEqual([undefined, undefined]);
  });

  it('does not offer a turn that has ended before it could be shown', () => {
    const table = TestTable.joined();
    table.addQueueHandler({});
    table.play(turn(1), turn(0, '<Check/>', NOW + 100), act(0, 'Check'), turn(1, '', NOW + 200));
    // Seat 0 has already checked when its turn reaches the front. It is announced as
    // ActiveChangeComplete, so the view does not ask for an answer.
    table.release(table.items.at(-1)!);
    expect(table.announced()).toBe('ActiveChange ActiveChangeComplete');
  });

  it('applies a backlog of hands without showing it, answers none of its turns, but takes an offered seat', () => {
    const table = TestTable.joined();
    table.addQueueHandler({});
    table.play('<Dealer number="0"/>');
    AppSettings.setRecord('tableAutoMuck', true);
    const blind = turn(0, '<PostBigBlind amount="0.2"/>');
    // More than ten items wait, with three new hands among them. TableDataQueue puts its start
    // marker before hand 1 and its stop marker before hand 3, so hands 1 and 2 are applied unseen.
    table.play(
      '<Dealer number="1"/>',
      hand(1).replace('<DealingCards>', `${blind}$&`),
      hand(2),
      '<TakeSeat seat="2"/>',
      '<NewHand number="3"/>',
    );
    // Nine releases yield one GameState in place of two whole hands, and then the display resumes
    // with hand 3.
    for (let i = 0; i < 9; i++) table.release(table.items.at(-1)!);
    expect(table.announced()).toBe('Dealer Dealer GameState WaitingList NewHand');
    // The stacks show that the skipped hands were applied. The blind is missing from the sent
    // frames, as its turn lies in the skipped part, while the offered seat is taken.
    expect([stacks(table), table.sent()]).toEqual([[21.62, 18.2], '<TakeSeat seat="2" password=""/>']);
  });

  it('drops changes that are older than a fresh state', () => {
    const table = TestTable.joined();
    table.addQueueHandler({});
    table.pause();
    table.play(act(1, 'Bet amount="5"'));
    table.joinTable();
    // The bet was queued before this state arrived, so the state already covers that time. The bet
    // is neither announced nor applied, and both stacks stay at 20.
    table.receive(gameState());
    table.resume();
    expect([table.announced(), stacks(table)]).toEqual(['GameState', [20, 20]]);
  });
});

describe('a pre-action', () => {
  // The pause decides whether the turn is still open when the queue resumes: 1000 ms leave time
  // for the fold, 15,000 ms use up the whole turn. In the last case the end of the hand is already
  // in the queue.
  it.each([
    ['answers an open turn', 1000, '', '<Fold/>', 'ActiveChangeComplete'],
    ['is not sent for a turn that ended during a pause', 15_000, '', '', 'ActiveChange'],
    ['is not sent when the hand is over', 0, '<EndHand/>', '', 'ActiveChangeComplete EndHand'],
  ])('%s', (_case, pause, later, sent, announced) => {
    const table = TestTable.joined();
    const view = {};
    table.addQueueHandler(view);
    table.quickAction.action = 'Fold';
    table.pause();
    table.play(turn(0, '<Fold/><Call amount="1"/>'), later);
    vi.advanceTimersByTime(pause);
    // Removing the view also ends the pause, so the queue runs on without releases and the
    // pre-action is considered.
    table.removeQueueHandler(view);
    expect([table.sent(), table.announced()]).toEqual([sent, announced]);
  });

  it('is not sent if the turn ended while the device slept', () => {
    const table = TestTable.joined();
    table.quickAction.action = 'Fold';
    // The clock jumps before the turn arrives. It began at NOW and lasts 15,000 ms, so it is over
    // on arrival although no timer has fired.
    vi.setSystemTime(Date.now() + 16_000);
    table.play(turn(0, '<Fold/><Call amount="1"/>'));
    expect(table.sent()).toBe('');
  });

  it('is not sent for a turn whose state waited too long', () => {
    const table = TestTable.joined();
    table.addQueueHandler({});
    table.quickAction.action = 'Fold';
    table.pause();
    table.receive(gameState(`<Active seat="0" time="15000" startTime="${NOW}"/><Actions><Fold/></Actions>`));
    vi.advanceTimersByTime(20_000);
    table.resume();
    // The state waited 20,000 ms in the queue. The server's clock has to include that wait: set
    // back to NOW, it would make the turn look open and the fold would be sent.
    expect([table.sent(), table.serverTime.time]).toEqual(['', NOW + 20_000]);
  });

  // A pre-action belongs to one hand and one board. The same hand, 5, with an unchanged board
  // keeps it; hand 6 or a new card drops it. In each case it is empty afterwards, whether used or
  // forgotten.
  it.each([
    ['is kept if the player returns in the same hand', 5, '', '<Fold/>'],
    ['is forgotten if the player returns in a later hand', 6, '', ''],
    ['is forgotten if new board cards were dealt meanwhile', 5, '<Card id="0">2c</Card>', ''],
  ])('%s', (_case, number, cards, sent) => {
    const table = TestTable.joined();
    table.play('<NewHand number="5"/>');
    table.quickAction.action = 'Fold';
    const turnNow = `<Active seat="0" time="15000" startTime="${NOW}"/><Actions><Fold/><Check/></Actions>`;
    const board = `<Board>${cards}</Board>`;
    // Writes the hand number into the opening tag of the state, which is what the table compares
    // with the hand in which the fold was chosen.
    table.receive(gameState(board + turnNow).replace('<GameState ', `$&hand="${number}" `));
    expect([table.sent(), table.quickAction.action]).toEqual([sent, '']);
  });
});

it.each([
  ['T', '', true],
  ['another', '', false],
  ['W', 'W', true],
  ['another', 'W', false],
])(
  'closes when the player unregisters from %s, at a table of windfall "%s": %s',
  (tournamentId, windfall, closed) => {
    const table = TestTable.joined(TOURNAMENT_TABLE);
    // Without a windfall the table goes by its tournament, T. With one it closes for the
    // windfall's id, W, and an unrelated id closes it in neither case.
    table.windfallId = windfall;
    table.receive(`<TournamentPlayerUnregistered tournamentId="${tournamentId}"/>`);
    expect(table.closed).toBe(closed);
  },
);

it("times out a turn once, by the server's clock", () => {
  const table = TestTable.joined();
  const actions: string[] = [];
  table.actionTimer.addEvent('action', (_type, _timer, { action }) => void actions.push(action));
  // The turn began 2000 ms ago by the server's clock, so 13,000 of its 15,000 ms are left. The
  // replacement adds a time bank in front of the first time attribute.
  table.play(turn(0, '<Fold/>', NOW - 2000).replace(' time=', ' timeBank="9000" time='));
  vi.advanceTimersByTime(12_950);
  expect([table.sent(), actions]).toEqual(['', ['actionTimerBank', 'actionTimerTick']]);
  vi.advanceTimersByTime(50);
  expect(table.sent()).toBe('');
  // The time is up, but TimedOut is held back until this call. That gap lets a late change or a
  // request for the time bank still prevent it.
  table.arrive();
  expect(table.sent()).toBe('<TimedOut/>');
  // A further minute passes without a second TimedOut.
  vi.advanceTimersByTime(60_000);
  expect(table.sent()).toBe('');
});

// Each case happens between the end of the turn's time and arrive(), where a time-out is still
// pending. Slowness counts from 501 ms; the other cases need no delay.
it.each<[string, number, (table: TestTable) => unknown]>([
  ['the connection is slow', 501, () => {}],
  [
    'the time bank begins automatically',
    0,
    table => table.play(act(0, `UseTimeBank time="9000" startTime="${NOW + 15_000}"`)),
  ],
  ['the player asks for the time bank', 0, table => table.requests.actionUseTimeBank()],
  ['the next turn has begun', 0, table => table.play(act(0, 'Fold'), turn(0, '<Fold/>', NOW + 15_000))],
])('does not time out a turn if %s', (_why, delay, happen) => {
  const table = TestTable.joined();
  table.play(turn(0, '<Fold/>').replace(' time=', ' timeBank="9000" time='));
  vi.advanceTimersByTime(15_000);
  happen(table);
  vi.advanceTimersByTime(delay);
  table.arrive();
  expect(table.sent()).not.toContain('TimedOut');
});

it("asks for the server's time with a new hand if the last answer is over a minute old", () => {
  const table = TestTable.joined();
  // After exactly 60,000 ms a new hand asks for nothing; one millisecond later it does.
  const asks = [60_000, 1].map(later => {
    vi.advanceTimersByTime(later);
    table.play('<NewHand number="1"/>');
    // The pattern names the frames to leave out: those that do not begin with GetServerTime.
    return table.sent(/^<(?!GetServerTime)/);
  });
  expect(asks).toEqual(['', '<GetServerTime/>']);
});

it('joins again after a change that it cannot apply, more slowly each time, and then gives up', () => {
  const table = TestTable.joined();
  const ended = vi.fn<() => void>();
  table.addEvent('delayedShutdown', ended);
  const broken = act(9, 'Fold');
  // The first failure leads to a request at once, the next ones after 1000, 3000 and 6000 ms. The
  // states received in between do not reset this sequence, and the fifth failure closes the table.
  for (const pause of [0, 1000, 3000, 6000]) {
    // Two changes fail together, but they lead to one request.
    table.play(broken, broken);
    // One millisecond before the pause ends nothing may be sent. The next millisecond brings the
    // request.
    if (pause) vi.advanceTimersByTime(pause - 1);
    expect(table.sent()).toBe(pause ? '' : '<JoinTable/>');
    vi.advanceTimersByTime(1);
    expect(table.sent()).toBe(pause ? '<JoinTable/>' : '');
    table.receive(gameState());
  }
  table.play(broken);
  expect([table.closed, table.closeReason]).toEqual([true, '{locale|STR_TABLE_INFO_TABLE_OUT_OF_ORDER}']);
  // The view shows the reason.
  expect(ended).toHaveBeenCalledWith('delayedShutdown', table, false);
});

it.each([
  ['an error', '<Error code="999" description="No way"/>', 'No way'],
  [
    'a refusal',
    '<Error code="999"><DenialMessage>{a}</DenialMessage></Error>',
    expect.not.stringContaining('{'),
  ],
  ['an unknown game', cashTable('CHESS'), '{locale|STR_TABLE_INFO_GAME_NOT_SUPPORTED}'],
])('opens as a closed table, with the reason, after %s', (_case, answer, reason) => {
  const table = new TestTable('debug', 's', '7');
  const events: string[] = [];
  for (const name of [NetworkCall.OPEN, NetworkCall.CLOSE])
    table.addEvent(name, type => void events.push(type));
  table.receive(answer);
  // Such a table reports that it opened and does not report a close, so the view can show the
  // reason. Its details keep their default id, even after an answer that describes a table.
  expect([events, table.closeReason, table.details.tableId]).toEqual([['open'], reason, 'DEFAULT']);
  expect(table.sent()).toBe('');
});

it('follows the server to the next table before it has entered the first', () => {
  const table = new TestTable('debug', 's', '7', undefined, 'T');
  const moved = vi.fn<(...args: unknown[]) => void>();
  table.addEvent(TableNetworkCall.SET_TABLE_ID, moved);
  table.receive('<Error code="034"><NextTable>55</NextTable><NextEntry>2</NextEntry></Error>');
  // The new id joins NextTable and NextEntry with "@", giving 55@2. The tournament stays the same,
  // and the previous id is passed along.
  expect(moved.mock.calls[0]?.[2]).toEqual({ tableId: '55@2', tournamentId: 'T', prevTableId: '7' });
  // The table is still waiting to enter, so it must not count as closed.
  expect([table.loaded, table.closed]).toEqual([false, false]);
});

it.each([
  ['stays to watch', 'is taken out of', [{ tableId: '7', prevTableId: '7@2' }]],
  ['does not come back to watch', 'leaves', []],
])('%s when the player %s a table with several entries', (_what, how, orders) => {
  const table = TestTable.joined(undefined, undefined, '7@2');
  const moved: unknown[] = [];
  table.addEvent(TableNetworkCall.SET_TABLE_ID, (_type, _table, order) => void moved.push(order));
  if (how === 'leaves') table.requests.actionLeaveTable();
  // The player's seat becomes free. Without a request to leave, the table orders a move from 7@2
  // to plain 7, which is watching; after such a request it orders nothing.
  table.play('<NewPlayer seat="0" available="true"/>');
  expect(moved).toMatchObject(orders);
});

it('escapes the texts that players type', () => {
  const { requests } = TestTable.joined();
  // The spy is set after joining, so it records just the four requests below, and still passes
  // them on.
  const send = vi.spyOn(TestTable.prototype, 'send');
  requests.actionSendChatMessage('"/><Fold a="&');
  requests.actionEditNote('u', '', 'a]]>b');
  requests.actionChangeCards([{ id: 4, value: 'tc' }]);
  requests.actionPostBigBlind(20, 0, 5);
  // The note contains the end mark of a CDATA section, so it is split over two sections. The card
  // name gets its capital letter, and the zero between the blind and the ante leaves no attribute.
  expect(send.mock.calls.flat()).toEqual([
    '<SendChatMessage message="&quot;/&gt;&lt;Fold a=&quot;&amp;"/>',
    '<SetPlayerNotes uuid="u" mark=""><text><![CDATA[a]]]]><![CDATA[>b]]></text></SetPlayerNotes>',
    '<ChangeCards><Cards><Card id="4" name="Tc"/></Cards></ChangeCards>',
    '<PostBigBlind amount="20" ante="5"/>',
  ]);
});

it.each([0, 1])('assigns the time bank of seat %i to the player only in their own seat', seat => {
  const table = TestTable.joined();
  // The player sits in seat 0. A time bank used by seat 1 must not be shown as the player's own.
  table.play(turn(seat), act(seat, 'UseTimeBank time="30000"'));
  expect(table.actionTimer.bankActive).toBe(seat === 0);
});

it.each([
  ['', [4, 40]],
  ['buyins="5/50"', [5, 50]],
])('keeps the limits of a buy-in if its group has %s', (bounds, kept) => {
  const table = TestTable.joined();
  // A group without limits leaves the table's own 4 and 40 in place, while "5/50" replaces both.
  // The group id is taken over in either case.
  table.receive(`<TableGroup id="g" ${bounds}/>`);
  const { groupId, minBuyIn, maxBuyIn } = table.details;
  expect([groupId, minBuyIn, maxBuyIn]).toEqual(['g', ...kept]);
});

it('sets no upper limit for added chips if the table has none', () => {
  AppSettings.setRecord('autoRebuy_NO_LIMIT', true);
  AppSettings.setRecord('autoRebuyWhen_NO_LIMIT', '0');
  AppSettings.setRecord('addChipsTo_NO_LIMIT', '2');
  // Without max-buyin there is no amount to fill up to, so the request carries no addTo, although
  // a setting for added chips is stored.
  const table = TestTable.joined(cashTable().replace('max-buyin="40"', ''));
  table.requests.actionAutoRebuy(table.details);
  // The pattern matches no frame, so sent() leaves nothing out here.
  expect(table.sent(/^$/)).toBe('<AutoRebuy when="0"/>');
  // A player who stops at this table wants no more chips.
  for (const stops of [true, false]) table.sessionOptions.stopThisTable = stops;
  // Stopping sends addTo="0", which ends the adding of chips, and withdrawing the stop sends the
  // earlier request again.
  expect(table.sent(/^$/)).toBe('<AutoRebuy when="0" addTo="0"/><AutoRebuy when="0"/>');
});

it('lets the player sit in again through the options for all tables after a time-out', () => {
  const table = TestTable.joined();
  table.play(act(0, 'TimedOut sitOut="true"'));
  // The server has sat the player out, and the table stores this like a choice of the player's
  // own. The command for all cash tables can therefore undo it with SitIn.
  expect(JSON.parse(AppSettings.string('SESSION_OPTIONS_TABLE.7'))).toMatchObject({ sitOut: true });
  table.sessionOptions.checkSitIn('sessionOptionsSitInCash');
  expect(table.sent()).toBe('<SitIn/>');
});

it.each(['TEXAS_HOLDEM', 'TEEN_PATTI', 'SEKA21'])(
  'lets a player who stops cash games cancel that through the options for all tables at %s',
  game => {
    const table = TestTable.joined(cashTable(game));
    table.sessionOptions.checkSitOut('sessionOptionsStopCash');
    // Takes away the request to sit out, so that the last check sees the answer to the second
    // command alone.
    table.sent();
    expect(JSON.parse(AppSettings.string('SESSION_OPTIONS_TABLE.7'))).toMatchObject({ sitOut: true });
    table.sessionOptions.checkSitIn('sessionOptionsSitInCash');
    expect(table.sent()).toBe('<SitIn/>');
  },
);

it('does not leave in the middle of a hand when the player stops and sits out after the hand', () => {
  const table = TestTable.joined();
  table.actionsStates.setGameSetting('gameSettingSitOut', 1);
  table.sessionOptions.stopThisTable = true;
  table.sessionOptions.checkCloseTable();
  // Stopping while a sit-out after the hand is set must wait. Only the server's SitOut for this
  // seat, below, makes the table leave.
  expect(table.sent()).toBe('');
  table.play(act(0, 'SitOut'));
  expect(table.sent()).toBe('<LeaveTable/>');
});

it('sits out at the blind when the player stops, and leaves once the player is sitting out', () => {
  const table = TestTable.joined();
  // A command for tournaments has no effect at a cash table: of the two commands, just the second
  // produces a SitOut, at the next blind.
  table.sessionOptions.checkSitOut('sessionOptionsSitOutTourn');
  table.sessionOptions.checkSitOut('sessionOptionsStopCash');
  table.sessionOptions.stopThisTable = true;
  expect(JSON.parse(AppSettings.string('SESSION_OPTIONS_TABLE.7'))).toMatchObject({ sitOut: true });
  table.play(act(0, 'SitOut'));
  expect(table.sent()).toBe('<SitOut whenBlind="true"/><LeaveTable/>');
  // When the table closes, its stored options are removed, so they do not carry over to a later
  // visit.
  table.receive('<CloseTable/>');
  expect(AppSettings.string('SESSION_OPTIONS_TABLE.7')).toBe('');
});

it('leaves each table once when the player stops at several tables while sitting out', async () => {
  const tables = ['7', '8', '9'].map(id => TestTable.joined(undefined, undefined, id));
  for (const table of tables) {
    table.play(act(0, 'SitOut'));
    table.sent();
  }
  for (const { sessionOptions } of tables) {
    sessionOptions.checkSitOut('sessionOptionsStopCash');
    sessionOptions.checkCloseTable();
  }
  // Gives work that was put off to the microtask queue a chance to run before the frames are
  // counted.
  await Promise.resolve();
  // A repeated SitOut at a table that is already leaving must not send a second LeaveTable.
  tables[0]!.play(act(0, 'SitOut'));
  expect(tables.map(table => table.sent())).toEqual(tables.map(() => '<LeaveTable/>'));
});

it.each(['sessionOptionsSitInAll', 'sessionOptionsSitOutAll'])(
  'keeps the seat at a stopped table if "%s" follows',
  async command => {
    const tables = [TestTable.joined(undefined, undefined, '8'), TestTable.joined()];
    for (const { sessionOptions } of tables) sessionOptions.checkSitOut('sessionOptionsStopCash');
    // Seat 1 is not the player's, so this sit-out is no reason to leave.
    tables[1]!.play(act(1, 'SitOut'));
    for (const table of tables) table.sent();
    // The command reaches both checks at both tables. Either one, sitting in or sitting out,
    // replaces the wish to stop and must cancel a departure that is still to come.
    for (const { sessionOptions } of tables) {
      sessionOptions.checkSitIn(command);
      sessionOptions.checkSitOut(command);
    }
    await Promise.resolve();
    expect(tables.map(table => table.sent()).join()).not.toContain('Leave');
  },
);

it.each([
  [
    'offers chips to a player who has lost their stack',
    `<BalanceInfo time="9000" startTime="${NOW}" min="4" max="40" available="99"/>`,
  ],
  [
    'has sat the player out while the connection was down',
    gameState().replace('<Seat id="0">', '<Seat id="0" status="out">'),
  ],
])('leaves a stopped table that %s, and does not buy chips', (_case, told) => {
  // Buying is switched on, so the absence of BuyChips in the result comes from the stop and not
  // from the setting.
  AppSettings.setRecord('autoBuyIn_NO_LIMIT', true);
  const table = TestTable.joined();
  table.sessionOptions.stopThisTable = true;
  table.receive(told);
  expect(table.sent()).toBe('<LeaveTable/>');
});

it.each(['SitOutOnBB', 'SitOutNextHand', ''])(
  'buys chips automatically, but not with the flag "%s"',
  flags => {
    AppSettings.setRecord('autoBuyIn_NO_LIMIT', true);
    // Writes the flags into the player's seats. An empty value is the one case in which chips are
    // bought; a pending sit-out of either kind prevents it.
    const table = TestTable.joined(cashTable(), gameState().replace('<Seats ', `$&flags="${flags}" `));
    table.receive('<BalanceInfo min="4" max="40" available="99" time="9000"/>');
    expect(table.sent().includes('<BuyChips')).toBe(!flags);
  },
);

it('forgets the wish to stop when the player leaves the seat and takes another', () => {
  const table = TestTable.joined();
  table.sessionOptions.stopThisTable = true;
  // The player leaves seat 0 and takes seat 2. If the wish to stop survived this, the sit-out in
  // the new seat would send LeaveTable.
  table.play('<NewPlayer seat="0"/>', '<NewPlayer seat="2" me="true"><PlayerInfo/></NewPlayer>');
  table.sent();
  table.play(act(2, 'SitOut'));
  expect(table.sent()).toBe('');
});

it.each<[string, (table: TestTable) => void, string]>([
  [
    'repeats a wish to stay in',
    table => {
      table.sessionOptions.checkSitOut('sessionOptionsSitOutAll');
      table.play('<GameFlagsChange flags="SitOutNextHand"/>');
      table.sessionOptions.checkSitIn('sessionOptionsSitInAll');
    },
    '<SitIn/>',
  ],
  [
    'repeats a wish to stay in if the answer to an earlier wish came last',
    table => {
      table.sessionOptions.checkSitOut('sessionOptionsSitOutAll');
      table.sessionOptions.checkSitIn('sessionOptionsSitInAll');
      table.play('<GameFlagsChange flags="SitOutNextHand"/>');
    },
    '<SitIn/>',
  ],
  [
    'repeats nothing if the server itself sits the player out',
    table => table.play('<GameFlagsChange flags="SitOutNextHand"/>'),
    '',
  ],
  [
    'repeats a wish to wait for the big blind',
    table => table.requests.actionWaitForBigBlind(true),
    '<WaitForBigBlind value="true"/>',
  ],
])('%s after a lost connection', (_wish, choose, sent) => {
  // The state allows waiting for the big blind, which the last case relies on. The state after the
  // reconnection repeats this.
  const table = TestTable.joined(cashTable(), gameState().replace('me="0"', 'me="0" mayWaitForBB="true"'));
  choose(table);
  table.sent();
  // The new state reports the flags that the table knew last, as if the latest wish had not
  // reached the server. The table repeats a wish that differs from them.
  const flags = table.gameState!.seats.flags!.join();
  table.receive(gameState().replace('me="0"', `me="0" mayWaitForBB="true" flags="${flags}"`));
  expect(table.sent()).toBe(sent);
});

it.each([
  ['lost', 'sessionOptionsSitOutAll', '', '', '<SitOut whenBlind="false"/>'],
  ['lost, for the next blind', 'sessionOptionsStopCash', '', '', '<SitOut whenBlind="true"/>'],
  ['received', 'sessionOptionsStopCash', '', 'SitOutOnBB', ''],
  ['received, and cancelled elsewhere', 'sessionOptionsSitOutAll', 'SitOutNextHand', '', ''],
])(
  'repeats a wish to sit out only if it was lost with the connection: %s',
  (_case, command, told, kept, sent) => {
    // The flags told before the connection is lost decide. Without them the wish counts as lost
    // and is sent again, for the next blind if the player stops cash games.
    const table = TestTable.joined();
    table.sessionOptions.checkSitOut(command);
    if (told) table.play(`<GameFlagsChange flags="${told}"/>`);
    if (told) table.arrive();
    table.sent();
    // Once the server has confirmed the flag, its absence from this state means that the wish was
    // cancelled elsewhere, so it is not repeated.
    table.receive(gameState().replace('<Seats ', `$&flags="${kept}" `));
    expect(table.sent()).toBe(sent);
  },
);
