import type { Padding } from '../../core/geometry/Padding';

export interface Box {
  x: number;
  y: number;
  readonly width: number;
  readonly height: number;
}

type Offset = Readonly<Pick<Box, 'x' | 'y'>>;

/** Input for the placement of an icon in a button of fixed size. */
export interface IconFrame {
  readonly width: number;
  readonly height: number;
  readonly padding: Padding;
  readonly direction: string;
  readonly iconAlign: string;
  readonly textAlign: string;
  readonly iconOffset: Offset;
  readonly textOffset: Offset;
}

/** Places an icon in a button without text. */
export function placeLoneIcon(frame: IconFrame, icon: Box): void {
  const { width, height, padding, iconAlign, iconOffset } = frame;
  icon.x = (width - icon.width) / 2 + iconOffset.x;
  icon.y = (height - icon.height) / 2 + iconOffset.y;
  if (iconAlign === 'top') icon.y = padding.top;
  else if (iconAlign === 'bottom') icon.y = height - icon.height - padding.bottom;
  else if (iconAlign === 'left') icon.x = padding.left + iconOffset.x;
  else if (iconAlign === 'right') icon.x = width - icon.width - padding.right + iconOffset.x;
}

/**
 * Places an icon beside a text that is already placed. If the icon takes space from the text, returns the
 * left and right margins for placing the text again.
 */
export function placeIconWithText(frame: IconFrame, icon: Box, text: Box): [number, number] | undefined {
  const { width, height, textAlign } = frame;
  const { top, left, right, bottom, gap } = frame.padding;
  const { x: ix, y: iy } = frame.iconOffset;
  const { x: tx, y: ty } = frame.textOffset;
  alignIcon(frame, icon, text);
  const tight = width - text.width - icon.width < left + gap + right;
  const direction = (tight && TIGHT[frame.direction]) || frame.direction;
  const stackTop = (height - (icon.height + text.height + gap)) / 2;
  switch (direction) {
    case 'left':
      icon.x = left + ix;
      return [icon.x - tx + icon.width + gap, right];
    case 'right':
      icon.x = width - icon.width - right + ix;
      return [left, right + icon.width + gap - tx];
    case 'bottom':
      icon.x = (width - icon.width) / 2 + tx;
      text.y = stackTop + ty;
      icon.y = text.y + text.height + gap;
      break;
    case 'top':
      icon.x = (width - icon.width) / 2 + ix;
      icon.y = stackTop + iy;
      text.x = (width - text.width) / 2 + tx;
      text.y = stackTop + icon.height + gap + ty;
      break;
    case 'centerLeft':
      if (textAlign === 'left') text.x += icon.width + gap;
      else if (textAlign === 'center') text.x += icon.width / 2 + gap;
      icon.x = (textAlign === 'left' ? left : text.x - icon.width - gap) + ix;
      break;
    case 'centerRight':
      if (textAlign === 'right') text.x -= icon.width + gap;
      else if (textAlign === 'center') text.x -= icon.width / 2 + gap;
      icon.x = text.x + text.width + gap + ix;
      break;
    case 'behind':
      icon.x = (width - icon.width + gap) / 2 + ix;
      icon.y = (height - icon.height + gap) / 2 + iy;
      break;
    default: {
      const corner = direction.toLowerCase();
      icon.x = (corner.includes('left') ? left : width - icon.width - right) + ix;
      icon.y = (corner.includes('top') ? top : height - icon.height - bottom) + iy;
    }
  }
  return undefined;
}

/** Used if there is not enough space beside the text: the icon goes to the edge. */
const TIGHT: Partial<Record<string, string>> = { centerLeft: 'left', centerRight: 'right' };

function alignIcon({ height, padding, iconAlign, iconOffset }: IconFrame, icon: Box, text: Box): void {
  const taller = text.height > icon.height;
  if (iconAlign === 'center')
    icon.y = (height - icon.height + padding.top - padding.bottom) / 2 + iconOffset.y;
  else if (iconAlign === 'top' && taller) icon.y = text.y;
  else if (iconAlign === 'bottom' && taller) icon.y = text.y + text.height - icon.height;
  else if (iconAlign === 'behind') Object.assign(icon, { x: padding.left, y: padding.top });
}

/**
 * Position of the icon in an auto-sized button, inside the paddings: horizontal and vertical, from 0 (start)
 * to 1 (end). At an edge, the icon takes space from the text.
 */
export const AUTO_SIZE_PLACES: Partial<Record<string, readonly [number, number]>> = {
  top: [0.5, 0],
  bottom: [0.5, 1],
  left: [0, 0.5],
  centerLeft: [0, 0.5],
  right: [1, 0.5],
  centerRight: [1, 0.5],
  behind: [0.5, 0.5],
};
