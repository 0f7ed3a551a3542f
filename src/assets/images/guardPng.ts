import { checkPixels } from '../download/checkPixels';
import { pngChunks } from '../download/pngChunks';

/** The chunks that make the pictures, by where the size of one stands in them. */
const NEEDED = new Map([
  ['IHDR', 8],
  ['fcTL', 12],
  ...['PLTE', 'tRNS', 'acTL', 'IDAT', 'fdAT', 'IEND'].map(type => [type, 0] as const),
]);
/** Of one picture, in bytes: eight for each pixel of the largest one. */
const LONGEST_DATA = 2 ** 27;

/**
 * The file as the decoder may see it, which believes all that a file says, and reads texts on behind its end. Throws
 * where that would take more memory than there is, or would never end.
 */
export async function guardPng(source: ArrayBuffer): Promise<ArrayBuffer> {
  const chunks: BlobPart[] = [source.slice(0, 8)];
  const sizes: { width: number; height: number }[] = [];
  /** The packed pixels: those of the picture for everybody, then those of each frame. */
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
  // Each frame is kept as a picture of the whole.
  const [largest] = sizes.toSorted((a, b) => b.width * b.height - a.width * a.height);
  checkPixels(sizes.map(() => largest!));
  for (const pieces of data) if (pieces.length) await checkLength(pieces);
  return new Blob(chunks).arrayBuffer();
}

/** Without the checksum at the end. */
const dataOf = ({ buffer, byteOffset, byteLength }: DataView<ArrayBuffer>, start: number): BlobPart =>
  new Uint8Array(buffer, byteOffset + start, Math.max(0, byteLength - start - 4));

/** Unpacks data only to see how long they get. What else is wrong with them, the decoder finds out. */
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
