import { clipClasses } from './clipClasses';
import { LocalClipResource } from './LocalClipResource';
import { LottieClip } from './LottieClip';
import { RasterClip } from './RasterClip';
import { SpineClip } from './SpineClip';
import { SpineClip3D } from './SpineClip3D';
import { VectorImage2D } from './VectorImage2D';

/** Lets the skin factory make moving skins. Texts use the factory and clips hold texts: they meet only here. */
export function installClips(): void {
  Object.assign(clipClasses, {
    SpineClip,
    SpineClip3D,
    LottieClip,
    RasterClip,
    LocalClipResource,
    VectorImage2D,
  });
}
