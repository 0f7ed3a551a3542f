import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { Padding } from '../../core/geometry/Padding';
import { Pixel } from '../../core/geometry/Pixel';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { autoSizing, bounded } from '../../framework/components/autoSizing';
import { Background } from '../../framework/components/Background';
import { QVTextField } from '../../text/field/QVTextField';
import type { IAutoSizeCell } from '../contracts/listMarkers';
import { ProgressBar } from '../progress/ProgressBar';
import { bonusDetails, type BonusRow } from './bonusLines';

const PADDING = new PixelPadding('7', '21', '7', '3', '3');
const PROGRESS_HEIGHT = new Pixel('14');

/** A bonus in a list: its name, amount, status, progress and dates. As high as these are; raises "resize". */
export class BonusesListCell extends autoSizing(Background) implements IAutoSizeCell {
  rowIndex = -1;
  selected = false;
  /** Lists write these; a bonus looks the same whatever they say. */
  columnIndex = 0;
  align = '';
  enabled = true;

  private readonly _title = this.addField();
  private readonly _amount = this.addField();
  private readonly _status = this.addField();
  private readonly _details = this.addField();
  private readonly _progress = Object.assign(new ProgressBar(), { type: 'inc', clickable: false });
  private _data: BonusRow | null = null;
  private _format = '';

  constructor() {
    super();
    this.isAutoSize = true;
  }

  override destructor(): void {
    this._progress.destructor();
    this._data = null;
    super.destructor();
  }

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

  /** What a list raises when the cell is chosen by key. */
  get action(): string {
    return this._data?.action || 'not empty action';
  }

  startScrolling(): void {}

  stopScrolling(): void {}

  invalidateComplexLabel(): void {
    for (const field of this.fields) field.invalidateComplexLabel();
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

  override drawStyles(): void {
    super.drawStyles();
    const { theme, _data: row } = this;
    this.visible = !!row;
    if (!row) return;
    const style =
      this._format && QVStyleSheet.hasStyle(theme, this._format) ? this._format : `${this.skin}Text`;
    const formats = [
      'name',
      row.isActive ? 'bonus' : 'bonusDisabled',
      row.isGameBonus ? 'progressGameBonus' : 'progressDisabled',
      'details',
    ];
    this.fields.forEach((field, index) =>
      Object.assign(field, { theme, format: `${style}.${formats[index]}` }),
    );
    this.addElement(
      Object.assign(this._progress, { theme, skin: `${this.skin}Progress`, value: row.percentage || 0 }),
    );
  }

  override drawProperties(): void {
    const row = this._data;
    this._details.labelParams = [row?.unlocked ?? ''];
    const templates = row ? [row.name, row.bonus, row.description, bonusDetails(row)] : [];
    this.fields.forEach((field, index) => {
      field.labelFormat = templates[index] ?? '';
      field.visible = !!templates[index];
    });
    this._progress.visible = !!row?.description && !!row.isActive && !row.isGameBonus;
  }

  override drawLayout(): void {
    if (!this._data || !this._configurator) return;
    const [outer, inner, around] = [
      this.padding('externalPadding'),
      this.padding('padding'),
      this.padding('progressOffset'),
    ];
    const width = bounded(this.width, this.minWidth, this.maxWidth);
    const x = outer.left + inner.left;
    const room = width - x - inner.right - outer.right;
    let y = outer.top + inner.top;
    const put = (field: QVTextField, maxWidth = room) => {
      if (!field.visible) return;
      field.maxWidth = maxWidth;
      field.setPosition(x, y);
      field.redraw();
      y += field.height + inner.gap;
    };
    for (const field of [this._title, this._amount, this._status]) put(field);
    const bar = this._progress;
    bar.setSize(room, this.conv(this._configurator.pixel('progressHeight', PROGRESS_HEIGHT)));
    bar.setPosition(x, y + around.top);
    if (bar.visible) y = bar.y + bar.height + around.bottom;
    put(this._details, (width * 2) / 3);

    const height = y - inner.gap + inner.bottom + outer.bottom;
    const changed = width !== this.width || height !== this.height;
    this.renderSize(width, height);
    this.drawHitArea();
    this.moveIt(this._skinEntity, outer.left, outer.top);
    this.layoutIt(this._skinEntity, width - outer.left - outer.right, height - outer.top - outer.bottom);
    if (changed) this.callEvent(SimpleCall.RESIZE);
  }

  private get fields(): QVTextField[] {
    return [this._title, this._amount, this._status, this._details];
  }

  private padding(key: string): Padding {
    return this._configurator!.padding(key, PADDING).convert(this.conv, this);
  }

  private addField(): QVTextField {
    return this.addChild(
      Object.assign(new QVTextField(), {
        isAutoSize: true,
        wordWrap: true,
        useTextHint: false,
        clickable: false,
      }),
    );
  }
}

Interfaces.mark(
  BonusesListCell,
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
