import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { native } from '../Native';
import { EventCaller, SimpleCall } from '../ZqvCoreLibs';

/** Shares a picture through the phone's share sheet. Raises "complete" or "error". */
export class SocialSharingManager extends EventCaller {
  get isAvailable(): boolean {
    return !!native().sharing;
  }

  socialShare(dataAddress: string): void {
    ContainerConsole.info('Sharing image', this);
    (native().sharing?.share([dataAddress]) ?? Promise.reject(new Error('This phone can not share'))).then(
      () => {
        ContainerConsole.info('Sharing image complete', this);
        this.callEvent(SimpleCall.COMPLETE);
      },
      (error: unknown) => {
        ContainerConsole.info(`Sharing image error\n${String(error)}`, this);
        this.callEvent(SimpleCall.ERROR, error);
      },
    );
  }
}
