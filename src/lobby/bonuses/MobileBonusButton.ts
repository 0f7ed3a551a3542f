/*
 * Keeps a lobby button in step with the lobby's events and allows one request for unseen promo
 * usages at a time. The inherited `enabled` flag is the lock: an accepted send clears it, and the
 * answer, a request error, an "Error" item or a lost connection sets it again. `create` makes the
 * subscriptions that release the lock, and `close` drops them.
 */
import { BonusButton } from '../../controls/bonus/BonusButton';
import { Interfaces } from '../../core/events/Interfaces';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { request } from '../../net/connection/request';
import { NetworkServices } from '../../services/NetworkServices';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';

/**
 * Bonus button of the lobby. If there are new bonuses, a tap requests them instead of raising the button's
 * action.
 */
export class MobileBonusButton extends BonusButton {
  private readonly _lobbyEvents = new Subscriptions(this);

  override destructor(): void {
    this.close();
    super.destructor();
  }

  create(): void {
    // Drops earlier subscriptions, so a repeated `create` doesn't handle an event twice.
    this.close();
    const { lobby } = NetworkServices.networks;
    const enable = () => void (this.enabled = true);
    this._lobbyEvents.on(lobby, {
      [LobbyNetworkCall.BONUS_RELEASED]: () =>
        this.playAnimation({ globalState: 'common', type: 'GAME_BONUS_RELEASED' }),
      [LobbyNetworkCall.RECEIVE_BONUS_BADGE]: this.updateBonusData,
      [LobbyNetworkCall.RECEIVE_UNSEEN_PROMO_USAGES]: enable,
      [NetworkCall.REQUEST_ERROR]: enable,
      [NetworkCall.CONNECTION_LOST]: enable,
      [NetworkCall.SYNCH_DATA]: this.eventListenerNetData,
      [NetworkCall.ASYNCH_DATA]: this.eventListenerNetData,
    });
    // A request may have been pending when the subscriptions were dropped. Its answer could no
    // longer enable the button, so each `create` starts enabled.
    enable();
    if (lobby) this.updateBonusData();
  }

  start(): void {}

  stop(): void {}

  close(): void {
    this._lobbyEvents.clear();
  }

  override eventListenerActionClick(...event: Parameters<BonusButton['eventListenerActionClick']>): void {
    const { lobby, hasUnseenBonus } = NetworkServices.networks;
    if (!hasUnseenBonus) super.eventListenerActionClick(...event);
    else if (this.enabled && lobby?.send(request('GetUnseenPromoUsages'))) this.enabled = false;
  }

  private eventListenerNetData(_type: string, _lobby: unknown, item: INode): void {
    if (XPath.nodeName(item) === 'Error') this.enabled = true;
  }
}

Interfaces.mark(MobileBonusButton, 'IPageProcessDependent');
