/*
 * Moves its content up and down behind a mask of its own size when the wheel turns. The content
 * takes the width of the scroller but keeps its own height, which sets how far it can move.
 */
import { InteractiveContainer } from '../src/display/objects/InteractiveContainer';
import { MaskSkin } from '../src/display/objects/MaskSkin';
import { MouseCall } from '../src/display/objects/MouseCall';
import type { Content } from '../src/framework/components/Content';

/** Shows a part of its content, and the next part after a turn of the wheel. */
export class PlainScroller extends InteractiveContainer {
  controller: unknown;
  skin = '';
  bgSkin = '';
  style = '';
  private _content: Content | undefined;
  private readonly frame = new MaskSkin({ figure: 'rect' });

  get content(): Content | undefined {
    return this._content;
  }

  set content(content: Content) {
    this._content = content;
    content.fill = true;
    content.mask = this.frame;
    this.addChild(content, this.frame);
    this.addEvent(MouseCall.WHEEL, (_type, _target, { delta }: { delta: number }) => {
      // Content 1000 high in a scroller of 400 moves between 0 and -600. Shorter content gives 0
      // here and stays at the top.
      const end = Math.min(0, this.height - content.height);
      content.y = Math.max(end, Math.min(0, content.y + delta * 20));
    });
  }

  interruptScrolling(): void {}

  override drawSize(horizontal: boolean, vertical: boolean): void {
    this.frame.setSize(this.width, this.height);
    if (this._content) this._content.width = this.width;
    super.drawSize(horizontal, vertical);
  }
}
