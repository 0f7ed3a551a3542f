import { chromium, type Browser } from 'playwright-core';
import { findChromium, findShell } from '../../tools/install.mjs';

/** Outside its debug mode the client silences the console, where the tests listen for its complaints. */
const KEEP_CONSOLE = `for (const name of ['log', 'warn']) {
  const output = console[name];
  Object.defineProperty(console, name, { get: () => output, set() {} });
}`;

/** Chromium that draws without a graphics card. Close it when you are done. */
export const launchBrowser = (...flags: string[]): Promise<Browser> => launch(findChromium()!, flags);

/** A lighter one, where there is one, for what needs only the page. */
export const launchShell = (...flags: string[]): Promise<Browser> =>
  launch(findShell() ?? findChromium()!, flags);

async function launch(executablePath: string, flags: string[]): Promise<Browser> {
  const browser = await chromium.launch({
    executablePath,
    // A busy machine takes its time.
    timeout: 120_000,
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
    await context.addInitScript(KEEP_CONSOLE);
    return context;
  };
  return browser;
}
