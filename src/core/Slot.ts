/**
 * A place that a lower folder leaves open for a service from a higher one. The application fills it once at
 * start-up; tests fill it with what they need.
 */
export class Slot<T> {
  private _value: T | undefined;

  constructor(readonly name: string) {}

  get filled(): boolean {
    return this._value !== undefined;
  }

  /** The service, or nothing while nobody has filled the slot. */
  get optional(): T | undefined {
    return this._value;
  }

  get value(): T {
    if (this._value === undefined) throw new Error(`Slot '${this.name}' is empty`);
    return this._value;
  }

  fill(value: T | undefined): void {
    this._value = value;
  }
}
