/*
 * Keeps a seat's text and its backgrounds aligned around the label's x, shifted where the table
 * bounds require it. Changes of state, bounds or horizontal position only invalidate the label.
 * The later redraw picks the text format and the dimming in `drawFormat`, and places all parts
 * from one common left edge in `drawLayoutAutoSize`.
 */
import type { BoundsRect } from '../../controls/content/BoundsRect';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { GroundLabel } from '../../framework/components/GroundLabel';
import { labelShift, roundDown } from './labelShift';

/** Text of a seat. Centred on its position, dimmed together with the seat, and always inside the table. */
export class SeatLabel extends GroundLabel {
  static readonly EMPTY = '';
  static readonly OUT = 'out';
  static readonly DISABLED = 'disabled';
  static readonly ALPHA_OUT = 0.5;
  static readonly ALPHA_DISABLED = 0.5;

  /** Skin of a background that is only visible while the label is dimmed. */
  stateSkin = '';
  private _state = '';
  private stateGround: Background | undefined;
  private tableBounds: BoundsRect | undefined;

  override destructor(): void {
    // Passing undefined removes the resize listener from the bounds.
    this.setTableBounds(undefined);
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    if (!this.stateSkin) return;
    this.stateGround = this.addGround(this.stateSkin, `${this.style}StateBg`);
    // The new background would be fully visible without this call, which sets its alpha from the
    // current state.
    this.drawFormat();
    this.invalidateSize();
  }

  setTableBounds(bounds: BoundsRect | undefined): void {
    if (bounds === this.tableBounds) return;
    this.tableBounds?.removeEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    this.tableBounds = bounds;
    bounds?.addEvent(SimpleCall.RESIZE, this.invalidateSize, this);
    this.invalidateSize();
  }

  get state(): string {
    return this._state;
  }

  set state(value: string) {
    if (value === this._state) return;
    this._state = value;
    this.invalidateStyles();
    this.invalidateSize();
  }

  override drawPosition(horizontal: boolean, vertical: boolean): void {
    super.drawPosition(horizontal, vertical);
    // The shift depends on x, so a horizontal move needs a new layout.
    if (horizontal) this.invalidateSize();
  }

  override drawFormat(): void {
    const { format, state } = this;
    const suffix = state && `_${state}`;
    // With state "out", the format "a.b" becomes "a.b_out". A format without a dot, such as "a",
    // becomes "a.text" in each state.
    this._textField!.format = format.includes('.') ? format + suffix : `${format}.text`;
    const dimmed = state === SeatLabel.OUT ? SeatLabel.ALPHA_OUT : SeatLabel.ALPHA_DISABLED;
    if (this.stateGround) this.stateGround.alpha = state ? dimmed : 0;
  }

  override drawLayoutAutoSize(): void {
    super.drawLayoutAutoSize();
    const { x, width, height, tableBounds } = this;
    const span = tableBounds ?? { x: 0, width: Resolution.width };
    // `left` is relative to the label's own x. Without a shift, a width of 80 gives -40, which
    // centres the label.
    const left = labelShift(x, width, span, Boolean(tableBounds)) - roundDown(width / 2);
    this.moveIt(this._skinEntity, left, 0);
    this.moveIt(this.stateGround, left, 0);
    this.layoutIt(this.stateGround, width, height);
    this._textField!.x = roundDown(left + this.conv(this._padding.left));
  }

  /** Adds a background below the text. */
  protected addGround(skin: string, style: string): Background {
    const ground = Object.assign(new Background(), { theme: this.theme, skin, style, clickable: false });
    // Inserting at the index of the text pushes the text up, so it stays in front.
    return this.addChildAt(ground, this.getChildIndex(this._textField!));
  }
}

Interfaces.mark(SeatLabel, 'ITableBoundsDependent');
