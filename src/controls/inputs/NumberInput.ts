import { TextInput } from './TextInput';

const TYPED_CHARACTERS = '0-9.,';

/** Input for a number. Shows a plain number while it has the focus, and a formatted one otherwise. */
export class NumberInput extends TextInput {
  formatFunctionValueToCurrency: ((value: number) => string) | undefined;
  formatFunctionValueToInput: ((value: number) => string) | undefined;
  formatFunctionInputToValue: ((text: string) => number) | undefined;

  private _value = NaN;

  override destructor(): void {
    super.destructor();
    this.formatFunctionValueToCurrency = this.formatFunctionValueToInput = undefined;
    this.formatFunctionInputToValue = undefined;
  }

  override invalidateComplexLabel(): void {
    if (this._configured && !this.destroyed) this.invalidateValue();
  }

  /** NaN if the input has no valid number. */
  get value(): number {
    return this._value;
  }

  /** Ignored while the input has the focus, so that the player's text isn't replaced. */
  set value(value: number) {
    if (this.hasFocus || value === this._value) return;
    this._value = value;
    this.invalidateValue();
  }

  /** Depends on the focus. */
  override get restrict(): string {
    return super.restrict;
  }

  override set restrict(_value: string) {}

  override applyFocusState(): void {
    super.applyFocusState();
    this.invalidateValue();
    this.redraw();
    super.restrict = TYPED_CHARACTERS;
  }

  override clearFocusState(): void {
    super.restrict = '';
    super.clearFocusState();
    this.invalidateValue();
  }

  override eventListenerInput(): void {
    this._value = (this.formatFunctionInputToValue ?? Number)(this._editor?.value ?? '');
    super.eventListenerInput();
  }

  invalidateValue(): void {
    if (Number.isNaN(this._value)) return;
    const format = this.hasFocus ? this.formatFunctionValueToInput : this.formatFunctionValueToCurrency;
    this.text = (format ?? String)(this._value);
  }
}
