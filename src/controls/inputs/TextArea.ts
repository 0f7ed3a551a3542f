/*
 * Places the text editor in a content container that a scroller shows, and keeps the two in step.
 * A layout derives the size of the scroller from the control, and the size of the content from the
 * text. Typing causes a new layout because the number of lines may have changed, and a selection
 * event moves the scroller to the caret. Scroll bars narrow the text, so a change of them leads to
 * a layout too.
 */
import type { Container } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Padding } from '../../core/geometry/Padding';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import type { Rectangle } from '../../core/geometry/Rectangle';
import { Content } from '../../framework/components/Content';
import type { IScrollController } from '../contracts/scrollMarkers';
import { createScroller } from '../scrolling/createScroller';
import { ScrollerMobile } from '../scrolling/ScrollerMobile';
import { TextInput } from './TextInput';

/** Input with several lines. Scrolls so that the caret is visible. */
export class TextArea extends TextInput implements IScrollController {
  static readonly CS_SCROLLER_PADDING = 'scrollerPadding';

  protected override _multiline = true;
  private readonly _content = new Content();
  private readonly _scroller = createScroller();
  private _scrolling = false;

  override destructor(): void {
    // Until configurate adds it, the scroller has no parent whose destruction could include it, so
    // it is destroyed here.
    if (!this._scroller.parent) this._scroller.destructor();
    super.destructor();
  }

  override configurate(): void {
    const scroller = this._scroller;
    Object.assign(scroller, {
      theme: this.theme,
      style: this.style,
      content: this._content,
      controller: this,
    });
    this._content.theme = this.theme;
    scroller.addEvent('scrollBarChanged', this.drawLayout, this);
    this.addChild(scroller);
    this.drawEditable();
    super.configurate();
    // super.configurate() creates the editor, so this listener can't be added any earlier.
    this._editor!.addEvent(SimpleCall.SELECT, this.eventListenerSelectionChanged, this);
  }

  startScrolling(): void {
    this._scrolling = true;
  }

  updateScrolling(): void {}

  stopScrolling(): void {
    this._scrolling = false;
  }

  isScrollingNow(): boolean {
    return this._scrolling;
  }

  interruptScrolling(): void {
    this._scroller.interruptScrolling();
  }

  /**
   * Overriding only the setter would hide the inherited getter, and reading the property would
   * give undefined.
   */
  override get editable(): boolean {
    return super.editable;
  }

  override set editable(value: boolean) {
    super.editable = value;
    this.drawEditable();
  }

  get scrollerSkin(): string {
    return this._scroller.skin;
  }

  set scrollerSkin(value: string) {
    this._scroller.skin = value;
  }

  override eventListenerInput(): void {
    super.eventListenerInput();
    this.drawLayout();
  }

  /** Scrolls just enough to show the caret. */
  eventListenerSelectionChanged(_type: string, editor: Container, caret: Rectangle | null): void {
    if (!caret) return;
    const scroller = this._scroller;
    const { top, bottom } = this.getActualPadding();
    // Position of the caret within the scroller. With caret.y 190, editor.y 5 and vPosition 0 it
    // is 195. For a caret height of 20, a scroller height of 200 and a bottom padding of 5, 20
    // units are hidden, so vPosition becomes -20.
    const caretTop = caret.y + editor.y + scroller.vPosition;
    const hiddenBelow = caretTop + caret.height - (scroller.height - bottom);
    if (hiddenBelow > 0) scroller.vPosition -= hiddenBelow;
    else if (caretTop < top) scroller.vPosition += top - caretTop;
    scroller.updateEndPosition();
    scroller.updateScrolling();
  }

  override drawLayout(): void {
    const editor = this._editor;
    // The scroller's event is connected before the editor is created, so a layout can be requested
    // without one.
    if (!editor) return;
    const around = this.scrollerPadding;
    this._scroller.setPosition(around.left, around.top);
    this._scroller.setSize(this.width - around.left - around.right, this.height - around.top - around.bottom);
    super.drawLayout();
    const { top, bottom } = this.getActualPadding();
    // Follows super.drawLayout(), which sets the editor's size. A text height of 300 with paddings
    // of 5 and 7 gives a content height of 312.
    this._content.setSize(editor.width, editor.textHeight + top + bottom);
  }

  override getFieldRect(x: number, y: number, width: number, height: number, padding: Padding): Rectangle {
    const { left, right, top, bottom } = this.scrollerPadding;
    // Only the size shrinks. The scroller itself is already moved by the left and top padding, so
    // x and y stay.
    return super.getFieldRect(x, y, width - left - right, height - top - bottom, padding);
  }

  /** Includes the space for the scroll bars. */
  override getActualPadding(padding?: PixelPadding): Padding {
    const actual = super.getActualPadding(padding);
    actual.left += this._scroller.scrollBarPadding?.left ?? 0;
    actual.right += this._scroller.scrollBarPadding?.right ?? 0;
    return actual;
  }

  protected override get editorParent(): Container {
    return this._content;
  }

  protected get scrollerPadding(): Padding {
    // Calls the inherited method because the override would add the space for the scroll bars to
    // this padding as well.
    return super.getActualPadding(
      this._configurator?.padding(TextArea.CS_SCROLLER_PADDING) ?? PixelPadding.ZERO,
    );
  }

  /** On touch screens, a drag selects text if it is editable, and scrolls it otherwise. */
  private drawEditable(): void {
    if (AppInfo.mobile && this._scroller instanceof ScrollerMobile) this._scroller.enabled = !this.editable;
  }
}

Interfaces.mark(TextArea, 'IScrollController');
