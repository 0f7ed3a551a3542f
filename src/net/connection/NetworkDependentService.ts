import { EventCaller } from '../../core/events/EventCaller';
import type { IEventCaller } from '../../core/events/Interfaces';
import type { INode } from '../../core/xml/INode';
import { NetworkCall } from './NetworkCall';

/** The interface of a network for the services that listen to it. */
export interface INetworkFeed extends IEventCaller {
  readonly url: string;
}

const DATA_EVENTS = [NetworkCall.ASYNCH_DATA, NetworkCall.SYNCH_DATA];

/** A service that listens to networks. If several have the same server address, it only listens to the first one. */
export class NetworkDependentService extends EventCaller {
  protected _networks: INetworkFeed[] = [];

  mainNetwork(url?: string): INetworkFeed | undefined {
    return url ? this._networks.find(network => network.url === url) : this._networks[0];
  }

  addNetwork(network: INetworkFeed): void {
    if (!this._networks.includes(network)) this._networks.push(network);
    if (this.mainNetwork(network.url) === network) this.listen(network);
  }

  removeNetwork(network: INetworkFeed, delegateEvents = true): void {
    const index = this._networks.indexOf(network);
    if (index < 0) return;
    const delegate = delegateEvents && this.mainNetwork(network.url) === network;
    for (const type of DATA_EVENTS) network.removeEvent(type, this.eventListenerNetData, this);
    this._networks.splice(index, 1);
    const next = delegate && this.mainNetwork(network.url);
    if (next) this.listen(next);
  }

  removeNetworks(): void {
    while (this._networks.length) this.removeNetwork(this._networks.at(-1)!, false);
  }

  override destructor(): void {
    throw new Error('Never destroyed!');
  }

  /** Called with each item that the networks announce. */
  protected eventListenerNetData(_type: string, _network: INetworkFeed, _item: INode): void {}

  private listen(network: INetworkFeed): void {
    for (const type of DATA_EVENTS) network.addEvent(type, this.eventListenerNetData, this);
  }
}
