// Rows and columns, widths and heights follow the same rules: code that serves both takes the axis as a flag.
import type { Pixel } from '../../core/geometry/Pixel';
import type { PixelSize } from '../../core/geometry/PixelSize';
import type { BaseBox } from './boxes/BaseBox';
import type { LayoutNode } from './LayoutNode';

export const lengthOf = (of: { readonly width: number; readonly height: number }, horizontal: boolean) =>
  horizontal ? of.width : of.height;

export const pixelOf = (size: PixelSize, horizontal: boolean): Pixel =>
  horizontal ? size.width : size.height;

export const startOf = <T>(sides: { readonly left: T; readonly top: T }, horizontal: boolean) =>
  horizontal ? sides.left : sides.top;

export const endOf = <T>(sides: { readonly right: T; readonly bottom: T }, horizontal: boolean) =>
  horizontal ? sides.right : sides.bottom;

export const alignOf = (node: LayoutNode, horizontal: boolean) =>
  horizontal ? node.align.horizontal : node.align.vertical;

export const isStretched = (node: LayoutNode, horizontal: boolean) =>
  horizontal ? node.align.horizontal === 'h' : node.align.vertical === 'v';

/** Brought to the common width or height of the children. */
export const isEqualised = (node: LayoutNode, horizontal: boolean) =>
  horizontal ? node.align.horizontal === 'maxWidth' : node.align.vertical === 'maxHeight';

export function resize(box: BaseBox, horizontal: boolean, length: number, breadth: number): void {
  if (horizontal) box.setSize(length, breadth);
  else box.setSize(breadth, length);
}

/** Where something lies between the ends of a container, `start` and `end` being kept free. */
export function placeOf(
  align: string,
  container: number,
  start: number,
  end: number,
  length: number,
): number {
  if (align === 'r' || align === 'b') return container - length - end;
  if (align === 'c') return start + (container - start - end - length) / 2;
  return start;
}

/** To the nearest whole number, halves upward, and never to negative zero. */
export const roundLength = (value: number) => Math.round(value) + 0;

const isActive = (node: LayoutNode) => node.isActive;

/** The children that take part; mostly that is the list itself. */
export const activeOf = (children: readonly LayoutNode[]): readonly LayoutNode[] =>
  children.every(isActive) ? children : children.filter(isActive);
