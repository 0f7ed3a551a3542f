import type { ActionData } from '../../display/objects/ActionSupport';
import { request } from '../../net/connection/request';
import { SystemSubScreens } from '../../net/vocabulary/views/SystemSubScreens';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../services/NetworkServices';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import type { IApplication } from '../../shell/pages/IApplication';

/** Plays the lobby's bonuses on the animation layer, and tells the lobby what the player did with them. */
export class BonusReveals {
  constructor(private readonly _application: IApplication) {
    NetworkServices.networks.addEvent(LobbyNetworkCall.NEW_LOBBY_NETWORK, this.followLobby, this);
    this.followLobby();
  }

  answer({ action, id, selected }: ActionData): void {
    const { lobby } = NetworkServices.networks;
    const { system } = this._application;
    switch (action) {
      case PokerActions.BA_COMPLETE:
      case PokerActions.RBA_COMPLETE:
        if (lobby?.connected) system.show(SystemSubScreens.BONUSES);
        break;
      case PokerActions.BA_START:
      case PokerActions.RBA_START:
        system.hide(false);
        break;
      case PokerActions.BA_MARK_AS_SEEN:
        if (id) lobby?.send(request('MarkPromoUsageAsSeen', { id: String(id) }));
        break;
      case PokerActions.RBA_CHOOSE:
        if (id)
          lobby?.send(request('UnsealWaitingRandomBonus', { id: String(id), selected: String(selected) }));
    }
  }

  private followLobby(): void {
    const { lobby } = NetworkServices.networks;
    if (!lobby) return;
    const { system, animationLayer } = this._application;
    const playRandom = (data: unknown) =>
      animationLayer?.randomBonusesAnimation.playAnimation(data, lobby.serverTime.runtimeOffset);
    lobby.addEvent(LobbyNetworkCall.RECEIVE_UNSEEN_PROMO_USAGES, (_type, _lobby, data) => {
      animationLayer?.bonusesAnimation.playAnimation(data, lobby.serverTime.runtimeOffset);
      if (!animationLayer?.bonusesAnimation.isAnimationNow) system.show(SystemSubScreens.BONUSES);
    });
    lobby.addEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, (_type, _lobby, data) => {
      system.hide(false);
      playRandom(data);
    });
    lobby.addEvent(LobbyNetworkCall.UNSEALED_RANDOM_BONUS, (_type, _lobby, data) => playRandom(data));
    system.setDataRoot(lobby.dataRoot);
  }
}
