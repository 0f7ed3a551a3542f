/*
 * Builds the mobile client step by step: core and services, then the stage, the launcher and
 * finally the application with its routers. Each step leaves objects in fields that later steps
 * use, so the network and resolution steps must run before configurateApplication. That method
 * only prepares the first page; the application's INIT event then triggers startApplication, which
 * connects the back button, notices, full screen and navigator. Bounds changes pass through the
 * safe area first, so that the views are laid out inside the usable part of the screen.
 */
import { BitmapFonts } from '../../assets/fonts/BitmapFonts';
import { ToolTip } from '../../controls/popouts/ToolTip';
import { bindEmoticons } from '../../controls/symbols/bindEmoticons';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { ContainerCall } from '../../core/container/ContainerCall';
import { LaunchType } from '../../core/container/CrossData';
import { CrossTimeTracer } from '../../core/container/CrossTimeTracer';
import { AppInfo } from '../../core/environment/AppInfo';
import { CoreClientType } from '../../core/environment/CoreClientType';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { CanvasStage } from '../../display/stage/CanvasStage';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { StageLayerMobile } from '../../display/stage/StageLayerMobile';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { phoneContainer } from '../../services/containers';
import type { SessionResult } from '../../services/session/SessionResult';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { Composite } from '../../shell/notices/Composite';
import { ScreensMap } from '../../shell/pages/ScreensMap';
import { WaitingType } from '../../shell/pages/WaitingType';
import { FullscreenWebView } from '../../shell/web/FullscreenWebView';
import { NavigatorMobile } from '../../shell/web/NavigatorMobile';
import type { SafariFSScreen } from '../../shell/web/SafariFSScreen';
import type { WebOverlayScreen } from '../../shell/web/WebOverlayScreen';
import { followDebugKeys } from '../debug/followDebugKeys';
import { PokerConsoleDebug } from '../debug/PokerConsoleDebug';
import { SimpleLogsService } from '../debug/SimpleLogsService';
import { LobbyPage } from '../lobby/LobbyPage';
import { LoginPage } from '../login/LoginPage';
import { BackButton } from '../root/BackButton';
import { createLayers } from '../root/createLayers';
import { followBrowserBack } from '../root/followBrowserBack';
import { followEscape } from '../root/followEscape';
import { followWebView } from '../root/followWebView';
import { MobileApplication } from '../root/MobileApplication';
import { Muting } from '../root/Muting';
import { NoticeRouter } from '../root/NoticeRouter';
import { PageRouter } from '../root/PageRouter';
import { screens } from '../screens';
import { createServices } from './createServices';
import { firstServer } from './firstServer';
import { PokerClientBase } from './PokerClientBase';
import { SafeArea } from './SafeArea';

/**
 * Size of the scene in layout units before the device scale. A pad with scale 1.3 gets 1560 x 936.
 */
const SCALE_BOX = { width: 1200, height: 720 };
/** On a tablet, the scene gets more room. Otherwise, everything would only be larger. */
const DEVICE_SCALE: Partial<Record<string, number>> = { tab: 1.18, pad: 1.3 };
const TEXT_SIZES = [20, 22, 25, 27, 30, 50];
const EMOTICON_SIZES = [34];
/**
 * A change to one of these settings makes the application rebuild its money labels.
 */
const MONEY_SETTINGS = ['displayMoneyInWallet', 'displayMoneyOneWallet'];

/** The client for phones, tablets and browsers: its stage, its application, and their connections to the page. */
export abstract class PokerClientMobile extends PokerClientBase {
  /**
   * One instance for the client's whole life, because the web view is given its webPadding object
   * and must see later changes to it.
   */
  private readonly _safeArea = new SafeArea();
  private readonly _muting = new Muting();
  /**
   * Assigned in configurateNetworkService, but started as the last step of startApplication.
   */
  private _navigator!: NavigatorMobile;
  private _web!: FullscreenWebView;
  /**
   * Undefined until configurateApplication runs. Layout and settings events can come earlier, so
   * they use optional access.
   */
  private _application: MobileApplication | undefined;
  private _webOverlay: WebOverlayScreen | undefined;
  /**
   * Stays undefined unless iOS full screen is available; drawLayout skips it then.
   */
  private _safariFsScreen: SafariFSScreen | undefined;
  private _containerTold = false;

  protected getClientType(): CoreClientType {
    return CoreClientType.MOBILE;
  }

  protected getBaseTheme(): string {
    return 'nova';
  }

  protected configurateCore(): void {
    CrossTimeTracer.cut(ContainerCall.TT_MOBILE, 'Core');
    // Without a phone container, as in a plain browser, there is no log service to clean up and
    // the call is skipped.
    phoneContainer()?.logsService.cleanup();
    Object.assign(ScreensMap.classes, screens);
  }

  /**
   * Services of the phone container take precedence. Without them, the server comes from the url
   * parameter and logs go to a SimpleLogsService.
   */
  protected configurateNetworkService(): void {
    const container = phoneContainer();
    createServices(
      container?.urlService ?? firstServer(this._urlParams['url']),
      container?.logsService ?? new SimpleLogsService(),
    );
    // A missing open-link parameter becomes an empty string, not the text 'undefined'.
    this._navigator = new NavigatorMobile(String(this._urlParams['open-link'] ?? ''));
    UrlNavigator.setNavigateController(this._navigator);
    PokerConsoleDebug.init();
  }

  /**
   * Returns false for an invalid stage before the web view or Resolution is set up, so later steps
   * can't rely on either in that case.
   */
  protected async configurateResolution(): Promise<boolean> {
    // Drops the leading sign and reads the rest as hexadecimal: '#102030' becomes 0x102030, which
    // is 1056816.
    const color = Number.parseInt(globalThis.BuildData.backgroundColor.slice(1), 16);
    const stage = await CanvasStage.create(color, Object.values(StageLayerMobile));
    if (!stage.valid) return false;
    const { view: main, container, renderer } = stage.getLayer(StageLayerMobile.MAIN);
    const web = stage.getLayer(StageLayerMobile.WEB).view;
    // Falls back to the main view if the WEB layer has none of its own. The padding is passed by
    // reference, so SafeArea must change this object and not replace it.
    this._web = new FullscreenWebView(stage.application, main!, web ?? main!, this._safeArea.webPadding);
    const scale = DEVICE_SCALE[AppInfo.device.type] ?? 1;
    Resolution.scaleType = Resolution.SCALE_TYPE_BOX;
    Resolution.defaultWidth = SCALE_BOX.width * scale;
    Resolution.defaultHeight = SCALE_BOX.height * scale;
    Resolution.construct(stage, this._web);
    // The PixiJS developer tools look for this global name to inspect the scene.
    Object.assign(globalThis, { __PIXI_APP__: { canvas: main, stage: container, renderer } });
    const toolTip = { theme: this.getBaseTheme(), skin: 'toolTip', style: 'hint' };
    Resolution.toolTip = Object.assign(new ToolTip(), toolTip);
    // Gives the style variables a value on every platform, because SafeArea.refresh returns early
    // outside iOS.
    SafeArea.reset();
    return true;
  }

  protected override configurateLauncher(): void {
    // Uses the screen size if the window still reports a zero width or height.
    const sides = innerWidth && innerHeight ? [innerWidth, innerHeight] : [screen.width, screen.height];
    // Compares long side with long side, so portrait and landscape give the same ratio. For 390 x
    // 844 it is min(844 / 1200, 390 / 720) = 0.54, and a pixel ratio of 3 then registers the fonts
    // at about 1.63.
    const ratio = Math.min(Math.max(...sides) / SCALE_BOX.width, Math.min(...sides) / SCALE_BOX.height);
    // Only texts that are drawn with bitmap fonts need their sizes. All texts need emoticons.
    const sizes = AppSettings.boolean('useBitmapRenderStrategy') ? TEXT_SIZES : [];
    BitmapFonts.registerDefaultSizes(sizes, EMOTICON_SIZES, ratio * devicePixelRatio);
    CrossTimeTracer.cut(ContainerCall.TT_MOBILE, 'Launcher');
    super.configurateLauncher();
  }

  /**
   * True outside the 3D container. Inside it, the launch type must be APPLICATION; if there is no
   * phone container object, the result is false.
   */
  protected validateConnectionRequired(): boolean {
    return !AppInfo.isContainer3D || phoneContainer()?.launch === LaunchType.APPLICATION;
  }

  /**
   * Tells the container at this early point. The later call in startApplication then does nothing.
   */
  protected configurateValidation(): void {
    this.tellContainerOnce();
  }

  protected configurateApplication(connection: SessionResult | undefined): void {
    const application = (this._application = new MobileApplication(createLayers()));
    const overlay = (this._webOverlay = Composite.WebOverlayScreen());
    // Index 0 puts the application behind what is already on the stage.
    Resolution.stage.addElementAt(application, 0);
    Resolution.stage.addElement(overlay, StageLayerMobile.WEB);
    this.drawLayout();
    const router = new PageRouter(application);
    const notices = new NoticeRouter(application, router);
    followWebView(this._web, overlay, application, this._muting);
    bindEmoticons();
    application.refreshAppName();
    // Must be added before initialize below, so that an INIT event sent during that call isn't
    // missed.
    application.addEvent(SimpleCall.INIT, () => this.startApplication(application, router, notices));

    const theme = this.getBaseTheme();
    if (connection?.action === WebSessionAction.LOGGED_IN) {
      // A player who is already logged in goes straight to the lobby; the login page is added as
      // an empty entry.
      application.addEmpty(LoginPage);
      application.initialize(theme, LobbyPage);
    } else {
      // Only a STARTUP result opens the login page without parameters. Any other result, or no
      // connection at all, asks for the update screen.
      const checked = connection?.action === WebSessionAction.STARTUP;
      application.initialize(theme, LoginPage, checked ? undefined : { showUpdateScreen: true });
    }
  }

  protected override eventListenerSettingsRefresh(
    type: string,
    target: unknown,
    keys: readonly string[],
  ): void {
    // The base class handles the event first. A refresh may come before the application exists,
    // and then no label is invalidated.
    super.eventListenerSettingsRefresh(type, target, keys);
    // Runs later, because the money formatter may get this event after this listener.
    if (MONEY_SETTINGS.some(key => keys.includes(key)))
      queueMicrotask(() => this._application?.invalidateComplexLabel());
  }

  /**
   * Refreshes the paddings first, then shrinks and moves the area by them. With a left padding of
   * 44, a size of 1200 x 720 becomes 1156 x 720 at x = 44, y = 0.
   */
  protected override updateBounds(width: number, height: number): void {
    this._safeArea.refresh();
    if (AppInfo.os('ios')) this._application?.tablesSelector.invalidateSize();
    const { top, right, bottom, left } = this._safeArea.screenPadding;
    super.updateBounds(width - left - right, height - top - bottom, left, top);
  }

  protected override drawLayout(): void {
    const { x, y, width, height } = this._bounds;
    // Gives the three views the same rectangle. Those that don't exist yet are skipped, so this
    // can be called at any stage of startup.
    for (const view of [this._webOverlay, this._application, this._safariFsScreen]) {
      view?.setPosition(x, y);
      view?.setSize(width, height);
    }
    super.drawLayout();
  }

  /** Called when the first page is visible. */
  private startApplication(application: MobileApplication, router: PageRouter, notices: NoticeRouter): void {
    this.applicationCreateSuccess();
    application.setWaiting(WaitingType.WAITING_TYPE_ALL, false, false, 'App created');
    const back = new BackButton(application, router);
    Resolution.focus.reaches = target => back.reaches(target);
    // The 3D container reports its back button as a DOM event, while other environments go through
    // the browser's own back navigation. Both end in the same BackButton.
    if (AppInfo.isContainer3D) document.addEventListener(ContainerCall.NATIVE_BACK, () => back.press());
    else followBrowserBack(back, router, this._web);
    followEscape(back, application, router);
    router.start();
    this._muting.followActivity();
    notices.start();
    this.setUpFullScreen();
    if (AppInfo.debugLaunch) followDebugKeys(application, back);
    this.tellContainerOnce();
    this.checkContainer(application);
    // Needed again because setUpFullScreen may just have created the Safari hint, which has no
    // size or position yet.
    this.drawLayout();
    // Comes last, when the pages, notices and back handling are already running.
    this._navigator.start();
  }

  private setUpFullScreen(): void {
    // Neither the container nor an app started from the home screen counts as a browser here, so
    // Android's full screen setup is skipped for both.
    const inBrowser = !AppInfo.isContainer3D && !AppInfo.browser.standalone;
    if (AppInfo.os('android') && Resolution.fullScreenAvailable() && inBrowser)
      Resolution.setupFullScreenAndroid();
    if (!AppInfo.iOSFullScreenAvailable()) return;
    Resolution.setupFullScreenIOS(true);
    const hint = (this._safariFsScreen = Composite.SafariFSScreen({ theme: this.getBaseTheme() }));
    // The hint is visible while the client isn't in full screen. It runs on each FULL_SCREEN event
    // and once at the end for the initial state.
    const follow = () => hint[Resolution.isFullScreen ? 'hide' : 'show']();
    Resolution.stage.addElement(hint, StageLayerMobile.OVERLAY);
    Resolution.stage.addEvent(ResolutionCall.FULL_SCREEN, () => (follow(), this.drawLayout()));
    follow();
  }

  private checkContainer(application: MobileApplication): void {
    // Without a container both values are undefined, so neither check below does anything.
    const { firebaseManager: push, appAvailable } = phoneContainer() ?? {};
    // Asks for a new token only if push exists on this device but notifications aren't enabled
    // yet.
    if (AppInfo.os('ios') && push?.isAvailable && !push.isNotificationEnabled) {
      this.log('Check the push token');
      push.updateToken();
    }
    if (AppInfo.os('android') && appAvailable?.hasOldApp) {
      const text = '{locale|STR_HAS_OLD_APPLICATION}';
      application.notification.showNotification(
        NotificationType.ANY,
        NotificationState.ERROR,
        NotificationPriority.MEDIUM,
        text,
      );
    }
  }

  private tellContainerOnce(): void {
    // The flag is set after the call, so if tellContainerReady throws, the next call tries again.
    if (!this._containerTold) this.tellContainerReady();
    this._containerTold = true;
  }
}
