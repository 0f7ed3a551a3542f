// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { ServerAssets } from '../../../assets/download/ServerAssets';
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import { useTestStage } from '../../../framework/components/testStage';
import { withTables } from '../../../sessions/table/testTable';
import { ServerSpine } from '../ServerSpine';
import { SpineUnit } from '../SpineUnit';
import { BombingPotsDistributor } from './BombingPotsDistributor';

withTables();
beforeEach(() => {
  useTestStage();
  vi.spyOn(SkinsManager, 'getServerAssetUrl').mockReturnValue('bomb');
  vi.spyOn(ServerSpine.prototype, 'validate').mockResolvedValue(true);
  vi.spyOn(ServerSpine.prototype, 'injectElement3D').mockReturnValue();
});

const ANIMATIONS = ['appearance', 'static', 'disappearance'];
/**
 * Call this inside a test, because it also replaces the `animations` getter for every SpineUnit.
 */
function archive(config: object, animations = ANIMATIONS) {
  vi.spyOn(SpineUnit.prototype, 'animations', 'get').mockReturnValue(animations);
  return Promise.resolve({ read: () => config });
}
/**
 * Needs fake timers. The async variant also lets promise callbacks run, so that a finished
 * download is handled.
 */
const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

/**
 * Starts a bomb pot of 3 with a time of 3000 ms, and returns once a download that is already
 * resolved has been processed.
 */
async function announce(download: Promise<unknown>) {
  vi.spyOn(ServerAssets, 'receive').mockReturnValue(download as never);
  // With play replaced, no animation ends by itself. The tests raise 'complete' on the banner
  // instead.
  const play = vi.spyOn(ServerSpine.prototype, 'play').mockReturnValue();
  const [done, showSimpleMessage] = [vi.fn(), vi.fn()];
  const layer = new BombingPotsDistributor();
  layer.setElements(new Map([['interaction', { showSimpleMessage }]]));
  layer.addEvent('action', done);
  layer.distribute('bomb_pots', { amount: 3, animationTimeout: 3000 });
  await pass(0);
  return { layer, done, showSimpleMessage, played: () => play.mock.calls.map(([name]) => name) };
}

// In the first case 2500 ms are left after the appearance, which the static animation fills. In
// the second the 3000 ms are already over at 3500, so it is skipped.
it.each([
  ['stays visible until its time is over', 500, ['appearance', 'static', 'disappearance']],
  ['disappears immediately if its appearance took too long', 3500, ['appearance', 'disappearance']],
])('the banner %s', async (_how, comesIn, animations) => {
  const skeletons = [{ name: 'wide', platform: 'desktop' }, { name: 'main' }];
  const { layer, done, played } = await announce(archive({ skeletons }));
  const banner = layer.children[0] as ServerSpine;
  await pass(comesIn);
  banner.callEvent('complete');
  await pass(3000);
  // The disappearance has started by now, but its end hasn't been reported yet.
  expect([played(), done.mock.calls.length]).toEqual([animations, 0]);
  // This ends the disappearance, which must report once and remove the banner.
  banner.callEvent('complete');
  expect([done.mock.calls.length, layer.children.length]).toEqual([1, 0]);
});

// The downloads are functions, so that each case sets its own mocks when it runs and not while the
// table is built.
it.each([
  ['has no archive', () => Promise.resolve(undefined), ['Bomb pot! Everyone posts 3 BB']],
  ['has no main skeleton', () => archive({ name: 'other' }), ['Bomb pot! Everyone posts 3 BB']],
  ['could not disappear', () => archive({ name: 'main' }, ['appearance']), ['Bomb pot! Everyone posts 3 BB']],
  ['is still loading', () => new Promise(() => {}), []],
])(
  'the table waits as long as the banner would be visible, if the banner %s',
  async (_why, download, messages) => {
    const { done, showSimpleMessage } = await announce(download());
    // 2990 and then 20 more milliseconds check both sides of the 3000 ms limit.
    await pass(2990);
    // The third argument of showSimpleMessage is the text. While the download is pending, no
    // message is expected.
    expect([showSimpleMessage.mock.calls.map(call => call[2]), done.mock.calls]).toEqual([messages, []]);
    await pass(20);
    expect(done).toHaveBeenCalledOnce();
  },
);

it('completes once if it is cleared while the banner is visible', async () => {
  const { layer, done } = await announce(archive({}));
  layer.clear();
  // Waits well past the 3000 ms, so that a timer left running would show up as a second call.
  await pass(5000);
  expect([done.mock.calls.length, layer.children.length]).toEqual([1, 0]);
});
