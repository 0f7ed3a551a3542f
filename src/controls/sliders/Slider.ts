/*
 * Keeps one number in step between a draggable rail, a text input and the slider's own value.
 * Values set by code are stored first and reach the rail and input when the properties are drawn.
 * Player changes go the other way: the rail takes the dragged or corrected typed value, and
 * `changed` copies it back and raises the event. An invalid entry may stay in the input, marked as
 * an error, while the rail already has an allowed value. Enter or the next press on the stage then
 * corrects it.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { MathQV } from '../../core/utils/MathQV';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { skinned } from '../../framework/components/skinned';
import { NumberInput } from '../inputs/NumberInput';
import { Label } from '../labels/Label';
import { SliderRail } from './SliderRail';
import { SliderUtils, type ForbiddenList } from './SliderUtils';

declare module '../../core/events/Interfaces' {
  interface Markers {
    ISlider: { value: number; minimum: number; maximum: number };
  }
}

const INDICATOR_MIN = 1;
const INDICATOR_MAX = 2;

/**
 * Slider with a rail, an input for the same value, and labels for the limits. The layout in its style places
 * them.
 * Raises "change" and "complete". If `action` is set, also raises them as "action", with the name
 * "<action>_<event>".
 */
export class Slider extends skinned(ComplexQVComponent) {
  action = '';
  /** The number of decimals of the value. */
  roundDigit = 4;
  /** Builds may set these properties, but they have no effect. */
  tickInterval = 0;
  restrict = '0-9.';

  /**
   * Exists from construction, because the forbidden values, snap interval and direction are stored
   * in it and can be set before `configurate` runs.
   */
  readonly rail = new SliderRail();
  input: NumberInput | undefined;
  background: Background | undefined;
  indicatorMin: Label | undefined;
  indicatorMax: Label | undefined;

  private _value = 0;
  private _minimum = 0;
  private _maximum = 0;
  private _enabled = true;
  private _inputs = true;
  private _indicators = 0;

  override destructor(): void {
    // The press listener sits on the stage, not on the slider, so it has to be removed here or it
    // would still call a destroyed slider.
    this.watchPresses(false);
    super.destructor();
  }

  override configurate(): void {
    const { rail, style } = this;
    if (this.hasSource(`${this._skin}Bg`)) this.background = Object.assign(new Background(), { style });
    rail.style = style;
    rail.addEvent(SimpleCall.CHANGE, this.eventListenerRailChange, this);
    if (this._inputs) this.input = this.createInput();
    if (this._indicators & INDICATOR_MIN) this.indicatorMin = this.createIndicator('minimum');
    if (this._indicators & INDICATOR_MAX) this.indicatorMax = this.createIndicator('maximum');
    super.configurate();
    this.drawStyles();
    // Children added later are drawn above earlier ones, so the background has to come first.
    for (const part of [this.background, this.input, rail, this.indicatorMin, this.indicatorMax]) {
      if (part) this.addChild(part);
    }
    this.drawProperties();
    this.drawLayout();
  }

  // Properties

  get value(): number {
    return this._value;
  }

  set value(value: number) {
    // The input can hold an invalid entry that differs from the slider's value. With 1200 typed
    // and 1000 held, setting 1000 again must still redraw to replace the entry, so both values are
    // compared.
    if (value === this._value && (!this.input || value === this.input.value)) return;
    this._value = MathQV.round(Number(value), this.roundDigit);
    this.invalidateProperties();
  }

  get minimum(): number {
    return this._minimum;
  }

  set minimum(value: number) {
    this._minimum = Number(value);
    this.invalidateProperties();
  }

  get maximum(): number {
    return this._maximum;
  }

  set maximum(value: number) {
    this._maximum = Number(value);
    this.invalidateProperties();
  }

  /** Single values, and pairs with the limits of a range. */
  get forbidden(): ForbiddenList {
    return this.rail.forbidden;
  }

  set forbidden(value: ForbiddenList) {
    this.rail.forbidden = value;
  }

  /** One step, or the allowed values separated by "|". */
  get snapInterval(): string {
    return this.rail.snapIntervals;
  }

  set snapInterval(value: string | number) {
    this.rail.snapIntervals = String(value);
  }

  get snapChangeOnClick(): boolean {
    return this.rail.snapChangeOnClick;
  }

  set snapChangeOnClick(value: boolean) {
    this.rail.snapChangeOnClick = value;
  }

  get direction(): string {
    return this.rail.direction;
  }

  set direction(value: string) {
    this.rail.direction = value;
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    this._enabled = this.clickable = value;
    this.invalidateStyles();
  }

  /** True if the slider has an input. */
  get inputs(): boolean {
    return this._inputs;
  }

  /**
   * `configurate` reads this once to decide whether to create the input, so a later change could
   * not add or remove it.
   */
  set inputs(value: boolean) {
    this._inputs = value;
    if (this._configured) throw new Error('The inputs of a slider must be set before it is configured');
  }

  /** 1 for a label of the minimum, 2 for a label of the maximum, 3 for both. */
  get indicators(): number {
    return this._indicators;
  }

  set indicators(value: number) {
    this._indicators = Number(value);
    if (this._configured) throw new Error('The indicators of a slider must be set before it is configured');
  }

  // Allowed values

  isTextValueCorrect(): boolean {
    // The empty text needs its own check: `Number('')` is 0, which would pass as a value if the
    // minimum is 0.
    return !this.input || (this.input.text !== '' && this.checkCorrectValue(this.input.value));
  }

  /**
   * Both limits count as allowed. NaN fails the comparisons and is therefore incorrect. The snap
   * interval is not checked, so a typed value may lie between two steps.
   */
  checkCorrectValue(value: number): boolean {
    const inRange = value >= this._minimum && value <= this._maximum;
    return inRange && !SliderUtils.getForbiddenInterval(this.forbidden, value);
  }

  getCorrectValue(value: number, fallback: number): number {
    // Catches NaN as well as negative numbers. The test `value < 0` would let NaN through, as
    // comparisons with it are false.
    if (!(value >= 0)) return fallback;
    // Round first. Rounding afterwards could exceed the range.
    const rounded = MathQV.round(value, this.roundDigit);
    return SliderUtils.correctValue(rounded, this._value, this._minimum, this._maximum, this.forbidden, true);
  }

  /** Replaces the typed value with the nearest allowed one. */
  dropToCorrect(): void {
    const { input, rail } = this;
    if (!input) return;
    // An empty input goes back to the rail's value. Otherwise 1200 with a maximum of 1000 becomes
    // 1000, and an unreadable entry such as "." falls back to what the rail has.
    if (input.text) rail.value = this.getCorrectValue(input.value, rail.value);
    input.value = rail.value;
  }

  // Input by the player

  eventListenerRailChange(): void {
    // The input is updated before `changed`, which judges the error mark by the input's text.
    if (this.input) this.input.value = this.rail.value;
    this.changed();
  }

  eventListenerInputChange(_type: string, input: NumberInput): void {
    // Only the rail gets the corrected value. The input is left alone, so that the player can go
    // on typing an entry that is not valid yet. An unreadable number puts the rail at the minimum.
    this.rail.value = this.getCorrectValue(input.value, this._minimum);
    if (!this.isTextValueCorrect()) this.watchPresses(true);
    this.changed();
  }

  eventListenerInputComplete(): void {
    // Completion is reported only for a valid entry. An invalid one is corrected and reported as a
    // change.
    if (this.isTextValueCorrect()) return this.report(SimpleCall.COMPLETE);
    this.dropToCorrect();
    this.changed();
  }

  /**
   * Called with the first press after an invalid entry, which it corrects. If the input still has the focus,
   * the next press is handled in the same way.
   */
  eventListenerInputUnFocus(): void {
    this.watchPresses(!!this.input?.hasFocus);
    this.dropToCorrect();
    this.changed();
  }

  changed(): void {
    // Copied before the report, so listeners that read `value` during "change" get the new number.
    this._value = this.rail.value;
    this.drawError();
    this.report(SimpleCall.CHANGE);
  }

  // Texts

  convertToIndicator(value: number): string {
    return this.formatFunctionValueToCurrency(value);
  }

  formatFunctionValueToCurrency(value: number): string {
    return String(value);
  }

  formatFunctionValueToInput(value: number): string {
    return String(value);
  }

  formatFunctionInputToValue(text: string): number {
    // A comma is a decimal separator here, never a thousands separator: "430,5" gives 430.5, and
    // "1,000" gives 1.
    return Number(text.replaceAll(',', '.'));
  }

  // Drawing

  override drawStyles(): void {
    const { _skin: skin, _enabled: enabled } = this;
    if (this.background) this.background.skin = `${skin}Bg`;
    Object.assign(this.rail, { skin: `${skin}Rail`, enabled });
    if (this.input) Object.assign(this.input, { skin: `${skin}Input`, enabled });
  }

  override drawProperties(): void {
    const { _minimum: minimum, _maximum: maximum, _value: value } = this;
    if (this.indicatorMin) this.indicatorMin.label = this.convertToIndicator(minimum);
    if (this.indicatorMax) this.indicatorMax.label = this.convertToIndicator(maximum);
    // Assigned in this order, so the rail has the new limits before it gets the value.
    Object.assign(this.rail, { minimum, maximum, value });
    if (this.input) this.input.value = value;
    this.drawError();
    this.input?.redraw();
  }

  private drawError(): void {
    if (this.input) this.input.error = !this.isTextValueCorrect();
  }

  private createInput(): NumberInput {
    const input = new NumberInput();
    input.style = this.style;
    input.inputMode = 'decimal';
    input.editable = !AppInfo.mobile;
    // The arrow functions call the slider's own methods, so overrides in a subclass, such as those
    // for money, also decide how the input shows and reads its text.
    input.formatFunctionValueToCurrency = value => this.formatFunctionValueToCurrency(value);
    input.formatFunctionValueToInput = value => this.formatFunctionValueToInput(value);
    input.formatFunctionInputToValue = text => this.formatFunctionInputToValue(text);
    input.addEvent(SimpleCall.CHANGE, this.eventListenerInputChange, this);
    input.addEvent(SimpleCall.COMPLETE, this.eventListenerInputComplete, this);
    return input;
  }

  private createIndicator(bound: 'minimum' | 'maximum'): Label {
    return Object.assign(new Label(), { clickable: false, format: `${this._skin}Indicators.${bound}` });
  }

  private watchPresses(watches: boolean): void {
    // Adding and removing use the same method and the same context, so that the removal finds the
    // listener. Without a stage, nothing happens.
    Resolution.stage?.[watches ? 'addEvent' : 'removeEvent'](
      MouseCall.DOWN,
      this.eventListenerInputUnFocus,
      this,
    );
  }

  private report(type: string): void {
    this.callEvent(type);
    // With the action "bet", a change also raises the action "bet_change", after the plain event.
    if (this.action) this.callEvent(SimpleCall.ACTION, ActionSupport.createAction(`${this.action}_${type}`));
  }
}

Interfaces.mark(Slider, 'ISlider', 'IActionElement', 'IEnableElement');
