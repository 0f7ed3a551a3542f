import { deflateSync } from 'node:zlib';
import { expect, test, vi } from 'vitest';
import { ApngResource } from './ApngResource';
import { GifResource } from './GifResource';

const word = (value: number) => [value & 255, value >> 8];
const long = (value: number) => [24, 16, 8, 0].map(shift => (value >>> shift) & 255);
const gif = (width: number, height = width, minCodeSize = 2) =>
  [
    [...Buffer.from('GIF89a')],
    word(width),
    word(height),
    [0x80, 0, 0, 0, 0, 0, 255, 255, 255, 0x2c, 0, 0, 0, 0],
    word(width),
    word(height),
    [0, minCodeSize, 2, 0x44, 1, 0, 0x3b],
  ].flat();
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

test.each([
  ['a picture larger than any memory', GifResource, gif(65_535), 'Too large'],
  ['colour numbers of 30 bits', GifResource, gif(1, 1, 30), 'Broken colours'],
  ['a text without an end', ApngResource, png([...long(1), ...Buffer.from('tEXtAAAAA')]), 'No animation'],
  ['a chunk of 4 GB', ApngResource, png(chunk('IDAT', [1], 0xffffffff)), 'Invalid DataView length'],
  [
    'a file without frames, whatever follows its end',
    ApngResource,
    png(chunk('IDAT', [...deflateSync(Buffer.alloc(5))]), chunk('IEND', []), [1]),
    'No animation',
  ],
  ['a large frame', ApngResource, png(chunk('fcTL', [...long(0), ...size(65_535)])), 'Too large'],
  [
    'much in a pixel',
    ApngResource,
    png(chunk('IDAT', [...deflateSync(Buffer.alloc(2e8))])),
    'unpack to more',
  ],
])('%s is refused', async (_, Resource, bytes, reason) => {
  const log = vi.spyOn(console, 'error').mockReturnValue();
  const resource = new Resource('avatar');
  resource.source = new Uint8Array(bytes).buffer;
  expect(await resource.validate()).toBe(false);
  expect(log.mock.lastCall![0]).toContain(reason);
});

test('a small animation is taken', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const resource = new GifResource('avatar');
  resource.source = new Uint8Array(gif(1)).buffer;
  expect(await resource.validate()).toBe(true);
});
