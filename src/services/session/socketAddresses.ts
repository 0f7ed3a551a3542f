/*
 * Picks the channels of this client type from the given list and turns each into one string, with
 * the client version packed into the URL.
 */
import { UrlUtils } from '../../core/addresses/UrlUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { GameClientType } from '../../core/environment/GameClientType';
import type { Channel } from '../rest/answers';

export const NAME_SSL = '-websocket-ssl';
export const NAME_TCP = '-websocket';

/**
 * Returns the addresses of the game sockets, secure ones first. Each ends in "@" and its heartbeat interval.
 */
export function socketAddresses(channels: readonly Channel[]): string[] {
  const prefix = AppInfo.clientType === GameClientType.HTML5_CASINO ? 'casino' : 'poker';
  const params = { 'x-client-version': ClientVersion.version };
  // Going through the kinds first puts secure channels ahead of plain ones, whatever the order in
  // `channels`. Without a matching name the result is an empty array.
  return [NAME_SSL, NAME_TCP]
    .flatMap(kind => channels.filter(({ name }) => name === prefix + kind))
    .map(
      ({ connectionURI, pingInterval }) =>
        `${UrlUtils.packParmsToUrl(connectionURI, params)}@${pingInterval}`,
    );
}
