import type { Page } from 'playwright-core';

/** Software drawing on a busy machine is slow, and the client says so. */
const SLOWNESS = /Await to long/;

/** Whatever goes wrong on the page from now on. The client's warnings come as plain console lines. */
export function faultsOf(page: Page): string[] {
  const faults: string[] = [];
  page.on('pageerror', error => void faults.push(error.stack ?? String(error)));
  page.on('console', message => {
    const text = message.text();
    if (SLOWNESS.test(text)) return;
    if (text.startsWith('Failed to load resource')) faults.push(`${text}: ${message.location().url}`);
    else if (message.type() === 'error' || /^\[(WARN|ERROR|FATAL)\]/.test(text)) faults.push(text);
  });
  return faults;
}
