/*
 * Shows a wallet row and works out its own height from the parts that are visible. A new row goes
 * through `data` to `drawRow`, which fills the parts, and on to `drawLayout`, which places them
 * and raises "resize" if the size has changed. Nothing is drawn before `configurate` has built the
 * parts, but a row that is set earlier is kept and drawn at its end.
 */
import { TButton } from '../../controls/buttons/TButton';
import type { IAutoSizeCell } from '../../controls/contracts/listMarkers';
import { Label } from '../../controls/labels/Label';
import { List } from '../../controls/lists/List';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import { autoSizing, fitted } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';

/** The texts are label templates. */
export interface WalletRow {
  readonly titleField?: string;
  readonly titleValue?: string;
  readonly info?: string;
  /** Items with `field` and `value`. */
  readonly listProvider?: ArrayCollection;
  readonly hasResetButton?: boolean;
}

/**
 * Labels size themselves to their text, so the layout can read their width and height after a
 * redraw.
 */
const label = (name: string, wordWrap = false) =>
  Object.assign(new Label(), { name, wordWrap, isAutoSize: true });

/**
 * Wallet in the cashier, with title, amount, details and a note. Play money also has a reset button. Raises
 * "action" and "resize".
 */
export class MobileWalletCell extends autoSizing(ComplexQVComponent) implements IAutoSizeCell {
  static readonly CS_BUTTON_SIZE = 'buttonSize';
  static readonly CS_BUTTON_OFFSET = 'buttonOffset';

  rowIndex = -1;
  /** These are read when the cell is configured. */
  skin = '';
  format = '';
  /** Lists set these properties, but they don't change the look of a wallet. */
  selected = false;
  enabled = true;
  align = '';
  columnIndex = 0;

  private readonly _ground = new Background();
  private readonly _titleField = label('titleField');
  private readonly _titleValue = label('titleValue');
  private readonly _info = label('info', true);
  private readonly _list = Object.assign(new List(), {
    name: 'list',
    isAutoSize: true,
    dataField: 'field|value',
  });
  private readonly _reset = Object.assign(new TButton(), {
    name: 'reset',
    action: 'resetPlayMoney',
    specialHitArea: '20|12|20|12',
  });
  private _data: WalletRow | null = null;
  /**
   * True once the parts have their skins and are added. Until then drawing and layout do nothing.
   */
  private _built = false;

  constructor() {
    super();
    this.isAutoSize = true;
  }

  override configurate(): void {
    super.configurate();
    const { theme, skin, style } = this;
    // Without a format of its own, the cell derives one from the skin: `wallet` gives
    // `walletText.titleField` for the title.
    const format = this.format || `${skin}Text`;
    // Added before the other parts, so that it lies behind them, and only if the skin has a
    // background.
    if (this.hasSource(`${skin}Bg`)) this.addElement(Object.assign(this._ground, { skin: `${skin}Bg` }));
    for (const text of [this._titleField, this._titleValue, this._info])
      Object.assign(text, { theme, format: `${format}.${text.name}` });
    Object.assign(this._list, { theme, style, cellSkin: `${skin}ListCell` });
    Object.assign(this._reset, {
      theme,
      style: `${style}CellButton`,
      skin: `${skin}ResetButton`,
      icon: `${skin}ResetIcon`,
    });
    // Passes the button's action on as the cell's own event, so listeners needn't know the button.
    this._reset.addEvent(SimpleCall.ACTION, (type, _button, data) => this.callEvent(type, data));
    for (const part of this.parts) this.addElement(part);
    this._built = true;
    // Draws a row that was set before the cell was configured.
    this.drawRow();
  }

  get data(): WalletRow | null {
    return this._data;
  }

  set data(value: WalletRow | null | undefined) {
    // Null and undefined are the same here. The same object is ignored too, so a row that was
    // changed in place isn't redrawn.
    if ((value ?? null) === this._data) return;
    this._data = value ?? null;
    this.drawRow();
  }

  startScrolling(): void {}

  stopScrolling(): void {}

  getFastHeight(): number {
    // An empty cell has a height only if both width limits are set.
    if (!this._data && !(this.minWidth && this.maxWidth)) return 0;
    this.drawRow();
    return this.height;
  }

  override drawLayout(): void {
    const configurator = this._configurator;
    if (!this._built || !configurator) return;
    const { _titleField: field, _titleValue: value, _info: info, _list: list, _reset: reset } = this;
    const { top, left, right, bottom, gap } = this.paddingOf();
    const width = fitted(this.width, this.minWidth, this.maxWidth);
    const inner = width - left - right;

    reset.setSize(...this.sizeOf(MobileWalletCell.CS_BUTTON_SIZE));
    // A hidden button takes neither width nor offset from the title line.
    const resetRoom = reset.visible
      ? reset.width + configurator.number(MobileWalletCell.CS_BUTTON_OFFSET, 0)
      : 0;
    field.redraw();
    // The amount gets what the title and the button leave: 300 inner, 80 for the title and 50 for
    // the button give 170. The title must therefore be redrawn first.
    value.maxWidth = inner - field.width - resetRoom;
    value.redraw();
    // The tallest visible part sets the height of the line, and `yOf` centres the others in it.
    const title = Math.max(field.height, value.height, reset.visible ? reset.height : 0);
    const yOf = (part: { height: number }) => top + Math.floor(title - part.height) / 2;
    field.setPosition(left, yOf(field));
    value.setPosition(width - right - resetRoom - value.width, yOf(value));
    reset.setPosition(width - right - reset.width, yOf(reset));

    list.setPosition(left, top + field.height + gap);
    list.width = info.maxWidth = inner;
    list.redraw();
    info.redraw();
    // If the list is hidden, the note moves up to its place.
    info.setPosition(left, list.y + (list.visible ? list.height + gap : 0));

    let height = top + title + bottom;
    // Hidden parts add neither height nor gap. Padding of 10 and 10, a title of 30 and a list of
    // 40 with a gap of 5 give 95.
    for (const part of [list, info]) if (part.visible) height += part.height + gap;
    this._ground.setSize(width, height);
    // Without a change there is no event, so a listener that lays the cell out again doesn't start
    // an endless round.
    if (width === this.width && height === this.height) return;
    // The new size is set before the event, so that listeners already read it.
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }

  private get parts() {
    return [this._titleField, this._titleValue, this._info, this._list, this._reset];
  }

  private drawRow(): void {
    if (!this._built) return;
    // Without a row all texts become empty, and the note, the list and the button are hidden, so a
    // reused cell keeps nothing of its last row.
    const { titleField = '', titleValue = '', info = '', listProvider, hasResetButton } = this._data ?? {};
    this._titleField.labelFormat = titleField;
    this._titleValue.labelFormat = titleValue;
    Object.assign(this._info, { labelFormat: info, visible: !!info });
    Object.assign(this._list, { dataProvider: listProvider ?? null, visible: !!listProvider });
    this._reset.visible = !!hasResetButton;
    this.drawLayout();
  }
}

// TypeScript interfaces don't exist at run time, so their names are recorded for the class here.
Interfaces.mark(
  MobileWalletCell,
  'ICell',
  'ISkinned',
  'IFormated',
  'ISelectable',
  'IDataElement',
  'IAlignHolder',
  'IAutoSizeCell',
  'IEnableElement',
);
