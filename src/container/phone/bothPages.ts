// What the start page and the bridge both do.
import { ContainerConsole } from '../../core/container/ContainerConsole';
import { ClientType } from '../../core/container/CrossData';
import { PageStorage } from '../../core/settings/PageStorage';
import type { ClientData } from './ClientData';
import { native } from './Native';

export const storage = new PageStorage();

export const isIOS = ({ type }: ClientData): boolean => type === ClientType.IOS;

/** Where the logs and the data file are kept. */
export function coreFolder({ type }: ClientData): string {
  const { dataFolder, documentsFolder } = native().files;
  return type === ClientType.ANDROID ? dataFolder : documentsFolder;
}

export const whereWeAre = (): string => `${native().platformId}@${native().version} ${location.href}`;

/** A web view has no windows of its own. */
export function openWindowsInApp(sender: object): void {
  const open = (address: string, target?: string, features?: string) => {
    ContainerConsole.info(['Open window', address, target, features].join('\n  '), sender);
    return native().inAppBrowser.open(address, target, features);
  };
  Object.assign(globalThis, { open });
}

/** iOS drops the splash on its own, at the start and in the background. */
export function coverWhileStarting(client: ClientData, ready: boolean): void {
  if (isIOS(client) && !ready) native().splash.show();
  native().statusBar.hide();
}

export function uncover(): void {
  native().splash.hide();
  native().statusBar.hide();
}
