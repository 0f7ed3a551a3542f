import type { Page } from 'playwright-core';

/** Harmless messages: on a slow computer, and when a skeleton returns to its first pose. */
const HARMLESS = /Await to long|Track not found \(eventListenerStart\)/;
const COMPLAINT = /^(\[(WARN|ERROR|FATAL)\]|No locale found|No text format)/;

/** Texts that a player should never see. */
const UNFINISHED = {
  'a locale key': /\b[A-Z]{2,}(_[A-Z\d]+)+\b/,
  'an unfilled template': /\{\w+\||\{\{\w|\$\$\w|(^|\s)%\d/,
  'a missing value': /\b(undefined|NaN)\b|\[object /,
};

/** Collects all errors on the page from now on. The client writes its warnings as normal console lines. */
export function faultsOf(page: Page): string[] {
  const faults: string[] = [];
  page.on('pageerror', error => void faults.push(error.stack ?? String(error)));
  page.on('console', message => {
    const text = message.text();
    if (HARMLESS.test(text)) return;
    if (text.startsWith('Failed to load resource')) faults.push(`${text}: ${message.location().url}`);
    else if (message.type() === 'error' || COMPLAINT.test(text)) faults.push(text);
  });
  return faults;
}

/** Returns errors in the texts that were visible since the last call. The page needs the probe. */
export async function textFaultsOf(page: Page): Promise<string[]> {
  const texts = await page.evaluate(() => globalThis.probe?.takeTexts() ?? []);
  return texts.flatMap(text => {
    const [what] = Object.entries(UNFINISHED).find(([, pattern]) => pattern.test(text)) ?? [];
    return what ? `A text shows ${what}: "${text}"` : [];
  });
}
