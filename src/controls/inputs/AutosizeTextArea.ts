import { SimpleCall } from '../../core/events/SimpleCall';
import { TextArea } from './TextArea';

/**
 * Text area that fits the height of its lines, between a minimum and a maximum number of lines. Raises
 * "resize" when its height changes.
 */
export class AutosizeTextArea extends TextArea {
  private _minLineCount = 0;
  private _maxLineCount = 0;

  get minLineCount(): number {
    return this._minLineCount;
  }

  set minLineCount(value: number) {
    this._minLineCount = value;
    this.invalidateSize();
  }

  /** 0 means no limit. */
  get maxLineCount(): number {
    return this._maxLineCount;
  }

  set maxLineCount(value: number) {
    this._maxLineCount = value;
    this.invalidateSize();
  }

  override drawLayout(): void {
    const editor = this._editor;
    if (!editor) return;
    const before = this.height;
    // The line breaks depend on the current width.
    this.renderSize(this.width, before || 1);
    super.drawLayout();
    const lines = Math.max(Math.min(editor.linesCount, this._maxLineCount || Infinity), this._minLineCount);
    const [inner, outer] = [this.getActualPadding(), this.scrollerPadding];
    const frame = inner.top + inner.bottom + outer.top + outer.bottom;
    this.renderSize(this.width, editor.realLineHeight * lines + frame);
    if (this.height === before) return;
    super.drawLayout();
    this.callEvent(SimpleCall.RESIZE);
  }
}
