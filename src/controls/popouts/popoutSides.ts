import type { Padding } from '../../core/geometry/Padding';
import type { PopoutPlace } from '../../display/popout/PopoutLayouter';

/** For each side of the anchor, the edge of the popout that faces it. */
const FACING: Partial<Record<string, 'top' | 'left' | 'right' | 'bottom'>> = {
  left: 'right',
  right: 'left',
  top: 'bottom',
  bottom: 'top',
};

export const capitalized = (word: string): string => word.charAt(0).toUpperCase() + word.slice(1);

/** A copy of a padding with room for the pointer, where the popout has one. */
export function withPointer(padding: Padding, place: PopoutPlace | undefined, pointerSize: number): Padding {
  const result = padding.clone();
  const edge = place?.pointer ? FACING[place.direction] : undefined;
  if (edge) result[edge] += pointerSize;
  return result;
}
