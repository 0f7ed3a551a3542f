import { AnalyticsManager } from '../../core/analytics/AnalyticsManager';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { TimeTracer } from '../../core/log/TimeTracer';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Delay } from '../../core/time/Delay';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import type { GameCounts } from '../../net/dialogs/PokerInteraction.messages';
import { MessageState } from '../../net/vocabulary/views/MessageState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { TIME_LONG, TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../services/NetworkServices';
import { oweLogout } from '../../services/session/remembered';
import { isPlaying } from '../../sessions/table/isPlaying';
import type { IApplication } from './IApplication';
import { MobileActions } from './MobileActions';
import { MobilePages } from './MobilePages';
import { ShellView, type DialogAction } from './ShellView';
import type { PageRequest } from './SwitchRequest';
import { WaitingType } from './WaitingType';

const { WAITING_TYPE_FOR_ANSWER: FOR_ANSWER } = WaitingType;
const CREATE_LIMIT = 40_000;
/**
 * Time limit for the answer about the player's games. A slow connection must not delay a player who wants to
 * leave.
 */
const GAMES_LIMIT = 2000;

const tournamentsIn = ({ sngActive, windfallsActive }: GameCounts) => sngActive + windfallsActive;

/**
 * Full-screen view in the application's stack. For each visit, `create` is called first. The page raises
 * "created" or "failed". Then come `pause`, `resume` and `start`, and at the end `stop` and `close`.
 */
export abstract class PokerMobilePage extends ShellView {
  /** Actions that web analytics may record. */
  static readonly EXCLUDE_ACTIONS_MAP: readonly string[] = [
    PokerActions.CLIENT_MENU,
    PokerActions.TO_TABLES,
    PokerActions.MB_LOBBY,
    PokerActions.BACK,
    PokerActions.BA_MARK_AS_SEEN,
    PokerActions.BA_COMPLETE,
  ];

  /** Set by the holder that builds the page. */
  application!: IApplication;
  protected _stopped = true;
  protected _paused = false;
  protected _closed = true;
  /** Listeners that are removed by `close`. */
  protected readonly _whileCreated = new Subscriptions(this);

  constructor() {
    super();
    TimeTracer.start(this.buildName);
    this.clickable = true;
  }

  override get coreName(): string {
    return 'PAGE';
  }

  get buildName(): string {
    return `${this.id}PageBuild`;
  }

  get layoutName(): string {
    return `${this.id}PageLayout`;
  }

  override configurate(): void {
    this.build();
    this.configurateComponents();
    this.configurateDependencies();
    this._mapActionsDialogs = this.createActionsDialogsMap();
    TimeTracer.cut(this.buildName, 'build');
  }

  protected configurateComponents(): void {}

  /** Called when the current page is requested again. */
  update(_request: PageRequest): void {}

  create(): void {
    if (!TimeTracer.has(this.buildName)) TimeTracer.start(this.buildName);
    this.log('create start');
    this._closed = false;
    this.refreshOrientation();
    this.recreateLayout();
    this.drawLayout();
    this.tellDependents('create');
    this._whileCreated.on(Resolution.stage, { [ResolutionCall.ORIENTATION]: this.eventListenerOrientation });
    TimeTracer.cut(this.buildName, 'create');
    this.awaitCreation(CREATE_LIMIT);
  }

  start(): void {
    this.log('start activity');
    this._stopped = false;
    this._whileStarted.on(this.application.system, { [SimpleCall.ACTION]: this.eventListenerAction });
    this.listenToActions();
    this.tellDependents('start');
  }

  stop(): void {
    // A logout stops the page before the page switch does.
    if (this._stopped) return;
    this.log('stop activity');
    this._stopped = true;
    this._whileStarted.clear();
    this.tellDependents('stop');
  }

  /** `clearState` is true if the page has left the stack, so that it needs no data for a return. */
  close(clearState = false): void {
    this.clearDataWatchers();
    this.cancelCreation();
    if (!this._stopped) {
      QVLog.error(`[application] Page '${this.id}' stopped on close..`, this);
      this.stop();
    }
    this.log(`close [${clearState}]`);
    Resolution.stage.callEvent(ResolutionCall.CLOSE_OVERLAY);
    this.tellDependents('close');
    this._whileCreated.clear();
    this._created = this._failed = false;
    this._closed = true;
  }

  pause(): void {
    this.log('pause');
    this._paused = true;
  }

  resume(): void {
    this.log('resume');
    this._paused = false;
  }

  override destructor(): void {
    if (this.destroyed) return;
    this.cancelCreation();
    TimeTracer.start(this.buildName);
    if (this._paused) this.resume();
    if (!this._stopped) this.stop();
    if (!this._closed) this.close(true);
    super.destructor();
    const time = TimeTracer.stop(this.buildName, true);
    this.logBlock('Page destructed', `Page id: ${this.id}`, `Page destruct time: ${time}`);
  }

  override drawLayout(): void {
    super.drawLayout();
    this.refreshOrientationDependent();
  }

  /** Warns the player that the next press of the back button closes the application. */
  showLogoutWarning(): void {
    const { MESSAGE_ANY } = PokerInteraction;
    const text = '{locale|STR_EXIT_LOGIN_WARNING}';
    this.interaction?.showSimpleMessage(MESSAGE_ANY, MessageState.TIME, text, TIME_SHORT);
  }

  /** Tells the player to wait. Without a connection, only the connection dialog can end a game. */
  showConnectionRestoring(): void {
    const { MESSAGE_ANY } = PokerInteraction;
    const text = '{locale|STR_CONNECTION_AWAITED}';
    this.interaction?.showSimpleMessage(MESSAGE_ANY, MessageState.INFO, text, TIME_SHORT);
  }

  goToBack(): void {
    this.requestSwitch(MobileActions.BACK);
  }

  goToLobby(): void {
    this.requestSwitch({ page: MobilePages.LOBBY });
  }

  goToTLobby(tournamentId: string | undefined, windfallId: string | undefined, uiReferrer?: string): void {
    this.requestSwitch({
      page: MobilePages.LOBBY,
      tourney: {
        windfallId,
        uiReferrer,
        tournamentId: windfallId ? undefined : tournamentId,
        openRegister: false,
      },
    });
  }

  /**
   * Asks players who are still in games to confirm the logout. Without a quick answer of the server, uses
   * the last known games.
   */
  async askToLogOut(): Promise<void> {
    await this.logOutUnless(isPlaying);
  }

  /** Asks the server for the player's games, then warns the player or logs out. */
  private async logOutUnless(stays: (games: GameCounts) => boolean): Promise<void> {
    const { lobby } = NetworkServices.networks;
    if (!lobby || !this.interaction) return this.logOut();
    if (lobby.connected) {
      this.application.setWaiting(FOR_ANSWER, true, true, 'Games before log-out');
      await Promise.race([lobby.refreshMyGames().catch(() => {}), Delay.stop(GAMES_LIMIT)]);
    }
    if (!this._stopped) {
      if (stays(lobby.myGames)) this.interaction.showDialog(PokerInteraction.exitWarning(lobby.myGames));
      else this.logOut();
    }
    this.application.setWaiting(FOR_ANSWER, false, true, 'Log-out decided');
  }

  /** Returns an extra line for the log about the page's creation. */
  protected getPageInfo(): string {
    return '';
  }

  /**
   * Called when the stage has settled. A page that needs more time overrides this, and calls
   * `completeCreation` later.
   */
  protected initializeComplete(): void {
    this.completeCreation();
  }

  protected completeCreation(): void {
    if (!this.endCreation(true)) return;
    this.logCreation('Page complete');
    this.callEvent(SimpleCall.CREATED);
  }

  protected initializeFailed(message?: string): void {
    if (!this.endCreation(false)) return;
    this.logCreation('Page failed', message);
    this.callEvent(SimpleCall.FAILED, message);
  }

  protected eventListenerOrientation(): void {
    this.refreshOrientation();
    this.recreateLayout();
    this.invalidateSize();
  }

  protected eventListenerAction(_type: string, target: unknown, { action }: ActionData): void {
    QVLog.info(`[application][action] Page action call « ${action} »`, this);
    if (action === MobileActions.LOGOUT) void this.askToLogOut();
    if (AnalyticsManager.fbAvailable) {
      const params = AnalyticsManager.formatActionParams(action, target);
      AnalyticsManager.trackEventFB(AnalyticsManager.FB_ACTION_PAGE_ACTION, params);
    }
    if (AnalyticsManager.gaAvailable && PokerMobilePage.EXCLUDE_ACTIONS_MAP.includes(action)) {
      const label = AnalyticsManager.formatLabel(target);
      AnalyticsManager.trackEventGA(
        AnalyticsManager.GA_CATEGORY_PAGE_ACTION,
        label ? `${action}][${label}` : action,
        '',
      );
    }
  }

  protected override eventDialogMessage(data: DialogAction): void {
    super.eventDialogMessage(data);
    const { lobby } = NetworkServices.networks;
    if (data.action === PokerInteraction.ACTION_UNREG_AND_LOGOUT) {
      // Without a connection the player can't leave the tournaments, and they would continue without the
      // player.
      if (!lobby?.connected) {
        const { MESSAGE_ANY } = PokerInteraction;
        const text = '{locale|STR_NETWORK_ERROR}';
        return void this.interaction?.showSimpleMessage(MESSAGE_ANY, MessageState.ERROR, text, TIME_LONG);
      }
      const { sngRegistered, windfallsRegistered } = lobby.myGames;
      const running = tournamentsIn(lobby.myGames) - sngRegistered - windfallsRegistered;
      lobby.unregisterInAllTournaments();
      // A tournament that has just started would continue without the player, and with their buy-in.
      return void this.logOutUnless(games => tournamentsIn(games) > running);
    } else if (data.action !== PokerInteraction.ACTION_LOGOUT) return;
    this.logOut();
  }

  /** Logs out because the player decided to. */
  private logOut(): void {
    oweLogout();
    this.goToLogin();
  }

  private logCreation(title: string, message?: string): void {
    TimeTracer.cut(this.buildName, 'init');
    this.logBlock(title, message, `Page id: ${this.id}`, this.getPageInfo(), TimeTracer.stop(this.buildName));
  }

  private log(step: string): void {
    QVLog.info(`[application] Page '${this.id}' ${step}`, this);
  }
}
