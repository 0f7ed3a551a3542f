import type { SkeletonData } from '../../display/skins/spine';
import { LocalSkinResource } from './LocalSkinResource';
import type { SpineSkinResource } from './ServerSpineResource';

/** Skeleton of an atlas that can be stretched to a size. */
export class LocalSpineResource extends LocalSkinResource implements SpineSkinResource {
  constructor(
    id: string,
    readonly raw: object | undefined,
    readonly data: SkeletonData | undefined,
  ) {
    super(id);
  }

  get valid(): boolean {
    return Boolean(this.data);
  }
}
