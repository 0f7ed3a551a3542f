// What the shell asks of the phone: one small interface for each native service. See docs/container.md.

export type EntryType = 'FILE' | 'DIRECTORY';

/** Every failure is an object with one of the standard file-error codes; 1 is "not found". Folders end in a slash. */
export interface NativeFiles {
  readonly applicationFolder: string;
  readonly dataFolder: string;
  readonly documentsFolder: string;
  typeOf(path: string): Promise<EntryType>;
  list(folder: string): Promise<{ name: string; type: EntryType }[]>;
  /** Its parent exists. */
  createFolder(path: string): Promise<void>;
  /** Takes an address that the web view could load. */
  read(address: string): Promise<Blob>;
  /** Both create a missing file, in a folder that exists. */
  write(path: string, content: Blob): Promise<void>;
  append(path: string, text: string): Promise<void>;
  /** A folder goes with everything in it. */
  remove(path: string): Promise<void>;
}

export interface Showable {
  show(): void;
  hide(): void;
}

/**
 * Raises "loadstop", "message" and "exit". A script in its page reaches "message" by `containerChannel.postMessage`; the
 * event has the `data` and, as in a browser, the `origin` of the page.
 */
export interface NativeWindow extends Pick<EventTarget, 'addEventListener' | 'removeEventListener'> {
  executeScript(script: { code: string }): void;
  close(): void;
}

export interface NativeBrowser {
  /** The target "_system" is the phone's own browser. */
  open(address: string, target?: string, features?: string): NativeWindow;
}

/** The system's own sheet for web pages; reports the events "opened" and "closed". */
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
  /** Fails when the player refuses. */
  requestPermission(): Promise<void>;
  onTokenRefresh(listener: () => void): void;
  onMessage(listener: (payload: PushPayload) => void): void;
  /** A notification that the player tapped. */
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
  /** iOS. */
  registerUninstall(token: string): void;
  /** Android. */
  updateServerUninstallToken(token: string): void;
}

export type StorageStatus = 'GRANTED' | 'NOT_REQUESTED' | 'DENIED_ONCE' | 'DENIED_ALWAYS';

export interface NativeDiagnostic {
  isRemoteNotificationsEnabled(): Promise<boolean>;
  storageStatus(): Promise<StorageStatus>;
  requestStorage(): Promise<StorageStatus>;
}

/** Android's permissions by name; both answer whether it is granted. */
export interface NativePermissions {
  check(name: string): Promise<boolean>;
  request(name: string): Promise<boolean>;
}

export interface CapturedFile {
  readonly fullPath: string;
}

/** What is optional may be missing on a phone. */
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
  /** A `ConnectionStatus`; "online" and "offline" on the document tell of its changes. */
  readonly network?: { readonly type: string };
  readonly push?: NativePush;
  readonly analytics?: NativeAnalytics;
  readonly attribution?: NativeAttribution;
  /** Left without a photo, it fails with the code 3 and the message "Canceled.". */
  readonly camera?: { captureImage(options: { limit: number }): Promise<CapturedFile[]> };
  readonly sharing?: { share(files: string[]): Promise<void> };
  readonly apps?: { isInstalled(id: string): Promise<boolean> };
  /** On iOS: the address under which the web view can load a file. */
  convertFilePath(path: string): string;
  exit(): void;
}

/** There from "deviceready" on. */
export const native = (): Native => Reflect.get(globalThis, PAGE_BUILD.containerFramework.global) as Native;
