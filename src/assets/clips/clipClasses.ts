/*
 * Gives access to the clip classes through a shared table instead of imports. The classes appear
 * here only as types, so loading this module doesn't load them. `installClips` fills the table and
 * must run before a clip is created.
 */
import type { SkinSource } from '../../display/skins/skinEntries';
import type { SkinObject } from '../../display/skins/SkinObject';
import type { AsyncImageResource } from '../atlas/AsyncImageResource';
import type { SpineSkinResource } from '../atlas/ServerSpineResource';
import type { SkinConfig } from '../atlas/SkinConfig';
import type { AnimatedResource } from '../images/AnimatedResource';
import type { LottieResource } from '../images/LottieResource';
import './clipMarkers';

/** Classes with which the skin factory creates animated skins. */
export interface ClipClasses {
  SpineClip: new (source: SkinSource) => SkinObject;
  SpineClip3D: new (resource: SpineSkinResource, config?: SkinConfig) => SkinObject;
  /** `loops` 0 means endless. */
  LottieClip: new (resource: LottieResource, loops?: number, config?: SkinConfig) => SkinObject;
  RasterClip: new (resource: AnimatedResource, loops?: number, config?: SkinConfig) => SkinObject;
  LocalClipResource: new (id: string, source: SkinSource) => AnimatedResource;
  VectorImage2D: new (resource: AsyncImageResource) => SkinObject;
}

/**
 * Empty at first in spite of its type: until it is filled, each class reads as undefined and `new`
 * throws. It is filled in place, so all importers see the same object.
 */
export const clipClasses = {} as ClipClasses;
