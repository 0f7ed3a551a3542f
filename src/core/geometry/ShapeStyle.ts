/*
 * Keeps a shape style in two forms, a record of parameters and one text, and rebuilds one when the
 * other is set. Setting a field goes through `write`, which composes the text anew. Setting
 * `config` stores the text and parses it into the record. Both paths stop early if the value is
 * the same as before.
 */
import { FigureType } from './FigureType';

export interface ShapeParams {
  figure?: string | undefined;
  region?: string | undefined;
  color?: number | undefined;
  alpha?: number | undefined;
}

/**
 * 0 counts as set, so a black colour or a fully transparent alpha still reaches the text.
 */
const isSet = (value: unknown) =>
  value !== undefined && value !== null && value !== '' && !Number.isNaN(value);

/**
 * Style of a drawn shape, as fields and as one configuration text:
 * `rect|8+region=center,center,100,40+alpha=0.5+color=16711680`.
 */
export class ShapeStyle {
  static readonly CONFIG_REGION = 'region';
  static readonly CONFIG_ALPHA = 'alpha';
  static readonly CONFIG_COLOR = 'color';

  private params: ShapeParams = {};
  private text = '';

  constructor(source?: string | ShapeParams | null) {
    if (typeof source === 'string') {
      this.text = source || FigureType.RECTANGLE;
      this.parseToParams();
    } else {
      // Copies the four values, so later writes here do not change the caller's record.
      const { figure, region, color, alpha } = source ?? {};
      this.params = { figure, region, color, alpha };
      this.parseToConfig();
    }
  }

  get config(): string {
    return this.text;
  }

  /** Parameters that the new text does not name keep their values. */
  set config(value: string) {
    const text = value || FigureType.RECTANGLE;
    if (text === this.text) return;
    this.text = text;
    this.parseToParams();
  }

  /** "rect" or "ellipse", with optional parameters after "|". */
  get figure(): string | undefined {
    return this.params.figure;
  }

  set figure(value: string | undefined) {
    this.write('figure', value);
  }

  /** Position and size inside the owner. See `ShapeUtils.extractRegion`. */
  get region(): string | undefined {
    return this.params.region;
  }

  set region(value: string | undefined) {
    this.write('region', value);
  }

  get color(): number | undefined {
    return this.params.color;
  }

  set color(value: number | undefined) {
    this.write('color', value);
  }

  get alpha(): number | undefined {
    return this.params.alpha;
  }

  set alpha(value: number | undefined) {
    this.write('alpha', value);
  }

  parseToConfig(): void {
    const { figure, region, alpha, color } = this.params;
    const fields = Object.entries({
      [ShapeStyle.CONFIG_REGION]: region,
      [ShapeStyle.CONFIG_ALPHA]: alpha,
      [ShapeStyle.CONFIG_COLOR]: color,
    });
    // The order is fixed: the figure "rect|8" with alpha 0 and color 0 gives
    // "rect|8+alpha=0+color=0".
    this.text =
      (figure || FigureType.RECTANGLE) +
      fields.map(([key, value]) => (isSet(value) ? `+${key}=${value}` : '')).join('');
  }

  parseToParams(): void {
    const [figure, ...pieces] = this.text.split('+');
    this.params.figure = figure;
    // Unknown keys are skipped here but stay in the text until a field changes and the text is
    // composed again.
    for (const piece of pieces) {
      const [key, value = ''] = piece.split('=');
      // `Number` also reads hexadecimal: "0xff0000" becomes 16711680, and the next composed text
      // has the decimal form.
      if (key === ShapeStyle.CONFIG_REGION) this.params.region = value;
      else if (key === ShapeStyle.CONFIG_COLOR) this.params.color = Number(value);
      else if (key === ShapeStyle.CONFIG_ALPHA) this.params.alpha = Number(value);
    }
  }

  private write<K extends keyof ShapeParams>(key: K, value: ShapeParams[K]): void {
    if (this.params[key] === value) return;
    this.params[key] = value;
    this.parseToConfig();
  }
}
