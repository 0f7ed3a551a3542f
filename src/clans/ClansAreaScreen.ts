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

/** The server's own faults, which only a test server's players see. */
const INTERNAL_ERRORS = ['000', '003'];

/** What the list of clans and the screens of one clan share: answers and actions by name, a lost socket, refusals. */
export abstract class ClansAreaScreen extends PokerMobileScreen {
  /** By the name of the element. */
  protected abstract readonly _answers: Handlers<INode>;
  /** All others go on to the page. */
  protected abstract readonly _actions: Handlers<ActionData>;
  /** For what a second tap must not ask for again. */
  protected readonly _opening = new OpeningLock(this, this._owner);
  private _connection: Network | undefined;

  override get fastInit(): boolean {
    return false;
  }

  override stop(clean = false): void {
    // The dialogs stand on the page's layer, where nobody would answer them any more.
    const common = super.createActionsDialogsMap();
    for (const id of Object.keys(this._mapActionsDialogs))
      if (!(id in common)) this.interaction?.hideDialog(id);
    this._opening.unlock();
    this._connection = undefined;
    super.stop(clean);
  }

  /** Until the screen stops. */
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

  /** Without a line a dialog stays as it was filled in: what it asks for would be lost. */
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

  /** Ends the creation, whatever a screen makes of the stage's settling. */
  protected complete(): void {
    super.initializeComplete();
  }

  /** What every refusal leads to; the screen tells those that concern it. */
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

  /** What a dialog or a button found wrong with the player's input. */
  protected showInputError({ text }: ActionData): void {
    this.toast(PokerInteraction.MESSAGE_CLAN_CREATE_ERROR, MessageState.ERROR, String(text));
  }
}
