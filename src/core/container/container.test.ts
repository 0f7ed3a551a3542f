/*
 * Checks version comparison and loading, time traces, cookie lookup and the removal of one-time
 * codes. The network, the cookies and the clock are replaced per test and restored after each one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { withoutOtp } from '../addresses/withoutOtp';
import { CookieEditor } from '../settings/CookieEditor';
import { CrossTimeTracer } from './CrossTimeTracer';
import { VersionUtils } from './VersionUtils';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

// Parts compare as numbers, so 10 is above 3 although it sorts lower as text. With unequal lengths
// and the same first part, the last parts decide: 1.5 against 1.2.9 compares 5 with 9.
test.each([
  ['1.2.3', { current: '1.2.10' }, true],
  ['1.2.3', { version: '1.2.3' }, false],
  ['1.3.0', { version: '1.2.9' }, false],
  ['1.2.3', { current: '1.2.2', version: '2.0.0' }, false],
  ['1.5', { version: '1.2.9' }, true],
  ['2.0', { version: '1.9.9' }, false],
  ['1.2.3', {}, false],
])('from %s to %o is an update: %s', (current, update, newer) => {
  expect(VersionUtils.compare({ current }, update)).toBe(newer);
});

// Status 0 stands for a server that never answers: its promise settles only when the 20 ms timeout
// aborts the request.
test.each([
  [200, { current: '2.0.0' }],
  [503, VersionUtils.UNDEFINED_VERSION],
  [404, undefined],
  [0, undefined],
])('loads a version record when the server answers %d', async (status, record) => {
  const silent = (signal: AbortSignal) =>
    new Promise((_, reject) => signal.addEventListener('abort', reject));
  vi.stubGlobal('fetch', (_address: string, { signal }: { signal: AbortSignal }) =>
    status ? new Response('{"current":"2.0.0"}', { status }) : silent(signal),
  );
  expect(await VersionUtils.load('https://host.test/version.json', 20)).toEqual(record);
});

test('a trace returns its summary once, and its time so far before that', () => {
  vi.useFakeTimers();
  expect(CrossTimeTracer.cut('t', 'early')).toBe(-1);
  CrossTimeTracer.start('t');
  vi.advanceTimersByTime(30);
  // This mark is 30 ms after the start; the total of 42 adds the 12 ms that follow.
  CrossTimeTracer.cut('t', 'Core');
  vi.advanceTimersByTime(12);
  expect(CrossTimeTracer.stop('t', true)).toBe('42');
  expect(CrossTimeTracer.stop('t')).toBe('Total time [t] - 42 :\n    Core - 30');
  expect(CrossTimeTracer.stop('t')).toBe('0');
});

// `MY_LANG` comes first to catch a match on part of a name, and `L.NG` to catch a name used as a
// pattern.
test('finds a cookie by its whole name, and ignores a broken one', () => {
  vi.stubGlobal('document', { cookie: 'MY_LANG=x; LANG=p%74; broken=%E0%A4' });
  expect(['LANG', 'L.NG', 'broken'].map(name => CookieEditor.getCookie(name))).toEqual([
    'pt',
    undefined,
    undefined,
  ]);
});

test('removes one-time codes from texts for the log', () => {
  expect(withoutOtp('/a?otp=s%33cret&b=1 {"otp": "s3cret"}')).toBe('/a?otp=&b=1 {"otp": ""}');
});
