import { Direction } from '../../core/geometry/Direction';
import { Rectangle } from '../../core/geometry/Rectangle';
import { UpdateTimer } from '../../core/time/UpdateTimer';
import { RootContainer } from '../../display/objects/RootContainer';
import { SimpleShape } from '../../display/objects/SimpleShape';
import { HTMLTextField } from '../../text/field/HTMLTextField';
import type { TextStyle } from '../../text/markup/TextStyle';

const BLINK_TIME = 500;
/** Minimum distance between the caret and the edge when the text scrolls. */
const CARET_ROOM = 10;
/** The highlight is above the text, which must stay readable. */
const HIGHLIGHT_ALPHA = 0.4;
const CARET_SCALE = 1.3;
const CARET_TEXT_Y = 13 / 14;
const CARET_RISE = 1 / 7;
/** The fraction of the free width to the left of an aligned text. */
const ALIGN_SHARE: Partial<Record<string, number>> = { [Direction.CENTER]: 0.5, [Direction.RIGHT]: 1 };

/**
 * View of an editor: the text, the highlighted selection and the blinking caret. Scrolls so that the caret is
 * visible.
 */
export class EditorView extends RootContainer {
  readonly text = this.addField();
  multiline = false;
  /** The moving end of the selection, in symbols. */
  caretIndex = -1;
  /** True if the caret is shown. It blinks. */
  caretVisible = false;

  private readonly _cursor = this.addField();
  private readonly _clip = this.addChild(new SimpleShape());
  private readonly _blink = new UpdateTimer(BLINK_TIME, 0, this.blinkCursor, this);

  constructor() {
    super();
    this.clickable = this._clip.visible = this._cursor.visible = this.text.useCutOff = false;
    this._cursor.scaleY = CARET_SCALE;
    this._cursor.label = '|';
  }

  override destructor(): void {
    super.destructor();
    this._blink.destructor();
    for (const part of [this._clip, this.text, this._cursor]) part.destructor();
  }

  get wordWrap(): boolean {
    return this.text.wordWrap;
  }

  /** The height of all lines if the editor has several. Otherwise the height of the view. */
  get drawnHeight(): number {
    return this.multiline ? this.text.height : this.height;
  }

  get caretRect(): Rectangle {
    const { x, y, width, height } = this._cursor;
    return new Rectangle(x, y, width, height);
  }

  setStyle(style: TextStyle): void {
    this.text.applyTextStyle(style);
    this._cursor.applyTextStyle(style);
    this.redrawFields();
  }

  /** Highlights a range, in symbols. An empty range removes the highlight. */
  highlight(start: number, end: number): void {
    const { text } = this;
    if (start === end) text.setSelection(-1, -1);
    else text.setSelection(start, end);
    for (const mark of text.children) if (mark !== text._contentContainer) mark.alpha = HIGHLIGHT_ALPHA;
  }

  redrawFields(): void {
    this.text.forceRedraw();
    this._cursor.forceRedraw();
    this.drawLayout();
  }

  /** Returns the text position that is nearest to a point of the editor, in symbols. */
  indexAt(x: number, y: number): number {
    return Math.max(0, this.text.getClickedPlaceParams(x - this.text.x, y - this.text.y).index);
  }

  /** Returns the caret position in the line above or below. */
  indexInNextLine(up: boolean): number {
    const { x, y } = this.text.charPositionAtIndex(this.caretIndex);
    return this.indexAt(this.text.x + x, this.text.y + y + (up ? -0.5 : 1.5) * this.text.getLineHeight());
  }

  drawLayout(): void {
    const { text, width, height } = this;
    if (this.destroyed || !width || (!height && !this.multiline)) return;
    text.maxWidth = this.wordWrap ? width : 0;
    text.minHeight = this.multiline ? height : 0;
    text.vAlign = this.multiline ? Direction.TOP : Direction.CENTER;
    text.forceRedraw(true);
    if (this.wordWrap) text.x = 0;
    else if (text.width <= width) text.x = Math.floor((width - text.width) * this.alignShare);
    // Centre the line, but keep the baseline inside the box.
    const measured = text.label ? text : this._cursor;
    const centred = Math.max(0, Math.floor((height - measured.height) / 2));
    text.y = this.multiline ? 0 : Math.min(centred, Math.floor(height - measured.getBaseLineHeight()));
    this.drawCaret();
    this.drawClip();
  }

  drawCaret(): void {
    if (this.destroyed) return;
    const { text, _cursor: cursor } = this;
    const point = text.label ? text.charPositionAtIndex(this.caretIndex) : cursor.charPositionAtIndex(0);
    if (text.label) this.scrollTo(point.x);
    else if (this.alignShare) point.x = Math.round(-cursor.width * this.alignShare);
    let y = Math.round(text.y * CARET_TEXT_Y + point.y - cursor.height * CARET_RISE);
    if (this.wordWrap && !this.multiline) {
      const below = text.label ? y + text.getLineHeight() - this.height : 0;
      if (below > 0) text.y = Math.max(Math.floor(this.height - text.height), text.y - below);
      else if (y < 0) text.y = Math.min(0, text.y - y);
      if (below > 0 || y < 0) y = Math.floor(text.y + point.y);
    }
    cursor.setPosition(Math.floor(text.x + point.x), y);
    cursor.visible = this.caretVisible;
    if (this.caretVisible) this._blink.start();
    else this._blink.stop();
  }

  private get alignShare(): number {
    return ALIGN_SHARE[this.text.align] ?? 0;
  }

  /** Scrolls the text so that a position in it is visible. Never scrolls beyond its ends. */
  private scrollTo(place: number): void {
    const { text, width } = this;
    const x = Math.floor(text.x + place);
    if (text.width <= width) return;
    if (x > width) text.x = Math.max(Math.floor(width - text.width), text.x - (x - width + CARET_ROOM));
    else if (x < 0) text.x = Math.min(0, text.x - x + CARET_ROOM);
    else text.x = Math.min(0, Math.max(text.x, width - text.width));
  }

  /** Uses a mask only if the text is larger than the box, because a mask costs draw calls. */
  private drawClip(): void {
    const { text, width, drawnHeight, _clip: clip } = this;
    clip.visible = text.width > width || text.height > drawnHeight;
    if (clip.visible) clip.setSize(width + this._cursor.width, drawnHeight);
    text.mask = clip.visible ? clip : null;
  }

  private blinkCursor(): void {
    this._cursor.visible = !this._cursor.visible;
  }

  private addField(): HTMLTextField {
    const field = this.addChild(new HTMLTextField());
    field.html = field.clickable = false;
    field.isAutoSize = true;
    field.vAlign = Direction.CENTER;
    return field;
  }
}
