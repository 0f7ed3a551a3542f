/*
 * Describes a small skeleton as Spine JSON and builds it with a texture made in memory, so no
 * image file has to be loaded.
 */
import { Rectangle, Texture, TextureSource } from 'pixi.js';
import { readSkeleton, type SkeletonData } from '../../display/skins/spine';

/**
 * The first key has no time and so counts as 0. `turn(2)` goes from 0 to 90 degrees in two seconds
 * and passes 45 after one.
 */
const turn = (seconds: number) => ({ rotate: [{ value: 0 }, { time: seconds, value: 90 }] });

/**
 * Square with one corner at the origin. `near` lies inside `far`: the point 5, 5 is in both boxes,
 * but 20, 20 only in `far`.
 */
const box = (side: number) => ({
  type: 'boundingbox',
  vertexCount: 4,
  vertices: [0, 0, side, 0, side, side, 0, side],
});

/**
 * Arm with a hand of 20 × 10. While it waves, it raises the events "clap" and "ring". Two boxes react to the
 * pointer.
 */
export const skelet = {
  skeleton: { spine: '4.3.00' },
  bones: [{ name: 'root' }, { name: 'arm', parent: 'root' }],
  slots: ['hand', 'near', 'far'].map(name => ({
    name,
    bone: name === 'hand' ? 'arm' : 'root',
    attachment: name,
  })),
  skins: [
    {
      name: 'default',
      attachments: {
        hand: { hand: { x: 5, y: 2, scaleX: 2, width: 20, height: 10 } },
        near: { near: box(10) },
        far: { far: box(30) },
      },
    },
  ],
  events: { clap: {}, ring: { audio: 'bell.mp3', volume: 0.5, balance: -1 } },
  animations: {
    idle: { bones: { arm: turn(2) } },
    blink: { bones: { arm: turn(0.02) } },
    wave: {
      bones: { arm: turn(1) },
      slots: { hand: { rgba: [{ color: '29dca0ff' }, { time: 1, color: '29dca080' }] } },
      events: [
        { time: 0.2, name: 'clap' },
        { time: 0.5, name: 'ring' },
      ],
    },
  },
};

export function makeSkeleton(): SkeletonData {
  const source = new TextureSource({ width: 64, height: 64 });
  // The frame has the same 20 × 10 as the attachment `hand`, in a source of 64 × 64.
  const texture = new Texture({ source, frame: new Rectangle(0, 0, 20, 10) });
  return readSkeleton({ hand: { f: { x: 0, y: 0, w: 20, h: 10 }, texture } }, skelet);
}
