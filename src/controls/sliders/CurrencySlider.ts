import { Interfaces } from '../../core/events/Interfaces';
import { RoundType } from '../../core/math/RoundType';
import { CoreFormatIds } from '../../format/CoreFormatIds';
import { FormatService } from '../../format/FormatService';
import { FormatModifierCurrency as Modifier } from '../../format/money/FormatModifierCurrency';
import { Slider } from './Slider';

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Shows amounts of a wallet. `display` is empty, or "blinds:" followed by the big blind. */
    ICurrencyComponent: { setMode(mode: string, display: string): void };
  }
}

/** Slider for amounts of money. The player sees and enters them in their display wallet or in big blinds. */
export class CurrencySlider extends Slider {
  private _mode = '';
  private _display = '';

  setMode(mode: string, display = ''): void {
    if (mode === this._mode && display === this._display) return;
    this._mode = mode;
    this._display = display;
    this.drawModes();
  }

  override invalidateComplexLabel(): void {
    if (!this._configured || this.destroyed) return;
    this.drawModes();
    super.invalidateComplexLabel();
  }

  override isTextValueCorrect(): boolean {
    return this.input ? super.isTextValueCorrect() : this.checkCorrectValue(this.rail.value);
  }

  override checkCorrectValue(value: number): boolean {
    return value > 0 && super.checkCorrectValue(value);
  }

  /** If a value looks the same as the minimum or maximum, returns that limit. */
  override getCorrectValue(value: number, fallback: number): number {
    const correct = super.getCorrectValue(value, fallback);
    const label = this.convertToIndicator(correct);
    return [this.minimum, this.maximum].find(bound => this.convertToIndicator(bound) === label) ?? correct;
  }

  override formatFunctionValueToCurrency(value: number): string {
    return FormatService.format(CoreFormatIds.CURRENCY, value, this._mode, ...this.getModifiers(value));
  }

  override formatFunctionValueToInput(value: number): string {
    return FormatService.format(CoreFormatIds.DISPLAY_VALUE, value, this._mode, ...this.getModifiers(value));
  }

  override formatFunctionInputToValue(text: string): number {
    const read = (id: string, value: string, ...modifiers: string[]) =>
      Number(FormatService.format(id, value, this._mode, this.displayModifier, ...modifiers));
    return this.input?.hasFocus
      ? read(CoreFormatIds.DISPLAY_VALUE, text.replaceAll(',', '.'), Modifier.REVERSE_CONVERT)
      : read(CoreFormatIds.CURRENCY_LABEL_TO_NUMBER, text);
  }

  /** Rounds the limits inwards when they are converted into another wallet. */
  getModifiers(value: number): string[] {
    if (value !== this.minimum && value !== this.maximum) return [this.displayModifier];
    const rounding = value === this.minimum ? RoundType.CEIL : RoundType.FLOOR;
    return [`${Modifier.ROUND_TYPE}=${rounding}`, this.displayModifier];
  }

  private get displayModifier(): string {
    return `${Modifier.DISPLAY}=${this._display}`;
  }

  private drawModes(): void {
    this.invalidateProperties();
    this.input?.invalidateComplexLabel();
  }
}

Interfaces.mark(CurrencySlider, 'ICurrencyComponent');
