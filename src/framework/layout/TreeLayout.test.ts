/*
 * Checks the layout engine from expression arithmetic up to complete layouts. Tests of whole
 * layouts build a tree from markup with `layoutOf`, set a size or turn on `isAutoSize`, and
 * compare what the test elements received, with rectangles written as x, y, width and height.
 * Variables, layouts by theme and the mocked resolution are shared between the tests, so a test
 * that changes the scale has to set it back.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { VarService } from '../../display/style/VarService';
import { anyElements, layoutOf, rectsOf, TestElement, TestText } from './testLayout';
import { TreeCalculator } from './TreeCalculator';
import { TreeLayout } from './TreeLayout';

/**
 * Created with `vi.hoisted`, because `vi.mock` is moved above the imports and its factory needs
 * the object by then. Tests may change its fields.
 */
const stage = vi.hoisted(() => ({ constrainScale: 1, hairline: 1, defaultWidth: 720, defaultHeight: 1280 }));
vi.mock('../../display/stage/Resolution', () => ({ Resolution: stage }));

const parse = (xml: string) => XPath.XMLStringToJSON(xml, true) as INode;
const layouts = (xml: string) => XPath.list(parse(`<config>${xml}</config>`), 'layout');

beforeEach(() => {
  QVLog.clearLogs();
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});

describe('expressions', () => {
  it.each([
    ['2+3*4-1', 13],
    ['(2+3)*4/8', 2.5],
    ['1+2@2', 3],
    ['(1@5)+2', 7],
    ['10-3#4', 4],
    ['-5+3', -2],
    ['8-3-2', 3],
    ['2--3', 5],
    ['2*-3', -6],
    ['(-3-2)', -5],
    ['(1+5)-2', 4],
    ['-3', -3],
    ['1/0', Infinity],
  ])('%s is %d', (expression, result) => {
    expect(TreeCalculator.calculate(expression, Number)).toBe(result);
  });

  // "1+x" fails while priorities are compared, "x" alone only when it is evaluated, so the
  // messages differ. `Number('1 2')` is NaN and takes the second way.
  it.each([
    ['', "Arrived empty input = '"],
    ['(1+2))', "Arrived input = '(1+2))' with incorrect brackets (openBrackets != closeBrackets)"],
    [')1+2(', "Arrived input = ')1+2(' with incorrect brackets order"],
    ['1+()', "Arrived input = '1+()' with empty brackets - ()"],
    ['1+x', 'Arrived wrong operator'],
    ['x', 'Arrived wrong operation value'],
    ['1 2', 'Arrived wrong operation value'],
  ])('%s is refused', (expression, message) => {
    expect(() => TreeCalculator.calculate(expression, Number)).toThrow(message);
  });
});

it('reads sizes, variables and expressions as lengths', () => {
  const vars = VarService.instance;
  VarService.writeConfigConstant('com', parse('<const id="gap" value="12" small="1.50%"/>'));
  VarService.writeConfigConstant('com', parse('<const id="twice" value="#calc gap*2"/>'));
  vars.setVar('ScreenTop', '30');
  const elements = anyElements();
  const layout = layoutOf(
    `<l margin="10"><n target="a" width="#calc 100% - 20" height="#calc(100%-20)"/>
      <n target="b" width="#coreWidth" height="#rDefaultHeight"/>
      <n target="c" width="#twice" height="#ScreenTop"/>
      <n target="d" width="#gap.small" height="#calc(missing + 1.50%) @ 2"/></l>`,
    elements,
    'nova',
  );
  layout.setSize(300, 200);
  const sizes = Object.entries(elements).map(([name, { width, height }]) => `${name} ${width} ${height}`);
  // Percentages refer to the full 300x200, not to the area inside the margin: 300-20 = 280 and
  // 200-20 = 180. `twice` is 12*2 = 24. 1.50% of 300 is 4.5, which arrives as 5. In the last
  // height the missing variable counts as 0, so max(0+3, 2) = 3.
  expect(sizes).toEqual(['a 280 180', 'b 300 1280', 'c 24 30', 'd 5 3']);
  expect(QVLog.getLog('com')).toContain("Missing layout var 'nova.missing'");
  expect(QVLog.getLog('com').match(/Missing/g)).toHaveLength(1);
});

it('finds targets by properties, named elements, element groups and display children', () => {
  const part = { name: 'part' };
  const view = {
    ICrossContainer: true,
    getElementByName: (name: string) => (name === 'part' ? part : null),
  };
  const context = { view, elements: { part }, containers: new Map([['group', view]]) };
  const layout = layoutOf('<l/>', context);
  for (const path of ['#part', 'view.@part', '>group.@part']) expect(layout.getTarget(path)).toBe(part);
  for (const path of ['', 'this']) expect(layout.getTarget(path)).toBe(context);
  // "#constructor" makes sure that members inherited by `elements` aren't taken for targets.
  for (const path of ['#gone', '#constructor', 'gone.part', 'view.@gone']) {
    expect(layout.getTarget(path) ?? null).toBeNull();
  }
  // A missing element gives nothing, but looking for a child in an object that is no
  // `ICrossContainer` throws.
  expect(() => layout.getTarget('#part.@x')).toThrow('Context must implements ICrossContainer');
});

it('uses the layouts of the theme, otherwise the common ones', () => {
  TreeLayout.init('com', layouts('<layout id="A"/><layout id="B"/>'));
  TreeLayout.init(
    'nova',
    layouts('<layout id="A"><n id="first"/></layout><layout id="A"><n id="second"/></layout>'),
  );
  expect(QVLog.getLog('com')).toContain("[layout] Duplicate tree layout definition 'A'");
  // The later duplicate replaces the earlier one, in addition to the logged error.
  expect(new TreeLayout('A', {}, 'nova').getLayoutNode('second')).toBeDefined();
  expect(new TreeLayout('B', {}, 'nova').id).toBe('B');
  expect(['A', 'B', 'C'].map(id => TreeLayout.hasIdInSource(id, 'other'))).toEqual([true, true, false]);
  expect(() => new TreeLayout('C', {}, 'nova')).toThrow("No tree layout definition exists at 'C'");
  expect(() => new TreeLayout(undefined, {}, 'nova')).toThrow(
    'No configuration for TreeLayout <s:undefined, t:nova>',
  );
});

it('places elements on the rectangles of the table layout', () => {
  const table =
    parse(`<tablelayout><rect id="PORTRAIT"><rect id="seat_1" x="10.4999995" y="20" width="30" height="40"
    transform="rotate(45 25 40)"/></rect></tablelayout>`);
  TreeLayout.init('com', [], table);
  const context = { seat: new TestElement(), side: 'PORTRAIT' };
  const xml = (id: string, more = '') =>
    `<l><n id="seat" box="tl" target="seat"><data id="${id}" path="@side/seat_+#id" ${more}/></n></l>`;
  const layout = layoutOf(xml('1'), context);
  layout.setSize(500, 500);
  // Plain rounding of 10.4999995 gives 10. The expected 11 shows that a value this close to a half
  // counts as the half.
  expect(context.seat.rect).toBe('11 20 30 40');
  expect(layout.getLayoutNode('seat')!.bounds.rotation).toBe(45);
  stage.constrainScale = 2;
  layout.setSize(600, 500);
  // Rounding comes before scaling: 11*2 = 22, whereas 10.4999995*2 would give 21.
  expect(context.seat.rect).toBe('22 40 60 80');
  stage.constrainScale = 1;
  expect(() => layoutOf(xml('2'), context).setSize(9, 9)).toThrow("at the path 'PORTRAIT.seat_2'");
  // With `required="false"`, a missing rectangle empties the element instead of throwing.
  layoutOf(xml('2', 'required="false"'), context).setSize(9, 9);
  expect(context.seat.rect).toBe('0 0 0 0');
});

describe('a layout that takes the size of its content', () => {
  it('grows and shrinks with it, together with its background', () => {
    const elements = { back: new TestElement(), text: new TestText(80) };
    const layout = layoutOf(
      '<l><n target="back" align="a"/><n target="text" box="as" padding="10"/></l>',
      elements,
    );
    const sizes: string[] = [];
    layout.addEvent('resize', () => sizes.push(`${layout.width}x${layout.height}`));
    layout.isAutoSize = true;
    // The width is 80 plus 10 on each side, the height 10 plus 20. The background adds nothing to
    // the size and is stretched over the result.
    expect(rectsOf(elements)).toEqual({ back: '0 0 100 30', text: '10 10 80 10' });
    elements.text.write(30);
    expect(rectsOf(elements)).toEqual({ back: '0 0 50 30', text: '10 10 30 10' });
    layout.minWidth = 70;
    // The content needs 50 but the minimum is 70, so the text is centred: (70-30)/2 = 20.
    expect(rectsOf(elements)).toEqual({ back: '0 0 70 30', text: '20 10 30 10' });
    expect(sizes).toEqual(['100x30', '50x30', '70x30']);
    layout.isAutoSize = false;
    layout.setSize(90, 40);
    expect(rectsOf(elements)).toEqual({ back: '0 0 90 40', text: '30 15 30 10' });
  });

  it.each(['simple', 'v'])('follows a stretched text in a "%s" container', type => {
    const text = new TestText(50);
    const layout = layoutOf(
      `<l type="${type}" margin="4"><n target="text" box="as" align="h"/><n align="a"/></l>`,
      {
        text,
      },
    );
    layout.isAutoSize = true;
    // The text starts at 50, so it first shrinks and then grows. The margin of 4 adds 8 on each
    // axis: 20+8 = 28, 90+8 = 98 and 10+8 = 18.
    const sizes = [20, 90].map(length => {
      text.write(length);
      return [layout.width, layout.height];
    });
    expect(sizes).toEqual([
      [28, 18],
      [98, 18],
    ]);
  });

  it('limits the texts of a row together', () => {
    const elements = { a: new TestText(80), b: new TestText(80) };
    const layout = layoutOf(
      '<l type="h"><n target="a" box="as"/><n target="b" box="as"/><n align="h"/></l>',
      elements,
    );
    layout.maxWidth = 120;
    layout.isAutoSize = true;
    // The first text takes its 80, which leaves 120-80 = 40 for the second. That one needs two
    // lines of 10, and the first is centred in the height of 20: (20-10)/2 = 5.
    expect(rectsOf(elements)).toEqual({ a: '0 5 80 10', b: '80 0 40 20' });
    expect(layout.width).toBe(120);
  });
});
