export interface INamed {
  name: string;
}

export interface IDestructor {
  destructor(): void;
}

export type EventCallback = (this: any, type: string, target: any, data: any) => unknown;

/** The methods of the event model. */
export interface IEventCaller {
  addEvent(type: string, callback: EventCallback, context?: unknown, priority?: string): void;
  callEvent(type: string, data?: unknown): void;
  removeEvent(type: string, callback: EventCallback, context?: unknown): void;
  removeEvents(type?: string): void;
  hasEvents(type: string): boolean;
}

/**
 * Types that the capability markers stand for. A file that introduces a marker adds it here: `declare module
 * '../events/Interfaces' { interface Markers { IList: IList } }`.
 */
export interface Markers {
  INamed: INamed;
  IDestructor: IDestructor;
  IEventCaller: IEventCaller;
}

/** The types of all these markers combined. */
type Promised<K extends keyof Markers> = (K extends unknown ? (object: Markers[K]) => void : never) extends (
  object: infer All,
) => void
  ? All
  : never;

/** Tests the capability markers: booleans that classes have on their prototypes. */
export class Interfaces {
  static check<K extends keyof Markers>(object: unknown, marker: K): object is Markers[K] {
    return object != null && (object as Record<string, unknown>)[marker] === true;
  }

  static cast<K extends keyof Markers>(object: unknown, marker: K): Markers[K] | null {
    return Interfaces.check(object, marker) ? object : null;
  }

  /** Adds markers to a class and to all classes derived from it. The class must implement their types. */
  static mark<K extends keyof Markers>(
    target: abstract new (...args: any[]) => NoInfer<Promised<K>>,
    ...markers: K[]
  ): void {
    Interfaces.declare(target, markers, true);
  }

  /** Removes markers of the base class from a class. */
  static unmark(target: abstract new (...args: any[]) => unknown, ...markers: (keyof Markers)[]): void {
    Interfaces.declare(target, markers, false);
  }

  static toString(): string {
    return '[- Interfaces -]';
  }

  private static declare(
    target: abstract new (...args: any[]) => unknown,
    markers: string[],
    value: boolean,
  ) {
    // Not enumerable, so that copies and comparisons of objects don't treat markers as data.
    for (const marker of markers) {
      Object.defineProperty(target.prototype, marker, { value, configurable: true, writable: true });
    }
  }
}
