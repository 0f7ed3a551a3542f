/*
 * Runs the lobby of one windfall on top of the shared registration screen. `start` opens the
 * connection for `windfallId`, which must be set before, and `stop` gives it back. Changes of the
 * watched data and the OPEN event lead to `refreshActivePanel`, which can offer the registration
 * without a tap. The answer of that dialog is kept as the current order and goes through
 * `sendOrder`, the one place that registers the player. If the server then asks for a password,
 * the password dialog calls `sendOrder` again with the same order.
 */
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerInteraction as Ui } from '../../net/dialogs/PokerInteraction';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../services/NetworkServices';
import type { TournamentTableRow } from '../../sessions/lobby/games/MyPokerGames';
import { LobbyNetworkCall } from '../../sessions/lobby/LobbyNetworkCall';
import type { WindfallNetwork } from '../../sessions/tournament/WindfallNetwork';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import type { DialogActionsMap } from '../../shell/pages/ShellView';
import { noWayToPay, RegistrationScreen, type RegistrationAction } from './RegistrationScreen';

const { WINDFALL_TOURNAMENT: WINDFALL } = TableTypes;
const FIRST_PANEL = 4;

/** Lobby of one windfall, with its prizes, the last winners and the player's own games. */
export class WindfallLobbyScreen extends RegistrationScreen<WindfallNetwork> {
  /** Set by the caller that opens the screen. */
  windfallId = '';
  /**
   * While this is true, `refreshActivePanel` offers the registration by itself as soon as it is
   * active and `mayOffer` allows it.
   */
  openRegister = true;

  /** The player's last order, in case the server asks for a password. */
  private _order: Pick<RegistrationAction, 'regType' | 'entries'> | undefined;
  /** Password that the server asked for before the player had chosen a payment method. */
  private _password = '';

  get id(): string {
    return MobileScreens.WINDFALL_LOBBY;
  }

  protected get gameId(): string {
    return this.windfallId;
  }

  override start(): void {
    super.start();
    const network = NetworkServices.networks.openWindfall(this.windfallId);
    // Without a connection the screen stays empty. The other methods check `_network` for this
    // reason, and 'back' still works.
    if (!network) return;
    this.connect(network, FIRST_PANEL);
    this.bar.updateWindfall(network.registrationActive);
    this._whileStarted.on(network, {
      [NetworkCall.CONNECTION_ESTABLISHED]: this.hideConnection,
      [LobbyNetworkCall.DELAYED_SHUTDOWN]: (_type, _lobby, restorable?: boolean) =>
        this.showConnection(!!restorable),
      [NetworkCall.OPEN]: () => {
        // OPEN can come again after a reconnection. A screen that is already complete must not be
        // completed twice.
        if (this._created) return;
        this.refreshActivePanel();
        this.completeCreation();
      },
    });
    // The data root comes before the watcher, because `$$registrationActive` is a path relative to
    // it.
    this.setDataRoot(network.dataRoot);
    this.startDataWatcher('$$registrationActive');
    if (!network.connected && !network.requiredDisconnect) this.showConnection(network.restorableDisconnect);
    // A connection that was already open before the listeners were added may send no further OPEN,
    // so the creation is completed here.
    if (network.opened) this.completeCreation();
  }

  override stop(clean = false): void {
    // Read before `super.stop`, so that the id below doesn't depend on what the base class does
    // with the field.
    const network = this._network;
    super.stop(clean);
    // Neither may reach the next visit: a password typed for one windfall would otherwise be sent
    // with an order for another.
    this._order = undefined;
    this._password = '';
    // Use the connection's id: the next screen may already have opened another windfall.
    if (network) NetworkServices.networks.stopWindfall(network.windfallId);
  }

  /**
   * With an empty list of payment methods, or no connection at all, an open registration dialog
   * has nothing left to offer, so it closes before the panel is refreshed.
   */
  override eventWatcherData(): void {
    if (!this._network?.registrationList.length) this.interaction?.hideDialog(Ui.DIALOG_REGISTRATION);
    this.refreshActivePanel();
  }

  protected override eventListenerAction(type: string, target: unknown, data: ActionData): void {
    super.eventListenerAction(type, target, data);
    const game = data.cell as TournamentTableRow | undefined;
    const network = this._network;
    if (data.action === 'back') return this.goBack();
    // Everything below needs the connection, while 'back' above must work without it.
    if (!network) return;
    if (data.action === 'refreshGrid') {
      network.updateInfo();
      network.requests.getWindfallWinners();
    } else if (data.action === 'register') {
      // This only opens the dialog. The order itself is placed later in `sendOrder`, after the
      // player has answered.
      if (!this.canAsk()) return;
      if (network.registrationList.length) this.offerRegistration(network);
      else this.toast('errorRegisterTypes', MessageState.ERROR, noWayToPay(WINDFALL));
    } else if (data.action === 'unregister' && game && this.placeOrder(game.tournamentId)) {
      // The row's own `tournamentId` is used, not `windfallId`, since each entry in a windfall is
      // a game of its own. The condition calls `placeOrder` last, so a missing row places no
      // order. An empty tournament type falls back to the general one, too.
      network.unRegisterTournamentPlayer(game.tournamentId, network.details?.tournamentType || WINDFALL);
    } else if (data.action === 'openTable' && game?.id && this.canAsk()) {
      const { id, entriesId, tournamentId } = game;
      // The wait begins before the request goes out, so an answer can't arrive before the screen
      // expects it.
      this.awaitTable('Open table');
      void network.requests.openTable(id, TableTypes.TOURNAMENT_TABLE, entriesId[0], tournamentId);
    }
  }

  protected goBack(): void {
    this._owner.back();
  }

  protected override createActionsDialogsMap(): DialogActionsMap {
    return {
      ...super.createActionsDialogsMap(),
      [Ui.DIALOG_PASSWORD]: answer =>
        answer.action === Ui.ACTION_OK && this.sendOrder(String(answer['password'])),
    };
  }

  protected override onTournamentPlayerRegistered(): void {
    this.interaction?.hideDialog(Ui.DIALOG_PASSWORD);
    super.onTournamentPlayerRegistered();
  }

  /**
   * A message that names this very windfall is ignored, because its lobby is already on the
   * screen. One for another windfall, or without a `windfallId`, goes on to the base class.
   */
  protected override onOpenTournamentLobby(element: INode): void {
    if (XPath.string(element, '@windfallId') !== this.windfallId) super.onOpenTournamentLobby(element);
  }

  /**
   * Returns true for the codes that need no further handling. '022' asks for a password, '023'
   * enables the open dialogs again so that the player can correct it, and '034' is accepted
   * without any reaction.
   */
  protected takeError({ code }: ErrorRecord): boolean {
    const { interaction, tournamentName: name } = this;
    if (code === '022') {
      // The request for a password can come before OPEN, so the creation is completed here as
      // well.
      this.completeCreation();
      const reason = '{locale|STR_OPEN_PP_TABLE_DATA_TOURNAMENT}';
      interaction?.hideDialog(Ui.DIALOG_REGISTRATION);
      interaction?.showDialog(
        Ui.password(this.uiReferrer ?? UiReferrer.UNKNOWN, name && `{format|${name}|name}`, reason),
      );
    } else if (code === '023') {
      for (const id of [Ui.DIALOG_PASSWORD, Ui.DIALOG_REGISTRATION])
        interaction?.updateDialog(id, Ui.DIALOG_UPDATE_ENABLED);
    }
    return ['022', '023', '034'].includes(code);
  }

  protected refreshActivePanel(): void {
    const network = this._network;
    if (!network) return;
    this.bar.updateWindfall(network.registrationActive);
    // `mayOffer` is checked last, and the result of the offer is kept in `_offered`.
    if (this.openRegister && network.registrationActive && this.mayOffer)
      this._offered = this.offerRegistration(network);
  }

  protected showRegistration({ registrationList, details, balance, myEntries }: WindfallNetwork): void {
    this.interaction?.showDialog(
      Ui.registration(registrationList, details, balance, myEntries, undefined, details?.passwordProtected),
    );
  }

  protected eventListenerRegistration({ action, regType, entries, password }: RegistrationAction): void {
    if (action === 'errorRegisterTypes') this.toast(action, MessageState.ERROR, noWayToPay(WINDFALL));
    else if (action === 'refreshBalance') this._network?.updateBalance(true);
    else if (action === Ui.ACTION_OK) {
      // Stored before the call, because `sendOrder` reads the order from the field. It also stays
      // there for a repetition with another password.
      this._order = { regType, entries };
      // A password from the dialog takes precedence over one that was given earlier.
      this.sendOrder(password || this._password);
    }
  }

  /**
   * Works in either order of password and payment method. If the password 'early' comes first,
   * there is no order yet: it is kept, and the password dialog closes. The later order with an
   * empty password then passes 'early' on, and the kept copy is cleared, so it is used once. If
   * the order came first, each new password repeats that order.
   */
  private sendOrder(password: string): void {
    const { _network: network, _order: order } = this;
    this._password = order ? '' : password;
    // `placeOrder` is called last, so nothing is recorded as ordered when there is no connection
    // or no order to send.
    if (!network || !order || !this.placeOrder())
      return void this.interaction?.hideDialog(Ui.DIALOG_PASSWORD);
    network.registerTournamentPlayer(
      this.windfallId,
      order.regType,
      network.details?.tournamentType,
      password,
      order.entries,
    );
  }
}
