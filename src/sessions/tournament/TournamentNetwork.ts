/*
 * Keeps one tournament lobby in step with its server: messages are parsed, the handlers in
 * `answers` pass them to the records, and results go to a branch of the data tree. The first
 * details after entering start the polling, which repeats the requests every 30 seconds. The
 * session counts as opened once the records are complete, or ten seconds after the first details
 * if they still aren't. A lost connection takes the opened state back and stops the timers, while
 * a close is final.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { Delay } from '../../core/time/Delay';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { SimpleMessageBuilder } from '../../format/SimpleMessageBuilder';
import type { IConnection } from '../../net/connection/Connection';
import type { CloseInfo } from '../../net/connection/ConnectionCall';
import { DataNetwork, type Answer } from '../../net/connection/DataNetwork';
import { LogCategories, Logger } from '../../net/connection/Logger';
import { NetworkCall, PokerNetworkCall, TournamentNetworkCall } from '../../net/connection/NetworkCall';
import { PokerSocketConnection } from '../../net/connection/PokerSocketConnection';
import { request } from '../../net/connection/request';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import type { PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import type { BuyIn, RegistrationOption } from '../../net/parsers/records/NetworkDataParser.registration';
import { ServerError as E } from '../../net/vocabulary/errors/ServerError';
import { DataKeyTournament as Key } from '../../net/vocabulary/keys/DataKeyTournament';
import { TargetBalanceType } from '../../net/vocabulary/players/TargetBalanceType';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { TournamentStatus } from '../../net/vocabulary/tournaments/TournamentStatus';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { PlayerBalance } from '../balance/PlayerBalance';
import { enterRequest } from '../enterRequest';
import { withEntry } from '../games/tableIds';
import { LobbyNetworkCall } from '../lobby/LobbyNetworkCall';
import { BUDDY_ANSWERS } from '../lobby/player/buddies';
import { refusalOf } from '../lobby/replies';
import { trackServerError } from '../lobby/serverErrors';
import { PASSWORD_REFUSALS } from '../PaidOrders';
import { refusalText } from '../refusalText';
import { Branch } from './Branch';
import { Page, takePlayers } from './Page';
import { entryAt, historyIdOf } from './playerEntries';
import { closingBy, CRITICAL_ERRORS } from './refusals';
import type { Schedule } from './schedule';
import { TournamentDataParser, type OpenedTable } from './TournamentDataParser';
import type { TournamentLobbyConnection } from './TournamentLobbyConnection';
import { TournamentRecords, type LobbyDetails } from './TournamentRecords';
import { TournamentRequests } from './TournamentRequests';

const UPDATE_MS = 30_000;
/**
 * The pause between a message about a registration and the requests for fresh data.
 */
const SETTLE_MS = 500;
/**
 * The longest wait for complete records, counted from the first details. After that, the lobby
 * opens with what it has.
 */
const OPEN_LIMIT_MS = 10_000;

/** A table of the tournament. Its id may end with "@" and the id of an entry. */
export interface TableItem {
  readonly id: string;
  readonly tableType?: string | undefined;
}

/** The session with a tournament's lobby. It keeps the records up to date, and raises "open", "close" and "error". */
export class TournamentNetwork extends DataNetwork implements TournamentLobbyConnection {
  readonly requests = new TournamentRequests(this);
  readonly balance = new PlayerBalance(this);
  readonly orderConnection = this;
  readonly orderRefusals = PASSWORD_REFUSALS;

  /**
   * The order of these fields matters: the records take the tree and the balance in their
   * constructor, so both must be initialized before them.
   */
  private readonly _tree = new Branch(this.dataRoot);
  private readonly _records = new TournamentRecords(this._tree, this.balance, this.serverTime);
  private readonly _updater = new UpdateTimer(UPDATE_MS, 0, this.updateInfo, this);
  private readonly _settling = new UpdateTimer(SETTLE_MS, 1, this.refreshRegistered, this);
  /**
   * Without a range there is no request, so players load only after a view has asked for rows. A
   * range from 20 to 40 becomes offset 20 and count 20. The filter is read at each request, not
   * when the page is created.
   */
  private readonly _players: Page = new Page({
    request: range =>
      range && this.connected
        ? this.requests.getPlayers(range.from, range.to - range.from, this._filter)
        : undefined,
    take: answer => takePlayers(answer, this._players.rows),
    fail: reason => this.pageFailed('players', reason),
  });
  private readonly _tables = new Page({
    // A single row is enough to get the total number.
    request: range =>
      this.connected ? this.requests.getTables(range?.from, range ? range.to - range.from : 1) : undefined,
    take: answer => this.takeTables(answer),
    fail: reason => this.pageFailed('tables', reason),
  });
  /**
   * Set only between the first details and the opening or loss of the connection.
   */
  private _fallback: Delay | undefined;
  private _filter = '';
  /**
   * Goes back to false when the connection is lost, unlike `_closed`, which is never reset.
   */
  private _opened = false;
  private _closed = false;
  private _closeReason = '';

  constructor(
    serverUrl: string,
    public sessionId: string,
    readonly tournamentId: string,
    readonly isRemoteTournament = false,
    defaultOffset = 0,
  ) {
    super(serverUrl, `tournament_${tournamentId}|${sessionId}`, defaultOffset);
    this.logger = new Logger(`${LogCategories.NETWORK}.#${this.id}`);
    // Goes through the setter, so that the tree also gets its flag for an empty search field.
    this.participantsFilter = '';
    // The tree holds the page's own list object. `takePlayers` changes that list in place, so this
    // one write is enough.
    this._tree.set(Key.PLAYERS_LIST, this._players.rows);
    // The handlers capture `_records`, so they can only be built after the field initializers have
    // run.
    for (const [name, answer] of Object.entries(this.answers)) this._responses.set(name, answer);
    // A new balance can change the ways to pay, and it may be the last thing the records were
    // waiting for.
    this.balance.addEvent(SimpleCall.CHANGE, () => {
      this._records.generateRegistration(true);
      this.checkOpened();
    });
  }

  override toString(): string {
    return `[TournamentNetwork#${this.tournamentId}]`;
  }

  override destructor(): void {
    if (this._destroyed) return;
    super.destructor();
    const timers = [this._fallback, this._updater, this._settling];
    // Destroying a page also destroys its rows, and by that the page recognizes and ignores
    // answers that arrive later.
    for (const part of [...timers, this.balance, this._players, this._tables, this._records, this.requests])
      part?.destructor();
  }

  override get opened(): boolean {
    return this._opened;
  }

  /** False after the client has closed the connection, even if the socket is still open. */
  override get connected(): boolean {
    return super.connected && !this._closed;
  }

  get closed(): boolean {
    return this._closed;
  }

  get closeReason(): string {
    return this._closeReason;
  }

  get details(): LobbyDetails {
    return this._records.details;
  }

  get schedule(): Schedule {
    return this._records.schedule;
  }

  get buyIn(): BuyIn {
    return this._records.buyIn;
  }

  get playerInfo(): PlayerInfo | undefined {
    return this._records.playerInfo;
  }

  get registrationList(): ArrayCollection<RegistrationOption> {
    return this._records.registrationList;
  }

  get tables(): ArrayCollection {
    return this._tables.rows;
  }

  /** The ids of the player's tables. If there is an entry, "@" and its id follow. */
  get playerTables(): readonly string[] {
    return this._tree.get(Key.PLAYER_TABLES) ?? [];
  }

  get entriesNumber(): number {
    return this._tree.get(Key.PLAYER_ENTRIES_NUMBER) ?? 0;
  }

  get hasActiveEntries(): boolean {
    return !!this._tree.get(Key.PLAYER_HAS_ACTIVE_ENTRIES);
  }

  get historyId(): string | undefined {
    return historyIdOf(this.playerInfo?.entry ?? []);
  }

  /**
   * Undefined until the first details or tables have been read. `responseDetails` relies on the
   * difference between undefined and false.
   */
  get boostModeRightNow(): boolean | undefined {
    return this._tree.get(Key.BOOST_MODE_RIGHT_NOW);
  }

  /** The text for which the next page of players is searched. */
  set participantsFilter(value: string) {
    // Setting the filter doesn't load anything. The next update of the players uses it.
    this._filter = value;
    this._tree.set(Key.SEARCH_FIELD_EMPTY, !value);
  }

  /** Handles all messages immediately: no animation delays them. */
  override parseSocketData(element: INode, _paced: INode[], immediate: INode[]): void {
    immediate.push(TournamentDataParser.parseData(element));
  }

  updateInfo(): void {
    const { requests } = this;
    // Nobody waits for these requests here: the answers arrive as messages or through the pages. A
    // page that is still loading doesn't send a second request but loads again after its answer.
    void requests.getTournamentDetails();
    requests.getPlayerInfo();
    requests.getSatelliteInfo();
    requests.getServerTime();
    requests.getPayoutStructure();
    this.balance.update(true);
    this._players.update();
    this._tables.update();
  }

  registerTournamentPlayer(
    id?: string,
    type?: string,
    tournamentType = '',
    password?: string,
    entries = 0,
  ): void {
    this.requests.registerTournamentPlayer(id, type, tournamentType, password, entries);
  }

  unRegisterTournamentPlayer(id: string, tournamentType: string): void {
    this.requests.unRegisterTournamentPlayer(id, tournamentType);
  }

  /** Requests a table and returns its id, including the entry. */
  openTable(item: TableItem | null | undefined, uiReferrer?: string): string {
    // Without an item nothing is requested, and the empty id tells the caller so.
    if (!item) return '';
    if (this.boostModeRightNow) void this.requests.getTables();
    const [id, entryId] = entryAt(item.id, this.playerTables);
    // An item with a missing or empty type is opened as a table of the tournament.
    this.requests.openTable(id, uiReferrer, item.tableType || TableTypes.TOURNAMENT_TABLE, entryId);
    return withEntry(id, entryId);
  }

  /** Closes the session for good. Only a soft close raises "close". */
  close(soft = true, reason = ''): void {
    // Several paths can close the same session, for example an error and then an interruption.
    // Only the first one counts, and its reason is kept.
    if (this._closed) return;
    // This covers a lobby that never opened and also one that has lost its connection, because
    // `disconnected` resets the flag.
    if (!this._opened) this._records.forget();
    this._records.emptyLists();
    this._closeReason = reason;
    // Set before `exit`, so that everything it triggers already sees the session as closed and
    // `connected` as false.
    this._closed = this.requiredDisconnect = true;
    this.reconnect = false;
    this.exit();
    if (soft) this.callEvent(NetworkCall.CLOSE);
  }

  /** Closes the session, because its connection can't be restored. The screen handles that like any other close. */
  override interrupt(message: unknown): void {
    super.interrupt(message);
    // The base class runs first and may lead to the end of the session, in which case there is
    // nothing left to close.
    if (!this._destroyed) this.close();
  }

  protected override getNewConnection(): IConnection {
    return new PokerSocketConnection();
  }

  protected override createDataRoot(): string {
    return StringUtils.generateStringId({ prefix: 'tourney', indexDigits: 4, dateMark: true });
  }

  protected override enterRequest(): void {
    // The session id is read at this moment, so a changed `sessionId` takes effect the next time
    // the lobby is entered.
    this.send(enterRequest('EnterTournamentLobby', { id: this.tournamentId, sessionId: this.sessionId }));
  }

  protected override closeEventHandler(type?: string, target?: unknown, info?: CloseInfo): void {
    super.closeEventHandler(type, target, info);
    this.disconnected();
  }

  /** Handles a server that stops answering: it doesn't close the connection, but the connection is lost. */
  protected override requestNotAnswered(): void {
    super.requestNotAnswered();
    // The base class decides whether the connection is given up. If it is still connected
    // afterwards, the opened state and the timers stay.
    if (!this.connected) this.disconnected();
  }

  private get answers(): Record<string, Answer> {
    const records = this._records;
    // Wraps the answers that can complete the records: each one is stored first, then the session
    // checks whether it can open. `call` is needed because the methods are passed without their
    // object.
    const opening =
      (take: Answer): Answer =>
      data => {
        take.call(records, data);
        this.checkOpened();
      };
    // Registering and unregistering share one timer that fires once, so a message that comes
    // before it fires leads to one refresh, not two.
    const settle = () => this._settling.reset();
    const { BuddyAdded, BuddyRemoved } = BUDDY_ANSWERS as Record<'BuddyAdded' | 'BuddyRemoved', Answer>;
    return {
      TournamentDetails: this.responseDetails,
      Schedule: opening(records.takeSchedule),
      PlayerInfo: opening(records.takePlayerInfo),
      SatelliteInfo: opening(records.takeSatellites),
      // Exchange rates only rebuild the payment methods. They don't take part in opening the
      // lobby.
      MoneyExchangeInfo: () => records.generateRegistration(),
      TableDetails: element => records.takeTablePlayers(element),
      PayoutStructure: element => records.takePayoutStructure(element),
      PlayerNotesChanged: notes => records.takeNotes(notes),
      BountyJackpot: element =>
        this._tree.set(Key.CURRENT_BOUNTY_JACKPOT, NetworkDataParser.parseJackpot(element)),
      TournamentPlayerRegistered: settle,
      TournamentPlayerUnregistered: settle,
      OpenTable: this.responseOpenTable,
      OpenTournamentTable: this.responseOpenTable,
      CloseTournamentLobby: this.responseClose,
      ConnectionReplaced: this.responseConnectionReplaced,
      Error: this.responseError,
      BuddyAdded,
      BuddyRemoved,
    };
  }

  private responseDetails(element: INode): void {
    const { requests } = this;
    // Later details don't extend the limit, because `??=` keeps a running delay. After a lost
    // connection the field is empty again, so the next entry gets its own limit.
    if (!this._opened) this._fallback ??= Delay.wait(OPEN_LIMIT_MS, this.instantlyOpen, this);
    this._active = true;
    // Must come before the reads below, because `details` returns what the records hold.
    this._records.takeDetails(element);
    const { bountyJpId, mode, finished } = this.details;
    if (bountyJpId) this.send(request('GetBountyJackpot', { id: bountyJpId }));
    this.balance.initDetails(requests.getPlayerInfo, mode, TargetBalanceType.TOURNAMENT);
    // Details only supply the first value. After that, the answers with tables keep it current
    // while the tournament is in progress.
    if (this.boostModeRightNow === undefined) this.takeBoostMode(element);
    if (finished) this.tables.removeAll();
    // Only the first details after entering go further. Without this check, `updateInfo` would
    // request details whose answer would call `updateInfo` again, in an endless loop.
    if (!this._entering) return;
    this._entering = false;
    this._updater.reset();
    // The schedule is requested once per entry and isn't part of the regular polling.
    requests.getSchedule();
    this.updateInfo();
  }

  private takeTables(answer: INode): void {
    if (this.details.isTournamentInProgress) this.takeBoostMode(answer);
    // The parser gets the page's own list to work with. `replace` also removes fields that the
    // previous answer had and this one lacks.
    this._tree.replace(Key.TABLES_LIST, NetworkDataParser.parseTournamentTables(answer, this.tables));
  }

  private takeBoostMode(element: INode): void {
    this._tree.set(Key.BOOST_MODE_RIGHT_NOW, XPath.boolean(element, '@boostPoker'));
  }

  /** Passes a refusal on to the listeners: errors don't name their request, so a screen may wait for this one. */
  private pageFailed(what: string, reason: unknown): void {
    // The refusal is parsed into an error record first, because that is the form `responseError`
    // reads. Other failures are only logged, and not even that once the client has closed the
    // session.
    if (refusalOf(reason)) this.asynchDataEventHandler(TournamentDataParser.parseData(reason as INode));
    else if (!this._closed) this._log?.error(`Error while update ${what}: ${String(reason)}`, this);
  }

  /** Opens a table. Moves between tables are ignored here, because the table's session handles them. */
  private responseOpenTable({ id, prevId, entryId, uiReferrer }: OpenedTable): void {
    if (prevId || !id) return;
    this.callEvent(LobbyNetworkCall.OPEN_TABLE, {
      tableId: withEntry(id, entryId),
      tournamentId: this.tournamentId,
      uiReferrer: uiReferrer || UiReferrer.UNKNOWN,
    });
  }

  private responseClose({ restorable }: { restorable: boolean }): void {
    // A shutdown that can't be restored is an ordinary soft close. A restorable one leaves the
    // session unclosed and only sets the flag before it tells the listeners.
    if (!restorable) return this.close();
    this.restorableDisconnect = true;
    this.callEvent(TournamentNetworkCall.RESTORABLE_SHUTDOWN);
  }

  private responseConnectionReplaced(): void {
    // A hard close raises no "close", so listeners only get the error below. By then `closed` is
    // true and the reason is set.
    this.close(false, `{locale|STR_NETWORK_CONNECTION_REPLACED|${SimpleMessageBuilder.getClientName()}}`);
    this.callEvent(NetworkCall.ERROR, { code: E.ERROR_012 });
  }

  private responseError(error: ErrorRecord): void {
    const { code, description } = error;
    const message = refusalText(error);
    trackServerError(code, message);
    // Raised for every error and before any closing, so that a screen waiting for its request
    // hears of the refusal first.
    this.callEvent(NetworkCall.REQUEST_ERROR, { code, description, message });
    if (code === E.ERROR_022 || code === E.ERROR_023)
      this._tree.merge(Key.DETAILS, { passwordProtected: true });
    if (code === E.ERROR_029) {
      // The status is set before `close`, which empties the lists and may drop the records.
      this._records.setStatus(TournamentStatus.CLOSED);
      this.close(false, message);
    }
    const closing = closingBy(code, message);
    // The result holds the arguments of `close`. If the session was already closed above, this
    // call does nothing.
    if (closing) this.close(...closing);
    if (CRITICAL_ERRORS.includes(code)) this.callEvent(NetworkCall.ERROR, { code, description });
  }

  /**
   * Waits for fresh data after a registration, then raises the event. Otherwise, screens would offer the same
   * registration again.
   */
  private async refreshRegistered(): Promise<void> {
    const { balance, requests } = this;
    balance.update(true);
    // `allSettled` also continues after a failed request, so the event isn't lost when one of the
    // two is refused. The balance is requested too, but not awaited.
    await Promise.allSettled([requests.getPlayerInfoAsync(), requests.getTournamentDetails()]);
    // The session may have been destroyed during the wait.
    if (!this._destroyed) this.callEvent(PokerNetworkCall.REFRESH_REGISTERED);
  }

  private checkOpened(): void {
    // Runs after several kinds of answers and balance changes, so the flag keeps "open" from being
    // raised again for each of them.
    if (!this._opened && this._records.complete) this.instantlyOpen();
  }

  private instantlyOpen(): void {
    // Reached with complete records or when the delay runs out, so listeners can't rely on
    // complete records. The flag is set before the event, so they already see `opened` as true.
    this._opened = true;
    this.cancelFallback();
    this.callEvent(NetworkCall.OPEN);
  }

  private cancelFallback(): void {
    this._fallback?.destructor();
    // Clearing the field lets the next details start a new delay.
    this._fallback = undefined;
  }

  private disconnected(): void {
    // The session isn't closed by this. If the lobby is entered again, its first details restart
    // the polling, and "open" can be raised once more. A refresh that was still settling is
    // dropped.
    this._opened = false;
    this.cancelFallback();
    this._updater.stop();
    this._settling.stop();
  }
}

Interfaces.mark(TournamentNetwork, 'INetBalance');
