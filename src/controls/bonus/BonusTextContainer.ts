/*
 * Scales its caption down by the factor and gives it bounds that are larger by the same factor, so
 * the caption still fills the container.
 */
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import type { Label } from '../labels/Label';

/** Lays out a caption larger than it is shown, by a factor. */
export class BonusTextContainer extends InteractiveContainer {
  constructor(
    private readonly _caption: Label,
    private readonly _factor = 1,
  ) {
    super();
    _caption.scaleX = _caption.scaleY = 1 / _factor;
    this.addElement(_caption);
  }

  get labelFormat(): string {
    return this._caption.labelFormat;
  }

  set labelFormat(value: string) {
    this._caption.labelFormat = value;
  }

  override drawSize(): void {
    const caption = this._caption;
    // With a factor of 2 and a width of 100, the caption is laid out 200 wide and shown at half
    // scale. Equal limits leave it no other size.
    caption.minWidth = caption.maxWidth = this.width * this._factor;
    caption.minHeight = caption.maxHeight = this.height * this._factor;
  }
}
