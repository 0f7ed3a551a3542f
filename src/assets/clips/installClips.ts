import { clipClasses } from './clipClasses';
import { LocalClipResource } from './LocalClipResource';
import { LottieClip } from './LottieClip';
import { RasterClip } from './RasterClip';
import { SpineClip } from './SpineClip';
import { SpineClip3D } from './SpineClip3D';
import { VectorImage2D } from './VectorImage2D';

/**
 * Registers the clip classes for the skin factory. Texts import the factory, and clips import texts, so the
 * factory can't import the clips.
 */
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
