import { ContainerConsole } from '../../../core/container/ContainerConsole';
import { native } from '../Native';
import { EventCaller, SimpleCall } from '../ZqvCoreLibs';

export const ConnectionStatus = {
  UNKNOWN: 'unknown',
  ETHERNET: 'ethernet',
  WIFI: 'wifi',
  CELL_2G: '2g',
  CELL_3G: '3g',
  CELL_4G: '4g',
  CELL: 'cellular',
  NONE: 'none',
} as const;

const WAITS = 6;
const WAIT_MS = 500;

/**
 * The phone's network. Raises "STATE" with a new type of connection, and "change" with true if there is a
 * connection.
 */
export class ConnectionManager extends EventCaller {
  private _subscribed = false;
  private _state: string = ConnectionStatus.UNKNOWN;

  constructor() {
    super();
    void this.configurate();
  }

  get isAvailable(): boolean {
    return !!native().network;
  }

  get state(): string {
    this.subscribe();
    return this._state;
  }

  /** Also true while the state is unknown. */
  get online(): boolean {
    return this.state !== ConnectionStatus.NONE;
  }

  /** Waits for the network information, because some phones provide it late. */
  async configurate(): Promise<void> {
    for (let waits = 0; waits < WAITS && !this.isAvailable; waits++)
      await new Promise(done => setTimeout(done, WAIT_MS));
    if (this.isAvailable) this.subscribe();
    else ContainerConsole.info('Network info is unavailable.', this);
  }

  private subscribe(): void {
    const { network } = native();
    if (this._subscribed || !network) return;
    this._subscribed = true;
    for (const type of ['offline', 'online'])
      document.addEventListener(type, () => this.follow(network.type));
    this._state = network.type;
    ContainerConsole.info(`Subscribe to network state. [${this._state}, ${this.online}]`, this);
  }

  private follow(state: string): void {
    ContainerConsole.info(`Network state changed '${state}'.`, this);
    if (state === this._state) return;
    const wasOnline = this.online;
    this._state = state;
    this.callEvent(SimpleCall.STATE, state);
    if (this.online !== wasOnline) this.callEvent(SimpleCall.CHANGE, this.online);
  }
}
