import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Padding } from '../../core/geometry/Padding';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { autoSizing } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { QVTextField } from '../../text/field/QVTextField';
import type { IAutoSizeCell } from '../contracts/listMarkers';

/** List row that shows one bonus and fits the height of its texts. Raises "resize". */
export abstract class BonusCell<Row> extends autoSizing(Background) implements IAutoSizeCell {
  static readonly CS_EXTERNAL_PADDING = 'externalPadding';
  static readonly DFT_PADDING = new PixelPadding('7', '21', '7', '3', '3');

  rowIndex = -1;
  selected = false;
  /** Lists set these properties. They don't change how a bonus looks. */
  columnIndex = 0;
  align = '';
  enabled = true;

  protected readonly _fields: QVTextField[] = [];
  protected _data: Row | null = null;
  private _format = '';

  constructor() {
    super();
    this.isAutoSize = true;
  }

  override destructor(): void {
    this._data = null;
    super.destructor();
  }

  /** The action that the list raises when the player selects the cell. */
  abstract get action(): string;

  get data(): any {
    return this._data;
  }

  set data(value: any) {
    this._data = value ?? null;
    this.invalidateStyles();
    this.invalidateProperties();
    this.invalidateSize();
  }

  get format(): string {
    return this._format;
  }

  set format(value: string) {
    if (value === this._format) return;
    this._format = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  startScrolling(): void {}

  stopScrolling(): void {}

  invalidateComplexLabel(): void {
    for (const field of this._fields) field.invalidateComplexLabel();
    this.invalidateSize();
  }

  getFastHeight(): number {
    if (!this._data || !this.maxWidth) return this.minHeight;
    if (!this._configurator) this.updateConfigurator();
    this.drawStyles();
    this.drawProperties();
    this.drawLayout();
    return this.height;
  }

  /**
   * The text style of the fields: `format` if that style exists, otherwise the style named after the skin.
   */
  protected get textStyle(): string {
    const format = this._format;
    return format && QVStyleSheet.hasStyle(this.theme, format) ? format : `${this.skin}Text`;
  }

  protected override paddingOf(key?: string): Padding {
    return super.paddingOf(key, BonusCell.DFT_PADDING);
  }

  protected addField(): QVTextField {
    const look = { isAutoSize: true, wordWrap: true, useTextHint: false, clickable: false };
    const field = this.addChild(Object.assign(new QVTextField(), look));
    this._fields.push(field);
    return field;
  }

  /** Sets the measured size and places the background inside the padding. */
  protected resize(width: number, height: number, { top, left, right, bottom }: Padding): void {
    const changed = width !== this.width || height !== this.height;
    this.renderSize(width, height);
    this.drawHitArea();
    this.moveIt(this._skinEntity, left, top);
    this.layoutIt(this._skinEntity, width - left - right, height - top - bottom);
    if (changed) this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(
  BonusCell,
  'IDataElement',
  'IAlignHolder',
  'ICell',
  'IComplexLabelContainer',
  'IAutoSizeCell',
  'ISelectable',
  'IFormated',
  'IActionElement',
  'IEnableElement',
);
