// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { XPath } from '../../core/xml/XPath';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../builder/ObjectBuilder';
import { useTestStage } from '../components/testStage';
import { TreeLayout } from '../layout/TreeLayout';
import { ComplexInfo } from './ComplexInfo';

/** Uses a part of the width, like a scroller with a scroll bar. */
class Scroller extends InteractiveContainer {
  /**
   * Width that the bar takes on desktop. It is static because the panel creates the scroller
   * itself, so a test has to set it beforehand.
   */
  static bar = 0;
  content: InteractiveContainer | undefined;
  skin = '';
  bgSkin = '';
  style = '';

  /**
   * On desktop this makes the content narrower than the panel asked for, which leads the panel to
   * lay out its elements a second time.
   */
  override drawSize(): void {
    this.addChild(this.content!);
    if (!AppInfo.mobile) this.content!.width = this.width - Scroller.bar;
  }
}

/**
 * Element with the fields of all the interfaces it is marked with, so that one class covers
 * formats, actions, labels and resizing.
 */
class Row extends InteractiveContainer {
  format = '';
  action = '';
  labelFormat = '';
  labelParams: readonly unknown[] | null = null;
  /**
   * Has the name of an item rule. It must keep this value, which shows that the attribute params
   * is not copied to the element.
   */
  params = 'own';
  isAutoSize = false;
  minWidth = 0;
  minHeight = 0;
  maxWidth = 0;
  maxHeight = 0;

  invalidateComplexLabel(): void {}
}
Interfaces.mark(Row, 'IFormated', 'IActionElement', 'IComplexLabel', 'IAutoSize');

beforeAll(() => {
  // The panel creates its scroller and rows by these names, so they must be registered before the
  // first panel exists.
  ObjectBuilder.initComponents(
    { Row, Scroller, ScrollerMobile: class ScrollerMobile extends Scroller {} },
    null,
  );
  // Two rows below each other, the upper with the given height and the lower with 10. The enabler
  // ties the upper row to its element, so hiding that element frees its height.
  const layout = (id: string, height: number) =>
    `<layout id="${id}" type="v" box="cs" align="h"><n target="#top" enabler="#top" align="h" height="${height}"/>
      <n target="#bottom" align="h" height="10"/></layout>`;
  const root = XPath.XMLStringToJSON(
    `<config>${layout('small', 50)}${layout('tall', 200)}
      <layout id="turned" type="v" box="cs" align="h"><n target="#top" align="h" height="50" enabler="this">
        <data orientation="Landscape"/></n><n target="#bottom" align="h" height="10"/></layout></config>`,
    true,
  );
  TreeLayout.init('com', XPath.list(root, 'layout'));
});

let stage: ReturnType<typeof useTestStage>;
// The platform flag and the bar are shared by all tests, so each test starts again from mobile
// without a bar.
beforeEach(() => {
  stage = useTestStage();
  AppInfo.mobile = true;
  Scroller.bar = 0;
});

const config = (names: string) =>
  XPath.XMLStringToJSON(
    `<panel><config><items>${names
      .split(' ')
      .map(
        name =>
          `<item name="${name}" new="Row" subFormat="text.big" params="pot" complexLabelFormat="%0" action="go"/>`,
      )
      .join('')}</items></config></panel>`,
    true,
  );

/**
 * Sets everything before the panel joins the stage, with the values in "more" replacing the
 * defaults. The pass then draws the first layout.
 */
function panelOf(more: Partial<ComplexInfo> = {}) {
  const panel = Object.assign(new ComplexInfo(), {
    config: config('top bottom'),
    format: 'info',
    layoutId: 'small',
  });
  Object.assign(panel, more);
  panel.setSize(300, 100);
  stage.addElement(panel);
  stage.pass();
  // Reads the map on each call, because a new configuration replaces the elements.
  const row = (name: string) => panel.elements.get(name) as Row;
  // Each text is "y width height" of one row.
  const rects = () =>
    ['top', 'bottom'].map(name => [row(name).y, row(name).width, row(name).height].join(' '));
  return { panel, row, rects };
}

test('a panel creates its elements, lays them out, sets their formats and fills them', () => {
  const { panel, row, rects } = panelOf();
  // The layout "small" gives the upper row 50, so the lower one starts at 50. Both take the full
  // width of 300.
  expect(rects()).toEqual(['0 300 50', '50 300 10']);
  expect([row('top').format, row('top').action, row('top').params]).toEqual(['info.text.big', 'go', 'own']);
  panel.format = 'lobby';
  // Only the first part of the format changes. The element's own "text.big" stays.
  expect(row('top').format).toBe('lobby.text.big');
  panel.setSource('pot', 48.5);
  stage.pass();
  expect(row('top').labelParams).toEqual([48.5]);
  panel.layoutId = 'tall';
  // A new style brings its own layout. The heights expected below show that "tall" is still in use
  // after it.
  panel.style = 'plain';
  panel.setSize(320, 100);
  stage.pass();
  expect(rects()).toEqual(['0 320 200', '200 320 10']);

  const before = row('top');
  panel.config = config('bottom');
  expect([before.destroyed, [...panel.elements.keys()]]).toEqual([true, ['bottom']]);
});

test('an auto-sizing panel grows and shrinks with its content, within its limits', () => {
  const { panel, row } = panelOf({ isAutoSize: true, minWidth: 300, minHeight: 100 });
  const sizes: string[] = [];
  // Added after the first pass, so the initial size is not in the list.
  panel.addEvent('resize', () => sizes.push(`${panel.width} ${panel.height}`));
  panel.layoutId = 'tall';
  stage.pass();
  // With the old minimum of 100, the panel could not shrink to the 10 of the lower row.
  panel.minHeight = 0;
  row('top').visible = false;
  stage.pass();
  row('top').visible = true;
  stage.pass();
  panel.maxHeight = 150;
  stage.pass();
  // 200 + 10 is 210. Hiding the upper row leaves 10, showing it gives 210 again, and the maximum
  // then cuts that to 150.
  expect(sizes).toEqual(['300 210', '300 10', '300 210', '300 150']);
});

test('a scroll bar reduces the width of the elements', () => {
  AppInfo.mobile = false;
  Scroller.bar = 20;
  const { panel, rects } = panelOf();
  // The bar takes 20 of 300, so the rows get 280. After the resize they get 400 - 20 = 380, so the
  // narrower width is not kept from before.
  expect(rects()).toEqual(['0 280 50', '50 280 10']);
  panel.setSize(400, 100);
  stage.pass();
  expect(rects()).toEqual(['0 380 50', '50 380 10']);
});

test('a panel passes on the actions of its elements with their path, except while it scrolls', () => {
  const { panel, row } = panelOf();
  const listener = vi.fn();
  panel.addEvent('action', (_type, _target, data) => listener(data));
  panel.startScrolling();
  row('top').callEvent('action', ActionSupport.createAction('go'));
  // The action is dropped, not delayed: after scrolling stops, the listener has just the one call
  // from the second action.
  expect(listener).not.toHaveBeenCalled();
  panel.stopScrolling();
  row('top').callEvent('action', ActionSupport.createAction('go'));
  expect(listener.mock.calls).toEqual([
    [expect.objectContaining({ action: 'go', subTargets: [row('top')] })],
  ]);
});

test('nodes can be limited to one orientation, and texts keep a minimum scale', () => {
  const orientation = vi.spyOn(Resolution, 'orientation', 'get');
  orientation.mockReturnValue('Portrait');
  const { panel, rects } = panelOf({ layoutId: 'turned' });
  // In portrait the upper node is inactive, so the lower row moves up to 0.
  expect(rects()[1]).toBe('0 300 10');
  orientation.mockReturnValue('Landscape');
  // Makes the layout ask the panel again whether its nodes are active. The new position is there
  // without another pass.
  panel.callEvent('enabler', true);
  expect(rects()[1]).toBe('50 300 10');
  vi.spyOn(Resolution, 'constrainScale', 'get').mockReturnValue(0.8);
  expect(panel.getScale()).toBe(0.8);
  panel.minScale = 1;
  // The larger of 0.8 and 1 is used.
  expect(panel.getScale()).toBe(1);
});
