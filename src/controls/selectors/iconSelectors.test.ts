// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { QVLog } from '../../core/log/QVLog';
import type { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { AvatarData } from '../../net/vocabulary/players/AvatarData';
import { Button } from '../buttons/Button';
import { ListCell } from '../lists/ListCell';
import { SmartList } from '../lists/SmartList';
import { provider, useScene } from '../lists/testLists';
import { Content } from '../../framework/components/Content';
import { AvatarsSelector } from './AvatarsSelector';
import { SettingsIconSelector } from './SettingsIconSelector';
import { StepSelector } from './StepSelector';

/**
 * The fixed icon size makes the expected places below simple sums.
 */
const ICONS = '<iconSize width="100" height="100"/>';
const TIGHT = `${ICONS}<padding top="10" left="10" right="10" bottom="10" gap="10"/>`;

/**
 * The settings of a test choose among these by class and style, so "upright" and "spread" in the
 * cases below refer to the second and third entry.
 */
const scene = useScene(`
  <control class="SettingsIconSelector" animationType="fade">${ICONS}</control>
  <control class="SettingsIconSelector" style="upright" scrollableV="true" countColumns="3">${TIGHT}</control>
  <control class="SettingsIconSelector" style="spread" dynamicHGap="true">${TIGHT}</control>
  <control class="AvatarsSelector" iconRenderer="Content">${ICONS}</control>
  <control class="StepSelector"/>
  <control class="SmartList" cellRenderer="ListCell" stretchToWidth="true"><size width="90" height="20"/><padding gap="10"/></control>`);

// The registered classes are those that controls ask for by name, such as the cellRenderer of the
// smart list or the default button of the step selector.
beforeEach(() => {
  vi.spyOn(QVLog, 'warn').mockReturnValue();
  ObjectBuilder.initComponents({ Button, Content, ListCell }, null);
});

afterEach(() => scene.stage.pass());

/** Returns the icons, followed by the two markers. */
const contentOf = (selector: SettingsIconSelector) =>
  (selector as unknown as { _content: Content })._content.children as InteractiveContainer[];

/**
 * The returned array keeps growing with later events, so a test can call this first and compare
 * the array at the end.
 */
function hear(control: InteractiveContainer): unknown[] {
  const heard: unknown[] = [];
  control.addEvent('action', (_type, _control, data) => heard.push(data));
  return heard;
}

// The first case is a single row with a step of 184, which runs on past the width of 500. In the
// others four icons would fit, as (500 - 20 + 10) / 110 is just over 4. "upright" is limited to
// three columns, with a step of 110 from 10. "spread" uses all four and shares the remaining 100
// among five gaps of 20. Both need two rows, so their height is 10 + 100 + 10 + 100 + 10 = 230.
test.each([
  [{}, [84, 268, 452, 636, 820], 268],
  [{ style: 'upright', isAutoSize: true }, [10, 120, 230, 10, 120], 230],
  [{ style: 'spread', scrollable: false }, [20, 140, 260, 380, 20], 230],
])('five icons with %o', (settings, places, height) => {
  const selector = scene.put(new SettingsIconSelector(), {
    width: 500,
    dataProvider: provider(5),
    ...settings,
  });
  expect([
    contentOf(selector)
      .slice(0, 5)
      .map(icon => icon.x),
    selector.height,
  ]).toEqual([places, height]);
});

test('quick clicks leave one marker, at the last selected icon', () => {
  const selector = scene.put(new SettingsIconSelector(), {
    action: 'pick',
    width: 900,
    dataProvider: provider(3),
  });
  const heard = hear(selector);
  const parts = contentOf(selector);
  // The short wait lets each click follow closely on the one before, and the longer wait after the
  // loop gives the last fade time to end before alpha is read.
  for (const index of [0, 1, 2]) {
    scene.pointer(parts[index]!, 'mouseClick');
    scene.wait(50);
  }
  scene.wait(300);
  // Three clicks give two events, because the first one hits the icon that is already selected.
  expect(heard).toHaveLength(2);
  expect(
    parts
      .slice(3)
      .filter(thumb => thumb.visible)
      .map(thumb => [thumb.x, thumb.alpha]),
  ).toEqual([[403, 1]]);
});

test('the avatar that is marked is selected, and its icon follows changes of the picture', () => {
  const service = Object.assign(new EventCaller(), { getDefaultAvatar: () => '' });
  AvatarsSelector.service.fill(() => service);
  const avatars = [new AvatarData({ id: 'a' }), new AvatarData({ id: 'b', selected: true })];
  const selector = scene.put(new AvatarsSelector(), { dataProvider: new ArrayCollection(avatars) });
  expect(selector.selectedItem).toBe(avatars[1]);
  service.callEvent('change', Object.assign(avatars[1]!, { localData: 'data:b' }));
  expect(contentOf(selector).slice(0, 2)).toMatchObject([{ imageUrl: '' }, { imageUrl: 'data:b' }]);
  // Removing the selected avatar clears the selection instead of passing it to a neighbour.
  selector.dataProvider!.removeItemAt(1);
  expect(selector.selectedIndex).toBe(-1);
  selector.destructor();
  expect(service.hasEvents('change')).toBe(false);
});

test('steps stop at the end, and start again with a new list', () => {
  const selector = scene.put(new StepSelector(), {
    action: 'entries',
    skin: 'cell',
    dataProvider: provider(3),
  });
  const heard = hear(selector);
  const [previous, next] = ['prev', 'next'].map(name => selector.getElementByName(name) as Button);
  expect(previous!.enabled).toBe(false);
  // Three items allow only two steps from index 0. The third click finds the button disabled, so
  // the index stays at 2 and just two actions are heard.
  for (let i = 0; i < 3; i++) scene.pointer(next!, 'mouseClick');
  expect([selector.selectedIndex, next!.enabled]).toEqual([2, false]);
  expect(heard).toEqual([{ action: 'entries_change' }, { action: 'entries_change' }]);
  selector.dataProvider = provider(2);
  expect([selector.selectedIndex, next!.enabled]).toEqual([0, true]);
});

test('a smart list uses several rows, and unused cells in the next list do not notify their old owner', () => {
  const first = scene.put(new SmartList(), { action: 'first', minWidth: 300, dataProvider: provider(7) });
  const last = first.children.at(-1) as ListCell;
  // Three cells of 90 with gaps of 10 fit into 300, and stretching makes each (300 - 20) / 3 =
  // 93.3 wide. Seven items need three rows, so the height is 3 * 20 + 2 * 10 = 80 and the last
  // cell starts the third row at y 60.
  expect([first.height, last.x, last.y, last.width.toFixed(1)]).toEqual([80, 0, 60, '93.3']);
  // The removal has to come before the second list is created, so that the freed cell is available
  // for it. Six items fill two rows, which gives the height of 50 checked below.
  first.dataProvider!.removeItemAt(6);
  const second = scene.put(new SmartList(), { action: 'second', dataProvider: provider(1) });
  const heard = [hear(first), hear(second)];
  // The cell now belongs to the second list, which reports its own action name with the data of
  // its item instead of the cell's "own". The first list must hear nothing.
  last.callEvent('action', { action: 'own' });
  expect([first.height, ...heard]).toEqual([50, [], [{ action: 'second', data: { label: 'row 0' } }]]);
});
