/*
 * Leads a rematch offer from opening to the answer or the timeout. prepareForOpen hands its record
 * to update, which adds a chat line, marks a player's answer, starts the closing countdown, or
 * takes a whole offer. takeOffer subscribes to the options and the balance, and their changes end
 * in fillView, which selects an affordable option and refreshes the buttons. Once lock has set
 * _answered, the answer buttons stay disabled until the dialog is opened anew.
 */
import { FieldTimer } from '../../controls/labels/FieldTimer';
import { Label } from '../../controls/labels/Label';
import { List } from '../../controls/lists/List';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { ActionScope } from '../../dialogs/window/Dialog';
import { letTapPass } from '../../display/input/letTapPass';
import type { ActionData } from '../../display/objects/ActionSupport';
import { FormatService } from '../../format/FormatService';
import {
  type RegistrationOption,
  updateRegistrationBalance,
} from '../../net/parsers/records/NetworkDataParser.registration';
import { FormatIds } from '../../net/vocabulary/keys/FormatIds';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import { PokerActions as A } from '../../net/vocabulary/views/PokerActions';
import type { TargetBalance } from '../../sessions/balance/TargetBalance';
import { type Change, nameOf } from '../../sessions/table/state/records';
import { TableDialog, type TableRecord } from '../dialogs/TableDialog';
import { DialogChat, type DialogChatLine } from './DialogChat';

type Offer = Change<'getRematch'>;

/**
 * Serves both for opening and for updates. Which optional fields are set decides what update does.
 */
interface RematchRecord extends TableRecord {
  registration?: ArrayCollection<RegistrationOption>;
  rematchData?: Offer;
  balance?: TargetBalance;
  action?: string;
  message?: DialogChatLine;
  /** Time in milliseconds until the dialog closes, after all answers are known. */
  time?: number;
  acceptedSeat?: number;
  rejectedSeat?: number;
}

const NAME_FORMATS = {
  waiting: 'dialogFormats.text',
  accept: 'dialogFormats.rematchPlayerAccept',
  reject: 'dialogFormats.rematchPlayerName',
};

/** Dialog after a heads-up game: the result, the offer of a rematch, and the answers of both players. */
export class DialogRematch extends TableDialog {
  /**
   * Kept when the dialog closes, because the next opening compares its start time with that of the
   * new offer.
   */
  private _rematchData: Offer | undefined;
  private _balance: TargetBalance | undefined;
  private _registrationData: ArrayCollection<RegistrationOption> | undefined;
  /**
   * Type of the selected option. It outlives closing too, so a reopened offer keeps the player's
   * choice.
   */
  private _regType: string | undefined;
  /**
   * True if the running countdown was started by update after all answers were known. It is
   * reported with the timeout action to tell this case from an offer that ran out.
   */
  private _closeByTimeout = false;
  private _answered = false;
  private readonly _events = new Subscriptions(this);

  override get id(): string {
    return InteractionIds.DIALOG_REMATCH;
  }

  /** True until the player has answered. Accepting costs another buy-in, and declining ends the offer. */
  override get answersForGood(): boolean {
    return !this._answered;
  }

  override destructor(): void {
    // Ends the subscriptions first, so a late balance change can't call fillView on a dialog that
    // is being destroyed.
    this._events.clear();
    super.destructor();
  }

  override configurateDialog(): void {
    super.configurateDialog();
    this.list?.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    this.timer?.addEvent(SimpleCall.COMPLETE, this.eventListenerTimer, this);
  }

  override prepareForOpen(record: RematchRecord): void {
    super.prepareForOpen(record);
    if (!this.opened) {
      this._balance = record.balance;
      this._answered = false;
      // If the table is redrawn, the dialog closes and opens again with the same offer.
      const { startTime } = this._rematchData ?? {};
      // Must run before update replaces _rematchData. If the former offer and the new one both
      // start at 5000, choice and chat stay. With 6000, or without a former start time, both are
      // reset.
      if (!startTime || startTime !== record.rematchData?.startTime) {
        this._regType = undefined;
        this.element('chat', DialogChat)?.renew();
      }
    }
    this.set('buttonRefreshBalance', { enabled: true });
    // Stores the offer, so the seat marks, the lock and the countdown below have to follow it.
    this.update(record);
    const { accepted = [], rejected = [], time = 0 } = this._rematchData ?? {};
    for (const seat of [0, 1]) {
      // A rejection takes precedence if a seat is in both lists.
      this.mark(seat, rejected.includes(seat) ? 'reject' : accepted.includes(seat) ? 'accept' : 'waiting');
    }
    // The player may have accepted before the dialog was reopened. The fallback -1 stands for no
    // seat and so does not lock anything.
    if (accepted.includes(this._status?.mySeat ?? -1)) this.lock();
    this.countDown(time);
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this._events.clear();
    // Only balance and options are dropped. The offer and the chosen type stay for the comparison
    // in prepareForOpen.
    this._balance = this._registrationData = undefined;
    this._closeByTimeout = false;
    this.timer?.stopDelay();
  }

  /**
   * The first matching case wins, so a record with a time never reaches the seat marks. Seats
   * start at 0, which is why the defaults are -1: acceptedSeat 0 marks the first player, and a
   * missing one marks nobody.
   */
  override update(data: RematchRecord): void {
    const { action, message, time = 0, acceptedSeat = -1, rejectedSeat = -1 } = data;
    if (action === A.CHAT && message) this.element('chat', DialogChat)?.addMessages([message]);
    else if (time > 0) {
      this._closeByTimeout = true;
      // From here on the dialog only waits to close, so no answer may be given any more.
      this.lock();
      this.countDown(time);
    } else if (acceptedSeat > -1) this.mark(acceptedSeat, 'accept');
    else if (rejectedSeat > -1) this.mark(rejectedSeat, 'reject');
    else this.takeOffer(data);
  }

  override getActionData(raised: ActionData): ActionData {
    const data = super.getActionData(raised);
    const details = this._details;
    // regType is undefined if no row is selected.
    if (data.action === A.ACCEPT_REMATCH) return { ...data, regType: this.chosen?.type };
    if (data.action === InteractionIds.ACTION_CLOSE) return { ...data, answered: this._answered };
    if (data.action === InteractionIds.ACTION_TIME_OUT)
      return { ...data, closeByTimeout: this._closeByTimeout };
    if (data.action !== A.DLG_REFRESH_BALANCE) return data;
    return { ...data, id: details?.tournamentDetails?.id, mode: details?.mode };
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    // Both answers lock before the base class handles them, so a second tap finds the buttons
    // disabled. The refresh button is treated likewise, and the UPDATE event of the balance
    // enables it again.
    if (data.action === A.ACCEPT_REMATCH || data.action === A.REJECT_REMATCH) this.lock();
    else if (data.action === A.DLG_REFRESH_BALANCE) this.set('buttonRefreshBalance', { enabled: false });
    return super.processActionData(data);
  }

  private get list(): List | undefined {
    return this.element('registerList', List);
  }

  private get timer(): FieldTimer | undefined {
    return this.element('timer', FieldTimer);
  }

  private get chosen(): RegistrationOption | undefined {
    // Index -1 finds nothing in the array and gives undefined, both for a missing list and for an
    // empty selection.
    return this._registrationData?.toArray()[this.list?.selectedIndex ?? -1];
  }

  private set(name: string, values: object): void {
    // If the layout lacks the element, the values go to a throwaway object. Callers don't need to
    // check.
    Object.assign(this._elements.get(name) ?? {}, values);
  }

  private takeOffer({ registration, rematchData }: RematchRecord): void {
    // Missing options keep the former ones, but the offer is always replaced. Without an offer,
    // fillView leaves the view as it is.
    this._registrationData = registration ?? this._registrationData;
    this._rematchData = rematchData;
    this.title = `{locale|STR_DLG_REMATCH_HEADER} - {wallet|${rematchData?.mode}|shortName}`;
    // This method runs for each new offer. Without clearing, handlers for replaced options would
    // stay subscribed.
    this._events.clear();
    // Changed options are only drawn again, while a changed balance first recalculates what is
    // available for each option.
    this._events.on(this._registrationData, { [SimpleCall.CHANGE]: this.fillView });
    this._events.on(this._balance, {
      [SimpleCall.CHANGE]: this.takeBalance,
      [SimpleCall.UPDATE]: () => this.set('buttonRefreshBalance', { enabled: true }),
    });
    this.takeBalance();
  }

  private takeBalance(): void {
    const { tournamentDetails = {}, myTotalEntries = 0 } = this._details ?? {};
    // Must come before fillView, which compares `available` with `value` to find the affordable
    // options.
    updateRegistrationBalance(tournamentDetails, this._registrationData, this._balance, myTotalEntries);
    this.fillView();
  }

  private fillView(): void {
    const {
      _rematchData: offer,
      _details: details,
      _balance: balance,
      _registrationData: options,
      list,
    } = this;
    if (!offer || !details) return;
    const say = (name: string, labelFormat: string) => this.set(name, { labelFormat });
    const { tournamentPlayerRanked: ranked, mode, pocket, name } = offer;
    const wording = ['STR_MESSAGE_PLAYER_TAKES', true, true, mode, pocket, 'dialogFormats.textAccent'];
    say('playerRank', FormatService.format(FormatIds.TOURNAMENT_PLAYER_RANKED, ranked, ...wording));
    if (name) say('rematchQuestion', `{locale|STR_DLG_REMATCH_CAPTION|${name}}`);
    const players = [0, 1].map(seat => details.seats?.[seat]?.playerInfo);
    // Names are written only if both players are known. If one has left the table, the labels keep
    // the former names.
    if (players.every(Boolean)) players.forEach((player, seat) => say(`player${seat}`, nameOf(player) ?? ''));
    if (balance) say('balanceValue', this.currencyTarget(balance));
    if (list && options) {
      const rows = options.toArray();
      // Having exactly the price is enough: 100 available for a value of 100 counts, 99 does not.
      const affordable = rows.filter(({ available, value }) => available >= value);
      // The player's own choice comes first, then the type of the last registration, then the
      // first affordable row. If A is wanted but lacks funds and B is affordable, B is selected.
      const wanted = this._regType ?? details.lastRegType;
      const row = affordable.find(({ type }) => type === wanted) ?? affordable[0];
      list.dataProvider = options;
      list.redraw();
      // The position is looked up in all rows, not in the affordable ones, because the list shows
      // them all. With -1, `chosen` is undefined and the accept button stays disabled.
      list.selectedIndex = row ? rows.indexOf(row) : -1;
      // Compares with the former type, so it must precede the assignment below. It applies only if
      // an earlier selection gives way to another on an open dialog.
      if (this.opened && this._regType && row?.type !== this._regType) letTapPass(this);
      this._regType = row?.type;
    }
    this.refreshButtons();
  }

  /** Updates the buttons. An offer can only be answered once, even if the balance changes. */
  private refreshButtons(): void {
    const open = !this._answered;
    const { chosen } = this;
    this.set('registerList', { enabled: open });
    this.set('buttonClose', { enabled: open });
    // Checks the price again, because the player can also select a row that is too expensive.
    this.set('buttonAccept', { enabled: open && !!chosen && chosen.available >= chosen.value });
  }

  private lock(): void {
    this._answered = true;
    this.refreshButtons();
  }

  /**
   * Keeps status element, background and name format of one player in the same state.
   */
  private mark(seat: number, state: keyof typeof NAME_FORMATS): void {
    this.set(`player${seat}Status`, { state });
    this.set(`rematchPlayer${seat}Bg`, { state });
    const name = this.element(`player${seat}`, Label);
    if (name) name.format = NAME_FORMATS[state];
  }

  private countDown(time: number): void {
    this.timer?.stopDelay();
    // Start time and current time get the same value, so nothing counts as elapsed and the full
    // time runs.
    if (time > 0) this.timer?.setDelay(time, 1, 1);
  }

  private eventListenerSelect(): void {
    // Stores the choice, so the next fillView prefers it to the type of the last registration.
    this._regType = this.chosen?.type;
    this.refreshButtons();
    this.callEvent(SimpleCall.SELECT);
  }

  private eventListenerTimer(): void {
    // Locks first, so no answer can be given while the timeout action is on its way.
    this.lock();
    void this.generateActionEvent(InteractionIds.ACTION_TIME_OUT);
  }
}
