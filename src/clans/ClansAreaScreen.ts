import { SimpleCall } from '../core/events/SimpleCall';
import type { INode } from '../core/xml/INode';
import { XPath } from '../core/xml/XPath';
import { ActionSupport, type ActionData } from '../display/objects/ActionSupport';
import { OpeningLock } from '../lobby/OpeningLock';
import { Network } from '../net/connection/Network';
import { NetworkCall } from '../net/connection/NetworkCall';
import { PokerInteraction } from '../net/dialogs/PokerInteraction';
import { ErrorDataParser, type ErrorRecord } from '../net/parsers/ErrorDataParser';
import { MessageState } from '../net/vocabulary/views/MessageState';
import { TIME_SHORT } from '../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../services/NetworkServices';
import { refusalText } from '../sessions/refusalText';
import { trackServerError } from '../sessions/lobby/serverErrors';
import { recordOf } from '../sessions/table/state/records';
import { PokerMobileScreen } from '../shell/pages/PokerMobileScreen';
import type { DialogAction } from '../shell/pages/ShellView';
import { WaitingType } from '../shell/pages/WaitingType';

export type Handlers<T> = Partial<Record<string, (data: T) => unknown>>;

/** Internal errors of the server. Only players on a test server see them. */
const INTERNAL_ERRORS = ['000', '003'];

/**
 * Base class for the list of clans and the screens of one clan. It handles answers and actions by name, lost
 * connections and errors.
 */
export abstract class ClansAreaScreen extends PokerMobileScreen {
  /** Handlers by the name of the answer's element. */
  protected abstract readonly _answers: Handlers<INode>;
  /** Handlers by action. The page handles all other actions. */
  protected abstract readonly _actions: Handlers<ActionData>;
  /** Lock for requests that a second tap must not repeat. */
  protected readonly _opening = new OpeningLock(this, this._owner);
  private _connection: Network | undefined;

  override get fastInit(): boolean {
    return false;
  }

  override stop(clean = false): void {
    // The dialogs are on the page's layer. After the stop, nothing would handle their answers.
    const common = super.createActionsDialogsMap();
    for (const id of Object.keys(this._mapActionsDialogs))
      if (!(id in common)) this.interaction?.hideDialog(id);
    this._opening.unlock();
    this._connection = undefined;
    super.stop(clean);
  }

  /** Listens to a connection until the screen stops. */
  protected listenTo(network: Network): void {
    this._connection = network;
    this._whileStarted.on(network, {
      [NetworkCall.ASYNCH_DATA]: this.eventListenerNetData,
      [NetworkCall.SYNCH_DATA]: this.eventListenerNetData,
      [NetworkCall.CONNECTION_LOST]: () => this.onConnectionLost(network),
      [NetworkCall.CONNECTION_ESTABLISHED]: this.onConnectionEstablished,
    });
    if (network.inited && !network.connected) this.onConnectionLost(network);
  }

  protected eventListenerNetData(_type: string, _network: Network, item: INode): void {
    const name = XPath.nodeName(item);
    if (Object.hasOwn(this._answers, name)) this._answers[name]!(item);
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData | undefined): void {
    if (!data) return;
    super.eventListenerAction(type, target, data);
    if (Object.hasOwn(this._actions, data.action)) this._actions[data.action]!(data);
    else this.callEvent(SimpleCall.ACTION, ActionSupport.recallAction(data, this));
  }

  /**
   * Without a connection, ignores the answers of dialogs. They stay open, so that the player's input isn't
   * lost.
   */
  protected override eventListenerInteraction(type: string, target: unknown, data: DialogAction): void {
    const { id, action } = data;
    const asks = id !== PokerInteraction.DIALOG_CONNECTION && action !== PokerInteraction.ACTION_CLOSE;
    if (this._connection?.connected || !asks) super.eventListenerInteraction(type, target, data);
  }

  protected onConnectionLost(network: Network): void {
    this._opening.lose();
    this._owner.setWaiting(WaitingType.WAITING_TYPE_ALL, false, true, `Disconnect '${this.id}'`);
    if (!network.requiredDisconnect)
      this.interaction?.showDialog(PokerInteraction.connection(network.restorableDisconnect), this.id);
    this.complete();
  }

  protected onConnectionEstablished(): void {
    this.interaction?.hideDialog(PokerInteraction.DIALOG_CONNECTION, this.id);
  }

  /** Completes the creation, even if a screen overrides `initializeComplete`. */
  protected complete(): void {
    super.initializeComplete();
  }

  /** Does what every error needs. The screen itself shows the errors that it handles. */
  protected takeError(item: INode): ErrorRecord {
    this._opening.unlock();
    const error = item.$typed ? recordOf<ErrorRecord>(item) : ErrorDataParser.parseError(item)!;
    this._owner.setWaiting(WaitingType.WAITING_TYPE_ALL, false, true, `Network error '${this.id}'`);
    trackServerError(error.code, refusalText(error, false));
    if (INTERNAL_ERRORS.includes(error.code) && NetworkServices.connection.isDemoUrl)
      this.interaction?.showDialog(PokerInteraction.error('toError', refusalText(error, false)));
    return error;
  }

  protected toast(id: string, state: string, text: string, time: number = TIME_SHORT): void {
    this.interaction?.showSimpleMessage(id, state, text, time);
  }

  /** Shows an error in the player's input that a dialog or a button has found. */
  protected showInputError({ text }: ActionData): void {
    this.toast(PokerInteraction.MESSAGE_CLAN_CREATE_ERROR, MessageState.ERROR, String(text));
  }
}
