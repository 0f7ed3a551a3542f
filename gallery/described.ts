import type { CompositeComponent } from '../src/composite/component/CompositeComponent';
import { ObjectBuilder } from '../src/framework/builder/ObjectBuilder';
import type { GalleryScene } from './GalleryEntry';

/** The id, data and size of a composite component. Without a width, it fills the line. */
export type Sample = [id: string, data: Record<string, unknown>, height: number, width?: number];

/** Places composite components in lines, like words. */
export function showDescribed(
  { root, width }: GalleryScene,
  samples: readonly Sample[],
): CompositeComponent[] {
  let [x, y, bottom] = [24, 24, 0];
  return samples.map(([id, data, height, wide = Math.min(width - 48, 672)]) => {
    if (x + wide > width - 24) [x, y] = [24, bottom + 16];
    const component = ObjectBuilder.createComponent(id, { ...data, x, y, width: wide, height });
    x += wide + 16;
    bottom = Math.max(bottom, y + height);
    return root.addChild(component);
  });
}
