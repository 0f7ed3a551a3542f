import { Rectangle } from '../../core/geometry/Rectangle';

/** Pixels in rows, each with red, green, blue and alpha. */
export interface PixelData {
  readonly width: number;
  readonly height: number;
  readonly data: ArrayLike<number>;
}

/**
 * Finds the images in a picture that has several. They are in rows, with lines between them. The lines have
 * the colour of the top left pixel.
 */
export class BitmapSplitter {
  /** @param method the way to detect if the picture has several images */
  static process(source: PixelData, method = 'firstLineColor'): Rectangle[][] {
    const { width, height } = source;
    const color = BitmapSplitter.getPixel32(source, 0, 0);
    const isMarker = (x: number, y: number) => BitmapSplitter.getPixel32(source, x, y) === color;
    if (!isSplit(width, height, method, isMarker)) return [[new Rectangle(0, 0, width, height)]];

    const rows: Rectangle[][] = [];
    for (let y = 1; y < height;) {
      const first = BitmapSplitter.getFirstRectangle(source, 0, y, color);
      const row = [first];
      let next = y + first.height;
      while (next < height && isMarker(0, next)) next++;
      for (let x = first.width + 1; x < width;) {
        const rectangle = BitmapSplitter.getRestRectangle(source, x, y, color, next - y);
        row.push(rectangle);
        x += rectangle.width + 1;
      }
      rows.push(row.filter(({ width, height }) => width > 0 && height > 0));
      y = next;
    }
    return rows;
  }

  /** Returns the rectangle from a corner to the first separating column and row. */
  static getFirstRectangle(source: PixelData, x: number, y: number, color: number): Rectangle {
    const isMarker = (x: number, y: number) => BitmapSplitter.getPixel32(source, x, y) === color;
    let right = source.width - 1;
    let bottom = source.height - 1;
    let i = x;
    let j = y;
    while (i < right && j < bottom) {
      i++;
      j++;
      if (!isMarker(i, j)) continue;
      // A separating line continues to a neighbour. A single pixel with its colour is part of the image.
      const row = isMarker(i - 1, j);
      const column = isMarker(i, j - 1);
      if (row) bottom = j - 1;
      if (column) right = i - 1;
      if (row || column) {
        i--;
        j--;
      }
    }
    while (i < right) if (isMarker(++i, j)) right = i - 1;
    while (j < bottom) if (isMarker(i, ++j)) bottom = j - 1;
    return new Rectangle(x, y, right - x + 1, bottom - y + 1);
  }

  /** Returns another rectangle of a row. `height` is the height of the row, including the lines below it. */
  static getRestRectangle(source: PixelData, x: number, y: number, color: number, height: number): Rectangle {
    let right = x;
    while (right < source.width && BitmapSplitter.getPixel32(source, right, y) !== color) right++;
    let bottom = y + height - 1;
    while (bottom > y && BitmapSplitter.getPixel32(source, x, bottom) === color) bottom--;
    return new Rectangle(x, y, right - x, bottom - y + 1);
  }

  /** Returns the colour of a pixel without its alpha. */
  static getPixel32({ width, data }: PixelData, x: number, y: number): number {
    const i = (y * width + x) * 4;
    return data[i]! * 0x10000 + data[i + 1]! * 0x100 + data[i + 2]!;
  }
}

function isSplit(
  width: number,
  height: number,
  method: string,
  isMarker: (x: number, y: number) => boolean,
): boolean {
  if (method === 'firstPixelAlways') return true;
  if (width < 2 || height < 2 || isMarker(0, 1)) return false;
  if (method !== 'firstLineColor') return isMarker(1, 0) && isMarker(width - 1, 0);
  if (isMarker(width - 1, 1)) return false;
  for (let x = 1; x < width; x++) if (!isMarker(x, 0)) return false;
  return true;
}
