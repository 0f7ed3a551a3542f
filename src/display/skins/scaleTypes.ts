import type { Rectangle } from '../../core/geometry/Rectangle';
import { SkinFillType } from './SkinFillType';
import { SkinScaleType } from './SkinScaleType';

type Area = Pick<Rectangle, 'x' | 'y' | 'width' | 'height'>;
type Lengths = Pick<Rectangle, 'width' | 'height'>;

/** One or several alignment words. Without a matching word, the image is centred. */
export type FillType = string | readonly string[] | null | undefined;

/** Position of an image on its page. */
export interface StoredImage {
  /** The region on the page. */
  readonly frame: Area;
  /** Rotated by 90 degrees clockwise. */
  readonly rotated: boolean;
  /** The untrimmed size. */
  readonly orig: Lengths;
  /** The area of the region inside the untrimmed image. If missing, the region is the whole image. */
  readonly trim?: Area | null | undefined;
}

const firstWord = (fillType: FillType, ...words: string[]) =>
  words.find(word => fillType?.includes(word)) ?? SkinFillType.CENTER;

export const getFillVerticalAlign = (fillType: FillType): string =>
  firstWord(fillType, SkinFillType.BOTTOM, SkinFillType.TOP);

export const getFillHorizontalAlign = (fillType: FillType): string =>
  firstWord(fillType, SkinFillType.LEFT, SkinFillType.RIGHT);

/**
 * Calculates which part of an image is visible in an area. Returns the region, the untrimmed size and the
 * trim of a texture, which is then stretched to the area.
 * The scale type sets the size of a window over the image, and the alignment sets its position. The image is
 * cropped outside the window. Parts of the window without image are transparent.
 */
export function fitImage(
  image: StoredImage,
  width: number,
  height: number,
  scaleType: string,
  fillType: FillType,
): { frame: Area; orig: Area; trim: Area } {
  const { frame, rotated, orig } = image;
  const trim = image.trim ?? { x: 0, y: 0, width: orig.width, height: orig.height };
  const window = windowSize(orig, width, height, scaleType);
  const x = showSide(trim.x, trim.width, orig.width, window.width, getFillHorizontalAlign(fillType));
  const y = showSide(trim.y, trim.height, orig.height, window.height, getFillVerticalAlign(fillType));
  return {
    frame: rotated
      ? {
          x: frame.x + frame.width - y.skipped - y.length,
          y: frame.y + x.skipped,
          width: y.length,
          height: x.length,
        }
      : { x: frame.x + x.skipped, y: frame.y + y.skipped, width: x.length, height: y.length },
    orig: { x: 0, y: 0, ...window },
    trim: { x: x.start, y: y.start, width: x.length, height: y.length },
  };
}

function windowSize(image: Lengths, width: number, height: number, scaleType: string): Lengths {
  const ratio = width / height / (image.width / image.height);
  const fits = image.width <= width && image.height <= height;
  const widened = { width: image.width * ratio, height: image.height };
  const heightened = { width: image.width, height: image.height / ratio };
  switch (scaleType) {
    case SkinScaleType.FIT:
      if (fits) return { width, height };
      return ratio > 1 ? widened : heightened;
    case SkinScaleType.NONE:
      return { width, height };
    case SkinScaleType.FIT_VERTICAL:
      return { width: Math.round(widened.width), height: image.height };
    case SkinScaleType.PROPORTIONAL:
      return ratio > 1
        ? { width: image.width, height: Math.round(heightened.height) }
        : { width: Math.round(widened.width), height: image.height };
    default:
      return { width: image.width, height: image.height };
  }
}

/** Calculates the visible part of the stored pixels in one direction, and its start in the window. */
function showSide(trimStart: number, stored: number, image: number, window: number, align: string) {
  const free = window - image;
  let offset = free / 2;
  if (align === SkinFillType.TOP || align === SkinFillType.LEFT) offset = 0;
  else if (align === SkinFillType.BOTTOM || align === SkinFillType.RIGHT) offset = free;
  // Regions must start on whole pixels.
  if (offset < 0) offset = -Math.round(-offset);
  const begin = offset + trimStart;
  const start = Math.max(0, begin);
  const end = Math.min(window, begin + stored);
  return { start, length: Math.max(0, end - start), skipped: start - begin };
}
