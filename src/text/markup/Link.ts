import { Rectangle } from '../../core/geometry/Rectangle';
import { FormatIdType } from '../../display/style/FormatIdType';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { LinkState } from './LinkState';
import type { TextStyle } from './TextStyle';

/** A link in the text of a field, with an area to click for each line it spans. */
export class Link {
  private static readonly _linkPool: Link[] = [];
  private static readonly _rectanglePool: Rectangle[] = [];

  url: string | undefined = undefined;
  target: string | undefined = undefined;
  /** Places of the first and the last symbol in the plain text; -1 while unknown. */
  firstCharIndex = -1;
  lastCharIndex = -1;
  /** The style part of the field's text format. */
  coreFormat = '';
  coreTheme: string | undefined = undefined;
  mouseState: LinkState = LinkState.LINK;
  private readonly _boundingRects: Rectangle[] = [];

  static getItemFromPool(): Link {
    return this._linkPool.pop() ?? new Link();
  }

  static returnItemToPool(link: Link | null | undefined): void {
    if (!link) return;
    link.reset();
    this._linkPool.push(link);
  }

  /** Whether the point lies on the link, edges included. */
  checkMouseHit(point: { readonly x: number; readonly y: number }): boolean {
    const { x, y } = point;
    return this._boundingRects.some(
      rect => x >= rect.left && x <= rect.right && y >= rect.top && y <= rect.bottom,
    );
  }

  addBoundingRectangle(x: number, y: number, width: number, height: number): void {
    const rect = Link._rectanglePool.pop() ?? new Rectangle();
    rect.setTo(x, y, width, height);
    this._boundingRects.push(rect);
  }

  resetBoundingRects(): void {
    Link._rectanglePool.push(...this._boundingRects);
    this._boundingRects.length = 0;
  }

  /** Writes the link's look in its present state; without a format of its own it is only underlined. */
  applyTextStyle(customStyle: TextStyle): void {
    const className = `${this.coreFormat}_a_${this.mouseState}`;
    const format: TextStyle | null | undefined = QVStyleSheet.getFormat(
      FormatIdType.BY_CLASS,
      this.coreTheme ?? '',
      className,
    );
    if (!format) {
      customStyle.underline = true;
      return;
    }
    if (typeof format.size === 'number') customStyle.size = format.size;
    if (typeof format.color === 'number') customStyle.color = format.color;
    if (format.resizeConfig) customStyle.resizeConfig = format.resizeConfig;
    if (format.bold !== undefined) customStyle.bold = !!format.bold;
    if (format.italic !== undefined) customStyle.italic = !!format.italic;
    if (format.underline !== undefined) customStyle.underline = !!format.underline;
    if (format.fontName !== undefined) customStyle.fontName = format.fontName;
    if (format.alpha !== undefined) customStyle.alpha = format.alpha;
  }

  reset(): void {
    this.resetBoundingRects();
    this.url = undefined;
    this.target = undefined;
    this.firstCharIndex = -1;
    this.lastCharIndex = -1;
    this.mouseState = LinkState.LINK;
  }
}
