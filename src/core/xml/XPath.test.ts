/*
 * Parses short XML texts into node trees, reads them by path, and follows special characters
 * through screening and back. The reading tests share one tree built from HAND with the order
 * kept, so a test that changes a tree parses its own. The console is silenced and the log emptied
 * before each test, so logged() shows only what that test reported. In the screening tests a value
 * is read as tokens, then back() restores template characters and XML entities, and
 * decodeXMLSymbols turns the entities into characters.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QVLog } from '../log/QVLog';
import type { INode } from './INode';
import { Screening } from './Screening';
import { XPath } from './XPath';

/**
 * The cast hides the null that an invalid or empty text gives, so use this helper only for valid
 * XML.
 */
const parse = (text: string, keepOrder = false, trim = false) =>
  XPath.XMLStringToJSON(text, keepOrder, trim) as INode;
const names = (nodes: INode[]) =>
  nodes.map(node => `${XPath.nodeName(node)}:${XPath.getValue(node)}`).join(' ');
const logged = () => QVLog.getLog('com');

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  QVLog.clearLogs();
});
afterEach(() => vi.restoreAllMocks());

/**
 * Card, Chips, Card shows whether document order survives, and the two Seats elements show whether
 * a path goes on through every matching parent.
 */
const HAND = `<Hand id="7" name="A &amp; B" empty="" hex="0x10" comma="1,5" flag="True" on="true">
  <Card>As</Card><Chips stack="5"/><Card>Kd</Card><Chips/><Chips stack="9">12</Chips>
  <Seats><Seat id="1"/><Seat id="2"/></Seats><Seats><Seat id="3"/></Seats>
</Hand>`;

describe('reading by path', () => {
  const hand = parse(HAND, true);

  it.each([
    ['', 'Hand:'],
    ['Card', 'Card:As Card:Kd'],
    ['/Card', 'Card:As Card:Kd'],
    ['*', 'Card:As Chips: Card:Kd Chips: Chips:12 Seats: Seats:'],
    ['Seats/Seat', 'Seat: Seat: Seat:'],
    ['Seats/*', 'Seat: Seat: Seat:'],
    ['Missing/Seat', ''],
    ['Missing/*', ''],
  ])('%j finds %j', (path, found) => expect(names(XPath.list(hand, path))).toBe(found));

  // A missing attribute leaves null in its place, so the result has one entry for each element
  // reached: three Chips give '5', null, '9'.
  it.each([
    ['@id', ['7']],
    ['@missing', [null]],
    ['Chips/@stack', ['5', null, '9']],
    ['Seats/Seat/@id', ['1', '2', '3']],
    ['*/@stack', [null, '5', null, null, '9', null, null]],
    ['Seats/*/@id', ['1', '2', '3']],
    ['Card/@id', [null, null]],
  ])('%j finds the texts %j', (path, found) => expect(XPath.list(hand, path)).toEqual(found));

  it('groups children by name if the order was not kept', () => {
    expect(names(XPath.list(parse(HAND), '*'))).toBe('Card:As Card:Kd Chips: Chips: Chips:12 Seats: Seats:');
  });

  it('keeps the order of similar children with different names', () => {
    // A child without attributes may be stored as only its text, which doesn't hold its name. This
    // row mixes empty, text and attribute children under two names, so the order must be right for
    // both forms.
    const row = parse('<r><a/><b>1</b><a>1</a><b/><a x="1"/><b>1</b><b x="1"/><a x="1"/></r>', true);
    expect(names(XPath.list(row, '*'))).toBe('a: b:1 a:1 b: a: b:1 b: a:');
    expect(logged()).toBe('');
  });

  it('reads numbers, flags and texts, and uses defaults only if nothing is found', () => {
    // The first Chips and the attribute empty exist without a text, so they give 0 and not the
    // default -1. '1,5' is found but is no number, hence NaN.
    expect(
      ['Chips', 'Nothing', '@hex', '@empty', '@comma', 'Chips/@stack'].map(path =>
        XPath.number(hand, path, -1),
      ),
    ).toEqual([0, -1, 16, 0, NaN, 5]);
    expect(['@on', '@flag', '@missing'].map(path => XPath.boolean(hand, path))).toEqual([true, false, false]);
    expect(XPath.boolean(hand, '@flag', null)).toBe(null);
    expect(XPath.string(hand, '@missing', 'a|b')).toBe('a|b');
    expect(XPath.string(hand, '@missing', null)).toBe(null);
    expect(XPath.color(parse('<a c="#ff0000"/>'), '@c')).toBe(0xff0000);
  });

  it('checks what exists', () => {
    const [one, two] = [parse('<a><b/></a>'), parse('<a><b/><b/></a>')];
    expect([one, two].map(node => XPath.exists(node, '*/@mode'))).toEqual([false, true]);
    expect([XPath.node(hand, '@empty')?.['#name'], XPath.node(hand, '@missing')]).toEqual(['@empty', null]);
    expect(XPath.nodeWithAttribute(hand, 'Seats/Seat', 'id', '2')?.$).toEqual({ id: '2' });
    expect(Object.keys(XPath.startedWithKey(hand, 'C'))).toEqual(['Card', 'Chips']);
  });

  it('returns the nodes of the tree itself, not copies', () => {
    // reverse() changes the list in place, and the second read shows the new order only if list()
    // returned the tree's own list. The shared tree would stay reversed for later tests.
    const tree = parse('<a><b>1</b><b>2</b></a>');
    XPath.list(tree, 'b').reverse();
    expect(names(XPath.list(tree, '*'))).toBe('b:2 b:1');
  });

  it('reads configuration files, which have a root wrapper and may contain single values instead of lists', () => {
    // The root's name exists only as the key config, and item is a single text in place of a list.
    // Both must read like parsed XML.
    const file = { config: { $: { a: '1' }, item: 'x', $$: [{ '#name': 'item', _: 'x' }] } };
    const root = XPath.firstChildNode(file);
    expect([XPath.nodeName(root), XPath.string(root, '@a'), XPath.string(root, 'item')]).toEqual([
      'config',
      '1',
      'x',
    ]);
  });

  it('reads typed nodes', () => {
    const node = XPath.packData('Bet', { amount: 5, deep: { a: 1 } });
    expect([XPath.number(node, '@amount'), XPath.nodeName(node)]).toEqual([5, 'Bet']);
  });

  it('logs invalid sources and paths, and returns nothing', () => {
    const past = XPath.list(hand, 'Seats')[5];
    expect(XPath.string(past, '@id')).toBe('');
    expect(XPath.list(hand, 'a/@b/@c')).toEqual([]);
    expect(XPath.XMLStringToJSON('<a><b></a>')).toBe(null);
    expect(logged()).toMatch(
      /\[ERROR\].*\[XPath\] invalid json passed to XPath: undefined, path:@id\n.*\[WARN\].*Creepy XML path: \/a\/@b\/@c\n.*Invalid XML: .+, xml:<a><b><\/a>/,
    );
    // Cleared so that the last check covers only these calls: null, an empty text and a lone
    // comment log nothing, unlike undefined above.
    QVLog.clearLogs();
    expect([
      XPath.string(null, '@id'),
      XPath.XMLStringToJSON(''),
      XPath.XMLStringToJSON('<!-- a -->'),
    ]).toEqual(['', null, null]);
    expect(logged()).toBe('');
  });
});

describe('parsing', () => {
  // Texts around a child are joined, and trim cuts only the outer ends. Inside CDATA '&amp;' stays
  // as written, while '&lt;' and '&#65;' outside it become '<' and 'A'.
  it.each([
    ['<a> x <b/> y </a>', false, ' x  y '],
    ['<a> x <b/> y </a>', true, 'x  y'],
    ['<a>\n\t<b/>\n</a>', false, undefined],
    ['<a><![CDATA[<b>&amp;]]>&lt;&#65;</a>', false, '<b>&amp;<A'],
    ['\uFEFF<?xml version="1.0" encoding="utf-8"?>\n<a>x</a>', false, 'x'],
  ])('%j with trim %j has the text %j', (text, trim, found) =>
    expect(parse(text, false, trim)._).toBe(found),
  );

  it('accepts any element name', () => {
    // Every object inherits constructor and toString, so children must be looked up among own
    // keys. The key '_' holds the element's text, so a child with that name is left out and 't'
    // stays.
    const tree = parse('<a>t<constructor>1</constructor><_>2</_><toString/></a>', true);
    expect(tree._).toBe('t');
    expect(names(XPath.list(tree, '*'))).toBe('constructor:1 toString:');
    expect(XPath.list(parse('<a/>'), 'constructor')).toEqual([]);
  });
});

describe('screening', () => {
  const back = (text: string) => Screening.convertToRawString(text);

  it('a text is unchanged after it went through a template', () => {
    const text = '| { } $ %DU% &lt; a[sep]';
    const screened = Screening.convertRawString(text);
    expect(screened).not.toMatch(/[|{}$%&;]/);
    expect(back(screened)).toBe(text);
    // Tokens are found in either case, so a template may change the case of its text. The entity
    // comes back in lower case, which the replace() accounts for.
    expect(back(screened.toUpperCase())).toBe(text.toUpperCase().replace('&LT;', '&lt;'));
    expect([back(''), Screening.convertToRawString(null)]).toEqual(['', null]);
  });

  it('reads names literally, and HTML with literal template characters', () => {
    const node = parse('<a n="&lt;b&gt;{x}|$" h="&lt;b&gt;{x}&lt;/b&gt;&lt;br&gt;&lt;!-- c --&gt;"/>');
    const name = XPath.string(node, '@n!##');
    expect(name).not.toMatch(/[|{}$<>&]/);
    expect(Screening.decodeXMLSymbols(back(name))).toBe('<b>{x}|$');
    expect(back(XPath.string(node, '@h!#$'))).toBe('<b>{x}</b>\n');
  });

  it("reads a player's text exactly as typed, and names in one line", () => {
    const node = parse('<a n="a&lt;br&gt;&#10;&lt;!-- c --&gt;[sep]"/>');
    const typed = (mask: string) => Screening.decodeXMLSymbols(back(XPath.string(node, `@n${mask}`)));
    expect([typed('!##'), typed('!#')]).toEqual(['a<br> <!-- c -->[sep]', 'a<br>\n<!-- c -->[sep]']);
  });

  it('keeps the template syntax of configuration texts active', () => {
    // Braces, '|' and '$' stay active here, while the bracket keywords, in any case, and the
    // entity left after parsing '&amp;lt;' become tokens.
    const text = XPath.string(parse('<a>{money|$x} [SEP] [braceL] &amp;lt;</a>'));
    expect(text).toMatch(/^\{money\|\$x\} #\w+ #\w+ #\w+$/);
    expect(text).toContain(Screening.encoded('[sep]'));
    expect(back(text)).toBe('{money|$x} | { &lt;');
    expect(Screening.getScreenedConfigText('[sep]', 'other')).toBe('[sep]');
  });

  it('escapes and decodes the characters of XML', () => {
    const text = `a=b/c&"'\`<>`;
    expect(Screening.encodeXMLSymbols(text)).toBe('a&#x3d;b&#x2f;c&amp;&quot;&apos;&#x60;&lt;&gt;');
    expect(Screening.decodeXMLSymbols(Screening.encodeXMLSymbols(text).toUpperCase())).toBe(
      text.toUpperCase(),
    );
    // '&amp;' is decoded before '&#x2f;' but after '&lt;'. So '&amp;#x2f;' goes on to '/', while
    // '&amp;lt;' stops at '&lt;'.
    expect(Screening.decodeXMLSymbols('&amp;#x2f; &amp;lt;')).toBe('/ &lt;');
  });

  it('decodes an escaped text, and writes it so that it can be read again', () => {
    // The text itself contains entities, so toXMLString must escape their '&' again, or the second
    // parse would return '<' and '/' instead.
    const text = `<&"'/=&lt;&#x2f;`;
    const node = parse(`<a n="${Screening.encodeXMLSymbols(text)}"/>`);
    expect([node, parse(XPath.toXMLString(node))].map(({ $ }) => $!['n'])).toEqual([text, text]);
  });

  it('warns about markup in plain texts and about unknown symbols', () => {
    expect(Screening.convertRawString('a<b')).toBe('a<b');
    expect(Screening.encoded('?')).toBe('?');
    expect(logged()).toMatch(/Something wrong, a<b\n.*Something went wrong with the shielding, \?/);
  });
});
