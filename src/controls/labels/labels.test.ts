// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { AppSettings } from '../../core/settings/AppSettings';
import { trace, useControls } from '../testControls';
import { ActionLabel } from './ActionLabel';
import { AutoLocaleMixin } from './AutoLocaleMixin';
import { FieldTimer } from './FieldTimer';
import { IconLabel } from './IconLabel';
import { Label } from './Label';
import { LinkLabel } from './LinkLabel';
import { ShiftLabel } from './ShiftLabel';
import { ValueLabelH } from './ValueLabelH';
import { ValueLabelV } from './ValueLabelV';

const kit = useControls(`
  <control class="ValueLabelV" valueOnTop="true"><padding top="4" left="10" gap="2"/></control>
  <control class="IconLabel"><padding left="5" gap="4"/></control>
  <control class="IconLabel" style="above" iconDirection="top"><padding gap="4"/></control>`);

/**
 * The tests count on 10 pixels for each character, so text(150) has 15 characters.
 */
const text = (width: number) => 'x'.repeat(width / 10);
const places = ({ children }: { children: { x: number; y: number }[] }) => children.map(({ x, y }) => [x, y]);
const PAIR = { isAutoSize: true, labelFormat: 'own', valueFormat: 'own' };

test('a pair of formats overrides the format of a label, and a disabled label has disabled links', () => {
  const label = kit.show(new Label(), { format: 'own', enableFormat: 'own.on', disableFormat: 'own.off' });
  Object.assign(label, { label: '<a href="event:x">link</a>', format: 'other', enabled: false });
  expect([label.format, label._links[0]!.mouseState]).toEqual(['own.off', 'disabled']);
  label.enabled = true;
  expect([label.format, label._links[0]!.mouseState]).toEqual(['own.on', 'link']);
});

test('an action label raises one action for each tap, and its colour selects another format', () => {
  const label = kit.show(new ActionLabel(), { format: 'own', action: 'go' });
  const events = trace(label, 'action');
  // The second round has an empty action and must raise nothing, so the trace holds a single entry
  // after two taps.
  for (const action of ['go', '']) {
    label.action = action;
    label.emit('pointertap', {} as never);
  }
  expect([events, label.format]).toEqual([['action:go'], 'own.text']);
  label.color = 'red';
  expect(label.format).toBe('own.red');
});

test('a link label reports where its link was clicked', () => {
  const label = Object.assign(new LinkLabel(), { uiReferrer: 'news', uiReferrerContext: '7' });
  let heard: unknown;
  label.addEvent('link', (_type, _target, data) => (heard = data));
  expect(label.dispatchEventWithLinkUrl('page', '_blank')).toBe(true);
  expect(heard).toEqual({ url: 'page', target: '_blank', sourceReferrer: 'news:7' });
  // This label has no listener, and its call is expected to return false.
  expect(new LinkLabel().dispatchEventWithLinkUrl('page', undefined)).toBe(false);
});

// The kit has no entry for ValueLabelH, so padding and gap are zero and half of the width is 100.
// A caption of 40 leaves 200 - 40 = 160 for a value of 180, and 50 beside 60 fits unchanged.
test.each([
  [150, 120, [100, 100]],
  [180, 40, [160, 40]],
  [40, 180, [40, 160]],
  [50, 60, [50, 60]],
])('a caption of %i and a value of %i share 200 as %o', (caption, value, widths) => {
  const pair = kit.show(new ValueLabelH(), {
    ...PAIR,
    maxWidth: 200,
    labelData: text(caption),
    valueData: text(value),
  });
  expect([pair.labelRealWidth, pair.valueRealWidth]).toEqual(widths);
  // Without padding and gap, the pair is as wide as both parts and the value starts where the
  // caption ends.
  expect([pair.width, pair.children[1]!.x]).toEqual([widths[0]! + widths[1]!, widths[0]]);
});

test('a value above its caption is aligned with the right edge of the caption, also after a change', () => {
  const pair = kit.show(new ValueLabelV(), {
    ...PAIR,
    hAlign: 'right',
    labelData: text(80),
    valueData: text(30),
  });
  pair.valueData = text(50);
  kit.stage.pass();
  // The caption is the first child even if the value is on top. The value starts at the top
  // padding of 4, and the caption at 4 + 20 + 2 = 26. The caption is 80 wide and the value 50, so
  // the value moves right by 30, from 10 to 40.
  expect(places(pair).flat()).toEqual([10, 26, 40, 4]);
});

test.each([
  ['', [79, 20], [39, 0, 5, 0]],
  ['above', [40, 44], [0, 24, 5, 0]],
])('an icon label of the style "%s" fits its content', (style, size, textAndIcon) => {
  const label = kit.show(new IconLabel(), {
    style,
    isAutoSize: true,
    format: 'own',
    icon: 'i',
    label: text(40),
  });
  // The numbers fit an icon of 30 by 20. Beside the icon, the text starts at 5 + 30 + 4 = 39 and
  // ends at 79. Below it, the text starts at 20 + 4 = 24, and the icon is centred at (40 - 30) / 2
  // = 5.
  expect([[label.width, label.height], places(label).slice(1).flat()]).toEqual([size, textAndIcon]);
});

test('a countdown uses the start time of the server and completes once', () => {
  const timer = kit.show(new FieldTimer(), { format: 'own', labelFormat: '%0 %1' });
  const events = trace(timer, 'complete');
  // The start is already 10,000 ms ago, so 3,600,000 ms of the delay remain.
  timer.setDelay(3_610_000, 1_000_000, 1_010_000);
  expect(timer.realLabel).toBe('timeFull 3600000');
  kit.wait(600);
  // After 600 ms, 3,599,400 ms remain, and the label gives them in whole seconds, rounded down.
  expect(timer.realLabel).toBe('timeShortSeconds 3599000');
  // One of the two seconds has passed at the start. The wait of 3000 ms goes well beyond the end,
  // which would reveal a second "complete".
  timer.setDelay(2000, 1_000_000, 1_001_000);
  kit.wait(3000);
  expect([timer.realLabel, events]).toEqual(['timeShortSeconds 0', ['complete']]);
});

// In the second case the delay of 5000 began at 1000 and ended at 6000, long before the current
// time of 60,000.
test.each([
  ['no delay', 0, 1000],
  ['an overdue start', 5000, 60_000],
])('%s ends a running countdown immediately', (_, delay, now) => {
  const timer = kit.show(new FieldTimer(), { format: 'own', labelFormat: '%1' });
  timer.setDelay(9000, 1000, 1000);
  const events = trace(timer, 'complete');
  timer.setDelay(delay, 1000, now);
  expect(events).toEqual(['complete']);
  // This is longer than the first countdown of 9000 ms, so it would raise a second event if it
  // were still running.
  kit.wait(10_000);
  expect([timer.realLabel, timer.visible, events.length]).toEqual(['0', true, 1]);
});

test('a shifting label waits, fades, and is never transparent while it has a text', () => {
  const label = kit.show(new ShiftLabel(), {
    format: 'own',
    isAutoSize: true,
    showDelay: 300,
    hideDelay: 500,
  });
  const after = (next: string, time: number) => {
    label.label = next;
    kit.wait(time);
    return label.visible ? label.alpha : 'hidden';
  };
  // The first text appears at once. The removal waits 500 ms, so alpha is still 1 after 490 ms.
  // After 720 ms the fade of 200 ms is over too.
  expect([after('A', 0), after('', 490), after('', 230)]).toEqual([1, 1, 'hidden']);
  // The delay of 300 ms is still running at 290 ms. At 540 ms the fade of 220 ms has ended.
  expect([after('B', 290), after('B', 250)]).toEqual([0, 1]);
  // "C" arrives during the delay of the removal and is shown at once. The wait of 900 ms proves
  // that the old removal no longer happens.
  expect([after('', 100), after('C', 900)]).toEqual([1, 1]);
  // "D" is still waiting, and therefore transparent, when "E" replaces it without a fade.
  expect([after('', 800), after('D', 100), after('E', 0)]).toEqual(['hidden', 0, 1]);
});

test('a component that follows the language updates its texts only for that setting, and only until it is destroyed', () => {
  class Hint extends AutoLocaleMixin(IconLabel) {}
  const hint = kit.show(new Hint());
  // The spy is set after the component is shown, so calls during its setup do not count.
  const rebuilt = vi.spyOn(hint, 'invalidateComplexLabel');
  AppSettings.status.callEvent('refresh', ['client/@sound']);
  AppSettings.status.callEvent('refresh', ['client/@sound', 'client/@locale']);
  hint.destructor();
  AppSettings.status.callEvent('refresh', ['client/@locale']);
  // The second refresh is the one that counts: the first does not name the language, and the third
  // comes after the destructor.
  expect(rebuilt).toHaveBeenCalledOnce();
});
