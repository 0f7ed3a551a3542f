import { ResourceType } from '../packs/ResourceType';
import type { AnimatedResource, AnimationConfig } from './AnimatedResource';
import { ApngResource } from './ApngResource';
import { GifResource } from './GifResource';
import { LottieResource } from './LottieResource';
import { WebpResource } from './WebpResource';

/** What plays the animations of packs and servers, by their type. */
export const animationClasses: Partial<
  Record<string, new (id: string, config?: AnimationConfig) => AnimatedResource>
> = {
  [ResourceType.LOTTIE]: LottieResource,
  [ResourceType.GIF]: GifResource,
  [ResourceType.WEBP]: WebpResource,
  [ResourceType.APNG]: ApngResource,
};
