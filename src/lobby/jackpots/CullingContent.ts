import { ScrollableContent } from '../../controls/scrolling/ScrollableContent';

/** A scrolling body that doesn't draw what is out of view: each list in it costs a mask. */
export class CullingContent extends ScrollableContent {
  override updateScrolling(): void {
    const top = -this.content.y;
    for (const child of this.content.children)
      child.renderable = child.y <= top + this.height && child.y + child.height >= top;
  }
}
