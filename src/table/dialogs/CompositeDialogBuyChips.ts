/*
 * Lets a player choose an amount of chips, and possibly a number of tables, and keeps the offer up
 * to date with the balance while the dialog is open. Data flows in one direction: the terms set
 * the range and the amount, the amount sets how many tables are affordable, and the result decides
 * `acceptAvailable`. Events of the elements enter this chain at the step they affect. A purchase
 * locks the dialog through `acceptEnter`, which later refreshes respect until an "error" answer or
 * a new opening releases it. The view reads the results from `params`.
 */
import { CompositeSlider } from '../../composite/controls/CompositeSlider';
import { CompositeStepSelector } from '../../composite/controls/CompositeStepSelector';
import { CompositeInput } from '../../composite/controls/CompositeInput';
import { CompositeTimer } from '../../composite/controls/CompositeTimer';
import type { ActionResult } from '../../composite/mixins/ActionMixin';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { BigMath } from '../../core/math/BigMath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import { CompositeDialog } from '../../dialogs/window/CompositeDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { FormatService } from '../../format/FormatService';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import type { TargetBalance } from '../../sessions/balance/TargetBalance';
import { required } from '../../sessions/table/state/records';
import type { GameDetails } from '../contracts/tableInfo';
import { balanceText } from './balanceText';
import { affordableEntries, buyInMaximum, limitIsReached, mayBuyIn, type BuyInTerms } from './buyIn';

const OK = 'ok';
/**
 * The proposed amount as a multiple of `stacksHigh`: 2 gives 200.
 */
const DEFAULT_BIG_BLINDS = 100;
const BALANCE = '{locale|STR_DLG_BUYCHIPS_TXT_BALANCE}';
const MINIMUM = '{locale|STR_DLG_BUYCHIPS_TXT_MIN}';

/**
 * Buy-in for a table, or for several tables of a group. Raises "ok", "close", "timeout" and "refreshBalance".
 */
export class CompositeDialogBuyChips extends CompositeDialog {
  private readonly _whileOpen = new Subscriptions(this);
  /**
   * Separate from `_whileOpen`, because the balance object can be replaced while the other
   * subscriptions continue.
   */
  private readonly _ofBalance = new Subscriptions(this);

  /**
   * True if closing is final: a player who has lost all chips and doesn't rebuy in time also loses the seat.
   */
  protected override get answersForGood(): boolean {
    return this.params.time > 0 && this.params.status?.firstBuyIn > 0;
  }

  override destructor(): void {
    // Stopping the timer needs the dialog's elements, so this comes before the base class's
    // destructor. A repeated call skips it.
    if (!this.destroyed) this.stopListening();
    super.destructor();
  }

  override prepareForOpen(): void {
    const { params, password } = this;
    // Opening twice without closing must not subscribe the handlers twice.
    this.stopListening();
    // Reset before the refresh, which otherwise keeps the number of tables from the last opening.
    this.joinCount.selectedIndex = 0;
    this.refreshAll();
    this._whileOpen.on(this.slider, {
      [SimpleCall.CHANGE]: this.refreshEntriesProvider,
      [SimpleCall.COMPLETE]: this.submit,
    });
    // The slider has replaced the input with a valid amount.
    this._whileOpen.on(this.slider.input, { [SimpleCall.CANCEL]: this.refreshAmount });
    this._whileOpen.on(this.joinCount, { [SimpleCall.CHANGE]: this.refreshAmount });
    this._whileOpen.on(password, {
      [SimpleCall.CHANGE]: this.refreshAmount,
      [SimpleCall.COMPLETE]: this.eventListenerPasswordComplete,
    });
    this.followBalance();
    this.allowRefresh(true);
    // Releases the lock of an earlier purchase and empties the password. The refresh above may
    // still have seen the old lock, so the amount is checked again here.
    this.allowInput(false);
    super.prepareForOpen();

    // Written as a negation so that a missing time also means no countdown. `time <= 0` would be
    // false for undefined.
    if (!(params.time > 0)) return;
    this._whileOpen.on(this.timer, { [SimpleCall.COMPLETE]: this.eventListenerTimeOut });
    this.timer?.setDelay(params.time, params.startTime, params.currentTime);
  }

  override prepareForClose(): void {
    this.stopListening();
    super.prepareForClose();
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    // Changes to a closed dialog need no work, because opening it reads all terms again.
    if (!this.opened) return;
    if (keys.has('balance')) this.followBalance();
    if (keys.has('entries')) this.refreshEntriesProvider();
  }

  override async processActionData(data: ActionData): Promise<ActionResult> {
    // Nothing to do yet: prepareActionData reads the state of `remember` when an action is sent.
    if (data.action === 'saveBuyinPreferences') return 'internal';
    // The button stays disabled until the balance raises UPDATE, see followBalance.
    if (data.action === PokerActions.DLG_REFRESH_BALANCE) this.allowRefresh(false);
    if (data.action !== OK) return super.processActionData(data);
    // The action may also come from the Enter key or a second tap. Only accept a valid amount, and only once.
    if (!this.params.acceptAvailable) return 'internal';
    // No await comes before these assignments, so a second call already finds `acceptAvailable`
    // false. `acceptEnter` keeps it false when a new balance triggers a refresh.
    this.params.acceptEnter = true;
    this.slider.enabled = this.params.acceptAvailable = false;
    if (this.password) Object.assign(this.password.params, { enabled: false, error: false });
    return 'global';
  }

  override prepareActionData(data: ActionData): ActionData {
    const { uiReferrer, continueAction, buyChipsAtThisTable, groupId } = this.params;
    const { details, password } = this;
    const remember = this.view('remember');
    // The conditional spreads at the end leave out `password` and `groupId` completely if there is
    // no such element or group.
    return Object.assign(super.prepareActionData(data), {
      value: this.slider.value,
      mode: details?.mode,
      tableId: details?.tableId,
      preferredKey: details?.preferredKey,
      uiReferrer,
      continueAction,
      buyChipsAtThisTable,
      savePreferredBuyIn: !!remember?.visible && !!Interfaces.cast(remember, 'ISelectable')?.selected,
      entries: this.entries,
      ...(password && { password: password.params.text ?? '' }),
      ...(groupId && { groupId }),
    });
  }

  /** The action "error" means that the password was wrong. */
  override dialogAction({ action, message }: { action: string; message?: string }): void {
    if (action === 'error') this.allowInput(true, message);
  }

  refreshMinMax(): void {
    const { params, slider, terms } = this;
    const { min } = terms;
    const max = buyInMaximum(terms);
    // A top-up has no time limit and no selection of tables.
    const wayIn = params.time > 0 || params.entries > 0 || !!params.groupId;
    const preferred = wayIn && params.preferredValue > 0 ? params.preferredValue : 0;
    // The current amount comes first, so a refresh doesn't undo the player's choice. The other two
    // only apply while the slider is at 0.
    const wanted =
      slider.value || preferred || BigMath.multiply(this.details?.stacksHigh, DEFAULT_BIG_BLINDS);
    params.availableMin = slider.minimum = min;
    params.availableMax = max;
    params.buyChipsAvailable = mayBuyIn(terms);
    // amountText compares with `availableMin` and `availableMax` to choose the rounding, so both
    // must be set before the labels.
    params.minLabel = `{locale|STR_SLIDER_MIN} ${this.amountText(min)}`;
    params.maxLabel = `{locale|STR_SLIDER_MAX} ${this.amountText(max)}`;
    params.entriesShown = params.buyChipsAvailable && !!params.groupId && params.entries !== 1;
    params.passwordShown = params.buyChipsAvailable && params.needPassword;
    // With a minimum of 100 and only 50 available, the slider's range becomes 100 to 100 instead
    // of being reversed. `availableMax` stays 50.
    slider.maximum = Math.max(min, max);
    // The maximum wins over the minimum. A wanted 200 in a range of 100 to 150 becomes 150.
    slider.value = Math.min(Math.max(wanted, min), max);
    this.refreshErrorLabel();
    this.refreshBalanceLabel();
  }

  refreshEntriesProvider(): void {
    const { joinCount, balance } = this;
    // Without a balance there is no count, and the existing choices remain.
    const count = balance && affordableEntries(this.params.entries, this.slider.value, balance.total);
    if (count && count !== joinCount.dataProvider?.length) {
      // Keeps the selected number if it is still affordable: 4 tables become 3 if only 3 are
      // possible, while 2 stay 2. It is read before the list is replaced.
      const index = Math.min(this.entries, count) - 1;
      const choices = Array.from({ length: count }, (_, place) => ({ label: String(place + 1) }));
      joinCount.dataProvider = new ArrayCollection(choices);
      joinCount.selectedIndex = index;
      joinCount.params.enabled = count > 1;
    }
    this.refreshAmount();
  }

  refreshErrorLabel(): void {
    const { params, details, terms } = this;
    let error = '{locale|STR_YOU_DONT_HAVE_ENOUGH_MONEY}';
    if (limitIsReached(terms)) error = '{locale|STR_SPENDING_LIMIT_REACHED}';
    else if (!terms.min && !params.availableMax) error = '{locale|STR_DLG_BUYCHIPS_TXT_TOOMUCH}';
    else if (AppInfo.mobile) {
      const tokens = ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_TOKENS);
      const wallet = tokens ? '{locale|STR_TOKENS}' : `{mode|${details?.mode}}`;
      const lack = details?.real
        ? `STR_YOU_DONT_HAVE_ENOUGH_MONEY|${wallet}`
        : 'STR_DLG_BUYCHIPS_TXT_NOTENOUGHT';
      error = `{locale|${lack}}\n${MINIMUM} ${this.amountText(terms.min)}`;
    }
    // A message stands alone if the player can buy chips. Otherwise it follows the reason why not.
    if (params.message) error = params.buyChipsAvailable ? params.message : `${error}\n${params.message}`;
    params.error = error;
    params.errorShown = !params.buyChipsAvailable || !!params.message;
  }

  refreshBalanceLabel(): void {
    const { params, details, balance } = this;
    const { availableMin: min, availableMax: max, buyChipsAvailable: available } = params;
    const openFace = details?.isOpenFace;
    let second: [title: string, amount: number] | undefined;
    // The second line shows a fixed buy-in if minimum and maximum are equal, or the minimum if the
    // player can't buy. Open-face tables show their cap instead, and only if no purchase is
    // possible.
    if (openFace) second = available ? undefined : ['{locale|STR_CAP}:', details.cap];
    else if (available ? min === max : min) second = [available ? '{locale|STR_BUY_IN}:' : MINIMUM, min];
    // Phones only have space for one line.
    if (AppInfo.mobile) second = undefined;
    const title = available && !openFace ? '{locale|STR_DLG_BUYCHIPS_TXT_AVAILABLE}:' : BALANCE;
    const value = balance ? balanceText(balance) : '';
    // Title and value are separate texts whose lines belong together, so both get a second line or
    // neither does.
    params.balanceInfoTitle = second ? `${title}\n${second[0]}` : title;
    params.balanceInfoValue = second ? `${value}\n${this.amountText(second[1])}` : value;
  }

  private refreshAll(): void {
    this.refreshMinMax();
    this.refreshEntriesProvider();
  }

  private refreshAmount(): void {
    const { params, slider, entries, password } = this;
    params.selectedEntries = String(entries);
    params.sliderValue = slider.value;
    // The text only matters while the player is typing. Without the focus, the slider's value
    // counts.
    params.sliderCorrect = !slider.input?.focused || slider.isTextValueCorrect();
    params.sliderLabel = (entries > 1 ? `${entries} x ` : '') + this.amountText(slider.value);
    params.passwordCheck = !params.needPassword || !!password?.params.text;
    params.acceptAvailable =
      mayBuyIn(this.terms) && params.sliderCorrect && params.passwordCheck && !params.acceptEnter;
  }

  /** Rounds the minimum up and the maximum down, so that the player can buy the displayed amounts. */
  private amountText(amount: number): string {
    const { details } = this;
    const { availableMin: min, availableMax: max } = this.params;
    if (!details) return '';
    // If minimum and maximum are equal, there is no range to stay within, so no rounding is
    // requested. Amounts between the limits get none either.
    const rounding = min === max ? '' : amount === min ? 'ceil' : amount === max ? 'floor' : '';
    const modifiers = [`pocket=${details.pocket ?? ''}`, rounding && `roundType=${rounding}`];
    return FormatService.format('currency', amount, details.mode, ...modifiers);
  }

  /**
   * The refresh must come last, because `acceptAvailable` depends on the lock and on the password,
   * which is now empty. A required password therefore has to be typed again.
   */
  private allowInput(error: boolean, passwordMessage = ''): void {
    this.slider.enabled = true;
    if (this.password) Object.assign(this.password.params, { text: '', enabled: true, error });
    Object.assign(this.params, { acceptEnter: false, passwordMessage });
    this.refreshAmount();
  }

  private allowRefresh(enabled: boolean): void {
    const button = Interfaces.cast(this.elements.get('refreshBalance'), 'IEnableElement');
    if (button) button.enabled = enabled;
  }

  private submit(): void {
    if (this.params.acceptAvailable) void this.generateActionEvent(OK);
  }

  private followBalance(): void {
    // Drops the previous balance object first, so that it can no longer change the offer.
    this._ofBalance.clear();
    this._ofBalance.on(this.balance, {
      [SimpleCall.UPDATE]: () => this.allowRefresh(true),
      [SimpleCall.CHANGE]: this.eventListenerBalanceChange,
    });
  }

  private stopListening(): void {
    this.timer?.stopDelay();
    this._whileOpen.clear();
    this._ofBalance.clear();
  }

  private eventListenerBalanceChange(): void {
    const { params, terms } = this;
    const tableMax = this.details?.maxBuyIn ?? 0;
    const candidate = tableMax > 0 ? tableMax : terms.available;
    const { min, max } = terms;
    // Raises or lowers the stored maximum, but keeps a deliberate smaller one. With a minimum of
    // 40 and a table maximum of 200, a maximum of 30 becomes 200, because it was too low for any
    // buy-in, while 120 stays. Without a table maximum it follows the balance: 120 becomes 90 when
    // 90 is available. A missing or zero maximum is not touched.
    if (max && candidate > Math.max(min, 0) && (max >= candidate || !tableMax || max < min))
      params.max = candidate;
    this.refreshAll();
  }

  private eventListenerPasswordComplete(): void {
    Resolution.stage.focus = null;
    this.submit();
  }

  private eventListenerTimeOut(): void {
    void this.generateActionEvent('timeout');
  }

  private get terms(): BuyInTerms {
    const { min, max, lossAmountLeft } = this.params;
    // -1 stands for no limit. A limit of 0 is a real value and must be kept, so `||` would not
    // work here.
    const left = Number.isFinite(lossAmountLeft) ? lossAmountLeft : -1;
    return { min: min || 0, max, lossAmountLeft: left, available: this.balance?.total ?? 0 };
  }

  private get entries(): number {
    // No selection counts as one table, and index 2 means three tables.
    return Math.max(this.joinCount.selectedIndex || 0, 0) + 1;
  }

  private get details(): GameDetails | undefined {
    return this.params.details;
  }

  private get balance(): TargetBalance | undefined {
    return this.params.balance;
  }

  private get slider(): CompositeSlider {
    return required(this.element('slider', CompositeSlider), 'slider in the dialog to buy chips');
  }

  private get joinCount(): CompositeStepSelector {
    return required(this.element('joinCount', CompositeStepSelector), 'entries in the dialog to buy chips');
  }

  /**
   * This element and `password` may be missing from a layout, so their users must handle
   * undefined.
   */
  private get timer(): CompositeTimer | undefined {
    return this.element('timer', CompositeTimer);
  }

  private get password(): CompositeInput | undefined {
    return this.element('password', CompositeInput);
  }
}
