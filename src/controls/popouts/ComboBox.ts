/*
 * Keeps a selection over a data provider and mirrors it to a popout list, which is created at the
 * first opening and then reused. While the popout is closed, setters only store values here;
 * preparePopoutToShow hands them over through drawListProperties, and while it is open they are
 * passed on at once. Choices travel back through eventListenerSelect, which updates the stored
 * selection and the label before it raises events. New or changed rows reset the selection to the
 * first row.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ArrayCollection } from '../../core/lists/ArrayCollection';
import type { INode } from '../../core/xml/INode';
import { Screening } from '../../core/xml/Screening';
import { XPath } from '../../core/xml/XPath';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { Resolution } from '../../display/stage/Resolution';
import { ComplexFormat } from '../../format/ComplexFormat';
import { NodeUtils } from '../../net/parsers/NodeUtils';
import type { IListCell, Row } from '../contracts/listMarkers';
import { fieldParams, fieldText, hasField } from '../lists/rowFields';
import { ContextButton } from './ContextButton';
import { PopoutList } from './PopoutList';
import { PopoutState, type PopoutContainer } from './PopoutMachine';

/** The maximum height of the list, as a fraction of the stage. */
const HIGHEST = 0.9;

/**
 * Shows the selected item as its label and opens a list of items. Raises "select", then "action" if it has
 * one.
 */
export class ComboBox extends ContextButton {
  /**
   * Suffixes for default skin names. A box with the skin "Box" gets "BoxList", "BoxListCell" and,
   * if that source exists, "BoxListCellIcon".
   */
  static readonly SKIN_LIST = 'List';
  static readonly SKIN_LIST_CELL = 'ListCell';
  static readonly SKIN_ICON = 'Icon';
  /** If `action` has this value, selecting a row raises the action of the row. */
  static readonly CROSS_ACTION = 'crossAction';

  /** If false, the list is a menu: it reports every press. */
  selectable = true;
  /** Label template if all rows are selected. */
  labelFormatAll = '';
  /**
   * Label template if more than one row is selected and labelFormatAll doesn't apply.
   */
  labelFormatCustom = '';
  listSkin = '';
  listCellSkin = '';
  listCellIcon = '';
  listSeparatorSkin = '';
  scrollerSkin = '';

  protected _popoutEntity: PopoutList | undefined;
  private _dataProvider: ArrayCollection | null = null;
  private _data: INode | null = null;
  private _dataField = 'label';
  private _selectedIndex = 0;
  /**
   * Null if no row is selected, which makes the box show its empty label.
   */
  private _selectedItem: any = null;
  private _selectedIndices: number[] | null = null;
  private _selectedItems: any[] | null = null;
  private _staticLabel = false;
  /** The icon of the box. Stored while the icon is hidden because there are too few items. */
  private _potentialIcon = '';
  /**
   * Copied as a whole to the list, so the keys must be names of the list's own properties.
   */
  private readonly _listSettings = { multiSelect: false, minSelected: 0, minSize: 1, maxSize: 0 };

  override destructor(): void {
    super.destructor();
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.eventListenerDataChange, this);
    this._popoutEntity?.destructor();
    this._popoutEntity = undefined;
    this._dataProvider = null;
  }

  override configurate(): void {
    super.configurate();
    // Skins that were set explicitly are kept. The order matters, because the icon name is built
    // from the final cell skin.
    this.listSkin ||= this.skin + ComboBox.SKIN_LIST;
    this.listCellSkin ||= this.skin + ComboBox.SKIN_LIST_CELL;
    const icon = this.listCellSkin + ComboBox.SKIN_ICON;
    if (!this.listCellIcon && this.hasSource(icon)) this.listCellIcon = icon;
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    this.drawIconRule();
  }

  // Items

  get dataProvider(): ArrayCollection | null {
    return this._dataProvider;
  }

  set dataProvider(value: ArrayCollection | null) {
    // Setting the same provider again must not reset the selection.
    if (value === this._dataProvider) return;
    this._dataProvider?.removeEvent(SimpleCall.CHANGE, this.eventListenerDataChange, this);
    this._dataProvider = value;
    value?.addEvent(SimpleCall.CHANGE, this.eventListenerDataChange, this);
    this.eventListenerDataChange();
  }

  /** The items as XML: the children of the node's first child. */
  get data(): INode | null {
    return this._data;
  }

  set data(value: INode | null) {
    if (value === this._data) return;
    this._data = value;
    // Goes through the dataProvider setter, which moves the change listener and selects the first
    // row.
    this.dataProvider = NodeUtils.nodeToCollection(value && XPath.getChildren(value)[0]);
  }

  get dataField(): string {
    return this._dataField;
  }

  set dataField(value: string) {
    this._dataField = value;
    this.invalidateBoxLabel();
  }

  /** If true, the label doesn't change with the selection. */
  get staticLabel(): boolean {
    return this._staticLabel;
  }

  set staticLabel(value: boolean) {
    this._staticLabel = value;
    this.invalidateBoxLabel();
  }

  override get icon(): string {
    return super.icon;
  }

  override set icon(value: string | null | undefined) {
    // Remembers the icon even if the rule hides it now, so that it can return when there are
    // enough rows.
    this._potentialIcon = value ?? '';
    this.drawIconRule();
  }

  get minSize(): number {
    return this._listSettings.minSize;
  }

  set minSize(minSize: number) {
    this.setForList({ minSize });
  }

  get maxSize(): number {
    return this._listSettings.maxSize;
  }

  set maxSize(maxSize: number) {
    this.setForList({ maxSize });
  }

  get multiSelect(): boolean {
    return this._listSettings.multiSelect;
  }

  set multiSelect(multiSelect: boolean) {
    this.setForList({ multiSelect });
  }

  get minSelected(): number {
    return this._listSettings.minSelected;
  }

  set minSelected(minSelected: number) {
    this.setForList({ minSelected });
  }

  get maxSelected(): number {
    // The number of selected rows has no upper limit, and the setter ignores its value.
    return -1;
  }

  set maxSelected(_value: number) {}

  // Selection

  get selectedIndex(): number {
    return this._selectedIndex;
  }

  set selectedIndex(value: number) {
    // Changes from code raise no "select" here. An index outside the rows, such as -1, clears the
    // item and so leads to the empty label.
    if (value === this._selectedIndex) return;
    this._selectedIndex = value;
    this._selectedItem = this.rowAt(value);
    if (this.openList) this.openList.selectedIndex = value;
    this.invalidateBoxLabel();
  }

  get selectedIndices(): number[] | null {
    return this._selectedIndices;
  }

  set selectedIndices(value: readonly number[] | null) {
    this.takeIndices(value);
    if (this.openList) this.openList.selectedIndices = value;
    this.invalidateBoxLabel();
  }

  get selectedItem(): any {
    return this._selectedItem;
  }

  get selectedItems(): any[] | null {
    return this._selectedItems;
  }

  // List

  override isPopoutAvailable(): boolean {
    // A box without rows can't be opened.
    return super.isPopoutAvailable() && !!this._dataProvider?.length;
  }

  async preparePopoutToShow(container: PopoutContainer, validateLabels: boolean): Promise<PopoutList> {
    let list = this._popoutEntity;
    if (!list) {
      list = this._popoutEntity = this.createPopout();
      // The list reads its style when it is first added to the stage.
      container.addElement(list);
      list.removeFromParent();
    } else if (validateLabels) list.invalidateComplexLabel();
    const margins = this._popoutStyle.padding;
    const size = this._configurator!.pixel('listSize');
    // Needed at every opening, because preparePopoutToHide takes the rows away from the list.
    this.drawListProperties(list);
    list.maxHeight = Resolution.workingArea.height * HIGHEST;
    // Without a listSize style, the list is as wide as the box less the popout's side paddings: a
    // box of 200 with converted paddings of 8 gives 184.
    list.staticWidth = size
      ? this.conv(size)
      : this.width - this.conv(margins?.left) - this.conv(margins?.right);
    list.scrollToSelected();
    // Added after the list has received its selection, so that nothing raised during the setup
    // counts as a choice. preparePopoutToHide removes it again.
    list.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    return list;
  }

  preparePopoutToHide(): void {
    const list = this._popoutEntity!;
    list.removeEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
    // A closed list doesn't need to follow the rows. The box keeps the provider and hands it back
    // at the next opening.
    list.dataProvider = null;
  }

  protected createPopout(): PopoutList {
    const list = Object.assign(new PopoutList(), { visible: false, theme: this.theme, style: this.style });
    this.drawListProperties(list);
    return list;
  }

  protected drawListProperties(list: PopoutList): void {
    // An empty scroller skin leaves the list's own value in place.
    if (this.scrollerSkin) list.scrollerSkin = this.scrollerSkin;
    list.skin = this.listSkin;
    list.cellSkin = this.listCellSkin;
    list.separatorSkin = this.listSeparatorSkin;
    list.cellIcon = this.listCellIcon;
    list.dataField = this._dataField;
    list.selectable = this.selectable;
    // The rows and limits come before the selection, which refers to them. The selected items are
    // then read back from the list, so the box holds the same rows.
    list.dataProvider = this._dataProvider;
    Object.assign(list, this._listSettings);
    if (this.multiSelect) {
      list.selectedIndices = this._selectedIndices;
      // A copy, so that later changes to the list's array don't alter the box's selection.
      this._selectedItems = list.selectedItems?.slice() ?? null;
    } else {
      list.selectedIndex = this._selectedIndex;
      this._selectedItem = list.selectedItem;
    }
  }

  // Label

  override invalidateComplexLabel(): void {
    this.invalidateBoxLabel();
    this._popoutEntity?.invalidateComplexLabel();
  }

  invalidateBoxLabel(): void {
    // The text is updated at once, and the drawing and the size follow through invalidation.
    this.drawLabel();
    this.invalidateProperties();
    this.invalidateSize();
  }

  override drawLabel(): void {
    // The first matching case wins: a hidden label beats a static one, and a static label ignores
    // the selection.
    if (this._hideLabel) this._label = '';
    else if (this._staticLabel) super.drawLabel();
    else if (this._selectedItem === null) this._label = this.getEmptyLabel();
    else this._label = this.multiSelect ? this.labelOfSeveral() : this.labelOfOne(this._selectedItem);
  }

  protected getEmptyLabel(): string {
    return '';
  }

  private labelOfOne(row: Row): string {
    // The flag is the text "true", so a boolean true doesn't count. The prefix is joined without a
    // space, unlike in labelOfSeveral.
    const additional = row['additional'] === 'true' && this._labelFormat;
    const prefix = additional ? this.expand(this._labelFormat, this._labelParams) : '';
    return prefix + this.rowLabel(row);
  }

  private labelOfSeveral(): string {
    // With 5 rows and both templates set, 5 selected rows use labelFormatAll and 3 use
    // labelFormatCustom. A single row, or several without a matching template, shows the first
    // selected row.
    const indices = this._selectedIndices ?? [];
    if (this.labelFormatAll && indices.length === this._dataProvider?.length)
      return this.expand(this.labelFormatAll);
    if (this.labelFormatCustom && indices.length > 1) return this.expand(this.labelFormatCustom);
    // An empty selection becomes index -1, for which rowAt returns null.
    const row = this.rowAt(indices[0] ?? -1);
    if (row === null) return this.getEmptyLabel();
    return (this._labelFormat && `${this.expand(this._labelFormat)} `) + this.rowLabel(row);
  }

  private rowLabel(row: Row): string {
    // With the field "label", a row can bring its own template in "labelFormat" and the parameters
    // in "labelParams". Otherwise its plain text is used.
    const field = this._dataField;
    return hasField(row, `${field}Format`)
      ? this.expand(row[`${field}Format`], fieldParams(row, field))
      : Screening.convertToRawString(fieldText(row, field));
  }

  private expand(template: unknown, params?: readonly unknown[] | null): string {
    return ComplexFormat.getLabel(template, params, this._format);
  }

  private get openList(): PopoutList | undefined {
    // Undefined while the popout is closed, even if the list exists. Setters then change only the
    // box.
    return this.popoutState === PopoutState.NONE ? undefined : this._popoutEntity;
  }

  private rowAt(index: number): any {
    const provider = this._dataProvider;
    // Returns null for an index outside the rows, so callers needn't check the range.
    return provider && index >= 0 && index < provider.length ? provider.getItemAt(index) : null;
  }

  private takeIndices(indices: readonly number[] | null): void {
    // Copies the indices, so the caller's array stays independent. Indices without a row are kept
    // here but dropped from the items: with 3 rows, [0, 5] gives two indices and one item.
    this._selectedIndices = indices && [...indices];
    this._selectedItems = indices && indices.map(index => this.rowAt(index)).filter(row => row !== null);
    this._selectedItem = this._selectedItems?.[0] ?? null;
  }

  private setForList(settings: Partial<ComboBox['_listSettings']>): void {
    Object.assign(this._listSettings, settings);
    if (this.openList) Object.assign(this.openList, settings);
  }

  private drawIconRule(): void {
    // Fewer than two rows leave nothing to choose between. Before the style is available, the icon
    // isn't hidden.
    const hidden = this._configurator?.boolean('hideIconIfEmpty') && (this._dataProvider?.length ?? 0) < 2;
    // Uses the inherited setter, because the setter of this class would overwrite _potentialIcon
    // and call this method again.
    super.icon = hidden ? '' : this._potentialIcon;
  }

  private eventListenerDataChange(): void {
    // Also runs when the same provider changes its rows, since the old index may then point to
    // another row. Without rows the item becomes null.
    this._selectedIndex = 0;
    this._selectedItem = this.rowAt(0);
    if (this.openList) this.drawListProperties(this.openList);
    this.invalidateComplexLabel();
    this.drawIconRule();
  }

  private eventListenerSelect(_type: string, list: PopoutList, cell: IListCell | null): void {
    const row = list.selectedItem;
    // Compared before the fields below are overwritten. In multi-select mode each report counts as
    // a change.
    const changed =
      this.multiSelect || list.selectedIndex !== this._selectedIndex || row !== this._selectedItem;
    if (this.multiSelect) this.takeIndices(list.selectedIndices);
    this._selectedIndex = list.selectedIndex;
    this._selectedItem = row;
    // A single choice closes the list, even if it is the row that was already selected. With
    // several choices the list stays open.
    if (!this.multiSelect) this.hidePopout();
    this.invalidateBoxLabel();
    // Choosing the same row again is silent, except in a menu, where each press counts.
    if (!changed && this.selectable) return;
    // "select" comes first, so its listeners run before those of the action, and both find the new
    // selection in place.
    this.callEvent(SimpleCall.SELECT, cell);
    if (!this._action) return;
    // A row with its own `action` is raised itself, as the event's data. If it has none, or
    // `action` has another value, an action is created from the box's own value.
    const own = this._action === ComboBox.CROSS_ACTION && hasField(row, 'action');
    this.callEvent(SimpleCall.ACTION, own ? row : ActionSupport.createAction(this._action));
  }
}

Interfaces.mark(ComboBox, 'IDataSelector', 'IMultiSelector');
