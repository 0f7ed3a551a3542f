import type { ActionData } from '../../display/objects/ActionSupport';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { request } from '../../net/connection/request';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../net/vocabulary/views/SystemSubScreens';
import { NetworkServices } from '../../services/NetworkServices';
import { notify } from '../../sessions/lobby/Lobby';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import { refusalOf } from '../../sessions/lobby/replies';
import { refusalText } from '../../sessions/refusalText';
import { isMyTurn } from '../../sessions/table/questions';
import type { IApplication } from '../../shell/pages/IApplication';
import { MobilePages } from '../../shell/pages/MobilePages';

interface RandomOptions {
  readonly randomBonusOptions: { readonly bonusSetting?: readonly unknown[] };
}

const playerMustAct = () => NetworkServices.networks.tables.some(isMyTurn);

const tell = (lobby: LobbyNetwork, text: string) =>
  notify(lobby, NotificationState.INFO, NotificationPriority.MEDIUM, text);

/**
 * Shows the lobby's bonuses on the animation layer, and tells the lobby what the player did with them. The animation
 * must not cover a hand, so unseen bonuses wait until the player is in the lobby.
 */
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
        if (lobby?.connected && this.isInLobby) system.show(SystemSubScreens.BONUSES);
        break;
      case PokerActions.BA_START:
      case PokerActions.RBA_START:
        system.hide(false);
        break;
      case PokerActions.BA_MARK_AS_SEEN:
        if (id) lobby?.send(request('MarkPromoUsageAsSeen', { id: String(id) }));
        break;
      case PokerActions.RBA_CHOOSE:
        if (id) void this.choose(String(id), String(selected));
    }
  }

  /** False as soon as the client switches to the tables page. */
  private get isInLobby(): boolean {
    const { switchToPageId, currentPageId } = this._application;
    return (switchToPageId || currentPageId) === MobilePages.LOBBY;
  }

  /**
   * Asks the server what the picked card is worth. The player can't pick another one, so the animation ends if there
   * is no answer.
   */
  private async choose(id: string, selected: string): Promise<void> {
    const { lobby } = NetworkServices.networks;
    const { animationLayer } = this._application;
    if (!lobby?.connected) return animationLayer?.clear();
    try {
      await lobby.unsealWaitingRandomBonus(id, selected);
    } catch (reason) {
      animationLayer?.clear();
      const refusal = refusalOf(reason);
      if (refusal) tell(lobby, refusalText(refusal));
    }
  }

  private followLobby(): void {
    const { lobby } = NetworkServices.networks;
    if (!lobby) return;
    const { system, animationLayer } = this._application;
    const playRandom = (data: unknown) =>
      animationLayer?.randomBonusesAnimation.playAnimation(data, lobby.serverTime.runtimeOffset);
    lobby.addEvent(LobbyNetworkCall.RECEIVE_UNSEEN_PROMO_USAGES, (_type, _lobby, data) => {
      // The badge must still count the unseen bonuses.
      if (!this.isInLobby) lobby.requests.getBonusBadge();
      else animationLayer?.bonusesAnimation.playAnimation(data, lobby.serverTime.runtimeOffset);
      if (!animationLayer?.bonusesAnimation.isAnimationNow) system.show(SystemSubScreens.BONUSES);
    });
    lobby.addEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, (_type, _lobby, data: RandomOptions) => {
      if (!data.randomBonusOptions.bonusSetting?.length) tell(lobby, '{locale|STR_BONUS_RANDOM_EXPIRED}');
      else if (this.isInLobby || !playerMustAct()) playRandom(data);
    });
    // Always show the prize. Otherwise, the cards would cover the client forever.
    lobby.addEvent(LobbyNetworkCall.UNSEALED_RANDOM_BONUS, (_type, _lobby, data) => playRandom(data));
    system.setDataRoot(lobby.dataRoot);
  }
}
