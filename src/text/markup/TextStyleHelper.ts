/*
 * Merges the style of a field with the formatting of one symbol and works out the results of the
 * resize rules. On a desktop, configure calculates these results at once. The getters of resizable
 * properties prefer them to the symbol's own value, and that to the field's. They first compare
 * the stored scale with the current one, so a configured helper follows a changed scale. Phones
 * skip the rules and have a larger minimum size.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import type { TextResizeRule, TextStyle } from './TextStyle';
import type { TextSymbol } from './TextSymbol';

const NO_STYLE: TextStyle = Object.freeze({});
/**
 * Rules give these values as text. The text 'false' would count as true, so it must be compared
 * with 'true'.
 */
const FLAGS = new Set(['bold', 'italic', 'underline']);

type Resized = { size?: number; fontName?: string; color?: number } & Record<string, unknown>;

/**
 * Returns the final style of a symbol: the style of the field, overridden by the symbol's own formatting and
 * changed by resize rules. Take it from the pool and return it after use.
 */
export class TextStyleHelper {
  static readonly DESKTOP_READABLE_FONT_SIZE = 9;
  static readonly MOBILE_READABLE_FONT_SIZE = 15;
  private static readonly _pool: TextStyleHelper[] = [];

  private _defaultStyle: TextStyle = NO_STYLE;
  private _customStyle: TextStyle = NO_STYLE;
  /** Results of the resize rules for one scale. */
  private _resizedStyle: Resized | undefined = undefined;
  private _resizedStyleScale = 0;

  /**
   * A reused helper still has the styles of its last symbol. Call configure before reading from
   * it.
   */
  static getFromPool(): TextStyleHelper {
    return this._pool.pop() ?? new TextStyleHelper();
  }

  static returnToPool(helper: TextStyleHelper): void {
    this._pool.push(helper);
  }

  constructor(symbol?: TextSymbol) {
    if (symbol) this.configure(symbol);
  }

  configure(symbol: TextSymbol): void {
    this._defaultStyle = symbol.defaultStyle;
    this._customStyle = symbol.customStyle ?? NO_STYLE;
    // Calculate again each time: the results depend on the symbol, and style objects may change.
    if (!AppInfo.mobile) this.refreshResizedStyle();
  }

  refreshResizedStyle(): void {
    // Without the old results the getters return unresized values, so no rule builds on an earlier
    // result. The new ones are stored only after the loop, so no rule sees another's result
    // either. If two rules change the same property, the last one wins.
    this._resizedStyle = undefined;
    const rules = this.resizeConfig;
    if (!rules?.length) return;
    this._resizedStyleScale = Resolution.constrainScale;
    const resized: Resized = {};
    for (const rule of rules) resized[rule.propertyToChange] = this.changPropertyByResizeConfig(rule);
    this._resizedStyle = resized;
  }

  checkScale(): void {
    if (this._resizedStyle && this._resizedStyleScale !== Resolution.constrainScale) {
      this.refreshResizedStyle();
    }
  }

  /** Returns the value that a rule gives to its property. */
  changPropertyByResizeConfig(rule: TextResizeRule): unknown {
    const name = rule.propertyToChange;
    const value = name === 'size' ? this.realSize : (this as Record<string, unknown>)[name];

    if (rule.type === 'byCoef') {
      const number = typeof value === 'string' ? NaN : Number(value);
      if (Number.isNaN(number)) {
        QVLog.error(`Something wrong with text resize ${name}`, this);
        return value;
      }
      const { min = Number.MIN_VALUE, max = Number.MAX_VALUE, coef = 1 } = rule;
      // The coef is the share of the scale change that counts: 20 at scale 1.25 with coef 0.5
      // gives 20 + 5 * 0.5 = 22.5, and a size is then rounded down to 22.
      const scaled = number + (number * Resolution.constrainScale - number) * coef;
      const bounded = Math.min(Math.max(scaled, min), max);
      return name === 'size' ? Math.floor(bounded) : bounded;
    }

    if (rule.type === 'linearScale' || rule.type === 'linearSize') {
      const measure = rule.type === 'linearScale' ? Resolution.constrainScale : this.realSize;
      // If ranges overlap, the last matching link wins. If none matches, the property keeps its
      // unresized value.
      const link = rule.links?.findLast(item => item.inRange(measure));
      if (!link) return value;
      if (FLAGS.has(name)) return link.value === 'true';
      return name === 'size' || name === 'color' ? Number(link.value) : link.value;
    }
    return value;
  }

  /** Final size, with all modifiers. Never too small to read. */
  get realSize(): number {
    const size =
      (this.resized<number>('size') ?? this.size) +
      (this._customStyle.sizeModifier || 0) +
      (this._defaultStyle.sizeModifierAutoScale || 0);
    // The minimum comes after all modifiers, so a field that shrinks its text can't go below it.
    return Math.max(
      size,
      AppInfo.mobile ? TextStyleHelper.MOBILE_READABLE_FONT_SIZE : TextStyleHelper.DESKTOP_READABLE_FONT_SIZE,
    );
  }

  get size(): number {
    return this._customStyle.size || this._defaultStyle.size || 0;
  }

  get fontName(): string {
    return (
      this.resized<string>('fontName') ?? (this._customStyle.fontName || this._defaultStyle.fontName || '')
    );
  }

  get color(): number {
    // 0 is black, a valid colour, so only missing values are passed over here.
    return this.resized<number>('color') ?? this._customStyle.color ?? this._defaultStyle.color ?? 0;
  }

  /** Never 0, because an alpha of 0 counts as not set. */
  get alpha(): number {
    return this._customStyle.alpha || this._defaultStyle.alpha || 1;
  }

  get bold(): boolean {
    return this.flag('bold');
  }

  get italic(): boolean {
    return this.flag('italic');
  }

  get underline(): boolean {
    return this.flag('underline');
  }

  get strike(): boolean {
    return this._customStyle.strike ?? false;
  }

  get subscript(): boolean {
    return this._customStyle.subscript ?? false;
  }

  get superscript(): boolean {
    return this._customStyle.superscript ?? false;
  }

  get sizeModifier(): number {
    return this._customStyle.sizeModifier ?? 0;
  }

  get resizeConfig(): readonly TextResizeRule[] | undefined {
    // The symbol's rules replace those of the field and are not merged with them. An empty list
    // therefore turns the field's rules off.
    return this._customStyle.resizeConfig ?? this._defaultStyle.resizeConfig;
  }

  toString(): string {
    return '[- TextStyleHelper -]';
  }

  private flag(name: 'bold' | 'italic' | 'underline'): boolean {
    return this.resized<boolean>(name) ?? this._customStyle[name] ?? this._defaultStyle[name] ?? false;
  }

  private resized<T>(name: string): T | undefined {
    if (!this._resizedStyle) return undefined;
    // This may replace or remove the results, so read them only afterwards. While rules are
    // calculated there are no results, and the early return above keeps this from calling itself
    // endlessly.
    this.checkScale();
    return this._resizedStyle?.[name] as T | undefined;
  }
}
