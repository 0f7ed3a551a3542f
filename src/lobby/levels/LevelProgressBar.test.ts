// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { Label } from '../../controls/labels/Label';
import { useControls } from '../../controls/testControls';
import type { LevelProgress } from '../../sessions/lobby/player/levelProgress';
import { LevelProgressBar } from './LevelProgressBar';
import { ProgressBarAnimated } from './ProgressBarAnimated';

const scene = useControls('<control class="LevelProgressBar"><iconSize width="20" height="20"/></control>');

// One new range is longer than the old one of 100 and one is shorter; the bar must fill completely
// in both.
it.each([200, 50])(
  'with a new level at %d points, the bar fills up and shines, and then shows the level',
  max => {
    const bar = scene.show(new LevelProgressBar(), { theme: 'com', skin: 'own', width: 100, height: 20 });
    const after = (time: number) => {
      scene.wait(time);
      return [
        bar.children.find(child => child instanceof Label)!.label,
        Math.round(bar.children.find(child => child instanceof ProgressBarAnimated)!.maskWidth),
      ];
    };
    const tell = (level: number, current: number, points: number) => {
      bar.data = { level, current, max: points, isLastLevel: false, obtainedPrizes: [{}] } as LevelProgress;
      scene.stage.pass();
    };
    // The first record appears without animation, so 40 of 100 is there at once.
    tell(3, 40, 100);
    expect(after(0)).toEqual(['3', 40]);
    tell(4, max / 10, max);
    expect(after(50)).toEqual(['3', 40]);
    expect(after(1100)).toEqual(['3', 100]);
    // 6450 ms after the new record the light effect, 5.5 seconds long, is still running and holds
    // back the new level.
    expect(after(5300)).toEqual(['3', 100]);
    // Carries the clock past the effect. The next step lets the bar run to 10 percent of the new
    // range, after which the level is shown.
    after(200);
    expect(after(300)).toEqual(['4', 10]);
  },
);
