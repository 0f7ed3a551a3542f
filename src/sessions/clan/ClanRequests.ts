import { Interfaces } from '../../core/events/Interfaces';
import { Network } from '../../net/connection/Network';
import { cdata, element, request, type RequestElement } from '../../net/connection/request';

/** Returns the content of a request to create or change a clan. */
export const clanContent = (description: string, logo = ''): RequestElement[] => [
  element('Description', null, description),
  element('Logo', null, cdata(logo)),
];

/** Requests about clans that are sent outside the clans' lobbies, on the connection of the main lobby. */
export class ClanRequests {
  private _network: Pick<Network, 'send'> | undefined;

  setNetwork(network: Pick<Network, 'send'> | undefined): void {
    this._network = network;
  }

  destructor(): void {
    this._network = undefined;
  }

  createClan(name: string, description: string, logo?: string): void {
    this._network?.send(request('CreateClan', { name }, clanContent(description, logo)));
  }

  joinClan(id: string): void {
    this._network?.send(request('JoinClan', { id }));
  }

  findClan(id: string): void {
    this._network?.send(request('FindClan', { id }));
  }

  getMyClans(): void {
    this._network?.send(request('GetMyClans'));
  }
}

Interfaces.mark(ClanRequests, 'IDestructor');
