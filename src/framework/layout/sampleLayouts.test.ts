/*
 * Lays out every mockup layout with long texts and expects each text to stay on the screen. The
 * constants and screen variables are written while the module loads, before a test builds its
 * first layout, and the list of layouts must be ready by then too, because `it.each` makes one
 * test per layout from it.
 */
import { readFileSync } from 'node:fs';
import { expect, it, vi } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { VarService } from '../../display/style/VarService';
import { TestText } from './testLayout';
import { TreeLayout } from './TreeLayout';

vi.mock('../../display/stage/Resolution', () => ({
  Resolution: { constrainScale: 1, hairline: 1, defaultWidth: 720, defaultHeight: 1280 },
}));

const configOf = (file: string) =>
  XPath.XMLStringToJSON(readFileSync(new URL(`../../../${file}.xml`, import.meta.url), 'utf8'), true);
const mockups = configOf('gallery/packs/mockups/com/mockups.layouts');
for (const config of [configOf('resources/configs/com/config'), mockups])
  for (const node of XPath.list(config, 'constants/*')) VarService.writeConfigConstant('com', node);
const layouts = XPath.list(mockups, 'layout');
for (const side of ['Top', 'Bottom', 'Left', 'Right']) VarService.instance.setVar(`Screen${side}`, '40');

it.each(layouts.map(layout => [XPath.string(layout, '@id'), layout] as const))(
  '%s keeps long texts inside, in both orientations of a phone',
  (_id, layout) => {
    for (const [width, height] of [
      [720, 1280],
      [1280, 720],
    ] as const) {
      const found = new Map<string, TestText>();
      // A lookup creates the text and keeps it in `found`, while the outer map itself stays empty.
      // At a width of 700, a length of 1500 wraps into 3 lines, so the text is 90 high.
      const elements = Object.assign(new Map<string, TestText>(), {
        get: (name: string) => found.get(name) ?? found.set(name, new TestText(1500, 30)).get(name),
      });
      new TreeLayout(layout, { elements }).setSize(width, height);
      // The condition is negated as a whole so that a NaN coordinate also counts as a fault.
      const faults = [...found].filter(
        ([, { x, y, width: w, height: h }]) =>
          !(w > 0 && h > 0 && x >= 0 && y >= 0 && x + w <= width && y + h <= height),
      );
      expect(faults.map(([name, { rect }]) => `${name} ${rect}`)).toEqual([]);
    }
  },
);
