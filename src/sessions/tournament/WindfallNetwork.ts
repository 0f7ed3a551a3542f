/*
 * Runs the lobby view of a single windfall on top of the main lobby's connection. It listens to
 * the lobby's messages, picks out those that concern its windfall, and writes the results into its
 * own branch of the data tree. The view opens when the first answers have arrived or a time limit
 * has passed; after that, each further message renews the registration options. Details are
 * requested again at intervals and after a player registers or unregisters. Most connection
 * properties and orders are simply handed on to the lobby, so the lobby must outlive this object.
 */
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Delay } from '../../core/time/Delay';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { DataService } from '../../data/DataService';
import { NetworkCall, PokerNetworkCall } from '../../net/connection/NetworkCall';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import type { PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import type { TournamentDetails } from '../../net/parsers/records/NetworkDataParser.details';
import type { BuyIn, RegistrationOption } from '../../net/parsers/records/NetworkDataParser.registration';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { TargetBalanceType } from '../../net/vocabulary/players/TargetBalanceType';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import type { TargetBalance } from '../balance/TargetBalance';
import { isTournamentTable, type TournamentTableRow } from '../lobby/games/MyPokerGames';
import { readData, refill } from '../lobby/Lobby';
import type { LobbyNetwork } from '../lobby/LobbyNetwork';
import { LobbyNetworkCall } from '../lobby/LobbyNetworkCall';
import type { LobbyRequests } from '../lobby/LobbyRequests';
import { trackServerError } from '../lobby/serverErrors';
import { refusalText } from '../refusalText';
import { Branch } from './Branch';
import { closingBy, CRITICAL_ERRORS } from './refusals';
import type { TournamentLobbyConnection } from './TournamentLobbyConnection';

type Listening = Parameters<EventCaller['addEvent']>;

/**
 * The longest wait for the first answers. After it the view opens with whatever has arrived.
 */
const OPEN_LIMIT_MS = 3000;
const SHARED_KEYS = [
  DataKeyLobby.TOURNAMENT_JACKPOTS,
  DataKeyLobby.WINDFALL_WINNERS,
  DataKeyLobby.USER_TICKETS,
];

/** The lobby of one windfall. It has no socket: it reads the lobby's messages and uses the lobby's requests. */
export class WindfallNetwork extends EventCaller implements TournamentLobbyConnection {
  static readonly UPDATE_INTERVAL = 30_000;
  /**
   * Names of the answers that the view waits for; each one is crossed off `_pending` as it comes
   * in.
   */
  static readonly requestsForOpen: readonly string[] = ['TableDetails', 'WindfallWinners', 'PlayerInfo'];
  /** Listeners to these events are added to the lobby itself. They must be removed before this view ends. */
  static readonly NET_EVENTS: readonly string[] = [
    NetworkCall.ASYNCH_DATA,
    NetworkCall.SYNCH_DATA,
    NetworkCall.CONNECTION_LOST,
    NetworkCall.CONNECTION_ESTABLISHED,
    NetworkCall.CLOSE,
    LobbyNetworkCall.DELAYED_SHUTDOWN,
    PokerNetworkCall.REFRESH_REGISTERED,
  ];

  readonly orderRefusals = [];
  readonly registrationList = new ArrayCollection<RegistrationOption>();
  readonly myEntries = 0;
  closed = false;
  closeReason = '';
  /**
   * Stays undefined until details with this windfall's id arrive. Until then updateBalance and
   * generateRegistration return early.
   */
  details: TournamentDetails | undefined;
  balance: TargetBalance | undefined;

  private readonly _tree: Branch;
  private readonly _myWindfalls = new ArrayCollection<TournamentTableRow>();
  private readonly _listening = new Subscriptions(this);
  private readonly _updater = new UpdateTimer(WindfallNetwork.UPDATE_INTERVAL, 0, this.updateInfo, this);
  private readonly _fallback = Delay.wait(OPEN_LIMIT_MS, () => this.open());
  private _pending = new Set(WindfallNetwork.requestsForOpen);
  /**
   * Empty until the details name a jackpot; while it is empty, updateInfo doesn't ask for
   * jackpots.
   */
  private _jackpot = '';

  constructor(
    private readonly _lobby: LobbyNetwork,
    readonly windfallId: string,
  ) {
    super();
    // The branch name joins the lobby's root and the windfall's id, so several windfalls can be
    // open side by side. Root "a" and id "7" give "a#7".
    const tree = (this._tree = new Branch(`${_lobby.dataRoot}#${windfallId}`));
    // Everything subscribed through `_listening` is released by one clear() in the destructor.
    this._listening.on(_lobby, {
      [NetworkCall.CONNECTION_LOST]: () => this._updater.stop(),
      [NetworkCall.CONNECTION_ESTABLISHED]: () => this.details || this.getDetails(),
      [NetworkCall.ASYNCH_DATA]: this.eventListenerData,
      [NetworkCall.SYNCH_DATA]: this.eventListenerData,
    });
    // Repeat the request, even if the last one was just sent: the wallets have changed.
    this._listening.on(_lobby.balance, {
      [SimpleCall.CHANGE]: (_type, _balance, target) => target || this.updateBalance(true),
    });
    this._listening.on(_lobby.userTables, { [SimpleCall.CHANGE]: this.refreshMyWindfalls });
    // Called once directly, because the listener above reports only later changes.
    this.refreshMyWindfalls();
    void _lobby.refreshMyGames();
    this.updateInfo();
    this.requests.getWindfallWinners();
    this.shareData();
    // Registration counts as closed until details, player, buy-in and balance are all known.
    tree.set('registrationActive', false);
    // The collection is stored once. Later refreshes refill it, so the tree needs no new value.
    tree.set(DataKeyLobby.MY_WINDFALLS, this._myWindfalls);
  }

  override toString(): string {
    return `[WindfallNetwork#${this.windfallId}]`;
  }

  override destructor(): void {
    // A second call must not clear the data or destroy the parts again.
    if (this.destroyed) return;
    DataService.clearData(this.dataRoot);
    this._listening.clear();
    for (const part of [this._fallback, this._updater, this.registrationList, this._myWindfalls])
      part.destructor();
    // Only the reference is dropped: the balance comes from the lobby and isn't this object's to
    // destroy.
    this.balance = undefined;
    super.destructor();
  }

  get dataRoot(): string {
    return this._tree.root;
  }

  get connected(): boolean {
    return this._lobby.connected;
  }

  get opened(): boolean {
    return !this._pending.size;
  }

  get registrationActive(): boolean {
    return this.registrationList.length > 0;
  }

  get orderConnection(): LobbyNetwork {
    return this._lobby;
  }

  get requests(): LobbyRequests {
    return this._lobby.requests;
  }

  get url(): string {
    return this._lobby.url;
  }

  get sessionId(): string {
    return this._lobby.sessionId;
  }

  set sessionId(value: string) {
    this._lobby.sessionId = value;
  }

  get reconnect(): boolean {
    return this._lobby.reconnect;
  }

  get restorableDisconnect(): boolean {
    return this._lobby.restorableDisconnect;
  }

  get requiredDisconnect(): boolean {
    return this._lobby.requiredDisconnect;
  }

  override addEvent(...listening: Listening): void {
    // These events originate in the lobby, so their listeners are placed there. Other events, such
    // as OPEN and ERROR, are called on this object and keep their listeners here.
    if (WindfallNetwork.NET_EVENTS.includes(listening[0])) this._lobby.addEvent(...listening);
    else super.addEvent(...listening);
  }

  override removeEvent(...listening: Parameters<EventCaller['removeEvent']>): void {
    // Must make the same choice as addEvent, or a listener would be looked for on the wrong
    // object.
    if (WindfallNetwork.NET_EVENTS.includes(listening[0])) this._lobby.removeEvent(...listening);
    else super.removeEvent(...listening);
  }

  /** Does nothing: the lobby enters itself. */
  enter(): void {}

  updateInfo(): void {
    if (this.destroyed) return;
    this.getDetails();
    this.requests.getPlayerInfo();
    if (this._jackpot) this.requests.getAllTournamentJackpots();
  }

  updateBalance(manual = false): void {
    // The request needs the mode, which is known only from the details.
    if (!this.details) return;
    const { mode = '' } = this.details;
    this._lobby.balance.requestTargetBalance(TargetBalanceType.TOURNAMENT, this.windfallId, mode, manual);
  }

  registerTournamentPlayer(...order: Parameters<LobbyNetwork['registerTournamentPlayer']>): void {
    this._lobby.registerTournamentPlayer(...order);
  }

  unRegisterTournamentPlayer(id: string, tournamentType: string): void {
    this._lobby.unRegisterTournamentPlayer(id, tournamentType);
  }

  /** Closes the view. The lobby continues, and its next messages may open the view again. */
  close(soft = true, reason = ''): void {
    if (this.closed) return;
    this.closeReason = reason;
    this.closed = true;
    // A full set makes `opened` false again, so the answers are waited for afresh.
    this._pending = new Set(WindfallNetwork.requestsForOpen);
    // A hard close changes the state without telling anyone.
    if (soft) this.callEvent(NetworkCall.CLOSE);
  }

  private getDetails(): void {
    this.requests.getTableDetails(this.windfallId, TableTypes.WINDFALL_TOURNAMENT);
  }

  private eventListenerData(_type: string, _lobby: unknown, item: INode): void {
    const name = XPath.nodeName(item);
    // Comes before the switch so that answers without a case of their own, such as
    // WindfallWinners, are counted too.
    this.open(name);
    // Opening calls listeners, and one of them may destroy this view.
    if (this.destroyed) return;
    switch (name) {
      case 'TableDetails':
        return this.responseTableDetails(item);
      case 'PlayerInfo':
        this._tree.set('playerInfo', item.$);
        return this.open();
      case 'TournamentPlayerRegistered':
      case 'TournamentPlayerUnregistered':
        // Before opening, the first answers are still on their way, so nothing is asked for again.
        if (!this.opened) return;
        if (this.details?.mode) this.updateBalance();
        return this.updateInfo();
      case 'TournamentJackpots':
        // The lobby holds the jackpots; this copies its current value into the branch.
        return this.shareData();
      case 'Error':
        return this.responseError(item.$ as unknown as ErrorRecord);
    }
  }

  private shareData(): void {
    for (const key of SHARED_KEYS) this._tree.set(key, readData(this._lobby, key));
  }

  /** Notes that one of the first answers has arrived. Without a name, it stops waiting for all others. */
  private open(name?: string): void {
    if (name === undefined) this._pending.clear();
    else this._pending.delete(name);
    if (!this.opened) return;
    // The time limit has done its work. Later messages pass here again, so listeners must accept
    // OPEN more than once.
    this._fallback.destructor();
    this.generateRegistration();
    this.callEvent(NetworkCall.OPEN);
  }

  private responseTableDetails(element: INode): void {
    // The lobby's messages also carry the details of other tables.
    if (XPath.string(element, '@id') !== this.windfallId) return;
    const tree = this._tree;
    const details = (this.details = NetworkDataParser.parseTournamentDetails(element));
    this._jackpot = XPath.string(element, '*/Parameters/@jackpot!##');
    // Runs for the first details only, so that the balance gets a single listener. It has to
    // follow the assignment of `details`, since updateBalance does nothing without them.
    if (!this.balance) {
      this.updateBalance();
      this.balance = this._lobby.balance.getTargetBalance(this.windfallId);
      this._listening.on(this.balance, { [SimpleCall.CHANGE]: this.generateRegistration });
    }
    tree.replace('tableDetails', details);
    tree.set('buyIn', NetworkDataParser.parseBuyIn(element));
    tree.set('cash', NetworkDataParser.parseCash(element));
    tree.set('status', details.status);
    this._updater.reset();
    // Comes last because it generates the registration options, which read the buy-in stored
    // above.
    this.open();
  }

  private responseError(error: ErrorRecord): void {
    const { code, description } = error;
    const message = refusalText(error);
    trackServerError(code, message);
    const closing = closingBy(code, message);
    // `closing` holds the arguments for close(). A critical error is reported below whether or not
    // the view was closed.
    if (closing) this.close(...closing);
    if (CRITICAL_ERRORS.includes(code)) this.callEvent(NetworkCall.ERROR, { code, description });
  }

  private generateRegistration(): void {
    const { details, balance, _tree: tree } = this;
    const [player, buyIn] = [tree.get<PlayerInfo>('playerInfo'), tree.get<BuyIn>('buyIn')];
    if (!details || !player || !buyIn || !balance) return;
    // Counts the tickets valid here, either by the same settings or by this tournament's id.
    // Matching rows with counts 2 and 3 give 5; no rows give 0. A missing settings id is tested
    // first, as two missing ids would otherwise be equal.
    const tickets = (this._lobby.userTickets.source ?? [])
      .filter(
        ({ tournamentSettingsId: settings, tournamentId }) =>
          (settings && settings === details.tournamentSettingsId) || tournamentId === details.id,
      )
      .reduce((sum, { count }) => sum + count, 0);
    NetworkDataParser.parseRegistration(details, player, buyIn, balance, 0, this.registrationList, tickets);
    // The getter looks at the length of the list, so the options must be parsed first.
    tree.set('registrationActive', this.registrationActive);
  }

  private refreshMyWindfalls(): void {
    // The user's tables include other games, so they are narrowed to tournament tables before
    // their windfall id is compared.
    const tables = this._lobby.userTables.toArray().filter(isTournamentTable);
    refill(
      this._myWindfalls,
      tables.filter(({ windfallId }) => windfallId === this.windfallId),
    );
  }
}
