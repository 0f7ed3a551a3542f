// First script of the application page. It prepares the page and adds the launcher.
import { parseUrlParams } from '../core/addresses/parseUrlParams';
import { isFramedByStranger, showWayOut } from './framing';
import { ownFolder } from './ownFolder';
import { registerWorker } from './registerWorker';
import {
  addScript,
  inContainer,
  inContainerShell,
  lacksFramework,
  preloadTrace,
  showLoadFailure,
} from './support';

/** Use every font once in the page, so that the browser loads them before the client measures texts. */
const FONTS = [
  ['Roboto Medium Glow', 'normal', 'normal'],
  ['Roboto Condensed', 'normal', 'normal'],
  ['Roboto Condensed', 'bold', 'normal'],
  ['Roboto Condensed', 'normal', 'italic'],
  ['Roboto Condensed', 'bold', 'italic'],
  ['Cards', 'normal', 'normal'],
] as const;

const IOS_VIEWPORT =
  'viewport-fit=cover, user-scalable=no, width=device-width, height=device-height, ' +
  'initial-scale=1.0, maximum-scale=1.0, minimal-ui';

/**
 * iPads with a desktop-style browser report MacIntel, as a Mac does. A Mac has no touch points, so
 * the second test tells them apart.
 */
const isIOS =
  /iPad|iPhone|iPod/.test(navigator.platform) ||
  (navigator.platform === 'MacIntel' && navigator.maxTouchPoints > 1);

/**
 * Runs at once, before the page is parsed to its end, because launcher.js uses globals that are
 * set here, such as preloadTrace.
 */
function prepare(): void {
  Object.assign(globalThis, { preloadTrace, parseUrlParams, WebFile: globalThis.File });
  // Must be set before addAnalytics, which reads the tag id from it. Spreading false adds no
  // field, so outside the shell the id from the build stays.
  globalThis.BuildData = { ...PAGE_BUILD.data, ...(inContainerShell && { gtag: '' }) };
  if (isIOS) document.querySelector('meta[name=viewport]')?.setAttribute('content', IOS_VIEWPORT);
  if (!inContainer) Object.assign(document.documentElement.style, { width: '100%', height: '100%' });
  if (inContainerShell) addContainerScripts();
  else addAnalytics();
  window.addEventListener('load', () => setTimeout(() => window.scrollTo(0, 1)));
  // Safari sends this event when a pinch starts. Cancelling it stops the page from zooming.
  document.addEventListener('gesturestart', event => event.preventDefault());
}

/** The page's address contains the container's folder. */
function addContainerScripts(): void {
  const root = parseUrlParams(location.search.slice(1))['root'];
  if (!root) return;
  // Example: for a page in /www/application/, only a root that resolves to /www/ is accepted, with
  // or without the last slash. For another folder no script is added.
  const folder = ownFolder(root);
  if (!folder) return preloadTrace(`[error] This is not the container's folder: ${String(root)}`);
  const { containerScripts, containerFramework } = PAGE_BUILD;
  const names = lacksFramework() ? [...containerScripts, containerFramework.file] : containerScripts;
  for (const name of names) addScript(document.head, new URL(name, folder).href);
}

function addAnalytics(): void {
  const id = globalThis.BuildData.gtag;
  if (!id || !PAGE_BUILD.tagScript) return;
  const script = document.createElement('script');
  script.async = true;
  script.src = `${PAGE_BUILD.tagScript}?id=${encodeURIComponent(id)}`;
  document.head.append(script);
  // The tag's script loads asynchronously, so commands wait in this array. It must be the same
  // array as the global dataLayer.
  const queue: unknown[] = [];
  // The analytics tag needs `arguments` objects and ignores arrays.
  function gtag(..._command: unknown[]): void {
    queue.push(arguments);
  }
  Object.assign(globalThis, { dataLayer: queue, gtag });
  gtag('js', new Date());
  gtag('config', id);
}

async function init(): Promise<void> {
  if (!inContainer) {
    window.addEventListener('beforeinstallprompt', event => {
      console.log('Beforeinstallprompt called');
      event.preventDefault();
      globalThis.pwaInstallPrompt = event;
    });
    // The launcher is added only after this has resolved.
    await registerWorker();
  }
  warmFonts();
  addScript(document.body, 'launcher.js').addEventListener('error', showLoadFailure);
}

function warmFonts(): void {
  const fonts = document.createElement('div');
  fonts.id = 'fonts';
  for (const [fontFamily, fontWeight, fontStyle] of FONTS) {
    const block = document.createElement('div');
    // A normal space would collapse, and the browser would not need the font for it.
    block.textContent = '\u00a0';
    Object.assign(block.style, {
      fontFamily: `"${fontFamily}"`,
      fontWeight,
      fontStyle,
      width: '0',
      height: '0',
    });
    fonts.append(block);
  }
  document.getElementById('launcher')?.append(fonts);
}

if (isFramedByStranger(PAGE_BUILD.frameSites)) {
  // Neither prepare nor init runs in this case, so the launcher is never added. The link has to
  // wait for the elements that it replaces.
  document.addEventListener('DOMContentLoaded', () => showWayOut(PAGE_BUILD.data.appName));
} else {
  prepare();
  // Waits for the body, because the fonts and the launcher script are added to it.
  document.addEventListener('DOMContentLoaded', () => void init());
}
