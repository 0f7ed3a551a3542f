/*
 * Types the objects that cover the pages, where the picture cropper must be listed but may be
 * undefined.
 */
import type { IApplication, IAvatarEditor } from '../../shell/pages/IApplication';

/** The layers above all pages. */
export interface Layers extends Pick<
  IApplication,
  'system' | 'tablesSelector' | 'animationLayer' | 'notification'
> {
  readonly pictureCropper: IAvatarEditor | undefined;
}
