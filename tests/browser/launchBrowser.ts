import { chromium, type Browser } from 'playwright-core';
import { findChromium } from '../../tools/install.mjs';

/** Chromium that draws without a graphics card. Close it when you are done. */
export function launchBrowser(...flags: string[]): Promise<Browser> {
  return chromium.launch({
    executablePath: findChromium()!,
    args: [
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--disable-background-networking',
      '--no-first-run',
      '--no-sandbox',
      ...flags,
    ],
  });
}
