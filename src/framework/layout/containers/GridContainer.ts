/*
 * Sorts the active children into cells, row by row, and lets each row and column grow to its
 * largest child. arrange first measures the children, then sets its own width and height if its
 * box has the type 'cs', and only then gives the children their cell size and position. Both
 * passes write the limits of children of type 'as': placing overwrites the minimum, and the next
 * run sets it back to the configured block size.
 */
import { Pixel } from '../../../core/geometry/Pixel';
import { XPath } from '../../../core/xml/XPath';
import { activeOf } from '../axes';
import { BaseContainer } from './BaseContainer';
import type { LayoutNode } from '../LayoutNode';

const LENGTHS = [
  'hGap',
  'vGap',
  'minBlockWidth',
  'maxBlockWidth',
  'minBlockHeight',
  'maxBlockHeight',
] as const;

/**
 * The numbers passed in are already converted, so the old unit must go, or it would be applied to
 * them again.
 */
const setPixel = (pixel: Pixel, part: 'min' | 'max', value: number) => {
  pixel[part] = value;
  pixel[`${part}Measure`] = '';
};

/**
 * Adds a gap after each length, also after the last, so callers take one off: 100 and 50 with a
 * gap of 10 give 170, then 160.
 */
const sum = (lengths: readonly number[], gap: number) =>
  lengths.reduce((total, length) => total + length + gap, 0);

/** Places children in a grid. Each row has one height and each column one width. */
export class GridContainer extends BaseContainer {
  readonly type = 'grid';

  private rows = 1;
  /**
   * 0 means that the number of columns follows from the number of rows.
   */
  private columns = 0;
  private hTiles = false;
  private vTiles = false;
  private lengths!: Record<(typeof LENGTHS)[number], Pixel>;

  protected override configure({ data, children }: LayoutNode): void {
    this.rows = XPath.number(data, '@rows', 1) || 1;
    this.columns = XPath.number(data, '@columns', 0) || 0;
    this.hTiles = XPath.boolean(data, '@hTiles');
    this.vTiles = XPath.boolean(data, '@vTiles');
    this.lengths = Object.fromEntries(
      LENGTHS.map(name => [name, new Pixel(XPath.string(data, `@${name}`))]),
    ) as typeof this.lengths;
    if (children.some(({ box }) => box.type !== 'as' && box.type !== 'simple')) {
      throw new Error('All children of a GridContainer must have box="as|simple"');
    }
  }

  protected override arrange(isPlacing: boolean): void {
    const { owner, lengths } = this;
    const { box } = owner;
    const active = activeOf(owner.children);
    const { top, left, right, bottom } = this.convSides(owner.margin);
    const hGap = this.conv(lengths.hGap, true);
    const vGap = this.conv(lengths.vGap, false);

    // Rounds up, so 7 children in 3 columns need 3 rows. The small subtraction keeps a quotient
    // just above a whole number from adding one more.
    const across = (count: number) => Math.max(Math.ceil(active.length / count - 0.000001), 0);
    const columns = this.columns > 0 ? this.columns : across(this.rows);
    const rows = this.columns > 0 ? across(this.columns) : this.rows;
    const isOpen = box.type === 'cs';
    // With fixed columns and no active child, rows is 0. The width then stays as it is, and widths
    // is not read at index -1 below.
    const isWidthOpen = isOpen && rows > 0;
    const isHeightOpen = isOpen && columns > 0;
    const tile = (length: number, gap: number, count: number) => (length - gap * (count - 1)) / count;
    // A tile is a lower bound that larger children can exceed. An inner width of 300 with 3
    // columns and gaps of 10 gives (300 - 20) / 3, about 93.3.
    const tileWidth = this.hTiles ? tile(this.width - left - right, hGap, columns) : 0;
    const tileHeight = this.vTiles ? tile(this.height - top - bottom, vGap, rows) : 0;
    const widths = Array.from({ length: columns }, () => tileWidth);
    const heights = Array.from({ length: rows }, () => tileHeight);

    active.forEach(({ box, size }, index) => {
      if (box.type === 'as') {
        // The limits are written on each run, because placing replaces the minimum with the cell
        // size. Otherwise a column could not become narrower again.
        setPixel(size.width, 'min', this.conv(lengths.minBlockWidth, true));
        setPixel(size.width, 'max', this.conv(lengths.maxBlockWidth, true));
        setPixel(size.height, 'min', this.conv(lengths.minBlockHeight, false));
        setPixel(size.height, 'max', this.conv(lengths.maxBlockHeight, false));
      }
      box.setSize(this.conv(size.width, true), this.conv(size.height, false));
      if (box.type === 'as') box.prepare();
      const row = Math.floor(index / columns);
      const column = index % columns;
      if (box.height > heights[row]!) heights[row] = Math.ceil(box.height);
      if (box.width > widths[column]!) widths[column] = Math.ceil(box.width);
    });

    const isAlone = !isWidthOpen && active.length === 1;
    if (isAlone) widths[0] = this.width - left - right;
    if (isWidthOpen) {
      // If the only row is not full, the empty columns are as wide as the last used one.
      const content =
        active.length < columns ? columns * (widths[active.length - 1]! + hGap) : sum(widths, hGap);
      this.width = this.extentOf(left + Math.max(content - hGap, 0) + right, true);
    }
    if (isHeightOpen)
      this.height = this.extentOf(top + (rows ? sum(heights, vGap) - vGap : 0) + bottom, false);
    if (!isPlacing) return;

    let x = left;
    let y = top;
    active.forEach(({ box, size }, index) => {
      const width = widths[index % columns]!;
      const height = heights[Math.floor(index / columns)]!;
      if (box.type === 'as') {
        setPixel(size.width, 'min', width);
        setPixel(size.height, 'min', height);
        box.prepare();
      } else {
        box.setSize(width, height);
      }
      box.setPosition(x, y);
      box.redraw();
      x += width + hGap;
      if ((index + 1) % columns) return;
      x = left;
      y += height + vGap;
    });
  }
}
