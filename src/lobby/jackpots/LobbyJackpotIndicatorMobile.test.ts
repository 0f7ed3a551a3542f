// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { Button } from '../../controls/buttons/Button';
import { Label } from '../../controls/labels/Label';
import { tap, useControls } from '../../controls/testControls';
import type { DataWatcher } from '../../data/DataWatcher';
import { openSession } from '../../format/testSession';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { JackpotSlide } from './JackpotSlide';
import { LobbyJackpotIndicatorMobile } from './LobbyJackpotIndicatorMobile';

const scene = useControls();
beforeEach(() => openSession());

function show() {
  // Replaces the base method, so that tell can pass a fake watcher that has nothing but release.
  vi.spyOn(ComplexQVComponent.prototype, 'eventWatcherData').mockReturnValue();
  const banner = scene.show(new LobbyJackpotIndicatorMobile(), {
    theme: 'com',
    skin: 'own',
    jackpots: 'BountyJackpot',
    width: 400,
    height: 80,
  });
  let tapped: unknown;
  banner.addEvent('action', (_type, _banner, { jackpotId }) => (tapped = jackpotId));
  return {
    banner,
    // The banner adds its forward button last, so findLast finds that one.
    next: () => tap(banner.children.findLast(child => child instanceof Button)!),
    tell(...ids: string[]) {
      // The name equals the id, so state can compare the visible text with the raised id.
      const list = ids.map(id => ({ id, name: id, type: 'BountyJackpot', amount: 5, wallet: 'USD' }));
      banner.eventWatcherData({ release: () => list } as DataWatcher);
    },
    /** Returns the name in the banner, and the id that a tap raises. */
    state() {
      // Empty subTargets mean that no button was hit, so the banner raises its action. The resting
      // slide is the one at x 0.
      banner.callEvent('mouseClick', { subTargets: [] });
      const slide = banner.children.find(child => child instanceof JackpotSlide && child.x === 0);
      return [slide?.children.findLast(child => child instanceof Label)?.labelFormat, tapped];
    },
  };
}

it('rotating the phone completes the switch to the new jackpot, and the buttons still work', () => {
  const { banner, next, tell, state } = show();
  tell('a', 'b', 'c');
  next();
  scene.wait(200);
  // Only 200 ms of the 600 ms slide have passed, so the layout has to finish it.
  banner.setOrientation('Landscape');
  expect(state()).toEqual(['b', 'b']);
  // The first tap starts the slide to "c". The second comes during that slide and is ignored,
  // otherwise "a" would follow.
  next();
  next();
  scene.wait(700);
  expect(state()).toEqual(['c', 'c']);
  // The timer moves on from the last jackpot, and the iterator wraps round to "a".
  scene.wait(15_000);
  expect(state()).toEqual(['a', 'a']);
});

it('a single jackpot that arrives while a table is open is visible afterwards', () => {
  const { banner, tell, state } = show();
  // An inactive banner skips its rotation, except for a single jackpot, which must appear without
  // a slide.
  banner.stop();
  tell('a');
  banner.start();
  expect(state()).toEqual(['a', 'a']);
});
