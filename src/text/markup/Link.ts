import { Rectangle } from '../../core/geometry/Rectangle';
import { FormatIdType } from '../../display/style/FormatIdType';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { LinkState } from './LinkState';
import type { TextStyle } from './TextStyle';

/** Link in the text of a field. It has a clickable area for each line that it covers. */
export class Link {
  private static readonly _linkPool: Link[] = [];
  private static readonly _rectanglePool: Rectangle[] = [];

  url: string | undefined = undefined;
  target: string | undefined = undefined;
  /** Positions of the first and last symbol in the plain text. -1 means unknown. */
  firstCharIndex = -1;
  lastCharIndex = -1;
  /** Style in the field's text format. */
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

  /** True if the point is on the link or on its edge. */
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

  /** Applies the format of the link's state. Without such a format, only underlines the link. */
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
