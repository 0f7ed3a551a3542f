import type { Padding } from '../../core/geometry/Padding';
import type { PopoutPlace } from '../../display/popout/PopoutLayouter';

/** The edge of the popout that is next to the anchor, for each side of the anchor. */
const FACING: Partial<Record<string, 'top' | 'left' | 'right' | 'bottom'>> = {
  left: 'right',
  right: 'left',
  top: 'bottom',
  bottom: 'top',
};

export const capitalized = (word: string): string => word.charAt(0).toUpperCase() + word.slice(1);

/** Returns a copy of the padding. Adds space for the pointer if the popout has one. */
export function withPointer(padding: Padding, place: PopoutPlace | undefined, pointerSize: number): Padding {
  const result = padding.clone();
  const edge = place?.pointer ? FACING[place.direction] : undefined;
  if (edge) result[edge] += pointerSize;
  return result;
}
