/*
 * Keeps the model of the player's cash tables and tournaments in step with the server, and asks
 * for their tables to be opened after each connection. A refresh requests one or both lists,
 * applies the replies and restarts the timer that leads to the next refresh. Both kinds of table
 * share one list, so each handler keeps the rows of the other kind and replaces its own. Two flags
 * let the first answer of each kind open tables; losing the connection raises them again.
 */
import { SimpleCall } from '../../../core/events/SimpleCall';
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { UpdateTimer } from '../../../core/time/UpdateTimer';
import { StringUtils } from '../../../core/utils/StringUtils';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { NetworkDataParser } from '../../../net/parsers/records/NetworkDataParser';
import type { TournamentRow } from '../../../net/parsers/records/NetworkDataParser.tournaments';
import { DataKeyLobby } from '../../../net/vocabulary/keys/DataKeyLobby';
import { LobbyMode } from '../../../net/vocabulary/lobby/LobbyMode';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { UiReferrer } from '../../../net/vocabulary/views/UiReferrer';
import { NetworkServices } from '../../../services/NetworkServices';
import { SupportedGames } from '../../games/SupportedGames';
import { withEntry } from '../../games/tableIds';
import { hasEnded, ofTournament } from '../../hub/tableChoice';
import { discard, refill, reportRefusal, type Answers, type Lobby, type Subject } from '../Lobby';
import { LobbyNetworkCall, type OpenTableRequest } from '../LobbyNetworkCall';
import { ask, refusalOf } from '../replies';
import { isTournamentTable, MyPokerGames, tournamentTableRow, type MyTableRow } from './MyPokerGames';

/**
 * Counted from the end of one refresh to the start of the next, since the timer stands still while
 * replies are awaited.
 */
const REFRESH_MS = 20_000;
const SIT_AND_GO: readonly string[] = [TableTypes.SITANDGO_TOURNAMENT, TableTypes.REMOTE_SITANDGO_TOURNAMENT];
/**
 * Tournaments in these states stay in the player's list, but yield no table rows and are left out
 * of the active and registered counts.
 */
const CANCELLING: readonly string[] = [TournamentStatus.CANCELLING, TournamentStatus.CANCELED_NOT_PAID];

/**
 * One unsupported row is enough. An answer without rows gives false, which clears an earlier
 * warning flag.
 */
const hasUnsupported = (answer: INode) =>
  XPath.getChildren(answer).some(row => !SupportedGames.instance.isGameSupported(XPath.string(row, '@game')));

/** Refreshes the player's games, and opens their tables when a connection has sent its first answers. */
export class LobbyGames implements Subject {
  readonly answers: Answers = {
    MyTables: (answer: INode) => this.responseMyTables(answer),
    MyTournaments: (answer: INode) => this.responseMyTournaments(answer),
  };

  readonly model = new MyPokerGames();

  private _openCashTables = true;
  private _openTournamentTables = true;
  private readonly _updater = new UpdateTimer(REFRESH_MS, 0, this.refresh, this);

  constructor(private readonly _lobby: Lobby) {
    _lobby.assignData(DataKeyLobby.MY_GAMES, this.model);
  }

  /** Resolves when the answers have been applied or have failed. Without a connection, it resolves immediately. */
  async refresh(tables = true, tournaments = true): Promise<void> {
    const lobby = this._lobby;
    if (!lobby.connected || lobby.destroyed) return;
    // Stopped before the requests go out, so that the timer can't start another refresh while this
    // one waits.
    this._updater.stop();
    const tablesReply = tables ? ask(lobby, 'GetMyTables', 'MyTables') : undefined;
    // The lobby's handler already receives a refusal of the tournaments.
    tablesReply?.catch((reason: unknown) => reportRefusal(lobby, reason));
    // If either request fails, the result is an empty array and this call applies neither reply.
    // The separate `catch` on the tables' reply only reports; the same promise still rejects here.
    const [myTables, myTournaments] = await Promise.all([
      tablesReply,
      tournaments ? ask(lobby, 'GetMyTournaments', 'MyTournaments', { dispatch: true }) : undefined,
    ]).catch((reason: unknown) => {
      // Refusals are reported elsewhere, so the log takes just the other failures, such as a lost
      // reply.
      if (!refusalOf(reason))
        lobby.logger?.info(`Something wrong with myTables or myTournaments: ${String(reason)}`, lobby);
      return [];
    });
    // The lobby may have been destroyed or disconnected during the wait, so both states are
    // checked again. Without a connection the timer stays stopped.
    if (lobby.destroyed) return;
    if (lobby.connected) this._updater.reset();
    try {
      if (myTournaments) this.responseMyTournaments(myTournaments);
      if (myTables) this.responseMyTables(myTables);
    } catch (error) {
      lobby.fatal(`Process data error:\n${StringUtils.extractError(error)}`);
    }
    // These counts come from the model as it stands, so they are assigned even if no reply was
    // applied.
    lobby.assignData(DataKeyLobby.MY_TABLES, this.model.userTables.length);
    lobby.assignData(DataKeyLobby.MY_TOURNAMENTS, this.model.userTournaments.length);
  }

  /** Marks a tournament as busy until the next list of the player's tournaments arrives. */
  markWaiting(tournamentId: string): void {
    // The mark goes when `responseMyTournaments` empties this array.
    this.model.waitingMyTournamentsOnRegUnregIds.push(tournamentId);
    this.model.callEvent(SimpleCall.CHANGE);
  }

  /** Unregisters from games that could start without the player. Scheduled tournaments stay. */
  unregisterInAllTournaments(): void {
    const { requests } = this._lobby;
    // Several tournaments can belong to one windfall. Two registering rows with the same
    // `windfallId` lead to one request, because the set holds each id once.
    const windfalls = new Set<string>();
    for (const { id, type, status, windfallId } of this.model.userTournaments.source ?? []) {
      if (status !== TournamentStatus.REGISTERING) continue;
      if (SIT_AND_GO.includes(type)) requests.unRegisterTournamentPlayer(id, type);
      else if (type === TableTypes.WINDFALL_TOURNAMENT) windfalls.add(windfallId ?? id);
    }
    for (const id of windfalls) requests.unRegisterTournamentPlayer(id, TableTypes.WINDFALL_TOURNAMENT);
  }

  /**
   * The next connection opens the player's tables again. The timer isn't restarted here; a refresh
   * that finishes while connected does that.
   */
  disconnected(): void {
    this._openCashTables = this._openTournamentTables = true;
    this._updater.stop();
  }

  destructor(): void {
    this._updater.destructor();
    discard(this.model.userTables, this.model.userTournaments);
    this.model.destructor();
  }

  private responseMyTables(answer: INode): void {
    const { model, _lobby: lobby } = this;
    model.hasUnsupportedTables = hasUnsupported(answer);
    model.userTables.lock();
    // This answer replaces the cash tables, so the rows that came from tournaments are carried
    // over.
    this.keepTables(isTournamentTable);
    NetworkDataParser.tables(answer, model.userTables, LobbyMode.MODE_SINGLE, lobby.serverTime.runtimeOffset);
    // The shared list still contains the tournament rows, so they must be left out of the count
    // and the openings.
    const cashTables = (model.userTables.source ?? []).filter(row => !isTournamentTable(row));
    model.tablesActive = cashTables.length;
    if (this._openCashTables) {
      // Later answers update the rows without opening anything, until `disconnected` raises the
      // flag again.
      this._openCashTables = false;
      for (const { id = '', entriesId } of cashTables) {
        this.open({ tableId: withEntry(id, entriesId?.[0]), uiReferrer: UiReferrer.MY_GAMES });
      }
    }
    lobby.checkOpened('MyTables');
  }

  private responseMyTournaments(answer: INode): void {
    const { model, _lobby: lobby } = this;
    // Parsed into a list of its own, because one tournament can become several table rows or none.
    const rows = new ArrayCollection<TournamentRow>();
    NetworkDataParser.tables(answer, rows, LobbyMode.MODE_MY_TOURNAMENTS, lobby.serverTime.runtimeOffset);
    const tournaments = rows.toArray();
    model.hasUnsupportedTournaments = hasUnsupported(answer);
    this.count(tournaments);

    // A tournament with entries at tables A and B gives two rows. An entry without a table gives
    // none.
    const tables = tournaments
      .filter(({ status }) => !CANCELLING.includes(status))
      .flatMap(row =>
        (row.entries ?? []).filter(entry => entry.tableId).map(entry => tournamentTableRow(row, entry)),
      );
    model.userTables.lock();
    this.keepTables(row => !isTournamentTable(row));
    for (const row of tables) model.userTables.addItem(row);
    // With the flag down the loop runs over an empty array, so the rows are updated and nothing is
    // opened.
    for (const { id, entriesId, tournamentId, windfallId } of this._openTournamentTables ? tables : []) {
      this.open({
        tableId: withEntry(id, entriesId[0]),
        tournamentId,
        windfallId,
        uiReferrer: UiReferrer.MY_TOURNAMENTS,
      });
    }
    this._openTournamentTables = false;
    model.userTables.unlock();
    refill(model.userTournaments, tournaments);
    // The marks are cleared before the change event, so its listeners see the new rows and counts
    // without old busy marks.
    model.waitingMyTournamentsOnRegUnregIds.length = 0;
    model.callEvent(SimpleCall.CHANGE);
    lobby.checkOpened('MyTournaments');
  }

  private count(tournaments: readonly TournamentRow[]): void {
    const { model } = this;
    // Emptied in place, so whoever holds this object sees the new numbers. The two maps below are
    // replaced instead.
    for (const id of Object.keys(model.myEntries)) delete model.myEntries[id];
    // Without a prototype, the `in` test below finds stored ids alone and no inherited names such
    // as `constructor`.
    model.myWFMap = Object.create(null);
    model.myWFStatusMap = Object.create(null);
    for (const { id, entriesNum, windfallId, statusActive } of tournaments) {
      model.myEntries[id] = entriesNum;
      if (!windfallId) continue;
      // Joins the ids of one windfall: tournaments 7 and 9 in the same windfall become `7|9`.
      model.myWFMap[windfallId] = windfallId in model.myWFMap ? `${model.myWFMap[windfallId]}|${id}` : id;
      model.myWFStatusMap[id] = statusActive;
    }
    const alive = tournaments.filter(({ status }) => !CANCELLING.includes(status));
    const windfalls = alive.filter(({ windfallId }) => windfallId);
    // A sit-and-go that belongs to a windfall is counted there and not here, so no tournament is
    // counted twice.
    const sitAndGos = alive.filter(({ windfallId, type }) => !windfallId && SIT_AND_GO.includes(type));
    const registering = ({ statusActive }: TournamentRow) => statusActive === TournamentStatus.REGISTERING;
    // Registered ones are part of the active ones: three windfalls with one still registering give
    // 3 and 1.
    model.windfallsActive = windfalls.length;
    model.windfallsRegistered = windfalls.filter(registering).length;
    model.sngActive = sitAndGos.length;
    model.sngRegistered = sitAndGos.filter(registering).length;
  }

  /** Call it while the list is locked. */
  private keepTables(keep: (row: MyTableRow) => boolean): void {
    const { userTables } = this.model;
    // The filter builds a new array, so the kept rows survive the removal that follows.
    const kept = (userTables.source ?? []).filter(keep);
    userTables.removeAll();
    for (const row of kept) userTables.addItem(row);
  }

  /**
   * Opens the table, which takes the player there. Does nothing if it is already open, or if the player has left it and
   * this list may be older.
   */
  private open(order: OpenTableRequest): void {
    const { leaving, tables } = NetworkServices.networks;
    // A table with an unheard leave counts as settled even after it has ended. Otherwise a list
    // that still names it would take the player back.
    const isSettled = ofTournament(tables, order.tournamentId).some(
      table => table.tableId === order.tableId && (table.leaveUnheard || !hasEnded(table)),
    );
    if (!isSettled && !leaving.has(order.tableId)) this._lobby.callEvent(LobbyNetworkCall.OPEN_TABLE, order);
  }
}
