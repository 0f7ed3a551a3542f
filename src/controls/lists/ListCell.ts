/*
 * Draws one row of data on top of a button. The look has two layers: values set by the list or
 * layout are kept in separate fields, and the row's special keys are laid over them, so the plain
 * look returns when the cell is reused for another row. Setting the data updates the skin, icon,
 * hint, enabled state and format at once, while the label is built in the drawing steps, because
 * its text also depends on the format in use.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { Screening } from '../../core/xml/Screening';
import { ButtonState } from '../../display/objects/ButtonState';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { ComplexFormat } from '../../format/ComplexFormat';
import type { StateOffsets } from '../buttons/Button';
import { TButton } from '../buttons/TButton';
import type { IListCell, Row } from '../contracts/listMarkers';
import { fieldParams, fieldText, hasField } from './rowFields';

/**
 * A format "price" becomes "priceOver" or "priceDown". Other states have no entry and use the
 * plain name.
 */
const STATE_SUFFIXES: Partial<Record<string, string>> = {
  [ButtonState.OVER]: 'Over',
  [ButtonState.DOWN]: 'Down',
};

/** Cell that shows the data of a row. Special keys in a row change the look of the cell for that row only. */
export class ListCell extends TButton implements IListCell {
  static readonly CS_USE_EVEN_ODD = 'useEvenOdd';
  static readonly SKIN_EVEN = 'Even';

  /** -1 in a list without columns. */
  columnIndex = -1;

  protected _data: Row | null = null;
  protected _dataFields = ['label'];
  protected _rowIndex = -1;
  protected _scrolling = false;
  /** The skin without the changes by the current row. */
  protected _coreSkin = '';
  /**
   * Icon set from outside. bindIcon returns to it when a row has no icon of its own.
   */
  protected _coreIcon = '';
  protected _dataIcon = '';
  /**
   * Style requested from outside. The one in use is _format, which may differ because of the row
   * or the default.
   */
  protected _formatExternal = '';
  protected _useEvenOdd = false;
  private _joinedFields = 'label';
  /**
   * Undefined means that the row has no say and the cell's own pointer state counts.
   */
  private _rowOver: boolean | undefined;
  private _rowDown: boolean | undefined;
  /** True if the row sets a format within the text style. */
  private _specialFormat = false;
  /** The current format within the text style. */
  private _subFormat = '';
  /** The "enabled" value of the row, if it has one. */
  private _enabledByData: boolean | undefined;
  /** The cell's own hint. Stored while the hint of a row replaces it. */
  private _coreHint: string | undefined;

  override destructor(): void {
    super.destructor();
    this._data = null;
  }

  override configurate(): void {
    super.configurate();
    // The even/odd setting is known only after the configurator has been read, and the row index
    // may have been set earlier, so the skin is chosen again.
    if (this._useEvenOdd) this.refreshSpecialSkin();
    this.updateFormat();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this._useEvenOdd = this._configurator!.boolean(ListCell.CS_USE_EVEN_ODD);
  }

  /** Unlike the content of a button, the content of a cell doesn't move when it is pressed. */
  override getOffsets(prefix: string): StateOffsets {
    return super.getOffsets(prefix, PixelPoint.ZERO, PixelPoint.ZERO);
  }

  override get skin(): string {
    return this._coreSkin;
  }

  override set skin(value: string) {
    if (value === this._coreSkin) return;
    this._coreSkin = value;
    // Drops the format that came from the old skin, so that refreshSpecialSkin configures a new
    // one even if the resulting skin name doesn't change.
    if (!this._defaultFormat) this._format = '';
    this.refreshSpecialSkin();
    if (this._configured) this.updateFormat();
  }

  override get icon(): string {
    return super.icon;
  }

  override set icon(value: string | null | undefined) {
    // Stores the value as the cell's own icon as well, unlike dataIcon, which replaces only the
    // icon shown.
    super.icon = this._coreIcon = value ?? '';
  }

  get dataIcon(): string {
    return this._dataIcon;
  }

  set dataIcon(value: string) {
    super.icon = this._dataIcon = value;
  }

  override get format(): string {
    return this._format;
  }

  override set format(value: string) {
    // Compares with the last requested style, not with the result of the getter, which returns the
    // style in use.
    if (value === this._formatExternal) return;
    this._formatExternal = value;
    if (this._configured) this.updateFormat();
  }

  override get enabled(): boolean {
    return super.enabled;
  }

  /** Lists enable all cells in each layout. A cell stays disabled if its row is disabled. */
  override set enabled(value: boolean) {
    super.enabled = value && this._enabledByData !== false;
    // An enabled cell becomes touchable again in drawProperties, so that step is requested here.
    if (this._data && !this._touchable) this.invalidateProperties();
  }

  get rowIndex(): number {
    return this._rowIndex;
  }

  set rowIndex(value: number) {
    if (value === this._rowIndex) return;
    this._rowIndex = value;
    this.refreshSpecialSkin();
  }

  get rowOver(): boolean | undefined {
    return this._rowOver;
  }

  set rowOver(value: boolean | undefined) {
    if (value === this._rowOver) return;
    this._rowOver = value;
    this.updateState();
  }

  get rowDown(): boolean | undefined {
    return this._rowDown;
  }

  set rowDown(value: boolean | undefined) {
    if (value === this._rowDown) return;
    this._rowDown = value;
    this.updateState();
  }

  get dataFields(): string {
    return this._joinedFields;
  }

  /**
   * "name|price" becomes two fields, and an empty string becomes none. The first field also names
   * keys such as "textFormat_name".
   */
  set dataFields(value: string) {
    if (value === this._joinedFields) return;
    this._joinedFields = value;
    this._dataFields = value ? value.split('|') : [];
    this.invalidateProperties();
    this.invalidateSize();
  }

  get dataField(): string {
    return this._dataFields[0] ?? '';
  }

  get data(): any {
    return this._data;
  }

  /** Only stores the data. The cell is drawn in the next render pass. */
  set data(value: any) {
    const row: Row | null = value ?? null;
    // Rows are compared by identity, so setting the same object again does nothing, even if its
    // content has changed.
    if (row === this._data) return;
    // Read before the row is replaced. The skin is refreshed if either the old or the new row has
    // one, so the old row's skin is also removed.
    const hadSkin = this.rowText('skin');
    this._data = row;
    if (!row) this.selected = false;
    this.bindIcon();
    this.bindHint();
    if (hadSkin || this.rowText('skin')) this.refreshSpecialSkin();
    const wasSet = this._enabledByData !== undefined;
    this._enabledByData = hasField(row, 'enabled') ? this.rowText('enabled') === 'true' : undefined;
    // The setter combines this true with the row's value. A row with "enabled" set to "false"
    // disables the cell, and the next row without the key enables it again, because wasSet is
    // still true for it.
    if (wasSet || this._enabledByData !== undefined) this.enabled = true;
    this.updateFormat();
    this.invalidateProperties();
    this.invalidateSize();
  }

  startScrolling(): void {
    this._scrolling = true;
    this._touchable = false;
    this.resetState();
  }

  stopScrolling(): void {
    this._scrolling = false;
    // An empty cell stays untouchable after scrolling.
    if (!this._data) return;
    this._touchable = true;
    this.updateState();
  }

  override updateState(): void {
    // False from the row also wins over the cell's own state. Only undefined lets that through.
    this._overState = this._rowOver ?? this._overState;
    this._downState = this._rowDown ?? this._downState;
    super.updateState();
  }

  // Skin and format

  refreshSpecialSkin(): void {
    const before = this._skin;
    super.skin = this.getSpecialSkin(this._coreSkin);
    // The format depends on the skin, so it is configured again if the skin name has changed, or
    // if a configured cell has no format at all.
    if (before !== this._skin || (this._configured && !this._format && !this._defaultFormat))
      this.configurateFormat();
  }

  /**
   * The row's skin goes before the even one. With the skin "Cell", row 4 gives "CellEven", but
   * "CellGold" if the row's skin is "Gold". The initial row index of -1 doesn't count as even.
   */
  getSpecialSkin(skin: string): string {
    const even = this._useEvenOdd && this._rowIndex % 2 === 0;
    return skin + (this.rowText('skin') || (even ? ListCell.SKIN_EVEN : ''));
  }

  updateFormat(): void {
    const own = `textFormat_${this.dataField}`;
    const before = this._format;
    const wasSpecial = this._specialFormat;
    // Tests whether the keys exist, not their text. A row that has a key with an empty text leaves
    // the flag as it was.
    if (this._data && !hasField(this._data, 'textFormat') && !hasField(this._data, own))
      this._specialFormat = false;
    if (this.knowsStyle(this.rowText('rowTextFormat'))) this._format = this.rowText('rowTextFormat');
    if (this._data && (this._specialFormat || this.rowText('textFormat') || this.rowText(own))) {
      this._specialFormat = true;
      // A new cell doesn't have the style of the list yet.
      if (!this.knowsStyle(this._format) && this.knowsStyle(this._formatExternal))
        this._format = this._formatExternal;
    } else if (this.knowsStyle(this._formatExternal)) this._format = this._formatExternal;
    else if (this._defaultFormat) this._format = this._defaultFormat;
    // The style name may stay the same while the format inside it changes, so comparing _format
    // alone would miss going to, from or between special rows.
    const special = wasSpecial || this._specialFormat || this._subFormat !== this.getSubFormat();
    if (special || before !== this._format) this.invalidateLook();
  }

  /**
   * Applies the format within the style and remembers it for the comparison in updateFormat.
   * "price" is tried as "priceSelected" in a selected cell, or else with the suffix of the state,
   * and stays "price" if the style has no such variant. Without a usable name the base class
   * decides.
   */
  override updateEntityTextFormat(): void {
    const field = this._textEntity;
    let name = (this._subFormat = this._configured ? this.getSubFormat() : '');
    if (name) {
      const variant = name + (this._selected ? 'Selected' : (STATE_SUFFIXES[this._state] ?? ''));
      if (this.knowsFormat(variant)) name = variant;
    }
    if (field && name && this.knowsFormat(name)) field.format = `${this._format}.${name}`;
    else super.updateEntityTextFormat();
  }

  /** Returns the format within the text style that the row sets. */
  getSubFormat(): string {
    const name =
      this.rowText('specialTextFormat') ||
      this.rowText(`textFormat_${this.dataField}`) ||
      (this.rowText(`${this.dataField}Format`) ? '' : this.rowText('textFormat'));
    return name && this._selected && this.knowsFormat(`${name}Selected`) ? `${name}Selected` : name;
  }

  /**
   * The plain "icon" key counts only in a list without columns. In column 2, "icon2" is tried
   * first, and then the key with the name of the first field.
   */
  getCellDataIcon(): string {
    return (
      (this.columnIndex === -1 && this.rowText('icon')) ||
      this.rowText(`icon${this.columnIndex}`) ||
      this.rowText(`icon_${this.dataField}`)
    );
  }

  // Label

  override drawStyles(): void {
    super.drawStyles();
    // The label is built with the current style, so a new style can change the text too.
    if (this.updateLabel()) this.invalidateProperties();
  }

  override drawProperties(): void {
    if (!this._data) this._touchable = false;
    else if (this.enabled && !this._scrolling) this._touchable = true;
    // Has to come before the base class draws, because that works with the stored label.
    this.updateLabel();
    super.drawProperties();
  }

  /** Returns true if the label has changed. */
  updateLabel(): boolean {
    const before = this._label;
    this._label = this._data ? ComplexFormat.getLabel(this.getTextByDataFields(), null, this._format) : '';
    return this._label !== before;
  }

  /**
   * Empty texts are dropped, so that no double delimiter appears: "A", "" and "B" give "A B".
   */
  getTextByDataFields(fields: readonly string[] = this._dataFields, delimiter = ' '): string {
    return fields
      .map(field => this.getTextByDataField(field))
      .filter(Boolean)
      .join(delimiter);
  }

  /** Returns a text that is still a template. */
  getTextByDataField(field: string): string {
    const row = this._data;
    if (!field || !row) return '';
    if (!hasField(row, `${field}Format`)) return fieldText(row, field);
    const text = ComplexFormat.getLabel(row[`${field}Format`], fieldParams(row, field), this._format);
    // Braces that are left are plain text. Escape them, so that they aren't parsed after the fields are
    // joined.
    return Screening.convertRawString(text, true);
  }

  protected rowText(key: string): string {
    return fieldText(this._data, key);
  }

  private bindIcon(): void {
    // If the row has no icon, the cell's own one returns, but only if another is being shown.
    const key = this.getCellDataIcon();
    if (key) this.dataIcon = this.findIcon(key);
    else if (this._icon !== this._coreIcon) this.dataIcon = this._coreIcon;
  }

  /**
   * A key that is a source itself is used as it stands. Otherwise each part gets the cell's skin
   * as a prefix: "a|b" with the skin "Cell" gives "Cell_a|Cell_b", without the names that have no
   * source. The skin set from outside is used, so the row's skin doesn't affect icon names.
   */
  private findIcon(key: string): string {
    if (this.hasSource(key)) return key;
    const names = key.split('|').map(part => `${this._coreSkin}_${part}`);
    return names.filter(name => this.hasSource(name)).join('|');
  }

  private bindHint(): void {
    const column = this.rowText('hintColumn');
    const mine = this.columnIndex === -1 || column === 'all' || column === String(this.columnIndex);
    if (mine && this._data?.['hint'] != null) {
      // Saves the cell's hint only once. When one row with a hint follows another, the saved value
      // isn't overwritten by the first row's hint.
      this._coreHint ??= this.hint;
      this.hint = this.rowText('hint');
    } else if (this._coreHint !== undefined) {
      this.hint = this._coreHint;
      this._coreHint = undefined;
    }
  }

  private knowsStyle(style: string): boolean {
    return !!style && QVStyleSheet.hasStyle(this.theme, style);
  }

  /**
   * Looks inside the style in use, so the answer may change whenever _format does.
   */
  private knowsFormat(name: string): boolean {
    return QVStyleSheet.hasFormat(this.theme, this._format, name);
  }
}

Interfaces.mark(ListCell, 'IDataFields', 'IDataElement', 'ICell', 'IGridCell');
