/** The largest canvas that phones have. */
const LARGEST_PICTURE = 4096 * 4096;
/** All frames of an animation together: 512 MB of memory. */
const LARGEST_ANIMATION = 8 * LARGEST_PICTURE;

/** To be asked before pictures are unpacked, as a few bytes can unfold to more than a device holds. */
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
