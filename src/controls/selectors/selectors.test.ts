// @vitest-environment happy-dom
import { describe, expect, test } from 'vitest';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { XPath } from '../../core/xml/XPath';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { GCVisibleOnSelectTab } from '../../framework/groups/GCVisibleOnSelectTab';
import { CheckBox } from '../buttons/CheckBox';
import { TButton } from '../buttons/TButton';
import { tap, trace, useControls } from '../testControls';
import { ButtonsBar } from './ButtonsBar';
import { ContentSwitcher } from './ContentSwitcher';
import { ListButtonsPanel } from './ListButtonsPanel';
import { ListSwitcher } from './ListSwitcher';
import { MultiSelectionButtonsBar } from './MultiSelectionButtonsBar';
import { RadioGroup } from './RadioGroup';
import { SimpleSwitcher } from './SimpleSwitcher';

const kit = useControls(`
  <control class="ButtonsBar" style="fixed"><size width="100"/><padding gap="10"/></control>
  <control class="ButtonsBar" style="column" direction="vertical"/>
  <control class="ButtonsBar" style="fitted" autosizeButtons="true"/>
  <control class="ButtonsBar" style="sliding" animated="true"/>
  <control class="TButton"/>
  <control class="RadioGroup" style="none" initialNoneSelect="true"/>`);

/**
 * All labels are equal, so cells sized by their text come out equally wide. The actions differ, so
 * a test can tell which item was tapped and which page belongs to it.
 */
const items = (count: number) =>
  new ArrayCollection(Array.from({ length: count }, (_, index) => ({ label: 'Four', action: `a${index}` })));
const cells = (bar: InteractiveContainer) => bar.children.filter(child => child instanceof TButton);
const BAR = { skin: 'b', width: 300, height: 60 };

describe('a bar', () => {
  // Without a style, 100 is split into 33, 33 and 34, so the last cell takes the rounding
  // remainder. "fixed" needs 4 * 100 + 3 * 10 = 430 of 500, and half of the remaining 70 puts the
  // first cell at 35. "column" stacks its cells, so both start at 0 with the full width.
  test.each([
    ['', 100, 3, '0+33 33+33 66+34'],
    ['fixed', 500, 4, '35+100 145+100 255+100 365+100'],
    ['column', 100, 2, '0+100 0+100'],
    ['fitted', 100, 3, '0+33 33+33 66+33'],
  ])('of the style "%s", %i wide, places %i cells', (style, width, count, places) => {
    const bar = kit.show(new ButtonsBar(), { ...BAR, style, width, dataProvider: items(count) });
    expect(cells(bar).map(cell => `${cell.x}+${cell.width}`)).toEqual(places.split(' '));
  });

  test('raises events only for touches on other cells, and slides its marker there', () => {
    const bar = kit.show(new ButtonsBar(), {
      ...BAR,
      style: 'sliding',
      selectable: true,
      action: 'bar',
      dataProvider: items(3),
    });
    const events = trace(bar, 'select', 'action');
    // Selecting by code raises nothing, and neither does the tap on the already selected cell 1 or
    // the second tap on cell 2. The two logged events come from the first tap on cell 2.
    bar.selectedIndex = 1;
    for (const index of [1, 2, 2]) tap(cells(bar)[index]!);
    kit.wait(210);
    expect([events, bar.children[0]!.x]).toEqual([['select', 'action:bar|a2'], 200]);
    // Hiding the selected cell moves the selection to index 0, and the two remaining cells share
    // the 300, 150 each. The marker must be there at once, without another wait.
    cells(bar)[2]!.visible = false;
    expect([bar.selectedIndex, bar.children[0]!.x, bar.children[0]!.width]).toEqual([0, 0, 150]);
  });

  test('reads items from XML, and has its own skins for the first and last cell', () => {
    const data = XPath.XMLStringToJSON('<data><a/><a enabled="false"/><a specialSkin="missing"/></data>');
    const bar = kit.show(new ButtonsBar(), { ...BAR, style: 'column', data });
    const looks = cells(bar).map(({ skin, style, enabled }) => `${skin} ${style} ${enabled}`);
    // The ends get "Left" and "Right" even in a vertical bar, and the special skin "missing" does
    // not replace "bRight".
    expect(looks).toEqual(['bLeft column true', 'b column false', 'bRight column true']);
  });

  test('shows the page of its tab through the group controller, even if that tab is hidden', () => {
    const bar = Object.assign(new ButtonsBar(), BAR, {
      style: 'sliding',
      selectable: true,
      dataProvider: items(3),
    });
    const pages = [0, 1, 2].map(() => new InteractiveContainer());
    const controller = new GCVisibleOnSelectTab();
    controller.setElement(bar, ['main']);
    pages.forEach((page, index) => controller.setElement(page, [`a${index}`]));
    tap(cells(kit.show(bar))[2]!);
    expect(pages.map(page => page.visible)).toEqual([false, false, true]);
    // Cell 0 is hidden while 2 is still selected. Hiding 2 then leaves cell 1 as the one visible
    // choice, so its page appears.
    for (const index of [0, 2]) cells(bar)[index]!.visible = false;
    expect(pages.map(page => page.visible)).toEqual([false, true, false]);
  });

  test('updates its size with its list if it is auto-sized', () => {
    const list = items(2);
    const bar = kit.show(new ButtonsBar(), { ...BAR, isAutoSize: true, dataProvider: list });
    const events = trace(bar, 'resize');
    list.refresh();
    list.removeItemAt(0);
    expect([bar.width, cells(bar).length, events]).toEqual([40, 1, ['resize']]);
  });
});

describe('a bar with multiple selection', () => {
  const show = (properties: Partial<MultiSelectionButtonsBar>) =>
    kit.show(new MultiSelectionButtonsBar(), { ...BAR, dataProvider: items(5), ...properties });

  // A minimum is filled from the start. With 2, cells 0 and 1 are selected, the touch on 4 adds
  // it, the touch on 0 removes it, and the touch on 1 is refused without an event: 1 and 4 remain
  // after 2 changes. At a maximum of 2, the touch on 1 replaces 3 and keeps 0.
  test.each([
    [{ maxSelected: 2 }, [0, 3, 1], [0, 1], 3],
    [{ maxSelected: 1 }, [0, 3], [3], 2],
    [{ minSelected: 1 }, [0], [0], 0],
    [{ minSelected: 2 }, [4, 0, 1], [1, 4], 2],
  ])('with %o, touches on %o select %o', (limits, touches, selected, changes) => {
    const bar = show(limits);
    const events = trace(bar, 'select');
    for (const index of touches) tap(cells(bar)[index]!);
    expect([bar.selectedIndices, events.length]).toEqual([selected, changes]);
    expect(cells(bar).flatMap((cell, index) => (cell.selected ? [index] : []))).toEqual(selected);
  });

  test('restores its default, highlights connectors between neighbours, and deselects the lowest indices first', () => {
    const bar = show({ selectByDefault: '4|x|1|2' });
    bar.resetToDefault();
    kit.stage.pass();
    // The entry "x" is skipped, so 1, 2 and 4 are selected. The children after the five cells are
    // the four connectors. Only the one between 1 and 2 has both neighbours selected, so its name
    // alone ends in 0.
    expect(bar.children.slice(5).map(jumper => jumper.children[0]!.name.at(-1))).toEqual([
      '1',
      '0',
      '1',
      '1',
    ]);
    bar.maxSelected = 1;
    expect(bar.selectedIndices).toEqual([4]);
  });
});

describe('switchers', () => {
  const buttons = (count: number) => Array.from({ length: count }, () => kit.show(new TButton(), BAR));

  test('a multiple selection needs no list at the start, and keeps its minimum', () => {
    const all = buttons(3);
    const switcher = Object.assign(new SimpleSwitcher(all), { multiSelect: true, minSelected: 1 });
    const events = trace(switcher, 'select');
    // Each of these three taps raises "select", whereas the bar above is silent when it refuses a
    // touch. The last tap cannot deselect button 2, because one must stay selected.
    for (const index of [2, 0, 2]) tap(all[index]!);
    expect([switcher.selectedIndices, all[2]!.selected, events.length]).toEqual([[2], true, 3]);
  });

  test('contents are only connected with buttons that can be selected', () => {
    const [first, third, one, three] = buttons(4);
    const switcher = Object.assign(new ContentSwitcher(), {
      selectors: 'first|text|third',
      contents: 'one|two|three',
    });
    // The element "text" is no button, so the middle pair drops out as a whole. "third" therefore
    // has index 1, yet still shows "three".
    switcher.setElements(new Map(Object.entries({ first, text: {}, third, one, three })));
    tap(third!);
    expect([switcher.selectedIndex, one!.visible, three!.visible, first!.selected]).toEqual([
      1,
      false,
      true,
      false,
    ]);
    expect(() => (switcher.contents = '')).toThrow('Set contents before configurate');
  });

  // With the empty style, showing the group selects box 0 and raises one action. A tap on that box
  // adds one more, and a tap on another box adds two. In a group that starts without a selection,
  // the first tap gives three.
  test.each([
    ['', [], 0, 1],
    ['', [2], 2, 3],
    ['', [0], 0, 2],
    ['none', [], -1, 0],
    ['none', [1], 1, 3],
  ])('a radio group of the style "%s" after taps on %o', (style, taps, selected, actions) => {
    const group = Object.assign(new RadioGroup(), { style, action: 'pick' });
    const boxes = [0, 1, 2].map(() => group.addChild(Object.assign(new CheckBox(), { icon: 'radio' })));
    // Tracing starts before the group is shown, or the action of the initial selection would be
    // missed.
    const events = trace(group, 'action');
    kit.show(group);
    for (const index of taps) tap(boxes[index]!);
    expect(boxes.map(box => box.selected)).toEqual(boxes.map((_, index) => index === selected));
    expect([group.selectedIndex, events.length]).toEqual([selected, actions]);
  });
});

describe('swiping pages 1000 wide', () => {
  function pages(count: number, loop = true) {
    const dispatcher = kit.show(new InteractiveContainer());
    const view = { dispatcher, width: 1000, parent: kit.stage, positions: 0, selectedIndex: 0 };
    const dots = kit.show(new ListButtonsPanel(), { ...BAR, dataProvider: items(count) });
    const switcher = new ListSwitcher(view, dots, false, loop);
    // The press goes to the view, but the move and the release go to the stage. The last wait lets
    // the page settle before a test checks it.
    const swipe = (distance: number, time: number, inside: object[] = []) => {
      dispatcher.callEvent('mouseDown', { stageX: 500, subTargets: [dispatcher, ...inside] });
      kit.wait(time);
      kit.stage.callEvent('mouseMove', { stageX: 500 + distance });
      kit.stage.callEvent('mouseUp', { stageX: 500 + distance });
      kit.wait(500);
    };
    return { view, dots, switcher, swipe, events: trace(switcher, 'lock', 'select') };
  }

  // The duration counts, not just the speed: 30 pixels in 100 ms turn the page at 0.3 pixels per
  // ms, while 200 pixels in 400 ms do not at 0.5. A slow drag of 300 is enough, and even 2500
  // pixels turn only one page. "lock" is also raised when the page slides back.
  test.each([
    ['a tap', -10, 100, true, 0, []],
    ['a flick', -30, 100, true, 1, ['lock', 'select']],
    ['a slow long drag', -300, 400, true, 1, ['lock', 'select']],
    ['a slow short drag', -200, 400, true, 0, ['lock']],
    ['a drag across pages', -2500, 400, true, 1, ['lock', 'select']],
    ['a flick back, in a loop', 30, 100, true, 3, ['lock', 'select']],
    ['a flick back, at the end', 30, 100, false, 0, ['lock']],
  ])('%s', (_, distance, time, loop, page, heard) => {
    const { view, dots, switcher, swipe, events } = pages(4, loop);
    swipe(distance, time);
    expect([view.positions, view.selectedIndex, dots.selectedIndex, switcher.locked]).toEqual([
      page,
      page,
      page,
      false,
    ]);
    expect(events).toEqual(heard);
  });

  test('a swipe needs several pages and no button below it, and a selected page slides in from its neighbour', () => {
    const { view, dots, swipe, events } = pages(1);
    const selects = () => events.filter(event => event === 'select');
    swipe(-300, 100);
    dots.dataProvider = items(4);
    swipe(-300, 100, [new TButton()]);
    // The change from page 0 to 3 starts at 2, next to the target, instead of passing 1. "select"
    // waits until the page has arrived.
    tap(cells(dots)[3]!);
    expect([view.positions, selects()]).toEqual([2, []]);
    kit.wait(400);
    expect([view.positions, selects()]).toEqual([3, ['select']]);
  });
});
