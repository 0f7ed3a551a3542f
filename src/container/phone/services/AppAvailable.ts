import { ContainerConsole } from '../../../core/container/ContainerConsole';
import type { ClientData } from '../ClientData';
import { native } from '../Native';
import { EventCaller } from '../ZqvCoreLibs';

/** Finds out whether an older edition of the application is installed, too. */
export class AppAvailable extends EventCaller {
  /** Undefined until the phone has answered. */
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
