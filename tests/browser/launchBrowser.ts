import { chromium, type Browser } from 'playwright-core';
import { findChromium, findShell } from '../../tools/install.mjs';

/** Keeps the console, because the tests read errors there. Outside its debug mode, the client turns it off. */
const KEEP_CONSOLE = `for (const name of ['log', 'warn']) {
  const output = console[name];
  Object.defineProperty(console, name, { get: () => output, set() {} });
}`;

/** Starts Chromium without a graphics card. Close it at the end. */
export const launchBrowser = (...flags: string[]): Promise<Browser> => launch(findChromium()!, flags);

/** Starts a lighter browser if there is one. For tests that only need the page. */
export const launchShell = (...flags: string[]): Promise<Browser> =>
  launch(findShell() ?? findChromium()!, flags);

/** In milliseconds. A busy computer may be slow. */
const LIMIT = 120_000;

async function launch(executablePath: string, flags: string[]): Promise<Browser> {
  const browser = await chromium.launch({
    executablePath,
    timeout: LIMIT,
    args: [
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--disable-background-networking',
      '--no-first-run',
      '--no-sandbox',
      ...flags,
    ],
  });
  const newContext = browser.newContext.bind(browser);
  browser.newContext = async options => {
    const context = await newContext(options);
    context.setDefaultTimeout(LIMIT);
    await context.addInitScript(KEEP_CONSOLE);
    return context;
  };
  return browser;
}
