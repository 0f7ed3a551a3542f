/*
 * Exercises the editing functions on small parsed trees, mostly by comparing a compact listing of
 * the children in order. Since a parent may hold its children both in lists by name and in an
 * ordered list, many checks confirm that an edit reaches both. The log is compared as well,
 * because several refused edits only leave a message there.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { QVLog } from '../log/QVLog';
import type { INode } from './INode';
import { XPath } from './XPath';

const parse = (text: string) => XPath.XMLStringToJSON(text, true) as INode;
/**
 * Shows each child as its name plus id, so a child without an id appears as the bare name.
 */
const ids = (node: INode) =>
  XPath.list(node, '*')
    .map(child => `${XPath.nodeName(child)}${XPath.string(child, '@id')}`)
    .join(' ');

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  // Tests compare the log as a whole, so messages from an earlier test would break them.
  QVLog.clearLogs();
});
afterEach(() => vi.restoreAllMocks());

it('keeps the order of the parent when a child changes', () => {
  const grid = parse('<grid><row><b/><a/><b/><a id="1"/><b/></row></grid>');
  const row = XPath.node(grid, 'row')!;
  const [first, middle, last] = XPath.list(row, 'b') as [INode, INode, INode];
  expect(ids(row)).toBe('b a b a1 b');
  // Reading by name replaces plain children with nodes, so these nodes are now in the tree.
  XPath.setAttribute(last, 5, 'id', grid);
  XPath.setAttribute(middle, true, 'id', grid);
  expect(ids(row)).toBe('b a btrue a1 b5');
  XPath.removeAttribute(last, 'id', grid);
  XPath.deleteAllAttributes(middle, grid);
  expect(ids(row)).toBe('b a b a1 b');
  XPath.renameNode(first, 'c', grid);
  // The row still lists the renamed node under b, so the check reads the node and its ordered
  // entry directly.
  expect([first['#name'], row.$$![0]!['#name']]).toEqual(['c', 'c']);
  expect(QVLog.getLog('com')).toBe('');
});

it('deletes children by name, by attribute or all of them', () => {
  const grid = parse('<grid><column id="1"/><x/><column id="2"/><column>t</column><column id="1"/></grid>');
  XPath.deleteNode(grid, 'column', 'id', '1');
  expect(ids(grid)).toBe('x column2 column');
  XPath.deleteNode(grid, 'column');
  expect([ids(grid), 'column' in grid]).toEqual(['x', false]);
  XPath.deleteNode(grid, 'x');
  // Removing the last child also removes its list and the ordered list, leaving no empty arrays.
  expect(Object.keys(grid)).toEqual(['$INode', '#name']);

  const node = parse('<a id="1" n="2">t<b/><c/></a>');
  XPath.deleteNode(node, '@id');
  XPath.deleteAllChildren(node);
  expect(XPath.toXMLString(node)).toBe('<a n="2">t</a>');
});

it('appends children to a node and to its copy, each once', () => {
  const tree = parse('<t><a><x id="1"/><y/></a><a><x id="2"/></a></t>');
  const [first] = XPath.list(tree, 'a') as [INode];
  // Null and the node itself are logged and skipped; the parsed x keeps its name, while the bare
  // record takes z.
  XPath.appendChild(first, [null, first, parse('<x id="3"/>'), { $: { id: '4' } }], 'z', tree);
  expect(ids(first)).toBe('x1 y x3 z4');
  expect(XPath.list(tree, '*').map(ids)).toEqual(['x1 y x3 z4', 'x2']);
  expect(tree.$$!.map(ids)).toEqual(['x1 y x3 z4', 'x2']);
  expect(QVLog.getLog('com')).toMatch(
    /null or undefined node: .*\n.*Cannot insert node into itself: [^\n]*$/,
  );
});

it('appends to a node whose order was not kept', () => {
  const node = XPath.XMLStringToJSON('<a><x id="1"/><y/><x id="2"/></a>')!;
  XPath.appendChild(node, [parse('<y id="3"/>')]);
  // The missing ordered list is first built from the lists by name, so both x come before y.
  expect(ids(node)).toBe('x1 x2 y y3');
  expect(QVLog.getLog('com')).toBe('');
});

it('refuses attribute names with "@", and logs an error if the tree is the node itself', () => {
  const node = parse('<a/>');
  expect(() => XPath.setAttribute(node, 1, '@id')).toThrow('attr name with @ included');
  XPath.setAttribute(node, 1, 'id', node);
  // With a null node the change throws inside removeAttribute, which catches the error and logs
  // it.
  XPath.removeAttribute(null as unknown as INode, 'id');
  expect(XPath.string(node, '@id')).toBe('1');
  expect(QVLog.getLog('com')).toMatch(
    /parentNode and childNode are the same, \{.*\n.*Warning! removeAttribute error: /,
  );
});

it('writes the text that it has parsed', () => {
  const text = '<m a="&lt;&quot;&amp;\'&#xa;"><A>1 &lt; 2</A><B x="1"/><A/></m>';
  const node = parse(text);
  const written = XPath.toXMLString(node);
  // Writing groups children by name, so the second A moves ahead of B.
  expect(written).toBe(text.replace('<B x="1"/><A/>', '<A/><B x="1"/>'));
  expect(XPath.clone(node)).toEqual(XPath.XMLStringToJSON(written));
  expect(XPath.toXMLString(XPath.packSimple('a', 'x\0\x01y'))).toBe('<a>xy</a>');
});

it('appends one record under several names', () => {
  const [node, record] = [parse('<row/>'), { $: { id: '1' } }];
  // The first pass names the record a, so the second must append a renamed copy, or it would land
  // under a again.
  for (const name of ['a', 'b']) XPath.appendChild(node, [record], name);
  expect(XPath.toXMLString(node).match(/<\w+/g)).toEqual(['<row', '<a', '<b']);
});
