import { parseUrlParams } from '../addresses/parseUrlParams';
import { QVLog } from '../log/QVLog';
import { convertText } from '../utils/convertText';
import { StringUtils } from '../utils/StringUtils';
import { ContainerMarkers, DEBUG_DOMAINS } from './buildMarkers';
import { CoreClientType } from './CoreClientType';
import { detectBrowser, type BrowserInfo } from './detectBrowser';
import { detectDevice, type DeviceInfo } from './detectDevice';
import { DeviceType } from './DeviceType';
import { GameClientTarget } from './GameClientTarget';
import { GameClientType } from './GameClientType';
import { page } from './page';

/** Name of the page parameter that is always read as text, even if it looks like a number. */
export const PokerUrlDataID = 'ID';

const FIRST_IOS_WITH_SHARE = 15;
const LAST_IOS_WITH_BLOB_WORKERS = 15;

let coreClientType: CoreClientType | undefined;
let coreUserAgent = '';
let userAgentPrefix = '';
let mainWindow: Window | undefined;

/** Facts about the environment of the client. `construct` sets them once, at the start. */
export class AppInfo {
  static siteId = '';
  static appName = '';

  static mobile = true;
  static desktop = false;
  /** True if the phone container hosts the page, with or without its native bridge. */
  static isContainer = false;
  /** True if the phone container hosts the page and has its native bridge. */
  static isContainer3D = false;
  static isDesktopContainer = false;
  static isDesktop3D = false;
  static debugLaunch = false;
  static debugDomain = false;

  static device: DeviceInfo = detectDevice({
    userAgent: '',
    platform: '',
    touchPoints: 0,
    screenWidth: 0,
    screenHeight: 0,
    pixelRatio: 1,
  });
  static browser: BrowserInfo = { type: 'other', version: { major: 0 } };

  static construct(clientType: CoreClientType, siteId: string, appName: string): void {
    const { navigator = {}, screen = {}, location } = page;
    coreClientType = clientType;
    coreUserAgent = navigator.userAgent ?? '';
    AppInfo.siteId = siteId;
    AppInfo.appName = appName;
    const container = AppInfo.detectContainers();
    AppInfo.validateDebugDomain(location?.hostname ?? '');
    AppInfo.debugLaunch = !!location?.pathname.includes('debug.html');
    const params = AppInfo.debugLaunch || AppInfo.isContainer3D ? AppInfo.getUrlParams() : {};
    if (params.debugLaunch) AppInfo.debugLaunch = true;
    AppInfo.desktop = clientType === CoreClientType.DESKTOP;
    AppInfo.mobile = !AppInfo.desktop;

    const device = detectDevice({
      userAgent: coreUserAgent,
      platform: navigator.platform ?? '',
      touchPoints: navigator.maxTouchPoints ?? 0,
      screenWidth: screen.width ?? 0,
      screenHeight: screen.height ?? 0,
      pixelRatio: page.devicePixelRatio || 1,
    });
    AppInfo.device = device;
    if (params.device) device.type = String(params.device) as DeviceType;
    const standalone =
      !!page.matchMedia?.('(display-mode: standalone)').matches ||
      (AppInfo.group('apple') && !!navigator.standalone);
    AppInfo.browser = detectBrowser(coreUserAgent, device, standalone);
    if (container) AppInfo.browser.container = container;
    if (AppInfo.os(['ios', 'android']) && !params.mobileEmulation) device.platform = 'mobile';
    else if (AppInfo.os(['mac', 'linux', 'windows'])) device.platform = 'desktop';
    // A tablet that reports itself as a Mac keeps the type of its screen.
    const onDesk = device.platform === 'desktop' && !AppInfo.group('iPad');
    if (onDesk && !params.device && clientType === CoreClientType.MOBILE) device.type = DeviceType.NOTE;
    AppInfo.logSystemInfo();
  }

  static get clientType(): GameClientType {
    return AppInfo.choose(GameClientType.HTML5_CASINO, {
      shell: [GameClientType.WIN, GameClientType.MAC],
      phone: [GameClientType.IOS, GameClientType.ANDROID],
      page: [GameClientType.HTML5_MOBILE, GameClientType.HTML5_DESKTOP],
    });
  }

  static get clientTarget(): GameClientTarget {
    return AppInfo.choose(GameClientTarget.CASINO, {
      shell: [GameClientTarget.WIN, GameClientTarget.MAC],
      phone: [GameClientTarget.IOS, GameClientTarget.ANDROID],
      page: [GameClientTarget.MOBILE, GameClientTarget.DESKTOP],
    });
  }

  static get userAgent(): string {
    return userAgentPrefix + coreUserAgent;
  }

  static setUserAgentPrefix(prefix: string): void {
    userAgentPrefix = prefix;
  }

  /** True if the archive library must run in its worker form. */
  static get useZBlobWorkers(): boolean {
    const { major } = AppInfo.device.version;
    return AppInfo.os('ios') && major >= 1 && major <= LAST_IOS_WITH_BLOB_WORKERS;
  }

  /**
   * The window that coordinates all windows of the client: the opener of a table or tool window, otherwise
   * this one.
   */
  static get main(): Window {
    return (mainWindow ??= ownOpener() ?? (globalThis as unknown as Window));
  }

  static os(name: string | readonly string[]): boolean {
    const { os } = AppInfo.device;
    return os !== undefined && (typeof name === 'string' ? os === name : name.includes(os));
  }

  static group(name: string): boolean {
    return AppInfo.device.groups.includes(name);
  }

  static platform(name: string): boolean {
    return AppInfo.device.platform === name;
  }

  /** True on a phone or tablet. Most iPads report themselves as a Mac, and other checks treat them as one. */
  static get handheld(): boolean {
    return AppInfo.platform('mobile') || AppInfo.group('iPad');
  }

  /** Sets `debugDomain` from a host name or a server address. */
  static validateDebugDomain(address: string): void {
    const host = hostOf(address);
    AppInfo.debugDomain = DEBUG_DOMAINS.some(domain => host === domain || host.endsWith(`.${domain}`));
  }

  /** Returns the parameters of the page address. Texts that look like booleans or numbers are converted. */
  static getUrlParams(): Record<string, unknown> {
    const { location, debugParams } = page;
    const params: Record<string, unknown> =
      AppInfo.debugLaunch && debugParams
        ? { ...debugParams }
        : {
            ...parseUrlParams(location?.hash.slice(1) ?? ''),
            ...parseUrlParams(location?.search.slice(1) ?? ''),
          };
    for (const [name, value] of Object.entries(params)) {
      const converted = typeof value === 'string' ? convertText(value) : value;
      if (name !== PokerUrlDataID || typeof converted === 'boolean') params[name] = converted;
    }
    return params;
  }

  static getRealOrientation(): string {
    const orientation = page.screen?.orientation;
    if (AppInfo.os('ios')) {
      // On iOS, the older angle is right if the two differ.
      const angle = ((page.orientation ?? 0) + 360) % 360;
      if (angle && orientation && orientation.angle !== angle) {
        return angle === 90
          ? 'landscape-primary'
          : angle === 270
            ? 'landscape-secondary'
            : 'portrait-secondary';
      }
    }
    return orientation?.type ?? 'portrait-primary';
  }

  static iOSFullScreenAvailable(): boolean {
    const { browser } = AppInfo;
    const iPhone = AppInfo.mobile && AppInfo.os('ios') && !AppInfo.group('iPad');
    return iPhone && !browser.standalone && !AppInfo.isContainer && browser.type === 'safari';
  }

  static shareImageAvailable(): boolean {
    if (AppInfo.os('windows') || (AppInfo.os('android') && AppInfo.browser.firefox)) return false;
    if (AppInfo.os('ios') && AppInfo.device.version.major < FIRST_IOS_WITH_SHARE) return false;
    return typeof page.navigator?.share === 'function';
  }

  static clipboardInputSupported(): boolean {
    return AppInfo.platform('mobile') && !!page.navigator?.clipboard;
  }

  static toString(): string {
    return '[- AppInfo -]';
  }

  /** Sets the container flags and returns the kind of container. */
  private static detectContainers(): string | undefined {
    const agent = coreUserAgent.toLowerCase();
    AppInfo.isContainer = agent.includes(ContainerMarkers.PHONE);
    AppInfo.isContainer3D = agent.includes(ContainerMarkers.PHONE_BRIDGE) && !!page.Container3D;
    AppInfo.isDesktopContainer = agent.includes(ContainerMarkers.DESKTOP);
    AppInfo.isDesktop3D = agent.includes(ContainerMarkers.DESKTOP_BRIDGE) && !!page.Desktop3D;
    if (AppInfo.isDesktop3D) return 'Desktop3D';
    if (AppInfo.isDesktopContainer) return 'Desktop';
    if (AppInfo.isContainer3D) return 'Container3D';
    return AppInfo.isContainer ? 'Container' : undefined;
  }

  /**
   * Chooses a value by the host of the page. The first of each pair is for Windows, iOS or the mobile client.
   */
  private static choose<T>(casino: T, hosts: Record<'shell' | 'phone' | 'page', readonly [T, T]>): T {
    if (coreClientType === CoreClientType.CASINO) return casino;
    if (AppInfo.isDesktopContainer) return hosts.shell[AppInfo.os('windows') ? 0 : 1];
    if (AppInfo.isContainer3D) return hosts.phone[AppInfo.os('ios') ? 0 : 1];
    return hosts.page[AppInfo.mobile ? 0 : 1];
  }

  private static logSystemInfo(): void {
    const tags = [AppInfo.debugLaunch && 'launch', AppInfo.debugDomain && 'domain'].filter(Boolean);
    const title = `System info${tags.length ? ` [debug/${tags.join(',')}]` : ''}`;
    const lines = [
      `Location: ${page.location?.href}`,
      `User agent (${page.navigator?.language}): ${coreUserAgent}`,
      `Browser info: ${StringUtils.objectToPrettyString(AppInfo.browser)}`,
      `Device info: ${StringUtils.objectToPrettyString(AppInfo.device)}`,
    ];
    QVLog.info(StringUtils.blockComments(title, lines.join('\n')), AppInfo);
  }
}

function hostOf(address: string): string {
  try {
    return new URL(address.includes('://') ? address : `http://${address}`).hostname;
  } catch {
    return '';
  }
}

/** Returns the opener if the client itself opened this window. Such a window has a parameter "id". */
function ownOpener(): Window | undefined {
  const { location, opener } = page;
  if (!location || !opener) return undefined;
  const names = [location.search, location.hash].flatMap(text => Object.keys(parseUrlParams(text.slice(1))));
  if (!names.some(name => name.toLowerCase() === 'id')) return undefined;
  try {
    // Reading the address of a window from another origin throws an error.
    return opener.location.origin === location.origin ? opener : undefined;
  } catch {
    return undefined;
  }
}
