/*
 * Stores the look settings behind accessors and turns a changed value into invalidation calls. The
 * setters of stored settings return early when the value stays the same, so repeated assignments
 * cause no extra work. Most of the others mark styles, properties and size together, while
 * settings that matter only to the content mark the properties alone. Header visibility takes
 * another path: it calls a method that the subclass supplies, without waiting for a pass.
 */
import { autoSizing } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { GridLooks } from './gridParts';

/** Settings that only change the look of a grid. They are applied together in the next render pass. */
export abstract class GridAppearance extends autoSizing(ComplexQVComponent) implements GridLooks {
  /** Must be set before the grid is configured. */
  scrollerSkin = '';

  protected override _instantDraw = false;
  private _skin = '';
  private _cellSkin = '';
  private _headerSkin = '';
  private _headerVisible = true;
  private _cellDataSource = '';
  private _scrollBarButtonAction = '';
  private _scrollBarButtonIcon = '';
  private _showPlugBeforeLoad = false;
  private _messageWhenEmpty = '';
  private _messageWhenEmptyEnabled = true;

  /**
   * The `headerVisible` setter calls this directly and doesn't check for a configuration. An
   * implementation must therefore cope with a call that comes before `config` is set.
   */
  protected abstract configurateHeadersAndResizers(): void;

  /** Prefix of the background skin, which ends with "Bg". */
  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    if (value === this._skin) return;
    this._skin = value;
    this.invalidateAll();
  }

  get cellSkin(): string {
    return this._cellSkin;
  }

  set cellSkin(value: string) {
    if (value === this._cellSkin) return;
    this._cellSkin = value;
    this.invalidateAll();
  }

  get headerSkin(): string {
    return this._headerSkin;
  }

  set headerSkin(value: string) {
    if (value === this._headerSkin) return;
    this._headerSkin = value;
    this.invalidateAll();
  }

  get headerVisible(): boolean {
    return this._headerVisible;
  }

  set headerVisible(value: boolean) {
    if (value === this._headerVisible) return;
    this._headerVisible = value;
    this.configurateHeadersAndResizers();
  }

  get cellDataSource(): string {
    return this._cellDataSource;
  }

  set cellDataSource(value: string) {
    if (value === this._cellDataSource) return;
    this._cellDataSource = value;
    // Cells read this name when they are bound to their rows, so neither their skins nor their
    // sizes have to be worked out again.
    this.invalidateProperties();
  }

  get scrollBarButtonAction(): string {
    return this._scrollBarButtonAction;
  }

  set scrollBarButtonAction(value: string) {
    if (value === this._scrollBarButtonAction) return;
    this._scrollBarButtonAction = value;
    this.invalidateAll();
  }

  get scrollBarButtonIcon(): string {
    return this._scrollBarButtonIcon;
  }

  set scrollBarButtonIcon(value: string) {
    if (value === this._scrollBarButtonIcon) return;
    this._scrollBarButtonIcon = value;
    this.invalidateAll();
  }

  /** While true, cells show placeholders and no rows are requested. */
  get showPlugBeforeLoad(): boolean {
    return this._showPlugBeforeLoad;
  }

  set showPlugBeforeLoad(value: boolean) {
    if (value === this._showPlugBeforeLoad) return;
    this._showPlugBeforeLoad = value;
    this.invalidateAll();
  }

  /** A label template. */
  get messageWhenEmpty(): string {
    return this._messageWhenEmpty;
  }

  set messageWhenEmpty(value: string) {
    if (value === this._messageWhenEmpty) return;
    this._messageWhenEmpty = value;
    this.invalidateAll();
  }

  get messageWhenEmptyEnabled(): boolean {
    return this._messageWhenEmptyEnabled;
  }

  set messageWhenEmptyEnabled(value: boolean) {
    if (value === this._messageWhenEmptyEnabled) return;
    this._messageWhenEmptyEnabled = value;
    this.invalidateProperties();
  }

  /** A grid has no natural width. It uses the given minimum. */
  override get minWidth(): number {
    // The minimum and the width are one value. Setting `minWidth` to 300 sets the width, and a
    // later change of the width also changes the minimum that is read here.
    return this.width;
  }

  override set minWidth(value: number) {
    this.width = value;
  }

  override get maxWidth(): number {
    // The constant 0 goes with the empty setter below: an assigned maximum is dropped and never
    // limits the width.
    return 0;
  }

  override set maxWidth(_value: number) {}

  /**
   * For settings that can affect skins, cell content and measurements at once. A new setter that
   * changes only one of these can call the single invalidation method instead, as `cellDataSource`
   * does.
   */
  protected invalidateAll(): void {
    this.invalidateStyles();
    this.invalidateProperties();
    this.invalidateSize();
  }
}
