import { versionOf, type DeviceInfo, type VersionInfo } from './detectDevice';

export interface BrowserInfo {
  /** Kind of container that hosts the page. Missing in a plain browser. */
  container?: string;
  safari?: true;
  firefox?: true;
  yandex?: true;
  chrome?: true;
  opera?: true;
  edge?: true;
  /** True if the page runs as an installed application. */
  standalone?: true;
  type: 'other' | 'safari' | 'chrome' | 'firefox' | 'opera' | 'yandex';
  version: VersionInfo;
}

/** The last match wins, because the user agents of later browsers also contain the names of earlier ones. */
const TYPES = ['safari', 'chrome', 'firefox', 'opera', 'yandex'] as const;

const VERSIONS: Partial<Record<BrowserInfo['type'], RegExp>> = {
  chrome: /Chrome\/(\d+).(\d+)/i,
  safari: /Version\/(\d+).(\d+)/i,
};

export function detectBrowser(userAgent: string, { os }: DeviceInfo, standalone: boolean): BrowserInfo {
  const agent = userAgent.toLowerCase();
  const has = (...names: string[]) => names.some(name => agent.includes(name));
  const flags = {
    safari: (os === 'ios' || os === 'mac') && has('safari') && !has('crios'),
    firefox: has('firefox'),
    yandex: has('yabrowser'),
    chrome: has('crios') || (has('chrome/') && !has('chromium/')),
    opera: has('opera', 'opr/', 'opt/'),
    edge: has('edge'),
    standalone,
  };
  const type = TYPES.findLast(name => flags[name]) ?? 'other';
  const browser: BrowserInfo = { type, version: versionOf(VERSIONS[type]?.exec(userAgent) ?? null) };
  for (const name of Object.keys(flags) as (keyof typeof flags)[]) if (flags[name]) browser[name] = true;
  return browser;
}
