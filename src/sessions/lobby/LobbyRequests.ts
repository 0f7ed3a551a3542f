/*
 * Turns calls into the lobby's request elements and passes them to the connection. Requests
 * without a direct result go through `send`; those with an expected answer go through `ask`, which
 * names the answering element and often an attribute that it must carry, so that the promise
 * settles with the right one. Optional attributes usually pass through `given`, which drops empty
 * values. The shared state is small: the ids of the latest list requests, the times of requests
 * that are limited in frequency, and a timer that merges requests for the player's data. The owner
 * calls `destructor` at the end because of that timer.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { Permissions } from '../../data/Permissions';
import type { RequestParams } from '../../net/connection/frameTexts';
import type { Network } from '../../net/connection/Network';
import { element, request, type RequestContent } from '../../net/connection/request';
import { RequestId } from '../../net/connection/RequestId';
import { factsOf } from '../../net/vocabulary/tables/GameTypes';
import { TableTypes } from '../../net/vocabulary/tables/TableTypes';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { ask, type Expected } from './replies';

/**
 * Lets callers pass on values that may be missing. `given` turns null, undefined and empty text
 * alike into an omitted attribute.
 */
type Text = string | null | undefined;

/**
 * Each field is optional, and one that is left out isn't part of the message. An empty text for
 * `runMultiTimes` or `straddle` is still sent, because only undefined counts as left out.
 */
export interface ProfileChange {
  hud?: boolean;
  runMultiTimes?: string;
  straddle?: string;
  playerLevel?: { readonly show: boolean; readonly style: number };
}

/**
 * Which of the stakes and the ante are used depends on the game type, see `createPrivateTable`.
 */
export type PrivateTable = Partial<
  Record<
    | 'gameType'
    | 'walletType'
    | 'limitType'
    | 'seats'
    | 'actionTimeout'
    | 'disconnectionProtection'
    | 'password'
    | 'ante'
    | 'lowStake'
    | 'highStake',
    RequestParams[string]
  >
>;

export type SessionLimits = Partial<
  Record<'lossPeriodMinutes' | 'lossAmount' | 'cooldownPeriodMinutes', number | string>
>;

/**
 * The wait before a merged request for the player's data is sent.
 */
const PLAYER_INFO_DELAY_MS = 400;
/**
 * The default minimum time between two requests with the same key in `validateSend`.
 */
const RESEND_MS = 5000;
/**
 * The default for `getNewsList`, sent as a single attribute with the types separated by "|".
 */
const NEWS_TYPES = 'LOBBY_HEADER_NEWS|LOBBY_FOOTER_NEWS|PLAYERS|DESKTOP_TABLE_INFO|DESKTOP_WINDFALL_FOOTER';
/** Types that open a tournament lobby instead of a table. */
const WITH_LOBBY: readonly Text[] = [
  TableTypes.SCHEDULED_TOURNAMENT,
  TableTypes.SITANDGO_TOURNAMENT,
  TableTypes.LIVE_TOURNAMENT,
];

/** Omits an attribute that is empty or 0. */
const given = <T>(value: T) => value || undefined;

/** Writes the requests of the lobby. Promises reject with the element of the refusal, or with a text. */
export class LobbyRequests {
  /** The ids of the latest requests for lists. */
  readonly mainTablesListId = new RequestId();
  /**
   * Hot tournaments and hot sit and go games have separate ids, so a new request for one list
   * leaves the latest id of the other valid.
   */
  readonly hotTournamentsListId = new RequestId();
  readonly hotSitAndGoListId = new RequestId();

  /**
   * Maps the key of a request to the time it was last allowed, on the clock of
   * `performance.now()`.
   */
  private readonly _lastSent = new Map<string, number>();
  /**
   * The 1 limits the timer to a single run for each reset. It is started by `getPlayerInfo`.
   */
  private readonly _playerInfoTimer = new UpdateTimer(PLAYER_INFO_DELAY_MS, 1, () =>
    this.send('GetPlayerInfo'),
  );

  /**
   * Asks for no more than the two sending methods, so any object that has them will do.
   */
  constructor(private readonly _network: Pick<Network, 'send' | 'sendAsync'>) {}

  /**
   * Ends the timer, which may still hold a delayed request for the player's data.
   */
  destructor(): void {
    this._playerInfoTimer.destructor();
  }

  /**
   * Uses a new `RequestId` for each call, so the latest ids of the three lists stay as they are.
   */
  generateRequestId(): string {
    return new RequestId().generate();
  }

  /** True if a request may be repeated now. If so, stores the time. */
  validateSend(name: string, force = false, threshold = RESEND_MS): boolean {
    // For a key that was never sent, the elapsed time is Infinity, so the first request passes
    // with any finite threshold. `performance.now()` doesn't jump when the system clock is
    // changed.
    const elapsed = performance.now() - (this._lastSent.get(name) ?? -Infinity);
    // With the default of 5000, a request sent at 10000 blocks a call at 12000 (2000 elapsed) but
    // not one at 15000, since the limit itself is enough.
    if (!force && elapsed < threshold) {
      QVLog.info(`${name} is not sent: deltaMs is lower than ${threshold}: ${elapsed}`, this);
      return false;
    }
    // Forced requests are stored too, so an ordinary call shortly after one is refused. Refused
    // calls never get here, so repeated attempts don't prolong the wait.
    this._lastSent.set(name, performance.now());
    return true;
  }

  // ---------------------------------------------------------------- lists, lobby data and the server

  /** Requests a list. With `hotCount`, requests that many hot tournaments with the filter's type and modes. */
  getTablesList(filter: INode, hotCount = 0): void {
    // The hot list takes just the type and the modes from the filter, with empty text if they are
    // missing. Otherwise the whole filter is sent as a copy with a new id, so the caller's object
    // isn't changed and can be used again.
    const attributes = XPath.getAttributes(filter);
    if (hotCount > 0)
      this.getHotTournamentsList(attributes.tournament ?? '', attributes.modes ?? '', hotCount);
    else
      this._network.send(
        XPath.toXMLString({ ...filter, $: { ...attributes, id: this.mainTablesListId.generate() } }),
      );
  }

  getHotTournamentsList(tournament: string, modes: string, count = 0): void {
    // Any type other than exactly "SITANDGO", including empty text, uses the id for tournaments.
    const id = (tournament === 'SITANDGO' ? this.hotSitAndGoListId : this.hotTournamentsListId).generate();
    this.send('GetHotTournaments', { id, tournament, modes, count: given(count) });
  }

  /**
   * These fields are arrow functions, so they keep their `this` when passed as callbacks. An
   * offset or count of 0 is left out.
   */
  readonly getTables = (offset = 0, count = 0) =>
    this.send('GetTables', { offset: given(offset), count: given(count) });
  /**
   * Here offset and count are written even if they are 0; just an empty table id is omitted.
   */
  readonly getParticipants = (offset: number, count: number, tableId = '') =>
    this.send('GetPlayers', { offset, count, tableId: given(tableId) });
  readonly getSchedule = () => this.send('GetSchedule');
  readonly getSatelliteInfo = () => this.send('GetSatelliteInfo');
  readonly getTournamentDetails = () => this.send('GetTournamentDetails');
  readonly getServerInfo = () => this.send('GetServerInfo');
  readonly getServerTime = () => this.send('GetServerTime');
  readonly getNewsList = (newsTypes = NEWS_TYPES) => this.send('GetNewsList', { newsTypes });
  readonly getSystemAvatars = () => this.send('GetSystemAvatars');
  readonly getLeaderBoardPlace = () => this.send('GetLeaderBoardPlace');
  readonly getDpSetting = () => this.send('GetDpSetting');
  readonly resetDpSetting = (gameMetaType = 'POKER') => this.send('ResetDpSetting', { gameMetaType });

  // ---------------------------------------------------------------- opening, observing and joining tables

  openTable(
    id: string,
    type?: Text,
    entryId?: Text,
    tournamentId?: Text,
    uiReferrer: string = UiReferrer.UNKNOWN,
    dispatch = true,
  ): Promise<INode> {
    const attributes = {
      id,
      type: given(type),
      entryId: given(entryId),
      tournamentId: given(tournamentId),
      uiReferrer,
    };
    // The type decides which element to wait for. A live tournament is answered with its lobby,
    // whereas any type outside the list, or none, is answered with a table.
    const answer = WITH_LOBBY.includes(type) ? 'OpenTournamentLobby' : 'OpenTable';
    // Comparing the id keeps apart the answers of several tables that are opened at the same time.
    return this.ask('OpenTable', attributes, answer, { where: { '@id': id }, dispatch });
  }

  openTableBySetting(id: string, uiReferrer?: Text): Promise<INode> {
    // `||` replaces null and empty text as well as undefined, which a default parameter wouldn't
    // do.
    const attributes = { id, uiReferrer: uiReferrer || UiReferrer.UNKNOWN };
    // The id is sent as `id` but comes back as `groupId`, so the answer has to be compared by that
    // attribute.
    return this.ask('OpenTableBySettings', attributes, 'OpenTable', {
      where: { '@groupId': id },
      dispatch: true,
    });
  }

  openTournamentLobbyBySettings(id: string, uiReferrer?: Text): Promise<INode> {
    const attributes = { id, uiReferrer: uiReferrer || UiReferrer.UNKNOWN };
    return this.ask('OpenTournamentLobbyBySettings', attributes, 'OpenTournamentLobby');
  }

  readonly joinGame = (id: string, amount: number, entries: number, uiReferrer: Text, password?: Text) =>
    this.send('JoinGame', { id, amount, entries, password: given(password), uiReferrer });
  readonly observeGame = (id: string, password?: Text) =>
    this.send('ObserveGame', { id, password: given(password) });
  readonly observeWindfall = (windfallId: string) => this.send('ObserveWindfall', { windfallId });

  /**
   * One of the two values is enough. The loose comparison covers null and undefined, but empty
   * text counts as a value and is sent.
   */
  seatOnSimilarTable(id?: Text, password?: Text): void {
    if (id != null || password != null) this.send('SeatOnSimilarTable', { id, password });
  }

  createPrivateTable(table: PrivateTable): Promise<INode> {
    const { gameType, walletType, limitType, seats, actionTimeout, disconnectionProtection, ante } = table;
    // In games with an ante, the ante also fills both stakes and the stakes of `table` are
    // ignored: an ante of 10 gives `ante`, `lowStake` and `highStake` of 10. In other games the
    // ante is left out.
    const stakes = factsOf(gameType).ante
      ? { ante, lowStake: ante, highStake: ante }
      : { lowStake: table.lowStake, highStake: table.highStake };
    // The attributes are picked by name, so extra properties of the passed object never reach the
    // request.
    const rules = { gameType, walletType, limitType, seats, actionTimeout, disconnectionProtection };
    // The password is always written, as empty text if there is none, unlike in the other
    // requests, which omit it.
    const attributes = { ...rules, password: table.password ?? '', ...stakes };
    return this.ask('CreatePrivateTable', attributes, 'OpenTable', { dispatch: true });
  }

  /**
   * Does nothing without an id, whereas `getTableDetailsAsync` rejects, since its caller waits for
   * a result.
   */
  getTableDetails(id: Text, type?: Text): void {
    if (id) this.send('GetTableDetails', { id, type: given(type) });
  }

  getTableDetailsAsync(id: Text, type?: Text): Promise<INode> {
    if (!id) return Promise.reject('No id for the table details');
    return this.ask('GetTableDetails', { id, type: given(type) }, 'TableDetails', { where: { '@id': id } });
  }

  // ---------------------------------------------------------------- table groups and waiting lists

  observeTableGroup(id: string, password?: Text): Promise<INode> {
    // The answer is an ordinary table opening, so the group's id is what ties it to this request.
    const expected = { where: { '@groupId': id }, dispatch: true };
    return this.ask('ObserveTableGroup', { id, password: given(password) }, 'OpenTable', expected);
  }

  readonly openTablesGroup = (id: string, uiReferrer: Text, password?: Text) =>
    this.send('OpenTablesGroup', { id, uiReferrer, password: given(password) });

  putPlayerAtTablesGroup(
    numbers: number,
    buyIn: number,
    id: string,
    uiReferrer: Text,
    password?: Text,
  ): Promise<INode> {
    const attributes = { numbers, buyIn, id, uiReferrer, password: given(password) };
    // The result carries the group's id as `groupId`, not as `id`.
    return this.ask('PutPlayerAtTablesGroup', attributes, 'PutPlayerAtTablesGroupResult', {
      where: { '@groupId': id },
    });
  }

  /**
   * Sends without waiting. Use the variant below to learn when the group's waiting list has been
   * updated.
   */
  readonly joinTablesGroupWaitingList = (numbers: number, id: string, uiReferrer: Text, password?: Text) =>
    this.send('JoinTablesGroupWaitingList', { numbers, id, uiReferrer, password: given(password) });

  joinTablesGroupWaitingListAsync(
    numbers: number,
    id: string,
    uiReferrer: Text,
    password?: Text,
  ): Promise<INode> {
    const attributes = { numbers, id, uiReferrer, password: given(password) };
    // Resolves with the first update of the waiting list that has this group's id.
    return this.ask('JoinTablesGroupWaitingList', attributes, 'TableGroupWaitingListUpdate', {
      where: { '@id': id },
    });
  }

  /**
   * A missing id is logged as an error and nothing is sent.
   */
  leaveTableGroupWaitingList(id: Text): void {
    if (id) this.send('LeaveTableGroupWaitingList', { id });
    else QVLog.error(`Wrong groupId(${id}) passed`, this);
  }

  readonly getTableGroupWaitingListState = (id: string) => this.send('GetTableGroupWaitingListState', { id });
  readonly joinWaitingList = (id: string, uiReferrer: Text, password?: Text) =>
    this.askWaitingList('JoinWaitingList', id, { uiReferrer, password: given(password) });
  readonly leaveWaitingList = (id: string) => this.askWaitingList('LeaveWaitingList', id);

  // ---------------------------------------------------------------- tournaments and windfalls

  registerTournamentPlayer(
    tournamentId: string,
    type?: Text,
    tournamentType?: Text,
    password?: Text,
    entries = 0,
  ): void {
    // Zero and negative entries are left out, as are empty texts. Just the tournament's id is
    // written in every case.
    this.send('RegisterTournamentPlayer', {
      tournamentId,
      tournamentType: given(tournamentType),
      type: given(type),
      password: given(password),
      entries: entries > 0 ? entries : undefined,
    });
  }

  readonly unRegisterTournamentPlayer = (tournamentId: string, tournamentType: string) =>
    this.send('UnRegisterTournamentPlayer', { tournamentId, tournamentType });
  /**
   * This and the two requests below go through `askList`, which adds an id to recognize the
   * answer.
   */
  readonly getTournamentsBySettings = (settingsId: string) =>
    this.askList('GetTournamentsBySettings', 'Tournaments', { settingsId });
  readonly getWindfallsBySettings = (settingsId: string) =>
    this.askList('GetWindfallsBySettings', 'Windfalls', { settingsId });
  readonly getWindfalls = (games: string) => this.askList('GetWindfalls', 'Windfalls', { games });
  readonly getWindfallWinners = () => this.send('GetWindfallWinners');
  readonly getTournamentJackpot = () => this.send('GetTournamentJackpot');

  // ---------------------------------------------------------------- player, profile and buddies

  /** Several quick calls send one request, except with `manual`. */
  readonly getPlayerInfo = (manual = false): void => {
    // A manual request goes out at once and leaves the timer alone, so a delayed request that is
    // already pending can still follow. Other calls restart the wait: calls at 0, 100 and 300 ms
    // lead to one request at about 700 ms.
    if (manual) this.send('GetPlayerInfo', { manual });
    else this._playerInfoTimer.reset();
  };

  setProfileSettings({ hud, runMultiTimes, straddle, playerLevel }: ProfileChange): void {
    // The HUD setting is sent only with the permission, and false is kept as a real value. Each
    // other setting becomes a child element, and one that is missing yields false or undefined in
    // its place.
    this.send(
      'SetProfileSettings',
      { showHud: ClientPermissions.checkPermission(Permissions.ORVANE_FEATURES_HUD) ? hud : undefined },
      runMultiTimes !== undefined && element('AcceptMultiBoard', { value: runMultiTimes }),
      straddle !== undefined && element('AcceptStraddleRestraddle', { value: straddle }),
      playerLevel && element('PlayerLevelSettings', { show: playerLevel.show, style: playerLevel.style }),
    );
  }

  readonly getProfileSettings = () => this.send('GetProfileSettings');
  /**
   * The same function under a second name. It has to stay below `getProfileSettings`, because
   * fields are initialized in order.
   */
  readonly actionGetProfileSettings = this.getProfileSettings;
  readonly getPlayerLevelInfo = () => this.send('GetPlayerLevelInfo');
  readonly getCurrentPlayerLevelInfo = () => this.send('GetCurrentPlayerLevelInfo');
  readonly playerSearch = (nickname: string) => this.send('PlayerSearch', { nickname });
  /**
   * The tournament takes precedence: if both are passed, the table is dropped. With neither, the
   * request has no filter.
   */
  readonly getBuddies = (table = '', tourney = '') =>
    this.send('GetBuddies', tourney ? { tourney } : { table: given(table) });
  readonly addBuddy = (player: string, network: Text) => this.send('AddBuddy', { player, network });
  readonly removeBuddy = (player: string, network: Text) => this.send('RemoveBuddy', { player, network });
  readonly actionInviteBuddy = (uuid: string, tourney: string, message = '') =>
    this.send('InvitePlayer', { uuid, tourney, message });
  readonly getPrivateTableSettings = () => this.send('GetPrivateTableSettings');

  // ---------------------------------------------------------------- money, bonuses and promotions

  readonly resetPlayMoney = () => this.send('ResetPlayMoney');
  readonly resetWallet = (type: string) => this.send('ResetWallet', { type });
  /** Create the children with `element`. */
  readonly exchangeMoney = (wallet: string, children: RequestContent) =>
    this.send('ExchangeMoney', { wallet }, children);
  readonly getCpExchangeInfo = () => this.send('GetCpExchangeInfo');
  readonly exchangeCP = (targetWallet: string, type: string, targetAmount: number) =>
    this.send('ExchangeCp', { targetWallet, type, targetAmount });
  readonly usePromoCode = (code: string) => this.send('UsePromocode', { code });
  readonly getBonusBadge = () => this.send('GetBonusBadge');
  /**
   * This and the next two are limited to one request in five seconds unless forced. Their names
   * differ, so they don't hold each other back.
   */
  readonly getMyBonuses = (force = false) => this.sendRarely('GetMyBonuses', force);
  readonly getGameBonuses = (force = false) => this.sendRarely('GetGameBonuses', force);
  readonly getWaitingRandomBonuses = (force = false) => this.sendRarely('GetWaitingRandomBonuses', force);
  readonly unsealWaitingRandomBonus = (id: string, selected: number | string) =>
    this.ask('UnsealWaitingRandomBonus', { id, selected }, 'UnsealedRandomBonus', { dispatch: true });
  readonly getContests = () => this.ask('GetContests', null, 'Contests', { dispatch: true });

  // ---------------------------------------------------------------- jackpots, quick seat, configuration and limits

  readonly getBadBeatJackpot = () => this.send('GetBadBeatJackpot');
  readonly getBadBeatJackpots = () => this.send('GetAllBadBeatJackpots');
  readonly getAllTournamentJackpots = () => this.send('GetAllTournamentJackpots');
  readonly getAllBountyJackpots = () => this.send('GetAllBountyJackpots');
  readonly getBountyJackpotInformation = (id: string) => this.send('GetBountyJackpotInformation', { id });
  readonly getQuickSeatBlocks = (face: string, category: string) =>
    this.send('GetQuickSeatBlocks', { category, face });
  readonly getQuickSeatWizardData = (id: string) => this.send('GetQuickSeatWizardData', { id });
  readonly getQuickSeatGamesList = (id: string) => this.send('GetQuickSeatGamesList', { id });
  readonly getClientAppearanceConfig = (face: string) => this.send('GetClientAppearanceConfig', { face });
  readonly getLevelAppearanceConfig = () => this.send('GetLevelAppearanceConfig');
  readonly getHudConfig = () => this.send('GetHudConfig');
  readonly getCasinoLobbyTabsConfig = (face: string) => this.send('GetCasinoLobbyTabsConfig', { face });
  readonly getCasinoTableBannersConfig = (face: string) => this.send('GetCasinoTableBannersConfig', { face });
  readonly getLimits = () => this.ask('GetLimitsOnPokerSessions', null, 'LimitsOnPokerSessions');
  /**
   * Answered with the same element as `getLimits`, so callers can handle both results alike.
   */
  readonly setLimits = ({ lossPeriodMinutes, lossAmount, cooldownPeriodMinutes }: SessionLimits) =>
    this.ask(
      'SetLimitsOnPokerSessions',
      { lossPeriodMinutes, lossAmount, cooldownPeriodMinutes },
      'LimitsOnPokerSessions',
    );

  // ---------------------------------------------------------------- writing

  private send(name: string, attributes?: RequestParams | null, ...content: RequestContent[]): void {
    // The rest parameter gathers the children into one array, which `request` receives as its
    // content.
    this._network.send(request(name, attributes, content));
  }

  /**
   * The name is also the key for the time limit, so this suits requests without attributes. With
   * different ids under one name, they would block each other.
   */
  private sendRarely(name: string, force: boolean): void {
    if (this.validateSend(name, force)) this.send(name);
  }

  private ask(
    name: string,
    attributes: RequestParams | null,
    answer: string,
    expected?: Expected,
  ): Promise<INode> {
    // Calls the imported function, not this method. It gets the connection, because it both sends
    // the request and waits for the answer.
    return ask(this._network, request(name, attributes), answer, expected);
  }

  private askList(name: string, answer: string, attributes: RequestParams): Promise<INode> {
    const id = this.generateRequestId();
    // The server's answer is recognized by the generated id, so two equal requests at once each
    // get their own. The attributes are spread after the id and must not contain an `id`, or it
    // would replace the generated one and the answer wouldn't match.
    return this.ask(name, { id, ...attributes }, answer, { where: { '@id': id } });
  }

  /** Requests to join or leave a waiting list. Both are confirmed with the same element. */
  private askWaitingList(name: string, id: string, attributes?: RequestParams): Promise<INode> {
    // Either of the two elements counts as a refusal. The id is that of the waiting list's table
    // or group as passed in, not a generated one.
    const expected = { where: { '@id': id }, refusal: 'Error|Alert' };
    return this.ask(name, { id, ...attributes }, 'PlayerJoinedWaitingList', expected);
  }
}

// TypeScript interfaces don't exist at run time, so the class is registered under the name by
// which code can find out that it has a `destructor`.
Interfaces.mark(LobbyRequests, 'IDestructor');
