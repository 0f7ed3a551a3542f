/*
 * Keeps a caption and a value in two labels and leaves their arrangement to the subclass. Setters
 * store the input and invalidate the drawing; drawStyles and drawProperties copy the input to the
 * labels, and drawLayout has them measured and placed by arrange. With auto size, the component
 * takes the size set by arrange and then applies its own limits. A size change of a label causes a
 * new layout, except during the measuring itself.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import type { Padding } from '../../core/geometry/Padding';
import type { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { autoSizing } from '../../framework/components/autoSizing';
import { StyledQVComponent } from '../../framework/components/StyledQVComponent';
import { Style } from '../contracts/Style';
import { Label } from './Label';

/** Caption with a value. Subclasses arrange both. */
export abstract class ValueLabelBase extends autoSizing(StyledQVComponent) {
  static readonly CS_VALUE_RESIZE_STEP = 'valueResizeStep';
  static readonly CS_LABEL_HIDE_SIZE = 'labelHideSize';

  protected _labelEntity: Label | undefined;
  protected _valueEntity: Label | undefined;
  protected _padding = PixelPadding.ZERO;
  /**
   * In ValueLabelH, a change of the value's width by no more than this step keeps the width
   * reserved before.
   */
  protected _valueResizeStep: Pixel | undefined;
  /**
   * In ValueLabelH, the caption is hidden if the room left for it is not greater than this.
   */
  protected _labelHideSize: Pixel | undefined;
  protected _labelRealWidth = 0;
  /**
   * Kept from one layout to the next, because ValueLabelH compares the new width of the value with
   * it.
   */
  protected _valueRealWidth = 0;
  private _labelData = '';
  private _valueData = '';
  private _valueHint = '';
  private _labelFormat = '';
  private _valueFormat = '';
  private _vAlign: string = Direction.TOP;
  private _hAlign: string = Direction.CENTER;
  /** True while the parts are measured. Their size changes must not start another measurement. */
  private _arranging = false;

  override containDataElements(): boolean {
    return true;
  }

  override destructor(): void {
    super.destructor();
    this._labelEntity = this._valueEntity = undefined;
  }

  override configurate(): void {
    super.configurate();
    this._labelEntity = this.createPart();
    this._valueEntity = this.createPart();
    // Formats and texts must reach the labels before drawLayout, which would otherwise measure
    // empty labels.
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    this._valueResizeStep = configurator.pixel(ValueLabelBase.CS_VALUE_RESIZE_STEP);
    this._labelHideSize = configurator.pixel(ValueLabelBase.CS_LABEL_HIDE_SIZE);
    this._padding = configurator.padding(Style.PADDING, PixelPadding.ZERO);
  }

  /** A template that follows the data tree. */
  get labelData(): string {
    return this._labelData;
  }

  set labelData(value: string) {
    if (value === this._labelData) return;
    this._labelData = value;
    // The size is left to the RESIZE event of the label, which eventListenerResized turns into a
    // new layout.
    this.invalidateProperties();
  }

  get valueData(): string {
    return this._valueData;
  }

  set valueData(value: string) {
    if (value === this._valueData) return;
    this._valueData = value;
    this.invalidateProperties();
  }

  get valueHint(): string {
    return this._valueHint;
  }

  set valueHint(value: string) {
    if (value === this._valueHint) return;
    this._valueHint = value;
    this.invalidateProperties();
  }

  /** The text format of the caption, not a template. */
  get labelFormat(): string {
    return this._labelFormat;
  }

  set labelFormat(value: string) {
    if (value === this._labelFormat) return;
    this._labelFormat = value;
    this.invalidateStyles();
    // Another format can change the measured size of the text, so a new look alone is not enough.
    this.invalidateSize();
  }

  get valueFormat(): string {
    return this._valueFormat;
  }

  set valueFormat(value: string) {
    if (value === this._valueFormat) return;
    this._valueFormat = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  get vAlign(): string {
    return this._vAlign;
  }

  set vAlign(value: string) {
    if (value === this._vAlign) return;
    this._vAlign = value;
    this.invalidateSize();
  }

  get hAlign(): string {
    return this._hAlign;
  }

  set hAlign(value: string) {
    if (value === this._hAlign) return;
    this._hAlign = value;
    this.invalidateSize();
  }

  /** The width of the caption after the last layout. */
  get labelRealWidth(): number {
    return this._labelRealWidth;
  }

  get valueRealWidth(): number {
    return this._valueRealWidth;
  }

  eventListenerResized(): void {
    if (!this._arranging) this.invalidateSize();
  }

  override drawStyles(): void {
    if (this._labelEntity) this._labelEntity.format = this._labelFormat;
    if (this._valueEntity) this._valueEntity.format = this._valueFormat;
  }

  override drawProperties(): void {
    if (!this._labelEntity || !this._valueEntity) return;
    this._labelEntity.dataLabel = this._labelData;
    this._valueEntity.dataLabel = this._valueData;
    this._valueEntity.hint = this._valueHint;
  }

  override drawLayout(): void {
    const { width, height, isAutoSize, _labelEntity: label, _valueEntity: value } = this;
    // A fixed size needs both dimensions before there is room to share. An auto-sized component
    // goes on without them, because its size is the result of the layout.
    if (!label || !value || (!isAutoSize && (!width || !height))) return;
    const padding = { ...this._padding.convert(this.conv, this) };
    // A maximum of 200 with 10 on both sides gives 180. A maximum of 0 means no limit: the same
    // padding gives -20, which arrange accepts as unlimited.
    const inner = (isAutoSize ? this.maxWidth : width) - padding.left - padding.right;
    this._arranging = true;
    this.arrange(label, value, padding, inner);
    this._arranging = false;
    if (isAutoSize) {
      // The minimum is applied last and wins over the maximum. A width of 250 with a maximum of
      // 200 and a minimum of 220 becomes 200 and then 220. A maximum of 0 is replaced with
      // Infinity.
      this.renderSize(
        Math.max(Math.min(this.width, this.maxWidth || Infinity), this.minWidth),
        Math.max(Math.min(this.height, this.maxHeight || Infinity), this.minHeight),
      );
    }
    // Here width and height still hold the size from before arrange, so one event covers the
    // changes made by arrange and by the limits.
    if (width !== this.width || height !== this.height) this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Measures and places the parts, and sets the required size. If `inner` is 0 or less, the width has no
   * limit.
   */
  protected abstract arrange(label: Label, value: Label, padding: Sides, inner: number): void;

  /** Returns the width of a part within these limits. */
  protected measure(part: Label, maxWidth: number, minWidth = part.minWidth): number {
    // The limits of the last layout are still on the part, such as a maximum height set by a
    // subclass, so they are replaced here. If no minimum width is passed, the part keeps its own.
    // The redraw applies the limits before the width is read.
    Object.assign(part, { minWidth, maxWidth, minHeight: 0, maxHeight: 0 });
    part.redraw();
    return part.width;
  }

  private createPart(): Label {
    const part = new Label();
    // Auto size lets the label find its own size within the limits that measure sets.
    part.isAutoSize = true;
    part.addEvent(SimpleCall.RESIZE, this.eventListenerResized, this);
    this.addElement(part);
    return part;
  }
}

export type Sides = Pick<Padding, 'top' | 'left' | 'right' | 'bottom' | 'gap'>;
