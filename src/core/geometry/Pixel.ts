import { Measure } from './Measure';

export type PixelPart = 'value' | 'min' | 'max';

/** Converts a pixel value to a length on the screen. It knows the size of each unit. */
export type PixelConverter = (pixel: Pixel) => number;

const ROUNDINGS = [
  ['+r', 'r'],
  ['+c', 'c'],
  ['-r', 'f'],
] as const;

/** "space" is before "sp", because it contains "sp". */
const UNITS = [Measure.PERCENT, Measure.HAIR_LINE, Measure.SPACE, Measure.SCALABLE_PIXEL] as const;

/**
 * Length in a style: a number with a unit, and optional limits with their own units. A limit of 0 means no
 * limit.
 * Examples: "12", "10sp", "50%w", "30space+c" or "#name", which is a named value of the layout.
 */
export class Pixel {
  value = 0;
  valueMeasure = '';
  valueRounding = '';
  min = 0;
  minMeasure = '';
  minRounding = '';
  max = 0;
  maxMeasure = '';
  maxRounding = '';
  /** Result of the last conversion. */
  _converted = 0;

  constructor(value?: string, min?: string, max?: string) {
    this.setValue(value);
    this.setMin(min);
    this.setMax(max);
  }

  /** Parses a length text into one part of the target. */
  static parse(target: Pixel, part: PixelPart, text: string): void {
    if (text.startsWith('#')) {
      target[part] = 1;
      target[`${part}Measure`] = text;
      return;
    }
    const [mark, rounding] = ROUNDINGS.find(([mark]) => text.includes(mark)) ?? ['', ''];
    const length = text.replace(mark, '');
    const unit = UNITS.find(unit => length.indexOf(unit) > 0) ?? '';
    const end = unit ? length.indexOf(unit) : length.length;
    const axis = unit === Measure.PERCENT ? (['w', 'h'].find(axis => length.includes(axis, end)) ?? '') : '';
    target[part] = Number(length.slice(0, end));
    target[`${part}Measure`] = unit + axis;
    target[`${part}Rounding`] = rounding;
  }

  /** Ignores an empty text. */
  setValue(text?: string): void {
    if (text) Pixel.parse(this, 'value', text);
  }

  setMin(text?: string): void {
    if (text) Pixel.parse(this, 'min', text);
  }

  setMax(text?: string): void {
    if (text) Pixel.parse(this, 'max', text);
  }

  clear(): void {
    this.value = this.min = this.max = 0;
    this.valueMeasure = this.minMeasure = this.maxMeasure = '';
    this.valueRounding = this.minRounding = this.maxRounding = '';
  }

  convert(converter: PixelConverter, owner?: unknown): number {
    return (this._converted = converter.call(owner, this));
  }

  get scaleDependent(): boolean {
    return this.measuredIn(Measure.SCALABLE_PIXEL);
  }

  get spaceDependent(): boolean {
    return this.measuredIn(Measure.SPACE);
  }

  /** True if the length is a percentage of the containing box. "%w" and "%h" do not count. */
  get percentDependent(): boolean {
    return this.measuredIn(Measure.PERCENT);
  }

  valueOf(): number {
    return this._converted;
  }

  toString(): string {
    const bound = (part: 'min' | 'max') =>
      this[part] && this[part] !== Number.MAX_VALUE ? ` (${part}: ${this.partText(part)})` : '';
    return this.partText('value') + bound('min') + bound('max');
  }

  private measuredIn(unit: string): boolean {
    return this.valueMeasure === unit || this.minMeasure === unit || this.maxMeasure === unit;
  }

  private partText(part: PixelPart): string {
    if (!this[part]) return String(this[part]);
    return [this[part], this[`${part}Measure`], this[`${part}Rounding`]]
      .filter(text => text !== '')
      .join(' ');
  }
}
