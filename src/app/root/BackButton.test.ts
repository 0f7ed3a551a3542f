// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { Hotkeys } from '../../display/input/Hotkeys';
import { BackList } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { holdServices } from '../../services/NetworkServices';
import type { PokerMobilePage } from '../../shell/pages/PokerMobilePage';
import { BackButton } from './BackButton';
import { followBrowserBack } from './followBrowserBack';
import { followEscape } from './followEscape';

afterEach(() => void vi.restoreAllMocks());

// The times are those of the presses in ms. At 999 the first of three presses is less than 1000 ms
// old, so the client closes. At 1001 it isn't, and the press just goes back. With two presses only
// the warning counts: 2999 is within its 3000 ms, while 3001 warns anew.
test.each([
  ['three presses within a second close the client', true, false, [0, 500, 999], 'back back exit'],
  ['a player in a game is asked first', true, true, [0, 500, 999], 'back back ask'],
  ['three slower presses only go back', true, false, [0, 500, 1001], 'back back back'],
  ['on the first page, the second press closes the client', false, false, [0, 2999], 'back warn back exit'],
  ['a late second press warns again', false, false, [0, 3001], 'back warn back warn'],
])('%s', (_name, canGoBack, playing, times, expected) => {
  // With an empty back list there is nothing to close, so a press goes on to backAction() and, if
  // that returns false, to the warning.
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
  const lobby = { myGames: { hasActive: playing } };
  holdServices({ networks: { tables: [], leaving: new Map(), lobby } } as never);
  const steps: string[] = [];
  const currentPage = { showLogoutWarning: () => void steps.push('warn') } as PokerMobilePage;
  const button = new BackButton(
    { currentPage, covered: false },
    {
      askToLogOut: () => void steps.push('ask'),
      // Records the call and then returns canGoBack through the comma operator.
      backAction: () => (steps.push('back'), canGoBack),
      closeApplication: () => void steps.push('exit'),
    },
  );
  for (const time of times) {
    // press() and warn() both read the clock, so it stands still during a press.
    vi.spyOn(performance, 'now').mockReturnValue(time);
    button.press();
  }
  expect(steps.join(' ')).toBe(expected);
});

test('back closes no dialog that the player cannot see', () => {
  const list = new BackList();
  const stage = new InteractiveContainer();
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(list);
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as never);
  const currentPage = stage.addChild(new InteractiveContainer());
  // Two tables on the current page. The system layer below is a child of the stage, outside the
  // page.
  const [front, behind] = [0, 1].map(() => currentPage.addChild(new InteractiveContainer()));
  const system = stage.addChild(new InteractiveContainer());
  const closed: string[] = [];
  const open = (name: string, target: InteractiveContainer) =>
    list.add(Object.assign(target, { temporary: false, back: () => void closed.push(name) }));
  // The order matters, because "back" starts with what was opened last: rebuy, then buy-in, then
  // menu.
  open('menu', system);
  open('buy-in', front!.addChild(new InteractiveContainer()));
  open('rebuy', behind!.addChild(new InteractiveContainer()));
  behind!.visible = false;
  const application = { currentPage, covered: true };
  // The router can be empty, since close() never uses it.
  const button = new BackButton(application as never, {} as never);
  // The page is covered, so both table dialogs are passed over and the older menu closes.
  expect([button.close(), closed]).toEqual([true, ['menu']]);
  application.covered = false;
  // Uncovered, the buy-in closes. The rebuy is still behind a hidden table, so the second call
  // finds nothing.
  expect([button.close(), button.close(), closed]).toEqual([true, false, ['menu', 'buy-in']]);
  behind!.visible = true;
  // Now another page is shown.
  stage.removeChild(currentPage);
  // The rebuy's table is visible again, but its page is off the stage, and that alone keeps the
  // dialog from closing.
  expect(button.close()).toBe(false);
  stage.addChild(currentPage);
  expect([button.close(), closed]).toEqual([true, ['menu', 'buy-in', 'rebuy']]);
});

// The screens column decides whether Escape may go back after close() has found nothing: with 2 it
// does, with 1 it stops there.
test.each([
  ['closes what is open', true, 2, 'close'],
  ['goes back from a screen that covers another', false, 2, 'close back'],
  ['never leaves a page', false, 1, 'close'],
])('Escape %s', (_name, open, screens, expected) => {
  vi.spyOn(console, 'log').mockReturnValue();
  const steps: string[] = [];
  // Each step notes its name and gives a fixed answer, so the joined names show both which calls
  // were made and their order.
  const step = (name: string, done: boolean) => () => (steps.push(name), done);
  // Despite its name, this spies on addEvent. It keeps the listener that followEscape() registers,
  // so that the last line can remove it and later tests don't trigger it.
  const remove = vi.spyOn(Hotkeys.status, 'addEvent');
  followEscape({ close: step('close', open) }, { screens }, { backAction: step('back', true) });
  // Sends a whole key press. The steps appear once in the expected text, so down and up together
  // must count as one press.
  for (const type of ['keydown', 'keyup'])
    window.dispatchEvent(new KeyboardEvent(type, { code: 'Escape', key: 'Escape' }));
  expect(steps.join(' ')).toBe(expected);
  Hotkeys.status.removeEvent('hotkey', remove.mock.lastCall![1]);
});

test.each([
  ['closes what is open', { isOpen: true }, 'close'],
  ['goes back one step', {}, 'close back'],
  ["does nothing on the lobby's first screen", { atLobby: true }, 'close'],
  ['warns at the login before it closes the client', { isLast: true }, 'close back warn'],
])(
  "the browser's back button %s",
  (_name, { isOpen, atLobby, isLast }: Record<string, boolean>, expected) => {
    const steps: string[] = [];
    const step = (name: string, done: boolean) => () => (steps.push(name), done);
    const leave = vi.spyOn(history, 'back').mockReturnValue();
    // backAction() returns false only in the isLast row, which is the one that must lead to the
    // warning.
    const router = { atLobby: !!atLobby, backAction: step('back', !isLast) };
    followBrowserBack(
      { close: step('close', !!isOpen), warn: step('warn', true) },
      router,
      new EventCaller(),
    );
    window.dispatchEvent(new PopStateEvent('popstate', { state: 'behind' }));
    // The count of 0 means that no row may move the browser's history further, not even the one
    // that warns.
    expect([steps.join(' '), leave.mock.calls.length]).toEqual([expected, 0]);
  },
);
