/*
 * Joins many subjects, each with its own state, into one server connection. The constructor
 * collects their handlers by element name. On each connection, `enterRequest` goes out first,
 * `LobbyInfo` then marks the lobby active and asks for the server's time, and the first time that
 * arrives triggers the bulk of the requests and the regular updates. `FirstAnswers` decides when
 * `open` announces the lobby. A lost connection ends in `disconnected`, which resets the subjects
 * so that the same path can run again.
 */
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { Permissions } from '../../data/Permissions';
import type { IConnection } from '../../net/connection/Connection';
import type { CloseInfo } from '../../net/connection/ConnectionCall';
import { DataNetwork, type ServerTimeRecord } from '../../net/connection/DataNetwork';
import { LogCategories, Logger } from '../../net/connection/Logger';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerSocketConnection } from '../../net/connection/PokerSocketConnection';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { LobbyDataParser } from '../../net/parsers/lobby/LobbyDataParser';
import type { LobbyInfo } from '../../net/parsers/lobby/LobbyDataParser.answers';
import type { PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';
import { QuickSeatCategories } from '../../net/vocabulary/lobby/QuickSeatCategories';
import { desktopContainer } from '../../services/containers';
import { PlayerBalance } from '../balance/PlayerBalance';
import { enterRequest } from '../enterRequest';
import { SupportedGames } from '../games/SupportedGames';
import { FirstAnswers } from './FirstAnswers';
import { LobbyDetails } from './games/LobbyDetails';
import { LobbyGames } from './games/LobbyGames';
import { LobbyLists } from './games/LobbyLists';
import { LobbyOpenings } from './games/LobbyOpenings';
import { handleInternalLink } from './internalLinks';
import { allowed, type Lobby, type Subject, type TableWish } from './Lobby';
import { LobbyRequests } from './LobbyRequests';
import { LobbyShutdown } from './LobbyShutdown';
import { plainAnswers } from './plainAnswers';
import { BUDDY_ANSWERS } from './player/buddies';
import { LobbyLevels } from './player/LobbyLevels';
import { LobbyPlayer } from './player/LobbyPlayer';
import { getAllJackpots, jackpotAnswers } from './promotions/jackpots';
import { LobbyBonuses } from './promotions/LobbyBonuses';
import { LobbyContests } from './promotions/LobbyContests';
import { LobbyNews } from './promotions/LobbyNews';
import { LobbyQuickSeats } from './promotions/LobbyQuickSeats';
import { responseConnectionReplaced, responseError } from './serverErrors';

const UPDATE_MS = 30_000;
const LARGE_LISTS = ['SingleTables', 'Tournaments', 'Windfalls'];

/**
 * The connection of the lobby. It enters after each connect, requests and refreshes the data that screens need, and
 * passes each answer to its subject. `LobbyNetwork` adds the methods for screens.
 */
export class LobbyConnection extends DataNetwork implements Lobby {
  /**
   * The parts receive a lobby that is still being built: fields further down and the logger don't
   * exist yet. Their constructors may store the reference, but must not rely on those.
   */
  readonly requests = new LobbyRequests(this);
  readonly balance = new PlayerBalance(this);
  readonly wish: TableWish = { uiReferrer: undefined, selectTable: false, byLink: false };

  protected readonly _player = new LobbyPlayer(this);
  protected readonly _levels = new LobbyLevels(this);
  protected readonly _games = new LobbyGames(this);
  /**
   * Fields are initialized from top to bottom, so `_games` and `_player` must stay above the parts
   * that take their model or tickets.
   */
  protected readonly _openings = new LobbyOpenings(this, this._games.model);
  protected readonly _lists = new LobbyLists(this, this._games);
  protected readonly _details = new LobbyDetails(this, this._games.model, this._player.tickets);
  protected readonly _bonuses = new LobbyBonuses(this);
  protected readonly _contests = new LobbyContests(this);
  protected readonly _quickSeats = new LobbyQuickSeats(this);
  protected readonly _news = new LobbyNews(this);

  private readonly _firstAnswers = new FirstAnswers(this, complete => this.open(complete));
  private readonly _updater = new UpdateTimer(UPDATE_MS, 0, this.sendUpdateRequests, this);
  /**
   * Handlers are registered, and `disconnected` and `destructor` are called, in this order.
   */
  private readonly _subjects: readonly Subject[] = [
    this._firstAnswers,
    this._player,
    this._levels,
    this._games,
    this._openings,
    this._lists,
    this._details,
    this._bonuses,
    this._contests,
    this._quickSeats,
    this._news,
    new LobbyShutdown(this),
    { answers: BUDDY_ANSWERS },
    { answers: jackpotAnswers(this) },
    { answers: plainAnswers(this) },
    {
      answers: {
        LobbyInfo: (info: LobbyInfo) => this.responseLobbyInfo(info),
        Error: (error: ErrorRecord) => this.responseError(error),
        ConnectionReplaced: () => responseConnectionReplaced(this),
      },
    },
  ];

  constructor(
    serverUrl: string,
    public sessionId: string,
  ) {
    super(serverUrl, `lobby|${sessionId}`);
    this.logger = new Logger(`${LogCategories.NETWORK}.#${this.id}`);
    for (const { answers = {} } of this._subjects) {
      // If two subjects list the same name, the later one silently replaces the earlier one.
      for (const [name, answer] of Object.entries(answers)) this._responses.set(name, answer);
    }
  }

  override get opened(): boolean {
    // Stays false after the destructor, even if all first answers had arrived.
    return this._firstAnswers.opened && !this._destroyed;
  }

  override get simplifiedXMLs(): readonly string[] {
    return LARGE_LISTS;
  }

  get playerInfo(): PlayerInfo | undefined {
    return this._player.info;
  }

  /** Handles all messages immediately: no animation delays the lobby. */
  override parseSocketData(element: INode, _paced: INode[], immediate: INode[]): void {
    immediate.push(LobbyDataParser.parseData(element));
  }

  checkOpened(name: string): void {
    this._firstAnswers.check(name);
  }

  dispatch(answer: INode): void {
    // Parses the answer as `parseSocketData` does, but hands it straight to the event handler
    // instead of a queue.
    this.asynchDataEventHandler(LobbyDataParser.parseData(answer));
  }

  /** `message` replaces the server's text. */
  responseError(error: ErrorRecord, message?: string): void {
    // The bare name means the imported function, not this method, so there is no recursion. The
    // same holds for `handleInternalLink` and `enterRequest`.
    responseError(this, error, message);
  }

  refreshBalance(): void {
    this._player.refreshBalance(this._bonuses.game.source ?? []);
  }

  /** Follows a link for the navigator. */
  handleInternalLink(
    id: string,
    params?: Readonly<Record<string, unknown>> | null,
    _target?: string,
    sourceReferrer?: string,
    _link?: string,
  ): Promise<boolean> {
    return handleInternalLink(this, id, params, sourceReferrer);
  }

  /**
   * Runs on each tick of the timer, and once per connection from `responseServerTime`. That call
   * passes false, because the time has just arrived.
   */
  sendUpdateRequests(toUpdateServerTime = true): void {
    const { requests } = this;
    // The only place that starts the timer. A call between two ticks also restarts the interval,
    // so the next update doesn't follow too soon.
    this._updater.reset();
    requests.getClientAppearanceConfig(AppInfo.siteId);
    if (allowed(Permissions.ORVANE_FEATURES_HUD)) requests.getHudConfig();
    requests.getServerInfo();
    requests.getPlayerInfo();
    requests.getGameBonuses();
    requests.getCpExchangeInfo();
    if (toUpdateServerTime) requests.getServerTime();
    // On the first connection this is usually skipped, since `responseServerTime` requests the
    // level data only after this call.
    if (this._levels.known) requests.getCurrentPlayerLevelInfo();
    getAllJackpots(this);
    requests.getQuickSeatBlocks(AppInfo.siteId, QuickSeatCategories.MOBILE_HOME_SCREEN);
  }

  override destructor(): void {
    // A second call must not take the parts down again.
    if (this._destroyed) return;
    UrlNavigator.removeInternalLinkHandler(this);
    // The parts go before the base class, while the connection that they refer to still has its
    // state.
    for (const part of [this.balance, this.requests, this._updater, ...this._subjects]) part.destructor?.();
    super.destructor();
  }

  protected override getNewConnection(): IConnection {
    return new PokerSocketConnection();
  }

  protected override createDataRoot(): string {
    return StringUtils.generateStringId({ prefix: 'lobby', indexDigits: 4, dateMark: true });
  }

  protected override enterRequest(): void {
    // No update may go out before the server has let the player in. `sendUpdateRequests` starts
    // the timer again.
    this._updater.stop();
    // The session id is read at each connect, so a changed `sessionId` takes effect with the next
    // one.
    this.send(enterRequest('EnterLobby', { name: 'POKER', sessionId: this.sessionId }));
  }

  protected override connectEventHandler(): void {
    super.connectEventHandler();
    desktopContainer()?.windowManager?.onConnect();
  }

  protected override closeEventHandler(type?: string, target?: unknown, info?: CloseInfo): void {
    super.closeEventHandler(type, target, info);
    this.disconnected();
  }

  /** Handles a server that stops answering: it doesn't close the connection, but the connection is lost. */
  protected override requestNotAnswered(): void {
    super.requestNotAnswered();
    // The base class decides whether the connection is given up. While it is still connected, the
    // subjects keep their state.
    if (!this.connected) this.disconnected();
  }

  /** Handles the server's time. The first one on a connection starts the refreshes. */
  protected override responseServerTime(time: ServerTimeRecord | INode): void {
    super.responseServerTime(time);
    // Later times end here. Without this check, the time requested by every regular update would
    // set off the whole series of first requests again.
    if (!this._entering) return;
    const { requests } = this;
    // Cleared before the requests, so that none of their answers can find it still set.
    this._entering = false;
    // Not awaited: the other requests go out at once, without waiting for the lists.
    void this._games.refresh();
    this.sendUpdateRequests(false);
    void this._contests.refresh();
    this._player.repeatChanges();
    requests.getProfileSettings();
    if (!allowed(Permissions.DISABLE_CREATE_PRIVATE_TABLES)) requests.getPrivateTableSettings();
    requests.getPlayerLevelInfo();
    requests.getLevelAppearanceConfig();
  }

  private responseLobbyInfo(info: LobbyInfo): void {
    const { requests } = this;
    SupportedGames.instance.excludeUnsupportedGames(info);
    this._active = true;
    requests.getSystemAvatars();
    // The ten seconds count from here, not from the connect, so a slow entry doesn't use them up.
    this._firstAnswers.start();
    // The answer to this request leads to `responseServerTime`, which sends the remaining first
    // requests. Without it, the regular updates wouldn't start.
    requests.getServerTime();
    requests.getNewsList([...this._news.types].join('|'));
    this.balance.initDetails(requests.getPlayerInfo);
    if (!allowed(Permissions.HIDE_LOCKED_BONUSES_BUTTON_FORCIBLY)) requests.getBonusBadge();
  }

  /** Opens the lobby. If some of the first answers are missing, the lobby handles no links. */
  private open(complete: boolean): void {
    this._openings.showImportantWarning();
    if (complete) {
      QVLog.info('Add LobbyNetwork internal link handler', this);
      UrlNavigator.addInternalLinkHandler(this);
    }
    // Comes after the link handler is added, so listeners can already follow links. It is sent
    // again after each reconnect, because `disconnected` makes the lobby wait for its first
    // answers anew.
    this.callEvent(NetworkCall.OPEN);
  }

  /**
   * Reached both from a close and from a server that stops answering, so a subject's
   * `disconnected` should bear being called twice.
   */
  private disconnected(): void {
    this._active = false;
    this._updater.stop();
    // For `FirstAnswers` this restores the awaited names, so `opened` is false until the next
    // connection has answered.
    for (const subject of this._subjects) subject.disconnected?.();
  }
}

// TypeScript interfaces don't exist at run time. This mark gives `moneyCame` a name to look for
// with `Interfaces.cast` when it updates the balances of the lobby and the tables.
Interfaces.mark(LobbyConnection, 'INetBalance');
