// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DynamicAtlas } from './DynamicAtlas';
import { DynamicAtlasVector } from './DynamicAtlasVector';
import { TextureRegistry } from './TextureRegistry';

/**
 * The mocked atlas class records its class name, id and initial size here. The array is hoisted
 * because vi.mock runs before the imports, where an ordinary constant would not exist yet.
 */
const made = vi.hoisted(() => [] as [string, string, number][]);
vi.mock('./DynamicAtlas', () => ({
  DynamicAtlas: class {
    images = new Set<string>();
    constructor(id: string, size: number) {
      // DynamicAtlasVector reaches this constructor too and records its own name, which shows the
      // class that was chosen.
      made.push([this.constructor.name, id, size]);
    }
    hasImage = (id: string) => this.images.has(id);
    removeImage = (id: string) => void this.images.delete(id);
    getOrCreateImage = (id: string) => this.images.add(id) && { source: this };
  },
}));

const canvas = document.createElement('canvas');
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('a texture is released shortly after its last use', async () => {
  for (const atlas of [undefined, 'own']) {
    const { source } = await TextureRegistry.receiveTexture(canvas, 'image', atlas);
    TextureRegistry.getTexture('image', atlas);
    // Two uses are open, so this leaves a count of 1 and even 1000 ms release nothing.
    TextureRegistry.unregisterTexture('image', atlas);
    vi.advanceTimersByTime(1000);
    // The count reaches 0 and the 150 ms delay starts. The request after 100 ms cancels it, so the
    // last return starts a new full delay, which 200 ms exceed.
    TextureRegistry.unregisterTexture('image', atlas);
    vi.advanceTimersByTime(100);
    expect(TextureRegistry.getTexture('image', atlas)?.source).toBe(source);
    TextureRegistry.unregisterTexture('image', atlas);
    vi.advanceTimersByTime(200);
    expect(TextureRegistry.getTexture('image', atlas)).toBeUndefined();
  }
});

test('the initial size of a run-time atlas depends on its content', () => {
  made.length = 0;
  const ask = (id: string, vector = false) =>
    TextureRegistry.receiveTextureDynamic(canvas, 'image', id, vector);
  ['icons', 'avatars', 'mine'].forEach(id => ask(id));
  ask('svg', true);
  // The atlas 'icons' already exists, so the vector flag has no effect and no fifth entry is
  // recorded.
  ask('icons', true);
  expect(made).toEqual([
    [DynamicAtlas.name, 'icons', 256],
    [DynamicAtlas.name, 'avatars', 512],
    [DynamicAtlas.name, 'mine', 512],
    [DynamicAtlasVector.name, 'svg', 256],
  ]);
});
