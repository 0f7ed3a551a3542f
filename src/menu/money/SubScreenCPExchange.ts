import { TButton } from '../../controls/buttons/TButton';
import { Label } from '../../controls/labels/Label';
import { SmartList } from '../../controls/lists/SmartList';
import { ComboBox } from '../../controls/popouts/ComboBox';
import { AppInfo } from '../../core/environment/AppInfo';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Screening } from '../../core/xml/Screening';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Lang } from '../../format/locale/Lang';
import { CurrencyModeTypes } from '../../format/money/CurrencyModeTypes';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { PokerProtocol } from '../../net/vocabulary/protocol/PokerProtocol';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { ORDER_TEXTS, type OrderNews, type PlacedOrder } from '../../sessions/LineOrders';
import { trackServerError } from '../../sessions/lobby/serverErrors';
import { refusalText } from '../../sessions/refusalText';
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

const POCKETS: Readonly<Record<string, string>> = {
  BONUS: CurrencyModeTypes.POCKET_BM,
  TOURNAMENT_MONEY: CurrencyModeTypes.POCKET_TM,
};
/** The name of the order, and of what is told of it. */
const EXCHANGE = 'cpExchange';
/** The errors that are about exchanges; the lobby tells of the others. */
const OWN_ERRORS = ['042', '043'];

const periodText = (period: string) =>
  Lang.exist(`STR_MENU_PERIOD_${period}`)
    ? `{locale|STR_MENU_PERIOD_${period}}`
    : Screening.convertRawString(period);

const moneyText = ({ amount, walletId, walletType }: Offer) =>
  formatCurrency(amount, walletId, POCKETS[walletType]);

const receipt = (offer: Offer) =>
  `{locale|STR_VIP_POINTS_RECEIVED|{format|${moneyText(offer)}|currency}|{format|${pointsText(offer)}|currency}}`;

const isSame = (one: Offer, other: Offer | undefined) =>
  (['amount', 'cpAmount', 'walletId', 'walletType'] as const).every(key => one[key] === other?.[key]);

/** Turns the player's points into money: a tap chooses an offer, and the button says what it exchanges. */
export class SubScreenCPExchange extends SystemSubScreen {
  private _group: OfferGroup | undefined;
  private _chosen: Offer | undefined;

  protected override prepareForShow(): void {
    const lobby = this._lobby;
    this._whileShown.on(this.groups, { [SimpleCall.SELECT]: this.drawRates });
    this._whileShown.on(lobby.balance, { [SimpleCall.CHANGE]: this.drawExchange });
    this._whileShown.on(lobby, { [NetworkCall.OPEN]: this.refresh });
    this.watch(DataKeyLobby.CP_EXCHANGE_RATES);
    this.drawPending();
    this.choose(undefined);
    this.drawExchange();
    this.refresh();
  }

  protected override updateData(): void {
    this.drawExchange();
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    if (data.action === PokerActions.EXCHANGE_CP) this.choose(data['data'] as Offer);
    else if (data.action === PokerInteraction.ACTION_OK) this.exchange();
  }

  private refresh(): void {
    this._lobby.requests.getCpExchangeInfo();
    this._lobby.balance.update();
  }

  private choose(offer: Offer | undefined): void {
    const button = this.element('buttonExchange', TButton);
    this._chosen = offer;
    const rows = this.list.dataProvider as ArrayCollection<Offer> | null;
    if (rows) rows.source = rows.toArray().map(row => ({ ...row, chosen: isSame(row, offer) }));
    button.visible = !!offer;
    if (offer)
      button.labelFormat = `{locale|STR_MENU_EXCHANGE_OFFER|${pointsText(offer)}|${moneyText(offer)}}`;
  }

  private exchange(): void {
    const offer = this._chosen;
    const { orders, requests } = this._lobby;
    if (!offer || !this.canAsk() || !orders.isFree(EXCHANGE)) return;
    orders.place({
      name: EXCHANGE,
      paid: true,
      answer: PokerProtocol.AD_CPEXCHANGE_SUCCEEDED,
      refusals: AppInfo.debugDomain ? [...OWN_ERRORS, '003'] : OWN_ERRORS,
      list: PokerProtocol.AD_PLAYER_INFO,
      look: () => this.refresh(),
      tell: (news, placed) => this.tell(news, placed, offer),
    });
    this.choose(undefined);
    this.hideNotice();
    this.drawPending();
    requests.exchangeCP(offer.walletId, offer.walletType, offer.amount);
  }

  private get groups(): ComboBox {
    return this.element('comboExchange', ComboBox);
  }

  private get list(): SmartList {
    return this.element('listExchange', SmartList);
  }

  private get points(): number {
    return this._lobby.balance.getWallet(CurrencyModeTypes.COMPPOINTS)?.total ?? 0;
  }

  private drawExchange(): void {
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
    this.groups.selectedIndex = indexOfChosen(groups, this._group);
    this.element('labelToExchangePoints', Label).labelParams = [this.points];
    this.drawRates();
  }

  private drawRates(): void {
    const group = (this._group = (this.groups.selectedItem as OfferGroup | null) ?? undefined);
    const label = this.element('labelLimit', Label);
    const offers = group ? offersOf(group, this.points) : [];
    this.list.dataProvider = group ? new ArrayCollection(offers) : null;
    this.choose(offers.find(offer => offer.enabled && isSame(offer, this._chosen)));
    label.visible = !!group?.limit;
    if (!group?.limit) return;
    const { limitAmount, period } = group.limit;
    label.labelParams = [group.wallet, Math.max(0, stillAllowed(group)), limitAmount, periodText(period)];
  }

  private drawPending(): void {
    if (!this._active) return;
    const pending = !!this._lobby.orders.find(EXCHANGE);
    this._screen!.clickable = !pending;
    this.list.alpha = pending ? 0.5 : 1;
  }

  /** What came of the order, wherever the player is by now. */
  private tell(news: OrderNews, { error, refusals }: PlacedOrder, offer: Offer): void {
    const notify = (state: string, message: string) =>
      this.notify(state, message, this._screen?.name ?? EXCHANGE);
    this.drawPending();
    if (news === 'lost') notify(NotificationState.TIME, ORDER_TEXTS.unanswered);
    else if (news === 'answered') {
      notify(
        NotificationState.WIN,
        `{wallet|COMPPOINTS|name} {locale|STR_EXCHANGE_SUCCESS}\n${receipt(offer)}`,
      );
      this._lobby.requests.getCpExchangeInfo();
    } else if (error && refusals?.includes(error.code)) {
      const message = refusalText(error, false);
      trackServerError(error.code, message);
      notify(NotificationState.INFO, message);
    }
  }
}
