// Functions for both the start page and the page of the client.
import { ContainerConsole } from '../../core/container/ContainerConsole';
import { ClientType } from '../../core/container/CrossData';
import { PageStorage } from '../../core/settings/PageStorage';
import type { ClientData } from './ClientData';
import { native } from './Native';

export const storage = new PageStorage();

export const isIOS = ({ type }: ClientData): boolean => type === ClientType.IOS;

/** Returns the folder for logs and the data file. */
export function coreFolder({ type }: ClientData): string {
  const { dataFolder, documentsFolder } = native().files;
  return type === ClientType.ANDROID ? dataFolder : documentsFolder;
}

export const whereWeAre = (): string => `${native().platformId}@${native().version} ${location.href}`;

/** Opens windows in the in-app browser, because a web view can't open any. */
export function openWindowsInApp(sender: object): void {
  const open = (address: string, target?: string, features?: string) => {
    ContainerConsole.info(['Open window', address, target, features].join('\n  '), sender);
    return native().inAppBrowser.open(address, target, features);
  };
  Object.assign(globalThis, { open });
}

/** Shows the splash screen again on iOS, which hides it at the start and in the background. */
export function coverWhileStarting(client: ClientData, ready: boolean): void {
  if (isIOS(client) && !ready) native().splash.show();
  native().statusBar.hide();
}

export function uncover(): void {
  native().splash.hide();
  native().statusBar.hide();
}
