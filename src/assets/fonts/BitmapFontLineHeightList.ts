import { QVLog } from '../../core/log/QVLog';

const MIN_SIZE = 7;
/** Line heights for sizes 7 to 100. */
const LINE_HEIGHTS = [
  9, 10, 11, 13, 13, 14, 15, 17, 18, 19, 20, 22, 23, 24, 25, 27, 28, 29, 30, 32, 33, 34, 35, 37, 37, 38, 39,
  41, 42, 43, 44, 46, 47, 48, 49, 51, 52, 53, 54, 56, 57, 58, 59, 61, 61, 62, 63, 65, 66, 67, 68, 70, 71, 72,
  73, 75, 76, 77, 78, 80, 81, 82, 83, 85, 85, 86, 87, 89, 90, 91, 92, 94, 95, 96, 97, 99, 100, 101, 102, 104,
  105, 106, 107, 109, 109, 110, 111, 113, 114, 115, 116, 118, 119, 120,
];
const MAX_SIZE = MIN_SIZE + LINE_HEIGHTS.length - 1;

/** Standard line heights, used to compare the sizes of different fonts. */
export class BitmapFontLineHeightList {
  static getLineHeight(fontSize: number): number {
    const known = LINE_HEIGHTS[fontSize - MIN_SIZE];
    if (known !== undefined) return known;
    const text = `Line height queried for inexistent font size '${fontSize}'`;
    if (fontSize > MAX_SIZE) {
      QVLog.error(`${text} max line height will be returned`, BitmapFontLineHeightList);
      return LINE_HEIGHTS.at(-1)!;
    }
    if (fontSize < MIN_SIZE) {
      QVLog.error(`${text} min line height will be returned`, BitmapFontLineHeightList);
      return LINE_HEIGHTS[0]!;
    }
    QVLog.error(
      `Error getting line height for inexistent font size '${fontSize}', zero will be returned`,
      BitmapFontLineHeightList,
    );
    return 0;
  }

  /**
   * Returns the size with the line height nearest to the scaled one of `size`. If two are equally near,
   * returns the larger.
   */
  static getNearestFontSize(size: number, scaleRatio: number): number {
    const target = BitmapFontLineHeightList.getLineHeight(size) * scaleRatio;
    let best = 0;
    const distance = (index: number) => Math.abs(LINE_HEIGHTS[index]! - target);
    for (let i = 1; i < LINE_HEIGHTS.length && distance(i) <= distance(best); i++) best = i;
    return best + MIN_SIZE;
  }
}
