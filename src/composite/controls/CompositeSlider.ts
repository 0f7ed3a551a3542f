/*
 * Keeps one value in step between a rail and a text input, and announces its changes. Movement of
 * the rail is written to the input and then announced. Typed text goes the other way: it is
 * converted, corrected to the range, given to the rail and read back from there. Text written by
 * the slider itself is remembered in _written, so that its echo doesn't count as typing and start
 * the cycle again.
 */
import { SliderUtils, type ForbiddenList } from '../../controls/sliders/SliderUtils';
import { Interfaces, type IEventCaller } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { BigMath } from '../../core/math/BigMath';
import type { ActionData } from '../../display/objects/ActionSupport';
import { CompositeComponent } from '../component/CompositeComponent';
import { ActionMixin } from '../mixins/ActionMixin';
import { CompositeSliderRail } from './CompositeSliderRail';

interface SliderInput extends IEventCaller {
  text: string;
  restrict: string;
  error: boolean;
  readonly focused: boolean;
}

/**
 * Composite slider with an element "rail" and an optional element "input", which show the same value. Raises
 * "change" and "complete". If it has an action, also raises "<action>_change" and "<action>_complete".
 */
export class CompositeSlider extends ActionMixin(CompositeComponent) {
  static readonly ACTION_MAX = 'max';
  static readonly ACTION_MIN = 'min';

  /** The description defines these as properties. */
  value = 0;
  minimum = 0;
  maximum = 0;
  forbidden: ForbiddenList;
  /** The number of decimals of a typed value. */
  roundDigit = 0;
  enabled = true;

  /** The text that the slider has written itself, until the input reports it. It doesn't count as typed. */
  private _written: string | undefined;

  override configurate(): void {
    super.configurate();
    const { rail, input } = this;
    rail?.addEvent(SimpleCall.CHANGE, this.eventListenerRailChange, this);
    input?.addEvent(SimpleCall.FOCUS, this.eventListenerInputFocus, this);
    input?.addEvent(SimpleCall.CHANGE, this.eventListenerInputChange, this);
    input?.addEvent(SimpleCall.CANCEL, this.eventListenerInputUnFocus, this);
    input?.addEvent(SimpleCall.COMPLETE, this.eventListenerInputComplete, this);
    this.showValue(this.value);
  }

  get rail(): CompositeSliderRail | undefined {
    return this.element('rail', CompositeSliderRail);
  }

  get input(): SliderInput | undefined {
    return this.elements.get('input') as SliderInput | undefined;
  }

  /**
   * Empty text needs its own check, because Number turns it into 0, which may lie within the
   * range. Without an input there is nothing to reject.
   */
  isTextValueCorrect(): boolean {
    const { input } = this;
    return !input || (input.text !== '' && this.checkCorrectValue(this.inputToValue(input.text)));
  }

  override eventListenerParamsChange(type: string, target: unknown, keys: ReadonlySet<string>): void {
    super.eventListenerParamsChange(type, target, keys);
    // While the player is typing, a new value must not replace the unfinished text.
    if (keys.has('value') && !this.input?.focused) this.showValue(this.value);
  }

  /** Actions of elements aren't passed on. */
  override async eventListenerAction(_type: string, _source: object, { action }: ActionData): Promise<void> {
    if (action === CompositeSlider.ACTION_MAX) this.moveRail(this.maximum);
    else if (action === CompositeSlider.ACTION_MIN) this.moveRail(this.minimum);
  }

  updateValue(): void {
    // The rail has the last word on the value. Without a rail, the slider keeps its own.
    this.value = this.rail?.value ?? this.value;
    this.announce(SimpleCall.CHANGE);
  }

  /** Rounds first, because rounding afterwards could exceed the range. */
  getCorrectValue(value: number, byDefault: number): number {
    // The negated comparison also catches NaN, so unreadable text gives the default just as a
    // negative number does.
    if (!(value >= 0)) return byDefault;
    // Infinity skips the rounding and is left to the range correction. With one decimal and a
    // maximum of 17.77, a typed 17.76 rounds to 17.8 and is then lowered to 17.77.
    const rounded = Number.isFinite(value) ? BigMath.round(value, this.roundDigit || 0) : value;
    return SliderUtils.correctValue(rounded, this.value, this.minimum, this.maximum, this.forbidden, true);
  }

  checkCorrectValue(value: number): boolean {
    return (
      value >= this.minimum &&
      value <= this.maximum &&
      !SliderUtils.getForbiddenInterval(this.forbidden, value)
    );
  }

  valueToInput(value: number): string {
    return String(value);
  }

  inputToValue(text: string): number {
    // Accepts a comma as the decimal separator, so "12,5" becomes 12.5. Text with two separators
    // becomes NaN, which checkCorrectValue rejects.
    return Number(text.replaceAll(',', '.'));
  }

  protected eventListenerRailChange(_type: string, rail: CompositeSliderRail): void {
    // The text is written first, so that listeners of "change" find the input up to date.
    this.showValue(rail.value);
    this.updateValue();
  }

  private eventListenerInputComplete(): void {
    if (this.isTextValueCorrect()) this.announce(SimpleCall.COMPLETE);
  }

  private eventListenerInputChange(_type: string, input: SliderInput): void {
    const typed = input.text !== this._written;
    // The mark is good for one report only. If the player later types the same text, it counts as
    // typed.
    this._written = undefined;
    if (!typed) return;
    // The error is judged by the raw text, while the rail gets the corrected value. With a maximum
    // of 17.77, a typed 99 marks an error and still moves the rail to 17.77.
    input.error = !this.isTextValueCorrect();
    this.moveRail(this.getCorrectValue(this.inputToValue(input.text), this.minimum));
  }

  private eventListenerInputFocus(_type: string, input: SliderInput): void {
    this.showValue(this.value);
    input.restrict = this.params.restrict ?? '';
  }

  private eventListenerInputUnFocus(_type: string, input: SliderInput): void {
    input.restrict = '';
    // Replaces text that was rejected or left unfinished with the current value, and clears the
    // error.
    this.showValue(this.value);
  }

  private moveRail(value: number): void {
    if (this.rail) this.rail.value = value;
    this.updateValue();
  }

  private showValue(value: number): void {
    const { input } = this;
    if (!input) return;
    const text = this.valueToInput(value);
    input.error = false;
    // The assignment runs from right to left, so _written is set before the input gets the text.
    // Even a change reported during the assignment is recognised as the slider's own.
    if (text !== input.text) input.text = this._written = text;
  }
}

Interfaces.mark(CompositeSlider, 'ISlider', 'IEnableElement');
