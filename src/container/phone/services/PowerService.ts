import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { native } from '../Native';

/** Keeps the screen on. */
export class PowerService {
  static get isAvailable(): boolean {
    return !!native().power;
  }

  static get isPowerManage(): boolean {
    return this.isAvailable;
  }

  static acquire(): void {
    this.report(native().power?.acquire(), 'activate');
  }

  static release(): void {
    this.report(native().power?.release(), 'deactivate');
  }

  private static report(call: Promise<void> | undefined, verb: string): void {
    const log = (text: string) => ContainerConsole.info(text, this);
    if (!call) return log('Wakelock is not supported on this device');
    call.then(
      () => log(`Wakelock ${verb}`),
      () => log(`Failed to ${verb} wakelock`),
    );
  }
}
