/*
 * Keeps a label centred in the row area it is given and hides it while it is unwanted or has no
 * text, checking again whenever the label resizes or changes.
 */
import { SimpleCall } from '../../core/events/SimpleCall';
import { Label } from '../labels/Label';

/** Message of an empty grid, shown in place of the first row. */
export class EmptyMessage {
  readonly label = Object.assign(new Label(), { name: 'messageWhenEmpty', isAutoSize: true });
  private _wanted = false;
  private _row = { x: 0, y: 0, width: 0, height: 0 };

  constructor() {
    this.label.addEvent(SimpleCall.RESIZE, this.centre, this);
    this.label.addEvent(SimpleCall.CHANGE, () => this.show(this._wanted));
  }

  show(wanted: boolean): void {
    this._wanted = wanted;
    this.label.visible = wanted && this.label.realLabel !== '';
  }

  place(x: number, y: number, width: number, height: number): void {
    this._row = { x, y, width, height };
    this.label.maxWidth = width;
    this.label.redraw();
    this.centre();
  }

  private centre(): void {
    const { label, _row: row } = this;
    // Only one line is centred. With y 10, height 40 and a line height of 20, the label starts at
    // 10 + (40 - 20) / 2 = 20, and further lines extend below.
    const line = label.getLinesCount() ? label.getLineHeight() : 0;
    label.setPosition(
      Math.floor(row.x + (row.width - label.width) / 2),
      Math.floor(row.y + (row.height - line) / 2),
    );
  }
}
