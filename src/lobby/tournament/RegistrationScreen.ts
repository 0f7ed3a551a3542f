import type { IDataGrid } from '../../controls/contracts/listMarkers';
import { ContentSwitcher } from '../../controls/selectors/ContentSwitcher';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { RootIdentifiers } from '../../data/dataRoots';
import { Permissions } from '../../data/Permissions';
import { NetworkCall, PokerNetworkCall } from '../../net/connection/NetworkCall';
import { PokerInteraction as Ui } from '../../net/dialogs/PokerInteraction';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { TournamentRegistrationTypes } from '../../net/vocabulary/tournaments/TournamentRegistrationTypes';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { STAYS, TIME_LONG, TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import { allowed, type Answers } from '../../sessions/lobby/Lobby';
import { trackServerError } from '../../sessions/lobby/serverErrors';
import { answersEntry } from '../../sessions/PaidOrders';
import { refusalText } from '../../sessions/refusalText';
import { required } from '../../sessions/table/state/records';
import type { TournamentLobbyConnection } from '../../sessions/tournament/TournamentLobbyConnection';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { PokerMobileScreen } from '../../shell/pages/PokerMobileScreen';
import type { DialogAction, DialogActionsMap } from '../../shell/pages/ShellView';
import { WaitingType } from '../../shell/pages/WaitingType';
import type { RegistrationOrder } from '../../table/dialogs/DialogRegistrationMobile';
import { INTERNAL_ERRORS } from '../main/lobbyErrors';
import { OpeningLock, ORDER_OPEN } from '../OpeningLock';
import { TournamentRegistrationBar } from './TournamentRegistrationBar';

export type RegistrationAction = DialogAction & RegistrationOrder & { mode: string };

const DENIALS = ['005', '006', '008', '010', '011', '030', '032', '033'];
const LONG_ERRORS = ['055', '056', '057', '058', '059'];
/**
 * In milliseconds. An error may mean that the shown data is outdated, so refresh it. Not more often than
 * this, because a refresh may cause the error.
 */
const REFRESH_AFTER_ERROR_MS = 30_000;

const KINDS: Readonly<Record<string, string>> = {
  [TableTypes.SITANDGO_TOURNAMENT]: '{locale|STR_DLG_MESSAGEBOX_ERROR_REGISTER_TYPES_SNG}',
  [TableTypes.WINDFALL_TOURNAMENT]: '{locale|STR_DLG_MESSAGEBOX_ERROR_REGISTER_TYPES_WINDFALL}',
};

/** Returns the message that there is no payment method for a tournament of this type. */
export const noWayToPay = (type = ''): string =>
  KINDS[type] ?? '{locale|STR_DLG_MESSAGEBOX_ERROR_REGISTER_TYPES_TOURNAMENT}';

/**
 * Base class for the lobbies of tournaments and windfalls. It handles the connection, its messages and the
 * registration.
 */
export abstract class RegistrationScreen<
  Connection extends TournamentLobbyConnection,
> extends PokerMobileScreen {
  /** Set by the caller that opens the screen. */
  tournamentName = '';
  uiReferrer: string | undefined = UiReferrer.UNKNOWN;

  protected _network: Connection | undefined;
  /** True if the registration dialog has already been offered automatically during this visit. */
  protected _offered = false;
  /** Lock while a table opens. */
  protected readonly _opening = new OpeningLock(this, this._owner);
  /** Lock while the player registers or unregisters. */
  protected readonly _ordering = new OpeningLock(this, this._owner);
  private _responses: Answers | undefined;
  private _lastRequestUpdate = -Infinity;

  override get fastInit(): boolean {
    return false;
  }

  override configurate(): void {
    super.configurate();
    const ground = this._elements.get('actionBar');
    if (!ground) return;
    ground.visible = false;
    this.bar.addEvent(SimpleCall.ENABLER, () => (ground.visible = this.bar.visible));
  }

  /**
   * Keeps the data root of its own connection, because a page sets its own data root on each new screen.
   * Orders then match the shown data.
   */
  override setDataRoot(value: string, identifier: string = RootIdentifiers.NETWORK): void {
    const own = identifier === RootIdentifiers.NETWORK ? this._network?.dataRoot : undefined;
    super.setDataRoot(own ?? value, identifier);
  }

  override pause(): void {
    super.pause();
    this._opening.handOver();
  }

  override resume(): void {
    super.resume();
    this.refreshActivePanel();
  }

  override stop(clean = false): void {
    super.stop(clean);
    this._opening.unlock();
    this._ordering.unlock();
    this._network = undefined;
    this.tournamentName = '';
    this._offered = false;
  }

  protected abstract get gameId(): string;
  /** Updates the bar, and may open the registration dialog. */
  protected abstract refreshActivePanel(): void;
  protected abstract showRegistration(network: Connection): void;
  protected abstract eventListenerRegistration(answer: RegistrationAction): void;
  /** Returns true if the error needs no further action. */
  protected abstract takeError(error: ErrorRecord, message: string): boolean;
  protected abstract goBack(afterError?: boolean): void;

  /** True if requests can be sent. */
  protected get ready(): boolean {
    return !!this._network?.connected;
  }

  /** True if a dialog may open automatically. During a slide, it would ignore touches. */
  protected get mayOffer(): boolean {
    const { switching, application } = this._owner;
    return !this._offered && !switching && !application.switching;
  }

  protected get bar(): TournamentRegistrationBar {
    return required(this.element('tournamentRegistrationBar', TournamentRegistrationBar), 'registration bar');
  }

  protected get switcher(): ContentSwitcher {
    return required(this.element('contentSwitcher', ContentSwitcher), 'switcher of panels');
  }

  protected grid(name: string): IDataGrid | undefined {
    return Interfaces.cast(this._elements.get(name), 'IDataGrid') ?? undefined;
  }

  /** Listens to the connection until `stop`. Starts with the given panel, scrolled to the top. */
  protected connect(network: Connection, panel: number): void {
    this._network = network;
    this._whileStarted.on(network, {
      [NetworkCall.ASYNCH_DATA]: this.eventListenerData,
      [NetworkCall.SYNCH_DATA]: this.eventListenerData,
      [NetworkCall.CONNECTION_LOST]: this.eventListenerConnectionLost,
      [NetworkCall.CLOSE]: this.eventListenerClose,
      [PokerNetworkCall.REFRESH_REGISTERED]: () => {
        this._ordering.unlock();
        this.refreshActivePanel();
      },
    });
    this.switcher.selectedIndex = panel;
    this.switcher.refresh();
    for (const element of this._elements.values()) {
      const scroller =
        Interfaces.cast(element, 'IDataGrid')?.scroller ??
        Interfaces.cast(element, 'IScrollableContent')?.scroller;
      if (scroller) scroller.vPosition = 0;
    }
  }

  /** The connection completes the screen, not the settled stage. */
  protected override initializeComplete(): void {}

  protected completeCreation(): void {
    super.initializeComplete();
  }

  /** Handlers by the name of the answer's element. They run as methods of the screen. */
  protected getHashResponseObject(): Answers {
    return {
      Error: this.onError,
      TournamentPlayerRegistered: this.onTournamentPlayerRegistered,
      TournamentPlayerUnregistered: this.onTournamentPlayerUnRegistered,
      OpenTournamentLobby: this.onOpenTournamentLobby,
    };
  }

  protected onTournamentPlayerRegistered(): void {
    this.interaction?.hideDialog(Ui.DIALOG_REGISTRATION);
    this.toast('registered', MessageState.SUCCESS, '{locale|STR_TLOBBY_MESSAGE_REGISTERING_SUCCESSFULLY}');
  }

  protected onTournamentPlayerUnRegistered(): void {
    this.toast(
      'unregistered',
      MessageState.SUCCESS,
      '{locale|STR_TLOBBY_MESSAGE_UNREGISTERING_SUCCESSFULLY}',
    );
  }

  protected onOpenTournamentLobby(element: INode): void {
    if (!XPath.exists(element, '@tableId'))
      this.switchToTLobby(XPath.string(element, '@id'), XPath.string(element, '@windfallId'));
  }

  protected switchToTLobby(tournamentId: string, windfallId = ''): void {
    const { uiReferrer } = this;
    // Otherwise, only a switch of pages would end the lock.
    this._opening.unlock();
    const params = { tournamentId, tournamentName: ' ', uiReferrer, ...(windfallId && { windfallId }) };
    this._owner.swap(MobileScreens.TOURNEY_LOBBY, params);
  }

  /**
   * Opens the registration dialog. Returns false if the player has no permission for the only payment method.
   */
  protected offerRegistration(network: Connection): boolean {
    if (this.isOrdered()) return true;
    const { registrationList: options, details } = network;
    const restricted =
      options.length === 1 &&
      options.getItemAt(0).type === TournamentRegistrationTypes.COMP_POINTS &&
      !allowed(Permissions.USER_PERMISSION_EXCHANGE_CP_TO_TOURNAMENT_BUYIN);
    if (restricted)
      this.toast('registerRestricted', MessageState.WARNING, noWayToPay(details?.tournamentType));
    else this.showRegistration(network);
    return !restricted;
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    return {
      ...super.createActionsDialogsMap(),
      [Ui.DIALOG_REGISTRATION]: answer => {
        const network = this._network;
        // The press has moved the dialog in front of the connection dialog, so show that one again.
        if (network && !this.ready && !network.closed) this.showConnection(network.restorableDisconnect);
        this.eventListenerRegistration(answer as RegistrationAction);
      },
    };
  }

  protected override eventDialogMessage(answer: DialogAction): void {
    super.eventDialogMessage(answer);
    const network = this._network;
    if (answer['question'] === 'toErrorCrit') {
      if (network?.reconnect) this.goBack(true);
      else this.goToLogin();
    } else if (answer['question'] === 'toConnection') {
      if (answer.action === Ui.ACTION_OK) this.enterAgain();
      else this.goToLogin();
    }
  }

  protected enterAgain(): void {
    this._network?.enter();
  }

  protected eventListenerClose(): void {
    this.endWaiting(`Closed ${this.id}`);
    this.hideConnection();
    this.tellClosed();
    this.completeCreation();
  }

  protected tellClosed(): void {
    const reason = this._network?.closeReason || '{locale|STR_TLOBBY_INFO_TLOBBY_IS_CLOSED}';
    this.toast('close', MessageState.INFO, reason, STAYS);
  }

  protected showConnection(restorable: boolean): void {
    this.interaction?.showDialog(Ui.connection(restorable), this.id);
    this.completeCreation();
  }

  protected hideConnection(): void {
    this.interaction?.hideDialog(Ui.DIALOG_CONNECTION, this.id);
  }

  /** Without a time, the toast stays until the player closes it. */
  protected toast(id: string, state: string, message: string, time: number = TIME_SHORT): void {
    this.interaction?.showSimpleMessage(id, state, message, time, time ? '' : Ui.ACTION_CLOSE);
  }

  /**
   * True if a request can be sent now. Without an answer, nothing would end its lock. Also checks the lock,
   * because the lock doesn't stop keys.
   */
  protected canAsk(): boolean {
    const network = this._network;
    if (network?.closed && !network.connected) this.tellClosed();
    return this.ready && !this._owner.application.waiting;
  }

  /** True if the last order for the game is still pending. Then also tells the player. */
  private isOrdered(gameId = this.gameId): boolean {
    const isOpen = NetworkServices.networks.orders.isOpen(gameId);
    if (isOpen) this.toast('order', MessageState.WARNING, ORDER_OPEN);
    return isOpen;
  }

  /** Starts an order for an entry, or to cancel one. If it returns false, send nothing. */
  protected placeOrder(gameId = this.gameId): boolean {
    const network = this._network;
    if (!network || !this.canAsk() || this.isOrdered(gameId)) return false;
    const { orderConnection, orderRefusals } = network;
    NetworkServices.networks.orders.place(gameId, orderConnection, answersEntry(gameId), orderRefusals);
    this._ordering.lock(WaitingType.WAITING_TYPE_FOR_ANSWER, 'Order', () => {
      for (const id of [Ui.DIALOG_REGISTRATION, Ui.DIALOG_PASSWORD]) this.interaction?.hideDialog(id);
    });
    return true;
  }

  protected awaitTable(reason: string): void {
    this._opening.lock(WaitingType.WAITING_TYPE_PAGE_SWITCHING, reason);
  }

  private endWaiting(reason: string): void {
    this._opening.unlock();
    this._ordering.unlock();
    this._owner.setWaiting(WaitingType.WAITING_TYPE_ALL, false, true, reason);
  }

  private eventListenerData(_type: string, _network: unknown, item: INode): void {
    const responses = (this._responses ??= this.getHashResponseObject());
    const name = XPath.nodeName(item);
    if (this._network && Object.hasOwn(responses, name))
      responses[name]!.call(this, item.$typed ? item.$ : item);
  }

  private eventListenerConnectionLost(): void {
    const network = this._network;
    this._ordering.lose();
    this.endWaiting(`Disconnect ${this.id}`);
    if (network && !network.requiredDisconnect) this.showConnection(network.restorableDisconnect);
    else this.completeCreation();
  }

  private onError(error: ErrorRecord): void {
    const { code } = error;
    const message = refusalText(error, false);
    this.endWaiting(`Network error ${this.id}`);
    trackServerError(code, message);
    if (this.takeError(error, message)) return;
    if (INTERNAL_ERRORS.includes(code)) {
      if (NetworkServices.connection.isDemoUrl) this.interaction?.showDialog(Ui.error('toError', message));
    } else if (LONG_ERRORS.includes(code)) this.toast(code, MessageState.ERROR, message, TIME_LONG);
    else {
      if (DENIALS.includes(code)) this.toast(code, MessageState.WARNING, refusalText(error), TIME_LONG);
      else this.toast(code, MessageState.ERROR, message);
      if (performance.now() - this._lastRequestUpdate < REFRESH_AFTER_ERROR_MS) return;
      this._lastRequestUpdate = performance.now();
      if (!this._network?.closed) this._network?.updateInfo();
    }
  }
}
