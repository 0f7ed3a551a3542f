/*
 * Tries the service's own install offer first and falls back to a low-priority notification on
 * iOS. The notification's position depends on the orientation at the moment of the call.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Resolution } from '../../display/stage/Resolution';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../services/NetworkServices';
import type { INotification } from '../../shell/notices/INotification';

/**
 * Third part of the landscape position, which becomes 'bottom|right|140'. Portrait uses
 * 'top|center' without a number.
 */
const IOS_DOCK_LANDSCAPE_POSITION = 140;
const TEXT_CLASS = 'EmoticonTextField';

/** Offers to install the web application. On iOS, a page can't do that, so a hint points to the browser's button. */
export function offerInstall(notification: INotification): void {
  // The order matters: installPwa() is called on every system, and its truthy result ends the
  // function before the system is checked.
  if (NetworkServices.fcmService.installPwa() || !AppInfo.os('ios')) return;
  notification.showNotification(
    NotificationType.UI,
    Resolution.isPortrait() ? 'top|center' : `bottom|right|${IOS_DOCK_LANDSCAPE_POSITION}`,
    NotificationPriority.LOW,
    '{locale|STR_MOBILE_INSTALL_INSTRUCTION}',
    TIME_SHORT,
    '',
    '',
    null,
    ObjectBuilder.hasClass(TEXT_CLASS) ? ObjectBuilder.getClass(TEXT_CLASS) : undefined,
  );
}
