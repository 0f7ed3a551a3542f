// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import type { QVTextField } from '../../text/field/QVTextField';
import { tap, trace, useControls } from '../testControls';
import { Button } from './Button';
import { inHintArea } from './buttonAreas';
import { ButtonRefresh } from './ButtonRefresh';
import { CheckBox } from './CheckBox';
import { ClampButton } from './ClampButton';
import { CountButton } from './CountButton';
import type { CountIcon } from './CountIcon';
import { LabelButton } from './LabelButton';
import { MinimizableCountButton } from './MinimizableCountButton';
import { SwitchBox } from './SwitchBox';
import type { SwitchIcon } from './SwitchIcon';
import { TButton } from './TButton';

/**
 * Each name serves as both the style and the icon direction of a TButton, so a test picks a
 * direction by its style.
 */
const PLACES = ['left', 'right', 'centerLeft', 'centerRight', 'top', 'bottom', 'behind', 'topRight'];
/**
 * The expected positions below are calculated from these paddings and the gap. They also rely on
 * an icon of 30x20 and on texts that are 20 high and 10 wide per character.
 */
const padded = '<padding top="4" left="10" right="10" bottom="4" gap="6"/>';
const kit = useControls(`
  <control class="Button">${padded}</control>
  <control class="Button" style="bubble"><stateSwitcher effect="BubbleSwitcher"/><anchor x="0.5" y="0.5"/></control>
  ${PLACES.map(place => `<control class="TButton" style="${place}" iconDirection="${place}">${padded}</control>`).join('')}
  <control class="SwitchBox"><iconSize width="90" height="50"/><thumbSize width="40" height="40"/></control>
  <control class="LabelButton"><buttonSize width="60" height="40"/><insidePadding gap="8"/><labelMaxSize width="80" height="30"/></control>
  <control class="CountButton|MinimizableCountButton" countDirection="right">
    <countSize width="20" height="20"/><minimizedSize width="60"/>
  </control>`);

const BOX = { skin: 'b', width: 200, height: 80 };
const parts = (button: Button) => button.children[0]!.children;
/**
 * The text is the last part, above the skin and the icon.
 */
const textOf = (button: Button) => parts(button).at(-1) as QVTextField;
const iconOf = (button: Button) => parts(button).find(part => part.name.startsWith('i:'))!;

test('a press changes skin, format and position until the pointer is released or leaves', () => {
  const button = kit.show(new Button(), { ...BOX, label: 'Go', align: 'center' });
  const look = () => [parts(button)[0]!.name, textOf(button).format, textOf(button).x];
  // Both ways to end a press must restore the same look. "Go" is 20 wide, so it is centred at (200
  // - 20) / 2 = 90, and a press moves it by 1 to 91.
  for (const end of ['mouseUp', 'mouseLeave']) {
    button.callEvent('mouseDown');
    kit.stage.pass();
    expect(look()).toEqual(['b:down', 'bText.down', 91]);
    kit.stage.callEvent(end);
    kit.stage.pass();
    expect(look()).toEqual(['b:up', 'bText.up', 90]);
    // The button listens to the stage only during a press. A listener left behind would react to
    // later releases elsewhere.
    expect(kit.stage.hasEvents('mouseUp')).toBe(false);
  }
});

test('a permanent state overrides disabled, which overrides the state of the pointer', () => {
  const button = kit.show(new TButton(), { ...BOX, enabled: false, selected: true });
  // The pointer is recorded even though the button is disabled, which is why the state becomes
  // "selectedOver" as soon as the button is enabled.
  button.callEvent('mouseOver');
  expect(button.state).toBe('selectedDisabled');
  button.permanentState = 'down';
  expect(button.state).toBe('down');
  // An empty permanent state hands control back to the other properties.
  Object.assign(button, { permanentState: '', enabled: true });
  expect(button.state).toBe('selectedOver');
});

test('a toggle raises "select" before "action", and nothing while it is disabled', () => {
  const box = kit.show(new CheckBox(), { icon: 'box', action: 'go' });
  const events = trace(box, 'STATE', 'select', 'action');
  box.callEvent('mouseClick');
  box.enabled = false;
  tap(box);
  // The click raises the first three events. The last "STATE" comes from disabling the box, and
  // the tap after that adds nothing.
  expect(events).toEqual(['STATE', 'select', 'action:go', 'STATE']);
  expect([box.selected, box.skin, box.format]).toEqual([true, 'boxBg', 'boxText']);
  expect(() => kit.show(new CheckBox(), { icon: 'missing' })).toThrow('Set skin for checkbox!');
});

test('a button that is stored before a redraw is redrawn when it is restored', () => {
  const warn = vi.spyOn(QVLog, 'warn').mockReturnValue();
  const button = kit.show(new Button(), { ...BOX, label: 'Go' });
  // The button is stored while its new width and label still wait for a redraw, so the next pass
  // runs without it.
  Object.assign(button, { width: 300, label: 'Stop' }).store();
  kit.stage.pass();
  expect(warn).not.toHaveBeenCalled();
  button.restore();
  kit.stage.pass();
  expect([parts(button)[0]!.width, textOf(button).label]).toEqual([300, 'Stop']);
});

test('a button that is destroyed by its own press leaves no listeners on the stage', () => {
  const button = kit.show(new Button(), BOX);
  // The handler runs in the middle of the press, so the button must not leave its release listener
  // behind after its own destruction.
  button.addEvent('STATE', () => button.destructor());
  tap(button);
  expect(kit.stage.hasEvents('mouseUp')).toBe(false);
});

// The order of preference is the button's own format, then the default format, then the name of
// the skin with "Text" added. A format that does not exist is passed over.
test.each([
  [{ format: 'own', defaultFormat: 'fallback' }, 'own'],
  [{ format: 'unknown', defaultFormat: 'fallback' }, 'fallback'],
  [{ format: 'unknown' }, 'otherText'],
])('with %o the format after a change of skin is %s', (formats, format) => {
  const button = kit.show(new Button(), { ...BOX, ...formats });
  button.skin = 'other';
  expect(button.format).toBe(format);
});

test('an auto-sized button fits its text within its limits, and raises "resize" only if its size changes', () => {
  const button = kit.show(new Button(), {
    skin: 'b',
    isAutoSize: true,
    label: 'Hello',
    minHeight: 60,
    maxWidth: 100,
  });
  // "Hello" is 50 wide, and 10 + 50 + 10 = 70. The height would be 4 + 20 + 4 = 28, but the
  // minimum raises it to 60, which puts the text at (60 - 20) / 2 = 20.
  expect([button.width, button.height, textOf(button).y]).toEqual([70, 60, 20]);
  const events = trace(button, 'resize');
  for (const label of ['World', 'A much longer text']) {
    button.label = label;
    kit.stage.pass();
  }
  // "World" is as wide as "Hello" and raises nothing. The long text would need 180 + 20 = 200, is
  // limited to 100, and raises the single event.
  expect([button.width, events]).toEqual([100, ['resize']]);
});

test('the hit area extends beyond the button until the extension is removed', () => {
  const button = kit.show(new Button(), { ...BOX, specialHitArea: '1|2|3|4' });
  // The order is top, right, bottom, left, so the width is 200 + 4 + 2 = 206 and the height is 80
  // + 1 + 3 = 84.
  expect(button.hitArea).toMatchObject({ x: -4, y: -1, width: 206, height: 84 });
  button.specialHitArea = null;
  kit.stage.pass();
  expect(button.hitArea).toMatchObject({ x: 0, y: 0, width: 200, height: 80 });
});

test('the hit area of a button with a caption below it includes the caption', () => {
  const button = kit.show(new LabelButton(), { skin: 'b', width: 80, height: 68, labelFormat: 'Accept' });
  kit.stage.pass();
  // The area is relative to the inner button, which is 60 wide and centred in 80, so it starts at
  // -10. The height is 40 for the button, 8 for the gap and 20 for the caption.
  expect(button.children[0]!.hitArea).toMatchObject({ x: -10, y: 0, width: 80, height: 68 });
});

// At "left" the icon takes 10 + 30 + 6 = 46 from the text, which is centred in the other 144: 46 +
// (144 - 40) / 2 = 98. At "centerLeft" the text moves from 80 by 30 / 2 + 6 to 101, and the icon
// stands at 101 - 30 - 6 = 65.
test.each([
  ['left', [10, 30], [98, 30]],
  ['right', [160, 30], [62, 30]],
  ['centerLeft', [65, 30], [101, 30]],
  ['centerRight', [105, 30], [59, 30]],
  ['top', [85, 17], [80, 43]],
  ['bottom', [85, 43], [80, 17]],
  ['behind', [88, 33], [80, 30]],
  ['topRight', [160, 4], [80, 30]],
])('an icon at "%s" is placed at %o, its text at %o', (style, icon, text) => {
  const button = kit.show(new TButton(), { ...BOX, style, icon: 'i', label: 'Four', align: 'center' });
  expect([iconOf(button), textOf(button)].map(({ x, y }) => [x, y])).toEqual([icon, text]);
});

// Beside the text, the widths add up: 10 + 30 + 6 + 40 + 10 = 96. Below it, the heights do: 4 + 20
// + 6 + 20 + 4 = 54. An empty text takes neither space nor a gap, so the third size is 30 + 20 =
// 50.
test.each([
  ['left', 'Four', [96, 28, 10, 4]],
  ['right', 'Four', [96, 28, 56, 4]],
  ['bottom', 'Four', [60, 54, 15, 30]],
  ['topRight', '', [50, 28, 10, 4]],
])('an auto-sized button with its icon at "%s" and the text "%s"', (style, label, expected) => {
  const button = kit.show(new TButton(), { skin: 'b', isAutoSize: true, style, icon: 'i', label });
  expect([button.width, button.height, iconOf(button).x, iconOf(button).y]).toEqual(expected);
});

test('the press effect returns to full size after a quick tap', () => {
  const button = kit.show(new Button(), { ...BOX, style: 'bubble' });
  const { scale, pivot } = button.children[0]!;
  button.callEvent('mouseDown');
  kit.wait(200);
  // The pivot is the middle of the 200x80 button, as the anchor of 0.5 demands, so the button
  // shrinks towards its centre.
  expect([scale.x, pivot.x, pivot.y]).toEqual([0.95, 100, 40]);
  button.callEvent('mouseUp');
  // The second tap interrupts the return to full size, and must not leave the button smaller.
  tap(button);
  kit.wait(300);
  expect(scale.x).toBe(1);
});

test('a hint area is the part of the button that meets all conditions', () => {
  const inside = (localX: number, localY: number) => inHintArea(['x>50', 'y<25'], { localX, localY }, BOX);
  // The limits are 50% of 200 = 100 and 25% of 80 = 20. A point exactly on a limit is inside.
  expect([inside(100, 20), inside(99, 20), inside(150, 21)]).toEqual([true, false, false]);
});

test('a switch slides after a tap and jumps when it is set in code', () => {
  const box = kit.show(new SwitchBox(), BOX);
  const icon = box.children[1] as SwitchIcon;
  box.callEvent('mouseDown');
  kit.wait(80);
  // The thumb moves a little while the pointer is still down, to show that the press was noticed.
  expect(icon.ratio).toBe(20);
  tap(box);
  kit.wait(70);
  expect(icon.ratio).toBeCloseTo(60, 0);
  kit.wait(80);
  // At the end the thumb stands at 50, which is the icon width of 90 less its own 40.
  expect([icon.ratio, icon.children.at(-1)!.x]).toEqual([100, 50]);
  box.selected = false;
  // There is no wait here, because a value set in code must show at once.
  expect(icon.ratio).toBe(0);
});

// Reaching the clamp time exactly counts as a hold, and the click that follows must not add the
// normal action. Disabling the button before the release cancels both actions.
test.each([
  [300, undefined, ['action:tap']],
  [700, undefined, ['action:hold']],
  [300, 'disable', []],
  [1000, 'right', []],
])('a clamp button held for %i ms (%s)', (time, how, expected) => {
  const button = kit.show(new ClampButton(), { ...BOX, action: 'tap', clampAction: 'hold', clampTime: 700 });
  const events = trace(button, 'action');
  const pointer = { button: how === 'right' ? 2 : 0 };
  button.callEvent('mouseDown', pointer);
  kit.wait(time);
  if (how === 'disable') button.enabled = false;
  button.callEvent('mouseUp', pointer);
  // Browsers raise no click event for the right button.
  if (how !== 'right') button.callEvent('mouseClick', pointer);
  // Waits well beyond the clamp time, so that a timer still running after the release would show
  // up as an extra action.
  kit.wait(1000);
  expect(events).toEqual(expected);
});

test('a refresh button spins while it is disabled, and resets the rotation of its icon', () => {
  const button = kit.show(new ButtonRefresh(), { ...BOX, icon: 'i' });
  button.enabled = false;
  kit.stage.pass();
  kit.wait(200);
  const icon = iconOf(button);
  // The pivot is half the icon's width of 30, so x is 85 + 15 = 100 and the icon turns on the
  // spot.
  expect([icon.rotation.toFixed(1), icon.x, icon.pivot.x]).toEqual(['3.1', 100, 15]);
  button.enabled = true;
  kit.wait(200);
  // Checks the icon kept from before and the one shown now, because they may be different objects.
  expect([icon.rotation, icon.pivot.x, iconOf(button).rotation]).toEqual([0, 0, 0]);
});

test('a badge keeps its number while it disappears, and stays if the count returns in time', () => {
  const button = kit.show(new CountButton(), BOX);
  const badge = button.children[1] as CountIcon;
  const after = (data: number, time: number) => {
    button.data = data;
    kit.wait(time);
    return [button.count, badge.alpha];
  };
  // Fractions are cut off, so 2.7 counts as 2.
  expect(after(2.7, 250)).toEqual([2, 1]);
  // The old number stays while the badge fades. Otherwise a 0 would be seen during the animation.
  expect(after(0, 100)[0]).toBe(2);
  expect(after(0, 200)).toEqual([0, 0]);
  after(5, 250);
  // The count returns before the badge has gone, so the pending removal must not clear the new
  // number.
  after(0, 0);
  expect(after(5, 300)).toEqual([5, 1]);
});

test('a minimized count button shows its icon and the small badge instead of text and badge', () => {
  const button = kit.show(new MinimizableCountButton(), { ...BOX, icon: 'i', label: 'Menu', data: 4 });
  const [, badge, small] = button.children;
  const at = (share: number) => {
    button.setProgress(share);
    // Gives the badges time to finish fading before their alpha is read.
    kit.wait(250);
    return [button.width, textOf(button).visible, badge!.visible, !!iconOf(button), small!.alpha];
  };
  expect(at(1)).toEqual([60, false, false, true, 1]);
  // With 0.4 the button is still in its wider half: 60 + (200 - 60) * 0.6 = 144.
  expect(at(0.4)).toEqual([144, true, true, false, 0]);
});
