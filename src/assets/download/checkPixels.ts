/** Largest canvas that phones support, in pixels. */
const LARGEST_PICTURE = 4096 * 4096;
/** Limit for all frames of an animation together: 512 MB of memory. */
const LARGEST_ANIMATION = 8 * LARGEST_PICTURE;

/**
 * Throws an error if pictures are too large. Call it before decoding, because a file of a few bytes can need
 * more memory than the device has.
 */
export function checkPixels(pictures: readonly { readonly width: number; readonly height: number }[]): void {
  let sum = 0;
  for (const { width, height } of pictures) {
    const pixels = width * height;
    sum += pixels;
    if (pixels > LARGEST_PICTURE || sum > LARGEST_ANIMATION) {
      throw new Error(`Too large: ${width}x${height}, ${pictures.length} pictures`);
    }
  }
}
