/*
 * Plays table messages through a TestTable and checks what the poker handler keeps and what the
 * client answers. Messages come in two ways: play takes changes to the table, and receive takes
 * whole messages such as a fresh full state. Expectations then read the kept state, the published
 * data tree, the chosen bets, the clock, or the text that the client has sent. Several tests send
 * a full state in the middle of a hand, because what the player has chosen must survive it. Times
 * are offsets in milliseconds from NOW, and some tests advance the timers by hand.
 */
import { describe, expect, it, onTestFinished, vi } from 'vitest';
import { SimpleCall } from '../../../../core/events/SimpleCall';
import { AppSettings } from '../../../../core/settings/AppSettings';
import { PokerSettings } from '../../../../core/settings/PokerSettings';
import { ClientPermissions } from '../../../../data/ClientPermissions';
import { DataService } from '../../../../data/DataService';
import { ActionsConstants as C } from '../../state/ActionsConstants';
import type { SessionLimits } from '../../state/records';
import { act, cashTable, gameState, hand, NOW, stacks, TestTable, turn, withTables } from '../../testTable';

withTables();

/**
 * Reads the copy that the views get, not the record that handlers change, so a change of chips
 * that is never published fails here.
 */
const chipsAt = (table: TestTable, seat: number): unknown =>
  DataService.getData(`${table.dataRoot}.${seat}.playerInfo.chips`);

describe('chips', () => {
  it('are exact after a hand, in the state and in the data tree', () => {
    const table = TestTable.joined();
    table.play(hand(1));
    // The amounts are compared exactly, so a rounding remainder of binary fractions would fail. No
    // bet is left in the chips, and the money in play is therefore the stack alone.
    expect([stacks(table), chipsAt(table, 0), table.status.myMoneyInPlay]).toEqual([
      [20.81, 19.1],
      { stackSize: 20.81 },
      20.81,
    ]);
  });

  // Only seat 1 is in the hand. On a table with a cap of 15 its stack of 20 gets a cap of min(15,
  // 20) = 15.
  const dealt = '<ActiveSeats><Seat id="1"/></ActiveSeats>';
  // The stack grows from 20 by the insurance amount of 40, not by the win of 100.
  const insured = '<Winners><Winner seat="1" amount="100"/><Insurance seat="1" amount="40"/></Winners>';
  // Stacks start at 20. The call of 10 with 2 dead takes 12 from both the stack and the cap: 20 -
  // 12 = 8 and 15 - 12 = 3. The uncalled 10 returns to both, which gives 20 and 15 again. In the
  // last two rows, a bet of 3 that no pot has collected goes back to the stack, while a pot that
  // received 3 without a known bet takes them from the stack: 20 - 3 = 17.
  it.each([
    [
      'dead money under a cap',
      cashTable(undefined, 'cap="15"'),
      dealt + act(1, 'Call amount="10" dead="2"'),
      { stackSize: 8, bet: 12, cap: 3 },
    ],
    [
      'an uncalled bet',
      cashTable(undefined, 'cap="15"'),
      dealt + act(1, 'Bet amount="10"') + act(1, 'UncalledBet amount="10"'),
      { stackSize: 20, cap: 15 },
    ],
    [
      'a blind bet in Teen Patti',
      cashTable('TEEN_PATTI'),
      act(1, 'Blind amount="2"'),
      { stackSize: 18, bet: 2 },
    ],
    ['an insured win', cashTable(), insured, { stackSize: 60 }],
    [
      'a bet that is still in front of the player at the end',
      cashTable(),
      `${act(1, 'Bet amount="3"')}<EndHand/>`,
      { stackSize: 20 },
    ],
    [
      'a bet that the client has missed',
      cashTable(),
      '<PotsChange><Pot pot="0" change="3" seat="1"/></PotsChange><EndHand/>',
      { stackSize: 17 },
    ],
  ])('follow %s', (_case, details, changes, chips) => {
    const table = TestTable.joined(details);
    table.play(changes);
    expect(chipsAt(table, 1)).toEqual(chips);
  });
});

// The dead 0.1 leaves the stack and lies in front of the player, so the bet is 0.3 and the stack
// 19.7, but only the live 0.2 counts when the player raises.
it('does not count a missed blind towards a raise', () => {
  const table = TestTable.joined();
  table.play('<NewHand number="5"/>', act(0, 'PostBigBlind amount="0.2" dead="0.1"'));
  table.play(turn(0, '<Raise min="0.4" max="9"/>'));
  expect([table.gameBets.myBet, chipsAt(table, 0)]).toEqual([0.2, { stackSize: 19.7, bet: 0.3 }]);
  // A full state has only the sum.
  const state = gameState().replace('stack-size="20"', 'stack-size="19.7" bet="0.3"');
  // The state names hand 5, the hand in play, so the dead part known from the earlier post still
  // applies to the sum of 0.3.
  table.receive(state.replace('<GameState ', '$&hand="5" '));
  expect(table.gameBets.myBet).toBe(0.2);
  table.play(act(0, 'Raise amount="0.4"'));
  // The raise adds 0.4 to the 0.3, and the pot collects the whole 0.7. The dead part must go with
  // it: otherwise the next bet of 1 would count as 0.9.
  table.play(
    '<PotsChange><Pot pot="0" seat="0" change="0.7"/></PotsChange>',
    act(0, 'Bet amount="1"'),
    turn(0),
  );
  expect(table.gameBets.myBet).toBe(1);
});

it('splits the board and deals to each part; the nine of clubs is special only in Seka', () => {
  const table = TestTable.joined();
  const cards = (card: string) => `<Cards><Card id="0">${card}</Card></Cards>`;
  // The board splits after the first card, so both parts start with 9c. A turn without a board
  // number goes to the first part. The parts must be separate lists, or 2c would appear in both.
  table.play(
    `<DealingFlop>${cards('9c')}</DealingFlop><BoardsNumberChanged number="2"/>`,
    `<DealingTurn>${cards('2c')}</DealingTurn><DealingTurn board="1">${cards('3c')}</DealingTurn>`,
  );
  expect(table.gameState?.board?.map(({ card }) => card.map(({ value }) => value).join())).toEqual([
    '9c,2c',
    '9c,3c',
  ]);
  // The same card text gets another value here, because the game type decides how it is read.
  const seka = TestTable.joined(cashTable('SEKA21'));
  seka.play(`<ShowCards>${cards('9c')}</ShowCards>`);
  expect(seka.gameState?.seats.seat[0]?.cards).toEqual([{ id: 0, value: 'seka9c' }]);
});

/**
 * Numbers the cards from the given first id, so a later message can address cards in the middle of
 * a hand: two cards from 1 are the second and the third.
 */
const cardList = (cards: string, first = 0) =>
  `<Cards>${cards
    .split(' ')
    .map((card, at) => `<Card id="${first + at}">${card}</Card>`)
    .join('')}</Cards>`;

it('keeps the details of a hand when the table is drawn again: its name, the card order, drawn and mucked cards', () => {
  const table = TestTable.joined(cashTable('DRAW5CARD'));
  const seats = () => table.gameState!.seats.seat;
  table.play(
    `<DealingCards><Seat id="0">${cardList('2c 3c 4c 5c 9d')}</Seat></DealingCards>`,
    `<PlayerAction seat="0"><ChangeCards>${cardList('3c 4c', 1)}</ChangeCards></PlayerAction>`,
  );
  // The discarded cards are kept with the last action.
  expect(seats()[0]!.lastAction?.cards).toHaveLength(2);
  // The new cards have the ids 1 and 2 and must take the places of 3c and 4c. Appending them would
  // change the order of the hand.
  table.play(
    `<ChangedCards seat="0">${cardList('Kc Ac', 1)}</ChangedCards>`,
    `<PlayerAction seat="1"><Show combination="a pair">${cardList('8c 8d')}</Show></PlayerAction>`,
  );
  expect([
    seats()[0]!
      .cards?.map(({ value }) => value)
      .join(' '),
    seats()[1]!.combination?.[0]?.strength,
  ]).toEqual(['2c Kc Ac 5c 9d', 'a pair']);
  table.play(act(0, 'Muck'));
  expect(seats()[0]!.cards).toBeUndefined();
});

it('forgets the choice of boards at the end of the hand', () => {
  const state = '<MultiBoardsChosen boards="2"/><ChooseMultiBoards/>';
  // The replacement pattern repeats the matched text and adds the status, so seat 0 starts as
  // all-in.
  const table = TestTable.joined(cashTable(), gameState(state).replace('<Seat id="0"', '$& status="all-in"'));
  const kept = () => [
    !!table.gameState?.multiBoardsChosen,
    !!table.gameState?.chooseMultiBoards,
    table.gameState?.seats.seat[0]?.status,
  ];
  // Checked before the hand ends too, since the second expectation would also hold if the state
  // had never been read.
  expect(kept()).toEqual([true, true, 'all-in']);
  table.play('<EndHand/>');
  expect(kept()).toEqual([false, false, undefined]);
});

// A turn of 15000 ms that begins at NOW ends at NOW + 15000. A time bank that starts at NOW +
// 15010 therefore continues it, and the chosen 5 stays. A start at NOW + 17000, or at NOW + 9000
// without the bank, belongs to a new turn, and the raise returns to the minimum of 1. In the same
// turn a choice of 9 is lowered to a new maximum of 4.
it.each([
  ['the same turn', '', NOW, 5, 5],
  ['the same turn with a maximum of 4', '', NOW, 9, 4],
  ['the same turn on the time bank', 'useTimeBank="true" timeBank="30000"', NOW + 15_010, 5, 5],
  ['the next turn', '', NOW + 9000, 5, 1],
  ['the next turn on the time bank', 'useTimeBank="true" timeBank="30000"', NOW + 17_000, 5, 1],
])('a fresh state of %s changes the chosen raise only if necessary', (_case, bank, start, chosen, raise) => {
  const table = TestTable.joined();
  table.play(turn(0, `<Fold/><Raise min="1" max="9"/>`));
  table.gameBets.raise = chosen;
  const max = chosen === 9 ? 4 : 9;
  table.receive(
    gameState(`<Active seat="0" time="15000" startTime="${start}" ${bank}/>
      <Actions><Fold/><Raise min="1" max="${max}"/></Actions>`),
  );
  expect(table.gameBets.raise).toBe(raise);
});

// Both seats get an offer of 7 at once. The answer of seat 1 must remove only that seat, and the
// player's own answer then clears the offer and stops the clock.
it("keeps the player's turn among simultaneous ones, through a fresh state and another player's answer", () => {
  const offer = '<BuyInsurance amount="7"/>';
  const turns = `<SynchronousActions>${turn(0, offer)}${turn(1, offer)}</SynchronousActions>`;
  const table = TestTable.joined(cashTable(), gameState(turns));
  const own = () => [table.actionTimer.running, table.gameBets.buyInsurance, table.status.activeSeats];
  table.play(act(1, 'BuyInsurance'));
  expect(own()).toEqual([true, 7, [0]]);
  table.play(act(0, 'BuyInsurance'));
  expect(own()).toEqual([false, 0, []]);
});

it("keeps the clock of the player's turn running through a fresh state, but stops it if the turn is another player's", () => {
  const state = (seat: number) =>
    gameState(`<SynchronousActions>${turn(seat, '<Check/>')}</SynchronousActions>`);
  const table = TestTable.joined(cashTable(), state(0));
  const told: boolean[] = [];
  // The recorded events show more than the final value: a clock that stops and starts again would
  // also be running at the end, but it would have told its listeners.
  table.actionTimer.addEvent(SimpleCall.CHANGE, () => void told.push(table.actionTimer.running));
  table.receive(state(0));
  expect([table.actionTimer.running, told]).toEqual([true, []]);
  table.receive(state(1));
  expect([table.actionTimer.running, told]).toEqual([false, [false]]);
});

// An empty last column means that the player must decide. CheckFold folds only if there is a
// price. Call with 2 does not accept a price of 4. RaiseAny takes the minimum raise of 8, or calls
// if no raise is offered. The last two rows have no pre-action, and the client still answers the
// blinds.
it.each([
  ['CheckFold', 0, '<Fold/><Check/>', '<Check/>'],
  ['CheckFold', 0, '<Fold/><Call amount="2"/>', '<Fold/>'],
  ['Call', 2, '<Fold/><Call amount="4"/>', ''],
  ['RaiseAny', 0, '<Call amount="4"/><Raise min="8" max="20"/>', '<Raise amount="8"/>'],
  ['RaiseAny', 0, '<Fold/><Call amount="4"/>', '<Call amount="4"/>'],
  ['AllIn', 0, '<Check/><Bet min="1"/>', ''],
  ['', 0, '<PostBigBlind amount="2" dead="1"/><SitOut/>', '<PostBigBlind amount="2" dead="1"/>'],
  ['', 0, '<PostBlind amount="2"/><SkipBlind/>', '<SkipBlind/>'],
])('with the pre-action "%s" %d, %s is answered with "%s"', (action, amount, offered, sent) => {
  AppSettings.setRecord('tableStraddleRestraddleAsk', 'NeverAsk');
  const table = TestTable.joined(cashTable('SEKA21'));
  Object.assign(table.quickAction, { action, amount });
  table.play(turn(0, offered));
  // The clock stops only if an answer was sent, but the pre-action is cleared in both cases, so it
  // cannot act on a later turn.
  expect([table.sent(), table.actionTimer.running, table.quickAction.action]).toEqual([sent, !sent, '']);
});

describe('the automatic buy-in of 20', () => {
  // The columns are the offer, the rest of the loss limit and the amount bought. A rest of -1 or
  // NaN does not restrict the purchase, whereas 0 and -5 prevent it. The wished 20 is brought into
  // the range of the offer, so a maximum of 15 gives 15 and a minimum of 30 gives 30. The
  // available money is compared with the minimum: 15 does not stop a purchase of 20, but 29 is too
  // little for 30.
  it.each([
    ['buys that amount', 'min="4" max="40" available="15"', -1, 20],
    ['buys the maximum', 'min="4" max="15" available="15"', NaN, 15],
    ['buys the minimum', 'min="30" max="40" available="30"', -1, 30],
    ['buys the rest of the loss limit', 'min="4" max="40" available="99"', 12, 12],
    ['buys nothing if the rest of the limit is below the minimum', 'min="30" max="40" available="99"', 25, 0],
    ['buys nothing if the limit is reached', 'min="4" max="40" available="99"', 0, 0],
    ['buys nothing if the limit is exceeded', 'min="4" max="40" available="99"', -5, 0],
    ['buys nothing without enough money', 'min="30" max="40" available="29"', -1, 0],
    [
      'buys nothing if the offer has ended',
      `min="4" max="40" available="99" startTime="${NOW - 9000}"`,
      -1,
      0,
    ],
  ])('%s', (_case, offer, lossAmountLeft, amount) => {
    AppSettings.setRecord('autoBuyIn_NO_LIMIT', true);
    const table = TestTable.joined();
    table.details.limits = { lossAmountLeft } as SessionLimits;
    table.receive(`<BalanceInfo time="9000" ${offer}/>`);
    expect(table.sent()).toBe(amount ? `<BuyChips amount="${amount}" uiReferrer="UNKNOWN"/>` : '');
  });

  it('is included in the state for a later view, while the offer is open', () => {
    AppSettings.setRecord('autoBuyIn_NO_LIMIT', true);
    const timer = '<Timer time="9000" elapsed="1000"><BuyChips min="4" max="40" available="99"/></Timer>';
    const table = TestTable.joined(cashTable(), gameState('', timer));
    // Asks for the state anew each time, as a view that opens later would, so the passing of time
    // shows in the result.
    const shown = () => (table.getGameState()!.$ as unknown as typeof table.gameState)!.seats.seat[0]!.timer;
    expect(shown()).toMatchObject({ elapsed: 1000, buyChips: { auto: true } });
    // With 1000 ms already elapsed, 8000 more reach the full 9000, and the timer disappears from
    // the state.
    vi.advanceTimersByTime(8000);
    expect(shown()).toBeUndefined();
  });
});

it('frees the seats when the player stands up, and offers chips and waiting for the blind when they sit down', () => {
  const table = TestTable.joined();
  const free = () => table.gameState?.seats.seat.map(seat => !!seat.available);
  const buy = () => table.actionsStates.getMenuButton(C.MB_BUY_CHIPS);
  // A change for a seat without player data empties it. Seat 1 stays occupied and is the only one
  // that is not free.
  table.play('<NewPlayer seat="0" available="true"/>');
  expect([table.items[0]?.$?.['preMe'], table.status.mySeat, free(), buy()]).toEqual([
    true,
    -1,
    [true, false, true],
    0,
  ]);
  // The player returns to another seat, so the own seat must change from 0 to 2. Once they sit, no
  // seat is free for them, not even the empty seat 0.
  table.play(
    '<NewPlayer seat="2" me="true"><PlayerInfo nickname="Ann"/></NewPlayer><ChipsRebuy seat="2" amount="5"/>',
  );
  expect([stacks(table), table.status.mySeat, free(), buy()]).toEqual([[20, 5], 2, [false, false, false], 1]);
  expect(table.sent()).toBe('<WaitForBigBlind value="false"/>');
});

it('leaves a fast-fold hand with "check/fold" only if the player cannot check for free', () => {
  const table = TestTable.joined();
  Object.assign(table.details, { boostPoker: true });
  table.quickAction.action = 'CheckFold';
  // The turn belongs to seat 1 while the player sits at seat 0, so this is a fold out of turn. An
  // offered check keeps the player in the hand.
  const sent = ['<FastFold/><Check/>', '<FastFold/><Fold/><Call amount="1"/>'].map(offered => {
    table.play(turn(1, offered));
    return table.sent();
  });
  expect(sent).toEqual(['', '<FastFold/>']);
});

it('waits for the next fast-fold hand, unless the player is out', () => {
  const table = TestTable.joined();
  Object.assign(table.details, { boostPoker: true });
  // Both rounds use one table, so sitting out must also end the waiting that the first round
  // began.
  const waits = ['SitIn', 'SitOut'].map(action => {
    table.play(act(0, action), '<EndHand/>');
    return table.status.waitingForBoostGame;
  });
  expect(waits).toEqual([true, false]);
});

it('keeps its clock when it shows a late fast-fold turn to a player without a seat', () => {
  const table = TestTable.joined();
  Object.assign(table.details, { boostPoker: true });
  table.status.mySeat = -1;
  const handler = {};
  table.addQueueHandler(handler);
  table.play('<Dealer number="0"/>', turn(1));
  vi.advanceTimersByTime(3000);
  table.processQueue();
  // The turn is handled 3000 ms late, and the server time must still include that delay.
  expect([table.status.activeSeat, table.serverTime.time]).toEqual([1, NOW + 3000]);
});

it('waits for the big blind after each break if the player always does', () => {
  AppSettings.setRecord(PokerSettings.TABLE_WAIT_FOR_BB, true);
  const table = TestTable.joined();
  // In each round the player misses the blind, returns and posts it. The second round shows that
  // posting the blind does not end the wish to wait, and the exact text shows that one request is
  // sent per break.
  const wishes = [1, 2].map(() => {
    table.play(act(0, 'SitOut'), '<GameFlagsChange flags="WaitForBB"/>', act(0, 'SitIn'));
    table.play('<GameFlagsChange flags=""/>', act(0, 'PostBigBlind amount="0.2"'));
    return table.sent();
  });
  expect(wishes).toEqual(Array(2).fill('<WaitForBigBlind value="true"/>'));
});

it('moves players up in the waiting list', () => {
  const table = TestTable.joined();
  const join = (id: number) =>
    `<NewWaitingPlayer id="${id}" me="${id === 3}"><PlayerInfo/></NewWaitingPlayer>`;
  // A message without player data removes that entry. When 2 leaves, the player moves from 3 to 2,
  // and the ids follow the new places.
  table.play(...[1, 2, 3].map(join), '<NewWaitingPlayer id="2"/>');
  expect(table.getWaitingList()?.$).toMatchObject({ size: 2, me: 2, waitingPlayer: [{ id: 1 }, { id: 2 }] });
});

it('takes an offered seat if the request to leave the waiting list was lost with the connection', () => {
  const table = TestTable.joined();
  table.requests.actionLeaveWaitingList();
  // The fresh list still contains the player, so the earlier request has had no effect and must
  // not block the next offer.
  table.receive('<Message><WaitingList size="1" me="1"><WaitingPlayer id="1"/></WaitingList></Message>');
  table.sent();
  table.play('<TakeSeat seat="2"/>');
  expect(table.sent()).toContain('<TakeSeat');
});

it('refuses a seat for a player who has just left the waiting list', () => {
  const table = TestTable.joined();
  table.requests.actionLeaveWaitingList();
  // The list change may not have arrived yet, so the request itself must be enough to refuse the
  // offer. Joining again lifts the refusal.
  table.play('<TakeSeat seat="2"/>');
  table.requests.actionJoinWaitingList();
  table.play('<TakeSeat seat="2"/>');
  expect(table.sent().match(/<\w+/g)).toEqual(['<LeaveWaitingList', '<JoinWaitingList', '<TakeSeat']);
});

it('takes an offered seat if there is no view to do it', () => {
  const table = TestTable.joined();
  table.play('<TakeSeat seat="2"/>');
  expect(table.sent()).toBe('<TakeSeat seat="2" password=""/>');
  // From here on a queue handler stands for a view, which decides about the seat itself.
  table.addQueueHandler({});
  table.play('<TakeSeat seat="2"/>');
  expect(table.sent()).toBe('');
});

// An offer can come in the timer of a full state or as a change, and both ways must lead to the
// same result.
it.each<[string, (table: TestTable) => void]>([
  ['state', table => table.receive(gameState('', '<Timer time="9000"><TakeSeat seat="2"/></Timer>'))],
  ['change', table => table.play('<TakeSeat seat="2"/>')],
])('keeps a seat that a %s offers, and asks for the session limits first', (_what, offer) => {
  ClientPermissions.instance.parse({ orvaneFeatures: ['PLAYERLIMIT_LIMITS_ON_POKER_SESSIONS'] });
  // The permissions are one shared instance, so they must be reset even if the test fails.
  onTestFinished(() => ClientPermissions.instance.parse({}));
  const table = TestTable.joined();
  offer(table);
  expect([table.gameState?.heldSeat, table.sent(/^$/)]).toEqual([
    2,
    expect.stringContaining('<GetLimitsOnPokerSessions/>'),
  ]);
  // The seat stays held and is not taken before the limits have arrived.
  expect(table.sent()).not.toContain('TakeSeat');
});
