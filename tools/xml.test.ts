/*
 * Feeds the output of `parseConfig` straight to `XPath`, so a change to the tree's shape on either
 * side shows up here.
 */
import { expect, it } from 'vitest';
import { XPath } from '../src/core/xml/XPath';
import { parseConfig } from './xml.mjs';

it('converts configuration XML into trees that the client reads in document order', () => {
  const file = parseConfig(`<?xml version="1.0"?>
    <config theme="com">
      <!-- the order of a and b matters -->
      <a/><b id="1">{x} &amp; <![CDATA[<br>]]></b><a id="2"><c/></a><b/>
      <group><a> one</a><a>
        two
      </a></group>
    </config>`);
  // Grouping by name loses the order between a and b, so `$$` repeats the children in sequence,
  // without their own children. The group holds only a elements and has no `$$`.
  expect(file).toEqual({
    config: {
      $: { theme: 'com' },
      a: ['', { $: { id: '2' }, c: [''] }],
      b: [{ $: { id: '1' }, _: '{x} & <br>' }, ''],
      group: [{ a: [' one', 'two'] }],
      $$: [
        { '#name': 'a' },
        { '#name': 'b', $: { id: '1' }, _: '{x} & <br>' },
        { '#name': 'a', $: { id: '2' } },
        { '#name': 'b' },
        { '#name': 'group' },
      ],
    },
  });
  const children = XPath.getChildren(XPath.firstChildNode(file));
  // A missing id adds nothing to the name, so the second b gives just 'b'.
  expect(children.map(node => XPath.nodeName(node) + XPath.string(node, '@id'))).toEqual([
    'a',
    'b1',
    'a2',
    'b',
    'group',
  ]);
});

it('reports where a text is malformed', () => {
  // `</a>` meets the open `<b>` on the second line, hence the 2.
  expect(() => parseConfig('<a>\n<b></a>', 'skins.xml')).toThrow(/skins\.xml:2:\d+: /);
  expect(() => parseConfig('')).toThrow(/root/);
});
