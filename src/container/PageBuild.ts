/** Build settings of the page, which the client reads. The values come from `build.json`. */
export interface BuildSettings {
  readonly appName: string;
  /** Prefix of the client's settings and name of its caches. */
  readonly siteId: string;
  readonly backgroundColor: string;
  /** Id of the web analytics tag. An empty id switches it off. */
  gtag: string;
  readonly firebaseConfig: Readonly<Record<string, string>>;
  readonly vapidKey: string;
  /** Addresses of the packs for the launcher screen, and of those for the game. */
  readonly launchResources: readonly string[];
  readonly gameResources: readonly string[];
  serviceWorker?: ServiceWorkerRegistration;
}

/** Values that the build writes into the page's scripts. */
export interface PageBuild {
  /** Three numbers. The client sends them to its servers. */
  readonly version: string;
  /** The version as the player sees it. */
  readonly label: string;
  /** Milliseconds since 1970. */
  readonly buildDate: number;
  readonly data: BuildSettings;
  /** Address of the web analytics tag. */
  readonly tagScript: string;
  /** Origins of other sites that may show the client in a frame. */
  readonly frameSites: readonly string[];
  /** Scripts in the phone container's folder that the page adds. */
  readonly containerScripts: readonly string[];
  /** File of the framework that the containers use, and the name of its global object. */
  readonly containerFramework: { readonly file: string; readonly global: string };
}

declare global {
  /** Replaced by its value when the page's scripts are built. */
  const PAGE_BUILD: PageBuild;

  var BuildData: BuildSettings;
  /** Log lines from the time before the client's own log exists. */
  var preloadLog: string;
  /** The client replaces this with its own log function. */
  var preloadTrace: (message: string) => void;
  var pwaInstallPrompt: Event | undefined;
  /** The page's own `File` class. Containers replace the global one. */
  var WebFile: typeof File;
  /** Defined by the client's bundle. */
  var launchApp: (() => void) | undefined;
}
