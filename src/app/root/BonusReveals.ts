import { SimpleCall } from '../../core/events/SimpleCall';
import type { ActionData } from '../../display/objects/ActionSupport';
import { drawnText } from '../../lobby/bonuses/prizeTexts';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { request } from '../../net/connection/request';
import type { Parsed } from '../../net/parsers/fields';
import type { parseUnsealedRandomBonus } from '../../net/parsers/lobby/PromotionsDataParser.bonuses';
import type { Notice } from '../../net/vocabulary/views/Notice';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { SystemSubScreens } from '../../net/vocabulary/views/SystemSubScreens';
import { NetworkServices } from '../../services/NetworkServices';
import { ORDER_TEXTS, type Order } from '../../sessions/LineOrders';
import { notify } from '../../sessions/lobby/Lobby';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import { refusalText } from '../../sessions/refusalText';
import { isMyTurn } from '../../sessions/table/questions';
import type { IApplication } from '../../shell/pages/IApplication';
import { MobilePages } from '../../shell/pages/MobilePages';

interface RandomOptions {
  readonly randomBonusOptions: { readonly bonusSetting?: readonly unknown[] };
}

interface Unsealed {
  readonly unsealedRandomBonus: Parsed<typeof parseUnsealedRandomBonus>;
}

/** The turn comes between, and then the player reads it. The text takes the countdown, and doesn't show it. */
const TURN_FIRST = { id: 'bonusWaits', time: 20_000 };
const TURN_FIRST_TEXT = '{locale|STR_BONUS_TURN_FIRST|%time%}';

const playerMustAct = () => NetworkServices.networks.tables.some(isMyTurn);

const tell = (lobby: LobbyNetwork, text: string, more?: Partial<Notice>) =>
  notify(lobby, NotificationState.INFO, NotificationPriority.MEDIUM, text, more);

/** A bonus that doesn't show, or goes from under the player's finger, isn't lost. */
const tellTurnFirst = (lobby: LobbyNetwork) => tell(lobby, TURN_FIRST_TEXT, TURN_FIRST);

/**
 * Plays the lobby's bonuses on the animation layer, and tells the lobby what the player did with them. They make way for
 * a hand that waits for the player, and unseen ones wait for the lobby: what is not revealed yet stays with the server.
 */
export class BonusReveals {
  /** The bonus on the screen: seen once its reveal was left to its end. */
  private _revealed = '';
  /** A card has been picked on the screen: that bonus waits no more. The text says what it has brought, once that is known. */
  private _drawn: string | undefined;

  constructor(private readonly _application: IApplication) {
    NetworkServices.networks.addEvent(LobbyNetworkCall.NEW_LOBBY_NETWORK, this.followLobby, this);
    NetworkServices.waitingTables.addEvent(SimpleCall.REFRESH, this.makeWay, this);
    this.followLobby();
  }

  answer({ action, id, selected, byUser }: ActionData): void {
    const { lobby } = NetworkServices.networks;
    const { system } = this._application;
    switch (action) {
      case PokerActions.BA_COMPLETE:
      case PokerActions.RBA_COMPLETE:
        // A turn or a lost line has ended it while he was reading.
        if (byUser === false) {
          this._revealed = '';
          if (lobby) this.tellDrawn(lobby);
        }
        this.markAsSeen();
        if (lobby?.connected && !playerMustAct()) system.show(SystemSubScreens.BONUSES);
        break;
      case PokerActions.BA_START:
      case PokerActions.RBA_START:
        this._drawn = undefined;
        system.hide(false);
        this._application.notification.hideNotification(TURN_FIRST.id);
        break;
      case PokerActions.BA_MARK_AS_SEEN:
        this.markAsSeen(String(id ?? ''));
        break;
      case PokerActions.RBA_CHOOSE:
        this._drawn = '';
        if (id) this.choose(String(id), String(selected));
    }
  }

  private markAsSeen(next = ''): void {
    const id = this._revealed;
    this._revealed = next;
    if (id) NetworkServices.networks.lobby?.send(request('MarkPromoUsageAsSeen', { id }));
  }

  /** No other card can be picked then: without an answer the reveal ends, and the bonus stays. */
  private choose(id: string, selected: string): void {
    const { lobby } = NetworkServices.networks;
    if (!lobby) return this._application.animationLayer?.clear();
    const pick = () => lobby.unsealWaitingRandomBonus(id, selected);
    const tellNews: Order['tell'] = (news, { error }) => {
      if (news === 'open' || news === 'answered') return;
      this._application.animationLayer?.clear();
      // The card may have been drawn, and its prize paid.
      if (news !== 'lost') tell(lobby, error ? refusalText(error) : ORDER_TEXTS.unanswered);
    };
    // The server says again what a card has brought.
    if (lobby.orders.place({ name: 'bonus', answer: 'UnsealedRandomBonus', look: pick, tell: tellNews }))
      pick();
  }

  private followLobby(): void {
    const { lobby } = NetworkServices.networks;
    this._revealed = '';
    if (!lobby) return;
    const { system, animationLayer } = this._application;
    const playRandom = (data: unknown) =>
      animationLayer?.randomBonusesAnimation.playAnimation(data, lobby.serverTime.runtimeOffset);
    lobby.addEvent(LobbyNetworkCall.RECEIVE_UNSEEN_PROMO_USAGES, (_type, _lobby, data) => {
      if (playerMustAct()) {
        tellTurnFirst(lobby);
        // What stays unseen is still to be counted.
        return lobby.requests.getBonusBadge();
      }
      if (this._application.currentPageId === MobilePages.TABLES) lobby.requests.getBonusBadge();
      else animationLayer?.bonusesAnimation.playAnimation(data, lobby.serverTime.runtimeOffset);
      if (!animationLayer?.bonusesAnimation.isAnimationNow) system.show(SystemSubScreens.BONUSES);
    });
    lobby.addEvent(LobbyNetworkCall.RANDOM_BONUS_OPTIONS, (_type, _lobby, data: RandomOptions) => {
      if (!data.randomBonusOptions.bonusSetting?.length) tell(lobby, '{locale|STR_BONUS_RANDOM_EXPIRED}');
      else if (playerMustAct()) tellTurnFirst(lobby);
      else playRandom(data);
    });
    lobby.addEvent(LobbyNetworkCall.UNSEALED_RANDOM_BONUS, (_type, _lobby, data: Unsealed) => {
      const { bonus } = data.unsealedRandomBonus;
      const isPicked = this._drawn !== undefined;
      this._drawn = bonus ? drawnText(bonus) : '';
      const cards = animationLayer?.randomBonusesAnimation;
      if (isPicked && cards?.isAnimationNow && !cards.isClosing && !playerMustAct()) return playRandom(data);
      this.tellDrawn(lobby);
      // A late answer to a pick that he has skipped: the cards that lie there are another bonus's.
      if (!isPicked) this._drawn = undefined;
    });
    system.setDataRoot(lobby.dataRoot);
  }

  /** Once: the answer may come while the cards are still fading. */
  private tellDrawn(lobby: LobbyNetwork): void {
    if (this._drawn) tell(lobby, this._drawn);
    this._drawn = '';
  }

  private makeWay(): void {
    const { animationLayer } = this._application;
    if (!animationLayer?.children.length || !playerMustAct()) return;
    animationLayer.clear();
    const { lobby } = NetworkServices.networks;
    if (!lobby) return;
    if (this._drawn === undefined) tellTurnFirst(lobby);
    lobby.requests.getBonusBadge();
  }
}
