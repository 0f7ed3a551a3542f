/*
 * Stacks the caption and its value and aligns them within the wider of the two. Both are measured
 * with the same width limit, then placed from top to bottom in the configured order. If an
 * auto-sized stack is higher than the maximum, one part is made lower before the placement.
 */
import { Direction } from '../../core/geometry/Direction';
import type { Label } from './Label';
import { ValueLabelBase, type Sides } from './ValueLabelBase';

/** Caption above or below its value. */
export class ValueLabelV extends ValueLabelBase {
  static readonly CS_VALUE_ON_TOP = 'valueOnTop';

  private _valueOnTop = false;

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._valueOnTop = this._configurator!.boolean(ValueLabelV.CS_VALUE_ON_TOP);
  }

  protected override arrange(label: Label, value: Label, padding: Sides, inner: number): void {
    const { top, left, right, bottom, gap } = padding;
    // An alignment other than left or right counts as centre.
    const align =
      this.hAlign === Direction.LEFT || this.hAlign === Direction.RIGHT ? this.hAlign : Direction.CENTER;
    label.hAlign = value.hAlign = align;
    this._labelRealWidth = this.measure(label, inner);
    this._valueRealWidth = this.measure(value, inner, 0);
    const width = Math.max(this._labelRealWidth, this._valueRealWidth);
    if (this.isAutoSize) {
      const height = Math.round(top + bottom + gap + label.height + value.height);
      this.renderSize(Math.round(left + right + width), height);
      const excess = this.maxHeight ? height - this.maxHeight : 0;
      // One part takes the whole excess, the value first. A stack of 60 with a maximum of 50
      // reduces a value of 20 to 10. If neither part is higher than the excess, none is cut.
      const cut = excess > 0 && [value, label].find(part => part.height > excess);
      if (cut) {
        cut.maxHeight = cut.height - excess;
        cut.redraw();
      }
    }
    let y = top;
    for (const part of this._valueOnTop ? [value, label] : [label, value]) {
      const free = width - part.width;
      if (align === Direction.CENTER) part.setPosition(Math.round(left + free / 2), y);
      else part.setPosition(align === Direction.RIGHT ? left + free : left, y);
      // The height is read after a possible cut, so the second part follows the reduced one
      // directly.
      y += gap + part.height;
    }
  }
}
