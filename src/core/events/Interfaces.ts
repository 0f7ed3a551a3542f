/** Has a `name` that can be set. */
export interface INamed {
  name: string;
}

/** Has a `destructor` that generic owners may call. */
export interface IDestructor {
  destructor(): void;
}

export type EventCallback = (this: any, type: string, target: any, data: any) => unknown;

/** Has the operations of the event model. */
export interface IEventCaller {
  addEvent(type: string, callback: EventCallback, context?: unknown, priority?: string): void;
  callEvent(type: string, data?: unknown): void;
  removeEvent(type: string, callback: EventCallback, context?: unknown): void;
  removeEvents(type?: string): void;
  hasEvents(type: string): boolean;
}

/**
 * What an object promises when it carries a capability marker. Files that introduce a marker add it here:
 * `declare module '../events/Interfaces' { interface Markers { IList: IList } }`.
 */
export interface Markers {
  INamed: INamed;
  IDestructor: IDestructor;
  IEventCaller: IEventCaller;
}

/** All that these markers promise together. */
type Promised<K extends keyof Markers> = (K extends unknown ? (object: Markers[K]) => void : never) extends (
  object: infer All,
) => void
  ? All
  : never;

/** Tests the capability markers: booleans that classes carry on their prototypes. */
export class Interfaces {
  static check<K extends keyof Markers>(object: unknown, marker: K): object is Markers[K] {
    return object != null && (object as Record<string, unknown>)[marker] === true;
  }

  static cast<K extends keyof Markers>(object: unknown, marker: K): Markers[K] | null {
    return Interfaces.check(object, marker) ? object : null;
  }

  /** Declares the markers for a class and for every class derived from it; it must have what they promise. */
  static mark<K extends keyof Markers>(
    target: abstract new (...args: any[]) => NoInfer<Promised<K>>,
    ...markers: K[]
  ): void {
    Interfaces.declare(target, markers, true);
  }

  /** Declares that a class does not carry markers that its base has. */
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
    // Not enumerable, so that copies and comparisons of objects don't see the markers as data.
    for (const marker of markers) {
      Object.defineProperty(target.prototype, marker, { value, configurable: true, writable: true });
    }
  }
}
