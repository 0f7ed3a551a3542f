import { ResourceType } from '../packs/ResourceType';
import type { AnimatedResource, AnimationConfig } from './AnimatedResource';
import { ApngResource } from './ApngResource';
import { GifResource } from './GifResource';
import { LottieResource } from './LottieResource';
import { WebpResource } from './WebpResource';

/** Resource classes for animations of packs and servers, by type. */
export const animationClasses: Partial<
  Record<string, new (id: string, config?: AnimationConfig) => AnimatedResource>
> = {
  [ResourceType.LOTTIE]: LottieResource,
  [ResourceType.GIF]: GifResource,
  [ResourceType.WEBP]: WebpResource,
  [ResourceType.APNG]: ApngResource,
};
