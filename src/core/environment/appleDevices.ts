/**
 * Describes Apple screens as a fixed table of sizes, pixel scales and labels, with a kind for
 * tablets and notched phones.
 */
export interface AppleDevice {
  readonly width: number;
  readonly height: number;
  /**
   * Needed beside the size to tell entries apart: 375 by 667 is listed with scale 2 and with scale
   * 3.
   */
  readonly scale: number;
  readonly label: string;
  /**
   * Absent for phones without a notch.
   */
  readonly kind?: 'PAD' | 'X';
}

/**
 * The conditional spread leaves `kind` out altogether when none is given, instead of storing it as
 * undefined.
 */
const spec = (
  width: number,
  height: number,
  scale: number,
  label: string,
  kind?: 'PAD' | 'X',
): AppleDevice => ({
  width,
  height,
  scale,
  label,
  ...(kind && { kind }),
});

/** Portrait sizes in points. Kind "X" marks phones with a notch. */
export const APPLE_DEVICES: readonly AppleDevice[] = [
  spec(320, 480, 2, 'iPhone 3.5"'),
  spec(320, 568, 2, 'iPhone 4"'),
  spec(375, 667, 2, 'iPhone 4.7"'),
  spec(375, 667, 3, 'iPhone 5.5" zoomed'),
  spec(414, 736, 3, 'iPhone 5.5"'),
  spec(375, 812, 2, 'iPhone XR up scale', 'X'),
  spec(414, 896, 2, 'iPhone XR normal scale', 'X'),
  spec(375, 812, 3, 'iPhone X0', 'X'),
  spec(390, 844, 3, 'iPhone X1', 'X'),
  spec(414, 896, 3, 'iPhone X2', 'X'),
  spec(428, 926, 3, 'iPhone X3', 'X'),
  spec(393, 852, 3, 'iPhone X4', 'X'),
  spec(430, 932, 3, 'iPhone X5', 'X'),
  spec(402, 874, 3, 'iPhone X6', 'X'),
  spec(440, 956, 3, 'iPhone X7', 'X'),
  spec(420, 912, 3, 'iPhone X8', 'X'),
  spec(768, 1024, 1, 'iPad', 'PAD'),
  spec(768, 1024, 2, 'iPad 9.7"', 'PAD'),
  spec(810, 1080, 2, 'iPad 10.2"', 'PAD'),
  spec(834, 1112, 2, 'iPad 10.5"', 'PAD'),
  spec(1024, 1366, 2, 'iPad 12.9"', 'PAD'),
];
