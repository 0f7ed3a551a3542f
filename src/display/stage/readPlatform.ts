/*
 * Collects window, screen and device values into one plain object. It is a snapshot: nothing in it
 * follows a later resize or rotation, so call the function again for current values.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import type { Platform } from './Platform';

export function readPlatform(): Platform {
  const { screen, document, visualViewport } = window;
  // Not every browser has this old property, hence the cast. Both angles serve only as text, where
  // a missing one appears as the word undefined: a turned phone with only the newer API gives
  // `[undefined, 90]`.
  const legacyAngle = (window as { orientation?: number }).orientation;
  return {
    innerWidth: window.innerWidth,
    innerHeight: window.innerHeight,
    outerWidth: window.outerWidth,
    outerHeight: window.outerHeight,
    clientWidth: document.documentElement.clientWidth,
    clientHeight: document.documentElement.clientHeight,
    screenWidth: screen.width,
    screenHeight: screen.height,
    availWidth: screen.availWidth,
    availHeight: screen.availHeight,
    pixelRatio: window.devicePixelRatio || 1,
    realOrientation: AppInfo.getRealOrientation(),
    angles: `[${legacyAngle}, ${(screen as Partial<Screen>).orientation?.angle}]`,
    visualViewport: Boolean(visualViewport),
    framed: document.activeElement instanceof HTMLIFrameElement,
    mobile: AppInfo.mobile,
    handheld: AppInfo.handheld,
    ios: AppInfo.os('ios'),
    android: AppInfo.os('android'),
    container: AppInfo.isContainer,
    container3D: AppInfo.isContainer3D,
    standalone: Boolean(AppInfo.browser.standalone),
    safari: Boolean(AppInfo.browser.safari),
    chrome: Boolean(AppInfo.browser.chrome),
    debugLaunch: AppInfo.debugLaunch,
    deviceRatio: AppInfo.device.ratio,
  };
}
