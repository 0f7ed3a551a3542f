import { ContainerConsole } from '../../../core/container/ContainerConsole';
import type { ClientData } from '../ClientData';
import { native } from '../Native';
import { EventCaller } from '../ZqvCoreLibs';

/** Whether an older edition of the application is installed beside this one. */
export class AppAvailable extends EventCaller {
  /** Nothing until the phone has answered. */
  hasOldApp: boolean | undefined;

  constructor({ oldAppId }: Pick<ClientData, 'oldAppId'>) {
    super();
    if (oldAppId) void this.ask(oldAppId);
    else this.hasOldApp = false;
  }

  get isAvailable(): boolean {
    return !!native().apps;
  }

  private async ask(id: string): Promise<void> {
    const { apps } = native();
    if (!apps) return;
    this.hasOldApp = await apps.isInstalled(id).catch(() => false);
    ContainerConsole.info(
      this.hasOldApp ? `Device has old app with appID: ${id}` : `Device hasn't old app, ${id}`,
      this,
    );
  }
}
