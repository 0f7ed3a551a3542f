// The parts of the native containers that the services use. A container may host the page.
import type { VersionRecord } from '../core/container/VersionUtils';
import { AppInfo } from '../core/environment/AppInfo';
import { page } from '../core/environment/page';
import type { IEventCaller } from '../core/events/Interfaces';

export interface GeoLocation {
  readonly country?: string;
  readonly city?: string;
}

/** The phone container's list of server addresses. */
export interface UrlService {
  readonly validUrl: string;
  /** True if the operator lists this address. Any other address was typed by the player. */
  knows(url: string): boolean;
  /** Returns an empty string if no address is left to try. */
  nextUrl(): Promise<string>;
  /** True if the player may type an address. */
  askLoginUrl(): boolean | Promise<boolean>;
  success(url: string, location?: GeoLocation): void;
  failed(): void;
}

export interface LogsService {
  /** Returns a zip archive. It is encrypted unless the password is empty. */
  generateLogsPack(password?: string): Promise<Uint8Array<ArrayBuffer> | ArrayBuffer | Blob>;
  /** Deletes only the oldest logs, unless `mode` says otherwise. */
  cleanup(mode?: 'old' | 'full'): unknown;
}

export interface PushManager extends IEventCaller {
  readonly isAvailable: boolean;
  readonly isNotificationEnabled: boolean;
  readonly deviceToken: string;
  releaseBackgroundQueue(): void;
  logEvent(name: string, parameters?: object): void;
  requestNotificationPermissions(): unknown;
  updateToken(): unknown;
}

/** Tells the operator which advertisement led to an installation. */
export interface AttributionManager {
  setShortUserId(id: string): void;
  /** Adds "shortId" to the parameters if it is known. */
  logEvent(name: string, parameters: Record<string, unknown>): void;
  getUID(): Promise<string>;
  getAppId(): string | undefined;
}

/** The phone's built-in view for web pages. */
export interface NativeBrowserView {
  isAvailable(answer: (available: boolean) => void): void;
  show(
    options: { url: string; [option: string]: unknown },
    status: (report: { event?: string }) => void,
    failure: (report: unknown) => void,
  ): void;
  hide(): void;
}

/** Window of the in-app browser. Raises "loadstop", "message" and "exit". */
export interface InAppWindow extends Pick<EventTarget, 'addEventListener' | 'removeEventListener'> {
  executeScript(script: { code: string }): void;
  close(): void;
}

/** A newer version of the container, and where to get it. */
export interface UpdateRecord extends VersionRecord {
  readonly label?: string;
  readonly updateApplicationUrl?: string;
  /** Address at which the store reports its newest release. "${bundleId}" stands for the application's id. */
  readonly itunesLookupUrl?: string;
}

/** The phone's share sheet. Raises "complete" or "error". */
export interface SharingManager extends IEventCaller {
  readonly isAvailable: boolean;
  socialShare(dataAddress: string): void;
}

export interface PhoneContainer {
  readonly version: VersionRecord | undefined;
  readonly update: UpdateRecord | undefined;
  /**
   * `clientType` is a `ClientType`, `storeType` a `StoreType`. `appId` is the application's id in that store.
   */
  readonly clientType: string;
  readonly storeType: string | undefined;
  readonly appId: string;
  /** Raises "change". */
  readonly connectionManager: IEventCaller & { readonly online: boolean };
  readonly osVersion: string;
  readonly urlService: UrlService;
  readonly logsService: LogsService;
  readonly dataManager?: {
    getString(name: string): string | null | undefined;
    setString(name: string, value: string): unknown;
    /** True while the permission is missing. */
    statusStoragePermission(): Promise<boolean>;
    requestStoragePermission(): Promise<boolean>;
  };
  readonly cameraManager: IEventCaller & { takePhoto(): void };
  readonly socialSharingManager: SharingManager;
  readonly firebaseManager?: PushManager;
  readonly appsFlyerManager?: AttributionManager;
  readonly appAvailable?: { readonly hasOldApp: boolean | undefined };
  readonly nativeView?: NativeBrowserView | undefined;
  readonly inAppBrowser: { open(url: string, target: string, options: string): InAppWindow };
  /** A `LaunchType`. */
  readonly launch: string | undefined;
  /** Loads the container's start page, which picks a server and launches the client again. */
  backToContainer(): void;
  exit(): void;
}

export interface DesktopContainer {
  readonly osVersion: string;
  readonly windowManager?: { onConnect(): void };
  readonly notificationManager?: IEventCaller & { removeEvents(type?: string): void };
}

export const phoneContainer = (): PhoneContainer | undefined =>
  AppInfo.isContainer3D ? (page.Container3D as PhoneContainer) : undefined;

export const desktopContainer = (): DesktopContainer | undefined =>
  AppInfo.isDesktop3D ? (page.Desktop3D as DesktopContainer) : undefined;
