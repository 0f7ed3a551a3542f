import { AppInfo } from '../../core/environment/AppInfo';

const THIS_MACHINE = ['localhost', '127.0.0.1', '[::1]'];

/**
 * The server to begin with: the page's own, or the one that its address names. Anybody can write a link, and the client
 * gives its server the device's token and the player's password: on an operator's page no link chooses it.
 */
export function firstServer(named: unknown): string {
  const isDevelopers = AppInfo.debugDomain || THIS_MACHINE.includes(location.hostname);
  if (named && (AppInfo.isContainer || (AppInfo.debugLaunch && isDevelopers))) return String(named);
  return location.href.split('/').slice(0, 3).join('/');
}
