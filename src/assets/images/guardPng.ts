import { checkPixels } from '../download/checkPixels';
import { pngChunks } from '../download/pngChunks';

/**
 * Chunks that are needed to draw the pictures. The number is the position of the size in the chunk, or 0 if
 * it has none.
 */
const NEEDED = new Map([
  ['IHDR', 8],
  ['fcTL', 12],
  ...['PLTE', 'tRNS', 'acTL', 'IDAT', 'fdAT', 'IEND'].map(type => [type, 0] as const),
]);
/** Maximum data of one picture, in bytes: eight for each pixel of the largest picture. */
const LONGEST_DATA = 2 ** 27;

/**
 * Returns the file with only the needed chunks, and makes it safe for the decoder. The decoder trusts all
 * sizes in a file and may read texts beyond its end.
 * Throws an error if decoding would take too much memory or never end.
 */
export async function guardPng(source: ArrayBuffer): Promise<ArrayBuffer> {
  const chunks: BlobPart[] = [source.slice(0, 8)];
  const sizes: { width: number; height: number }[] = [];
  /** Compressed pixels: first those of the still picture, then those of each frame. */
  const data: BlobPart[][] = [[]];
  let animated = false;
  for (const { type, bytes } of pngChunks(source)) {
    const place = NEEDED.get(type);
    if (place === undefined || (type === 'acTL' && animated)) continue;
    animated ||= type === 'acTL';
    chunks.push(bytes);
    if (place) sizes.push({ width: bytes.getUint32(place), height: bytes.getUint32(place + 4) });
    if (type === 'fcTL') data.push([]);
    if (type === 'IDAT') data[0]!.push(dataOf(bytes, 8));
    if (type === 'fdAT') data.at(-1)!.push(dataOf(bytes, 12));
  }
  // The decoder stores each frame in the size of the whole picture.
  const [largest] = sizes.toSorted((a, b) => b.width * b.height - a.width * a.height);
  checkPixels(sizes.map(() => largest!));
  for (const pieces of data) if (pieces.length) await checkLength(pieces);
  return new Blob(chunks).arrayBuffer();
}

/** Returns the data of a chunk without the checksum at the end. */
const dataOf = ({ buffer, byteOffset, byteLength }: DataView<ArrayBuffer>, start: number): BlobPart =>
  new Uint8Array(buffer, byteOffset + start, Math.max(0, byteLength - start - 4));

/** Decompresses data only to measure its length. Other errors are left to the decoder. */
async function checkLength(pieces: BlobPart[]): Promise<void> {
  if (typeof DecompressionStream === 'undefined') return;
  let length = 0;
  const counter = new WritableStream<Uint8Array>({
    write(piece) {
      length += piece.length;
      if (length > LONGEST_DATA) throw new Error('Too long');
    },
  });
  const unpacked = new Blob(pieces).stream().pipeThrough(new DecompressionStream('deflate'));
  await unpacked.pipeTo(counter).catch(() => undefined);
  if (length > LONGEST_DATA)
    throw new Error(`The data of a picture unpack to more than ${LONGEST_DATA} bytes`);
}
