import type { StateOffsets } from '../../controls/buttons/Button';
import { TButton } from '../../controls/buttons/TButton';
import { Interfaces } from '../../core/events/Interfaces';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { MessageState } from '../../net/vocabulary/views/MessageState';

/**
 * Button whose look depends on a message state instead of the pointer. Frame "0" is for the first state, and
 * so on.
 */
export class MessageLabel extends TButton {
  protected _states: readonly string[] = [
    MessageState.INFO,
    MessageState.WARNING,
    MessageState.ERROR,
    MessageState.SUCCESS,
    MessageState.TIME,
  ];

  override configurate(): void {
    this._state ||= this._states[0] ?? '';
    super.configurate();
  }

  /** All states use the same offset. The style names it without the underscore at the end of `prefix`. */
  override getOffsets(prefix: string): StateOffsets {
    const point = this._configurator!.point(prefix.slice(0, -1), PixelPoint.ZERO);
    return Object.fromEntries(this._states.map(state => [state, point]));
  }

  override updateState(): void {}

  override getCurrentState(): string {
    return this._state;
  }

  /** The states, separated by "|", in the order of the skin's frames. */
  get messageStates(): string {
    return this._states.join('|');
  }

  set messageStates(value: string) {
    this._states = value.split('|');
    if (this._configured) throw new Error('Set before configurate!');
  }

  override getStateToDraw(): string {
    return String(Math.max(this._states.indexOf(this._state), 0));
  }
}

Interfaces.unmark(MessageLabel, 'IPermanentState');
