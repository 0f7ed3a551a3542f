/*
 * Gives the client access to the phone's functions and reacts to the phone's events while the
 * client runs. The constructor reads the records that the start page has put in storage, and the
 * rest waits for the event that the device is ready. Then configurate runs in one go: it adds the
 * listeners, opens the log, creates the services and hides the status bar. Until the client
 * reports that it is ready, pausing and resuming may cover the page; after that the cover is taken
 * away.
 */
import { parseUrlParams } from '../../core/addresses/parseUrlParams';
import { ContainerCall } from '../../core/container/ContainerCall';
import { ContainerConsole } from '../../core/container/ContainerConsole';
import { CrossData } from '../../core/container/CrossData';
import { CrossTimeTracer } from '../../core/container/CrossTimeTracer';
import type { VersionRecord } from '../../core/container/VersionUtils';
import { ownFolder } from '../ownFolder';
import {
  coreFolder,
  coverWhileStarting,
  isIOS,
  openWindowsInApp,
  storage,
  uncover,
  whereWeAre,
} from './bothPages';
import type { ClientData } from './ClientData';
import { ClientUrlService } from './ClientUrlService';
import { ClientLogsService } from './files/ClientLogsService';
import { FileService } from './files/FileService';
import { SimpleFileService } from './files/SimpleFileService';
import { native, type NativeBrowser, type NativeSheet } from './Native';
import { AppAvailable } from './services/AppAvailable';
import { AppsFlyerManager } from './services/AppsFlyerManager';
import { CameraManager } from './services/CameraManager';
import { ConnectionManager } from './services/ConnectionManager';
import { ContainerClipboard } from './services/ContainerClipboard';
import { DataManager } from './services/DataManager';
import { FirebaseManager } from './services/FirebaseManager';
import { PowerService } from './services/PowerService';
import { SocialSharingManager } from './services/SocialSharingManager';

/**
 * Time between showing and hiding the bar, in milliseconds.
 */
const STATUS_BAR_BLINK = 50;

/**
 * These events are only logged. The keys are the event types that listen registers on the window.
 */
const KEYBOARD_LINES: Record<string, (event: Event & { keyboardHeight?: number }) => string> = {
  [ContainerCall.KEYBOARD_WILL_SHOW]: event => `Keyboard Will Show, height=${event.keyboardHeight}`,
  [ContainerCall.KEYBOARD_WILL_HIDE]: () => 'Keyboard Will Hide',
  [ContainerCall.KEYBOARD_DID_SHOW]: () => 'Keyboard Did Show',
  [ContainerCall.KEYBOARD_DID_HIDE]: () => 'Keyboard Did Hide',
};

/**
 * A missing key gives undefined, even if T does not say so. The start page stores the client and
 * version records before it opens this page.
 */
const record = <T>(key: string) => (JSON.parse(storage.getItem(key) ?? 'null') ?? undefined) as T;

/** `Container3D`: the client's interface to the phone. Its services exist after "deviceready". */
export class ContainerApplication {
  readonly launch = storage.getItem(CrossData.LAUNCH) ?? undefined;
  readonly version = record<VersionRecord>(CrossData.VERSION);
  /**
   * Undefined unless the start page chose an update of the container, because it removes the old
   * record at each start.
   */
  readonly update = record<VersionRecord | undefined>(CrossData.UPDATE);
  osVersion = '';
  urlService!: ClientUrlService;
  /**
   * launchWhenReady takes this field as the sign that all services exist. That holds because
   * configurate sets it and creates the others without a pause between.
   */
  logsService!: ClientLogsService;
  dataManager!: DataManager;
  firebaseManager!: FirebaseManager;
  /**
   * Exists only if the settings have a section for it.
   */
  appsFlyerManager?: AppsFlyerManager;
  appAvailable!: AppAvailable;
  cameraManager!: CameraManager;
  socialSharingManager!: SocialSharingManager;
  connectionManager!: ConnectionManager;

  /**
   * Read once from storage. The start page has already filled in root and storeType.
   */
  private readonly _client = record<ClientData>(CrossData.CLIENT);
  /**
   * Handed to coverWhileStarting at each pause and resume, and set once the client is ready.
   */
  private _appReady = false;
  private _containerPath = '';

  constructor() {
    // Listens in the capture phase, which comes first. launchWhenReady waits for the same event
    // without capture, so the services exist before the client starts.
    document.addEventListener(ContainerCall.NATIVE_DEVICE_READY, () => this.configurate(), true);
    CrossTimeTracer.cut(ContainerCall.TT_MOBILE, 'native application start');
  }

  get clientType(): string {
    return this._client.type;
  }

  get storeType(): string | undefined {
    return this._client.storeType;
  }

  get appId(): string {
    return this._client.appId;
  }

  get inAppBrowser(): NativeBrowser {
    return native().inAppBrowser;
  }

  get nativeView(): NativeSheet | undefined {
    return native().sheet;
  }

  showKeyboard(): void {
    this.log('Manual show Keyboard');
    native().keyboard.show();
  }

  exit(): void {
    this.log('App Exit');
    native().exit();
  }

  backToContainer(): void {
    this.log(`Back to container ${this._containerPath}`);
    // Replaces the entry in the history, so that going back does not return to the client.
    location.replace(this._containerPath);
  }

  private configurate(): void {
    const client = this._client;
    this.listen();
    openWindowsInApp(this);
    // The plugin may be absent. Then the call on undefined throws, which is caught here like an
    // error of the plugin itself.
    try {
      native().navigationBar!.autoHide();
    } catch {
      this.log('Navigation bar plugin is not supported.');
    }
    FileService.configurate(client.type);
    // Uses the id that the start page has stored, so that both pages log under the same id. A new
    // one is made only if none is stored.
    const logId =
      storage.getItem(ClientLogsService.STORAGE_LOG_ID) ||
      ClientLogsService.generateStorageId(this.version.current ?? '', client.siteId);
    storage.setItem(ClientLogsService.STORAGE_LOG_ID, logId);
    this.logsService = new ClientLogsService(coreFolder(client), logId, new SimpleFileService());
    this.log(`${this.constructor.name} device ready ${whereWeAre()}`);
    if (isIOS(client)) coverWhileStarting(client, false);
    this.createServices();
    // Example: for a page in /www/application/ with root /www/, this is /www/main.html. Without an
    // accepted root, the path is relative to this page.
    this._containerPath = `${ownFolder(parseUrlParams(location.search.slice(1))['root']) ?? '../'}main.html`;
    const { platform, version, apiLevel } = native().device;
    // Example: "Android 13, API 33". Other platforms have no API level in the text.
    this.osVersion = `${platform} ${version}${platform === 'Android' ? `, API ${apiLevel}` : ''}`;
    native().statusBar.hide();
    if (PowerService.isAvailable) PowerService.acquire();
  }

  private listen(): void {
    const { NATIVE_PAUSE, NATIVE_RESUME, APP_READY, REMOVE_STATUS_BAR, ORIENTATION_CHANGE } = ContainerCall;
    document.addEventListener(NATIVE_PAUSE, () => this.eventListenerAppPause());
    document.addEventListener(NATIVE_RESUME, () => this.eventListenerAppResume());
    document.addEventListener(APP_READY, () => this.eventListenerAppReady(), true);
    document.addEventListener(REMOVE_STATUS_BAR, () => this.eventListenerRemoveStatusBar(), true);
    for (const [type, line] of Object.entries(KEYBOARD_LINES))
      window.addEventListener(type, event => this.log(line(event)));
    // Hides the bar again after each turn of the device.
    window.addEventListener(ORIENTATION_CHANGE, () => {
      this.log('Orientation changed');
      native().statusBar.hide();
    });
  }

  private createServices(): void {
    const client = this._client;
    this.dataManager = new DataManager(coreFolder(client));
    // The browser's own clipboard property has only a getter on the prototype, so a plain
    // assignment would not replace it.
    Object.defineProperty(navigator, 'clipboard', { value: new ContainerClipboard(), configurable: true });
    this.firebaseManager = new FirebaseManager();
    this.connectionManager = new ConnectionManager();
    this.cameraManager = new CameraManager();
    this.socialSharingManager = new SocialSharingManager();
    // The new address service may delete the server that the start page has just found.
    const found = storage.getItem(ClientUrlService.STORE_VALID_LOGIN_URL);
    this.urlService = new ClientUrlService(client.siteId, client.urls);
    // Puts the server back in memory and in storage. No place is given, so the stored location
    // stays.
    if (found) this.urlService.success(found);
    this.appAvailable = new AppAvailable(client);
    if (client.appsFlyer) this.appsFlyerManager = new AppsFlyerManager(client.type, client.appsFlyer);
  }

  private eventListenerAppPause(): void {
    this.log('App Pause');
    coverWhileStarting(this._client, this._appReady);
  }

  /**
   * Mirrors the pause handler, and also asks for the power lock again and, on iOS, hides the
   * status bar.
   */
  private eventListenerAppResume(): void {
    if (PowerService.isAvailable) PowerService.acquire();
    this.log('App Resume');
    coverWhileStarting(this._client, this._appReady);
    if (isIOS(this._client)) this.eventListenerRemoveStatusBar();
  }

  private eventListenerAppReady(): void {
    CrossTimeTracer.cut(ContainerCall.TT_MOBILE, 'application complete');
    this.log(`App Ready\n\n${CrossTimeTracer.stop(ContainerCall.TT_MOBILE)}`);
    // Set before the cover is removed, so that a later pause is handled as that of a running
    // client.
    this._appReady = true;
    uncover();
  }

  /** Hides a status bar that the system has brought back. This only works if the bar is shown first. */
  private eventListenerRemoveStatusBar(): void {
    this.log('Remove status bar start');
    native().statusBar.show();
    setTimeout(() => {
      this.log('Remove status complete');
      native().statusBar.hide();
    }, STATUS_BAR_BLINK);
  }

  private log(text: string): void {
    ContainerConsole.info(text, this);
  }
}
