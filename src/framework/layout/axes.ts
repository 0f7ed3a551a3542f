// Helpers for both axes. Rows and columns follow the same rules, so shared code gets the axis as a flag.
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

/** True if the node gets the common width or height of the children. */
export const isEqualised = (node: LayoutNode, horizontal: boolean) =>
  horizontal ? node.align.horizontal === 'maxWidth' : node.align.vertical === 'maxHeight';

export function resize(box: BaseBox, horizontal: boolean, length: number, breadth: number): void {
  if (horizontal) box.setSize(length, breadth);
  else box.setSize(breadth, length);
}

/** Returns the position of an item in a container. `start` and `end` are free space at its ends. */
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

/** Rounds to the nearest whole number, halves up, and never returns negative zero. */
export const roundLength = (value: number) => Math.round(value) + 0;

const isActive = (node: LayoutNode) => node.isActive;

/** Returns the children that take part. Usually that is the list itself. */
export const activeOf = (children: readonly LayoutNode[]): readonly LayoutNode[] =>
  children.every(isActive) ? children : children.filter(isActive);
