/*
 * Runs the start as a sequence of states in which pack loading and the server check overlap and
 * may finish in either order. They store their results in _resources and _connection, and
 * validateLoadingStatus() opens the application once both are suitable. When one of these two
 * fails, the state stays 'loading', so the launcher's actions can still retry; an error that
 * escapes initialize() ends in 'failed'. Subclasses supply the abstract steps and report the
 * outcome of configurateApplication() through applicationCreateSuccess() or
 * applicationCreateFailed().
 */
import { SkinsResources } from '../../assets/atlas/SkinsResources';
import { AudioPlayer } from '../../assets/sound/AudioPlayer';
import { unlockSound } from '../../assets/sound/SimpleSoundPlayer';
import { UrlUtils } from '../../core/addresses/UrlUtils';
import { AnalyticsManager } from '../../core/analytics/AnalyticsManager';
import { GATracker } from '../../core/analytics/GATracker';
import { ContainerCall } from '../../core/container/ContainerCall';
import { CrossTimeTracer } from '../../core/container/CrossTimeTracer';
import { VersionUtils } from '../../core/container/VersionUtils';
import { AppInfo } from '../../core/environment/AppInfo';
import { ClientVersion } from '../../core/environment/ClientVersion';
import type { CoreClientType } from '../../core/environment/CoreClientType';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Rectangle } from '../../core/geometry/Rectangle';
import { QVLog } from '../../core/log/QVLog';
import { TimeTracer } from '../../core/log/TimeTracer';
import { AppSettings } from '../../core/settings/AppSettings';
import { DebugSettings } from '../../core/settings/DebugSettings';
import { InGameSettings } from '../../core/settings/InGameSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { Delay } from '../../core/time/Delay';
import { StringUtils } from '../../core/utils/StringUtils';
import { DataService } from '../../data/DataService';
import type { ActionData } from '../../display/objects/ActionSupport';
import { Frame } from '../../display/stage/Frame';
import { RenderManager } from '../../display/stage/RenderManager';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { ComplexFormatLocale } from '../../format/ComplexFormatLocale';
import { FormatsCore } from '../../format/FormatsCore';
import { Lang } from '../../format/locale/Lang';
import type { BuilderClass } from '../../framework/builder/BuilderLibraryShell';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { DataKeyCore } from '../../net/vocabulary/keys/DataKeyCore';
import { NetworkServices } from '../../services/NetworkServices';
import type { SessionResult } from '../../services/session/SessionResult';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { ClientAppearanceManager } from '../../sessions/games/ClientAppearanceManager';
import { PokerHotkeys } from '../../shell/tools/PokerHotkeys';
import { ConfigInitializer } from '../ConfigInitializer';
import { registerFormatters, wire } from '../wiring';
import { loadFingerprint } from './loadFingerprint';
import { loadPacks } from './loadPacks';
import type { PokerLauncher } from './PokerLauncher';
import { PokerLauncherState } from './PokerLauncherState';
import { SettingsChecker } from './SettingsChecker';

/**
 * The normal path runs from left to right up to 'active'. Launcher actions and the opening of the
 * application are accepted only in 'loading', which keeps late results from opening it twice.
 */
type StartState = 'created' | 'initCore' | 'loading' | 'initApp' | 'active' | 'failed';

const TRACE = 'init';
/** Minimum time of an attempt, in ms. With a faster failure, the player would think that nothing was tried. */
const LEAST_RECONNECT_TIME = 1000;

/** Loads all fonts first, because a text keeps its drawn glyphs. The client also starts if a font fails. */
const loadFonts = () => Promise.allSettled(Array.from(document.fonts, font => font.load()));

/**
 * True only for the two results with which the application can open. A missing result, an error or
 * another action counts as unanswered.
 */
const isAnswered = (result?: SessionResult) =>
  result?.action === WebSessionAction.STARTUP || result?.action === WebSessionAction.LOGGED_IN;

/**
 * Starts the client. It loads the core, the launcher packs and the stage, and shows the launcher. Then it
 * loads the game packs and checks the server at the same time. When both are done, it opens the application.
 */
export abstract class PokerClientBase {
  protected readonly _bounds = new Rectangle();
  protected _urlParams: Record<string, unknown> = {};
  private _state: StartState = 'created';
  private _resources: 'unknown' | 'loaded' | 'failed' = 'unknown';
  private _launcher: PokerLauncher | undefined;
  /** The result of the last server check. */
  private _connection: SessionResult | undefined;

  constructor() {
    // Adds what the page logged before this log existed. The page's later messages also go here.
    if (globalThis.preloadLog) QVLog.putLog(globalThis.preloadLog);
    globalThis.preloadTrace = message => QVLog.info(`[main][preload] ${message}`, 'Preload');
    TimeTracer.start(TRACE);
    // The constructor only installs this function; the start begins when the page calls it. A
    // rejection from initialize() stops the trace and shows the message in the page itself, since
    // the stage may not exist yet.
    globalThis.launchApp = () => {
      QVLog.info('[main] Launch app!', this);
      this.initialize().catch((error: unknown) => {
        const trace = TimeTracer.stop(TRACE);
        QVLog.fatal(
          `[application] Application initialization failed! ${StringUtils.extractError(error)}\n${trace}`,
          this,
        );
        this.applicationPrepareFailed('Application initialization fail!');
      });
    };
  }

  get state(): StartState {
    return this._state;
  }

  protected abstract getBuilderLinks(): Readonly<Record<string, BuilderClass>>;
  /**
   * The value is also part of the settings' storage id, so a different type reads and writes its
   * settings under a different id.
   */
  protected abstract getClientType(): CoreClientType;
  protected abstract getBaseTheme(): string;
  protected abstract configurateCore(): void;
  protected abstract configurateNetworkService(): void;
  /** Creates the stage. Returns false if the browser can't draw. */
  protected abstract configurateResolution(): Promise<boolean>;
  /**
   * Asked before the first check and again in each validateLoadingStatus(). If it is false, the
   * server check, the session's language and the fingerprint are all left out, and loaded packs
   * are enough to open.
   */
  protected abstract validateConnectionRequired(): boolean;
  /** Called when the packs are loaded, but the server hasn't responded. */
  protected abstract configurateValidation(): void;
  /**
   * Receives the last check's result, or undefined if none was made. An exception thrown here is
   * caught and leads to applicationCreateFailed().
   */
  protected abstract configurateApplication(connection: SessionResult | undefined): void;

  protected configurateLauncher(): void {
    const data = { theme: this.getBaseTheme(), loaded: 0, total: 1, state: PokerLauncherState.LOADING };
    const launcher: PokerLauncher = (this._launcher = ObjectBuilder.createComponent('PokerLauncher', data));
    launcher.addEvent(SimpleCall.ACTION, this.eventListenerLauncher, this);
    Resolution.stage.addElement(launcher);
  }

  protected applicationCreateSuccess(): void {
    TimeTracer.cut(TRACE, 'application complete');
    this.log(`Poker application created\n${TimeTracer.stop(TRACE)}`);
    this._state = 'active';
    // The hiding isn't awaited. Once the field is cleared, later layout and state calls skip the
    // launcher through their optional chaining.
    void this._launcher?.hide();
    this._launcher = undefined;
  }

  protected applicationCreateFailed(): void {
    TimeTracer.cut(TRACE, 'application failed');
    this.log(`Poker application failed\n${TimeTracer.stop(TRACE)}`);
    this._state = 'failed';
    // Unlike after a success, the launcher stays in place, because it has to show the failure.
    this._launcher?.setState(PokerLauncherState.FAILED);
  }

  protected eventListenerSettingsRefresh(_type: string, _target: unknown, keys: readonly string[]): void {
    if (keys.includes(DebugSettings.SHOW_STATS))
      Resolution.stage.showStats = AppSettings.boolean(DebugSettings.SHOW_STATS);
    const { VOLUME_MUTE, VOLUME_VALUE } = PokerSettings;
    // Either key applies both settings again, as followSoundSetting() reads mute and volume
    // together.
    if (keys.includes(VOLUME_MUTE) || keys.includes(VOLUME_VALUE)) followSoundSetting();
  }

  protected updateBounds(width: number, height: number, x = 0, y = 0): void {
    this._bounds.setTo(x, y, width, height);
  }

  /**
   * Uses the stored bounds, so updateBounds() has to run first. The resize listeners and
   * showLauncher() keep this order.
   */
  protected drawLayout(): void {
    const { x, y, width, height } = this._bounds;
    this._launcher?.setPosition(x, y);
    this._launcher?.setSize(width, height);
    Resolution.web?.resize();
    RenderManager.release();
    Resolution.forceRender(true);
  }

  /** Tells the container that it can hide its splash screen. */
  protected tellContainerReady(): void {
    if (!AppInfo.isContainer3D) return;
    this.log(`Dispatch '${ContainerCall.APP_READY}'`);
    document.dispatchEvent(new Event(ContainerCall.APP_READY));
  }

  protected log(text: string): void {
    QVLog.info(`[application] ${text}`, this);
  }

  private async initialize(): Promise<void> {
    this.initializeCore();
    this._state = 'loading';
    this.log('Start loading launcher');
    // A failed pack rejects here and ends the start, while loadFonts() can't reject because it
    // waits for all fonts to settle.
    await Promise.all([loadPacks(globalThis.BuildData.launchResources), loadFonts()]);
    TimeTracer.cut(TRACE, 'launcher loaded');
    this.log('Launcher loading complete!');
    ConfigInitializer.process(ClientVersion.version, this.getBuilderLinks());
    // The stage reports its frame rate only to an analytics tag that already exists.
    this.startAnalytics();
    if (!(await this.configurateResolution()))
      return this.applicationPrepareFailed(Lang.lang('STR_BROWSER_CAN_NOT_DRAW'));
    unlockSound();
    this.showLauncher();
    // The page's own launcher element is removed only after this wait. By then the stage's
    // launcher has been added and laid out, so one can take over from the other.
    await Frame.stop(5);
    document.getElementById('launcher')?.remove();
    document.getElementById('errorContainer')?.remove();
    // Deliberately not awaited, so that the server check below runs while the packs load.
    // loadResources() handles a loading failure itself, as the catch in launchApp can't see it.
    void this.loadResources();
    if (this.validateConnectionRequired()) await this.validateConnectionUrl();
    PokerHotkeys.register();
  }

  /**
   * The order counts: AppInfo gets its identity before the prefix and the URL parameters are used,
   * and the storage id is set before the subclass configures the core and the network.
   */
  private initializeCore(): void {
    this._state = 'initCore';
    const { siteId, appName } = globalThis.BuildData;
    const clientType = this.getClientType();
    AppInfo.construct(clientType, siteId, appName);
    AppInfo.setUserAgentPrefix(`${siteId} ${ClientVersion.version}; `);
    AppSettings.status.storageId = `${siteId}/${clientType}/`;
    this._urlParams = AppInfo.getUrlParams();
    wire();
    this.configurateCore();
    this.configurateNetworkService();
    // Without the global version object, the build date falls back to 0, the Unix epoch, and the
    // log shows 'Version: ' with nothing after it, because join() writes undefined as empty text.
    const { label, buildDate = 0 } = globalThis.ClientVersion ?? {};
    const facts = {
      'Connection url': NetworkServices.connection.url,
      'Client type': clientType,
      Name: `${appName} / ${siteId}`,
      Version: label,
      'Build date': new Date(buildDate).toString(),
    };
    this.log(['Core init success', ...Object.entries(facts).map(fact => fact.join(': '))].join('\n    '));
  }

  private applicationPrepareFailed(message: string): void {
    this._state = 'failed';
    document.getElementById('launcher')?.remove();
    const place = document.getElementById('errorMessage');
    if (place) place.textContent = message;
    // A container may still cover the page with its splash screen, which would hide the message.
    this.tellContainerReady();
  }

  private showLauncher(): void {
    const { stage } = Resolution;
    const measure = () => {
      DataService.setData(DataKeyCore.ORIENTATION, Resolution.orientation);
      this.updateBounds(Resolution.width, Resolution.height);
    };
    for (const type of [
      ResolutionCall.RESIZE_STOP,
      ResolutionCall.ORIENTATION,
      ResolutionCall.REAL_ORIENTATION,
    ]) {
      // The bounds are measured before the layout is drawn, because drawLayout() reads only the
      // stored values.
      stage.addEvent(type, () => (measure(), this.drawLayout()));
    }
    stage.showStats = AppSettings.boolean(DebugSettings.SHOW_STATS);
    // The first measurement has to come before drawLayout() below, which gives the new launcher
    // its position and size.
    measure();
    AppSettings.status.addEvent(SimpleCall.REFRESH, this.eventListenerSettingsRefresh, this);
    this.configurateLauncher();
    this.drawLayout();
  }

  private startAnalytics(): void {
    if (!globalThis.BuildData.gtag) return;
    GATracker.created = true;
    GATracker.setCampaignParams(location.href);
    this.log(`Gtag active « ${AnalyticsManager.version} »`);
  }

  private async loadResources(): Promise<void> {
    try {
      this.log('Start resource loading!');
      await loadPacks(globalThis.BuildData.gameResources, ({ loadedBytes, totalBytes }) =>
        this._launcher?.setProgress(loadedBytes, totalBytes),
      );
    } catch (error) {
      // The state remains 'loading', and this value makes a later RETRY reload the page instead of
      // repeating the server check. The return skips validateLoadingStatus(), so the application
      // can't open without its packs.
      this._resources = 'failed';
      this._launcher?.setState(PokerLauncherState.FAIL_LOADING);
      TimeTracer.cut(TRACE, 'resource loading');
      return QVLog.fatal(
        `[application] Resources loading failed! ${String(error)}\n${TimeTracer.stop(TRACE)}`,
        this,
      );
    }
    CrossTimeTracer.cut(ContainerCall.TT_MOBILE, 'resources loaded');
    TimeTracer.cut(TRACE, 'resource loading');
    this.log('Configurate core classes!');
    SettingsChecker.check();
    ComplexFormatLocale.construct();
    followSoundSetting();
    SkinsResources.registerBitmapFonts(AppSettings.list('fontList/item'));
    TimeTracer.cut(TRACE, 'init core classes');
    // Set only after the settings, formats and fonts are ready, because a server check that
    // finishes from now on may open the application at once.
    this._resources = 'loaded';
    this._launcher?.setState(PokerLauncherState.CONNECTION);
    this.validateLoadingStatus();
    // An error that came while the packs were loading wasn't shown. If the check failed after 2 s
    // and the packs arrive after 10 s, a new check starts at 10 s, and only its failure reaches
    // the launcher.
    if (this._connection?.action === WebSessionAction.ERROR) void this.validateConnectionUrl();
  }

  /** Checks the connection first. Otherwise, the browser would replace this page with its own error page. */
  private async reload(): Promise<void> {
    this._launcher?.setState(PokerLauncherState.LOADING);
    if (await NetworkServices.connection.checkOnline()) location.reload();
    else this._launcher?.setState(PokerLauncherState.FAIL_LOADING);
  }

  /** Checks an address. Without one, the connection chooses it. */
  private async validateConnectionUrl(address?: string): Promise<void> {
    const start = performance.now();
    // While the packs are still loading, the launcher keeps its loading state and progress.
    if (this._resources === 'loaded') this._launcher?.setState(PokerLauncherState.RECONNECT);
    const result = (this._connection = await NetworkServices.connection.validate(address));
    if (result.action === WebSessionAction.ERROR && this._resources === 'loaded') {
      // An error after 300 ms waits another 700 ms; one after 1500 ms gives a negative difference,
      // which is raised to 0.
      await Delay.stop(Math.max(0, start + LEAST_RECONNECT_TIME - performance.now()));
      // During the wait, another result may have opened the application. Its launcher state must
      // not be replaced by a connection failure.
      if (this._state !== 'loading') return;
      this._launcher?.setState(PokerLauncherState.FAIL_CONNECTION);
      this._launcher?.failToConnect(result);
    } else if (this.followUpdate(result)) {
      // The page is about to reload, so the packs must not open the application.
      this._connection = undefined;
    } else {
      this.validateLoadingStatus();
    }
  }

  /** Reloads the page if there is a newer client, but only once. Returns true if it reloads. */
  private followUpdate(result: SessionResult): boolean {
    const { update } = result;
    const { version } = ClientVersion;
    // Only a version whose second part is '0' follows updates: '3.0.12' does, '3.1.12' doesn't.
    // Containers and debug launches never do.
    const follows =
      !AppInfo.isContainer &&
      !AppInfo.isDesktopContainer &&
      !AppInfo.debugLaunch &&
      version.split('.')[1] === '0';
    if (!update || !follows || !isAnswered(result) || !VersionUtils.compare({ current: version }, update))
      return false;
    const address = UrlUtils.packParmsToUrl(location.href, { version: encodeURIComponent(update.current) });
    // This stops an endless reload. The first pass adds the offered version to the address; if the
    // reloaded page is still the older client, the address is already the same, and the start goes
    // on with the client at hand.
    if (address === location.href) {
      QVLog.warn(
        `Trouble with new version (startup), client url: ${address}, client ${version}, offered ${update.current}`,
        this,
      );
      return false;
    }
    QVLog.error('[application] Interrupt start client from version check...', this);
    location.href = address;
    return true;
  }

  /**
   * The meeting point of pack loading and the server check. Whichever finishes last finds both
   * results and opens the application; the earlier one only logs. Once openApplication() has
   * changed the state, further calls return at once.
   */
  private validateLoadingStatus(): void {
    if (this._state !== 'loading') return;
    const skipped = !this.validateConnectionRequired();
    // An error gives undefined and so blocks the opening, while 'skipped' is a non-empty text and
    // counts as a valid status.
    const status = skipped ? 'skipped' : isAnswered(this._connection) ? this._connection?.action : undefined;
    const ready = this._resources === 'loaded' && !!status;
    // The session may have ended while the packs were loading.
    if (ready && status === WebSessionAction.LOGGED_IN && !NetworkServices.session.loggedIn)
      return void this.validateConnectionUrl();
    // The session's language has to be in place before openApplication() registers the formatters
    // and builds the application.
    if (ready && !skipped) takeSession();
    const fingerprint = ready && !skipped ? loadFingerprint() : 'unknown';
    const tag = `[connection: ${status}, fingerprint: ${fingerprint}, resources: ${this._resources}]`;
    if (ready) {
      this.log(`Preload application success, configurate it ${tag}`);
      this.openApplication();
    } else if (this._resources === 'loaded') {
      this.log(`Resources loaded, await to connect ${tag}`);
      this.configurateValidation();
    } else {
      this.log(`Preloading try to open application page ${tag}`);
    }
  }

  private openApplication(): void {
    registerFormatters(() => FormatsCore.external());
    ClientAppearanceManager.init();
    // Set before configurateApplication(), so that a success or failure reported during that call
    // isn't overwritten afterwards.
    this._state = 'initApp';
    this._launcher?.setState(PokerLauncherState.APPLICATION);
    try {
      this.configurateApplication(this._connection);
    } catch (error) {
      QVLog.fatal(`[application] ${StringUtils.extractError(error)}`, this);
      this.applicationCreateFailed();
    }
  }

  /**
   * Translates the launcher's actions into new attempts. The test for failed packs has to come
   * before the plain RETRY, which would otherwise check only the server and leave the packs
   * missing. VALID brings a result that was obtained elsewhere, so it is stored and judged without
   * another request.
   */
  private eventListenerLauncher(_type: string, _launcher: unknown, data: ActionData): void {
    if (this._state !== 'loading') return;
    if (data.action === SimpleCall.APPLY) void this.validateConnectionUrl(String(data['url'] ?? ''));
    else if (data.action === SimpleCall.RETRY && this._resources === 'failed') void this.reload();
    else if (data.action === SimpleCall.RETRY) void this.validateConnectionUrl();
    else if (data.action === SimpleCall.VALID) {
      this._connection = data['connection'] as SessionResult;
      this.validateLoadingStatus();
    }
  }
}

/**
 * Settings are read as text, and an empty one leaves the player unchanged. A mute of 'false'
 * enables sound, and any other text disables it. A volume of '0' is not empty, so it does set the
 * volume to 0.
 */
function followSoundSetting(): void {
  const mute = AppSettings.string(PokerSettings.VOLUME_MUTE);
  if (mute) AudioPlayer.enabled = mute === 'false';
  const volume = AppSettings.string(PokerSettings.VOLUME_VALUE);
  if (volume) AudioPlayer.volume = Number(volume);
}

/** Uses the server's language, even if the player had another one. */
function takeSession(): void {
  const { language, siteInfo } = NetworkServices.session;
  if (language?.selected) Lang.locale = language.selected;
  // Written even if the session names no language; the current locale is then stored as it is.
  AppSettings.setRecord(InGameSettings.CLIENT_LOCALE, Lang.locale);
  DataService.setData(DataKeyCore.LOCALE, Lang.locale);
  DataService.setData('siteInfo', siteInfo);
  // loadResources() has already built these formats, possibly in another language, so they are
  // built again for the final locale.
  ComplexFormatLocale.construct();
}
