import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { AppSettings } from '../../core/settings/AppSettings';
import { desktopContainer, phoneContainer } from '../containers';
import type { SiteInfo } from '../rest/answers';
import { WebSessionSetting } from './WebSessionSetting';

/** From now on the client goes by the name of the site that answered. */
export function applySite({ face, name }: SiteInfo = {}): void {
  if (face) {
    const container = desktopContainer() ?? phoneContainer();
    AppInfo.siteId = face;
    AppInfo.setUserAgentPrefix(
      `${face} ${ClientVersion.version}; ${container ? `${container.osVersion}; ` : ''}`,
    );
  }
  if (name) {
    AppInfo.appName = name;
    AppSettings.setRecord(WebSessionSetting.APP_NAME, name);
  }
}
