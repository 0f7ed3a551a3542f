/*
 * Copies the site's `face` and `name` into the client's shared state, each only if it isn't empty,
 * so a call without an argument changes nothing.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { AppSettings } from '../../core/settings/AppSettings';
import { desktopContainer, phoneContainer } from '../containers';
import type { SiteInfo } from '../rest/answers';
import { WebSessionSetting } from './WebSessionSetting';

/** Uses the name of the site that answered as the client's name. */
export function applySite({ face, name }: SiteInfo = {}): void {
  if (face) {
    const container = desktopContainer() ?? phoneContainer();
    AppInfo.siteId = face;
    // Without a container, the prefix ends after the version and its semicolon.
    AppInfo.setUserAgentPrefix(
      `${face} ${ClientVersion.version}; ${container ? `${container.osVersion}; ` : ''}`,
    );
  }
  if (name) {
    AppInfo.appName = name;
    AppSettings.setRecord(WebSessionSetting.APP_NAME, name);
  }
}
