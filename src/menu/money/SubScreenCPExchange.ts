/*
 * Lets the player pick a group of rates and exchange points for one of its offers. Rates and
 * balance flow into drawExchange, which fills the groups and then calls drawRates for the offers
 * and the limit of the chosen group. A tap goes through `exchange`, which reserves the order,
 * locks the screen and sends the request. The lock is lifted by a success, a request error, a lost
 * connection or the next showing of the screen.
 */
import { Label } from '../../controls/labels/Label';
import { SmartList } from '../../controls/lists/SmartList';
import { ComboBox } from '../../controls/popouts/ComboBox';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { Screening } from '../../core/xml/Screening';
import { letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Lang } from '../../format/locale/Lang';
import { CurrencyModeTypes } from '../../format/money/CurrencyModeTypes';
import { ORDER_OPEN } from '../../lobby/OpeningLock';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { NetworkServices } from '../../services/NetworkServices';
import { answersExchange } from '../../sessions/PaidOrders';
import { refusalText, type Refusal } from '../../sessions/refusalText';
import { SystemSubScreen } from '../SystemSubScreen';
import {
  indexOfChosen,
  type Offer,
  type OfferGroup,
  offersOf,
  pointsText,
  stillAllowed,
} from './exchangeOffers';
import { formatCurrency } from './walletBlocks';

/**
 * Pocket by wallet type. Other types, such as CASH, give undefined, and moneyText then formats the
 * amount without a pocket.
 */
const POCKETS: Readonly<Record<string, string>> = {
  BONUS: CurrencyModeTypes.POCKET_BM,
  TOURNAMENT_MONEY: CurrencyModeTypes.POCKET_TM,
};
/** True for errors about exchanges. The lobby shows all others. */
const isOwnError = (code: string) =>
  code === '042' || code === '043' || (code === '003' && AppInfo.debugDomain);

/**
 * A period without a translation is shown as its own converted text.
 */
const periodText = (period: string) =>
  Lang.exist(`STR_MENU_PERIOD_${period}`)
    ? `{locale|STR_MENU_PERIOD_${period}}`
    : Screening.convertRawString(period);

const moneyText = ({ amount, walletId, walletType }: Offer) =>
  formatCurrency(amount, walletId, POCKETS[walletType]);

const receipt = (offer: Offer) =>
  `{locale|STR_VIP_POINTS_RECEIVED|{format|${moneyText(offer)}|currency}|{format|${pointsText(offer)}|currency}}`;

/** Exchanges the player's points for money. A tap on an offer exchanges it. */
export class SubScreenCPExchange extends SystemSubScreen {
  /**
   * The last choice. It outlives a reload of the rates, where indexOfChosen uses it to find the
   * group to select again.
   */
  private _group: OfferGroup | undefined;
  /** The offer that is being exchanged. Undefined after the answer. */
  private _pending: Offer | undefined;

  protected override prepareForShow(): void {
    const lobby = this._lobby;
    this._whileShown.on(this.groups, { [SimpleCall.SELECT]: this.drawRates });
    this._whileShown.on(lobby.balance, { [SimpleCall.CHANGE]: this.drawExchange });
    this._whileShown.on(lobby, {
      [NetworkCall.ASYNCH_DATA]: this.eventListenerNet,
      [NetworkCall.SYNCH_DATA]: this.eventListenerNet,
      [NetworkCall.REQUEST_ERROR]: this.eventListenerError,
      // The answer may never come over a lost connection, and without this the screen would stay
      // unclickable. Once the connection opens again, the rates and the balance are asked for
      // anew.
      [NetworkCall.CONNECTION_LOST]: () => this.setPending(undefined),
      [NetworkCall.OPEN]: this.refresh,
    });
    this.watch(DataKeyLobby.CP_EXCHANGE_RATES);
    // Clears a lock that may be left from an exchange that was still open when the screen was last
    // hidden.
    this.setPending(undefined);
    this.drawExchange();
    this.refresh();
  }

  protected override updateData(): void {
    this.drawExchange();
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    if (data.action === PokerActions.EXCHANGE_CP) this.exchange(data['data'] as Offer);
  }

  private refresh(): void {
    this._lobby.requests.getCpExchangeInfo();
    this._lobby.balance.update();
  }

  private exchange(offer: Offer): void {
    // Allows one exchange at a time.
    if (this._pending || !this.canAsk()) return;
    // The order is reserved before the screen is locked and the request is sent, so a refusal here
    // only shows a notice and leaves the screen usable. answersExchange is also the test that
    // eventListenerNet applies to answers.
    if (!NetworkServices.networks.orders.place('exchange', this._lobby, answersExchange))
      return this.notify(NotificationState.INFO, ORDER_OPEN);
    this.hideNotice();
    // Set before the request goes out, so a second tap already meets the check at the top.
    this.setPending(offer);
    this._lobby.requests.exchangeCP(offer.walletId, offer.walletType, offer.amount);
  }

  private get groups(): ComboBox {
    return this.element('comboExchange', ComboBox);
  }

  private get list(): SmartList {
    return this.element('listExchange', SmartList);
  }

  private get points(): number {
    // Counts a missing wallet as 0 points.
    return this._lobby.balance.getWallet(CurrencyModeTypes.COMPPOINTS)?.total ?? 0;
  }

  private drawExchange(): void {
    // Rates that haven't arrived count as no rates, so the text for an empty screen shows until
    // they come.
    const groups = this.getData<OfferGroup[]>(DataKeyLobby.CP_EXCHANGE_RATES) ?? [];
    this.setVisible(
      groups.length > 0,
      'comboExchange',
      'listExchange',
      'labelToExchangePoints',
      'labelLimit',
      'labelExchange',
    );
    this.setVisible(!groups.length, 'labelEmpty');
    if (!groups.length) {
      const player = this.getData<{ level?: string }>(DataKeyLobby.PLAYER_INFO);
      if (player) this.element('labelEmpty', Label).labelParams = [player.level ?? '0'];
      return;
    }
    this.groups.dataProvider = new ArrayCollection(groups);
    // Needs the new provider in place, and must itself come before drawRates, which reads the
    // selected item.
    this.groups.selectedIndex = indexOfChosen(groups, this._group);
    this.element('labelToExchangePoints', Label).labelParams = [this.points];
    this.drawRates();
  }

  private drawRates(): void {
    // Stores the selection on every path, whether the player chose a group or the data was drawn
    // again.
    const group = (this._group = (this.groups.selectedItem as OfferGroup | null) ?? undefined);
    const label = this.element('labelLimit', Label);
    // Offers depend on the points at hand, which is why a change of the balance leads here too.
    this.list.dataProvider = group ? new ArrayCollection(offersOf(group, this.points)) : null;
    label.visible = !!group?.limit;
    if (!group?.limit) return;
    const { limitAmount, period } = group.limit;
    // The rest of the limit is never shown below zero: -5 becomes 0.
    label.labelParams = [group.wallet, Math.max(0, stillAllowed(group)), limitAmount, periodText(period)];
  }

  private setPending(offer: Offer | undefined): void {
    this._pending = offer;
    // Locks the whole screen, not only the list, so the group can't be changed during an exchange
    // either. It needs `_screen` to be set.
    this._screen!.clickable = !offer;
    this.list.alpha = offer ? 0.5 : 1;
  }

  /** Call this after an answer or an error. */
  private endExchange(): void {
    this.setPending(undefined);
    // The answer may arrive between the two taps of a double tap.
    letTapPass(this._screen!);
  }

  private eventListenerNet(_type: string, _lobby: unknown, answer: INode): void {
    // Both kinds of lobby data arrive here, and whatever is not the answer to an exchange is
    // ignored.
    if (!answersExchange(answer)) return;
    const lines = ['{wallet|COMPPOINTS|name} {locale|STR_EXCHANGE_SUCCESS}'];
    // The receipt must be built before endExchange clears the offer. If a lost connection has
    // cleared it already, the notice has only its first line.
    if (this._pending) lines.push(receipt(this._pending));
    this.endExchange();
    this.notify(NotificationState.WIN, lines.join('\n'));
    // Asks for the rates again, as the exchange may have used up part of the limit.
    this._lobby.requests.getCpExchangeInfo();
  }

  private eventListenerError(_type: string, _lobby: unknown, error: Refusal): void {
    // Any request error unlocks the screen, even one that isn't reported here.
    this.endExchange();
    if (isOwnError(error.code)) this.notify(NotificationState.INFO, refusalText(error, false));
  }
}
