import { Direction } from './Direction';

interface Region {
  x: number;
  y: number;
  width: number;
  height: number;
}

const place = (text: string, start: string, end: string, room: number) => {
  if (text === start) return 0;
  if (text === end) return Math.round(room);
  if (text === Direction.CENTER) return Math.round(room / 2);
  const value = Number(text);
  return value < 0 ? Math.round(room + value) : value;
};

export class ShapeUtils {
  /**
   * Returns the position and size of a region "x,y,width,height" inside an item. x and y may be "center" or
   * the name of a side. A negative number counts from the opposite edge.
   */
  static extractRegion<T extends Partial<Region>>(
    item: { width: number; height: number },
    region: string,
    result = {} as T,
  ): T & Region {
    const [x = '', y = '', w = '', h = ''] = region.split(',').map(part => part.trim());
    const width = Number(w);
    const height = Number(h);
    return Object.assign(result, {
      x: place(x, Direction.LEFT, Direction.RIGHT, item.width - width),
      y: place(y, Direction.TOP, Direction.BOTTOM, item.height - height),
      width,
      height,
    });
  }
}
