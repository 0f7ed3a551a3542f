/*
 * Checks what `AppInfo` concludes from a simulated browser page. Most tests describe a page, let
 * `open` install it as globals and run `construct`, and then read the static fields or getters.
 * `AppInfo` holds a single shared state, so each result must be read before the next call of
 * `open`. The test of the main window loads a fresh module instead, because that window is
 * remembered after its first use.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { QVLog } from '../log/QVLog';
import { AppInfo } from './AppInfo';
import { ContainerMarkers } from './buildMarkers';
import type { CoreClientType } from './CoreClientType';

const WEBKIT = 'AppleWebKit/537.36 (KHTML, like Gecko)';
/**
 * The names overlap, which is what makes detection hard: the Opera agent also contains Chrome and
 * Safari, and Chrome on the iPhone calls itself CriOS. The iPad agent names a Macintosh, so touch
 * points must tell the two apart.
 */
const AGENTS = {
  windows: `Mozilla/5.0 (Windows NT 10.0; Win64; x64) ${WEBKIT} Chrome/120.5.0.0 Safari/537.36`,
  opera: `Mozilla/5.0 (Windows NT 10.0; Win64; x64) ${WEBKIT} Chrome/120.0.0.0 Safari/537.36 OPR/106.0`,
  android: `Mozilla/5.0 (Linux; Android 14; Pixel 8) ${WEBKIT} Chrome/120.0.0.0 Mobile Safari/537.36`,
  iPhone:
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4_1 like Mac OS X) AppleWebKit/605 Version/17.4 Mobile Safari/604.1',
  iPhoneChrome:
    'Mozilla/5.0 (iPhone; CPU iPhone OS 16_0 like Mac OS X) AppleWebKit/605 CriOS/120.0 Mobile Safari/604.1',
  iPad: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605 Version/17.4 Safari/605.1.15',
};

/**
 * What a test can set about the simulated page. Fields left out get the defaults in `open`: an
 * empty agent, no touch points, a 1920 by 1080 screen and a pixel ratio of 1.
 */
interface Page {
  agent?: string;
  platform?: string;
  touch?: number;
  screen?: [width: number, height: number];
  ratio?: number;
  address?: string;
  opener?: unknown;
  globals?: Record<string, unknown>;
}

/**
 * Returns the shared `AppInfo` class itself, not a new instance, so a second call changes what an
 * earlier result shows.
 */
function open(page: Page, type: CoreClientType = 'mobile'): typeof AppInfo {
  const [width, height] = page.screen ?? [1920, 1080];
  const location = new URL(page.address ?? 'https://poker.example/index.htm');
  const navigator = {
    userAgent: page.agent ?? '',
    platform: page.platform ?? '',
    maxTouchPoints: page.touch ?? 0,
    language: 'en',
  };
  const globals = { location, navigator, screen: { width, height }, devicePixelRatio: page.ratio ?? 1 };
  // `page.globals` is spread last, so a test can replace a whole default such as `screen`.
  for (const [name, value] of Object.entries({ ...globals, opener: page.opener, ...page.globals })) {
    vi.stubGlobal(name, value);
  }
  // The globals must be in place by now, since `construct` reads them once and stores what it
  // finds.
  AppInfo.construct(type, 'site', 'Poker');
  return AppInfo;
}

// `construct` logs the system info on each call; the spy keeps that out of the test output.
beforeEach(() => {
  vi.spyOn(console, 'log').mockReturnValue();
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

// Ratios are the long side by the short one: 800 / 480 gives 1.67 and is wide, while 900 / 600
// gives 1.5 and is still square. The Windows case is a `note` because the mobile client sets that
// type on a desktop; the iPad keeps `pad` although its system is `mac`.
it.each<[string, Page, Record<string, unknown>]>([
  [
    'a desktop browser',
    { agent: AGENTS.windows },
    {
      os: 'windows',
      platform: 'desktop',
      type: 'note',
      version: { id: 'Windows NT 10.0', major: 10 },
      groups: [],
    },
  ],
  [
    'an Android phone',
    { agent: AGENTS.android, screen: [480, 800] },
    {
      os: 'android',
      platform: 'mobile',
      type: 'note',
      ratio: 1.67,
      aspect: 'wide',
      version: { id: '14', major: 14 },
    },
  ],
  [
    'an iPhone with a notch',
    { agent: AGENTS.iPhone, platform: 'iPhone', touch: 5, screen: [390, 844], ratio: 3 },
    {
      os: 'ios',
      platform: 'mobile',
      groups: ['apple', 'iPhone', 'iPhoneX'],
      version: { major: 17, minor: 4 },
    },
  ],
  [
    'an iPad that identifies itself as a Mac',
    { agent: AGENTS.iPad, platform: 'MacIntel', touch: 5, screen: [1024, 768], ratio: 2 },
    { os: 'mac', type: 'pad', ratio: 1.33, aspect: 'square', groups: ['iPad', 'iPadOs', 'apple', 'apple'] },
  ],
  ['a 3:2 screen', { screen: [600, 900] }, { ratio: 1.5, aspect: 'square', platform: 'unknown' }],
])('detects %s', (_name, page, device) => {
  // Only the listed fields are compared, but a listed array must match in full, including the
  // repeated `apple`.
  expect(open(page).device).toMatchObject(device);
});

// Both rows use the same agent and platform, so the touch points alone decide.
it.each([
  ['an iPad that identifies itself as a Mac', AGENTS.iPad, 5, true],
  ['a Mac', AGENTS.iPad, 0, false],
])('%s is detected by its touch points', (_name, agent, touch, is) => {
  expect(open({ agent, platform: 'MacIntel', touch }).handheld).toBe(is);
});

it.each([
  [
    AGENTS.windows,
    '',
    { type: 'chrome', chrome: true, version: { id: 'Chrome/120.5', major: 120, minor: 5 } },
  ],
  [AGENTS.opera, '', { type: 'opera', opera: true, chrome: true, version: { major: 0 } }],
  [AGENTS.iPhone, 'iPhone', { type: 'safari', safari: true, version: { major: 17, minor: 4 } }],
  [AGENTS.iPhoneChrome, 'iPhone', { type: 'chrome', chrome: true }],
])('detects the browser of %s', (agent, platform, browser) => {
  const found = open({ agent, platform }).browser;
  expect(found).toMatchObject(browser);
  // `toMatchObject` ignores extra fields, so this line makes sure that `safari` stays unset for
  // Chrome and Opera, whose agents also contain that word.
  expect(found.safari).toBe((browser as typeof found).safari);
});

// The agent's marker is not enough for the phone container: without the `Container3D` global, the
// same agent counts as a plain mobile page. A casino build keeps its own type even inside the
// desktop container.
it.each<[CoreClientType, string, Record<string, unknown>, string, string]>([
  ['mobile', AGENTS.windows, {}, 'html5mobile', 'html5mobile'],
  ['desktop', AGENTS.windows, {}, 'html5desktop', 'html5desktop'],
  [
    'mobile',
    `${AGENTS.android} ${ContainerMarkers.PHONE_BRIDGE}`,
    { Container3D: {} },
    'android',
    'html5android',
  ],
  ['mobile', `${AGENTS.android} ${ContainerMarkers.PHONE_BRIDGE}`, {}, 'html5mobile', 'html5mobile'],
  ['desktop', `${AGENTS.iPad} ${ContainerMarkers.DESKTOP}`, {}, 'mac', 'html5mac'],
  ['casino', `${AGENTS.windows} ${ContainerMarkers.DESKTOP}`, {}, 'html5casino', 'html5casino'],
])('reports a %s build on %s with %j', (type, agent, globals, clientType, clientTarget) => {
  const info = open({ agent, globals }, type);
  expect([info.clientType, info.clientTarget]).toEqual([clientType, clientTarget]);
});

// The query wins over the hash, so `a` is 1 and not 2. `ID` keeps its leading zeros because it is
// not turned into a number, and a value that cannot be decoded stays as written.
it('reads the page parameters, including those that cannot be decoded', () => {
  const address = 'https://poker.example/?a=1&b=true&ID=0012&c=&x=1&x=2&bad=%E0%A4%A&flag#a=2&h=z%20z';
  expect({ ...open({ address }).getUrlParams() }).toEqual({
    a: 1,
    b: true,
    ID: '0012',
    c: '',
    x: ['1', '2'],
    bad: '%E0%A4%A',
    flag: true,
    h: 'z z',
  });
});

it('reads device parameters from the address only in a debug launch', () => {
  const query = '?device=pad&mobileEmulation=1';
  const page: Page = { agent: AGENTS.android, screen: [300, 600] };
  expect(open({ ...page, address: `https://a.example/${query}` }).device.type).toBe('phone');
  // Clears the lines of the first launch, so the title found below must come from the debug
  // launch.
  QVLog.clearLogs();
  const debug = { ...page, address: `https://x.demo.test/debug.html${query}` };
  const { device } = open(debug);
  // `mobileEmulation` stops Android from being set to `mobile`, and Android is not among the
  // desktop systems, so the platform stays `unknown`.
  expect([device.type, device.platform]).toEqual(['pad', 'unknown']);
  expect(QVLog.getLog('com')).toContain('=== [ System info [debug/launch,domain] ] ===');
  // In a debug launch, `debugParams` replaces the address parameters instead of adding to them, so
  // `mobileEmulation` is gone.
  expect(open({ ...debug, globals: { debugParams: { device: 'tab' } } }).getUrlParams()).toEqual({
    device: 'tab',
  });
});

// A host matches if it equals a debug domain or ends with a dot and that domain, which is why
// `notdemo.test` fails. Paths and queries do not count, and an empty address gives no host.
it.each([
  ['x.demo.test', true],
  ['wss://demo.test:8443/path', true],
  ['demo.test.evil.example', false],
  ['https://evil.example/?demo.test', false],
  ['notdemo.test', false],
  ['', false],
])('checks by the end of the host name if %j is a debug domain', (address, expected) => {
  AppInfo.validateDebugDomain(address);
  expect(AppInfo.debugDomain).toBe(expected);
});

// The opener counts only with the same origin and a parameter named exactly `id`, in either case,
// in the query or the hash; `utm_id` does not qualify.
it.each([
  ['/?ID=5', 'https://poker.example', true],
  ['/#id=5', 'https://poker.example', true],
  ['/?utm_id=5', 'https://poker.example', false],
  ['/?id=5', 'https://evil.example', false],
])('for %s opened by %s, the opener is the main window: %s', async (path, origin, expected) => {
  // The main window is cached in the module, so each row needs a new copy of it.
  vi.resetModules();
  const { AppInfo: fresh } = await import('./AppInfo');
  const opener = { location: { origin } };
  vi.stubGlobal('location', new URL(`https://poker.example${path}`));
  vi.stubGlobal('opener', opener);
  expect(fresh.main === (opener as unknown)).toBe(expected);
});

// The screen reports angle 0 throughout. The older angle is brought into the range 0 to 359, so
// -90 becomes 270, which is `landscape-secondary`; at 0 the type reported by the screen is used.
it('uses the older orientation angle on iOS if the two differ', () => {
  const page: Page = { agent: AGENTS.iPhone, platform: 'iPhone' };
  const screen = { width: 390, height: 844, orientation: { angle: 0, type: 'portrait-primary' } };
  const at = (orientation: number) =>
    open({ ...page, globals: { screen, orientation } }).getRealOrientation();
  expect([0, 90, -90, 180].map(at)).toEqual([
    'portrait-primary',
    'landscape-primary',
    'landscape-secondary',
    'portrait-secondary',
  ]);
});
