/*
 * Builds the phone's services from what a browser offers: frames for windows, database records for
 * files, a broadcast channel for push messages and the file chooser for photos. Services without a
 * counterpart resolve at once or only note their state. The helpers each imitate one service, and
 * `browserPhone` joins them into one object. The camera writes to the same file store that the
 * object offers as `files`, so a photo can be read there by its path.
 */
import type { CapturedFile, Native, NativePush, NativeSheet, NativeWindow, Showable } from '../Native';
import { FramedWindow } from './FramedWindow';
import { StoredFiles } from './StoredFiles';

/** Name of the broadcast channel that replaces the push service. Post `{ payload, tapped }` on it. */
const PUSH_CHANNEL = 'phone-push';

const granted = async () => true;
const nothing = async () => {};

/** Replaces a native part that browsers don't have. The page's root element stores its state. */
const noted = (name: string): Showable => ({
  show: () => void (document.documentElement.dataset[name] = 'shown'),
  hide: () => void (document.documentElement.dataset[name] = 'hidden'),
});

/** Returns an id that is stored in this browser. */
function ownId(name: string): string {
  const key = `phone/${name}`;
  // The first call makes four random numbers, such as "12-7-90-4". Later calls find them stored,
  // so the id survives a reload.
  const id = localStorage.getItem(key) ?? crypto.getRandomValues(new Uint32Array(4)).join('-');
  localStorage.setItem(key, id);
  return id;
}

function push(): NativePush {
  const channel = new BroadcastChannel(PUSH_CHANNEL);
  // The outer call chooses the kind of message, the inner one adds the listener. A post without
  // `tapped` counts as not tapped and goes to `onMessage`. A channel object doesn't hear its own
  // posts, so they must come from another one, for example in a second tab.
  const listen = (tapped: boolean) => (listener: (payload: object) => void) =>
    channel.addEventListener('message', ({ data }) => !!data.tapped === tapped && listener(data.payload));
  return {
    getToken: async () => ownId('pushToken'),
    requestPermission: nothing,
    // The token is stored and stays the same, so there is no refresh to report.
    onTokenRefresh: () => {},
    onMessage: listen(false),
    onBackgroundMessage: listen(true),
  };
}

function sheet(): NativeSheet {
  let shown: FramedWindow | undefined;
  return {
    isAvailable: answer => answer(true),
    show({ url }, status) {
      shown = new FramedWindow(url);
      // The "closed" report hangs on the window's "exit", so it comes after the close button as
      // well as after `hide`.
      shown.addEventListener('exit', () => status({ event: 'closed' }));
      status({ event: 'opened' });
    },
    hide: () => shown?.close(),
  };
}

/** Uses the file chooser as a camera. */
async function capture(files: StoredFiles): Promise<CapturedFile[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept: 'image/*' });
  const photo = await new Promise<File>((resolve, reject) => {
    input.addEventListener('change', () => resolve(input.files![0]!));
    input.addEventListener('cancel', () => reject({ code: 3, message: 'Canceled.' }));
    input.click();
  });
  // The path is the same each time, so a new photo replaces the last one. The data folder already
  // ends in a slash.
  const fullPath = `${files.dataFolder}photo`;
  await files.write(fullPath, photo);
  return [{ fullPath }];
}

/**
 * Creates replacements for all native services that a browser can imitate. `folder` is the container's
 * folder, "…/www/".
 */
export function browserPhone(folder: string): Native {
  // The application folder is the parent: "/app/www/" becomes "/app/".
  const files = new StoredFiles(new URL('..', folder).href);
  // Bound now, because `openWindowsInApp` replaces the global `open` with one that leads back to
  // the function below. A later lookup would show a frame instead of a new tab.
  const openTab = window.open.bind(window);
  // Keep the browser's clipboard now, because the container replaces it later.
  const { clipboard } = navigator;
  // Any browser that doesn't call itself an iPhone or iPad counts as an Android phone.
  const ios = /iPhone|iPad/.test(navigator.userAgent);
  let lock: WakeLockSentinel | undefined;

  function open(address: string, target?: string): NativeWindow {
    if (target !== '_system') return new FramedWindow(address);
    openTab(address, '_blank', 'noopener');
    // With "noopener", the browser returns no window. The caller gets an object that accepts
    // listeners but raises no events, so it can't wait for "exit" here.
    return Object.assign(new EventTarget(), { executeScript() {}, close() {} });
  }

  return {
    platformId: 'browser',
    version: PAGE_BUILD.version,
    device: ios ? { platform: 'iOS', version: '17.0' } : { platform: 'Android', version: '13', apiLevel: 33 },
    files,
    splash: noted('splash'),
    statusBar: noted('statusBar'),
    navigationBar: { autoHide: noted('navigationBar').hide },
    keyboard: noted('keyboard'),
    inAppBrowser: { open },
    sheet: sheet(),
    clipboard: { read: async () => clipboard.readText(), write: async text => clipboard.writeText(text) },
    diagnostic: {
      isRemoteNotificationsEnabled: granted,
      storageStatus: async () => 'GRANTED',
      requestStorage: async () => 'GRANTED',
    },
    permissions: { check: granted, request: granted },
    power: {
      acquire: async () => void (lock = await navigator.wakeLock.request()),
      // Does nothing if no lock was acquired.
      release: async () => lock?.release(),
    },
    network: {
      // A getter, so that each read gives the current state and not the one at the start.
      get type() {
        return navigator.onLine ? 'wifi' : 'none';
      },
    },
    push: push(),
    // Sends nothing. The shell's log shows the events.
    analytics: {
      setEnabled: nothing,
      logEvent: nothing,
      setUserId: nothing,
      setUserProperty: nothing,
      setDefaultEventParameters: nothing,
    },
    attribution: {
      init: async () => 'browser',
      logEvent: async name => name,
      getUID: async () => ownId('attributionId'),
      registerUninstall() {},
      updateServerUninstallToken() {},
    },
    camera: { captureImage: () => capture(files) },
    sharing: {
      share: async ([href = '']) =>
        Object.assign(document.createElement('a'), { href, download: 'picture.png' }).click(),
    },
    apps: { isInstalled: async () => false },
    convertFilePath: path => path,
    exit: () => location.replace('about:blank'),
  };
}
