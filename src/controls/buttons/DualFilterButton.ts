/*
 * Builds a second line of text from the selected rows of a data provider and stacks it under the
 * button's own label. Changes of the data, the field or the selection ask for a new label;
 * `drawLabel` then joins the row texts, `drawProperties` hands the result to the second field and
 * `drawLayoutFieldInArea` places both lines. The array of indices doubles as the mode flag: it is
 * null in single selection and an array, even an empty one, in multiple selection.
 */
import { Interfaces } from '../../core/events/Interfaces';
import type { IList } from '../../core/lists/IList';
import { ComplexFormat } from '../../format/ComplexFormat';
import { QVTextField } from '../../text/field/QVTextField';
import type { Row } from '../contracts/listMarkers';
import { TButton } from './TButton';

/**
 * Filter button that shows the name of the filter and, below it, the selected values. It has the properties
 * of a combo box but no list of its own.
 */
export class DualFilterButton extends TButton {
  static readonly FORMAT_VALUE = 'Value';

  /** The minimum number of selected values. Used by the screen where the player selects them. */
  minSelected = 0;
  private _dataProvider: IList | null = null;
  private _dataField = 'label';
  private _selectedIndex = 0;
  private _selectedIndices: number[] | null = null;
  private _value = '';
  private _valueEntity: QVTextField | undefined;

  override destructor(): void {
    super.destructor();
    this._dataProvider = null;
    this._valueEntity = undefined;
  }

  override configurate(): void {
    const looks = {
      theme: this.theme,
      clickable: false,
      isAutoSize: true,
      useTextHint: false,
      useCutOff: true,
    };
    // Created ahead of the base configuration, so a drawing method that runs during it already
    // finds the field.
    this._valueEntity = Object.assign(new QVTextField(), looks);
    super.configurate();
    this._container.addElement(this._valueEntity);
    this.invalidateComplexLabel();
  }

  get dataProvider(): IList | null {
    return this._dataProvider;
  }

  set dataProvider(value: IList | null) {
    if (value === this._dataProvider) return;
    this._dataProvider = value;
    this._selectedIndex = 0;
    this.invalidateComplexLabel();
  }

  get dataField(): string {
    return this._dataField;
  }

  set dataField(value: string) {
    if (value === this._dataField) return;
    this._dataField = value;
    this.invalidateComplexLabel();
  }

  get selectedIndex(): number {
    return this._selectedIndex;
  }

  set selectedIndex(value: number) {
    if (value === this._selectedIndex) return;
    this._selectedIndex = value;
    this.invalidateComplexLabel();
  }

  get selectedItem(): Row | null {
    return this.rowAt(this._selectedIndex);
  }

  get multiSelect(): boolean {
    return this._selectedIndices !== null;
  }

  set multiSelect(value: boolean) {
    if (value === this.multiSelect) return;
    this._selectedIndices = value ? [] : null;
    // On entering multiple selection the current single index becomes the first entry, if it
    // refers to a row. On leaving, the array is null and this call does nothing.
    this.addSelected(this._selectedIndex);
  }

  get selectedIndices(): number[] | null {
    return this._selectedIndices;
  }

  set selectedIndices(value: readonly number[] | null) {
    // Ignored in single selection, so `multiSelect` must be set first. The data provider must be
    // there too, because `addSelected` drops indices without a row, as well as duplicates: with
    // three rows, [2, 2, 5] becomes [2].
    if (!this._selectedIndices) return;
    this._selectedIndices = [];
    for (const index of value ?? []) this.addSelected(index);
    this.invalidateComplexLabel();
  }

  get selectedItems(): Row[] | null {
    // Rows are looked up on each read, and indices that have no row in the current data are left
    // out.
    return this._selectedIndices?.map(index => this.rowAt(index)).filter(row => !!row) ?? null;
  }

  addSelected(index: number): void {
    if (this.rowAt(index) && !this._selectedIndices?.includes(index)) this._selectedIndices?.push(index);
  }

  override drawLabel(): void {
    super.drawLabel();
    const field = this._dataField;
    const textOf = (row: Row) =>
      row[`${field}Format`]
        ? ComplexFormat.getLabel(row[`${field}Format`], null, this._format)
        : (row[field] ?? '');
    const { selectedItem } = this;
    // In multiple selection an empty array stays empty and gives an empty text; the single item is
    // used only when `selectedItems` is null. In a row, a format such as `labelFormat` wins over
    // the plain `label`.
    this._value = (this.selectedItems ?? (selectedItem ? [selectedItem] : [])).map(textOf).join(', ');
  }

  override drawStyles(): void {
    super.drawStyles();
    if (this._valueEntity)
      this._valueEntity.format = `${this._format}.${this._state}${DualFilterButton.FORMAT_VALUE}`;
  }

  override drawProperties(): void {
    super.drawProperties();
    if (this._valueEntity) this._valueEntity.label = this._value;
  }

  override drawLayoutFieldInArea(left: number, right: number, offset: number): void {
    super.drawLayoutFieldInArea(left, right, offset);
    const { _textEntity: name, _valueEntity: value } = this;
    if (!name || !value) return;
    value.maxWidth = Math.max(1, this.width - left - right);
    // The redraw applies the new maximum width, so the height read below fits the wrapped or cut
    // text.
    value.redraw();
    const gap = this.conv(this._padding.gap);
    // Centres both lines and the gap as one block. With a height of 60, lines of 20 and 16, a gap
    // of 4 and no offset, the name is at 10 and the value at 34.
    name.y = Math.floor(
      (this.height - name.height - gap - value.height) / 2 + this.offsetIn(this._offsetsText).y,
    );
    value.setPosition(name.x, name.y + name.height + gap);
  }

  private rowAt(index: number): Row | null {
    const rows = this._dataProvider;
    // A missing provider, an index of -1 and an index past the end all give null, so callers need
    // no range check.
    return rows && index >= 0 && index < rows.length ? rows.getItemAt(index) : null;
  }
}

Interfaces.mark(DualFilterButton, 'IDataSelector', 'IMultiSelector');
