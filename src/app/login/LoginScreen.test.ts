// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { TButton } from '../../controls/buttons/TButton';
import { useControls } from '../../controls/testControls';
import { HotkeyCoreAction } from '../../display/input/HotkeyCore';
import { Resolution } from '../../display/stage/Resolution';
import { LoginAuthScreen } from './LoginAuthScreen';

const scene = useControls();

it.each([
  ['the form is at rest', {}, {}, 1],
  ['it waits for an answer', { waiting: true }, {}, 0],
  ['the lobby is sliding in', { switching: true }, {}, 0],
  ['a further step is sliding in', {}, { switching: true }, 0],
])('Enter logs in or not when %s', (_when, application, page, times) => {
  Resolution.attach(Resolution.stage);
  const screen = new LoginAuthScreen({ application, ...page } as never);
  const logIn = vi.spyOn(screen, 'actionLogin').mockReturnValue();
  vi.spyOn(screen, 'configurate').mockReturnValue();
  scene.stage.addChild(screen);
  screen['_elements'].set('buttonLogin', Object.assign(new TButton(), { action: 'login' }));
  screen['eventListenerHotkey']('', undefined, { action: HotkeyCoreAction.MAIN_ACTION, key: {} } as never);
  expect(logIn).toHaveBeenCalledTimes(times);
});
