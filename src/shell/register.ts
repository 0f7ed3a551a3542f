import { NotificationNode } from './notices/NotificationNode';
import { WaitingClip } from './notices/WaitingClip';
import { WaitingScreen } from './notices/WaitingScreen';
import { DialogConnection } from './pages/DialogConnection';
import { SafariFSScreen } from './web/SafariFSScreen';
import { WebOverlayScreen } from './web/WebOverlayScreen';

/** Classes that configurations create by name. */
export const shellClasses = {
  DialogConnection,
  NotificationNode,
  SafariFSScreen,
  WaitingClip,
  WaitingScreen,
  WebOverlayScreen,
};
