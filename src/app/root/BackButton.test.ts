// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';
import { Hotkeys } from '../../display/input/Hotkeys';
import { BackList } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { holdServices } from '../../services/NetworkServices';
import type { PokerMobilePage } from '../../shell/pages/PokerMobilePage';
import { BackButton } from './BackButton';
import { followEscape } from './followEscape';

afterEach(() => void vi.restoreAllMocks());

test.each([
  ['three presses within a second leave', true, false, [0, 500, 999], 'back back exit'],
  ['who is in a game is asked first', true, true, [0, 500, 999], 'back back ask'],
  ['three slower ones only go back', true, false, [0, 500, 1001], 'back back back'],
  ['with nowhere to go, the second press leaves', false, false, [0, 2999], 'back warn back exit'],
  ['a late second press warns again', false, false, [0, 3001], 'back warn back warn'],
])('%s', (_name, canGoBack, playing, times, expected) => {
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
  holdServices({ networks: { tables: [], lobby: { myGames: { hasActive: playing } } } } as never);
  const steps: string[] = [];
  const currentPage = { showLogoutWarning: () => void steps.push('warn') } as PokerMobilePage;
  const button = new BackButton(
    { currentPage, covered: false },
    {
      askToLogOut: () => void steps.push('ask'),
      backAction: () => (steps.push('back'), canGoBack),
      closeApplication: () => void steps.push('exit'),
    },
  );
  for (const time of times) {
    vi.spyOn(performance, 'now').mockReturnValue(time);
    button.press();
  }
  expect(steps.join(' ')).toBe(expected);
});

test('back answers no dialog that the player cannot see', () => {
  const list = new BackList();
  const stage = new InteractiveContainer();
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(list);
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  const currentPage = stage.addChild(new InteractiveContainer());
  const [front, behind] = [0, 1].map(() => currentPage.addChild(new InteractiveContainer()));
  const system = stage.addChild(new InteractiveContainer());
  const closed: string[] = [];
  const open = (name: string, target: InteractiveContainer) =>
    list.add(Object.assign(target, { temporary: false, back: () => void closed.push(name) }));
  open('menu', system);
  open('buy-in', front!.addChild(new InteractiveContainer()));
  open('rebuy', behind!.addChild(new InteractiveContainer()));
  behind!.visible = false;
  const application = { currentPage, covered: true };
  const button = new BackButton(application as never, {} as never);
  expect([button.close(), closed]).toEqual([true, ['menu']]);
  application.covered = false;
  expect([button.close(), button.close(), closed]).toEqual([true, false, ['menu', 'buy-in']]);
  behind!.visible = true;
  // Another page has come.
  stage.removeChild(currentPage);
  expect(button.close()).toBe(false);
  stage.addChild(currentPage);
  expect([button.close(), closed]).toEqual([true, ['menu', 'buy-in', 'rebuy']]);
});

test.each([
  ['leads home from the list', true, true],
  ['leaves the list as it is while a table is asked for or comes', false, true],
  ['leaves the list as it is while another screen comes', true, false],
])('back %s', (_what, isFree, isPageFree) => {
  const list = new BackList();
  const stage = new InteractiveContainer();
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(list);
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  const application = stage.addChild(new InteractiveContainer());
  const currentPage = application.addChild(new InteractiveContainer());
  application.clickable = isFree;
  currentPage.clickable = isPageFree;
  const place = currentPage.addChild(new InteractiveContainer());
  const back = vi.fn();
  list.add(Object.assign(place, { temporary: false, isPlace: true, back }));
  const button = new BackButton({ currentPage, covered: false } as never, {} as never);
  const leads = isFree && isPageFree;
  expect([button.close(), back.mock.calls.length]).toEqual([leads, +leads]);
});

test.each([
  ['closes what is open', true, 2, 'close'],
  ['leaves a screen over another', false, 2, 'close back'],
  ['never leaves a page', false, 1, 'close'],
])('Escape %s', (_name, open, screens, expected) => {
  vi.spyOn(console, 'log').mockReturnValue();
  const steps: string[] = [];
  const step = (name: string, done: boolean) => () => (steps.push(name), done);
  const remove = vi.spyOn(Hotkeys.status, 'addEvent');
  followEscape({ close: step('close', open) }, { screens }, { backAction: step('back', true) });
  for (const type of ['keydown', 'keyup'])
    window.dispatchEvent(new KeyboardEvent(type, { code: 'Escape', key: 'Escape' }));
  expect(steps.join(' ')).toBe(expected);
  Hotkeys.status.removeEvent('hotkey', remove.mock.lastCall![1]);
});
