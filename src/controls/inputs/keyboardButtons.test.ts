// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { BuilderFactory } from '../../framework/builder/BuilderFactory';
import { trace, useControls } from '../testControls';
import { KeyboardTButton } from './KeyboardTButton';
import { StatusButton } from './StatusButton';

/**
 * The size 24 by 16 and the position 50, 4 that this template gives to the badge are the numbers
 * that the status test below expects.
 */
const kit = useControls(`
  <control class="StatusButton"><statusSize width="24" height="16"/><statusPosition x="50" y="4"/></control>`);
const BOX = { skin: 'b', width: 80, height: 80, action: 'send' };

function sendButton(inApp: boolean) {
  // The getter is mocked before the button is made, so the button sees this value even if it reads
  // it while it is being built.
  vi.spyOn(AppInfo, 'isContainer', 'get').mockReturnValue(inApp);
  const button = kit.show(new KeyboardTButton(), BOX);
  return { button, actions: trace(button, 'action') };
}

// In the app, leaving the button after a press is enough to fire, and the events that follow the
// release add no second action. A release without a press does nothing. Outside the app, only the
// click counts.
test.each([
  [true, 'mouseDown mouseUp mouseClick mouseOut', 1],
  [true, 'mouseDown mouseOut mouseLeave', 1],
  [true, 'mouseUp', 0],
  [false, 'mouseDown mouseOut', 0],
  [false, 'mouseDown mouseUp mouseClick', 1],
])('in an app: %s; "%s" fires %d times', (inApp, events, count) => {
  const { button, actions } = sendButton(inApp);
  for (const type of events.split(' ')) button.callEvent(type);
  expect(actions).toHaveLength(count);
});

test('a build can set the names of the inputs that keep the keyboard', () => {
  expect(BuilderFactory.isProperty('inputs', new KeyboardTButton())).toBe(true);
});

test('a press that ended while the button was disabled has no effect later', () => {
  const { button, actions } = sendButton(true);
  button.callEvent('mouseDown');
  // The first round releases the button while it is disabled, the second after it is enabled
  // again. Neither may fire, so the earlier press must be forgotten.
  for (const enabled of [false, true]) {
    button.enabled = enabled;
    kit.stage.pass();
    button.callEvent('mouseUp');
  }
  expect(actions).toEqual([]);
});

test('a status button has one badge that shows its status, until the button is stored', () => {
  const button = kit.show(new StatusButton(), { ...BOX, statusSkin: 'unread', status: '3' });
  const badges = () =>
    button.children
      .filter(({ name }) => name.startsWith('unread'))
      .map(({ name, x, y, width, height }) => [name, x, y, width, height]);
  expect(badges()).toEqual([['unread:3', 50, 4, 24, 16]]);
  // The number 0 is a status like any other: it replaces the badge "unread:3" by "unread:0" and
  // doesn't remove it.
  button.status = 0;
  kit.stage.pass();
  expect(badges()).toEqual([['unread:0', 50, 4, 24, 16]]);
  button.store();
  expect(badges()).toEqual([]);
  // The badge is expected back only after the next pass of the stage, with the status from before.
  button.restore();
  kit.stage.pass();
  expect(badges()).toEqual([['unread:0', 50, 4, 24, 16]]);
});
