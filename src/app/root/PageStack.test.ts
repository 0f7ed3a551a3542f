// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { useTestStage } from '../../framework/components/testStage';
import type { IApplication } from '../../shell/pages/IApplication';
import { PokerMobilePage } from '../../shell/pages/PokerMobilePage';
import { PokerMobileScreen } from '../../shell/pages/PokerMobileScreen';
import { ScreensMap } from '../../shell/pages/ScreensMap';
import { ScreensPage } from '../../shell/pages/ScreensPage';
import { PageStack } from './PageStack';
import { WaitingReasons } from './WaitingReasons';

/**
 * Runs the page stack, and a page made of screens, through opening, going back, swapping and
 * failing to load. The pages and screens are real subclasses that skip their build and write each
 * lifecycle call to `steps`, which the tests compare with the expected order. An id in `stuck`
 * keeps its page or screen loading, so that a test can interrupt the switch or let it time out.
 * Time moves only when a test asks: `run` settles the stage and the slides, while advancing the
 * fake timers by seconds reaches the loading limits.
 */
let stage: ReturnType<typeof useTestStage>;
let stack: PageStack;
let reasons: WaitingReasons;
let steps: string[];
/** Ids of the pages and screens that never finish loading. */
let stuck: string[];
/**
 * Time of the gsap root in seconds. It is not reset between tests, because gsap is shared by them
 * and its time must not run backwards.
 */
let clock = 0;

/** Makes a page or screen skip its build, and records its lifecycle. */
function bare<T extends abstract new (...args: any[]) => PokerMobilePage | PokerMobileScreen>(type: T): T {
  // Only the prototype of the given class is changed. The methods it inherits stay as they are for
  // other classes.
  const own = type.prototype as Record<string, (...args: unknown[]) => void>;
  own['build'] = own['recreateLayout'] = () => {};
  for (const step of [
    'create',
    'start',
    'stop',
    'close',
    'pause',
    'resume',
    'destructor',
    'initializeComplete',
  ]) {
    const base = own[step];
    if (!base) continue;
    own[step] = function (this: { id: string }, ...args) {
      // Looked up at each call, so a test can block or release an id halfway. While blocked, the
      // real method is not reached.
      if (step === 'initializeComplete') return stuck.includes(this.id) || base.apply(this, args);
      // An exclamation mark means that the first argument was truthy: `y stop!` stands for
      // `stop(true)`. The step is noted before the real method runs, so calls made inside it come
      // later in the list.
      steps.push(`${this.id} ${step}${args[0] ? '!' : ''}`);
      base.apply(this, args);
    };
  }
  return type;
}

const page = (id: string) =>
  bare(
    class extends PokerMobilePage {
      tourney?: string;
      get id() {
        return id;
      }
      override get fastInit() {
        return false;
      }
    },
  );
/**
 * Each call makes a class of its own. The stack looks for a pooled page with `instanceof`, so a
 * shared class would mix them up.
 */
const [A, B, C] = [page('A'), page('B'), page('C')];

for (const id of 'xyz') {
  // Registered by id, because the tests add screens by name.
  ScreensMap.classes[id] = bare(
    class extends PokerMobileScreen {
      get id() {
        return id;
      }
    },
  );
}

const Screens = bare(
  class extends ScreensPage {
    get id() {
      return 'S';
    }
    protected createMainScreen() {
      this.add('x');
    }
  },
);

/** Waits until the stage has settled and slides have ended. */
async function run(rounds = 6) {
  // Each round advances the timers by 0 ms but the slides by 0.7 s. Six rounds give 4.2 s of
  // animation without coming closer to a loading limit.
  while (rounds--) {
    stage.callEvent('await');
    await vi.advanceTimersByTimeAsync(0);
    gsap.updateRoot((clock += 0.7));
  }
}

/**
 * Ids from bottom to top: `AB` means that B lies on A. During a switch, the top one need not be
 * the current one yet.
 */
const ids = () => stack.views.map(view => view.id).join('');

beforeEach(() => {
  vi.useFakeTimers();
  // Detaches gsap from its own ticker, so that slides move only in `run`.
  gsap.ticker.remove(gsap.updateRoot);
  stage = useTestStage();
  reasons = new WaitingReasons();
  steps = [];
  stuck = [];
  // Takes the place of the application. Its waiting calls go to real reasons, where the tests read
  // whether the input is locked.
  const root = Object.assign(stage.addChild(new InteractiveContainer()), {
    theme: 'com',
    setWaiting: reasons.set.bind(reasons),
  });
  root.setSize(720, 1280);
  stack = new PageStack(root as unknown as IApplication);
});
afterEach(() => void vi.useRealTimers());

describe('pages', () => {
  beforeEach(async () => {
    stack.push(A, undefined, 'front', false);
    expect(reasons.locked).toBe(false);
    await run();
    // Drops the steps of the first page, so the lists in the tests begin with the switch itself.
    steps = [];
  });

  test('a new page starts after the old one is closed, and is reused the next time', async () => {
    stack.push(B, undefined, 'front', false);
    expect(reasons.busy).toBe(true);
    await run();
    expect(steps).toEqual(['A stop', 'B create', 'B pause', 'B resume', 'A close', 'B start']);
    stack.push(C, undefined, 'front', false);
    await run();
    const first = stack.current!.page!;
    // C leaves the stack here and goes to the pool. The next push of C must therefore return the
    // same page object.
    stack.back(1, { page: 'B', tourney: '7' }, 'back');
    await run();
    expect(stack.current!.page).toMatchObject({ id: 'B', tourney: '7', x: 0 });
    stack.push(C, undefined, 'front', false);
    await run();
    expect(stack.current!.page).toBe(first);
    expect(stack.views[1]!.page).toHaveProperty('tourney', undefined);
    // With one page left, the pool is destroyed, which is why C is gone afterwards. A further step
    // back is refused.
    stack.back(0, undefined, 'back');
    await run();
    expect([ids(), first.destroyed, stack.back(-1, undefined, 'back')]).toEqual(['A', true, false]);
  });

  test('going back while a page is still being created returns immediately', async () => {
    stuck = ['B'];
    stack.push(B, undefined, 'front', false);
    // B is dropped and A, which still has its page, starts again within this call. That is why
    // nothing is awaited.
    stack.back(0, undefined, 'back');
    expect([ids(), stack.switcher.active, reasons.locked, steps.at(-1)]).toEqual([
      'A',
      false,
      false,
      'A start',
    ]);
  });

  test.each([
    ['added', false, 'A', false],
    ['swapped in', true, 'B', true],
  ])('a page that is %s and never loads fails after 40 seconds', async (_name, swap, left, fatal) => {
    const failed = vi.fn();
    stack.addEvent('failed', (_type, _stack, data) => failed(data));
    stuck = ['B'];
    // A swap takes A out of the stack at once, so B is the first page and its failure is fatal.
    // Otherwise A is still there to return to.
    stack.push(B, undefined, 'front', swap);
    await vi.advanceTimersByTimeAsync(39_999);
    expect(failed).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1);
    expect([ids(), failed.mock.calls]).toEqual([left, [[fatal]]]);
  });

  test.each([
    ['the lobby lets the player stay and try again', 1, 'ABC', 'C', false],
    ['the login is fatal', 0, 'A', undefined, true],
  ])('a failed return to %s', async (_where, index, left, current, fatal) => {
    stack.push(B, undefined, 'front', false);
    await run();
    stack.push(C, undefined, 'front', false);
    await run();
    const failed = vi.fn();
    stack.addEvent('failed', (_type, _stack, data) => failed(data));
    stuck = ['A', 'B'];
    steps = [];
    stack.back(index, undefined, 'back');
    await vi.advanceTimersByTimeAsync(40_000);
    expect([ids(), failed.mock.calls]).toEqual([left, [[fatal]]]);
    if (fatal) return;
    // C had already left the stack when the return began. After the failure it is put back on top
    // and started again, and B is closed but kept for another try.
    expect([stack.current!.id, steps]).toEqual([current, ['C stop', 'B create', 'B close', 'C start']]);
    stuck = [];
    stack.back(1, undefined, 'back');
    await run();
    expect([ids(), stack.current!.id]).toEqual(['AB', 'B']);
  });

  test('a manual switch waits until it is started', async () => {
    stack.push(B, undefined, 'manual', false);
    await run();
    expect([stack.switcher.waiting, stack.current!.id]).toEqual([true, 'A']);
    // Completes within the call, so B is current without another round.
    stack.switcher.start('instantly');
    expect([stack.switcher.active, stack.current!.id]).toEqual([false, 'B']);
  });
});

describe('screens', () => {
  let screens: ScreensPage;
  beforeEach(async () => {
    stack.push(Screens, undefined, 'front', false);
    await run();
    screens = stack.current!.page as ScreensPage;
    steps = [];
  });

  test('going back while a screen is still being created stops it only once', () => {
    stuck = ['y'];
    screens.add('y');
    screens.back();
    // The exact list matters: a second stop of the same screen would show up as another entry.
    expect(steps.filter(step => step.startsWith('y stop'))).toEqual(['y stop!']);
    expect([screens.currentScreen!.id, screens.size, screens.clickable]).toEqual(['x', 1, true]);
  });

  test('two quick steps back leave no screen behind', async () => {
    for (const id of 'yz') {
      screens.add(id);
      await run();
    }
    screens.back();
    // Comes while the first step back is still under way, so z must be stopped without waiting for
    // its slide.
    screens.back();
    await run();
    expect(screens.children).toEqual([screens.currentScreen]);
    expect([screens.currentScreen!.id, steps.includes('z stop!')]).toEqual(['x', true]);
  });

  test('if a screen fails, the one below is shown, even if it was never built', async () => {
    stuck = ['z'];
    screens.addEmpty('y');
    screens.add('z');
    await vi.advanceTimersByTimeAsync(33_000);
    expect(screens.currentScreen).toMatchObject({ id: 'y', x: 0, visible: true, parent: screens });
    expect([screens.size, steps.includes('z destructor'), steps.includes('y start')]).toEqual([
      2,
      true,
      true,
    ]);
  });

  test.each([
    ['replace another', 'z', () => screens.swap('z')],
    ['return', 'x', () => screens.back()],
  ])('if a screen fails to %s, the player stays where they are and can go back', async (_what, id, go) => {
    // The row names the screen that gets stuck: z is the newcomer of the swap, x the screen below
    // y.
    screens.add('y');
    await run();
    stuck = [id];
    go();
    await vi.advanceTimersByTimeAsync(33_000);
    const stays = [screens.currentScreen?.id, screens.size];
    stuck = [];
    screens.back();
    await run();
    expect([...stays, screens.currentScreen?.id, screens.size]).toEqual(['y', 2, 'x', 1]);
  });

  test('closing the page during a swap leaves no screen running', async () => {
    screens.swap('y');
    // One round only, so that the page is closed in the middle of the swap, with both screens
    // present.
    await run(1);
    stack.current!.stop();
    stack.current!.close();
    expect(steps).toEqual(expect.arrayContaining(['x stop!', 'y stop!']));
    expect(screens.children).toEqual([]);
  });

  test('an unknown screen does not change the page', () => {
    expect(() => screens.add('nowhere')).toThrow('screenshot map');
    // The error must come before the current screen is stopped, or the player would be left with a
    // stopped screen.
    expect(steps).toEqual([]);
  });
});
