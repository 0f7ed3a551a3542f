/*
 * Checks how the parser of table states turns XML into plain records, from whole game states down
 * to bans, hands, statistics, tournaments, rematches and bounties. Each test writes a small
 * element, lets XPath make a node of it and gives that node to one method of the parser. Where
 * toStrictEqual is used, a key that holds undefined does not equal a missing key, so those tests
 * also fix which fields are left out and which get a default. toMatchObject looks only at the
 * fields it names.
 */
import { describe, expect, test, vi } from 'vitest';
import { QVLog } from '../../../core/log/QVLog';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import type { Reading } from '../fields';
import { GameStateDataParser as Parser } from './GameStateDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;

describe('a table state', () => {
  // The content goes between the tags of the root element, so a test writes just the children that
  // matter to it.
  const state = (content: string, attributes = '') =>
    Parser.parseGameState(node(`<GameState ${attributes}>${content}</GameState>`));

  test('only has fields that the server sent', () => {
    // An empty Seats element is enough for a valid state. Board, pots and active have no elements
    // here, so their keys must be missing, while a missing server time is NaN and the number of
    // boards falls back to 1.
    expect(state('<Seats/>')).toStrictEqual({
      serverTime: NaN,
      historyId: '',
      numberOfBoards: 1,
      seats: { seat: [] },
    });
  });

  test("lists seats by position, marks the player's own seat and gives each player a stack", () => {
    // The fixture mixes filled and empty elements on purpose: a player without chips, an Empty
    // between two Seats, a LastAction without content and a Timer whose BuyChips has no maximum.
    const { seats, board, pots, active, synchronousActions } = state(
      `<Seats me="1" flags="WaitForBB|SitOutNextHand"><Seat id="0"><PlayerInfo nickname="a"/></Seat><Empty id="1"/>
       <Seat id="2"><LastAction/><ReservedChips/><Timer><BuyChips min="1"/></Timer></Seat></Seats>
       <Board number="1" cardsBeforeSplit="0"><Card id="3">Ah</Card></Board><Board cardsBeforeSplit="3"/>
       <Pots rake="0" jackpotFee="0.5"><Main id="0" amount="1.5"/><Pot id="1"/></Pots>
       <Active seat="1" useTimeBank="1" absent="true"/>
       <SynchronousActions><ActiveChange seat="2"><Actions><Fold/><Raise min="2" max="9"/></Actions></ActiveChange>
       </SynchronousActions>`,
    );
    // Extra fields are ignored, but the length of the list counts, so the Empty element must give
    // a seat too. It is the second one, which me="1" marks as the player's own. The missing
    // maximum is NaN and not 0.
    expect(seats).toMatchObject({
      me: 1,
      flags: ['WaitForBB', 'SitOutNextHand'],
      seat: [
        { playerInfo: { nickname: 'a', chips: { stackSize: 0 } } },
        { id: 1, me: true },
        { lastAction: null, reservedChips: 0, timer: { buyChips: { min: 1, max: NaN, auto: false } } },
      ],
    });
    // A cardsBeforeSplit of 0 is left out and 3 is kept. The second board has no number, which
    // becomes 0.
    expect(board).toStrictEqual([
      { card: [{ id: 3, value: 'Ah' }], number: 1 },
      { card: [], cardsBeforeSplit: 3, number: 0 },
    ]);
    // Main and Pot end up in the same list, in document order. A rake of 0 leaves no key, unlike
    // the fee of 0.5.
    expect(pots).toStrictEqual({
      pot: [
        { id: 0, amount: 1.5 },
        { id: 1, amount: NaN },
      ],
      jackpotFee: 0.5,
    });
    expect(active).toStrictEqual({ seat: 1, time: NaN, startTime: NaN, useTimeBank: null, absent: true });
    // The name of an action is the name of its element, and its limits arrive as numbers.
    expect(synchronousActions![0]!.actions).toEqual([{ name: 'Fold' }, { name: 'Raise', min: 2, max: 9 }]);
  });

  // The first case has no Seats at all. In the second, the player's position is 2, but the list
  // has one seat, whose position is 0. Both must throw instead of giving a state without a valid
  // own seat.
  test.each(['', '<Seats me="2"><Seat/></Seats>'])('cannot be parsed with the seats %j', content =>
    expect(() => state(content)).toThrow('seat'),
  );
});

// Each case has the element that it parses.
test.each<[what: string, parse: Reading<unknown>, xml: string, record: unknown]>([
  [
    'seats if later lists overwrite earlier ones',
    node => Parser.getMutualActions(node)!.seats,
    '<M><Seats><Seat id="4"/><Seat id="5"/></Seats><Seats><Seat id="6"/></Seats></M>',
    [6, 5],
  ],
  ['a ban without an end', Parser.getBan, '<Ban expirationDate="5"/>', { expirationDate: NaN }],
  [
    'a ban with an end',
    Parser.getBan,
    '<Ban adminMessage=""><Ban expirationDate="5"/></Ban>',
    { expirationDate: 5, adminMessage: '' },
  ],
  ['statistics without rounds', Parser.getSessionStatistics, '<S/>', { rounds: [] }],
  [
    'rows, but not nameless ones',
    Parser.getHands,
    '<Hands><Hand name="top" points="2"/><Hand points="3"/></Hands>',
    [{ name: 'top', cards: null, points: 2 }],
  ],
  ['a combination that is not split', Parser.getCombination, '<C split="false"/>', {}],
  [
    'moves that have their names as text',
    Parser.getSeatMoves,
    '<Moves deadHands="a,b"><Move id="1">xx</Move><Card id="2" name="Ah" place="3"/></Moves>',
    {
      move: [
        { id: 1, name: 'xx' },
        { id: 2, name: 'Ah', place: 3 },
      ],
      deadHands: ['a', 'b'],
    },
  ],
  [
    'statistics by their keys',
    Parser.getHudInfo,
    '<Hud><HudStats type="_3BET_PF" value="12.5"/><HudStats type="toString" value="1"/></Hud>',
    { stats: { '3BETPF': 12.5 } },
  ],
  [
    'a style of play',
    Parser.getHudInfo,
    '<Hud luck="1" aggression="7"/>',
    { gameStyle: { luck: 'LuckNeutral' } },
  ],
  ['null for an empty panel', Parser.getHudInfo, '<Hud sessionStartTime="1"/>', null],
  [
    'winners',
    Parser.getWinners,
    '<Winners parole="true"><Winner seat="1" amount="2.5"><Cards><Card id="1">As</Card></Cards></Winner></Winners>',
    { winners: [{ seat: 1, amount: 2.5, card: [{ id: 1, value: 'As' }] }], insurances: [], parole: true },
  ],
])('reads %s', (_, parse, xml, record) => expect(parse(node(xml))).toStrictEqual(record));

describe('a tournament', () => {
  test('always has a break, and offers with their defaults', () => {
    // The record sits inside a change element, so this also covers the unwrapping. The level
    // number "x" is no number and must end as 0.
    const info = Parser.getTournamentInfo(
      node(`<TournamentInfoChange><TournamentInfo status="RUNNING"><NextLevel number="x"/><Addon/>
        <Rebuy cp-full-cost2x="3"/><RebuyTypes><A type="BALANCE"/><B type="TICKET"/></RebuyTypes>
        <PrizeInfo><Payment place="1" amount="5"/></PrizeInfo></TournamentInfo></TournamentInfoChange>`),
    );
    // There is no Break element, yet the break is there with zeros. An empty Addon gets -1 for its
    // levels, and the payment's place="1" becomes placeFrom.
    expect(info).toMatchObject({
      status: 'RUNNING',
      break: { periodFrom: 0, periodTo: 0, duration: 0, launching: false },
      nextLevel: { number: 0 },
      addon: { levels: -1, costX2: 0 },
      rebuy: { cpFullCostX2: 3 },
      rebuyTypes: ['BALANCE', 'TICKET'],
      prizeInfo: { payment: [{ placeFrom: 1, amount: 5 }] },
    });
    // toMatchObject would not notice a surplus key, so the absence of optional data needs its own
    // check.
    expect(info).not.toHaveProperty('stacks');
  });

  test('has the result of a player, whose names cannot act as templates', () => {
    const unit = '{locale|STR_YES}';
    // Outer and inner element have different wallets, to show which one counts. Only the outer
    // element has the ticket.
    const ranked = Parser.getTournamentPlayerRanked(
      node(`<Rematch walletType="USD"><TournamentPlayerRanked walletType="EUR" nickname="${unit}" placeFrom="2"
        tournamentName="${unit}"/><Ticket tournamentName="Main"/></Rematch>`),
    );
    // The wallet is that of the outer element. Without a tags attribute the list is not empty but
    // holds one empty text.
    expect(ranked).toMatchObject({
      walletType: 'USD',
      tags: [''],
      placeFrom: 2,
      ticketTournament: 'Main',
      tournamentId: null,
    });
    expect(ranked.nickname).not.toMatch(/[{|}]/);
    // The two names are read by different helpers, so equal input must give equal output.
    expect(ranked.tournamentName).toBe(ranked.nickname);
  });

  test('has the offer of a rematch', () => {
    // The mock keeps errors out of the real log and counts them for the check at the end.
    const error = vi.spyOn(QVLog, 'error').mockReturnValue();
    const parameters = '<CpExchangeLimit limitAmount="5"/>';
    // The only seat has an anonym and no nickname, so the first name must come from the anonym and
    // the second has no seat to come from.
    const rematch = (attributes: string) =>
      Parser.getRematch(
        node(`<Rematch time="9"><Parameters ${attributes}>${parameters}</Parameters>
          <Seats><Seat><PlayerInfo anonym="Player 1"/></Seat></Seats></Rematch>`),
      )!;
    const free = rematch('buyIn="FREEROLL" accepted="0|3" rejected=""');
    // Seat 0 must survive in the accepted list, and an empty attribute must give an empty list,
    // not seat 0.
    expect(free).toMatchObject({
      name: null,
      player0nickname: 'Player 1',
      player1nickname: '',
      accepted: [0, 3],
      rejected: [],
      parameters: { buyIn: 'FREEROLL', cpExchangeLimit: { limitAmount: 5, playerExchangeAmount: 0 } },
    });
    // The outer limit is still the XML node, while the one inside the parameters is a parsed
    // record.
    expect(XPath.nodeName(free.cpExchangeLimit as INode)).toBe('CpExchangeLimit');
    expect(rematch('buyIn="5.5"').parameters.buyIn).toBe(5.5);
    expect(error).toHaveBeenCalledTimes(2);
    // The spy sits on the shared QVLog object, so without this later tests would still get the
    // mock.
    error.mockRestore();
  });

  test('has bounties and the waiting list', () => {
    // Both timeouts are 0, but only totalAnimationTimeout keeps its key. Lists without elements
    // are empty, not missing.
    expect(
      Parser.getKnockoutPayouts(
        node(`<K koAnimationTimeout="0" totalAnimationTimeout="0"><BountyJpWin busted="1"><Winner prize="2" seat="3"/>
          </BountyJpWin></K>`),
      ),
    ).toStrictEqual({
      totalAnimationTimeout: 0,
      knockouts: [],
      bountyJpWins: [{ busted: '1', winners: [{ prize: 2, seat: 3 }] }],
      knockoutBountys: [],
      knockoutPayouts: [],
    });
    // The size comes from its attribute and is not counted, so it is 0 beside one waiting player.
    expect(Parser.getWaitingList(node('<W><WaitingPlayer id="1"/></W>'))).toStrictEqual({
      size: 0,
      waitingPlayer: [{ id: 1, playerInfo: null }],
    });
  });
});
