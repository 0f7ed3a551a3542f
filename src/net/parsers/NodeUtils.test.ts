/*
 * Pins down how elements become collection items, nested objects and joined texts. The cases cover
 * the mix of attributes and text, repeated names, and refilling a collection that already has
 * listeners.
 */
import { expect, test } from 'vitest';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { XPath } from '../../core/xml/XPath';
import { NodeUtils } from './NodeUtils';

const node = (xml: string) => XPath.XMLStringToJSON(xml, true)!;

test('an item has the attributes of its child, or its text if there are none', () => {
  const list = node('<List><A id="1">x</A><B>text</B><A/></List>');
  expect(NodeUtils.nodeToCollection(list)!.source).toEqual([{ id: '1' }, 'text', {}]);
  // `_source` counts as a key, so B becomes an object and its text is no longer the item.
  expect(NodeUtils.nodeToCollection(list, true)!.getItemAt(1)).toEqual({ _source: expect.anything() });
  expect(NodeUtils.nodeToCollection(null)).toBeNull();
});

test('a refilled collection raises one change', () => {
  const list = new ArrayCollection(['old']);
  let changes = 0;
  list.addEvent('change', () => changes++, null);
  expect(NodeUtils.nodeToCollection(node('<L><A>1</A><A>2</A></L>'), false, list)).toBe(list);
  expect(list.source).toEqual(['1', '2']);
  expect(changes).toBe(1);
  // Unlike `nodeToCollection`, this keeps nested elements: the empty B becomes `{}`.
  NodeUtils.listToCollection(XPath.list(node('<L><A a="1"><B/></A></L>'), 'A'), list);
  expect(list.source).toEqual([{ a: '1', B: {} }]);
  expect(changes).toBe(2);
});

test('repeated names become lists', () => {
  const xml = '<R Row="" b="1" x="2"><Row n="1" x="3"/><b/><Row n="2"/><constructor/><Row n="3"/></R>';
  // The empty attribute Row is falsy, so the first Row child replaces it instead of joining it in
  // a list. The inherited `constructor` doesn't count as a known name.
  expect(NodeUtils.nodeToObject(node(xml), ['x'])).toEqual({
    Row: [{ n: '1' }, { n: '2' }, { n: '3' }],
    b: ['1', {}],
    constructor: {},
  });
});

test('texts are followed by the attributes that exist', () => {
  const list = XPath.list(node('<L><A b="2" a="1">t</A><A>u</A></L>'), 'A');
  // The order follows the requested names, not the element; the missing "c" adds no separator.
  expect(NodeUtils.listAttributesToArray(list, ['a', 'c', 'b'], '|')).toEqual(['t|1|2', 'u']);
});
