/*
 * Shows one row as several labels next to each other on a shared skin. Drawing has a fixed order:
 * drawStyles picks the skin and creates the labels, drawProperties fills in their texts, and
 * drawLayout measures and places them. New data runs all three at once, or is only stored until
 * the cell is configured. The list can also ask for the height alone, which goes through the same
 * steps without the final layout.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import type { Padding } from '../../core/geometry/Padding';
import { Pixel } from '../../core/geometry/Pixel';
import { QVLog } from '../../core/log/QVLog';
import { HitArea } from '../../display/objects/HitArea';
import type { SkinObject } from '../../display/skins/SkinObject';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { autoSizing } from '../../framework/components/autoSizing';
import type { IAutoSizeCell } from '../contracts/listMarkers';
import { Label } from '../labels/Label';
import { MouseStatesComponent } from '../states/MouseStatesComponent';
import { shareByText, shareFixed } from './fieldWidths';
import { hasField } from './rowFields';

/**
 * An empty string gives no entries. A plain split would return one empty entry and so create a
 * label.
 */
const split = (text: string) => (text ? text.split('|') : []);

/** Cell that shows several fields of its row side by side. Each field has its own format and width. */
export class MultiFieldCell extends autoSizing(MouseStatesComponent) implements IAutoSizeCell {
  static readonly SKIN_EVEN = 'Even';
  static readonly SKIN_HIGHLIGHT = 'Highlight';

  /** Set by the list. The cell doesn't show it. */
  selected = false;

  protected _data: any = null;
  /** Each entry is the key of a row field, or several keys separated by ":". */
  protected _dataFields = ['left', 'mid', 'right'];
  protected _fields: Label[] = [];
  protected _highlight = false;
  protected _scrolling = false;
  private _labelFormats: string[] = [];
  private _rowIndex = -1;
  private _isLoading = false;
  private _enabled = true;
  private _skinEntity: SkinObject | undefined;

  override destructor(): void {
    this.releaseSkin();
    super.destructor();
    this._data = null;
    this._fields = [];
  }

  override configurate(): void {
    super.configurate();
    // Draws data that was set before the configuration, when drawAll did nothing.
    this.drawAll();
  }

  override containDataElements(): boolean {
    return true;
  }

  get rowIndex(): number {
    return this._rowIndex;
  }

  set rowIndex(value: number) {
    if (value === this._rowIndex) return;
    this._rowIndex = value;
    // Only the even/odd look depends on the row. Before the configurator exists there is nothing
    // to redraw, because drawStyles reads the index later.
    if (this._configurator?.boolean('useEvenOdd')) this.invalidateLook();
  }

  /**
   * The cell covers a whole row, so its column is fixed and writing to it is ignored, as it is for
   * align below.
   */
  get columnIndex(): number {
    return 0;
  }

  set columnIndex(_value: number) {}

  get align(): string {
    return '';
  }

  set align(_value: string) {}

  /** Used by the list. The cell looks the same if it is disabled. */
  override get enabled(): boolean {
    return this._enabled;
  }

  override set enabled(value: boolean) {
    this._enabled = value;
  }

  get isLoading(): boolean {
    return this._isLoading;
  }

  set isLoading(value: boolean) {
    if (value === this._isLoading) return;
    this._isLoading = value;
    this.invalidateLook();
  }

  get data(): any {
    return this._data;
  }

  /** Layouts may set the row as text: JSON with single quotes. */
  set data(value: any) {
    if (value === this._data) return;
    this._data = value ?? null;
    if (typeof value === 'string') {
      try {
        // "{'left':'A'}" is read as a row with the field "left". Each single quote is replaced, so
        // the texts themselves can't contain an apostrophe. If parsing fails, the error is logged
        // and the raw string stays as the data.
        this._data = JSON.parse(value.replaceAll("'", '"'));
      } catch {
        QVLog.error(`Invalid data passed to set data:${value}`, this);
      }
    }
    this.drawAll();
  }

  get dataFields(): string {
    return this._dataFields.join('|');
  }

  set dataFields(value: string) {
    if (value === this.dataFields) return;
    this._dataFields = split(value);
    this.invalidateLook();
    this.invalidateProperties();
  }

  /** One template for each field, separated by "|". "%0" is the data of the field. */
  get labelFormats(): string {
    return this._labelFormats.join('|');
  }

  set labelFormats(value: string) {
    if (value === this.labelFormats) return;
    this._labelFormats = split(value);
    this.invalidateProperties();
    this.invalidateSize();
  }

  startScrolling(): void {
    this._scrolling = true;
    this.resetState();
  }

  stopScrolling(): void {
    this._scrolling = false;
  }

  invalidateComplexLabel(): void {
    for (const field of this._fields) field.invalidateComplexLabel();
    // New texts may have other widths and heights, so the labels are placed again.
    if (this._configured) this.drawLayout();
  }

  /** Returns the text of a field from the values of its keys. */
  formatData(values: readonly unknown[], _keys: readonly string[], _index: number): string {
    return String(values[0] ?? '');
  }

  /**
   * Hook for subclasses. drawStyles stores the result before it picks the skin and the text style,
   * which both read it.
   */
  calculateHighlight(): boolean {
    return false;
  }

  /**
   * The highlight goes before even/odd, but only if its skin exists. "Row" gives "RowHighlight" in
   * a highlighted cell, or else "RowEven" in row 2 if even/odd is on.
   */
  getSpecialSkin(skin: string): string {
    const highlighted = skin + MultiFieldCell.SKIN_HIGHLIGHT;
    if (this._highlight && this.hasSource(highlighted)) return highlighted;
    const even = this._rowIndex % 2 === 0 && this._configurator?.boolean('useEvenOdd');
    return even ? skin + MultiFieldCell.SKIN_EVEN : skin;
  }

  /**
   * A known style set on the cell is used directly, and otherwise the name is built from the skin.
   * The skin "Row" gives "RowText", or "RowHighlightText" if the cell is highlighted and that
   * style exists.
   */
  getActualFormat(): string {
    const known = (style: string) => QVStyleSheet.hasStyle(this.theme, style);
    const [stem, ending] = this._format && known(this._format) ? [this._format, ''] : [this._skin, 'Text'];
    const highlighted = stem + MultiFieldCell.SKIN_HIGHLIGHT + ending;
    return this._highlight && known(highlighted) ? highlighted : stem + ending;
  }

  /**
   * Measures the cell right away instead of waiting for a render pass, and raises no resize event.
   * Without a width the labels can't be laid out, so the minimum height is returned.
   */
  getFastHeight(): number {
    if (!this.hasWidth) return this.minHeight;
    // The layout of the fields reads the configurator without checking it, so it has to be loaded
    // first.
    if (!this._configurator) this.updateConfigurator();
    this.drawStyles();
    this.drawProperties();
    this.measure();
    return this.height;
  }

  override drawStyles(): void {
    this.releaseSkin();
    this._highlight = this.calculateHighlight();
    this._skinEntity = this._skin ? this.getSkin(this.getSpecialSkin(this._skin), this._state) : undefined;
    if (this._skinEntity) {
      // The skin is only a background at the lowest depth. The cell has its own hit area for the
      // pointer.
      this._skinEntity.clickable = false;
      this.addChildAt(this._skinEntity, 0).setSize(this.width, this.height);
    }
    // Labels are rebuilt only if their number is wrong. New ones stay empty until drawProperties
    // runs.
    if (this._fields.length !== this._dataFields.length) this.createFields();
    const format = this.getActualFormat();
    this._fields.forEach((field, index) => {
      // A format named after the field goes before one named after the state. If the style has
      // neither, the style itself is used.
      const name = [this._dataFields[index]!, this._state].find(id =>
        QVStyleSheet.hasFormat(this.theme, format, id),
      );
      field.format = name ? `${format}.${name}` : format;
    });
  }

  override drawProperties(): void {
    // The fields may have changed since the last drawStyles. Labels and fields are matched by
    // index, so this waits until their numbers agree.
    if (this._fields.length !== this._dataFields.length) return;
    const row = this._data;
    const loading = this._isLoading && row?.isWaitingForData;
    this._fields.forEach((field, index) => {
      if (loading || !row) {
        field.labelParams = null;
        // While the row is waiting for data, the first label shows the loading text and the others
        // are emptied.
        field.labelFormat =
          loading && !index ? `{format|{locale|STR_LOADING}|${this.getActualFormat()}.left}` : '';
        if (!field.labelFormat) field.label = '';
        return;
      }
      const keys = this._dataFields[index]!.split(':');
      // A missing key gives null, so the values keep the same positions as their keys.
      const values = keys.map(key => (key && hasField(row, key) ? row[key] : null));
      field.labelParams = [this.formatData(values, keys, index)];
      field.labelFormat = this._labelFormats[index] || '%0';
    });
  }

  override drawLayout(): void {
    if (!this.hasWidth) return;
    // Size before measuring, compared at the end, so that a resize is announced only if something
    // has really changed.
    const { width, height } = this;
    this.measure();
    super.drawLayout();
    this._skinEntity?.setSize(this.width, this.height);
    if (this.hitArea instanceof HitArea) this.hitArea.setTo(0, 0, this.width, this.height);
    else this.hitArea = new HitArea(0, 0, this.width, this.height, this.clickable);
    if (width !== this.width || height !== this.height) this.callEvent(SimpleCall.RESIZE);
  }

  protected get maxFieldHeight(): number {
    // The 0 covers a cell without labels, where the maximum would be -Infinity.
    return Math.max(0, ...this._fields.map(field => field.height));
  }

  protected drawLayoutFields({ top, left, right, bottom, gap }: Padding): void {
    const { _fields: fields, _configurator: style } = this;
    const lengths = (key: string) => style!.array(key)?.map(text => this.conv(new Pixel(text)));
    const least = lengths('minFieldsSize') ?? [];
    const most = lengths('maxFieldsSize') ?? [];
    fields.forEach((field, index) => {
      field.minWidth = least[index] ?? 0;
      field.maxWidth = most[index] ?? 0;
      // Brings each label up to date with its new limits before the widths are shared out.
      field.redraw();
    });
    const room = this.width - left - right;
    // A width of 0 stays 0, and others are raised to the field's minimum: 50 with a minimum of 80
    // gives 80.
    const fixed = lengths('fieldsSize')?.map((width, index) => width && Math.max(width, least[index] ?? 0));
    // Indices of the fields that take part in automatic sizing. By default they are the first and
    // the third.
    const named = style!.array('autosizeFields', ['0', '2']).map(text => Number.parseInt(text));
    const sizes = fixed ? shareFixed(fields, fixed, room, gap) : shareByText(fields, named, room, gap);
    // Draws again after the widths are shared out, because the label heights are read just below.
    for (const field of fields) field.redraw();

    const inner = Math.min(this.maxFieldHeight, this.maxHeight ? this.maxHeight - top - bottom : Infinity);
    let x = left;
    fields.forEach((field, index) => {
      // Centres each label in the row: with top 4, an inner height of 20 and a label height of 14,
      // y is 7.
      field.setPosition(x, Math.round(top + (inner - field.height) / 2));
      // A field without width takes no gap either. From x 10 with a gap of 5, a width of 50 leads
      // to 65, and a width of 0 stays at 10.
      x = Math.round(x + sizes[index]!) + (sizes[index]! > 0 ? gap : 0);
    });
    const last = fields.at(-1);
    if (last && style!.boolean('alignRightLastField')) last.x = this.width - last.width - right;
  }

  private get hasWidth(): boolean {
    return this.width > 0 || (this.isAutoSize && this.minWidth > 0);
  }

  private drawAll(): void {
    if (!this._configured) return;
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
  }

  /** Places the fields. An auto-sized cell fits them. */
  private measure(): void {
    const padding = this.paddingOf().clone();
    if (this.isAutoSize)
      this._width = Math.min(Math.max(this._width, this.minWidth), this.maxWidth || Infinity);
    this.drawLayoutFields(padding);
    if (!this.isAutoSize) return;
    const height = Math.max(this.maxFieldHeight + padding.top + padding.bottom, this.minHeight);
    this._height = Math.min(height, this.maxHeight || Infinity);
  }

  private createFields(): void {
    for (const field of this._fields) {
      field.destructor();
      field.removeFromParent();
    }
    const settings = { isAutoSize: true, useTextHint: true, vAlign: Direction.CENTER, theme: this.theme };
    this._fields = this._dataFields.map(() => this.addChild(Object.assign(new Label(), settings)));
  }

  private releaseSkin(): void {
    // The field is cleared right after the skin is given back, so the same object isn't stored
    // twice.
    this.storeSkin(this._skinEntity);
    this._skinEntity = undefined;
  }
}

Interfaces.mark(
  MultiFieldCell,
  'IDataElement',
  'IAlignHolder',
  'IAutoSizeCell',
  'ISelectable',
  'IComplexLabelContainer',
  'ICell',
  'ILoadingCell',
  'IDataFields',
);
