/** Current state of the page and the device. Sizes are in page pixels. */
export interface Platform {
  readonly innerWidth: number;
  readonly innerHeight: number;
  readonly outerWidth: number;
  readonly outerHeight: number;
  /** The size of the document element. */
  readonly clientWidth: number;
  readonly clientHeight: number;
  readonly screenWidth: number;
  readonly screenHeight: number;
  readonly availWidth: number;
  readonly availHeight: number;
  readonly pixelRatio: number;
  readonly realOrientation: string;
  /** Orientation angles for the log. */
  readonly angles: string;
  readonly visualViewport: boolean;
  /** True if an embedded page has the focus. It may also have the keyboard. */
  readonly framed: boolean;

  /** True for the mobile client on any device. */
  readonly mobile: boolean;
  /** True on a phone or tablet. */
  readonly handheld: boolean;
  readonly ios: boolean;
  readonly android: boolean;
  readonly container: boolean;
  /** True in the phone container with its native interface. */
  readonly container3D: boolean;
  readonly standalone: boolean;
  readonly safari: boolean;
  readonly chrome: boolean;
  readonly debugLaunch: boolean;
  /** Long side of the screen divided by the short side. */
  readonly deviceRatio: number;
}

/** Returns true for iOS if the client runs as an installed web app or in an app container. */
export const isIOSShell = (platform: Platform) => platform.ios && (platform.standalone || platform.container);
