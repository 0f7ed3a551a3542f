// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { ServerAssets } from '../../assets/download/ServerAssets';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { useControls } from '../../controls/testControls';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import type { NewsItem } from '../../net/parsers/lobby/NewsDataParser';
import { LogoNewsMobile } from './LogoNewsMobile';
import { NewsBanner } from './NewsBanner';
import { NewsMobile } from './NewsMobile';
import { WelcomeNewsBanner } from './WelcomeNewsBanner';

/**
 * Supplies the stage and the clock that the tests below move forward by hand.
 */
const scene = useControls();
// Skins become plain backgrounds, so the tests depend on no skin source. Object() returns the same
// instance and merely loosens its type.
beforeEach(
  () => void vi.spyOn(SkinsManager, 'createSkin').mockImplementation(() => Object(new Background())),
);

const LOOK = { theme: 'com', skin: 'own', newsType: 'HOME', width: 700 };
/**
 * Makes one item per letter, so "abc" is a list of three.
 */
const news = (ids: string) => new ArrayCollection([...ids].map(id => ({ id, newsType: 'HOME' }) as NewsItem));

/**
 * Joins the ids of the visible banners in the order of the children, skipping hidden parts. The
 * result is empty if none is visible.
 */
const shown = ({ children }: NewsMobile) =>
  children
    .flatMap(part => (part.visible ? part.children : []))
    .flatMap(banner => (banner instanceof NewsBanner && banner.visible ? banner.newsId : []))
    .join('');

/**
 * Touches the carousel after 9 s, holds it for 2 s and drags it 300 px to the right. The callback
 * runs while the pointer is still down.
 */
function swipeBack(meanwhile = (_carousel: NewsMobile) => {}): NewsMobile {
  const carousel = scene.show(new NewsMobile(), { ...LOOK, dataProvider: news('abc') });
  carousel.start();
  scene.wait(9000);
  carousel.callEvent('mouseDown', { stageX: 100, subTargets: [] });
  // This passes the 10 s at which the carousel would otherwise move on, so it proves that a touch
  // holds it.
  scene.wait(2000);
  scene.stage.callEvent('mouseMove', { stageX: 400 });
  meanwhile(carousel);
  // Dragging back from the first item brings the last one into view beside it.
  expect(shown(carousel)).toBe('ac');
  scene.stage.callEvent('mouseUp', { stageX: 400 });
  // Leaves time for the carousel to settle after the release.
  scene.wait(500);
  return carousel;
}

it('the carousel stops during a touch, continues at its start after its end, and moves on 10 s after a swipe', () => {
  const carousel = swipeBack();
  // Together with the 500 ms in swipeBack(), 9.5 s have passed since the swipe, so c must still be
  // there. The next wait reaches 11 s, and after the last item comes a.
  scene.wait(9000);
  expect(shown(carousel)).toBe('c');
  scene.wait(1500);
  expect(shown(carousel)).toBe('a');
});

// The check for "ac" inside swipeBack() runs after the new list is set, so it also shows that the
// old banners stay during the drag.
it('news that arrives during a swipe is used after it', () =>
  expect(shown(swipeBack(carousel => (carousel.dataProvider = news('x'))))).toBe('x'));

it.each([
  [NewsMobile, false],
  [LogoNewsMobile, true],
])('without news, a carousel is hidden unless it has a logo (%#)', (Carousel, stays) => {
  const carousel = scene.show(new Carousel(), { ...LOOK, dataProvider: news('a') });
  expect([carousel.visible, shown(carousel)]).toEqual([true, 'a']);
  carousel.dataProvider = news('');
  // For the logo carousel, the second value proves that it stays visible without a banner. For a
  // hidden one, both values are false.
  expect([carousel.visible, carousel.visible && !shown(carousel)]).toEqual([stays, stays]);
});

it('a banner with two pictures loads both, and shows the one for the orientation', () => {
  const fetched = vi.spyOn(ServerAssets, 'receive').mockResolvedValue(Object(undefined));
  const upright = vi.spyOn(Resolution, 'isPortrait').mockReturnValue(true);
  // With String as the resolver, each address equals the id or URL it was made from.
  vi.spyOn(SkinsManager, 'getServerAssetUrl').mockImplementation(String);
  const banner = scene.show(new WelcomeNewsBanner(), { theme: 'com' });
  // The vertical picture has both an id and a URL, to show that the id wins. The horizontal one
  // has just a URL.
  const content = { verticalBannerId: 'tall', verticalBannerUrl: 'other', horizontalBannerUrl: 'wide' };
  banner.data = { id: '1', format: 'ORIENTED_BANNER', type: '', time: 0, priority: 0, content };
  // The first value is the address on display, and the other two are the requests made in advance.
  expect([banner.imageUrl, ...fetched.mock.calls.map(([, url]) => url)]).toEqual(['tall', 'tall', 'wide']);
  upright.mockReturnValue(false);
  scene.stage.callEvent('orientation');
  expect(banner.imageUrl).toBe('wide');
});
