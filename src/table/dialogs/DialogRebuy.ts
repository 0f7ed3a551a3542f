/*
 * Computes a rebuy or add-on offer and keeps it current while the dialog is open. Opening stores
 * the details and the balance, subscribes to the balance, starts the countdown and only then fills
 * the dialog, because the offer depends on the stop time. Filling hands the offer to the subclass
 * and then draws the buttons from the options that the subclass reports back. A changed balance
 * fills the dialog again, and the end of the countdown goes out as the action "timeout".
 */
import { TButton } from '../../controls/buttons/TButton';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { ActionScope } from '../../dialogs/window/Dialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { InteractionIds } from '../../net/vocabulary/views/InteractionIds';
import type { TargetBalance } from '../../sessions/balance/TargetBalance';
import { rebuyOffer, type RebuyOffer, type RebuyOption } from './payments';
import { TableDialog, type TableRecord } from './TableDialog';

/** Server times. Without `time`, there is no countdown. */
interface Countdown {
  time?: number;
  startTime?: number;
  currentTime?: number;
}

interface RebuyRecord extends TableRecord, Countdown {
  balance?: TargetBalance;
  isAddon?: boolean;
  /** Number of seats for which the table waits. */
  seatCount?: number;
}

/**
 * Time left for a countdown that is already over. With a time of 5000, a start at 1000 and the
 * current time 7000, 6000 have passed, so the delay becomes 6100 instead of 5000.
 */
const LEAST_TIME_MS = 100;
const WITHOUT_DEPOSITS: readonly unknown[] = ['PLAYMONEY', 'TOKENS'];

/**
 * Offers more chips in a tournament. Shows the terms, the countdown and the balance. The subclass shows the
 * payment methods.
 */
export abstract class DialogRebuy extends TableDialog {
  protected _isAddon = false;
  /**
   * Shared with the subclass. `prepareForOpen` clears it, so a subclass must add its own listeners
   * after the super call.
   */
  protected readonly _whileOpen = new Subscriptions(this);
  private _seatCount: number | undefined;
  /**
   * End of the countdown in server time, or 0 if there is none.
   */
  private _stopTime = 0;
  private _balance: TargetBalance | undefined;

  override get id(): string {
    return InteractionIds.DIALOG_REBUY;
  }

  override destructor(): void {
    this._whileOpen.clear();
    super.destructor();
  }

  override prepareForOpen(record: RebuyRecord): void {
    Interfaces.cast(this._elements.get('enableSwitcher'), 'IElementsDependent')?.setElements(this._elements);
    super.prepareForOpen(record);
    this._isAddon = !!record.isAddon;
    this._seatCount = record.seatCount;
    this._balance = record.balance;
    // The dialog can be prepared again while it is open, and the old listeners would then run
    // beside the new ones.
    this._whileOpen.clear();
    this._whileOpen.on(record.balance, {
      [SimpleCall.CHANGE]: () => this.hasTerms && this.fill(),
      [SimpleCall.UPDATE]: () => this.enableRefresh(true),
    });
    this.enableRefresh(true);
    this.update(record);
    // A first opening is always filled, so that the buttons get a state. An open dialog whose
    // terms have disappeared keeps the last offer on show.
    if (!this.opened || this.hasTerms) this.fill();
  }

  override prepareForClose(): void {
    super.prepareForClose();
    this.enableRefresh(true);
    this._whileOpen.clear();
    this._balance = undefined;
    this.stopCountdown();
  }

  override update({ time = 0, startTime = 0, currentTime = 0 }: Countdown): void {
    const { timer } = this;
    this.stopCountdown();
    // Set before the check for a timer, because the offer and the action data need it even in a
    // layout without one. A start at 1 and a time of 60000 give 60001.
    this._stopTime = time > 0 ? startTime + time : 0;
    if (!timer) return;
    Object.assign(timer, { visible: time > 0 });
    if (!(time > 0)) return;
    // If the time is already over, let the dialog open first.
    timer.setDelay(Math.max(time, currentTime - startTime + LEAST_TIME_MS), startTime, currentTime);
    timer.addEvent(SimpleCall.COMPLETE, this.eventListenerTimeOut, this);
  }

  override getActionData(data: ActionData): ActionData {
    const { _seatCount: seatCount, _stopTime: stopTime, _isAddon: isAddon } = this;
    Object.assign(super.getActionData(data), { seatCount, stopTime, isAddon });
    // The general "ok" is replaced by the action of the selected payment method, such as
    // 'rebuy2xTM'. Without a selection it stays "ok".
    if (data.action === InteractionIds.ACTION_OK) data.action = this.selectedOption?.action ?? data.action;
    if (data.action === 'refreshBalance')
      Object.assign(data, { mode: this._details?.mode, tournamentId: this._details?.tournamentDetails?.id });
    return data;
  }

  override processActionData(data: ActionData): ActionScope | Promise<ActionScope> {
    // The button stays disabled until the balance raises UPDATE, or until the dialog is prepared
    // or closed again. This holds back repeated requests.
    if (data.action === 'refreshBalance') this.enableRefresh(false);
    return super.processActionData(data);
  }

  /**
   * True if both answers are final: the rebuy costs money, and declining ends the tournament for the player.
   */
  override get answersForGood(): boolean {
    return this._stopTime > 0 && !this._isAddon;
  }

  protected abstract get selectedOption(): RebuyOption | undefined;
  protected abstract get shownOptions(): readonly RebuyOption[];
  protected abstract showOffer(offer: RebuyOffer): void;

  /** Shows a deposit button instead of the rebuy button if the player can't pay with any method. */
  protected drawButtons(): void {
    const [accept, deposit] = ['buttonAccept', 'buttonDeposit'].map(name => this.element(name, TButton));
    const options = this.shownOptions;
    if (deposit) {
      // An empty list means that no payment method is accepted, so a deposit wouldn't help. With a
      // price of 10 and a balance of 9 in USD the deposit button appears; in PLAYMONEY the
      // disabled rebuy button stays.
      deposit.visible =
        ClientPermissions.checkPermission(Permissions.ARTIFICIAL_DEPOSIT) &&
        options.length > 0 &&
        !options.some(({ enabled }) => enabled) &&
        !WITHOUT_DEPOSITS.includes(this._details?.mode);
    }
    // Must follow the deposit button, whose visibility it reverses. Without a deposit button, the
    // accept button is visible.
    if (accept) Object.assign(accept, { enabled: !!this.selectedOption, visible: !deposit?.visible });
  }

  protected get verb(): string {
    return this._isAddon ? '{locale|STR_DLG_BUYCHIPS_BTN_ADDON}' : '{locale|STR_DLG_BUYCHIPS_BTN_REBUY}';
  }

  protected setLabel(name: string, template: string): void {
    const label = Interfaces.cast(this._elements.get(name), 'IComplexLabel');
    if (label) label.labelFormat = template;
  }

  /** True if there is a price to show. An offer may still be open after the last rebuy. */
  private get hasTerms(): boolean {
    const { tiAddon, tiRebuy, lastRebuy } = this._details ?? {};
    return !!(this._isAddon ? tiAddon : (tiRebuy ?? lastRebuy));
  }

  private fill(): void {
    const { _details: details, _balance: balance, _isAddon: isAddon } = this;
    if (details && balance) {
      const offer = rebuyOffer(details, balance, isAddon, this._stopTime > 0 && !isAddon);
      const wallet = `{wallet|${details.mode}|shortName}`;
      // A count of -1 stands for an unlimited number of rebuys.
      const left = `{format|${offer.count === -1 ? '{locale|STR_TLOBBY_UNLIM}' : offer.count}|dialogFormats.rebuysCount}`;
      this.title = isAddon
        ? `${this.verb}, ${wallet}`
        : `${wallet}, {locale|STR_DLG_BUYCHIPS_TXT_REBUYS_AVAILABLE} ${left}`;
      this.setLabel('balanceValue', this.currencyTarget(balance));
      this.setLabel('buttonAccept', this.verb);
      this.showOffer(offer);
    }
    // Comes after `showOffer`, which changes the options and the selection that the buttons depend
    // on. It also runs without details or a balance.
    this.drawButtons();
  }

  private get timer() {
    return Interfaces.cast(this._elements.get('timer'), 'ITimer');
  }

  private stopCountdown(): void {
    this.timer?.removeEvent(SimpleCall.COMPLETE, this.eventListenerTimeOut, this);
    this.timer?.stopDelay();
  }

  private eventListenerTimeOut(): void {
    // Removed first, so that one countdown sends "timeout" no more than once.
    this.timer?.removeEvent(SimpleCall.COMPLETE, this.eventListenerTimeOut, this);
    void this.generateActionEvent('timeout');
  }

  private enableRefresh(enabled: boolean): void {
    const button = this.element('buttonRefreshBalance', TButton);
    if (button) button.enabled = enabled;
  }
}
