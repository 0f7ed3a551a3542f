import type { CompositeText } from '../../composite/component/CompositeText';
import { ScrollableContent } from '../../controls/scrolling/ScrollableContent';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AutoSizeMixin, fitted } from '../../framework/components/autoSizing';

/** Space for the scroll thumb beside the text, in pixels. */
const GUTTER = 12;

/**
 * View that takes its maximum width and the height of its text. If the text is higher than the maximum
 * height, the view scrolls.
 */
export class ScrolledText extends AutoSizeMixin(ScrollableContent) {
  private _text: CompositeText | undefined;
  private _measuring = false;

  override destructor(): void {
    this._text?.removeEvent(SimpleCall.RESIZE, this.redraw, this);
    this._text = undefined;
    super.destructor();
  }

  hold(text: CompositeText): void {
    this._text = text;
    text.isAutoSize = true;
    text.addEvent(SimpleCall.RESIZE, this.redraw, this);
    this.content.addChild(text);
  }

  redraw(): void {
    const { _text: text, minHeight, maxHeight, maxWidth: width } = this;
    if (!text || !width || this._measuring) return;
    this._measuring = true;
    text.minWidth = text.maxWidth = width - GUTTER;
    text.minHeight = minHeight;
    text.redraw();
    const before = this.height;
    this.content.setSize(width, text.height);
    this.setSize(width, fitted(text.height, minHeight, maxHeight));
    this._measuring = false;
    if (this.height !== before) this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(ScrolledText, 'IQVRender');
