import { Direction } from '../../core/geometry/Direction';
import type { PixelPadding } from '../../core/geometry/PixelPadding';
import { PopoutEffect } from './PopoutEffect';

/** How a popout comes, where it is placed and how it goes. */
export class PopoutStyle {
  /** All defaults, shared by all readers: never change it. */
  static readonly ZERO = new PopoutStyle();
  /** The style of tooltips, shared like `ZERO`. */
  static readonly HINT = new PopoutStyle({ delay: 400 });

  /** Animation texts, see `PopoutAnimation`. */
  show: string;
  hide: string;
  /** Main side, then the alignment along it. */
  direction: string;
  /** Milliseconds before it shows. */
  delay: number;
  /** Milliseconds after which it hides by itself; 0 is never. */
  autoHide: number;
  /** Widens the area of the anchor. */
  padding?: PixelPadding;

  constructor(fields: Partial<PopoutStyle> = {}) {
    this.show = fields.show || PopoutEffect.FADE;
    this.hide = fields.hide || PopoutEffect.FADE;
    this.direction = fields.direction || `${Direction.BOTTOM}|${Direction.LEFT}`;
    this.delay = fields.delay || 0;
    this.autoHide = fields.autoHide || 0;
    if (fields.padding) this.padding = fields.padding;
  }
}
