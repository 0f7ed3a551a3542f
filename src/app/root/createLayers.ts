/*
 * Builds a new instance of each layer on every call and returns them under the keys that the
 * Layers type requires. The function itself attaches none of them, so that is left to its caller.
 */
import { AnimationLayer } from '../../lobby/bonuses/AnimationLayer';
import { MobileAvatarEditor } from '../../menu/avatars/MobileAvatarEditor';
import { SystemScreen } from '../../menu/SystemScreen';
import { NotificationNodeMobile } from '../../shell/notices/NotificationNodeMobile';
import { TablesSelector } from '../strip/TablesSelector';
import type { Layers } from './Layers';

export const createLayers = (): Layers => ({
  system: new SystemScreen(),
  tablesSelector: new TablesSelector(),
  animationLayer: new AnimationLayer(),
  pictureCropper: new MobileAvatarEditor(),
  notification: new NotificationNodeMobile(),
});
