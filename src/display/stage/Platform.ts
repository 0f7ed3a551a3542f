/** What the page and the device say at one moment; sizes are page pixels. */
export interface Platform {
  readonly innerWidth: number;
  readonly innerHeight: number;
  readonly outerWidth: number;
  readonly outerHeight: number;
  /** The document element's size. */
  readonly clientWidth: number;
  readonly clientHeight: number;
  readonly screenWidth: number;
  readonly screenHeight: number;
  readonly availWidth: number;
  readonly availHeight: number;
  readonly pixelRatio: number;
  readonly realOrientation: string;
  /** The orientation angles, for the log. */
  readonly angles: string;
  readonly visualViewport: boolean;
  /** An embedded page has the focus, and maybe a keyboard. */
  readonly framed: boolean;

  /** The phone build, whatever it runs on. */
  readonly mobile: boolean;
  /** A phone or tablet. */
  readonly handheld: boolean;
  readonly ios: boolean;
  readonly android: boolean;
  readonly container: boolean;
  /** The phone container with its bridge. */
  readonly container3D: boolean;
  readonly standalone: boolean;
  readonly safari: boolean;
  readonly chrome: boolean;
  readonly debugLaunch: boolean;
  /** The screen's long side over its short one. */
  readonly deviceRatio: number;
}

/** iOS running as a standalone web application or inside an app container. */
export const isIOSShell = (platform: Platform) => platform.ios && (platform.standalone || platform.container);
