/** Rounding to decimals, angles, random numbers and ranges. */
export class MathQV {
  static round(value: number, decimals = 0): number {
    if (decimals <= 0) return Math.round(value);
    const power = 10 ** decimals;
    return Math.round(value * power) / power;
  }

  /**
   * Rounds down. Floating point puts values such as 0.29 * 100 just below the whole number, so a tiny amount
   * is added first.
   */
  static floor(value: number, decimals = 0): number {
    if (decimals <= 0) return Math.floor(value);
    const power = 10 ** decimals;
    return Math.floor(value * power + 0.0000001) / power;
  }

  static ceil(value: number, decimals = 0): number {
    if (decimals <= 0) return Math.ceil(value);
    const power = 10 ** decimals;
    return Math.ceil(value * power) / power;
  }

  static truncate(value: number, decimals = 0): number {
    const power = 10 ** decimals;
    return Math.trunc(value * power) / power;
  }

  static abs(value: number): number {
    return value > 0 ? value : -value;
  }

  static sign(value: number): -1 | 1 {
    return value < 0 ? -1 : 1;
  }

  static positiveMod(a: number, m: number): number {
    return ((a % m) + m) % m;
  }

  static rad(degrees: number): number {
    return (Math.PI * degrees) / 180;
  }

  static degrees(radians: number): number {
    return (radians * 180) / Math.PI;
  }

  static rndBetween(min: number, max: number): number {
    return min + Math.random() * (max - min);
  }

  /** Returns a random value in whole steps from `min`, and never `max` itself. */
  static rndIntBetween(min: number, max: number): number {
    return min + Math.floor(Math.random() * (max - min));
  }

  static arrayFromTo(start: number, end: number, step = 1, fromRight = false): number[] {
    const length = Math.max(Math.ceil((end - start) / (step || 1)), 0);
    return Array.from({ length }, (_, index) => start + (fromRight ? length - 1 - index : index) * step);
  }

  static minPropertyValueInArray<K extends PropertyKey>(list: readonly Record<K, number>[], name: K): number {
    return list.reduce((min, item) => Math.min(min, item[name]), Infinity);
  }
}
