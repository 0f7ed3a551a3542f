/*
 * Tests how addresses are built, cleaned and opened. The `UrlUtils` tests are tables of plain
 * inputs and results. The `UrlNavigator` tests share one fake controller, which the first of them
 * installs and the later ones need, so their order matters.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { dropOtp } from './dropOtp';
import { UrlNavigator, type NavigateController } from './UrlNavigator';
import { UrlUtils } from './UrlUtils';

afterEach(() => vi.restoreAllMocks());

describe('UrlUtils', () => {
  // The name must follow "?" or "&", so `a` leaves `ba=2` alone, and new parameters go before the
  // fragment. Empty text, 0, false and null are skipped, which leaves a bare "?". The last two
  // rows check that "$&" in a value and "." in a name are taken literally.
  it.each<[string, Record<string, unknown> | undefined, string]>([
    ['/p', { a: 1, b: 'x' }, '/p?a=1&b=x'],
    ['/p?a=1&ba=2#top', { a: 3, c: 4 }, '/p?a=3&ba=2&c=4#top'],
    ['/p', { a: '', b: 0, c: false, d: null }, '/p?'],
    ['/p', undefined, '/p'],
    ['/p?to=x', { a: 'b&to=evil#f g', e: '%20+ü' }, '/p?to=x&a=b%26to=evil%23f%20g&e=%20+ü'],
    ['/p?a=1', { a: "$&$'" }, "/p?a=$%26$'"],
    ['/p?a.b=1&axb=2', { 'a.b': 3 }, '/p?a.b=3&axb=2'],
  ])('adds parameters to %s: %j', (url, params, packed) => {
    expect(UrlUtils.packParmsToUrl(url, params)).toBe(packed);
  });

  // Names are compared after decoding, so `o%74p` counts as `otp`. Addresses inside a value are
  // searched too and encoded again if they change. Other entries keep their exact text, even a
  // broken escape such as `%A`.
  it.each([
    ['/a?b=1&o%74p=2&c#x?otp=3', '/a?b=1&c#x?otp=3'],
    ['https://a.example/?OTP=1', 'https://a.example/'],
    ['/r?to=%2Fcashier%3Fotp%3Dx%26a%3D1&LANG=en', '/r?to=%2Fcashier%3Fa%3D1&LANG=en'],
    ['/a?b%26otp%3D1%26c=%3Fotp%3D2', '/a?b%26otp%3D1%26c='],
    ['/a?note=a+b%20c&bad=%E0%A4%A', '/a?note=a+b%20c&bad=%E0%A4%A'],
    ['deposit', 'deposit'],
  ])('removes the one-time code from %s, and nothing else', (address, clean) => {
    expect(dropOtp(address)).toBe(clean);
  });

  it('removes spaces and trailing slashes from addresses', () => {
    // The first text contains spaces, so all its white space goes. The second has just a tab,
    // which stays.
    expect([' https://a.example// ', 'a\tb/', null].map(UrlUtils.cleanupUrl)).toEqual([
      'https://a.example',
      'a\tb',
      '',
    ]);
  });
});

describe('UrlNavigator', () => {
  const open = vi.fn<NavigateController['open']>(() => Promise.resolve('pending'));
  const controller = { open, host: () => 'https://poker.example' } as unknown as NavigateController;

  it('builds addresses on the host of the game server', () => {
    // Has to run before a controller is set: without a host the result is empty.
    expect(UrlNavigator.getServerStorageUrl(42)).toBe('');
    UrlNavigator.setNavigateController(controller);
    // The three ids with two dots in a row, plain, escaped or split by a tab, give empty
    // addresses.
    expect([
      UrlNavigator.getServerStorageUrl(42),
      UrlNavigator.getServerStorageUrl(''),
      UrlNavigator.getServerStorageUrl('7', 'https://b.example'),
      ...['../client/logout', 'a/%2E./b', '.\t./b'].map(id => UrlNavigator.getServerStorageUrl(id)),
      UrlNavigator.getRedirectUrl('cashier', { lang: 'en' }),
      UrlNavigator.getNavigateUrl('news'),
      UrlNavigator.getNavigateUrl('/news'),
      UrlNavigator.getNavigateUrl('https://c.example/x'),
    ]).toEqual([
      'https://poker.example/storage/42',
      '',
      'https://b.example/storage/7',
      '',
      '',
      '',
      'https://poker.example/client-redirect?to=cashier&lang=en',
      'https://poker.example/news',
      'https://poker.example/news',
      'https://c.example/x',
    ]);
  });

  it('logs the address and returns the result of the controller', async () => {
    const log = vi.spyOn(console, 'log').mockReturnValue();
    const params = { a: 1 };
    const options = { target: '_self', params, sourceReferrer: 'news:5' };
    expect(await UrlNavigator.open('/go/lobby', options)).toBe('pending');
    expect(open).toHaveBeenCalledWith('/go/lobby', params, '_self', 'news:5', undefined);
    expect(log.mock.lastCall![0]).toContain('Open page: /go/lobby [t=_self]\n{"a":1}');
  });

  it('opens pages, other applications and parts of the client, but nothing that runs code', async () => {
    vi.spyOn(console, 'log').mockReturnValue();
    // Drops the call of the test above, so that the list below holds just the addresses of this
    // test.
    open.mockClear();
    // The last address has a colon but no scheme, because "?" can't be part of one.
    const safe = ['https://a.example', 'market://details?id=a', '/go/lobby', 'deposit', 'news?at=12:30'];
    // White space is removed and case ignored before the scheme is compared, so the second and
    // third entries are still recognized.
    const unsafe = [
      'javascript:alert(1)',
      ' java\nscript:alert(1)',
      'DATA:text/html,x',
      'file:///etc/passwd',
    ];
    for (const address of [...safe, ...unsafe]) await UrlNavigator.open(address);
    expect(open.mock.calls.map(([address]) => address)).toEqual(safe);
  });
});
