// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { XPath } from '../../core/xml/XPath';
import { classRegistry } from '../../display/objects/classRegistry';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { EnableSwitcher } from './EnableSwitcher';
import { groupClasses } from './register';

// Controls with the class names that the controllers look for.
class AnimatedResizableContent extends InteractiveContainer {
  alwaysOpen = false;
  closedHeight = 0;
  openedHeight = 0;
  switches = 0;

  switchState(): void {
    this.switches++;
  }
}
class QVTextField extends InteractiveContainer {
  lines = 0;

  getLineY(index: number): number {
    // Lines are 20 apart, and a line that doesn't exist is at 0. The controller relies on that 0
    // to find out that the text has ended.
    return index < this.lines ? index * 20 : 0;
  }

  getLineHeight(): number {
    return 18;
  }
}
class ButtonsBar extends InteractiveContainer {
  selectedIndex = 0;
  actions = ['one', 'two'];

  /**
   * Computed from the index, so a test can change the tab by setting a plain field. That raises no
   * event.
   */
  get selectedItem() {
    return { action: this.actions[this.selectedIndex]! };
  }
}
class Box extends InteractiveContainer {
  enabled = true;
  private _selected = false;

  get selected(): boolean {
    return this._selected;
  }

  set selected(value: boolean) {
    this._selected = value;
    // Raised even if the value is the same, so an endless chain of rules would show up here.
    this.callEvent('select', value);
  }
}
Interfaces.mark(Box, 'IEnableElement', 'ISelectable');

let errors: string[];
const place = <T extends InteractiveContainer>(element: T, y: number, height: number, group = ''): T => {
  // Position and size are set before the group, because joining a controller can start a
  // calculation at once.
  element.setPosition(0, y);
  element.setSize(100, height);
  element.groupControllers = group;
  return element;
};

beforeEach(() => {
  errors = [];
  // Collects the messages, so tests can compare them and nothing is printed.
  vi.spyOn(QVLog, 'error').mockImplementation(text => void errors.push(String(text)));
  // Lets the names in groupControllers find their classes. The cast only satisfies the type
  // checker; the other names are looked up in the same way.
  classRegistry.fill({ getClass: name => groupClasses[name as 'EnableSwitcher'] });
});

afterEach(() => {
  classRegistry.fill(undefined);
  vi.restoreAllMocks();
});

test('a closed panel shows the marked elements, and has a trigger while something is hidden', () => {
  const panel = new AnimatedResizableContent();
  const title = place(new InteractiveContainer(), 0, 30, 'GCAnimatedResizableContent(visibleWhenMinimized)');
  const list = place(new InteractiveContainer(), 30, 200);
  const trigger = place(new InteractiveContainer(), 0, 20, 'GCAnimatedResizableContent(trigger)');
  panel.addChild(title, list);
  panel.groupControllers = 'GCAnimatedResizableContent(main)';
  // The title ends at 30, which becomes the closed height. The list isn't marked and ends at 30 +
  // 200 = 230, so something is hidden and the trigger shows. The opened height stays 0, because
  // only a text sets it.
  expect([panel.closedHeight, panel.openedHeight, trigger.visible]).toEqual([30, 0, true]);
  trigger.callEvent('action');
  expect(panel.switches).toBe(1);
  // With the list hidden, no child reaches below 30. The refresh hides the trigger, and the
  // trigger's own event then sets alwaysOpen.
  list.visible = false;
  panel.callEvent('refresh');
  expect([trigger.visible, panel.alwaysOpen]).toEqual([false, true]);
  for (const element of [panel, title, trigger]) element.destructor();
  // The trigger has left its controller, so its action no longer reaches the panel and the count
  // stays at 1.
  trigger.callEvent('action');
  expect(panel.switches).toBe(1);
});

test('a closed panel shows the first rows of a text that has at least two more', () => {
  const group = 'GCAnimatedResizableContent';
  const panel = new AnimatedResizableContent();
  // Two roles in one group: the first makes the text a candidate for the lowest element, the
  // second limits it to three rows.
  const text = place(new QVTextField(), 10, 100, `${group}(visibleWhenMinimized,closedHeightTextRows:3)`);
  const trigger = place(new InteractiveContainer(), 0, 20, `${group}(trigger)`);
  panel.addChild(text);
  // Set before the panel joins, since joining calculates the heights from the lines.
  text.lines = 4;
  panel.groupControllers = `${group}(main)`;
  // Line index 4 doesn't exist in a text with four lines, so nothing counts as hidden. The closed
  // height is 10 + 2 * 20 + 18 = 68, and the opened height is 10 + 100 = 110.
  expect([trigger.visible, panel.alwaysOpen, panel.closedHeight, panel.openedHeight]).toEqual([
    false,
    true,
    68,
    110,
  ]);
  // Now index 4 exists at y 80. The trigger appears, and alwaysOpen goes back to false.
  text.lines = 5;
  panel.callEvent('resize');
  expect([trigger.visible, panel.alwaysOpen]).toEqual([true, false]);
  // One element for each message: a wrong class for the panel, a missing row count, and a wrong
  // class for the text.
  const wrong = ['main', 'closedHeightTextRows', 'closedHeightTextRows:2'].map(role => {
    const element = new InteractiveContainer();
    element.name = 'X';
    element.groupControllers = `${group}(${role})`;
    return element;
  });
  expect(errors).toEqual([
    'X is not AnimatedResizableContent',
    'closedHeightTextRows should have syntax like closedHeightTextRows:3',
    'X is not QVTextField',
  ]);
  for (const element of [panel, text, trigger, ...wrong]) element.destructor();
});

test('a page is visible while its tab is selected, and the first visible tab is selected when tabs change', () => {
  const bar = new ButtonsBar();
  const tabs = [new InteractiveContainer(), new InteractiveContainer()];
  bar.addChild(...tabs);
  bar.groupControllers = 'GCVisibleOnSelectTab(main)';
  // Adding the bar to a parent raises the event on which the controller starts to listen to the
  // tabs. Without this line, hiding a tab below would go unnoticed.
  new InteractiveContainer().addChild(bar);
  // Chosen before the pages exist, so each page gets its visibility as it joins.
  bar.selectedIndex = 1;
  const pages = ['one', 'two', 'two'].map(action =>
    place(new InteractiveContainer(), 0, 0, `GCVisibleOnSelectTab(${action})`),
  );
  const shown = () => pages.map(page => page.visible);
  expect(shown()).toEqual([false, true, true]);
  bar.selectedIndex = 0;
  bar.callEvent('action');
  expect(shown()).toEqual([true, false, false]);
  // Hiding the first tab moves the selection to index 1 without an action from the bar, and both
  // pages of "two" appear.
  tabs[0]!.visible = false;
  expect([bar.selectedIndex, ...shown()]).toEqual([1, false, true, true]);
  for (const element of [bar, ...pages]) element.destructor();
});

test('rules connect elements with the selection of others', () => {
  // The name "nobody" in the rules has no element here. As an item it is left out, and as a target
  // its whole rule is skipped, so "a" stays enabled.
  const elements = new Map(['a', 'b', 'c', 'd', 'e'].map(name => [name, new Box()] as const));
  const [a, b, c, d, e] = [...elements.values()] as [Box, Box, Box, Box, Box];
  const switcher = new EnableSwitcher();
  switcher.config = XPath.XMLStringToJSON(
    `<config>
      <enabler target="a" items="c|d|nobody"/>
      <enabler target="b" items="c"/>
      <disabler target="b" items="d"/>
      <deSelector target="a" items="b|e"/>
      <antagonist target="d" items="e"/>
      <enabler target="nobody" items="a"/>
    </config>`,
    true,
  );
  switcher.setElements(elements);
  const state = () => [a, b, c, d, e].map(box => `${Number(box.enabled)}${Number(box.selected)}`).join(' ');
  // Each pair is enabled, then selected. The enablers "a" and "b" are not selected, so "c" and "d"
  // are disabled; "d" is not selected, so its antagonist "e" is.
  expect(state()).toBe('10 10 00 00 11');
  a.selected = true;
  // "d" needs only "a" and is enabled, while "c" still waits for "b". The deselector turns "e"
  // off, and it stays off because "d" has not changed its selection.
  expect(state()).toBe('11 10 00 10 10');
  b.selected = true;
  // "c" now has both enablers, and "b" disables "d".
  expect(state()).toBe('11 11 10 00 10');
  b.selected = false;
  // "c" loses an enabler. "d" stays disabled, because "b" is not one of its enablers and only
  // those can enable it again.
  expect(state()).toBe('11 10 00 00 10');
  expect(() => (switcher.config = null)).toThrow('Set config before configurate');
  switcher.destructor();
  a.selected = false;
  expect(state()).toBe('10 10 00 00 10');
});
