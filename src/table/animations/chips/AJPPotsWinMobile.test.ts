// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import { useTestStage } from '../../../framework/components/testStage';
import type { TableChipElements } from '../../scene/TableChipElements';
import { TableContent } from '../../scene/TableContent';
import { AJPPotsWinMobile } from './AJPPotsWinMobile';

let stage: ReturnType<typeof useTestStage>;
beforeEach(() => {
  vi.useFakeTimers();
  stage = useTestStage();
  vi.spyOn(SkinsManager, 'getSkin').mockReturnValue(undefined);
  // Takes GSAP off its own ticker, so its time moves only through `pass`.
  gsap.ticker.remove(gsap.updateRoot);
});
afterEach(() => void vi.useRealTimers());

/**
 * Moves three clocks in steps of 50 ms: timers, GSAP and the frames of the stage. One second is 20
 * steps, so 11.5 s take 230.
 */
function pass(seconds: number): void {
  for (let step = 0; step < seconds * 20; step++) {
    vi.advanceTimersByTime(50);
    gsap.updateRoot(gsap.globalTimeline.time() + 0.05);
    for (const frame of ['enterFrame', 'frame']) stage.callEvent(frame);
  }
}

/**
 * The only seat isn't a main seat, so the show has no label. This leaves two children in the table
 * content, with the rain first, which is why `chips` counts the children of index 0.
 */
function begin() {
  const [tableContent, seat, play, done] = [
    stage.addChild(new TableContent()),
    { state: 'active' },
    vi.fn(),
    vi.fn(),
  ];
  const show = new AJPPotsWinMobile();
  const pots = { single: { main: { x: 0, y: 0 } } };
  show.init({
    tableContent,
    pots,
    seats: [seat],
    audioPlayer: { play },
    theme: '',
  } as unknown as TableChipElements);
  show.addEvent('action', (_type, _show, { action }) => done(action));
  show.distribute({ jackpotName: '', jackpotWinner: [{ seat: 0, paidAmount: 12_000 }] });
  const state = () => [seat.state, tableContent.children.length, done.mock.calls.flat()];
  return { show, state, play, chips: () => tableContent.children[0]!.children.length };
}

// The rain starts after 0.9 + 3.5 + 0.6 = 5 s. The last of 12 drops follows 11 * 0.33 s later, at
// 8.63 s, and gathering starts 2.83 s after that, at about 11.46 s. So at 11.5 s all chips still
// exist, and by 13 s the show is over.
it('shows 1200 chips with twelve sounds, and lets the table continue after twelve seconds', () => {
  const { state, play, chips } = begin();
  pass(11.5);
  expect([...state(), chips(), play.mock.calls.length]).toEqual(['limit', 2, [], 1200, 12]);
  pass(1.5);
  expect(state()).toEqual(['active', 0, ['jackpotDistribute']]);
});

// The times hit different phases: the picture fading in, the picture standing still, and the chips
// falling. The 13 s afterwards would reveal a timer or sound that outlived `stop`.
it.each([0.5, 3, 6])('removes everything and reports nothing if it is stopped after %d s', seconds => {
  const { show, state, play } = begin();
  pass(seconds);
  show.stop();
  play.mockClear();
  pass(13);
  expect([...state(), play.mock.calls]).toEqual(['active', 0, [], []]);
});
