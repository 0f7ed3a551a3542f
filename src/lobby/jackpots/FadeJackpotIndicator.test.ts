// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest';
import { ServerImage } from '../../controls/images/ServerImage';
import { trace, useControls } from '../../controls/testControls';
import { openSession } from '../../format/testSession';
import type { Jackpot } from '../../net/parsers/records/NetworkDataParser.promotions';
import { FadeJackpotIndicator } from './FadeJackpotIndicator';
import { JackpotReels } from './JackpotReels';

const scene = useControls(`
  <control class="FadeJackpotIndicator"><iconSize width="40" height="40"/></control>
  <control class="JackpotReels" digitWidth="20" separatorWidth="10" smallSymbolWidth="10"/>`);
beforeEach(() => openSession());

// The width of 150 less the icon's 40 leaves 110 for the reels. Four digits take 4 * 20 = 80 of
// that, but seven need 140, so the long amount hides the icon and gets the full 150.
it.each([
  [1500, true, 110],
  [1_500_000, false, 150],
])('for an amount of %d, the icon is visible: %s, also after a fade out and in', (amount, fits, room) => {
  const look = { theme: 'com', skin: 'own', format: 'own', width: 150, height: 60 };
  const indicator = scene.show(new FadeJackpotIndicator(), look);
  const heard = trace(indicator, 'hide', 'complete');
  indicator.data = { type: 'BountyJackpot', name: 'B', amount, wallet: 'USD', bannerColor: '' } as Jackpot;
  // Hiding gives the reels back to the pool after the fade, so the following show has to fetch and
  // lay out reels again. The expected events prove that both fades ran to their end, in this
  // order.
  indicator.hide();
  scene.wait(400);
  indicator.show();
  scene.wait(400);
  expect([
    indicator.children.find(part => part instanceof ServerImage)!.visible,
    indicator.children.find(part => part instanceof JackpotReels)!.width,
    heard,
  ]).toEqual([fits, room, ['hide', 'complete']]);
});
