import { AppInfo } from '../../core/environment/AppInfo';

const THIS_MACHINE = ['localhost', '127.0.0.1', '[::1]'];

/**
 * Returns the first server to try: the page's own, or the one in the page's address. Anybody can write a
 * link, and the client sends the device's token and the player's password to its server. So on an operator's
 * page, a link can't choose the server.
 */
export function firstServer(named: unknown): string {
  const isDevelopers = AppInfo.debugDomain || THIS_MACHINE.includes(location.hostname);
  if (named && (AppInfo.isContainer || (AppInfo.debugLaunch && isDevelopers))) return String(named);
  return location.href.split('/').slice(0, 3).join('/');
}
