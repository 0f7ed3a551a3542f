import { Direction } from '../../core/geometry/Direction';
import type { PixelPadding } from '../../core/geometry/PixelPadding';
import { PopoutEffect } from './PopoutEffect';

/** Style of a popout: its animations, its position and its delays. */
export class PopoutStyle {
  /** Default values. Never change this shared object. */
  static readonly ZERO = new PopoutStyle();
  /** Default style of tooltips. Never change this shared object. */
  static readonly HINT = new PopoutStyle({ delay: 400 });

  /** Animation texts. See `PopoutAnimation`. */
  show: string;
  hide: string;
  /** The side of the anchor, followed by the alignment along this side. */
  direction: string;
  /** Delay before the popout appears, in milliseconds. */
  delay: number;
  /** Time until the popout is hidden automatically, in milliseconds. 0 means never. */
  autoHide: number;
  /** Space around the anchor. */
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
