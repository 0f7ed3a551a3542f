import type { EventCallback, IEventCaller } from './Interfaces';

type Source = Pick<IEventCaller, 'addEvent' | 'removeEvent'>;

/** The listeners that an owner adds for a while, so that one call ends them all. */
export class Subscriptions {
  private _ends: (() => void)[] = [];

  /** The listeners run as methods of `owner`. */
  constructor(private readonly owner?: unknown) {}

  /** Listens to some events of a source; a missing source is passed over. */
  on(source: Source | null | undefined, listeners: Readonly<Record<string, EventCallback>>): void {
    if (!source) return;
    for (const [type, listener] of Object.entries(listeners)) {
      source.addEvent(type, listener, this.owner);
      this._ends.push(() => source.removeEvent(type, listener, this.owner));
    }
  }

  /** Anything else that is to end with the listeners. */
  add(end: () => void): void {
    this._ends.push(end);
  }

  clear(): void {
    const ends = this._ends;
    this._ends = [];
    for (const end of ends) end();
  }
}
