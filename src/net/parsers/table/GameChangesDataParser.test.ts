/*
 * Checks how changes are matched to parsers and what the parsers return, using short XML strings.
 * The helpers parse a string into a node and pass it through parseChange, so most cases cover the
 * choice of parser and the record together. The tables pin down above all what happens with
 * missing attributes and children.
 */
import { expect, test } from 'vitest';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { GameChangesDataParser as Parser } from './GameChangesDataParser';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;
const change = (xml: string) => Parser.parseChange(node(xml));

// The name joins the outer element and its first child, so PlayerAction with Fold becomes
// PlayerActionFold.
test('a change becomes a node with its record', () => {
  const fold = change('<PlayerAction seat="3"><Fold/></PlayerAction>');
  expect(fold).toMatchObject({
    '#name': 'PlayerActionFold',
    $typed: true,
    $: { seat: 3, action: { name: 'Fold' } },
  });
  // A node that is already parsed must come back as the same object, so passing a change through
  // twice does no harm.
  expect(Parser.parseChange(fold)).toBe(fold);
  // Details without a windfall tournament are parsed here, and the id stays a string.
  expect(change('<TableDetails id="7"/>').$).toMatchObject({ id: '7' });
});

// The cases are an action without a child, an unknown action, a name that every plain object
// inherits, a name without an entry, and details that are left for another parser.
test.each([
  '<PlayerAction seat="3"/>',
  '<PlayerAction><Sneeze/></PlayerAction>',
  '<toString/>',
  '<Unban/>',
  '<TableDetails><WindfallTournament/></TableDetails>',
])('%s stays an element', xml => {
  const element = node(xml);
  // Compares identity, not content: the element must be handed back without a copy.
  expect(Parser.parseChange(element)).toBe(element);
});

// The strict comparison also fails on a key whose value is undefined. The cases therefore prove
// that missing optional fields leave no key at all, as with CloseTable, whose record is empty.
test.each<[xml: string, record: object]>([
  ['<NewHand/>', { number: 0, dealer: 0, startTime: 0 }],
  ['<Dealer/>', { number: -1 }],
  ['<GameFlagsChange/>', { flags: [''] }],
  ['<LastActionChange/>', { seat: 0, lastAction: null }],
  ['<HudChange seat="1"/>', { seat: 1, hudInfo: null }],
  [
    '<DealingTurn><Cards><Card id="4">9c</Card></Cards></DealingTurn>',
    { cards: [{ id: 4, value: '9c' }], name: 'DealingTurn' },
  ],
  [
    '<Showdown><Hands><Hand/></Hands></Showdown>',
    expect.objectContaining({ hands: [{ name: null, points: 0, royalty: 0 }] }),
  ],
  [
    '<DealingCards board="1"><Seat id="2"><Cards><Card id="5">xx</Card></Cards></Seat><Seat id="3"/></DealingCards>',
    {
      board: 1,
      seats: { seat: [{ id: 2, cards: [{ id: 5, value: 'xx' }] }, { id: 3 }] },
      moves: { move: [{ id: 5, name: 'xx' }] },
    },
  ],
  [
    '<PlayerAction><Show combination="PAIR"><Cards><Card id="1">As</Card></Cards></Show></PlayerAction>',
    {
      action: { name: 'Show', combination: 'PAIR', cards: [{ id: 1, value: 'As' }] },
      show: { combination: 'PAIR', lowCombination: '', cards: [{ id: 1, value: 'As' }] },
    },
  ],
  [
    '<PlayerAction><Discard><Cards/></Discard></PlayerAction>',
    { seat: 0, lastAction: { name: 'Discard', cards: [] }, cards: [] },
  ],
  [
    '<PlayerAction seat="1"><UseTimeBank time="9" startTime="5"/></PlayerAction>',
    { seat: 1, time: 9, startTime: 5, lastAction: { name: 'UseTimeBank' } },
  ],
  ['<PlayerAction seat="1"><TimedOut/></PlayerAction>', { seat: 1, sitOut: false }],
  ['<RematchAccepted/>', { seat: -1 }],
  ['<PlayerUnmuted uuid="a"/>', { uuid: 'a', muted: false }],
  ['<PlayerMuted uuid="a"/>', { uuid: 'a', muted: true }],
  ['<WindfallPlayerInfo windfallId="7"/>', { windfallId: '7' }],
  ['<CloseTable/>', {}],
  [
    '<TableConfig><ExpirationHours selected="24">12,24</ExpirationHours></TableConfig>',
    { expirationSelected: 24, expirationValues: [12, 24] },
  ],
  ['<TableConfig/>', { expirationSelected: NaN, expirationValues: [0] }],
  [
    '<ChatMessage sender="a" level="player">hi</ChatMessage>',
    { sender: 'a', network: '', level: 'PLAYER', seat: -1, messageValue: 'hi' },
  ],
])('%s', (xml, record) => expect(change(xml).$).toStrictEqual(record));

test('an offer of chips keeps the elements that the request repeats', () => {
  expect(change('<BalanceInfo/>').$).toStrictEqual({ min: 0, max: 0, available: 0 });
  // Calls the parser directly, because parseChange returns a general node that doesn't carry the
  // record's type.
  const { continueAction } = Parser.getBalanceInfo(
    node('<BalanceInfo><ContinueAction><JoinGame/></ContinueAction></BalanceInfo>'),
  );
  expect(XPath.nodeName(XPath.firstChildNode(continueAction as INode))).toBe('JoinGame');
});
