import { ResourceType } from '../packs/ResourceType';
import { pngChunks } from './pngChunks';

/** What files of a type are when they move. Each tells that in its own way; one frame is a picture. */
export const movingTypes = new Map<
  string | null,
  readonly [ResourceType, moves: (file: ArrayBuffer) => boolean]
>([
  ['image/png', [ResourceType.APNG, isMovingPng]],
  ['image/gif', [ResourceType.GIF, isMovingGif]],
  ['image/webp', [ResourceType.WEBP, isMovingWebp]],
]);

/** A chunk announces the animation. */
function isMovingPng(file: ArrayBuffer): boolean {
  for (const { type } of pngChunks(file)) if (type === 'acTL') return true;
  return false;
}

/** A flag does, in the extended form only. Where the browser can't take such a file apart, its first frame shows. */
function isMovingWebp(file: ArrayBuffer): boolean {
  const bytes = new Uint8Array(file);
  const extended = String.fromCharCode(...bytes.subarray(12, 16)) === 'VP8X';
  return extended && (bytes[20]! & 2) > 0 && 'ImageDecoder' in globalThis;
}

const GIF_FRAME = 0x2c;
const GIF_EXTENSION = 0x21;

/** Nothing does: there is a second frame. */
function isMovingGif(file: ArrayBuffer): boolean {
  const bytes = new Uint8Array(file);
  const colors = (flags = 0) => (flags & 0x80 ? 3 * 2 ** ((flags & 7) + 1) : 0);
  let at = 13 + colors(bytes[10]);
  for (let frames = 0; frames < 2;) {
    if (bytes[at] === GIF_FRAME) {
      frames++;
      at += 11 + colors(bytes[at + 9]);
    } else if (bytes[at] === GIF_EXTENSION) at += 2;
    else return false;
    while (bytes[at]) at += bytes[at]! + 1;
    at++;
  }
  return true;
}
