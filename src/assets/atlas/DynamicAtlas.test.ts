/*
 * Tests how images are packed into the canvases of a run-time atlas and which changes are
 * uploaded. Pixi, the stage, the canvas source and the browser globals are replaced by small
 * fakes; changes to the canvases go into `fake.log`, and texture events are heard through a real
 * event emitter. The tests compare positions, events and log entries. `beforeEach` empties the log
 * and supplies a new drawing context, so atlases of earlier tests don't hear the events of later
 * ones.
 */
import type { Texture } from 'pixi.js';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import type { AtlasSource } from './AtlasImage';
import { DynamicAtlas } from './DynamicAtlas';
import { DynamicAtlasNode } from './DynamicAtlasNode';

/**
 * Vitest moves `vi.mock` calls above the other statements, so data that their factories use is
 * created with `vi.hoisted`.
 */
const fake = vi.hoisted(() => ({
  stage: { valid: true, context: undefined as unknown },
  /** Log of the changes to the canvases. */
  log: [] as string[],
}));
vi.mock('../../display/stage/Resolution', () => ({ Resolution: fake }));
vi.mock('../../display/renderer/PatchedCanvasSource', () => ({
  PatchedCanvasSource: class {
    resolution: number;
    constructor(
      private readonly canvas: { width: number; height: number },
      options: { resolution: number },
    ) {
      this.resolution = options.resolution;
    }
    resize(width: number, height: number, resolution = this.resolution) {
      this.resolution = resolution;
      // Sizes come in units and the canvas counts pixels: 1024 units at a resolution of 2 make
      // 2048 pixels.
      this.canvas.width = width * resolution;
      this.canvas.height = height * resolution;
    }
    update() {
      fake.log.push('all');
    }
    updatePatches(patches: readonly { x: number; y: number }[]) {
      for (const { x, y } of patches) fake.log.push(`patch ${x},${y}`);
    }
  },
}));
vi.mock('pixi.js', async () => {
  const { EventEmitter } = await import('eventemitter3');
  return {
    Rectangle: class {
      constructor(
        public x: number,
        public y: number,
        public width: number,
        public height: number,
      ) {}
    },
    Texture: class extends EventEmitter {
      destroyed = false;
      constructor(options: object) {
        super();
        Object.assign(this, options);
      }
      update() {}
      destroy() {
        this.destroyed = true;
      }
    },
  };
});
vi.stubGlobal('ImageData', class {});
vi.stubGlobal('document', {
  createElement: () => ({
    getContext: () => ({ drawImage: () => {}, clearRect: () => fake.log.push('clear') }),
    remove: () => {},
  }),
});
vi.spyOn(QVLog, 'info').mockImplementation(() => {});

const image = (width: number, height = width) =>
  ({ width, height, getContext: () => null }) as unknown as AtlasSource;
const place = (texture: Texture | undefined) => texture && [texture.frame.x, texture.frame.y];
function listen(texture: Texture, type: string) {
  const heard = vi.fn();
  // The cast only satisfies Pixi's types, which don't know the events of the atlas.
  texture.on(type as 'update', heard);
  return heard;
}

beforeEach(() => {
  fake.log.length = 0;
  Object.assign(fake.stage, { valid: true, context: new EventCaller() });
});

describe('packing', () => {
  it('cuts the free space along its longer side', () => {
    const root = new DynamicAtlasNode(100, 100);
    const places: number[][] = [];
    const insert = (width: number, height: number) =>
      !!root.insert(width, height, { moveTo: (x, y) => places.push([x, y]) });
    // The fourth image, 30 by 45, goes into the free 40 by 50 at (60, 50) and leaves 10 across and
    // 5 down. More is left across, so the cut runs down the full height and keeps a strip of 10 by
    // 50 at (90, 50). The fifth image fills it exactly, and the sixth is one pixel too wide.
    const sizes = [
      [60, 50],
      [60, 50],
      [40, 50],
      [30, 45],
      [10, 50],
      [11, 50],
    ];
    expect(sizes.map(([width, height]) => insert(width!, height!))).toEqual([
      true,
      true,
      true,
      true,
      true,
      false,
    ]);
    expect(places).toEqual([
      [0, 0],
      [0, 50],
      [60, 0],
      [60, 50],
      [90, 50],
    ]);
  });

  it('has room only if one free rectangle is large enough', () => {
    const root = new DynamicAtlasNode(100, 100);
    // Leaves two free rectangles, 100 by 80 below and 70 by 20 to the right. An image of 70 by 81
    // would need parts of both.
    root.insert(30, 20, { moveTo: () => {} });
    expect(root.hasRoom(100, 80)).toBe(true);
    expect(root.hasRoom(70, 81)).toBe(false);
    root.insert(100, 80, { moveTo: () => {} });
    expect(root.hasRoom(70, 20)).toBe(true);
    expect(root.hasRoom(71, 20)).toBe(false);
  });

  it('joins free halves again', () => {
    const root = new DynamicAtlasNode(100, 100);
    const object = { moveTo: () => {} };
    root.insert(10, 20, object);
    expect(root.remove(object)).toBe(true);
    expect(root.remove(object)).toBe(false);
    // An image as large as the whole square fits only once the cuts are undone, and the node
    // returned is then the root itself.
    expect(root.insert(100, 100, object)).toBe(root);
  });
});

describe('DynamicAtlas', () => {
  it('waits until there is a renderer', () => {
    fake.stage.valid = false;
    const atlas = new DynamicAtlas('icons');
    // The refused call must leave nothing behind, as the same id succeeds once the stage is valid.
    expect(atlas.getOrCreateImage('a', image(10))).toBeUndefined();
    fake.stage.valid = true;
    const texture = atlas.getOrCreateImage('a', image(10));
    expect(place(texture)).toEqual([0, 0]);
    // A known id wins over the source, so the image of 20 pixels is ignored.
    expect(atlas.getOrCreateImage('a', image(20))).toBe(texture);
    expect(atlas.getOrCreateImage('b')).toBeUndefined();
  });

  it('uploads only new images if nothing moves', () => {
    const atlas = new DynamicAtlas('icons');
    atlas.getOrCreateImage('a', image(10));
    atlas.getOrCreateImage('b', image(10));
    // The 11 is the first image's width of 10 plus a gap of one pixel.
    expect(fake.log).toEqual(['patch 0,0', 'patch 11,0']);
  });

  it('grows and notifies the images that moved', () => {
    const atlas = new DynamicAtlas('icons');
    const first = atlas.getOrCreateImage('a', image(10))!;
    const refreshed = listen(first, 'refresh');
    const large = atlas.getOrCreateImage('b', image(600));
    expect([place(large), refreshed.mock.calls.length]).toEqual([[0, 11], 1]);
    // Changing the size of a canvas wipes it, so the whole canvas is uploaded again, not just a
    // patch for the new image.
    expect(fake.log.slice(-2)).toEqual(['clear', 'all']);
  });

  it('refuses images that are too large for a canvas', () => {
    const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
    const atlas = new DynamicAtlas('icons');
    expect(atlas.getOrCreateImage('a', image(2048))).toBeUndefined();
    expect(error.mock.calls[0]![0]).toBe('[skins][atlas] Source size more than maximum 2048, a[icons]');
    expect(atlas.getOrCreateImage('thin', image(10, 0))).toBeUndefined();
    expect(['a', 'thin'].some(id => atlas.hasImage(id))).toBe(false);
    // With the gap of one pixel, 2047 fills exactly 2048, while an image of 2048 would need 2049.
    expect(place(atlas.getOrCreateImage('b', image(2047)))).toEqual([0, 0]);
  });

  it('opens a new canvas when the largest is full, and reuses an empty one', () => {
    const atlas = new DynamicAtlas('icons');
    const full = atlas.getOrCreateImage('a', image(2047))!;
    const second = atlas.getOrCreateImage('b', image(10))!;
    expect(second.source).not.toBe(full.source);
    expect(full.source.resolution).toBe(1);
    atlas.removeImage('a');
    expect(full.destroyed).toBe(true);
    const next = atlas.getOrCreateImage('c', image(2047))!;
    expect(next.source).toBe(full.source);
  });

  it('gives a reused canvas the current pixel ratio', () => {
    let resolution = 1;
    const atlas = new (class extends DynamicAtlas {
      /**
       * The getter reads the variable on each access, so the change to 2 below reaches the atlas
       * that already exists.
       */
      protected override get options() {
        return { resolution };
      }
    })('svg');
    const full = atlas.getOrCreateImage('a', image(2047))!;
    atlas.getOrCreateImage('b', image(10));
    atlas.removeImage('a');
    resolution = 2;
    const next = atlas.getOrCreateImage('c', image(2047))!;
    expect([next.source === full.source, next.source.resolution]).toEqual([true, 2]);
  });

  it('rearranges the canvas when an image is added after a removal', () => {
    const atlas = new DynamicAtlas('icons');
    atlas.getOrCreateImage('a', image(20));
    const second = atlas.getOrCreateImage('b', image(10))!;
    const refreshed = listen(second, 'refresh');
    atlas.removeImage('a');
    // Removal alone moves nothing: the image stays at 20 + 1 = 21. The next addition packs the
    // canvas anew and moves it to the corner.
    expect(place(second)).toEqual([21, 0]);
    atlas.getOrCreateImage('c', image(5));
    expect([place(second), refreshed.mock.calls.length]).toEqual([[0, 0], 1]);
  });

  it('starts again when the drawing context was lost', () => {
    const atlas = new DynamicAtlas('icons');
    const old = atlas.getOrCreateImage('a', image(10))!;
    let again: Texture | undefined;
    // Asks for the same id from within the event, as a resource does when its atlas is cleared.
    // The atlas must have forgotten the old image by then, or it would return the old texture.
    old.on('destroyed' as 'update', () => {
      again = atlas.getOrCreateImage('a', image(10));
    });
    (fake.stage.context as EventCaller).callEvent('refresh');
    expect(again).toBeDefined();
    expect(again!.source).not.toBe(old.source);
    expect(old.destroyed).toBe(false);
  });
});
