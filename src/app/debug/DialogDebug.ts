/*
 * Lets a tester send logs, type a command and, in debug mode, change the connection address and
 * other stored settings. Button actions arrive in processActionData, which handles them here or
 * returns 'global' to pass them on. Typed commands go through runCommand, which either starts a
 * sending or toggles the debug mode. The `logsSending` parameter allows one sending at a time, and
 * `_sending` holds the subscriptions for its answer, so closing the dialog can drop them.
 */
import { CompositeInput } from '../../composite/controls/CompositeInput';
import type { ActionResult } from '../../composite/mixins/ActionMixin';
import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { DebugSettings } from '../../core/settings/DebugSettings';
import { CompositeDialog } from '../../dialogs/window/CompositeDialog';
import type { ActionData } from '../../display/objects/ActionSupport';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../services/NetworkServices';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { sendLogs } from './sendLogs';

const { ACTIVE, USE_DEBUG_URL, USE_LOGS_RECIPIENT, VALID_LOGS_RECIPIENT, SHOW_STATS } = DebugSettings;
const SENDING_ERROR = '{locale|STR_LOGS_SENDING_ERROR}';

/** Dialog for testers and support. It sends the logs. In the hidden debug mode, it can also change the server. */
export class DialogDebug extends CompositeDialog {
  static readonly DEBUG_COMMAND_SEND = 'sendlogs';

  private _sending: Subscriptions | undefined;

  /**
   * Read from the settings at each use. It is in lower case because runCommand compares it with
   * lower-cased input.
   */
  static get DEBUG_COMMAND_SWTICH(): string {
    return AppSettings.getSetting('debugCommand').toLowerCase();
  }

  override prepareForOpen(): void {
    super.prepareForOpen();
    this.input('inputLogsInfo').text = '';
    this.input('inputLogsRecipient').text = AppSettings.string(VALID_LOGS_RECIPIENT);
    this.showAddress();
  }

  override prepareForClose(): void {
    super.prepareForClose();
    // Without this, the answer to a sending that is still running would show its message and call
    // close() on a dialog that is already closed.
    this._sending?.clear();
    this.params['logsSending'] = false;
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    // When the debug address is switched off, the field goes back to the connection's address
    // instead of keeping what was typed.
    if (keys.has('useDebugUrl') && !this.params['useDebugUrl'] && this.opened) this.showAddress();
  }

  override async processActionData(data: ActionData): Promise<ActionResult> {
    // "save-showStats" gives the name "save" and the key "showStats". A key can't contain a hyphen
    // itself, because only the first two parts are used.
    const [name, key = ''] = data.action.split('-');
    const { connection } = NetworkServices;
    switch (name) {
      case 'validateDebugUrl':
        if (this.params['canValidateDebugUrl']) void this.checkAddress();
        return 'internal';
      case 'saveLogsRecipient':
        if (this.params['canSaveLogsRecipient'])
          this.save(VALID_LOGS_RECIPIENT, this.input('inputLogsRecipient').text);
        return 'internal';
      case 'disable':
        this.switchDebugMode(false);
        return 'internal';
      case 'save': {
        const selected: unknown = Reflect.get(data.currentTarget ?? {}, 'selected');
        // A switch that is off is stored as the text 'false'. That text isn't empty, so save()
        // writes it and doesn't remove the record.
        if (typeof selected === 'boolean') this.save(key, String(selected), data.action);
        return 'internal';
      }
      case 'send':
        this.runCommand(this.input('inputLogsInfo'));
        return 'internal';
      case 'close':
        // With a valid connection, the action is rewritten before it is passed on, so the next
        // handler gets VALID and the connection's data instead of 'close'.
        if (connection.valid) Object.assign(data, { action: SimpleCall.VALID, connection: connection.data });
        this.close();
    }
    return 'global';
  }

  /**
   * The result isn't checked, so the layout must contain a control for each name used here.
   */
  private input(name: string): CompositeInput {
    return this.element(name, CompositeInput)!;
  }

  private showAddress(): void {
    const { url, valid } = NetworkServices.connection;
    // `success` starts as false even for a valid address; only checkAddress sets it.
    Object.assign(this.input('inputDebugUrl'), { text: url, error: !valid, success: false });
  }

  private async checkAddress(): Promise<void> {
    const input = this.input('inputDebugUrl');
    const error =
      (await NetworkServices.connection.validate(input.text, true)).action === WebSessionAction.ERROR;
    // The dialog may close during the validation, and the result is then dropped.
    if (this.opened) Object.assign(input, { error, success: !error });
  }

  private save(key: string, value: string, name = key): void {
    // An empty value removes the record, so clearing the recipient field and saving it deletes the
    // stored recipient.
    if (value) AppSettings.setRecord(key, value);
    else AppSettings.removeRecord(key);
    QVLog.info(`[debug] Save ${name}='${value}'`, this);
  }

  private runCommand(input: CompositeInput): void {
    const command = input.text.toLowerCase();
    if (command === DialogDebug.DEBUG_COMMAND_SEND) return this.send(input.text);
    // The test for an empty command keeps an empty field from matching an empty setting and
    // toggling the mode.
    if (!command || command !== DialogDebug.DEBUG_COMMAND_SWTICH) return;
    input.text = '';
    this.switchDebugMode(!AppSettings.boolean(ACTIVE));
  }

  private switchDebugMode(on: boolean): void {
    QVLog.info(`[application][debug] ${on ? 'Enable' : 'Disable'} debug mode`, this);
    // Switching on sets only ACTIVE. Switching off also resets the options that belong to the
    // mode, but the saved recipient stays for the next time.
    for (const key of on ? [ACTIVE] : [ACTIVE, USE_DEBUG_URL, USE_LOGS_RECIPIENT, SHOW_STATS])
      AppSettings.setRecord(key, on);
    AppSettings.save();
    this.refreshLayout();
    this.centerPosition();
  }

  private send(description: string): void {
    const { connection, support } = NetworkServices;
    if (this.params['logsSending']) return;
    if (!connection.valid) return this.tell(MessageState.ERROR, SENDING_ERROR);
    // A debug launch may send again without waiting for nextSendTime.
    if (!support.canSendLogs && !AppInfo.debugLaunch) {
      return this.tell(
        MessageState.ERROR,
        `{locale|STR_LOGS_WAIT_TO_SEND}{timeLeft|${support.nextSendTime}|0|usePrefix}`,
      );
    }
    // An unused or empty recipient becomes undefined, so the form never carries an empty address.
    const recipient =
      (this.params['useLogsRecipient'] && String(this.params['validLogsRecipient'] ?? '')) || undefined;
    this.params['logsSending'] = true;
    this._sending = sendLogs(
      { DESCRIPTION: description, VERSION: ClientVersion.version, SMTP_RECIPIENT: recipient },
      'Debug',
      failure => {
        this.params['logsSending'] = false;
        // sendLogs reports success as undefined and a failure without a text as ''. The check must
        // therefore compare with undefined, and '' falls back to the general error.
        if (failure !== undefined) return this.tell(MessageState.ERROR, failure || SENDING_ERROR);
        this.tell(MessageState.SUCCESS, '{locale|STR_LOGS_SENDING_COMPLETE}');
        this.close();
      },
    );
  }

  private tell(state: string, message: string): void {
    this.showSimpleMessage({ message, state, time: TIME_SHORT });
  }
}
