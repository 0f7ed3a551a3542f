// Interfaces to the phone, one for each native service. See docs/container.md.

export type EntryType = 'FILE' | 'DIRECTORY';

/**
 * Errors are objects with a standard file-error code, where 1 means "not found". Paths of folders end in a
 * slash.
 */
export interface NativeFiles {
  readonly applicationFolder: string;
  readonly dataFolder: string;
  readonly documentsFolder: string;
  typeOf(path: string): Promise<EntryType>;
  list(folder: string): Promise<{ name: string; type: EntryType }[]>;
  /** The parent folder must exist. */
  createFolder(path: string): Promise<void>;
  /** The address must be one that the web view can load. */
  read(address: string): Promise<Blob>;
  /** `write` and `append` create a missing file. The folder must exist. */
  write(path: string, content: Blob): Promise<void>;
  append(path: string, text: string): Promise<void>;
  /** Also deletes the content of a folder. */
  remove(path: string): Promise<void>;
}

export interface Showable {
  show(): void;
  hide(): void;
}

/**
 * Window of the in-app browser. Raises "loadstop", "message" and "exit". A script in its page sends a message
 * with `containerChannel.postMessage`. The event contains `data` and, as in a browser, the `origin` of the
 * page.
 */
export interface NativeWindow extends Pick<EventTarget, 'addEventListener' | 'removeEventListener'> {
  executeScript(script: { code: string }): void;
  close(): void;
}

export interface NativeBrowser {
  /** The target "_system" opens the phone's own browser. */
  open(address: string, target?: string, features?: string): NativeWindow;
}

/** The phone's built-in view for web pages. Reports the events "opened" and "closed". */
export interface NativeSheet {
  isAvailable(answer: (available: boolean) => void): void;
  show(
    options: { url: string },
    status: (report: { event?: string }) => void,
    failure: (report: unknown) => void,
  ): void;
  hide(): void;
}

export interface PushPayload {
  background?: boolean;
}

export interface NativePush {
  getToken(): Promise<string>;
  /** Fails if the player refuses. */
  requestPermission(): Promise<void>;
  onTokenRefresh(listener: () => void): void;
  onMessage(listener: (payload: PushPayload) => void): void;
  /** Called for a notification that the player tapped. */
  onBackgroundMessage(listener: (payload: PushPayload) => void): void;
}

export interface NativeAnalytics {
  setEnabled(enabled: boolean): Promise<void>;
  logEvent(name: string, parameters?: object): Promise<void>;
  setUserId(id: string): Promise<void>;
  setUserProperty(name: string, value: string): Promise<void>;
  setDefaultEventParameters(parameters: object): Promise<void>;
}

export interface NativeAttribution {
  init(configuration: object): Promise<unknown>;
  logEvent(name: string, parameters: object): Promise<unknown>;
  getUID(): Promise<string>;
  /** Only on iOS. */
  registerUninstall(token: string): void;
  /** Only on Android. */
  updateServerUninstallToken(token: string): void;
}

export type StorageStatus = 'GRANTED' | 'NOT_REQUESTED' | 'DENIED_ONCE' | 'DENIED_ALWAYS';

export interface NativeDiagnostic {
  isRemoteNotificationsEnabled(): Promise<boolean>;
  storageStatus(): Promise<StorageStatus>;
  requestStorage(): Promise<StorageStatus>;
}

/** Android permissions by name. Both methods return true if the permission is granted. */
export interface NativePermissions {
  check(name: string): Promise<boolean>;
  request(name: string): Promise<boolean>;
}

export interface CapturedFile {
  readonly fullPath: string;
}

/** The native services of a phone. Optional ones may be missing. */
export interface Native {
  readonly platformId: string;
  readonly version: string;
  readonly device: { readonly platform: string; readonly version: string; readonly apiLevel?: number };
  readonly files: NativeFiles;
  readonly splash: Showable;
  readonly statusBar: Showable;
  readonly keyboard: { show(): void };
  readonly inAppBrowser: NativeBrowser;
  readonly clipboard: { read(): Promise<string>; write(text: string): Promise<void> };
  readonly diagnostic: NativeDiagnostic;
  readonly permissions: NativePermissions;
  readonly navigationBar?: { autoHide(): void };
  readonly sheet?: NativeSheet;
  readonly power?: { acquire(): Promise<void>; release(): Promise<void> };
  /** `type` is a `ConnectionStatus`. The document raises "online" and "offline" when it changes. */
  readonly network?: { readonly type: string };
  readonly push?: NativePush;
  readonly analytics?: NativeAnalytics;
  readonly attribution?: NativeAttribution;
  /** If the player takes no photo, it fails with the code 3 and the message "Canceled.". */
  readonly camera?: { captureImage(options: { limit: number }): Promise<CapturedFile[]> };
  readonly sharing?: { share(files: string[]): Promise<void> };
  readonly apps?: { isInstalled(id: string): Promise<boolean> };
  /** On iOS, returns the address from which the web view can load a file. */
  convertFilePath(path: string): string;
  exit(): void;
}

/** Returns the native services. They exist after "deviceready". */
export const native = (): Native => Reflect.get(globalThis, PAGE_BUILD.containerFramework.global) as Native;
