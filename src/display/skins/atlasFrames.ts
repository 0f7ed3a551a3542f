import type { Texture } from 'pixi.js';
import { Rectangle } from '../../core/geometry/Rectangle';
import { Size } from '../../core/geometry/Size';

export interface FrameRectangle {
  x?: number;
  y?: number;
  w: number;
  h: number;
}

/** One image on an atlas page, as in the description of the atlas. All lengths are in page pixels. */
export interface AtlasFrame {
  /** Position on the page, and size before rotation. */
  f: FrameRectangle;
  /** The size before its transparent margins were trimmed. */
  s?: { w: number; h: number };
  /** The area of the stored image inside the untrimmed one. */
  t?: FrameRectangle;
  /** 2 if the image is stored with a rotation of 90 degrees clockwise. */
  r?: number;
  /** The index of the page. */
  i?: number;
  /** Positions at which the untrimmed image is cut into slices. */
  l?: { x?: number[]; y?: number[] };
  /**
   * Margins that are drawn outside the layout size, such as shadows or a pointer. "c" is the length of the
   * pointer.
   */
  ob?: { t: number; r: number; b: number; l: number; c?: number };
  fillType?: string;
  scaleType?: string;

  // Set when the textures are created, in layout units.
  size?: Size;
  texture?: Texture;
  textures?: Texture[][];
  sizes?: Size[][];
}

/** Returns the area of a slice in the untrimmed image. */
function sliceBounds(row: number, column: number, frame: AtlasFrame): Rectangle {
  const { w, h } = frame.s ?? frame.f;
  const [left, right] = between(frame.l?.x, column, w);
  const [top, bottom] = between(frame.l?.y, row, h);
  return new Rectangle(left, top, right - left, bottom - top);
}

const between = (lines: number[] = [], index: number, end: number): [number, number] => [
  lines[index - 1] ?? 0,
  lines[index] ?? end,
];

/** Returns the sizes of all slices, row by row. */
export function sliceSizes(frame: AtlasFrame, divider = 1): Size[][] {
  const rows = (frame.l?.y?.length ?? 0) + 1;
  const columns = (frame.l?.x?.length ?? 0) + 1;
  return Array.from({ length: rows }, (_, row) =>
    Array.from({ length: columns }, (_, column) => {
      const { width, height } = sliceBounds(row, column, frame);
      return new Size(width / divider, height / divider);
    }),
  );
}

/** Returns the area of a slice on the page. It is empty if the slice is in a trimmed margin. */
export function sliceToRectangleFrame(
  row: number,
  column: number,
  frame: AtlasFrame,
  ignoreRotation = false,
): Rectangle {
  const { x = 0, y = 0, w, h } = frame.f;
  const { t } = frame;
  const slice = sliceBounds(row, column, frame);
  slice.x += x - (t?.x ?? 0);
  slice.y += y - (t?.y ?? 0);
  if (t) {
    const { right, bottom } = slice;
    slice.x = Math.max(slice.x, x);
    slice.y = Math.max(slice.y, y);
    slice.width = Math.max(0, Math.min(right, x + w) - slice.x);
    slice.height = Math.max(0, Math.min(bottom, y + h) - slice.y);
  }
  if (!frame.r || ignoreRotation) return slice;
  return new Rectangle(x + y + h - slice.bottom, slice.x + y - x, slice.height, slice.width);
}

/** Returns the untrimmed size of a slice. */
export function sliceToRectangleOrig(
  row: number,
  column: number,
  frame: AtlasFrame,
  ignorePosition = true,
): Rectangle | undefined {
  if (!frame.s) return undefined;
  const slice = sliceBounds(row, column, frame);
  if (ignorePosition) slice.x = slice.y = 0;
  return slice;
}

/** Returns the area of the stored part inside the whole slice. */
export function sliceToRectangleTrim(row: number, column: number, frame: AtlasFrame): Rectangle | undefined {
  if (!frame.t) return undefined;
  const slice = sliceBounds(row, column, frame);
  const { width, height } = sliceToRectangleFrame(row, column, frame, true);
  const inset = (trim: number, start: number, end: number) => (trim > start && trim < end ? trim - start : 0);
  return new Rectangle(
    inset(frame.t.x ?? 0, slice.left, slice.right),
    inset(frame.t.y ?? 0, slice.top, slice.bottom),
    width,
    height,
  );
}

export function dataToRectangle(data: FrameRectangle | undefined, rotation = 0): Rectangle | undefined {
  if (!data) return undefined;
  const { x = 0, y = 0, w, h } = data;
  return rotation ? new Rectangle(x, y, h, w) : new Rectangle(x, y, w, h);
}
