/** One step of a table from number ranges to values: "2-5:value", or "5:value" from where the step before ended. */
export class LinearLink {
  readonly min: number;
  readonly max: number;
  readonly value: string | undefined;

  constructor(text: string, min = -9999) {
    const [range = '', value] = text.split(':');
    const [first, second] = range.split('-');
    this.min = second === undefined ? min : Number(first);
    this.max = Number(second ?? first);
    this.value = value;
  }

  /** The lower bound is outside, the upper one inside. */
  inRange(value: number): boolean {
    return this.min < value && value <= this.max;
  }
}
