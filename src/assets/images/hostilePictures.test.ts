/*
 * Builds small files that claim or unpack to far more than they hold, and checks that they are
 * refused for the expected reason. Picture bytes go through a resource's validate, which reports
 * the reason on the console. Vector animations go straight to readLottie, which throws. Harmless
 * counterparts show that the limits still let normal animations through.
 */
import { deflateSync } from 'node:zlib';
import { describe, expect, test, vi } from 'vitest';
import { ApngResource } from './ApngResource';
import { GifResource } from './GifResource';
import { readLottie } from './readLottie';

/**
 * Two bytes, lowest first, as GIF stores numbers: 258 becomes 2, 1.
 */
const word = (value: number) => [value & 255, value >> 8];
/**
 * Four bytes, highest first, as PNG stores numbers: 258 becomes 0, 0, 1, 2.
 */
const long = (value: number) => [24, 16, 8, 0].map(shift => (value >>> shift) & 255);
/**
 * The size is written for the whole animation and again for its single frame. The control bytes
 * come just before that frame, so they apply to it.
 */
const gif = (width: number, height = width, minCodeSize = 2, control: number[] = []) =>
  [
    [...Buffer.from('GIF89a')],
    word(width),
    word(height),
    [0x80, 0, 0, 0, 0, 0, 255, 255, 255],
    control,
    [0x2c, 0, 0, 0, 0],
    word(width),
    word(height),
    [0, minCodeSize, 2, 0x44, 1, 0, 0x3b],
  ].flat();
/**
 * A length other than that of the data makes the chunk claim more than it holds. The checksum is
 * just zeros.
 */
const chunk = (type: string, data: number[], length = data.length) => [
  ...long(length),
  ...Buffer.from(type),
  ...data,
  ...long(0),
];
const size = (side: number) => [...long(side), ...long(side)];
const png = (...chunks: number[][]) =>
  [
    [0x89, 0x50, 0x4e, 0x47, 13, 10, 26, 10],
    chunk('IHDR', [...size(1), 8, 6, 0, 0, 0]),
    chunk('acTL', size(1)),
    ...chunks,
  ].flat();

// The last case packs 200,000,000 zeros into a short chunk, above the 134,217,728 bytes that
// guardPng allows, although the picture has one pixel.
test.each([
  ['a picture that is too large for memory', GifResource, gif(65_535), 'Too large'],
  ['colour numbers of 30 bits', GifResource, gif(1, 1, 30), 'Broken colours'],
  [
    'a text chunk without an end',
    ApngResource,
    png([...long(1), ...Buffer.from('tEXtAAAAA')]),
    'No animation',
  ],
  ['a chunk of 4 GB', ApngResource, png(chunk('IDAT', [1], 0xffffffff)), 'Invalid DataView length'],
  [
    'a file without frames but with data after its end',
    ApngResource,
    png(chunk('IDAT', [...deflateSync(Buffer.alloc(5))]), chunk('IEND', []), [1]),
    'No animation',
  ],
  ['a large frame', ApngResource, png(chunk('fcTL', [...long(0), ...size(65_535)])), 'Too large'],
  [
    'a single pixel with too much data',
    ApngResource,
    png(chunk('IDAT', [...deflateSync(Buffer.alloc(2e8))])),
    'unpack to more',
  ],
])('%s is refused', async (_, Resource, bytes, reason) => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const resource = new Resource('avatar');
  resource.source = new Uint8Array(bytes).buffer;
  expect(await resource.validate()).toBe(false);
  // The reason matters, because a file that is broken in some other way would also be refused.
  expect(log.mock.lastCall![0]).toContain(reason);
});

test('accepts a small animation', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const resource = new GifResource('avatar');
  resource.source = new Uint8Array(gif(1)).buffer;
  expect(await resource.validate()).toBe(true);
});

test.each([0, 5])('a frame of %i hundredths of a second keeps its time', async delay => {
  vi.spyOn(console, 'log').mockReturnValue();
  const resource = new GifResource('avatar');
  resource.source = new Uint8Array(gif(1, 1, 2, [0x21, 0xf9, 4, 0, delay, 0, 0, 0])).buffer;
  expect(await resource.validate()).toBe(true);
  // The decoder's own delay would turn 0 into 100 ms. The brackets give access to the private
  // field.
  expect(resource['frames'][0]!.delay).toBe(delay * 10);
});

describe('vector animations', () => {
  const rest = { ip: 0, op: 30, fr: 30, w: 9, h: 9 };
  // With these 99 points the letter costs about 6.25. A text of 500 letters then costs about 3,125
  // and is accepted, but 9,999 letters cost over 62,000, above the limit of 20,000.
  const points = Array.from({ length: 99 }, (_, at) => [at, 0]);
  const chars = [{ ch: 'a', data: { shapes: [{ ty: 'sh', ks: { k: { v: points } } }] } }];
  const read = (layers: unknown[], assets: unknown[] = []) =>
    readLottie(new TextEncoder().encode(JSON.stringify({ ...rest, layers, assets, chars })).buffer);
  const typed = (length: number) => ({ ty: 5, t: { d: { k: [{ s: { t: 'a'.repeat(length) } }] } } });
  const shapes = (...more: unknown[]) => ({ ty: 4, shapes: [{ ty: 'rc' }, { ty: 'fl' }, ...more] });
  const repeater = (k: unknown) => ({ ty: 'rp', c: { a: 0, k } });
  // Each asset draws the one before it nine times. The cost grows from about 3 for a0 to 37 for
  // a1, and passes the limit at a4.
  const chain = Array.from({ length: 9 }, (_, at) => ({
    id: `a${at}`,
    layers: at ? Array(9).fill({ ty: 0, refId: `a${at - 1}` }) : [shapes()],
  }));

  test('play without their expressions', () => {
    const position = { a: 0, k: [1, 2] };
    // The first x is text and must disappear. The second is an object, a coordinate of its own,
    // and must stay.
    const layer = { ...shapes(), ks: { p: { ...position, x: 'for(;;){}' }, s: { s: true, x: position } } };
    expect(read([layer]).layers).toEqual([{ ...shapes(), ks: { p: position, s: { s: true, x: position } } }]);
    // Only a1 is drawn here, so the expensive assets later in the chain don't count.
    read([shapes(repeater(100)), typed(500), { ty: 0, refId: 'a1' }], chain);
  });

  test.each([
    ['layers of layers', [{ ty: 0, refId: 'a8' }], chain],
    ['endless lines of rich letters', [typed(9999)], []],
    ['layers that draw themselves', [{ ty: 0, refId: 'b' }], [{ id: 'b', layers: [{ refId: 'b' }] }]],
    [
      'a shape repeated without end',
      [
        shapes(
          repeater([
            { t: 0, s: [1] },
            { t: 9, s: [1e9] },
          ]),
        ),
      ],
      [],
    ],
  ])('%s are refused', (_, layers, assets) => expect(() => read(layers, assets)).toThrow('Too much'));
});
