import type { EventCallback, IEventCaller } from './Interfaces';

type Source = Pick<IEventCaller, 'addEvent' | 'removeEvent'>;

/** Listeners of one owner that end together, with one call of `clear`. */
export class Subscriptions {
  private _ends: (() => void)[] = [];

  /** The listeners are called with `owner` as "this". */
  constructor(private readonly owner?: unknown) {}

  /** Adds listeners to a source. Does nothing if the source is missing. */
  on(source: Source | null | undefined, listeners: Readonly<Record<string, EventCallback>>): void {
    if (!source) return;
    for (const [type, listener] of Object.entries(listeners)) {
      source.addEvent(type, listener, this.owner);
      this._ends.push(() => source.removeEvent(type, listener, this.owner));
    }
  }

  /** Adds a function that `clear` calls, too. */
  add(end: () => void): void {
    this._ends.push(end);
  }

  clear(): void {
    const ends = this._ends;
    this._ends = [];
    for (const end of ends) end();
  }
}
