/*
 * Takes a report from the input fields to the support service and brings the outcome back. The
 * action event starts `send`, which checks the input, then subscribes to the service and hands
 * over the form. Completion and cancellation reach the same listener, which ends the subscription
 * and frees the button. The subscription ends when the sub-screen hides, so a sending that
 * outlasts it is picked up again at the next showing.
 */
import { TButton } from '../controls/buttons/TButton';
import { TextInput } from '../controls/inputs/TextInput';
import { SimpleCall } from '../core/events/SimpleCall';
import { Subscriptions } from '../core/events/Subscriptions';
import { QVLog } from '../core/log/QVLog';
import { AppSettings } from '../core/settings/AppSettings';
import { DebugSettings } from '../core/settings/DebugSettings';
import type { ActionData } from '../display/objects/ActionSupport';
import { NotificationState } from '../net/vocabulary/views/NotificationState';
import { NetworkServices } from '../services/NetworkServices';
import { SystemSubScreen } from './SystemSubScreen';

const SEND = '{locale|STR_SEND_REQUEST_BTN_SEND}';
const SENDING = '{locale|STR_LOGS_SENDING}';
const ADDRESS = /[\w.-]+@[\w.-]+\.[\w-]+/;

/** Sends the player's description of a problem to support, with the client's logs. */
export class SubScreenReport extends SystemSubScreen {
  static readonly CLIENT_INFO_LOG_INFO = 'inputSendLogs';
  static readonly CLIENT_INFO_LOG_URL = 'inputLogUrl';
  static readonly CLIENT_INFO_LOG_BUTTON = 'buttonSendLogs';
  static readonly ACTION_SEND_LOGS = 'sendLogs';

  private readonly _whileSending = new Subscriptions(this);

  protected override prepareForShow(): void {
    this.description.text = '';
    // A sending may still run from an earlier visit. The button then keeps its state and the
    // outcome is awaited anew. Otherwise the button is reset, because an outcome that came while
    // hidden did not reach it.
    if (NetworkServices.support.isWaitingForLogSending) {
      this.notify(NotificationState.INFO, SENDING);
      this.awaitOutcome();
    } else this.drawButton(false);
    this.recipient.text = AppSettings.string(DebugSettings.VALID_LOGS_RECIPIENT);
    this.recipient.visible = AppSettings.boolean(DebugSettings.USE_LOGS_RECIPIENT);
  }

  protected override prepareForHide(): void {
    this._whileSending.clear();
  }

  protected override eventListenerAction(type: string, element: unknown, data: ActionData): void {
    super.eventListenerAction(type, element, data);
    if (data.action === SubScreenReport.ACTION_SEND_LOGS) this.send();
  }

  private get description(): TextInput {
    return this.element(SubScreenReport.CLIENT_INFO_LOG_INFO, TextInput);
  }

  private get recipient(): TextInput {
    return this.element(SubScreenReport.CLIENT_INFO_LOG_URL, TextInput);
  }

  private send(): void {
    const { support } = NetworkServices;
    const { recipient, description } = this;
    // Text that consists of spaces only counts as empty.
    if (!description.text.trim()) return description.focus();
    if (!support.canSendLogs) {
      const wait = `{locale|STR_LOGS_WAIT_TO_SEND}{timeLeft|${support.nextSendTime}|0|usePrefix}`;
      return this.notify(NotificationState.INFO, `{format|${wait}|error}`);
    }
    const address = recipient.visible ? recipient.text.replace(/\s/g, '') : '';
    if (address && !ADDRESS.test(address))
      return this.notify(NotificationState.ERROR, "Set custom email or disable 'CustomLogsUrl'", 'logs');
    if (recipient.visible)
      AppSettings.setRecord(DebugSettings.VALID_LOGS_RECIPIENT, (recipient.text = address));
    this.drawButton(true);
    this.hideNotice();
    // Subscribe before sending, so that an outcome raised at once is not missed.
    this.awaitOutcome();
    const form = { DESCRIPTION: description.text, VERSION: globalThis.ClientVersion?.version ?? '' };
    // An empty address spreads to nothing, so the form then has no SMTP_RECIPIENT key.
    void support.send({ ...form, ...(address && { SMTP_RECIPIENT: address }) }, 'ClientInfo');
  }

  private awaitOutcome(): void {
    this._whileSending.on(NetworkServices.support, {
      [SimpleCall.COMPLETE]: this.eventListenerSupport,
      [SimpleCall.CANCEL]: this.eventListenerSupport,
    });
  }

  private eventListenerSupport(type: string, _support: unknown, failure: string): void {
    this._whileSending.clear();
    this.drawButton(false);
    // Only success empties the description. After a cancellation the text stays for another try.
    if (type === SimpleCall.COMPLETE) {
      this.description.text = '';
      return this.notify(NotificationState.INFO, '{locale|STR_LOGS_SENDING_COMPLETE}');
    }
    QVLog.info(`LOGS Sending Canceled: ${failure}`, this);
    this.notify(NotificationState.ERROR, failure);
  }

  private drawButton(sending: boolean): void {
    const button = this.element(SubScreenReport.CLIENT_INFO_LOG_BUTTON, TButton);
    button.enabled = !sending;
    button.labelFormat = sending ? `${SENDING}..` : SEND;
  }
}
