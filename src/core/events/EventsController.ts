import { StringUtils } from '../utils/StringUtils';
import { EventCallModifier } from './EventCallModifier';
import { EventCallPriority } from './EventCallPriority';
import { Interfaces, type EventCallback } from './Interfaces';

export interface ListenerRecord {
  readonly callback: EventCallback;
  readonly context: unknown;
}

interface TypeListeners {
  list: ListenerRecord[];
  /** True while a call iterates over `list`. The next change then works on a copy. */
  shared: boolean;
  first: ListenerRecord | undefined;
  last: ListenerRecord | undefined;
}

let counter = 0;

/** Keeps the listeners of an object by event type. Calls them synchronously and in a fixed order. */
export class EventsController {
  // Private with "#", so that derived classes can use any field names.
  #listeners: Map<string, TypeListeners> | undefined;
  #destroyed = false;
  #name: string | undefined;
  readonly #number = counter++;

  /** Returns the index of the first matching record, or -1. */
  static indexOfCallback(
    list: readonly ListenerRecord[],
    callback: EventCallback,
    context?: unknown,
  ): number {
    for (let i = 0; i < list.length; i++) {
      if (EventsController.checkCallBack(list[i], callback, context)) return i;
    }
    return -1;
  }

  /**
   * True if the record matches. A text as context is a tag: it matches any callback that was added with it.
   */
  static checkCallBack(
    record: ListenerRecord | undefined,
    callback: EventCallback,
    context?: unknown,
  ): boolean {
    if (!record) return false;
    if (!context) return record.callback === callback;
    if (record.context !== context) return false;
    return typeof context === 'string' || record.callback === callback;
  }

  get destroyed(): boolean {
    return this.#destroyed;
  }

  get name(): string {
    return this.#name ?? `${this.toClassName()}#E${this.#number}`;
  }

  set name(value: string) {
    this.#name = value;
  }

  toString(): string {
    return `[- ${this.toClassName()} -]`;
  }

  toClassName(): string {
    return StringUtils.extractClassName(this);
  }

  destructor(): void {
    if (this.#destroyed) return;
    this.removeEvents();
    this.#listeners = undefined;
    this.#destroyed = true;
  }

  addEvent(
    type: string,
    callback: EventCallback,
    context?: unknown,
    priority: string = EventCallPriority.NONE,
  ): void {
    if (this.#destroyed) return;
    if (!type) throw new Error('An event needs a type!');
    this.#listeners ??= new Map();
    let listeners = this.#listeners.get(type);
    if (!listeners) {
      listeners = { list: [], shared: false, first: undefined, last: undefined };
      this.#listeners.set(type, listeners);
    }
    const record = { callback, context };
    if (priority === EventCallPriority.FIRST_CALL) listeners.first = record;
    else if (priority === EventCallPriority.LAST_CALL) listeners.last = record;
    else if (priority === EventCallPriority.NONE) {
      if (EventsController.indexOfCallback(listeners.list, callback, context) < 0)
        own(listeners).push(record);
    }
  }

  callEvent(type: string, target?: unknown, data: unknown = null): void {
    // Most display objects have no listeners but raise an event for every move, so return early.
    if (!this.#listeners) return;
    const once = type.indexOf(EventCallModifier.ONCE);
    if (once >= 0) type = type.slice(0, once);
    const listeners = this.#listeners.get(type);
    if (!listeners) return;
    const { first, list, last } = listeners;
    listeners.shared = true;
    if (once >= 0) for (const record of list) this.#dropRecord(type, record);
    if (first) {
      if (once >= 0) this.#emptySlot(type, 'first');
      first.callback.call(first.context, type, target, data);
    }
    for (let i = 0; i < list.length; i++) {
      const record = list[i]!;
      record.callback.call(record.context, type, target, data);
    }
    if (last) {
      if (once >= 0) this.#emptySlot(type, 'last');
      last.callback.call(last.context, type, target, data);
    }
  }

  removeEvent(type: string, callback: EventCallback, context?: unknown): void {
    const listeners = this.#listeners?.get(type);
    if (!listeners) return;
    if (EventsController.checkCallBack(listeners.first, callback, context)) {
      this.#emptySlot(type, 'first');
    } else if (EventsController.checkCallBack(listeners.last, callback, context)) {
      this.#emptySlot(type, 'last');
    } else {
      const index = EventsController.indexOfCallback(listeners.list, callback, context);
      if (index < 0) return;
      own(listeners).splice(index, 1);
      this.#forgetEmpty(type, listeners);
    }
  }

  /** Removes all listeners of a type, or of all types. */
  removeEvents(type?: string): void {
    if (type) this.#listeners?.delete(type);
    else this.#listeners?.clear();
  }

  hasEvents(type: string): boolean {
    const listeners = this.#listeners?.get(type);
    return !!listeners && !!(listeners.list.length || listeners.first || listeners.last);
  }

  #emptySlot(type: string, slot: 'first' | 'last'): void {
    const listeners = this.#listeners?.get(type);
    if (!listeners) return;
    listeners[slot] = undefined;
    this.#forgetEmpty(type, listeners);
  }

  /** Removes a type without listeners. Some types contain ids, so empty ones would add up. */
  #forgetEmpty(type: string, { list, first, last }: TypeListeners): void {
    if (!list.length && !first && !last) this.#listeners!.delete(type);
  }

  /**
   * Removes a record with `removeEvent`. That empties the first and last slots first if they hold the same
   * callback, so it may take three calls.
   */
  #dropRecord(type: string, record: ListenerRecord): void {
    for (let i = 0; i < 3; i++) {
      if (!this.#listeners?.get(type)?.list.includes(record)) return;
      this.removeEvent(type, record.callback, record.context);
    }
  }
}

Interfaces.mark(EventsController, 'INamed', 'IDestructor', 'IEventCaller');

function own(listeners: TypeListeners): ListenerRecord[] {
  if (listeners.shared) {
    listeners.list = listeners.list.slice();
    listeners.shared = false;
  }
  return listeners.list;
}
