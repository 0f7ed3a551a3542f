/**
 * Types the decoding side of `upng-js`: `decode` turns the bytes of a file into a `PngImage`, and
 * `toRGBA8.decodeImage` then converts pixel data to RGBA bytes, given a size and that image.
 */
declare module 'upng-js' {
  export interface PngFrame {
    rect: { x: number; y: number; width: number; height: number };
    /** In milliseconds. */
    delay: number;
    dispose: number;
    blend: number;
    data?: Uint8Array;
  }

  export interface PngImage {
    width: number;
    height: number;
    data: Uint8Array;
    frames: PngFrame[];
    tabs: { acTL?: { num_frames: number; num_plays: number } };
  }

  const UPNG: {
    /** Throws a string if the bytes are not a PNG. */
    decode(bytes: ArrayBuffer): PngImage;
    toRGBA8: {
      decodeImage(data: Uint8Array, width: number, height: number, image: PngImage): Uint8Array<ArrayBuffer>;
    };
  };
  export default UPNG;
}
