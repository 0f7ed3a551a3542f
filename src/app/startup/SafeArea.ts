/*
 * Works out the unusable screen edges on iOS and publishes them in two ways. Top and bottom
 * offsets from the device tables become style variables, while the notch becomes paddings and
 * masks on the stage. The owner calls refresh when the bounds change and then reads screenPadding.
 */
import { SimpleSprite } from '../../controls/content/SimpleSprite';
import { AppInfo } from '../../core/environment/AppInfo';
import { iOSConstants } from '../../core/environment/iOSConstants';
import { Padding } from '../../core/geometry/Padding';
import { MathQV } from '../../core/utils/MathQV';
import { Resolution } from '../../display/stage/Resolution';
import { StageLayerMobile } from '../../display/stage/StageLayerMobile';
import { VarService } from '../../display/style/VarService';

type Side = 'top' | 'left' | 'right';

/**
 * The first matching group wins; a device in none of them counts as 'phone'.
 */
const DEVICES = { iPad: 'pad', iPhoneX: 'phoneX', iPhoneSmall: 'phoneSmall' };
/** The sides where the notch can be, by orientation. */
const NOTCH_SIDES: Partial<Record<string, readonly Side[]>> = {
  landscape: ['left', 'right'],
  'landscape-primary': ['left'],
  'landscape-secondary': ['right'],
  'portrait-primary': ['top'],
};
/** The masks extend beyond the stage, so that no gap is visible. */
const OVERLAP = 3;

/**
 * Converts page pixels to layout units: 44 pixels at a stage scale of 0.5 are 88 units.
 */
const toStage = (length: number) => MathQV.round(length / Resolution.stage.scaleX, 2);

/** Space at the edges of an iOS screen that the client can't use: notch, home bar, browser bars. */
export class SafeArea {
  /** In layout units. */
  readonly screenPadding = new Padding();
  /** In page pixels. The web view keeps this object. */
  readonly webPadding = new Padding();
  /**
   * Reused by index on each refresh, so rotating the device doesn't pile up sprites.
   */
  private readonly _masks: SimpleSprite[] = [];

  static reset(): void {
    for (const name of [
      'ScreenTop',
      'ScreenBottom',
      'ScreenLeft',
      'ScreenRight',
      'FSLeaveTop',
      'FSLeaveBottom',
    ]) {
      VarService.instance.setVar(name, '0');
    }
  }

  refresh(): void {
    if (!AppInfo.os('ios')) return;
    const device = Object.entries(DEVICES).find(([group]) => AppInfo.group(group))?.[1] ?? 'phone';
    const inSafariFullScreen = Resolution.isFullScreen && AppInfo.browser.type === 'safari';
    const mode = AppInfo.isContainer
      ? 'CONTAINER'
      : AppInfo.browser.standalone
        ? 'PWA'
        : inSafariFullScreen
          ? 'FS'
          : '';
    // For example 'landscape/phoneX-CONTAINER'. In a normal browser tab the mode is empty and the
    // key ends with the hyphen.
    const key = `${Resolution.orientation}/${device}-${mode}`;
    const tables = { Screen: iOSConstants.SCREEN_OFFSET, FSLeave: iOSConstants.FULLSCREEN_LEAVE };
    for (const [name, table] of Object.entries(tables)) {
      const { top, bottom } = table[key] ?? iOSConstants.FULL_SCREEN_DEFAULT;
      VarService.instance.setVar(`${name}Top`, String(toStage(top)));
      VarService.instance.setVar(`${name}Bottom`, String(toStage(bottom)));
    }
    if (device === DEVICES.iPhoneX) this.coverNotch();
  }

  private coverNotch(): void {
    let orientation = AppInfo.getRealOrientation();
    // The device and the stage can disagree about the orientation. The old paddings and masks then
    // stay, except for a standalone app in landscape, which reserves both sides.
    if (orientation.startsWith('portrait') !== Resolution.isPortrait()) {
      if (!AppInfo.browser.standalone || Resolution.isPortrait()) return;
      orientation = 'landscape';
    }
    for (const mask of this._masks) mask.parent?.removeChild(mask);
    // Changed in place, because the web view holds webPadding. Sides without a notch must return
    // to 0 after a rotation.
    for (const padding of [this.screenPadding, this.webPadding])
      padding.top = padding.left = padding.right = 0;
    const pixels = iOSConstants.notchSize(orientation);
    const notch = toStage(pixels);
    const { width, height } = Resolution;
    for (const [index, side] of (NOTCH_SIDES[orientation] ?? []).entries()) {
      if (notch <= 0 || (side === 'top' && !AppInfo.isContainer)) return;
      this.webPadding[side] = pixels;
      this.screenPadding[side] = notch;
      const mask = (this._masks[index] ??= new SimpleSprite(0, 1));
      if (side === 'top') mask.setSize(width + 2 * OVERLAP, notch + OVERLAP);
      else mask.setSize(notch + OVERLAP, height + 2 * OVERLAP);
      // With a notch of 44 and a width of 1200, the right mask starts at 1156 and ends at 1203, 3
      // units past the edge.
      mask.setPosition(side === 'right' ? width - notch : -OVERLAP, -OVERLAP);
      Resolution.stage.addElement(mask, StageLayerMobile.OVERLAY);
    }
  }
}
