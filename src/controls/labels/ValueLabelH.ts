/*
 * Puts the caption at the left edge and the value at the right edge, and decides how wide each may
 * be. arrange measures both parts, shares the width between them if it is limited, and then sets
 * the heights and positions. The caption gets a fixed share if a fraction is set. Otherwise the
 * parts keep their widths while they fit, and a part that takes at least half of the room gives
 * way.
 */
import { Direction } from '../../core/geometry/Direction';
import type { Label } from './Label';
import { ValueLabelBase, type Sides } from './ValueLabelBase';

/** Caption on the left with a value on the right. If both are long, they share the width. */
export class ValueLabelH extends ValueLabelBase {
  private _valueMinWidth = 0;
  private _labelMinWidth = 0;
  private _externalLabelWidthPercent = 0;

  get valueMinWidth(): number {
    return this._valueMinWidth;
  }

  set valueMinWidth(value: number) {
    if (value === this._valueMinWidth) return;
    this._valueMinWidth = value;
    this.invalidateSize();
  }

  get labelMinWidth(): number {
    return this._labelMinWidth;
  }

  set labelMinWidth(value: number) {
    if (value === this._labelMinWidth) return;
    this._labelMinWidth = value;
    this.invalidateSize();
  }

  /** The fraction of the inner width for the caption, from 0 to 1. If 0, the width depends on the texts. */
  get externalLabelWidthPercent(): number {
    return this._externalLabelWidthPercent;
  }

  set externalLabelWidthPercent(value: number) {
    if (value === this._externalLabelWidthPercent) return;
    this._externalLabelWidthPercent = value;
    this.invalidateSize();
  }

  protected override arrange(label: Label, value: Label, padding: Sides, inner: number): void {
    const { top, left, right, bottom, gap } = padding;
    this.measureParts(label, value, padding, inner);
    if ((this.isAutoSize ? this.maxWidth : this.width) > 0) this.shareWidth(label, value, inner, gap);
    if (this.isAutoSize) {
      const height = Math.max(label.visible ? label.height : 0, value.height);
      this.renderSize(
        left + this._labelRealWidth + gap + this._valueRealWidth + right,
        top + height + bottom,
      );
    } else {
      for (const part of [label, value]) {
        // measure resets the maximum height to 0, so the fixed height can be applied only after
        // the last measurement.
        part.maxHeight = this.height;
        part.redraw();
      }
    }
    const yOf = ({ height }: Label) => {
      // With a height of 50, a top of 4, a bottom of 6 and a part of 20, the centre gives 4 + (50
      // - 10 - 20) / 2 = 14. An alignment other than centre or bottom means top.
      if (this.vAlign === Direction.CENTER)
        return Math.round(top + (this.height - top - bottom - height) / 2);
      return this.vAlign === Direction.BOTTOM ? Math.round(this.height - bottom - height) : top;
    };
    label.setPosition(left, yOf(label));
    // The reserved width is used instead of the current width of the part, so the left edge of the
    // value stays in place during small changes.
    value.setPosition(Math.round(this.width - right - this._valueRealWidth), yOf(value));
  }

  private measureParts(label: Label, value: Label, { left, right, gap }: Sides, inner: number): void {
    const share = this._externalLabelWidthPercent;
    const ownMin = this.isAutoSize ? this._labelMinWidth : 0;
    // A fraction of 0.25, an inner width of 200 and a gap of 10 give 50 - 5 = 45. This is both the
    // minimum and the maximum of the caption, which fixes its width.
    const labelMin = share ? Math.round(share * inner - gap / 2) || 0 : ownMin;
    this._labelRealWidth = this.measure(label, share ? labelMin : inner, labelMin);
    const width = this.measure(value, inner, this._valueMinWidth);
    // Keep the position if the value changes only a little, as in a running clock.
    const last = this._valueRealWidth;
    // With a step of 10 pixels and a last width of 52, a new width of 60 keeps 52, but 63 replaces
    // it. In the first layout the last width is 0, so the measured one is taken.
    const steady =
      this._valueResizeStep && last && Math.abs(width - last) <= this.conv(this._valueResizeStep);
    if (!steady) this._valueRealWidth = width;
    if (!this._labelHideSize) return;
    const cut = this.maxWidth - this._valueRealWidth - left - right - gap;
    label.visible = cut > this.conv(this._labelHideSize);
    // The minimum must not be greater than the room left beside the value.
    this.measure(label, cut, Math.min(labelMin, cut));
  }

  private shareWidth(label: Label, value: Label, inner: number, gap: number): void {
    if (this._externalLabelWidthPercent) {
      this._valueRealWidth = this.measure(value, inner - label.maxWidth - gap / 2);
      return;
    }
    // Both widths are read before a part is measured again, so the room for the value does not
    // depend on the new width of the caption.
    const { _labelRealWidth: labelWidth, _valueRealWidth: valueWidth } = this;
    if (labelWidth + valueWidth + gap <= inner) return;
    const half = Math.round((inner - gap) / 2);
    // A neighbour below half keeps its width and leaves the rest. With an inner width of 200 and
    // no gap, 150 and 120 become 100 each, but 180 beside 40 becomes 160.
    const roomBeside = (other: number) => (other >= half ? half : inner - other - gap);
    if (labelWidth >= half) this._labelRealWidth = this.measure(label, roomBeside(valueWidth));
    if (valueWidth >= half) this._valueRealWidth = this.measure(value, roomBeside(labelWidth));
  }
}
