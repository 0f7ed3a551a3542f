import { ScrollableContent } from '../../controls/scrolling/ScrollableContent';

/** Scrollable area that doesn't draw children outside its view, because each list in it needs a mask. */
export class CullingContent extends ScrollableContent {
  override updateScrolling(): void {
    const top = -this.content.y;
    for (const child of this.content.children)
      child.renderable = child.y <= top + this.height && child.y + child.height >= top;
  }
}
