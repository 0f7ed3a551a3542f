import { QVLog } from '../log/QVLog';
import { AppInfo } from './AppInfo';
import { APPLE_DEVICES } from './appleDevices';
import { page } from './page';

interface ScreenOffset {
  readonly top: number;
  readonly bottom: number;
}

/** Free space that the layouts already leave beside a notch, in pixels. */
const NOTCH_MARGIN = 10;

let notch = -1;

/** Measurements for Apple devices. */
export class iOSConstants {
  static readonly SPECS = APPLE_DEVICES;

  static readonly FULL_SCREEN_DEFAULT: ScreenOffset = { top: 0, bottom: 0 };

  /** Extra offsets of the screen in points, by orientation, device and mode. */
  static readonly SCREEN_OFFSET: Readonly<Record<string, ScreenOffset>> = {
    'Portrait/phoneX-PWA': { top: 0, bottom: 18 },
    'Portrait/phoneX-CONTAINER': { top: 0, bottom: 18 },
  };

  /** Space kept free for the gesture that leaves full screen, with the same keys. */
  static readonly FULLSCREEN_LEAVE: Readonly<Record<string, ScreenOffset>> = {
    'Landscape/phone-FS': { top: 20, bottom: 0 },
    'Landscape/phoneSmall-FS': { top: 20, bottom: 43 },
    'Landscape/phoneX-FS': { top: 20, bottom: 0 },
  };

  /** True if the window has the full height of the viewport, without the browser's bars. */
  static isIOSFullScreen(): boolean {
    const { innerWidth = 0, innerHeight = 0, screen = {} } = page;
    const { height, top } = probe('height:100vh', element => element.getBoundingClientRect()) ?? {
      height: innerHeight,
      top: 0,
    };
    const full = Math.round(innerHeight - height) === 0;
    const sizes =
      `inner: ${innerWidth}x${innerHeight}, ` +
      `screen: ${screen.width}x${screen.height} (${screen.availWidth}x${screen.availHeight})`;
    const facts = `${AppInfo.getRealOrientation()}, ${sizes}, probe: ${height} top ${top}`;
    QVLog.info(`[fullscreen] iOS fs ${full}, ${facts}`, iOSConstants);
    return full;
  }

  /** Returns how far the notch reaches into the page. In the phone container, the first result is kept. */
  static notchSize(orientation: string): number {
    if (notch >= 0) return notch;
    const left = orientation === 'landscape-primary' || orientation === 'landscape';
    const side = orientation === 'portrait-primary' ? 'top' : left ? 'left' : 'right';
    const inset = probe(`padding-top:env(safe-area-inset-${side})`, element =>
      Number.parseFloat(getComputedStyle(element).paddingTop),
    );
    const size = (inset || 0) - NOTCH_MARGIN;
    if (AppInfo.isContainer) notch = size;
    return size;
  }
}

function probe<T>(style: string, measure: (element: HTMLElement) => T): T | undefined {
  const { document } = page;
  if (!document?.body) return undefined;
  const element = document.createElement('div');
  element.style.cssText = `position:fixed;top:0;left:0;width:0;visibility:hidden;${style}`;
  document.body.append(element);
  try {
    return measure(element);
  } finally {
    element.remove();
  }
}
