/*
 * Combines a text field with the skin of the background and decides which of them sets the size.
 * With auto size, the text is measured within the limits, the padding is added and the skin
 * follows. Otherwise the given size stays and the text is fitted into it. Label, format and limits
 * can be set before the field exists: they are kept here and handed over when the field is created
 * or drawn. Later changes of the field lead back to the layout through its events.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Direction } from '../../core/geometry/Direction';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { ComplexFormat } from '../../format/ComplexFormat';
import { QVTextField } from '../../text/field/QVTextField';
import { autoSizing } from './autoSizing';
import { Background } from './Background';
import { templated } from './templated';

const paddingOf = (side: string) => new PixelPadding(side, side, side, side);

/** Rounds up, but ignores tiny excess from measuring texts. */
const roundUp = (length: number) => Math.floor(length + 0.9501);
/**
 * Forgives a tiny shortfall from calculation: 4.9995 gives 5, but 4.99 gives 4.
 */
const roundDown = (length: number) => Math.floor(length + 0.001);

/** Text on a skin. It fills its given size, or takes the size of its text. */
export class GroundLabel extends templated(autoSizing(Background)) {
  static readonly DFT_PADDING_MOBILE = paddingOf('3');
  static readonly DFT_PADDING_FLASH = paddingOf('4');

  protected _textField: QVTextField | undefined;
  protected _padding = GroundLabel.DFT_PADDING_MOBILE;
  private _align: string = Direction.CENTER;
  private _maxChars: number | undefined;
  private _renderStrategyId = '';
  private _format = '';
  private _dataLabel = '';

  override destructor(): void {
    super.destructor();
    this._textField = undefined;
  }

  /**
   * The field must exist before the inherited method runs, because that reads the settings into it
   * and then draws it.
   */
  override configurate(): void {
    const field = (this._textField = new QVTextField());
    // The field can change by itself, for example when its text is redrawn, and the label then has
    // to be laid out again.
    field.addEvent(SimpleCall.CHANGE, this.invalidateSize, this);
    field.addEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    field.isAutoSize = true;
    field.clickable = false;
    if (this._renderStrategyId) field.renderStrategyId = this._renderStrategyId;
    if (this._maxChars !== undefined) field.maxChars = this._maxChars;
    const [style = ''] = this._format.split('.');
    // Only the part before the dot is checked: 'title.amount' needs the style 'title'. If the
    // theme lacks it, a label with the skin 'Button' uses 'ButtonText'.
    if (!style || !QVStyleSheet.hasStyle(this.theme, style)) this._format = this.getEmptyFormat();
    // Added before the skin, which later goes in at index 0 and so ends up behind the text.
    this.addChild(field);
    super.configurate();
  }

  override updateConfigurator(): void {
    super.updateConfigurator();
    const configurator = this._configurator!;
    const field = this._textField!;
    field.uppercase = configurator.boolean('uppercase');
    field.lowercase = configurator.boolean('lowercase');
    // Shrink an amount instead of cutting it.
    field.autoScale = configurator.boolean('autoScale');
    const { DFT_PADDING_MOBILE, DFT_PADDING_FLASH } = GroundLabel;
    this._padding = configurator.padding('padding', AppInfo.mobile ? DFT_PADDING_MOBILE : DFT_PADDING_FLASH);
  }

  /**
   * True while the label's table is hidden. The texts of a table change often, even while another table is
   * shown.
   */
  get unseen(): boolean {
    // Without a render group the comparison is with undefined, so the label does not count as
    // hidden.
    return this.parentRenderGroup?.root.visible === false;
  }

  /** Returns the format of a label without its own format. */
  getEmptyFormat(): string {
    return `${this.skin}Text`;
  }

  override containDataElements(): boolean {
    return true;
  }

  get align(): string {
    return this._align;
  }

  set align(value: string) {
    if (value === this._align) return;
    this._align = value;
    this.invalidateSize();
  }

  // The text

  get maxChars(): number | undefined {
    return this._maxChars;
  }

  set maxChars(value: number) {
    this._maxChars = value;
    if (this._textField) this._textField.maxChars = value;
  }

  get renderStrategyId(): string {
    return this._renderStrategyId;
  }

  set renderStrategyId(value: string) {
    this._renderStrategyId = value;
    if (this._textField) this._textField.renderStrategyId = value;
  }

  /** Text style, or one of its formats after a dot. */
  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    // Styles before size: the layout has to measure the text in its new format.
    this.invalidateStyles();
    this.invalidateSize();
  }

  get dataLabel(): string {
    return this._dataLabel;
  }

  set dataLabel(value: string) {
    if (value === this._dataLabel) return;
    this._dataLabel = value;
    this.invalidateComplexLabel();
  }

  /**
   * Builds the text from its template again, if there is one, and hands it to the field before the
   * layout measures it.
   */
  invalidateComplexLabel(): void {
    if (this._labelFormat) {
      this._label = ComplexFormat.getLabel(this._labelFormat, this._labelParams, this._format);
    }
    this.invalidateProperties();
    this.invalidateSize();
  }

  // Drawing

  override drawStyles(): void {
    super.drawStyles();
    this.drawFormat();
  }

  override drawProperties(): void {
    const field = this._textField!;
    // A new text is drawn immediately, so set the current limits first.
    if (this.isAutoSize) this.boundField();
    field.hint = this.hint;
    field.label = this._label;
    // Also true if only the field still has a short format, so that clearing it here reaches the
    // field. The parameters are then cleared as well.
    if (this._shortLabelFormat || field.shortLabelFormat) {
      field.shortLabelFormat = this._shortLabelFormat;
      field.labelParams = this._shortLabelFormat ? this._labelParams : null;
    }
    // The same template may give another text after a change of locale or wallet.
    if (this._dataLabel && field.dataLabel === this._dataLabel) field.invalidateComplexLabel();
    field.dataLabel = this._dataLabel;
  }

  override drawLayout(): void {
    const field = this._textField!;
    // Without a skin there is nothing to lay out. An auto-sized label without text keeps its last
    // size instead of shrinking to its padding.
    if (!this._skinEntity || (this.isAutoSize && !field.realLabel)) return;
    // On mobile, the text wraps within the width of the label.
    field.isAutoSize = this.isAutoSize || AppInfo.mobile;
    if (this.isAutoSize) this.drawLayoutAutoSize();
    else this.drawLayoutNormal();
    // Last, because auto size may just have changed the width and height that it uses.
    this.drawHitArea();
  }

  drawLayoutAutoSize(): void {
    const field = this._textField!;
    const [top, left, right, bottom] = this.convertPadding();
    // The limits must be set before the redraw, and the redraw must come before the field is
    // measured, or the size would belong to an earlier state.
    this.boundField();
    field.vAlign = Direction.CENTER;
    field.forceRedraw(true);
    // A text 50.03 wide with 4 on both sides needs 58.03 and gets 58. With 50.2 it needs 58.2 and
    // gets 59.
    const width = roundUp(field.width + left + right);
    const height = roundUp(field.height + top + bottom);
    // Ignore the alignment, because layouts position the label by its corner.
    this.moveIt(this._skinEntity, 0, 0);
    this.layoutIt(this._skinEntity, width, height);
    this.moveIt(field, roundDown(left), roundDown(top));
    // An unchanged size ends here, so the owner is not told to arrange its elements again for
    // nothing.
    if (width === this.width && height === this.height) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }

  drawLayoutNormal(): void {
    const { width, height } = this;
    const field = this._textField!;
    const [top, left, right] = this.convertPadding();
    this.layoutIt(this._skinEntity, width, height);
    if (AppInfo.mobile) {
      // Zero sets no height limit, as in `boundField`. Equal minimum and maximum fix the width: a
      // label 100 wide with 3 on both sides leaves 94 for the text.
      field.minHeight = field.maxHeight = 0;
      field.minWidth = field.maxWidth = roundUp(width - left - right);
      field.forceRedraw(true);
    } else {
      field.useCutOff = true;
      field.width = Math.round(width - left - right);
      // The text wraps only after its width is set, so its height is known only now.
      field.height = roundUp(field.textHeight);
    }
    // Centres the text, then moves it down by the top padding: height 40, text 20 and padding 3
    // give 13.
    this.moveIt(field, roundDown(left), roundDown((height - field.height) / 2 + top));
  }

  drawFormat(): void {
    // A style alone means its 'text' format: 'title' becomes 'title.text', while 'title.amount'
    // stays as it is.
    this._textField!.format = this._format.includes('.') ? this._format : `${this._format}.text`;
  }

  private boundField(): void {
    const field = this._textField!;
    const [top, left, right, bottom] = this.convertPadding();
    // The limits apply to the whole label, so the padding is taken off for the text: 100 with 4 on
    // both sides leaves 92. A limit that is not set stays 0 and does not become negative.
    const inner = (length: number, padding: number) => (length > 0 ? length - padding : 0);
    field.minHeight = inner(this.minHeight, top + bottom);
    field.maxHeight = inner(this.maxHeight, top + bottom);
    field.minWidth = inner(this.minWidth, left + right);
    field.maxWidth = inner(this.maxWidth, left + right);
  }

  /**
   * Each side is rounded to whole units. Callers unpack by position, so keep the order top, left,
   * right, bottom.
   */
  private convertPadding(): [top: number, left: number, right: number, bottom: number] {
    const { top, left, right, bottom } = this._padding;
    return [this.conv(top), this.conv(left), this.conv(right), this.conv(bottom)];
  }
}

Interfaces.mark(
  GroundLabel,
  'IAlignHolder',
  'ILabelElement',
  'IFormated',
  'IComplexLabel',
  'IComplexLabelContainer',
);
