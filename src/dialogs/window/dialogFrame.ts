import { Pixel } from '../../core/geometry/Pixel';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';

/** Means the parent's width or height. */
const PARENT = 'resolution';

interface Area {
  readonly width: number;
  readonly height: number;
}

/** Size from a layout, with its limits. Without a maximum, the limit is the largest number. */
export interface SizeRecord {
  readonly width: Pixel;
  readonly height: Pixel;
}

/** Position that the layout fixes. On an axis without a value, the window is centred. */
export interface Place {
  x?: number;
  y?: number;
}

export const followsParent = (size: INode | null): boolean =>
  XPath.string(size, '@width') === PARENT || XPath.string(size, '@height') === PARENT;

export function readSize(size: INode | null, parent: Area): SizeRecord {
  const side = (name: 'width' | 'height', limit: 'Width' | 'Height') => {
    const value = XPath.string(size, `@${name}`);
    const pixel = new Pixel(
      value === PARENT ? String(parent[name]) : value,
      XPath.string(size, `@min${limit}`),
      XPath.string(size, `@max${limit}`),
    );
    if (pixel.max <= 0) pixel.max = Number.MAX_VALUE;
    return pixel;
  };
  return { width: side('width', 'Width'), height: side('height', 'Height') };
}

export function readPlace(position: INode | null, parent: Area, height: number): Place {
  const length = (name: string) => {
    const text = XPath.string(position, `@${name}`);
    return text ? Resolution.convertStringValue(text) : undefined;
  };
  const x = length('x');
  const bottom = length('bottom');
  const y = bottom === undefined ? (length('top') ?? length('y')) : parent.height - bottom - height;
  return { ...(x !== undefined && { x }), ...(y !== undefined && { y }) };
}
