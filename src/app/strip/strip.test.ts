// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { XPath } from '../../core/xml/XPath';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { Orders } from '../../sessions/table/Orders';
import { message, NOW, TestTable, TOURNAMENT_TABLE, turn, withTables } from '../../sessions/table/testTable';
import { rowType } from './miniCards';
import { MiniState } from './MiniState';
import { MiniTable } from './MiniTable';
import { sessionCounts } from './sessionCounts';
import { SessionOptionsPanelMobile } from './SessionOptionsPanelMobile';
import { contentOffset, wrappedPosition } from './stripPlaces';

type Item = readonly [name: string, record: object];

/** Plays these items. The player sits in seat 1, unless another seat is given. */
function play(items: readonly Item[], mySeat = 1, meRanked = false) {
  // "0" stands for a place that nothing was written to, so a result of "0 0" means an empty row
  // and "xx xx" one that still holds hidden cards.
  const cards = ['0', '0'];
  const row = {
    size: 2,
    // Writes past the second place are dropped, so the joined string keeps two entries whatever
    // index the state writes to.
    swap: (index: number, value: string) => void (index < 2 && (cards[index] = value)),
    sort() {},
  };
  // Holds just the session fields these cases need, hence the cast below. A seat of -1 makes the
  // player a spectator, and `meRanked` is passed through for the rematch cases.
  const session = { status: { mySeat, activeSeats: [1], meRanked }, details: {}, orders: new Orders() };
  const attention = vi.fn();
  const state = new MiniState(session as ConstructorParameters<typeof MiniState>[0], row, attention);
  // Items are applied in order to the same state, so a later one sees what the earlier ones left
  // behind. Each call of `play` starts from a new state.
  for (const [name, record] of items) state.parseChange(XPath.packData(name, record));
  return {
    cards: cards.join(' '),
    owner: state.status.owner,
    calls: attention.mock.calls.length,
  };
}

/**
 * Shared by the rebuy, deal and rematch items. The visible tables further down use another
 * `offer`, which is an XML string.
 */
const offer = { startTime: 1000, time: 5000 };
/**
 * Turns seat numbers into the nested form of the record: rebuy(0, 1) gives seats [{ id: 0 }, { id:
 * 1 }].
 */
const rebuy = (...seats: number[]): Item => [
  'WaitingForRebuy',
  { ...offer, seats: seats.map(id => ({ id })) },
];
const talk: Item = ['DealState', offer];
/**
 * Seat 0 is dealt in without visible cards, and seat 1, the default seat of `play`, gets "ah qd".
 */
const deal: Item = [
  'DealingCards',
  { seats: { seat: [{ id: 0 }, { id: 1, cards: [{ value: 'ah' }, { value: 'qd' }] }] } },
];

describe('a mini table', () => {
  // Losing the cards and never having had any are different results. A fold, a pack or the end of
  // the hand leaves "xx xx", while leaving the seat, being ranked or a following hand without a
  // deal to the player gives "0 0".
  it.each<[string, Item[], string]>([
    ['the deal', [deal], 'ah qd'],
    ["another's fold", [deal, ['PlayerActionFold', { seat: 0 }]], 'ah qd'],
    ['my fold without a seat number', [deal, ['PlayerActionFold', { me: true }]], 'xx xx'],
    ['my pack', [deal, ['PlayerActionPack', { seat: 1 }]], 'xx xx'],
    ['the end of the hand', [deal, ['EndHand', {}]], 'xx xx'],
    ['my leaving', [deal, ['NewPlayer', { seat: 1, preMe: true }]], '0 0'],
    ['a hand without me', [deal, ['EndHand', {}], ['NewHand', {}], ['EndHand', {}]], '0 0'],
    ['the end of my tournament', [deal, ['EndHand', {}], ['TournamentPlayerRanked', { seat: 1 }]], '0 0'],
  ])('shows my cards after %s', (_name, items, cards) => expect(play(items).cards).toBe(cards));

  // An undefined owner means that there is nothing to wait for. The player's own rebuy alone gives
  // none, but as soon as seat 0 is offered one as well, the owner is "rebuy", whether or not the
  // player has declined.
  it.each<[string, Item[], number, string | undefined]>([
    ['my rebuy', [rebuy(1)], 1, undefined],
    ["my and another's rebuy", [rebuy(0, 1)], 1, 'rebuy'],
    ["another's rebuy", [rebuy(0)], 1, 'rebuy'],
    [
      "another's rebuy after I declined mine",
      [['WaitingForRebuy', { ...rebuy(0, 1)[1], declined: true }]],
      1,
      'rebuy',
    ],
    ['a rebuy that a new hand ends', [rebuy(0, 1), ['NewHand', {}]], 1, undefined],
    ['a rematch that I only watch', [['Rematch', offer]], -1, 'rematch'],
    ['a break', [['TournamentInfoChange', { status: 'RUNNING', break: { periodTo: 9000 } }]], 1, 'break'],
    [
      'no break before the last hand is over',
      [['TournamentInfoChange', { status: 'RUNNING', break: { periodTo: 9000, launching: true } }]],
      1,
      undefined,
    ],
    [
      'a deal that was not made',
      [
        ['DealState', offer],
        ['TournamentInfoChange', { status: 'RUNNING' }],
      ],
      1,
      undefined,
    ],
  ])('shows how long to wait after %s', (_name, items, seat, owner) =>
    expect(play(items, seat).owner).toBe(owner),
  );

  // The voting seats must be compared as whole numbers: "0,11" contains the character 1 but not
  // seat 1, so it gives no call, whereas "1,2" does. Without a chosen number of boards it is the
  // chooser who is called.
  it.each<[Item, number]>([
    [['ActiveChange', { seat: 1 }], 1],
    [['ActiveChange', { seat: 0 }], 0],
    [['ChooseMultiBoards', { chooser: 1 }], 1],
    [['ChooseMultiBoards', { chooser: 1, chosenNumberOfBoards: 2, votingSeats: '0,11' }], 0],
    [['ChooseMultiBoards', { chooser: 0, chosenNumberOfBoards: 2, votingSeats: '1,2' }], 1],
  ])('calls me for %j %i times', (item, calls) => expect(play([item]).calls).toBe(calls));

  // Repeating the deal record doesn't call again while the negotiation lasts. A tournament change
  // without a deal in between ends it, so the next record counts as a new negotiation and makes
  // two calls. The boolean is `meRanked`, which silences the rematch.
  it.each<[string, Item[], number, boolean, number]>([
    ['a rematch', [['Rematch', offer]], 1, false, 1],
    ['a rematch that was declined automatically', [['Rematch', offer]], 1, true, 0],
    ['a rematch that I only watch', [['Rematch', offer]], -1, false, 0],
    ['the negotiation of a deal, but not for each proposal', [talk, talk], 1, false, 1],
    [
      'each negotiation of a deal',
      [talk, ['TournamentInfoChange', { status: 'RUNNING' }], talk],
      1,
      false,
      2,
    ],
  ])('calls me for %s', (_name, items, seat, ranked, calls) =>
    expect(play(items, seat, ranked).calls).toBe(calls),
  );

  // The gap doesn't follow from the number of cards alone: seven-card stud takes four places with
  // the Omaha gap, and OFC_PINEAPPLE has no places but still names the hold'em gap.
  it.each([
    ['TEXAS_HOLDEM', true, 3, 'holdemGap'],
    ['OMAHA5CARD_HIGH_LOW', false, 5, 'omaha5Gap'],
    ['STUD7CARD', false, 4, 'omahaGap'],
    ['OFC_PINEAPPLE', false, 0, 'holdemGap'],
  ])('has a row for %s', (game, burns, cards, gap) => expect(rowType(game, burns)).toEqual({ cards, gap }));
});

describe('a visible mini table', () => {
  // Some cases below move time with vi.advanceTimersByTime but install no fake timers, so the
  // set-up of this block has to provide them.
  withTables();
  const scene = useControls();

  it('keeps the cards until the last hand before a break is over', () => {
    TreeLayout.init('com', [XPath.XMLStringToJSON('<layout id="MiniTable"/>')!]);
    const table = TestTable.joined(TOURNAMENT_TABLE);
    const mini = scene.show(new MiniTable());
    mini.network = table;
    // The break has already begun when it is announced, so only the running hand can keep the
    // cards on show.
    const pause = `<Break periodFrom="${NOW}" periodTo="${NOW + 60_000}"/>`;
    // The callback changes the table as it maps, so the three messages build on each other and
    // their order matters.
    const shown = [
      '<NewHand number="2" dealer="0"/><ActiveSeats><Seat id="0"/><Seat id="1"/></ActiveSeats>',
      `<TournamentInfoChange><TournamentInfo status="RUNNING">${pause}</TournamentInfo></TournamentInfoChange>`,
      '<EndHand/>',
    ].map(changes => {
      table.receive(message(changes));
      // The icon is looked at first, so "cards" also proves that the icon is hidden. If neither is
      // visible, the entry is false and the comparison fails.
      return mini.stateIcon.visible ? 'icon' : mini.cards.visible && 'cards';
    });
    expect(shown).toEqual(['cards', 'cards', 'icon']);
  });

  it.each<[string, (table: TestTable) => void]>([
    [
      'the player is out of the tournament',
      table => table.receive(message('<TournamentPlayerRanked seat="0" place="3"/>')),
    ],
    ['the connection has failed', table => table.interrupt('')],
    ['the table is open on another device', table => table.receive('<ConnectionReplaced/>')],
  ])('shows that %s', (_what, happen) => {
    TreeLayout.init('com', [XPath.XMLStringToJSON('<layout id="MiniTable"/>')!]);
    const table = TestTable.joined(TOURNAMENT_TABLE);
    const mini = scene.show(new MiniTable());
    mini.network = table;
    // Read before the event, to prove that the event makes the icon appear and that it wasn't
    // there from the start.
    const before = mini.stateIcon.visible;
    happen(table);
    expect([before, mini.stateIcon.visible, mini.stateIcon.state]).toEqual([false, true, '2']);
  });

  const offer = '<BalanceInfo time="9000" min="1" max="2"/>';
  // The expected pair is what the mini table shows and whether its timer is visible. The 9000 in
  // the offer matches the time the third case lets pass, so the timer must be gone exactly then.
  it.each<[string, (table: TestTable, mini: MiniTable) => void, unknown[]]>([
    ['my turn', table => table.play(turn(0)), ['cards', true]],
    ['a buy-in that outlasts a hand', table => table.receive(offer, message('<EndHand/>')), ['icon', true]],
    [
      'a buy-in whose time is over',
      table => (table.receive(offer), vi.advanceTimersByTime(9000)),
      ['cards', false],
    ],
    [
      'an order that was already sent',
      (table, mini) => {
        // The order must arrive first, because `buyIn` has no value to mark as automatic before
        // it. Setting the flag is a plain assignment, so the case asks for the redraw itself.
        table.receive(offer);
        table.buyIn!.auto = true;
        mini.drawTableState();
      },
      ['cards', false],
    ],
  ])('counts down my time: %s', (_what, happen, expected) => {
    TreeLayout.init('com', [XPath.XMLStringToJSON('<layout id="MiniTable"/>')!]);
    const table = TestTable.joined();
    const mini = scene.show(new MiniTable());
    mini.network = table;
    happen(table, mini);
    expect([mini.stateIcon.visible ? 'icon' : 'cards', mini.timer.visible]).toEqual(expected);
  });
});

describe('the session options', () => {
  withTables();
  const scene = useControls();

  it('show that cash games are stopped while all of them are', () => {
    TreeLayout.init('com', [XPath.XMLStringToJSON('<layout id="SessionOptions"/>')!]);
    const panel = scene.show(Object.assign(new SessionOptionsPanelMobile(), { skin: 'x', style: 'x' }));
    const table = TestTable.joined();
    // The test for "In" is case-sensitive. It matches "sessionOptionsSitInTourn" but not
    // "sessionOptionsStopCash", which therefore goes to the sit-out check.
    const shownAfter = (command: string) => {
      if (command.includes('In')) table.sessionOptions.checkSitIn(command);
      else table.sessionOptions.checkSitOut(command);
      return panel.boxes['sessionStop']!.selected;
    };
    // The entries are evaluated from left to right: cash games are stopped first, and sitting in
    // at tournaments afterwards must not undo that.
    expect([shownAfter('sessionOptionsStopCash'), shownAfter('sessionOptionsSitInTourn')]).toEqual([
      true,
      true,
    ]);
    // Table 8 sits out without stopping cash games, so they are no longer stopped at all tables
    // and the box is cleared.
    TestTable.joined(undefined, undefined, '8').sessionOptions.checkSitOut('sessionOptionsSitOutAll');
    expect(panel.boxes['sessionStop']!.selected).toBe(false);
  });
});

describe('the strip', () => {
  it('centres a short row, and scrolls a long one from end to end', () => {
    // (720 - 150) / 2 = 285.
    expect(contentOffset(720, 150, 1, 0)).toBe(285);
    // The content is 100 longer than the area and five tables have four steps, so position 2 gives
    // -100 * 2 / 4 = -50. Positions outside 0 to 4 are clamped. Adding 0 turns the -0 of the first
    // result into 0, which toEqual would otherwise tell apart.
    expect([-0.5, 2, 4, 4.5].map(position => contentOffset(720, 820, 5, position) + 0)).toEqual([
      0, -50, -100, -100,
    ]);
  });

  it('shows a second frame at the other end', () => {
    // With three tables the positions run from 0 to 2. Past the start, -0.5 + 3 = 2.5, past the
    // end, 2.25 - 3 = -0.75, and in between there is no second frame.
    expect([-0.5, 1, 2.25].map(position => wrappedPosition(3, position))).toEqual([2.5, undefined, -0.75]);
  });

  // Sitting in everywhere (2) counts only if both kinds of table sit out: it is 0 in the first
  // row, where just the tournament does, and 2 in the second. The broken record is dropped, not
  // counted as a third table, so sitting out everywhere (6) gives 2 - 2 = 0.
  it.each([
    [['{"sitOut":false}', '{"sitOut":true,"tournament":true}'], { 0: 0, 1: 1, 2: 0, 6: 1, 7: 1 }],
    [['{"sitOut":true}', '{"sitOut":true,"tournament":true}', '{broken'], { 0: 1, 1: 1, 2: 2, 6: 0, 7: 1 }],
  ])('counts the tables of each session option', (records, counts) =>
    expect(sessionCounts(records)).toEqual(counts),
  );
});
