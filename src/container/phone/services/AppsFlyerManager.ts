import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { ClientType } from '../../../core/container/CrossData';
import { toJson } from '../../../core/utils/toJson';
import { native, type NativeAttribution } from '../Native';
import { EventCaller } from '../ZqvCoreLibs';

/** Tells the operator which advertisement led to an installation, and what the player did afterwards. */
export class AppsFlyerManager extends EventCaller {
  /** Undefined until the service has started. */
  private _service: NativeAttribution | undefined;
  private _shortUserId = '';

  constructor(
    private readonly _clientType: string,
    private readonly _configuration: { readonly appId?: string },
  ) {
    super();
    void this.start();
  }

  get isAvailable(): boolean {
    return !!this._service;
  }

  /** Adds the short id to the caller's own record, because the caller then creates addresses from it. */
  logEvent(name: string, parameters: Record<string, unknown> = {}): void {
    if (!this._service) return;
    if (this._shortUserId) parameters['shortId'] = this._shortUserId;
    this.log(`Log event ${name}\n${toJson(parameters)}`);
    this._service.logEvent(name, parameters).then(
      answer => this.log(`Log event success: ${String(answer)}`),
      (error: unknown) => this.log(`Log event failed: ${String(error)}`),
    );
  }

  setShortUserId(id: string): void {
    this._shortUserId = id;
    this.log(`Set short user id: ${id}`);
  }

  getAppId(): string | undefined {
    return this._configuration.appId;
  }

  /** Returns an empty string if there is no id, so that a page can open without it. */
  async getUID(): Promise<string> {
    const asked = native().attribution?.getUID();
    return (await asked?.catch(() => '')) ?? '';
  }

  private async start(): Promise<void> {
    const { attribution, push } = native();
    try {
      if (!attribution) throw new Error('There is no attribution service');
      this.log(`Init success ${String(await attribution.init(this._configuration))}`);
    } catch (error) {
      return this.log(`Init failed ${String(error)}`);
    }
    this._service = attribution;
    const call = this._clientType === ClientType.IOS ? 'registerUninstall' : 'updateServerUninstallToken';
    const register = () =>
      push
        ?.getToken()
        .then(token => attribution[call](token))
        .then(
          () => this.log('Device token updated'),
          (error: unknown) => this.log(`Token update failed: ${String(error)}`),
        );
    await register();
    push?.onTokenRefresh(() => void register());
  }

  private log(text: string): void {
    ContainerConsole.info(text, this);
  }
}
