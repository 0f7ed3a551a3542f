/*
 * Tests how a finished layout reacts to changes: enablers, resized elements, variables, collection
 * items and destruction. The tests build a layout from XML and a map of elements, give it a size,
 * change something and compare the rectangles written to the elements. Some replace an element's
 * setter, to cause a change in the middle of a pass or to record which elements are written.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { VarService } from '../../display/style/VarService';
import { anyElements, layoutOf, rects, rectsOf, TestElement, TestText } from './testLayout';

// With both factors at 1, the expected numbers are the plain lengths from the XML.
vi.mock('../../display/stage/Resolution', () => ({ Resolution: { constrainScale: 1, hairline: 1 } }));

beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
});

it('lays out a row without a disabled child', () => {
  const elements = { a: new TestElement(), b: new TestElement(), c: new TestElement() };
  const layout = layoutOf(
    `<l type="h" mLeft="10" mRight="10">
      <n target="a" align="a"/><n target="b" enabler="b" align="a"/><n id="last" target="c" align="a"/></l>`,
    elements,
  );
  layout.setSize(300, 40);
  // The margins leave 280 for three children. The last one gets 94 instead of 93, so that the row
  // ends exactly at 290.
  expect(rectsOf(elements)).toEqual({ a: '10 0 93 40', b: '103 0 93 40', c: '196 0 94 40' });
  elements.b.visible = false;
  // A disabled node is not placed, so b keeps its old rectangle while a and c share the 280.
  expect(rectsOf(elements)).toEqual({ a: '10 0 140 40', b: '103 0 93 40', c: '150 0 140 40' });
  layout.getLayoutNode('last')!.enabled = false;
  expect(elements.a.rect).toBe('10 0 280 40');
});

// A name without an element counts as disabled, so 'missing' gives false and '!missing' gives
// true.
it.each([
  ['on&off', false],
  ['on&!off', true],
  ['{off|!on}', false],
  ['off|!missing', true],
  ['missing', false],
  ['missing|on', true],
])('checks if "%s" enables a node', (enabler, isActive) => {
  const off = new TestElement();
  off.visible = false;
  const xml = `<l><n enabler="${enabler.replace('&', '&amp;')}"/></l>`;
  const layout = layoutOf(xml, { on: new TestElement(), off });
  expect(layout.getLayoutNode()!.children[0]!.isActive).toBe(isActive);
});

it('ignores elements while the layout or an ancestor is disabled, and updates them afterwards', () => {
  const elements = { box: new TestElement(), icon: new TestElement(10, 10) };
  const layout = layoutOf(
    '<l><n enabler="box" align="a"><n target="icon" box="o" align="r"/></n></l>',
    elements,
  );
  layout.setSize(100, 100);
  elements.box.visible = false;
  elements.icon.resize(20, 10);
  // The icon keeps the position for its old width, 100 - 10. Enabling the box again moves it to
  // 100 - 20 = 80.
  expect(elements.icon.x).toBe(90);
  elements.box.visible = true;
  expect(elements.icon.x).toBe(80);
  layout.enabled = false;
  elements.icon.resize(30, 10);
  layout.setSize(200, 100);
  expect(elements.icon.x).toBe(80);
  layout.enabled = true;
  // Both changes made while the layout was disabled are applied together: 200 - 30 = 170.
  expect(elements.icon.x).toBe(170);
});

it('stops listening to its elements immediately, even if it could not be built', () => {
  const icon = new TestElement(10, 10);
  const vars = VarService.instance;
  const xml = '<l listenVars="top"><n target="icon" box="o"/></l>';
  let layout = layoutOf('<l/>');
  // Reads the variable when the event arrives, so it destroys the layout that is current at that
  // time.
  const destroy = () => layout.destructor();
  // Added before the layout adds its own listener, so that the layout is destroyed while the
  // resize event is still being delivered.
  icon.addEvent('resize', destroy);
  layout = layoutOf(xml, { icon });
  layout.setSize(50, 50);
  icon.resize(20, 10);
  // The icon was centred at (50 - 10) / 2 = 20. A relayout for the new width would have moved it
  // to 15.
  expect(icon.x).toBe(20);
  icon.removeEvent('resize', destroy);
  vars.addEvent('change', destroy);
  layout = layoutOf(xml, { icon });
  vars.setVar('top', 'new');
  vars.removeEvent('change', destroy);

  // The added node has no children and therefore no container, so its box throws while the layout
  // is being built. The listeners added up to then must be gone as well.
  expect(() => layoutOf(xml.replace('</l>', '<n box="cs"/></l>'), { icon })).toThrow('ContainerSizeBox');
  expect([icon.hasEvents('resize'), vars.hasEvents('change')]).toEqual([false, false]);
});

it('places nothing before the component sets a size', () => {
  const icon = new TestElement(10, 10);
  const layout = layoutOf('<l box="cs"><n target="icon" box="o" pLeft="5"/></l>', { icon });
  icon.resize(20, 10);
  expect(icon.rect).toBe('0 0 20 10');
  layout.setSize(0, 0);
  // Even a size of 0 by 0 starts the layout. The content then decides the width: 5 padding + 20
  // icon = 25.
  expect([icon.rect, layout.width]).toEqual(['5 0 20 10', 25]);
});

it('updates when a variable changes that a node listens to', () => {
  const vars = VarService.instance;
  vars.setVar('top', '10');
  vars.setVar('config.nova.side', '5');
  const elements = anyElements();
  // '#~side' resolves to the variable under 'config.nova', and '#-side' to its negative. The two
  // side margins cancel out, so the width stays 100 while x follows the variable.
  const layout = layoutOf(
    `<l><n listenVars="top|side" align="a" mTop="#top" mLeft="#~side" mRight="#-side"><n target="a" align="a"/></n></l>`,
    elements,
    'nova',
  );
  layout.setSize(100, 100);
  expect(rectsOf(elements)).toEqual({ a: '5 10 100 90' });
  vars.setVar('top', '20');
  vars.setVar('config.nova.side', '7');
  expect(rectsOf(elements)).toEqual({ a: '7 20 100 80' });
});

it('names nodes after their first target or enabler', () => {
  const named = (name: string) => Object.assign(new TestElement(), { name });
  const layout = layoutOf('<l><n target="gone|a|b"/><n enabler="b"/><n id="own" target="a"/></l>', {
    a: named('first'),
    b: named('second'),
  });
  const ids = layout.getLayoutNode()!.children.map(node => node.id);
  // The five digits are masked so that the test doesn't depend on them. The missing target 'gone'
  // is skipped, and an explicit id takes precedence over a name.
  expect(ids.map(id => id.replace(/\d{5}/, '#'))).toEqual(['LAYOUT-I#-t:first', 'LAYOUT-I#-e:second', 'own']);
  expect(layout.getLayoutNode('own')!.bounds).toMatchObject({ x: 0, width: 0 });
});

it('positions are right if an element changes during the layout', () => {
  const [text, list, foot] = [new TestText(50), new TestElement(), new TestElement()];
  Object.assign(list, {
    IFastResize: true,
    // BaseBox calls this for a target with IFastResize, so the text grows while the layout is
    // still writing sizes.
    setSize(width: number, height: number) {
      Object.assign(list, { width, height });
      text.write(150);
    },
  });
  layoutOf(
    `<l type="v"><n target="text" box="as" align="h"/>
      <n type="v" align="a"><n target="list" align="a"/><n target="foot" align="h" height="10"/></n></l>`,
    { text, list, foot },
  ).setSize(50, 100);
  // The text now wraps to three lines of 10. That leaves 70, of which the foot takes 10 and the
  // list 60.
  expect(rectsOf({ text, list, foot })).toEqual({
    text: '0 0 50 30',
    list: '0 30 50 60',
    foot: '0 90 50 10',
  });
});

it('stops if the sizes keep changing', () => {
  const [text, list] = [new TestText(50), new TestElement()];
  Object.assign(list, {
    IFastResize: true,
    // A short text leaves 90 for the list, which writes the long text. That leaves 70, which
    // brings the short text back, and so on without end.
    setSize: (_width: number, height: number) => text.write(height > 70 ? 150 : 50),
  });
  const layout = layoutOf(
    `<l type="v"><n target="text" box="as" align="h"/><n target="list" align="a"/></l>`,
    { text, list },
  );
  expect(() => layout.setSize(50, 100)).toThrow('never settle');
});

it('updates only the branch with the change', () => {
  const elements = anyElements({ icon: new TestElement(10, 10) });
  const row = (name: string, child = '') =>
    `<n type="h" align="a">${child}<n target="${name}1" align="a"/><n target="${name}2" align="a"/></n>`;
  layoutOf(
    `<l type="v">${row('a')}${row('b', '<n target="icon" box="o"/>')}${row('c')}</l>`,
    elements,
  ).setSize(90, 90);
  const written = new Set<string>();
  for (const [name, element] of Object.entries(elements)) {
    // Replaced after the first layout, so the set holds just the elements that the icon's resize
    // moves.
    element.setPosition = () => void written.add(name);
    Object.defineProperty(element, 'IFastPosition', { value: true });
  }
  elements['icon']!.resize(20, 10);
  // The wider icon changes the room for b1 and b2. The rows a and c keep their rectangles and must
  // not be written.
  expect([...written].toSorted()).toEqual(['b1', 'b2', 'icon']);
});

class TestCollection extends EventCaller {
  constructor(public items: (TestElement | undefined)[]) {
    super();
  }

  change(items: TestElement[]): void {
    // The items are replaced before the event, so that listeners read the new list.
    this.items = items;
    this.callEvent('change');
  }
}
// @ts-expect-error The test items have only the methods that the layout uses.
Interfaces.mark(TestCollection, 'ICollection');

const collection = (items: (TestElement | undefined)[]) => new TestCollection(items);
const placed = (items: (TestElement | undefined)[]) => items.map(item => item && `${item.x} ${item.y}`);

it('places the items of a collection one after the other, and follows their changes', () => {
  const items = [40, 60, 30].map(length => Object.assign(new TestText(length), { isAutoSize: true }));
  // The empty first entry must take up neither room nor a gap.
  const list = collection([undefined, ...items]);
  const elements = { list, after: new TestElement() };
  layoutOf(
    `<l type="h" margin="5"><n id="list" target="list" type="hc" mGap="5" align="b" height="20"/>
      <n target="after" align="h"/></l>`,
    elements,
  ).setSize(300, 50);
  // Each item starts one gap after the previous one: 5 + 40 + 5 = 50, then 50 + 60 + 5 = 115.
  expect(placed(items)).toEqual(['5 35', '50 35', '115 35']);
  expect(elements.after.rect).toBe('150 25 145 0');
  items[0]!.write(50);
  expect([placed(items), elements.after.x]).toEqual([['5 35', '60 35', '125 35'], 160]);
  list.change(items.slice(0, 1));
  // One item of 50 is left, so the next element starts at 5 + 50 + 5 = 60.
  expect(elements.after.x).toBe(60);
  expect(items[1]!.hasEvents('resize')).toBe(false);
});

it('places the items of a collection in a grid if they do not size themselves', () => {
  const twelve = Array.from({ length: 12 }, () => new TestElement(50, 50));
  const layout = (attributes: string) =>
    rects(`<l><n target="list" align="tl" pTop="3" mGap="10" ${attributes}/></l>`, 500, 500, {
      list: collection(twelve),
    } as never);
  layout('type="hc" maxWidth="200"');
  // Three items need 170 and a fourth would need 230, so the fourth starts a new row at 3 + 50 +
  // 10 = 63.
  expect(placed(twelve).slice(2, 5)).toEqual(['120 3', '0 63', '60 63']);
  layout('type="vc" maxHeight="200"');
  // The same limit on the height fills columns first, so the fourth item starts the second column
  // at x = 60.
  expect(placed(twelve).slice(2, 5)).toEqual(['0 123', '60 3', '60 63']);
  layout('type="hc" maxWidth="20"');
  // The limit is narrower than one item and has no effect here: all twelve stand in one row, the
  // last at 11 * 60.
  expect(placed(twelve).at(-1)).toBe('660 3');
});
