/** One step of a table from number ranges to values: "2-5:value", or "5:value" from where the step before ended. */
export class LinearLink {
  readonly _min: number;
  readonly _max: number;
  readonly _value: string | undefined;

  constructor(text: string, min = -9999) {
    const [range = '', value] = text.split(':');
    const [first, second] = range.split('-');
    this._min = second === undefined ? min : Number(first);
    this._max = Number(second ?? first);
    this._value = value;
  }

  get min(): number {
    return this._min;
  }

  get max(): number {
    return this._max;
  }

  get value(): string | undefined {
    return this._value;
  }

  /** The lower bound is outside, the upper one inside. */
  inRange(value: number): boolean {
    return this._min < value && value <= this._max;
  }
}
