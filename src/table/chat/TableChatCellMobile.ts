/*
 * Shows one row of the chat list as wrapped text and reports its height. Setting `data` picks the
 * text format, then getFastHeight fills in the text and lays it out at the current width, so the
 * new height is known when the setter returns. The width comes from outside, and only the height
 * follows from the text.
 */
import { EmoticonTextField } from '../../controls/symbols/EmoticonTextField';
import { Interfaces } from '../../core/events/Interfaces';
import { autoSizing } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { ChatMessageLevel } from '../../sessions/table/chatlog/chatTexts';
import type { ChatRow } from './ChatRows';

/**
 * Margins on both sides of each axis: a cell 200 wide gives the text at most 190, and a text 20
 * high makes the cell 26 high.
 */
const [SIDE, TOP] = [5, 3];

/** Chat message with the height of its text. The skin only defines the text formats. */
export class TableChatCellMobile extends autoSizing(Background) {
  // Properties that lists need.
  selected = false;
  enabled = true;
  columnIndex = 0;

  private readonly _text = new EmoticonTextField();
  private _data: ChatRow | null = null;

  override destructor(): void {
    this._data = null;
    this._text.destructor();
    super.destructor();
  }

  override configurate(): void {
    Object.assign(this._text, {
      name: `${this.name}Text`,
      theme: this.theme,
      useCutOff: false,
      isAutoSize: true,
      useServiceIcons: true,
      wordWrap: true,
      useTextHint: false,
    });
    this.addChild(this._text);
    super.configurate();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._text.cardSize = this._configurator!.size('cardSize');
  }

  get data(): ChatRow | null {
    return this._data;
  }

  /** Draws immediately, because the list reads the height. */
  set data(value: ChatRow | null) {
    if (value === this._data) return;
    this._data = value;
    // Before configuration the row is only stored.
    if (!this._configured) return;
    this.drawStyles();
    this.getFastHeight();
  }

  get rowIndex(): number {
    return this._data?.rowIndex ?? -1;
  }

  /**
   * The index belongs to the row, so assignments are ignored. Without this setter they would
   * throw, because a property with only a getter can't be assigned in a module.
   */
  set rowIndex(_value: number) {}

  override get isAutoSize(): boolean {
    return true;
  }

  override set isAutoSize(_value: boolean) {}

  getFastHeight(): number {
    this.drawProperties();
    this.drawLayout();
    return this.height;
  }

  startScrolling(): void {}

  stopScrolling(): void {}

  override drawStyles(): void {
    const line = this._data?.data;
    const ofAnother = line?.level === ChatMessageLevel.PLAYER && !line.me;
    if (this.skin) this._text.format = `${this.skin}Text${ofAnother ? '.enemyText' : ''}`;
  }

  override drawProperties(): void {
    this._text.labelFormat = this._data?.data.simpleText ?? '';
  }

  override drawLayout(): void {
    const text = this._text;
    text.maxWidth = Math.max(0, Math.round(this.width - SIDE * 2));
    // The text has to wrap at the new maximum width before its height is read below.
    text.redraw();
    text.setPosition(SIDE, TOP);
    this.renderSize(this.width, Math.round(text.height + TOP * 2));
    super.drawLayout();
  }
}

Interfaces.mark(TableChatCellMobile, 'IAutoSizeCell', 'ICell', 'ISelectable', 'IEnableElement');
