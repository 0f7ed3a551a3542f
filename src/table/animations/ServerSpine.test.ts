// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import { ServerAssets } from '../../assets/download/ServerAssets';
import { SkinsManager } from '../../assets/skins/SkinsManager';
import { SimpleSoundPlayer } from '../../assets/sound/SimpleSoundPlayer';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { useTestStage } from '../../framework/components/testStage';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import { ServerSpine } from './ServerSpine';

/**
 * Options of each Howl that was created. Vitest moves the mock above the imports, so the array has
 * to be hoisted with it to exist when the factory refers to it.
 */
const started = vi.hoisted(() => [] as unknown[]);

vi.mock('howler', () => ({
  Howler: {},
  Howl: class {
    constructor(options: unknown) {
      started.push(options);
    }
    /**
     * Returns the instance because the component chains the call of play to it.
     */
    once = () => this;
    play = () => 1;
  },
}));

/** Functions that finish a download, by address. */
const downloads = new Map<string, () => void>();

beforeEach(() => {
  useTestStage();
  started.length = 0;
  const archive = {
    read: (_type: string, path: string) => (path === 'audio/hit.mp3' ? 'data:hit' : undefined),
  };
  // Backslashes and the leading dot are intended: the component has to turn this folder into
  // 'audio/' to find 'audio/hit.mp3' in the archive.
  const armature = { skeleton: { data: { audioPath: '.\\audio\\' } } };
  // The clip is valid from the start, so a load doesn't wait for its event.
  const clip = { valid: true, armature, reset() {}, stop() {}, isPlaying: () => false };
  vi.spyOn(ClientAppearanceManager, 'isAnimationExist').mockReturnValue(true);
  vi.spyOn(SkinsManager, 'getServerAssetUrl').mockImplementation(String);
  vi.spyOn(SkinsManager, 'createSkin').mockImplementation(
    (_type, name) => Object.assign(new InteractiveContainer(), clip, { name }) as never,
  );
  // A download stays pending until the test calls the function stored under its address. The
  // mocked address equals the server id.
  vi.spyOn(ServerAssets, 'receive').mockImplementation(
    (_type, url) => new Promise(resolve => downloads.set(url, () => resolve(archive as never))),
  );
});

test('if two animations are requested, only the second one is shown, no matter which one loads first', async () => {
  const spine = new ServerSpine();
  spine.serverId = 'first';
  const first = spine.validate();
  spine.serverId = 'second';
  // The newer load finishes first. The older one then finds a higher load number and must leave
  // the shown clip alone.
  downloads.get('second')!();
  downloads.get('first')!();
  // The first promise was already answered with false when the second id was set.
  expect([await first, await spine.validate()]).toEqual([false, true]);
  expect(spine.children.map(child => child.label)).toEqual(['second']);
});

test('sounds of an archive are silent while sound is off or muted', async () => {
  const spine = new ServerSpine();
  spine.serverId = 'bomb';
  downloads.get('bomb')!();
  await spine.validate();
  // Only the last player gets as far as creating a sound, with a volume of 0.5 * 0.8 = 0.4.
  for (const switches of [{ enabled: false }, { muted: true }, { volume: 0.5 }]) {
    spine.audioPlayer = Object.assign(new SimpleSoundPlayer(), switches);
    spine.playSound({ name: 'hit', path: 'hit.mp3', volume: 0.8, balance: 0 });
  }
  expect(started).toEqual([{ src: ['data:hit'], format: ['mp3'], volume: 0.4 }]);
});
