// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { TextInput } from '../../controls/inputs/TextInput';
import { useControls } from '../../controls/testControls';
import { AppInfo } from '../../core/environment/AppInfo';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import { Resolution } from '../../display/stage/Resolution';
import { LoginAuthScreen } from './LoginAuthScreen';

const scene = useControls();

// In each row, the first object becomes the owner's `application` and the second is spread over
// the owner itself, because `switching` is read on both.
it.each([
  ['the form is ready', {}, {}, 1],
  ['it waits for an answer', { waiting: true }, {}, 0],
  ['the lobby is sliding in', { switching: true }, {}, 0],
  ['the next step is sliding in', {}, { switching: true }, 0],
  ["the operator's page covers the form", { covered: true }, {}, 0],
])('Enter only logs in when the form is ready: %s', (_when, application, page, times) => {
  Resolution.attach(Resolution.stage);
  const screen = new LoginAuthScreen({ application, ...page } as never);
  const logIn = vi.spyOn(screen, 'actionLogin').mockReturnValue();
  // With `configurate` replaced, the test itself has to supply the elements that the screen looks
  // up.
  vi.spyOn(screen, 'configurate').mockReturnValue();
  scene.stage.addChild(screen);
  screen['_elements'].set('buttonLogin', Object.assign(new TButton(), { action: 'login' }));
  // The empty `key` object has no `repeat`, so this counts as a first press and not as a held key.
  screen['eventListenerHotkey']('', undefined, { action: HotkeyCoreAction.MAIN_ACTION, key: {} } as never);
  expect(logIn).toHaveBeenCalledTimes(times);
});

// The last value is the index of the focused input. -1 is what `findIndex` returns if none has the
// focus.
it.each([
  ['both inputs are empty', ['', ''], {}, false, 0],
  ['the name is filled in', ['anna', ''], {}, false, 1],
  ['the password was refused', ['anna', 'wrong'], {}, false, 1],
  ['the second input is hidden', ['anna', ''], { visible: false }, false, 0],
  ['a keyboard would cover the form', ['', ''], {}, true, -1],
])('the cursor is in the input that the player needs next: %s', (_when, texts, second, handheld, focused) => {
  Resolution.attach(Resolution.stage);
  vi.spyOn(AppInfo, 'handheld', 'get').mockReturnValue(handheld);
  const screen = new LoginAuthScreen({ application: {} } as never);
  vi.spyOn(screen, 'configurate').mockReturnValue();
  const inputs = texts.map(text => scene.show(new TextInput(), { text }));
  Object.assign(inputs[1]!, second);
  for (const [index, input] of inputs.entries()) screen['_elements'].set(`input${index}`, input);
  // `resume` ends with the focus logic, so no key or session event is needed here.
  screen.resume();
  expect(inputs.findIndex(input => input.focused)).toBe(focused);
  // The selection is only checked where there is text: 'wrong' must be selected from 0 to 5. An
  // index of -1 gives undefined and an empty text gives 0, and both skip the check.
  const end = texts[focused]?.length;
  if (end) expect(Resolution.stage.focus).toMatchObject({ selectionStartIndex: 0, selectionEndIndex: end });
});
