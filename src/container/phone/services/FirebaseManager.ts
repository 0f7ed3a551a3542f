import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { toJson } from '../../../core/utils/toJson';
import { native, type NativePush, type PushPayload } from '../Native';
import { EventCaller, SimpleCall } from '../ZqvCoreLibs';

/** Push messages and analytics. Raises "refresh" for a new token, and "message" with a payload. */
export class FirebaseManager extends EventCaller {
  isNotificationEnabled = false;
  deviceToken = '';
  /** Tapped notifications that wait for the client. Undefined once the client is ready. */
  private _held: PushPayload[] | undefined = [];

  constructor() {
    super();
    const { push, diagnostic } = native();
    if (!push) {
      this.log('Firebase disable, skip init!');
      return;
    }
    try {
      void diagnostic
        .isRemoteNotificationsEnabled()
        .then(
          enabled => this.log(`Remote notification enabled=${(this.isNotificationEnabled = enabled)}`),
          (error: unknown) => this.logError('Fail to check isRemoteNotificationsEnabled ', error),
        )
        .then(() => this.initFirebaseMassaging(push));
    } catch (error) {
      this.logError('Remote notifications check failed: ', error);
    }
  }

  get isAvailable(): boolean {
    return !!native().push;
  }

  releaseBackgroundQueue(): void {
    const held = this._held ?? [];
    this._held = undefined;
    for (const payload of held) {
      this.log(`Queued background FCM message\n${toJson(payload)}`);
      this.callEvent(SimpleCall.MESSAGE, payload);
    }
  }

  async logEvent(name: string, parameters?: object): Promise<void> {
    const { analytics } = native();
    if (!analytics) return this.log('Firebase disable, skip event!');
    this.log(`Log event ${name}${parameters ? `\n${toJson(parameters)}` : ''}`);
    try {
      await analytics.logEvent(name, parameters);
    } catch (error) {
      this.log(`Log event failed: ${String(error)}`);
    }
  }

  updateToken(): Promise<void> {
    return this.fetchToken().catch((error: unknown) => this.logError('Token update failed: ', error));
  }

  async requestNotificationPermissions(): Promise<void> {
    await native()
      .push?.requestPermission()
      .then(
        () => this.log('Push messaging is allowed'),
        (error: unknown) => this.log(`Push messaging is not allow: ${String(error)}`),
      );
  }

  async setUserProperty(name: string, value: string): Promise<void> {
    await native().analytics?.setUserProperty(name, value);
  }

  async setUserId(id: string): Promise<void> {
    await native().analytics?.setUserId(id);
  }

  async setEnabled(enabled: boolean): Promise<void> {
    await native().analytics?.setEnabled(enabled);
  }

  async setDefaultEventParameters(parameters: object): Promise<void> {
    await native().analytics?.setDefaultEventParameters(parameters);
  }

  private async initFirebaseMassaging(push: NativePush): Promise<void> {
    const refresh = () => this.fetchToken().then(() => this.callEvent(SimpleCall.REFRESH));
    try {
      await refresh();
      await this.setEnabled(true);
      push.onTokenRefresh(
        () => void refresh().catch((error: unknown) => this.logError('Token update failed: ', error)),
      );
      push.onMessage(payload => this.receive(payload, false));
      push.onBackgroundMessage(payload => this.receive(payload, true));
      this.log('Firebase init success');
    } catch (error) {
      this.logError('Firebase init failed: ', error);
    }
  }

  private async fetchToken(): Promise<void> {
    const { push } = native();
    if (!push) return;
    this.deviceToken = await push.getToken();
    this.log('Device token updated');
  }

  private receive(payload: PushPayload, background: boolean): void {
    payload.background = background;
    this.log(`New ${background ? 'background' : 'foreground'} FCM message\n${toJson(payload)}`);
    if (background && this._held) this._held.push(payload);
    else this.callEvent(SimpleCall.MESSAGE, payload);
  }

  private log(text: string): void {
    ContainerConsole.info(text, this);
  }

  private logError(text: string, error: unknown): void {
    ContainerConsole.error(text + String(error), this);
  }
}
