import { typedAmount } from '../../core/math/typedAmount';
import { FormatService } from '../../format/FormatService';
import { CompositeSlider } from './CompositeSlider';
import type { CompositeSliderRail } from './CompositeSliderRail';

/**
 * Composite slider for money. Its input shows a formatted amount, but a plain number while the player types.
 */
export class CompositeCurrencySlider extends CompositeSlider {
  override configurate(): void {
    if (this.input) this.input.restrict = '';
    super.configurate();
  }

  /** Rounds the limits inwards, so that the player can select the displayed value. */
  getModifiers(value: number): string[] {
    if (value === this.minimum) return ['roundType=ceil', this.displayModifier];
    return value === this.maximum ? ['roundType=floor', this.displayModifier] : [this.displayModifier];
  }

  override valueToInput(value: number): string {
    const format = this.input?.focused ? 'displayValue' : 'currency';
    return FormatService.format(format, value, this.params.mode, ...this.getModifiers(value));
  }

  override inputToValue(text: string): number {
    const { mode } = this.params;
    if (!this.input?.focused)
      return Number(FormatService.format('currencyLabelToNumber', text, mode, this.displayModifier));
    const amount = typedAmount(text);
    if (Number.isNaN(amount)) return NaN;
    return Number(FormatService.format('displayValue', amount, mode, this.displayModifier, 'reverseConvert'));
  }

  /** Without steps, the rail can stop at any value, even between two cents. */
  protected override eventListenerRailChange(type: string, rail: CompositeSliderRail): void {
    rail.value = this.getCorrectValue(rail.value, this.minimum);
    super.eventListenerRailChange(type, rail);
  }

  private get displayModifier(): string {
    return `display=${this.params.display}`;
  }
}
