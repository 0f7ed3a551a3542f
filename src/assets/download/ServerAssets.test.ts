// @vitest-environment happy-dom
import { BlobWriter, TextReader, Uint8ArrayReader, ZipWriter } from '@zip.js/zip.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ServerAssets } from './ServerAssets';

/** Decodes every picture except one with the text "bad". */
class FakeImage extends EventTarget {
  text = '';
  height = 16_000;
  /**
   * A picture with the text "huge" is 16,000 × 16,000. Others are 1 × 16,000, so the height alone
   * must not get a picture refused.
   */
  get width() {
    return this.text.includes(btoa('huge')) ? this.height : 1;
  }
  get src() {
    return this.text;
  }
  set src(value: string) {
    this.text = value;
    const type = value.includes(btoa('bad')) ? 'error' : 'load';
    // The event comes after the current code, as in a browser, where decoding never ends within
    // the assignment.
    queueMicrotask(() => this.dispatchEvent(new Event(type)));
  }
}

const fetched: string[] = [];
/**
 * Each test sets this before it requests something. The signal lets an answer react to the
 * time-out.
 */
let answer: (signal: AbortSignal) => Response | Promise<Response>;

beforeEach(() => {
  fetched.length = 0;
  vi.stubGlobal('Image', FakeImage);
  // Records each address, so that tests can count the real downloads.
  vi.stubGlobal('fetch', async (url: string, { signal }: { signal: AbortSignal }) => {
    fetched.push(url);
    return answer(signal);
  });
});
afterEach(() => {
  // Otherwise the tests after the one with fake timers would wait for a clock that stands still.
  vi.useRealTimers();
});

const send = (body: BodyInit, type = 'image/jpeg') => {
  // Creates a response for each request, because a body can be read only once.
  answer = () => new Response(body, { headers: { 'content-type': type } });
};
/**
 * PNG chunk: four bytes of length, four letters of type, the data and four bytes of checksum, here
 * all zero. Only the last byte of the length is set, so it can be 255 at most. `chunk('acTL', 8)`
 * has 4 + 4 + 8 + 4 = 20 bytes.
 */
const chunk = (type: string, length = 0) => [
  0,
  0,
  0,
  length,
  ...Buffer.from(type),
  ...Array(length + 4).fill(0),
];
/**
 * Eight zero bytes fill the place of the signature, so the chunks begin at byte 8.
 */
const png = (...chunks: number[][]) => new Uint8Array([...Array(8).fill(0), ...chunks.flat()]);

test('one address is loaded once for all callers', async () => {
  send('photo');
  // The second request starts while the first is still loading, and both must share it.
  const [first, second] = await Promise.all([
    ServerAssets.receive('image', '/storage/1'),
    ServerAssets.receive('image', '/storage/1'),
  ]);
  // A loaded address returns its asset even if the caller asks for another type.
  expect(await ServerAssets.receive('archive', '/storage/1')).toBe(first);
  expect(second).toBe(first);
  expect(fetched).toEqual(['/storage/1']);
  expect(first).toMatchObject({ resourceType: 'image', valid: true, base64: btoa('photo') });
  // The decoder itself finds out that it is not a PNG.
  expect(first!.image).toMatchObject({ text: `data:image/png;base64,${btoa('photo')}` });

  ServerAssets.destroy('/storage/1');
  expect([first!.destroyed, first!.image]).toEqual([true, undefined]);
  await ServerAssets.receive('image', '/storage/1');
  // After `destroy` the address is forgotten, so it is downloaded again.
  expect(fetched).toHaveLength(2);
});

// A PNG is animated only if `acTL` comes before the picture data, and only with the type
// `image/png`. The JSON type must match exactly: with a charset the same body counts as an image.
test.each([
  ['image/png', png(chunk('IHDR', 13), chunk('acTL', 8), chunk('IEND')), 'apng'],
  ['image/png', png(chunk('IHDR', 13), chunk('IDAT', 3), chunk('IEND'), chunk('acTL', 8)), 'image'],
  ['application/octet-stream', png(chunk('acTL', 8)), 'image'],
  ['application/json', '{}', 'lottie'],
  ['application/json; charset=utf-8', '{}', 'image'],
  ['image/svg+xml', '<svg xmlns="http://www.w3.org/2000/svg"/>', 'vectorImage'],
])('%s is recognised by its type and its chunks', async (type, body, resourceType) => {
  send(body, type);
  // Differs in each row, because a loaded address would be answered without a new download.
  const url = `/storage/${type}/${resourceType}`;
  expect(await ServerAssets.receive('image', url)).toMatchObject({ resourceType });
});

test('a WebP is an animation only if the browser can decode its frames', async () => {
  const typeOf = async (name: string) => {
    send(new Uint8Array(8), 'image/webp');
    return (await ServerAssets.receive('image', name))?.resourceType;
  };
  expect(await typeOf('/storage/still')).toBe('image');
  // An empty class is enough, since its presence alone changes the result. The bytes stay the
  // same.
  vi.stubGlobal('ImageDecoder', class {});
  expect(await typeOf('/storage/moving')).toBe('webp');
});

test('a failed download returns nothing, and the address can be tried again', async () => {
  const receive = () => ServerAssets.receive('image', '/storage/2');
  answer = () => new Response('', { status: 503 });
  // Both callers share one download and its failure.
  expect(await Promise.all([receive(), receive()])).toEqual([undefined, undefined]);
  send('bad');
  expect(await receive()).toBeUndefined();
  // Ends after two bytes of the first chunk's length.
  send(png([0, 0]), 'image/png');
  expect(await receive()).toBeUndefined();
  // This one can be decoded, but is refused for its size.
  send('huge');
  expect(await receive()).toBeUndefined();
  send('good');
  expect(await receive()).toBeDefined();
  // One download for the two callers with status 503, then one each for "bad", the cut PNG, "huge"
  // and "good".
  expect(fetched).toHaveLength(5);
});

test('a picture can take 15 seconds, an archive 40', async () => {
  vi.useFakeTimers();
  // Never answers by itself, so the request ends only when the time-out aborts it.
  answer = signal =>
    new Promise((_resolve, reject) => signal.addEventListener('abort', () => reject(signal.reason as Error)));
  const done: string[] = [];
  void ServerAssets.receive('image', '/slow').then(() => done.push('image'));
  void ServerAssets.receive('archive', '/slow.zip').then(() => done.push('archive'));
  // The steps add up to 14.9, 15.1 and 40.1 seconds, so each limit is checked shortly after it
  // passes, and the first also shortly before.
  await vi.advanceTimersByTimeAsync(14_900);
  expect(done).toEqual([]);
  await vi.advanceTimersByTimeAsync(200);
  expect(done).toEqual(['image']);
  await vi.advanceTimersByTimeAsync(25_000);
  expect(done).toEqual(['image', 'archive']);
});

test('pictures given as text are stored once', async () => {
  const vector = (content: string) =>
    `data:image/svg+xml;base64,${btoa(`<svg xmlns="http://www.w3.org/2000/svg">${content}</svg>`)}`;
  const text = vector('');
  const key = ServerAssets.register(text);
  // The key is short and has a form of its own, so it can be passed to `receive` like an address.
  expect(key).toMatch(/^base64:\/\/I\d{4}$/);
  expect(ServerAssets.register(text)).toBe(key);
  // Vector data registered as text becomes a plain `image`, while the downloaded SVG above is a
  // `vectorImage`.
  expect(await ServerAssets.receive('image', key)).toMatchObject({ base64: text, resourceType: 'image' });
  // The first has 999 blurred groups, the second decodes to 16,000 × 16,000. Neither may yield an
  // image.
  for (const hostile of [
    vector('<g filter="blur(9px)"/>'.repeat(999)),
    `data:image/png;base64,${btoa('huge')}`,
  ]) {
    const asset = await ServerAssets.receive('image', ServerAssets.register(hostile));
    expect(asset?.image).toBeUndefined();
  }
  // Other formats are refused at registration, before anything is requested.
  expect(() => ServerAssets.register('data:image/gif;base64,AAAA')).toThrow('should be base64');
  expect(fetched).toEqual([]);
});

test('an archive is unpacked, except for entries that cannot be read', async () => {
  const writer = new ZipWriter(new BlobWriter());
  await writer.add('a/', undefined, { directory: true });
  await writer.add('a/main.json', new TextReader('{"x":1}'));
  // Invalid JSON: the entry stays in the list, but has no data.
  await writer.add('broken.json', new TextReader('{'));
  // Extensions are compared with their case, so `JSON` is not read as `json`.
  await writer.add('a/CAPS.JSON', new TextReader('{}'));
  await writer.add('hi.mp3', new Uint8ArrayReader(new Uint8Array([1, 2, 3])));
  await writer.add('main.png', new TextReader('picture'));
  // The accent shows whether the text is decoded as UTF-8.
  await writer.add('main.atlas', new TextReader('atlas é'));
  send(await writer.close(), 'application/zip');
  const archive = await ServerAssets.receive('archive', '/a.zip');
  expect(archive!.data!.map(({ path, name, extension }) => [path, name, extension])).toEqual([
    ['a/', '', undefined],
    ['a/main.json', 'main.json', 'json'],
    ['broken.json', 'broken.json', 'json'],
    ['a/CAPS.JSON', 'CAPS.JSON', 'JSON'],
    ['hi.mp3', 'hi.mp3', 'mp3'],
    ['main.png', 'main.png', 'png'],
    ['main.atlas', 'main.atlas', 'atlas'],
  ]);
  // The type has no effect in an archive; only the path selects the entry.
  const read = (path: string) => archive!.read('json', path);
  // The three undefined results have different reasons: content that can't be parsed, an unknown
  // extension and a path that doesn't exist. `AQID` is base64 for the bytes 1, 2, 3.
  expect(['a/main.json', 'broken.json', 'a/CAPS.JSON', 'none', 'hi.mp3', 'main.atlas'].map(read)).toEqual([
    { x: 1 },
    undefined,
    undefined,
    undefined,
    'data:audio/mpeg;base64,AQID',
    'atlas é',
  ]);
  expect(read('main.png')).toMatchObject({
    name: 'main.png',
    text: `data:image/png;base64,${btoa('picture')}`,
  });

  // The list of entries is at the end of the file, with the unpacked sizes.
  const small = new ZipWriter(new BlobWriter());
  await small.add('a.txt', new TextReader('text'));
  const swollen = new DataView(await (await small.close()).arrayBuffer());
  // These four bytes begin a record in the list of entries of a zip file.
  const list = Buffer.from(swollen.buffer).indexOf('PK\x01\x02');
  // The unpacked size is at offset 24 of the record, lowest byte first. It now states 2 GiB, above
  // the limit of 256 MiB, although the content is four letters. The archive must be refused by
  // this number, before anything is unpacked.
  swollen.setUint32(list + 24, 2 ** 31, true);
  send(swollen, 'application/zip');
  expect(await ServerAssets.receive('archive', '/swollen.zip')).toBeUndefined();

  // Without a list of entries the whole archive fails, unlike a single broken entry.
  send('no archive');
  expect(await ServerAssets.receive('archive', '/b.zip')).toBeUndefined();
});
