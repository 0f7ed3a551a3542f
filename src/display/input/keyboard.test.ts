// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { BackList } from './BackList';
import { FocusList } from './FocusList';
import { Hotkeys, type HotkeyData, type HotkeyOptions } from './Hotkeys';

/**
 * The listener below reads this variable at each call, so the tests can get a new array without a
 * new listener.
 */
let calls: string[] = [];

beforeAll(() => {
  vi.spyOn(console, 'log').mockReturnValue();
  // `Hotkeys` is shared by all tests here, so one listener is enough. It records texts such as
  // "test down": the action, then the direction of the key.
  Hotkeys.status.addEvent('hotkey', (_type: string, _target: unknown, data: HotkeyData) => {
    calls.push(`${data.action} ${data.key.source}`);
  });
});
beforeEach(() => void (calls = []));

/**
 * Sends keys such as "down Enter", with the modifiers that are held. Returns the keys whose default action
 * was prevented.
 */
function press(...keys: string[]): string[] {
  return keys.filter(text => {
    // "down KeyA ctrl" becomes a `keydown` event with the code "KeyA" and `ctrlKey` set. Without a
    // third word no modifier is held, as in "up ControlLeft", where Ctrl has just been released.
    const [source, code = '', held = ''] = text.split(' ');
    // The key is derived from the code: "KeyT" gives "T", "NumpadEnter" gives "Enter" and
    // "AltLeft" gives "Alt". The event must be cancelable, or `defaultPrevented` would stay false
    // whatever the listeners do.
    const event = new KeyboardEvent(`key${source}`, {
      code,
      key: code.replace(/^Key|^Numpad|Left$/g, ''),
      ctrlKey: held.includes('ctrl'),
      altKey: held.includes('alt'),
      cancelable: true,
    });
    // Listeners run synchronously, so `calls` and `defaultPrevented` are final when this returns.
    window.dispatchEvent(event);
    return event.defaultPrevented;
  });
}

/**
 * `fired` lists the expected hotkey events, and `stopped` is how many of the three key events must
 * have their default action prevented. The second "down" stands for the repeat of a held key: only
 * the mode "press" fires again for it.
 */
const MODES: [mode: string, options: HotkeyOptions, fired: string[], stopped: number][] = [
  ['down', {}, ['test down'], 2],
  ['up', { mode: 'up' }, ['test up'], 0],
  ['press', { mode: 'press' }, ['test down', 'test down'], 0],
  ['switch', { mode: 'switch' }, ['test down', 'test up'], 1],
];

test.each(MODES)('a held key in the mode "%s"', (_mode, options, fired, stopped) => {
  Hotkeys.register('test', 'KeyT', options);
  expect(press('down KeyT', 'down KeyT', 'up KeyT')).toHaveLength(stopped);
  expect(calls).toEqual(fired);
  Hotkeys.remove('test');
});

// Ctrl is released first, which already ends the combination and sends "test up". The later
// release of A must not send a second one. In the second half no key is released at all, and the
// `blur` event of the window has to end the switch.
test('a switch is released when its key combination ends or the page loses the focus', () => {
  Hotkeys.register('test', 'Ctrl+KeyA', { mode: 'switch' });
  press('down ControlLeft ctrl', 'down KeyA ctrl', 'up ControlLeft', 'up KeyA');
  expect(calls).toEqual(['test down', 'test up']);
  press('down KeyA ctrl');
  window.dispatchEvent(new Event('blur'));
  expect(calls.slice(2)).toEqual(['test down', 'test up']);
  Hotkeys.remove('test');
});

// These actions work without being registered in the test. The whole sequence with Alt and Tab may
// give only one event, "coreMenu up".
test('core keys', () => {
  press('down NumpadEnter', 'up NumpadEnter', 'down AltLeft alt', 'down Tab alt', 'up AltLeft');
  expect(calls).toEqual(['coreMainAction down', 'coreMenu up']);
  const [plus] = Hotkeys.parseToKeys('Plus');
  // "+" joins the keys of a combination in key texts, so the key itself is written "Plus". Both
  // codes that can produce the character must lead to the same configuration.
  for (const code of ['Equal', 'NumpadAdd']) {
    const event = new KeyboardEvent('keydown', { code, key: '+' });
    expect(Hotkeys.normalizeKeyData(Hotkeys.extractKeyData(event)).config).toBe(plus!.config);
  }
});

// Switching off "gameQuick" silences "gameQuick0", while the same call for "core" has no effect on
// Enter. Under the lock, Enter fires nothing, but both of its events are still prevented.
test('a group disables its actions, except for the core group', () => {
  Hotkeys.register('gameQuick0', 'KeyQ');
  Hotkeys.group('gameQuick', false);
  Hotkeys.group('core', false);
  press('down KeyQ', 'up KeyQ', 'down Enter', 'up Enter');
  expect(calls).toEqual(['coreMainAction down']);
  Hotkeys.lockHotkeys();
  expect(press('down Enter', 'up Enter')).toHaveLength(2);
  // The lock and the group state live in the shared `Hotkeys`, so they are restored for the tests
  // that follow.
  Hotkeys.unlockHotkeys();
  Hotkeys.group('gameQuick', true);
  expect(calls).toHaveLength(1);
});

test('key texts', () => {
  // The round trip drops the spaces and keeps "Ctrl" of "Ctrl:Cmd" in this environment.
  expect(Hotkeys.parseFromKeys(Hotkeys.parseToKeys('Ctrl:Cmd+KeyC, Alt,Shift + Enter'))).toBe(
    'Ctrl+KeyC,Alt,Shift+Enter',
  );
  const labels = Hotkeys.parseToKeys('Ctrl+Alt,Ctrl+KeyA,Digit5,Minus').map(Hotkeys.prettyPrintKey);
  expect(labels).toEqual(['Ctrl + Alt', 'Ctrl + A', '5', "' - '"]);
  Hotkeys.register('test', 'KeyT');
  // `update` tells whether the keys have changed: the same key gives false, another key or no key
  // gives true.
  expect([Hotkeys.update('test', 'KeyT'), Hotkeys.update('test', 'KeyU'), Hotkeys.update('test')]).toEqual([
    false,
    true,
    true,
  ]);
});

test('the last added visible target receives a hotkey first and may stop it', () => {
  const stage = {};
  const target = (name: string, extra = {}) => {
    const caller = Object.assign(new EventCaller(), extra);
    // Each target records its name when it is reached, and stops the event if `stop` names it.
    caller.addEvent('hotkey', (_type: string, _target: unknown, data: { stop?: string }) => {
      calls.push(name);
      if (data.stop === name) (data as unknown as Event).stopPropagation();
    });
    return caller;
  };
  const list = new FocusList(stage);
  const old = target('old');
  const young = target('young');
  const hidden = target('hidden', { IDisplayObject: true, visible: false, parent: stage });
  // Adding `old` a second time doesn't move it to the front, so `young` is still reached before
  // it.
  for (const each of [old, young, hidden, old]) list.add(each);
  const data = { stop: 'young', $_stopPropagation: false, stopPropagation: () => {} };
  data.stopPropagation = () => void (data.$_stopPropagation = true);
  list.propagateEvent('hotkey', data);
  expect(calls).toEqual(['young']);
  // `young` has high priority although `hidden` was added after it, because an invisible target
  // doesn't take the place of those below.
  expect([old, young, hidden].map(each => list.isHighPriority(each))).toEqual([false, true, true]);
  const covered = target('covered', { IDisplayObject: true, visible: true, parent: stage });
  list.add(covered);
  // Two newer targets must be skipped as well: `covered` is rejected by `reaches`, and `locked`
  // has a parent that doesn't let its children interact. The event therefore goes to `young`
  // again.
  list.reaches = each => each !== covered;
  const locked = { interactiveChildren: false, parent: stage };
  list.add(target('locked', { IDisplayObject: true, visible: true, parent: locked }));
  list.propagateEvent('hotkey', data);
  expect(calls).toEqual(['young', 'young']);
  // Either event, "destroyed" or "destroying", removes a target from the list.
  young.callEvent('destroyed');
  expect(list.isHighPriority(old)).toBe(true);
  hidden.callEvent('destroying');
  expect([young, hidden].map(each => list.has(each))).toEqual([false, false]);
});

test('back closes the last opened element', () => {
  const list = new BackList();
  const things = ['page', 'panel', 'dialog'].map(name => ({
    temporary: name === 'panel',
    back: () => void calls.push(name),
  }));
  for (const thing of things) list.add(thing);
  list.closeTemporary();
  list.back();
  // The size is read before the two `back` calls in this array, when only the page is left.
  // `calls` is compared after them, so it already contains "page". The last call finds an empty
  // list and returns undefined.
  expect([calls, list.size, list.back(), list.back()]).toEqual([
    ['panel', 'dialog', 'page'],
    1,
    things[0],
    undefined,
  ]);
});
