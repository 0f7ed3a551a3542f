/**
 * Range of numbers with a value: "2-5:value". In "5:value", the range starts at the end of the previous one.
 */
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

  /** The lower limit is excluded, the upper one is included. */
  inRange(value: number): boolean {
    return this.min < value && value <= this.max;
  }
}
