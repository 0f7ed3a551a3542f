declare module 'upng-js' {
  export interface PngFrame {
    rect: { x: number; y: number; width: number; height: number };
    /** Milliseconds. */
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
    /** Throws a text when the bytes are no PNG. */
    decode(bytes: ArrayBuffer): PngImage;
    toRGBA8: {
      decodeImage(data: Uint8Array, width: number, height: number, image: PngImage): Uint8Array<ArrayBuffer>;
    };
  };
  export default UPNG;
}
