import { SimpleCall } from '../../core/events/SimpleCall';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { Network } from '../../net/connection/Network';
import { NetworkDependentService, type INetworkFeed } from '../../net/connection/NetworkDependentService';
import { request } from '../../net/connection/request';
import {
  parseAward,
  parseMedal,
  type Award,
  type Medal,
} from '../../net/parsers/records/NetworkDataParser.players';

declare module '../NetworkServices' {
  interface Services {
    awards: AwardsManager;
  }
}

/** A medal, and the time when the player got it. */
export type PlayerAward = Medal & { readonly time: Award['time'] };

/**
 * Requests each medal and award once, and keeps it until the client closes. Raises "change" for each one that
 * arrives.
 */
export class AwardsManager extends NetworkDependentService {
  /** Null while the request is pending. */
  private readonly _medals = new Map<string, Medal | null>();
  private readonly _awards = new Map<string, Award | null>();

  actionGetMedal(id: string): void {
    this.fetch('GetMedal', this._medals, id);
  }

  actionGetAward(id: string): void {
    this.fetch('GetAward', this._awards, id);
  }

  getMedalById(id: string): Medal | undefined {
    return this._medals.get(id) ?? undefined;
  }

  getAwardById(id: string): Award | undefined {
    return this._awards.get(id) ?? undefined;
  }

  /**
   * Returns the awards with the highest weight first, then the latest. Returns an empty list until all are
   * known: call it again on "change".
   */
  formPlayerAwards(
    references: readonly { readonly id: string; readonly medalId: string }[],
    types: readonly string[],
  ): PlayerAward[] {
    const known = references.flatMap(({ id, medalId }) => {
      this.actionGetAward(id);
      this.actionGetMedal(medalId);
      const [award, medal] = [this.getAwardById(id), this.getMedalById(medalId)];
      return award && medal ? { ...medal, time: award.time } : [];
    });
    if (known.length < references.length) return [];
    return known
      .filter(({ type = '' }) => types.includes(type))
      .toSorted((a, b) => Number(b.weight) - Number(a.weight) || Number(b.time) - Number(a.time));
  }

  protected override eventListenerNetData(_type: string, _network: INetworkFeed, item: INode | null): void {
    const name = XPath.nodeName(item);
    if (name === 'Medal') this.keep(this._medals, item!.$typed ? (item!.$ as Medal) : parseMedal(item));
    else if (name === 'Award') this.keep(this._awards, item!.$typed ? (item!.$ as Award) : parseAward(item));
  }

  private keep<T extends { id: string }>(cache: Map<string, T | null>, record: T): void {
    cache.set(record.id, record);
    this.callEvent(SimpleCall.CHANGE, record);
  }

  private fetch(name: string, cache: Map<string, unknown>, id: string): void {
    const network = this.mainNetwork() as Network | undefined;
    if (cache.has(id) || !network?.connected) return;
    cache.set(id, null);
    network.send(request(name, { id }));
  }
}
