/*
 * Lays out a list cell whose background, optional icon and wrapping text are fitted to a width,
 * and whose height follows from them. Setters store a value and mark a phase as outdated. The
 * properties phase copies the row into the icon and the text and ends in the layout phase, which
 * measures, centres and resizes. Layout needs the style configurator, so the synchronous route
 * through getFastHeight creates that first if it is missing.
 */
import type { Row } from '../../controls/contracts/listMarkers';
import { Style } from '../../controls/contracts/Style';
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { autoSizing, fitted } from '../../framework/components/autoSizing';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { autoLabel, measure, picture } from '../widgetParts';

/**
 * Prize of a level in a list, with an icon and a text that wraps. The height depends on the content. Raises
 * "resize".
 */
export class LevelProgressPrizeCell extends autoSizing(ComplexQVComponent) {
  static readonly CS_TEXT_OFFSET_Y = 'textOffsetY';
  static readonly dftPadding = new PixelPadding('0', '4', '4', '0', '2');
  static readonly dftPaddingMobile = new PixelPadding('0', '8', '8', '0', '4');

  readonly columnIndex = 0;
  rowIndex = -1;
  selected = false;

  private readonly _background = picture('', true);
  private readonly _icon = picture();
  private readonly _text = autoLabel({ wordWrap: true, useCutOff: false, useTextHint: false });
  private _data: Row | null = null;
  private _dataFields = '';
  private _skin = '';
  private _format = '';

  override configurate(): void {
    super.configurate();
    // The background is added first so that it lies behind the icon and the text.
    for (const part of [this._background, this._icon, this._text]) this.addChild(part);
    this.drawStyles();
    this.drawProperties();
  }

  override get isAutoSize(): boolean {
    return true;
  }

  /**
   * Ignores assignments, because the height comes from the content in drawLayout.
   */
  override set isAutoSize(_value: boolean) {}

  get enabled(): boolean {
    return true;
  }

  set enabled(_value: boolean) {}

  get align(): string {
    return '';
  }

  set align(_value: string) {}

  /** A list without an action of its own raises this one. */
  get action(): string {
    return 'not empty action for dispatch';
  }

  set action(_value: string) {}

  get data(): Row | null {
    return this._data;
  }

  set data(value: Row | null) {
    this._data = value;
    this.invalidateProperties();
  }

  get dataFields(): string {
    return this._dataFields;
  }

  set dataFields(value: string) {
    this._dataFields = value;
    this.invalidateProperties();
  }

  get skin(): string {
    return this._skin;
  }

  set skin(value: string) {
    this._skin = value;
    this.invalidateStyles();
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    this._format = value;
    // A format affects how much room the text takes, so the size is outdated as well as the style.
    this.invalidateStyles();
    this.invalidateSize();
  }

  startScrolling(): void {}

  stopScrolling(): void {}

  getFastHeight(): number {
    // Without a row or a maximum width there is nothing to measure, so the minimum height stands
    // in. Otherwise the cell is really drawn here, which can change its size and raise "resize"
    // during the call.
    if (!this._data || !this.maxWidth) return this.minHeight;
    if (!this._configurator) this.updateConfigurator();
    this._text.theme = this.theme;
    this.drawStyles();
    this.drawProperties();
    return this.height;
  }

  override drawStyles(): void {
    if (this._skin) this._background.skin = this._skin;
    // A name without a dot gets a suffix: "prize" becomes "prize.text", while "prize.title" stays
    // as it is. An empty format leaves the previous one in place.
    if (this._format) this._text.format = this._format.includes('.') ? this._format : `${this._format}.text`;
  }

  override drawProperties(): void {
    // Only the first name counts: "title|note" reads the field "title".
    const [field = ''] = this._dataFields.split('|');
    const icon = String(this._data?.['icon'] ?? '');
    this._text.labelFormat = String(this._data?.[field] ?? '');
    if (!this._text.labelFormat) this._text.label = '';
    this._icon.visible = !!icon;
    this._icon.skin = icon;
    this.drawLayout();
  }

  override drawLayout(): void {
    const { _icon: icon, _text: text, _configurator: style } = this;
    if (!style) return;
    const { dftPadding, dftPaddingMobile, CS_TEXT_OFFSET_Y } = LevelProgressPrizeCell;
    const byDefault = AppInfo.mobile ? dftPaddingMobile : dftPadding;
    const { top, left, right, bottom, gap } = this.paddingOf(Style.PADDING, byDefault);
    const width = fitted(this.width, this.minWidth, this.maxWidth);
    const size = style.size(Style.ICON_SIZE);
    if (size) icon.setSize(this.conv(size.width), this.conv(size.height));
    else if (icon.visible && !icon.width) {
      // With no configured size, the icon is redrawn first so that its first child can report its
      // own size. A child that reports none gives 0 by 0.
      icon.redraw();
      const own = Interfaces.cast(icon.children[0], 'ICoreSize')?.getCoreSize();
      icon.setSize(own?.width ?? 0, own?.height ?? 0);
    }
    icon.setPosition(left, top);
    text.setPosition(left, top);
    if (icon.visible) text.setPosition(left + icon.width + gap, top + style.number(CS_TEXT_OFFSET_Y));
    // The text gets what is left up to the right padding: width 200, padding 4 and text at 46
    // leave 150. The lower limit of 0 covers an icon wider than the cell.
    measure(text, Math.max(0, width - right - text.x));
    // Moves the shorter part down by half the difference: a 40 high icon beside a 20 high text
    // moves the text by 10.
    if (icon.visible)
      (icon.height < text.height ? icon : text).y += Math.round(Math.abs(icon.height - text.height) / 2);

    // A hidden icon must not add height. With a lowest edge of 40, bottom padding of 4 and a
    // minimum of 50, the cell becomes 50 high.
    const lowest = Math.max(text.y + text.height, icon.visible ? icon.y + icon.height : 0);
    const height = Math.max(lowest + bottom, this.minHeight);
    this._background.setSize(width, height);
    // Stops here when nothing changed, so listeners hear "resize" only for a real change.
    if (width === this.width && height === this.height) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(
  LevelProgressPrizeCell,
  'IDataFields',
  'IDataElement',
  'IAlignHolder',
  'ISelectable',
  'IAutoSizeCell',
  'IActionElement',
  'ICell',
  'ISkinned',
  'IFormated',
  'IEnableElement',
);
