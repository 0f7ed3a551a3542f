/*
 * Gives screens one object for reading the lobby's models and starting the player's actions. The
 * getters hand out collections and values owned by the parts of the connection, such as the
 * player, the levels and the bonuses, so nothing is stored twice here. The methods mostly pass
 * their arguments to one of those parts or to `requests`, which writes the message. Some also
 * change shared state around the request, such as the waiting mark of a tournament or
 * `wish.uiReferrer`, and do so before sending. Methods that return a promise report the outcome to
 * the caller, while the others return as soon as they have passed the call on.
 */
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { CurrencyModeTypes } from '../../format/money/CurrencyModeTypes';
import type { RequestParams } from '../../net/connection/frameTexts';
import { request } from '../../net/connection/request';
import { NetworkDataParser } from '../../net/parsers/records/NetworkDataParser';
import type { BonusItem } from '../../net/parsers/records/NetworkDataParser.bonuses';
import type { TournamentRow } from '../../net/parsers/records/NetworkDataParser.tournaments';
import type { WalletSummary } from '../../net/parsers/records/NetworkDataParser.wallets';
import type { RankedRecord } from '../../net/parsers/table/GameStateDataParser.tournament';
import { MINOR_RESPONSES_TO_OPEN } from './FirstAnswers';
import type { TournamentOffer } from './games/LobbyDetails';
import * as lookups from './games/lookups';
import type { MyPokerGames, MyTableRow } from './games/MyPokerGames';
import { moneyCame } from './Lobby';
import { LobbyConnection } from './LobbyConnection';
import { LobbyNetworkCall } from './LobbyNetworkCall';
import { removeBuddies } from './player/buddies';
import { parsePrize } from './player/levelPrizes';
import type { LevelData, LevelRow } from './player/levelProgress';
import type { TicketRow } from './player/LobbyPlayer';
import type { ContestInfo } from './promotions/ContestInfo';
import type { ContestRow } from './promotions/contestRow';
import { isJackpotValid, showRealWallet } from './promotions/jackpots';
import type { RandomPrize } from './promotions/LobbyBonuses';
import type { PlayLimits } from './promotions/LobbyQuickSeats';
import { ask } from './replies';

/**
 * Used instead of the longer default of `validateSend`. A second tap after 400 ms is dropped, one
 * after 1000 ms is sent.
 */
const DOUBLE_TAP_MS = 1000;

/** The lobby for screens: its models and the player's actions. Simple requests are in `requests`. */
export class LobbyNetwork extends LobbyConnection {
  static readonly MINOR_RESPONSES_TO_OPEN = MINOR_RESPONSES_TO_OPEN;

  /**
   * Plain functions placed on the instance, so that code holding the lobby can call them without
   * importing their modules.
   */
  readonly parsePrize = parsePrize;
  readonly showRealWallet = showRealWallet;
  readonly isJackpotValid = isJackpotValid;

  // ---------------------------------------------------------------- the player

  get userWallets(): WalletSummary[] | undefined {
    // Can be undefined, so callers must handle a player without wallet data.
    return this._player.wallets;
  }

  get userTickets(): ArrayCollection<TicketRow> {
    return this._player.tickets;
  }

  get userVipData(): ArrayCollection<LevelRow> {
    return this._levels.rows;
  }

  get userVipLevelData(): LevelData | undefined {
    return this._levels.data;
  }

  get limits(): PlayLimits | undefined {
    return this._quickSeats.limits;
  }

  /**
   * Overwrites the value that `limits` returns. Nothing of the earlier limits is merged in.
   */
  parseLimits(limits: INode): void {
    this._quickSeats.limits = NetworkDataParser.parseLimits(limits);
  }

  /**
   * Sends the general wallet request with the play money mode, not `requests.resetPlayMoney`.
   * `moneyCame` runs right after sending, without waiting for an answer.
   */
  resetPlayMoney(): void {
    this.requests.resetWallet(CurrencyModeTypes.PLAYMONEY);
    moneyCame(this);
  }

  /**
   * Within the body, the bare name means the imported function and not this method, so there is no
   * recursion.
   */
  removeBuddies(buddies: readonly { readonly nickname: string; readonly uuid: string }[]): Promise<void> {
    return removeBuddies(this, buddies);
  }

  // ---------------------------------------------------------------- the player's games

  get myGames(): MyPokerGames {
    return this._games.model;
  }

  get userTables(): ArrayCollection<MyTableRow> {
    return this.myGames.userTables;
  }

  get userTournaments(): ArrayCollection<TournamentRow> {
    return this.myGames.userTournaments;
  }

  getEntriesById(id: string): number {
    return this.myGames.getEntriesById(id);
  }

  /** Refreshes the player's games. The promise never rejects, and resolves immediately if there is no connection. */
  refreshMyGames(tables = true, tournaments = true): Promise<void> {
    return this._games.refresh(tables, tournaments);
  }

  /**
   * The mark is set before the request goes out, so that an answer can't arrive for a tournament
   * that isn't marked yet. With the default of 0, the request has no `entries` attribute.
   */
  registerTournamentPlayer(
    id: string,
    type?: string,
    tournamentType?: string,
    password?: string,
    entries = 0,
  ): void {
    this._games.markWaiting(id);
    this.requests.registerTournamentPlayer(id, type, tournamentType, password, entries);
  }

  /**
   * Marks first and sends second, for the same reason as registering.
   */
  unRegisterTournamentPlayer(id: string, tournamentType: string): void {
    this._games.markWaiting(id);
    this.requests.unRegisterTournamentPlayer(id, tournamentType);
  }

  unregisterInAllTournaments(): void {
    this._games.unregisterInAllTournaments();
  }

  /** Queues a result that the player hasn't seen at the table. */
  tellResult(ranked: RankedRecord): void {
    this._openings.tellResult(ranked);
  }

  /** Raises "lobbyRequest" again for a dialog that still waits. */
  processLobbyRequests(dialogId: string): void {
    this._openings.processLobbyRequests(dialogId);
  }

  /** Called when the player has closed the dialog. */
  successLobbyRequests(dialog: unknown): void {
    this._openings.successLobbyRequests(dialog);
  }

  // ---------------------------------------------------------------- lists and tables

  /**
   * Requests the main list. The answer is announced like any other element, and "refreshTables" says when to request
   * it again.
   */
  requestMainTablesList(filter: INode): void {
    this._lists.request(filter);
  }

  /**
   * Only raises the event and sends nothing itself. Whoever owns the shown list has to react, for
   * instance with `requestMainTablesList`.
   */
  refreshTables(): void {
    this.callEvent(LobbyNetworkCall.REFRESH_TABLES);
  }

  /**
   * The request has no attribute for the referrer, so it is kept in `wish`, and it must be there
   * before the answer is handled. There is one slot: each such call overwrites it, and leaving the
   * argument out clears the earlier referrer.
   */
  observeTableGroup(groupId: string, uiReferrer?: string, password?: string): Promise<INode> {
    this.wish.uiReferrer = uiReferrer;
    return this.requests.observeTableGroup(groupId, password);
  }

  observeGame(groupId: string, uiReferrer?: string): void {
    this.wish.uiReferrer = uiReferrer;
    this.requests.observeGame(groupId);
  }

  /**
   * Unlike the observing methods, this one also writes the referrer into the request.
   */
  openTablesGroup(groupId: string, uiReferrer?: string, password?: string): void {
    this.wish.uiReferrer = uiReferrer;
    this.requests.openTablesGroup(groupId, uiReferrer, password);
  }

  /**
   * Goes through the openings instead of calling `requests` directly, because `autoJoin` is no
   * part of the request. It is on unless the caller passes false.
   */
  joinTablesGroupWaitingListAsync(
    entries: number,
    groupId: string,
    uiReferrer?: string,
    password?: string,
    autoJoin = true,
  ): Promise<void> {
    return this._openings.joinWaitingList(entries, groupId, uiReferrer, password, autoJoin);
  }

  getQuickSeatBlocks(face: string, category: string): void {
    this.requests.getQuickSeatBlocks(face, category);
  }

  subscribeQuickSeatGamesList(blockId: string): void {
    this._quickSeats.subscribe(blockId);
  }

  /**
   * Takes no block id, so the model itself has to know which subscription to end.
   */
  unsubscribeQuickSeatGamesList(): void {
    this._quickSeats.unsubscribe();
  }

  /**
   * The values become the attributes of the request as they are, without omitting empty ones here.
   */
  submitQuickSeatWizardData(values: RequestParams): void {
    this.send(request('SubmitQuickSeatWizardValues', values));
  }

  // ---------------------------------------------------------------- tournaments

  getCachedTournamentDetails(
    id: string,
    type?: string,
    useCache = true,
  ): Promise<TournamentOffer | undefined> {
    return this._details.getCachedTournamentDetails(id, type, useCache);
  }

  /**
   * Hands the connection and the model of the player's games to the lookup. The promise resolves
   * without a value.
   */
  getSameTournamentsBySettings(settingsId: string, windfall = false): Promise<void> {
    return lookups.getSameTournamentsBySettings(this, this.myGames, settingsId, windfall);
  }

  getTournamentsByTickets(tickets: readonly lookups.TicketTarget[]): Promise<INode[]> {
    return lookups.getTournamentsByTickets(this, tickets);
  }

  /** Opens the lobby of a tournament. Rejects if the client can't show the tournament's wallet. */
  openTournamentLobby(
    target: lookups.TournamentTarget,
    uiReferrer?: string,
    regTypeForOpen?: string,
  ): Promise<void> {
    return lookups.openTournamentLobby(this, target, uiReferrer, regTypeForOpen);
  }

  setWindfallWinnersRefreshing(value: boolean): void {
    this._news.setWindfallWinnersRefreshing(value);
  }

  // ---------------------------------------------------------------- bonuses, contests and news

  get userBonuses(): ArrayCollection<BonusItem> {
    // Returns just the locked bonuses. Game bonuses and random prizes have getters of their own.
    return this._bonuses.locked;
  }

  get userGameBonuses(): ArrayCollection<BonusItem> {
    return this._bonuses.game;
  }

  get userRandomPrizes(): ArrayCollection<RandomPrize> {
    return this._bonuses.randomPrizes;
  }

  /** Requests the options of a random bonus. The application shows them. */
  getWaitingRandomBonusOptions(id: string): Promise<INode> {
    const options = request('GetWaitingRandomBonusOptions', { id });
    return ask(this, options, 'RandomBonusOptions', { dispatch: true });
  }

  unsealWaitingRandomBonus(id: string, selected: number | string): Promise<INode> {
    return this.requests.unsealWaitingRandomBonus(id, selected);
  }

  get contestsProvider(): ArrayCollection<ContestRow> | undefined {
    return this._contests.provider;
  }

  get contestInfo(): ContestInfo | undefined {
    return this._contests.info;
  }

  refreshContests(force = false): Promise<void> {
    return this._contests.refresh(force);
  }

  setContestsRefreshing(value: boolean): void {
    this._contests.setRefreshing(value);
  }

  getContestDetails(id: string, isLottery = false): Promise<void> {
    return this._contests.getDetails(id, isLottery);
  }

  /** Joins a contest. Ignores a double tap. */
  registerInContest(id: string): void {
    // Serves both as the name of the request and as the start of the key for the double tap check.
    // The key includes the id, so tapping contest 7 doesn't block contest 8.
    const name = 'RegisterInContest';
    if (this.requests.validateSend(`${name} ${id}`, false, DOUBLE_TAP_MS)) this.send(request(name, { id }));
  }

  openContestBySettings(id: string, uiReferrer?: string): Promise<INode> {
    return ask(this, request('OpenContestBySettings', { id, uiReferrer }), 'OpenContestList');
  }

  /**
   * Returns the live set, so a caller that keeps it also sees types added later. The type only
   * stops callers from changing it directly.
   */
  get newsTypes(): ReadonlySet<string> {
    return this._news.types;
  }

  /**
   * Adding a name twice has no effect, since the types are a set.
   */
  addNewsType(name: string): void {
    this._news.types.add(name);
  }

  /** Sorts by expiration date. Items that never expire come last. */
  expirationSortFn(a: { expirationDate?: number }, b: { expirationDate?: number }): number {
    // A missing date and 0 both count as "never". If only `a` lacks a date, the result is 1 - 0 =
    // 1 and `a` goes after `b`; if both lack one, it is 0 and they count as equal.
    if (!a.expirationDate || !b.expirationDate) return Number(!a.expirationDate) - Number(!b.expirationDate);
    return a.expirationDate <= b.expirationDate ? -1 : 1;
  }
}
