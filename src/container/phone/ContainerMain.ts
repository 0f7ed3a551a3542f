/*
 * Runs the container's start page, from the ready event of the device to the opening of the
 * client's page. It stores the settings and the version for that page, checks the network, and
 * then asks the servers for update information while a timer runs. Whichever finishes first calls
 * startApplication, and later calls have no effect. The result travels to the client's page
 * through storage and through the parameters of its address. Errors on the way end in a message on
 * this page.
 */
import { ContainerCall } from '../../core/container/ContainerCall';
import { ContainerConsole } from '../../core/container/ContainerConsole';
import { ClientType, CrossData, LaunchType, StoreType } from '../../core/container/CrossData';
import { CrossTimeTracer } from '../../core/container/CrossTimeTracer';
import { VersionUtils, type VersionRecord } from '../../core/container/VersionUtils';
import { coreFolder, coverWhileStarting, openWindowsInApp, storage, uncover, whereWeAre } from './bothPages';
import type { ClientData, ShippedVersion } from './ClientData';
import { ClientUrlService } from './ClientUrlService';
import { ContainerLocales } from './ContainerLocales';
import { ClientLogsService } from './files/ClientLogsService';
import { FileService } from './files/FileService';
import { SimpleFileService } from './files/SimpleFileService';
import { native } from './Native';
import { ConnectionManager } from './services/ConnectionManager';
import { PowerService } from './services/PowerService';

/**
 * Package types that are not listed here leave the store type undefined.
 */
const STORE_TYPES: Partial<Record<string, string>> = {
  'app-store': StoreType.APP_STORE,
  'ad-hoc': StoreType.AD_HOC,
};

/** Maximum time that the last log lines may delay the client, in milliseconds. */
const LOG_WAIT = 200;

const mark = (name: string) => CrossTimeTracer.cut(ContainerCall.TT_MOBILE, name);
const pretty = (record: object) => ContainerConsole.prettyParsObject(record, '  ');

/** Encodes only characters that would end a parameter, so that normal addresses stay readable. */
const asParameter = (text: string) => text.replace(/[%&#=]/g, encodeURIComponent);

/**
 * Start page of the container. It finds a server that answers, chooses the type of launch, and opens the
 * client.
 */
export class ContainerMain {
  /**
   * In milliseconds. After this time the client starts without update information.
   */
  static readonly VERSION_CHEK_TIMEOUT = 10_000;

  private readonly _files = new SimpleFileService();
  /**
   * Undefined until the version has been read, so an earlier failure must be shown without it.
   */
  private _logs: ClientLogsService | undefined;
  private _urls!: ClientUrlService;
  /** True once the type of launch is chosen. */
  private _appStart = false;
  /** True if this page stays open and shows a message. */
  private _appReady = false;

  constructor(private readonly _client: ClientData) {
    // An event listener ignores a returned promise, so a failure has to be caught here to reach
    // the player.
    const start = () => void this.configurate().catch((error: unknown) => this.fail(error));
    document.addEventListener(ContainerCall.NATIVE_DEVICE_READY, start, true);
    CrossTimeTracer.start(ContainerCall.TT_MOBILE);
  }

  async configurate(): Promise<void> {
    const client = this._client;
    FileService.configurate(client.type);
    ContainerLocales.locale =
      storage.getItem(`${client.siteId}/mobile/${ContainerLocales.LOCALE_SETTING_KEY}`) ??
      ContainerLocales.LOCALE_DEFAULT;
    // Keeps a root that the settings already have. Both fields must be filled in before the record
    // is stored, because ContainerApplication reads it from there.
    client.root ??= `${native().files.applicationFolder}www/`;
    client.storeType ??= STORE_TYPES[client.packageType ?? ''];
    storage.setItem(CrossData.CLIENT, JSON.stringify(client));
    const version = (await VersionUtils.local('version.json')) as ShippedVersion;
    storage.setItem(CrossData.VERSION, JSON.stringify(version));
    const logId = ClientLogsService.generateStorageId(
      version.current ?? version.version ?? '',
      client.siteId,
    );
    // Written at each start. The client's page takes over this id for its own log.
    storage.setItem(ClientLogsService.STORAGE_LOG_ID, logId);
    this._logs = new ClientLogsService(coreFolder(client), logId, this._files);
    this.log(`Device ready ${whereWeAre()}`);
    openWindowsInApp(this);
    document.addEventListener(ContainerCall.NATIVE_PAUSE, () => this.eventListenerAppPause());
    document.addEventListener(ContainerCall.NATIVE_RESUME, () => this.eventListenerAppResume());
    coverWhileStarting(client, false);
    // Log only the names of these fields, because they contain the attribution service's key.
    const told = { ...client, ...(client.appsFlyer && { appsFlyer: Object.keys(client.appsFlyer).join() }) };
    this.log(`Client init:\n${pretty(told)}Version:\n${pretty(version)}`);
    this._urls = new ClientUrlService(client.siteId, client.urls);
    mark('device ready');
    const network = new ConnectionManager();
    // Must be complete before checkUpdate reads the online state.
    await network.configurate();
    mark('connection check');
    if (PowerService.isAvailable) PowerService.acquire();
    mark('cache check');
    // Removes the results of the last start, so that the client cannot take them for those of this
    // one.
    storage.removeItem(CrossData.LAUNCH);
    storage.removeItem(CrossData.UPDATE);
    // Slow servers must not hold up the player. The search itself is not stopped; it ends when it
    // sees that the application has started.
    const timer = setTimeout(() => {
      this.log(`Start application on timeout ${ContainerMain.VERSION_CHEK_TIMEOUT}`);
      this.startApplication(version);
    }, ContainerMain.VERSION_CHEK_TIMEOUT);
    // Clears the timer on failure too, otherwise the application could start after the error
    // message.
    await this.checkUpdate(version, network).finally(() => clearTimeout(timer));
  }

  startApplication(version: VersionRecord, update?: VersionRecord): void {
    // The timer and the search can both get here. Only the first call counts.
    if (this._appStart) return;
    this._appStart = true;
    // An error in a call from the timer would not reach the catch in the constructor, so it is
    // handled here.
    try {
      mark('version check');
      // If this returns true, the page stays open and no client is started from here.
      if (VersionUtils.processExternal(this._client.type, update)) return this.finish();
      const newer = VersionUtils.compare(version, update);
      // The record is stored only together with the launch type CONTAINER_UPDATE.
      if (newer) storage.setItem(CrossData.UPDATE, JSON.stringify(update));
      storage.setItem(CrossData.LAUNCH, newer ? LaunchType.CONTAINER_UPDATE : LaunchType.APPLICATION);
      this.navigateToApplication();
    } catch (error) {
      this.fail(error);
    }
  }

  navigateToApplication(): void {
    const { appHtml = 'index.htm', root = '' } = this._client;
    const address = `application/${appHtml}?url=${asParameter(this._urls.validUrl)}&root=${asParameter(root)}`;
    this.log(`Navigate to application, url=${address}`);
    // Goes on as soon as the log is written or the time is up. Without a log, the race is over at
    // once.
    Promise.race([this._logs?.flush(), new Promise(done => setTimeout(done, LOG_WAIT))])
      .then(() => location.replace(address))
      .catch((error: unknown) => this.fail(error));
  }

  showError(message: string): void {
    ContainerConsole.error(`Application launch failed, ${message}.`, this);
    // Removes the cover first, because it would hide the message.
    this.finish();
    const element = Object.assign(document.createElement('div'), { id: 'message', textContent: message });
    document.getElementById('block')?.replaceChildren(element);
  }

  eventListenerAppPause(): void {
    this.log('App Pause');
    coverWhileStarting(this._client, this._appReady);
  }

  eventListenerAppResume(): void {
    this.log('App Resume');
    coverWhileStarting(this._client, this._appReady);
  }

  /** Loads the update information. Android tries all servers, iOS only the first one. */
  private async checkUpdate(version: ShippedVersion, network: ConnectionManager): Promise<void> {
    const urls = this._urls;
    // Checked again before each server, so losing the connection during the search leads to the
    // offline start below.
    while (network.online) {
      const server = await urls.nextUrl();
      if (!server) {
        // Needed although nextUrl has already ended the search: it lets the next pass ask the
        // operator again.
        urls.failed();
        this.log('Start application on failed update info');
        return this.startApplication(version);
      }
      const path = `${version.updateConfigUrl}?${Date.now()}`;
      const update = await VersionUtils.load(path.startsWith('http') ? path : `${server}/${path}`);
      // The timer has started the application during this request, so the late answer is dropped.
      if (this._appStart) return urls.failed();
      // On Android the next server gets its turn. Other types go on to start without update
      // information.
      if (!update && this._client.type === ClientType.ANDROID) continue;
      if (update) {
        // Makes this server the valid one, which navigateToApplication then passes to the client.
        // After failed, the earlier valid server is passed instead.
        urls.success(server);
        this.log(`Update:\n${pretty(update)}`);
      } else urls.failed();
      this.log('Start application on success update info');
      return this.startApplication(version, update);
    }
    this.log('Internet offline navigate to app');
    // This path does not go through startApplication, so it has to store the launch type itself.
    storage.setItem(CrossData.LAUNCH, LaunchType.CONNECTION);
    this.navigateToApplication();
  }

  private fail(error: unknown): void {
    ContainerConsole.error(`Start failed: ${String(error)}`, this);
    this.showError(ContainerLocales.getMessage('ERROR_INFO'));
  }

  private finish(): void {
    // From now on a pause or resume treats this page as one that is ready, with a message to show.
    this._appReady = true;
    uncover();
  }

  private log(text: string): void {
    ContainerConsole.info(text, this);
  }
}
