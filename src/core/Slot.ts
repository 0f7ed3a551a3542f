/**
 * Holder for a service that a lower folder uses and a higher folder provides. The application fills it once
 * at start-up. Tests fill it themselves.
 */
export class Slot<T> {
  private _value: T | undefined;

  constructor(readonly name: string) {}

  get filled(): boolean {
    return this._value !== undefined;
  }

  /** The service, or undefined while the slot is empty. */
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
