/*
 * Turns the raw facts of a browser into one device record. `detectDevice` derives the size class
 * and aspect from the screen, then passes the same record through one check for each system. A
 * check leaves the record alone unless its system matches; otherwise it overwrites the system and
 * may replace the version or add groups. The order of the checks therefore decides the result when
 * several match.
 */
import { MathQV } from '../utils/MathQV';
import { APPLE_DEVICES } from './appleDevices';
import { DeviceAspect } from './DeviceAspect';
import { DeviceType } from './DeviceType';

export interface VersionInfo {
  /**
   * The format depends on the system: the whole match, such as "Windows NT 10.0", or just the
   * number, such as "17_4_1" on iOS.
   */
  id?: string;
  major: number;
  minor?: number;
}

export interface DeviceInfo {
  /** The width is always the longer side. */
  screen: { width: number; height: number };
  dpiPx: number;
  type: DeviceType;
  ratio: number;
  aspect: DeviceAspect;
  os?: 'linux' | 'windows' | 'android' | 'ios' | 'mac';
  groups: string[];
  platform: 'mobile' | 'desktop' | 'unknown';
  version: VersionInfo;
}

/** Facts that a browser reports about its device. */
export interface PlatformFacts {
  userAgent: string;
  platform: string;
  touchPoints: number;
  screenWidth: number;
  screenHeight: number;
  pixelRatio: number;
}

/** Upper limits of the shorter side of the screen. */
const TYPE_SIZES: readonly [number, DeviceType][] = [
  [350, DeviceType.PHONE],
  [550, DeviceType.NOTE],
  [680, DeviceType.TAB],
];

const SMALL_PHONE_WIDTH = 640;

export function detectDevice(facts: PlatformFacts): DeviceInfo {
  const width = Math.max(facts.screenWidth, facts.screenHeight);
  const height = Math.min(facts.screenWidth, facts.screenHeight);
  // A shorter side of 0 gives ratio 1, and so a square aspect, instead of a division by zero.
  const ratio = height ? MathQV.round(width / height, 2) : 1;
  // The size limits are exclusive: a shorter side of 390 is not below 350 but below 550, so the
  // type is NOTE. From 680 on no entry matches, which gives PAD.
  const device: DeviceInfo = {
    screen: { width, height },
    dpiPx: facts.pixelRatio,
    type: TYPE_SIZES.find(([size]) => height < size)?.[1] ?? DeviceType.PAD,
    ratio,
    aspect: ratio > 1.5 ? DeviceAspect.WIDE : DeviceAspect.SQUARE,
    groups: [],
    platform: 'unknown',
    version: { major: 0 },
  };
  // Each check overrides the one before, because user agents of newer systems also name older ones.
  if (/linux/i.test(facts.userAgent)) device.os = 'linux';
  detectWindows(device, facts);
  detectAndroid(device, facts);
  detectIOs(device, facts);
  detectMac(device, facts);
  return device;
}

/**
 * Returns the version from a match whose first two groups are numbers. Leaves out a minor version of zero.
 */
export function versionOf(match: RegExpExecArray | null): VersionInfo {
  if (!match) return { major: 0 };
  const version: VersionInfo = { id: match[0], major: Number(match[1]) };
  if (Number(match[2])) version.minor = Number(match[2]);
  return version;
}

function detectWindows(device: DeviceInfo, { userAgent }: PlatformFacts): void {
  if (!/windows/i.test(userAgent)) return;
  device.os = 'windows';
  device.version = versionOf(/windows\D+(\d+).(\d+)/i.exec(userAgent));
}

function detectAndroid(device: DeviceInfo, { userAgent }: PlatformFacts): void {
  if (!userAgent.includes('Android')) return;
  device.os = 'android';
  const id = /android ([\d.]+)/i.exec(userAgent)?.[1];
  // "4.4.2" gives major 4 and no minor. Without a number the id is left out, and NaN becomes 0.
  device.version = { ...(id && { id }), major: Number.parseInt(id ?? '', 10) || 0 };
}

function detectIOs(device: DeviceInfo, facts: PlatformFacts): void {
  const { groups } = device;
  if (facts.platform === 'MacIntel' && facts.touchPoints > 1) {
    device.os = 'ios';
    groups.push('iPad', 'iPadOs');
  }
  const name = /iPad|iPhone|iPod/.exec(facts.platform)?.[0];
  if (name) device.os = 'ios';
  if (name === 'iPad') groups.push('iPad');
  if (device.os !== 'ios') return;
  groups.push('apple');
  // An iPod gets this group, too, because only "iPad" is told apart.
  if (!groups.includes('iPad')) groups.push('iPhone');
  const version = /OS ((\d+)_(\d+)(?:_\d+)?)/.exec(facts.userAgent);
  // Unlike `versionOf`, this keeps a minor version of zero: "OS 17_0" gives major 17 and minor 0.
  if (version) device.version = { id: version[1]!, major: Number(version[2]), minor: Number(version[3]) };
  // Device pixels of the sides as reported, not of `device.screen`, which puts the longer side
  // first.
  const width = facts.screenWidth * facts.pixelRatio;
  const height = facts.screenHeight * facts.pixelRatio;
  const notched = APPLE_DEVICES.some(
    spec =>
      spec.kind === 'X' &&
      Math.round(spec.width * spec.scale) === width &&
      Math.round(spec.height * spec.scale) === height,
  );
  if (notched) groups.push('iPhoneX');
  if (width < SMALL_PHONE_WIDTH) groups.push('iPhoneSmall');
}

function detectMac(device: DeviceInfo, { userAgent }: PlatformFacts): void {
  // The user agents of iPhones contain "like Mac OS X", so the second test keeps them out.
  if (!/mac os/i.test(userAgent) || /like mac os/i.test(userAgent)) return;
  device.os = 'mac';
  device.groups.push('apple');
  const id = /mac os\D+\d+_\d+_\d+/i.exec(userAgent)?.[0];
  if (id) device.version.id = id;
}
