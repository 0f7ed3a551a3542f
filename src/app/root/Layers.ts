import type { IApplication, IAvatarEditor } from '../../shell/pages/IApplication';

/** What lies over every page. */
export interface Layers extends Pick<
  IApplication,
  'system' | 'tablesSelector' | 'animationLayer' | 'notification'
> {
  readonly pictureCropper: IAvatarEditor | undefined;
}
