/*
 * Checks, for several kinds of page, whether `firstServer` follows a server named in a link or
 * keeps to the page's own origin. Each row replaces `location` and `navigator` before anything is
 * called, so the code sees that row's page, and the globals are restored after each case.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { ContainerMarkers } from '../../core/environment/buildMarkers';
import { AppInfo } from '../../core/environment/AppInfo';
import { firstServer } from './firstServer';

afterEach(() => vi.unstubAllGlobals());

it.each([
  ['an operator, even on the debug page', 'https://poker.example/debug.html', '', false],
  ['the local computer', 'http://127.0.0.1:8080/debug.html', '', true],
  ["the developers' test host", 'https://a.demo.test/debug.html', '', true],
  ['the local computer, without debugging', 'http://localhost:8080/index.htm', '', false],
  ['the container', 'https://localhost/www/application/index.htm', ContainerMarkers.PHONE, true],
])('a link can choose the server only on some pages: %s', (_of, address, userAgent, follows) => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.stubGlobal('location', new URL(address));
  vi.stubGlobal('navigator', { userAgent });
  AppInfo.construct('mobile', 'site', 'Site');
  expect(firstServer('https://other.example')).toBe(
    follows ? 'https://other.example' : new URL(address).origin,
  );
});
