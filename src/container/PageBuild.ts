/** The page's build settings, which the client reads; the values come from `build.json`. */
export interface BuildSettings {
  readonly appName: string;
  /** The prefix of the client's settings and the name of its caches. */
  readonly siteId: string;
  readonly backgroundColor: string;
  /** The id of the web analytics tag; empty switches it off. */
  gtag: string;
  readonly firebaseConfig: Readonly<Record<string, string>>;
  readonly vapidKey: string;
  /** Addresses of the packs that the client needs for its launcher screen, and of those for the game. */
  readonly launchResources: readonly string[];
  readonly gameResources: readonly string[];
  serviceWorker?: ServiceWorkerRegistration;
}

/** What the build writes into the page's scripts. */
export interface PageBuild {
  /** Three numbers; the client tells them to its servers. */
  readonly version: string;
  /** What the player sees of the version. */
  readonly label: string;
  /** Milliseconds since 1970. */
  readonly buildDate: number;
  readonly data: BuildSettings;
  /** Where the web analytics tag comes from. */
  readonly tagScript: string;
  /** The origins of other sites that may show the client in a frame. */
  readonly frameSites: readonly string[];
  /** What the phone container adds to the page, from its own folder. */
  readonly containerScripts: readonly string[];
  /** What the containers are built on, and the global object by which it is known. */
  readonly containerFramework: { readonly file: string; readonly global: string };
}

declare global {
  /** Replaced by its value when the page's scripts are built. */
  const PAGE_BUILD: PageBuild;

  var BuildData: BuildSettings;
  /** The trace of the time before the client's own log. */
  var preloadLog: string;
  /** The client puts its own log here. */
  var preloadTrace: (message: string) => void;
  var pwaInstallPrompt: Event | undefined;
  /** The page's own file type; containers replace the global one. */
  var WebFile: typeof File;
  /** Defined by the client's bundle. */
  var launchApp: (() => void) | undefined;
}
