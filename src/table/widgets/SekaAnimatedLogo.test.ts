// @vitest-environment happy-dom
import { gsap } from 'gsap';
import { expect, it, vi } from 'vitest';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { EventCaller } from '../../core/events/EventCaller';
import { useTestStage } from '../../framework/components/testStage';
import { SekaAnimatedLogo } from './SekaAnimatedLogo';

it('lights up at the start of a round, and removes itself at other games', () => {
  vi.spyOn(SkinsManager, 'getSkin').mockReturnValue(undefined);
  // Takes GSAP off its own ticker, so that time moves only when lightsAfter calls updateRoot.
  gsap.ticker.remove(gsap.updateRoot);
  const stage = useTestStage();
  const logo = stage.addChild(new SekaAnimatedLogo());
  const status = Object.assign(new EventCaller(), { isSeka: false });
  const lightsAfter = (seconds: number) => {
    gsap.updateRoot(gsap.globalTimeline.time() + seconds);
    // The first child is the unlit logo, so only the three light layers are compared.
    return logo.children.slice(1).map(({ alpha }) => Math.round(alpha));
  };
  logo.setGameInfo({ gameType: 'SEKA21' } as never, status as never);
  // A change of the watched field while it is false must not start the lights.
  status.callEvent('change', 'isSeka');
  expect(lightsAfter(2.3)).toEqual([0, 0, 0]);
  status.isSeka = true;
  status.callEvent('change', 'isSeka');
  // The steps add up to 2.3, 4.3 and 5.6 seconds: both neon layers lit, then gold alone, then all
  // dark after the last fade ends at 5.5.
  expect([2.3, 2, 1.3].map(lightsAfter)).toEqual([
    [1, 1, 0],
    [0, 0, 1],
    [0, 0, 0],
  ]);
  logo.setGameInfo({ gameType: 'OMAHA' } as never, status as never);
  expect(stage.children).toEqual([]);
});
