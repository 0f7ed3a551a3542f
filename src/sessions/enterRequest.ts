import { AppInfo } from '../core/environment/AppInfo';
import { ClientVersion } from '../core/environment/ClientVersion';
import type { RequestParams } from '../net/connection/frameTexts';
import { request } from '../net/connection/request';
import { NetworkServices } from '../services/NetworkServices';

/** Returns the request to enter, with information about the player's client. */
export const enterRequest = (name: string, where: RequestParams): string =>
  request(name, {
    ...where,
    userAgent: AppInfo.userAgent,
    client: AppInfo.clientType,
    clientFace: AppInfo.siteId,
    clientVersion: ClientVersion.version,
    deviceToken: NetworkServices.session?.deviceToken || null,
  });
