/*
 * Shows one bonus as a column of up to four texts and a progress bar. drawStyles sets the formats,
 * drawProperties fills in the texts and decides what is visible, and drawLayout stacks the visible
 * parts and derives the height from them. The layout therefore relies on the other two having run
 * for the current row.
 */
import { Pixel } from '../../core/geometry/Pixel';
import { bounded } from '../../framework/components/autoSizing';
import type { QVTextField } from '../../text/field/QVTextField';
import { ProgressBar } from '../progress/ProgressBar';
import { BonusCell } from './BonusCell';
import { bonusDetails, type BonusRow } from './bonusLines';

const PROGRESS_HEIGHT = new Pixel('14');

/** List row of a bonus with its name, amount, status, progress and dates. */
export class BonusesListCell extends BonusCell<BonusRow> {
  /**
   * The order of these four fields matters: drawStyles and drawProperties match formats and texts
   * to them by index.
   */
  private readonly _title = this.addField();
  private readonly _amount = this.addField();
  private readonly _status = this.addField();
  private readonly _details = this.addField();
  private readonly _progress = Object.assign(new ProgressBar(), { type: 'inc', clickable: false });

  override destructor(): void {
    // The bar becomes a child only when a row is drawn, so a cell that never had one has to
    // destroy it here.
    this._progress.destructor();
    super.destructor();
  }

  get action(): string {
    return this._data?.action || 'not empty action';
  }

  override drawStyles(): void {
    super.drawStyles();
    const { theme, textStyle, _data: row } = this;
    this.visible = !!row;
    if (!row) return;
    const formats = [
      'name',
      row.isActive ? 'bonus' : 'bonusDisabled',
      row.isGameBonus ? 'progressGameBonus' : 'progressDisabled',
      'details',
    ];
    this._fields.forEach((field, index) =>
      Object.assign(field, { theme, format: `${textStyle}.${formats[index]}` }),
    );
    this.addElement(
      Object.assign(this._progress, { theme, skin: `${this.skin}Progress`, value: row.percentage || 0 }),
    );
  }

  override drawProperties(): void {
    const row = this._data;
    this._details.labelParams = [row?.unlocked ?? ''];
    const templates = row ? [row.name, row.bonus, row.description, bonusDetails(row)] : [];
    this._fields.forEach((field, index) => {
      field.labelFormat = templates[index] ?? '';
      field.visible = !!templates[index];
    });
    this._progress.visible = !!row?.description && !!row.isActive && !row.isGameBonus;
  }

  override drawLayout(): void {
    if (!this._data || !this._configurator) return;
    const [outer, inner, around] = [
      this.paddingOf(BonusCell.CS_EXTERNAL_PADDING),
      this.paddingOf(),
      this.paddingOf('progressOffset'),
    ];
    const width = bounded(this.width, this.minWidth, this.maxWidth);
    const x = outer.left + inner.left;
    const room = width - x - inner.right - outer.right;
    let y = outer.top + inner.top;
    // A hidden field takes neither height nor gap. The redraw has to come before the height is
    // read, because the wrapped text depends on the new maximum width.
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
    // The bar is placed even when hidden, but moves the next field down only if it is visible.
    if (bar.visible) y = bar.y + bar.height + around.bottom;
    // The limit is two thirds of the whole width, not of the room inside the padding: a cell 300
    // wide gives 200.
    put(this._details, (width * 2) / 3);
    // Each field leaves a gap below itself, so the one after the last field is taken off again.
    this.resize(width, y - inner.gap + inner.bottom + outer.bottom, outer);
  }
}
