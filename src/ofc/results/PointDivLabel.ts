/*
 * Shows a number as text with its sign, and derives the button state from that number instead of
 * from user input.
 */
import type { StateOffsets } from '../../controls/buttons/Button';
import { TButton } from '../../controls/buttons/TButton';
import type { PixelPoint } from '../../core/geometry/PixelPoint';

/**
 * Only a plus has to be added: 3 gives "+3", -3 gives "-3" and 0 gives "0".
 */
export const signed = (value: number): string => `${value > 0 ? '+' : ''}${value}`;

/** Number with a sign. The style depends on the sign. */
export class PointDivLabel extends TButton {
  static readonly STATE_ZERO = 'zero';
  static readonly STATE_MINUS = 'minus';
  static readonly STATE_PLUS = 'plus';

  private _value = 0;

  override configurate(): void {
    this.state = this.getCurrentState();
    super.configurate();
  }

  get value(): number {
    return this._value;
  }

  set value(given: number) {
    // Rounds to two decimals before the comparison, so a change from 0 to 0.004 has no effect.
    const value = Math.round(given * 100) / 100;
    if (value === this._value) return;
    this._value = value;
    this.state = this.getCurrentState();
    this.label = signed(value);
  }

  override getCurrentState(): string {
    if (!this._value) return PointDivLabel.STATE_ZERO;
    return this._value > 0 ? PointDivLabel.STATE_PLUS : PointDivLabel.STATE_MINUS;
  }

  /**
   * All three states share one offset, so the text keeps its place when the sign changes.
   */
  override getOffsets(prefix: string, defaultUp: PixelPoint): StateOffsets {
    const offset = this._configurator!.point(prefix.replace('_', ''), defaultUp);
    return { zero: offset, minus: offset, plus: offset };
  }

  override updateState(): void {}

  override eventListenerActionClick(): void {}
}
