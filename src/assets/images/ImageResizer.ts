/*
 * Scales pictures to a given size, or shrinks them to fit limits. The methods that take a width
 * and height all go through resizeToCanvas and differ only in the form of the result. It prefers
 * the pica library and falls back to averageArea if loading or resizing fails. Where canvases
 * can't be read, the browser scales instead. resizeImage takes a separate path: fitSize calculates
 * the size and the browser draws the picture.
 */
import type { Pica } from 'pica';
import { AssetsUtils } from '../download/AssetsUtils';
import type { PixelData } from './BitmapSplitter';
import { CanvasUtils, type DrawableImage } from './CanvasUtils';

export interface ResizeConfig {
  format?: string;
  maxWidth?: number;
  maxHeight?: number;
  /** If true, halves both sides until they fit. Otherwise shrinks exactly to the limit. */
  strictQuad?: boolean;
  /**
   * Replaces the calculated width, even if it is above maxWidth.
   */
  setWidth?: number;
  setHeight?: number;
}

/** Source pixels for one pixel of the result, on one axis, and the weight of each. */
interface Span {
  /**
   * Index of the first source pixel. The weight at position k belongs to pixel first + k.
   */
  first: number;
  weights: number[];
}

/**
 * Shared by all calls, so pica is loaded once, on first use. A failed load stays here too, and
 * later calls then go straight to averageArea.
 */
let resizer: Promise<Pica> | undefined;

/** Makes images smaller or larger. */
export class ImageResizer {
  static async resizeToImage(image: DrawableImage, width: number, height: number): Promise<ImageData> {
    const canvas = await ImageResizer.resizeToCanvas(image, width, height);
    return CanvasUtils.getContext(canvas).getImageData(0, 0, width, height);
  }

  static async resizeToCanvas(
    image: DrawableImage,
    width: number,
    height: number,
  ): Promise<HTMLCanvasElement> {
    const canvas = CanvasUtils.createPageCanvas(width, height);
    // Drawing needs no access to the pixels, so this way works even where reading them back
    // doesn't.
    if (!CanvasUtils.readable) {
      const context = CanvasUtils.getContext(canvas);
      context.imageSmoothingQuality = 'high';
      context.drawImage(image, 0, 0, width, height);
      return canvas;
    }
    // The copy has the picture's own size. It is the input for pica, and its context supplies the
    // pixels if pica fails.
    const source = CanvasUtils.createPageCanvas(image.width, image.height);
    const context = CanvasUtils.getContext(source, true);
    context.drawImage(image, 0, 0, source.width, source.height);
    try {
      resizer ??= import('pica').then(({ default: create }) => create());
      return await (await resizer).resize(source, canvas);
    } catch {
      const pixels = context.getImageData(0, 0, source.width, source.height);
      const result = new ImageData(averageArea(pixels, width, height), width, height);
      return CanvasUtils.convertImageDataToCanvas(result, canvas);
    }
  }

  static async resizeToBase64(image: DrawableImage, width: number, height: number): Promise<string> {
    return (await ImageResizer.resizeToCanvas(image, width, height)).toDataURL('image/png');
  }

  static async resizeToHtmlImage(
    image: DrawableImage,
    width: number,
    height: number,
    isVector = false,
  ): Promise<HTMLImageElement> {
    const text = await ImageResizer.resizeToBase64(image, width, height);
    return AssetsUtils.base64ToHtmlImage(text, isVector ? 'svg' : 'png');
  }

  /** Shrinks a picture that the player has chosen. Returns a PNG data URL. */
  static async resizeImage(base64Str: string, config: ResizeConfig = {}): Promise<string> {
    // Checked first, because toDataURL below reads the canvas back.
    if (!CanvasUtils.readable) throw new Error('The browser would hand out another picture');
    const image = await AssetsUtils.base64ToHtmlImage(base64Str, config.format ?? 'png');
    const { width, height } = fitSize(image, config);
    const canvas = CanvasUtils.createPageCanvas(width, height);
    CanvasUtils.getContext(canvas).drawImage(image, 0, 0, width, height);
    return canvas.toDataURL('image/png');
  }
}

/** Returns the new size of a picture. It may have fractions. */
export function fitSize(
  { width, height }: { width: number; height: number },
  { maxWidth = 2048, maxHeight = 2048, strictQuad = true, setWidth, setHeight }: ResizeConfig,
): { width: number; height: number } {
  // With the default limits, 5000 by 3000 becomes 2500 by 1500 and then 1250 by 750, so the result
  // may be well below the limit.
  if (strictQuad) {
    while (width > maxWidth || height > maxHeight) {
      width /= 2;
      height /= 2;
    }
  } else {
    // Set the larger side to its limit directly. A calculated value could be slightly too small and lose a
    // pixel.
    if (width > height && width > maxWidth) [width, height] = [maxWidth, (height * maxWidth) / width];
    else if (width <= height && height > maxHeight) {
      // A square comes here too and follows maxHeight: 3000 by 3000 with a limit of 300 becomes
      // 300 by 300.
      [width, height] = [(width * maxHeight) / height, maxHeight];
    }
  }
  // A set side doesn't change the other one: 100 by 50 with setWidth 20 gives 20 by 50. A value of
  // 0 counts as not set.
  return { width: setWidth || width, height: setHeight || height };
}

/** Makes each pixel of the result the average of the source area that it covers. */
export function averageArea(
  source: PixelData,
  width: number,
  height: number,
): Uint8ClampedArray<ArrayBuffer> {
  const columns = spans(source.width, width);
  const rows = spans(source.height, height);
  // Source pixels for each pixel of the result. Dividing by it turns a weighted sum into an
  // average.
  const area = (source.width / width) * (source.height / height);
  const result = new Uint8ClampedArray(width * height * 4);
  let at = 0;
  for (const row of rows) {
    for (const column of columns) {
      const sums = [0, 0, 0, 0];
      row.weights.forEach((rowWeight, j) => {
        // Index of the first channel of the leftmost covered pixel in this source row. The inner
        // loops then read on without gaps, four channels for each weight.
        let i = ((row.first + j) * source.width + column.first) * 4;
        for (const weight of column.weights) {
          for (let channel = 0; channel < 4; channel++) {
            sums[channel]! += source.data[i++]! * weight * rowWeight;
          }
        }
      });
      for (const sum of sums) result[at++] = Math.round(sum / area);
    }
  }
  return result;
}

/**
 * Divides one axis into equal parts. From 3 to 2 pixels, the parts are 0 to 1.5 with weights 1 and
 * 0.5, and 1.5 to 3 with weights 0.5 and 1. When enlarging from 1 to 2, both parts read pixel 0
 * with weight 0.5.
 */
function spans(from: number, to: number): Span[] {
  const factor = from / to;
  return Array.from({ length: to }, (_, index) => {
    const start = index * factor;
    const end = start + factor;
    const first = Math.floor(start);
    const weights: number[] = [];
    // Rounding can push the end slightly past the last pixel. The limit keeps the loop from
    // reading beyond the source.
    for (let i = first; i < Math.min(end, from); i++) {
      weights.push(Math.min(end, i + 1) - Math.max(start, i));
    }
    return { first, weights };
  });
}
