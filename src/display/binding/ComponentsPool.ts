import { Interfaces } from '../../core/events/Interfaces';
import { cutClassName, StringUtils } from '../../core/utils/StringUtils';
import '../objects/markers';
import type { Constructor } from './SimpleDataRootMixin';

/** Object that can be cleared and used again. */
export interface IStoreComponent {
  store(): void;
  restore(): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IStoreComponent: IStoreComponent;
  }
}

const pool = new Map<string, object[]>();

/** Pool of unused objects by class name, for objects that are often created and removed. */
export class ComponentsPool {
  /** Adds an object to the pool. The caller must not use it any more. */
  static store(object: object): void {
    if (Interfaces.check(object, 'IDisplayObject')) object.removeFromParent();
    if (Interfaces.check(object, 'IStoreComponent')) object.store();
    const name = StringUtils.extractClassName(object);
    const stack = pool.get(name);
    if (stack) stack.push(object);
    else pool.set(name, [object]);
  }

  /**
   * Returns the last stored object. If there is none, creates a new one for a class, and returns undefined
   * for a name.
   */
  static get<T extends object>(type: Constructor<T>): T;
  static get(name: string): object | undefined;
  static get(type: Constructor | string): object | undefined {
    const name = typeof type === 'string' ? type : cutClassName(type.name);
    return pool.get(name)?.pop() ?? (typeof type === 'string' ? undefined : new type());
  }

  static toString(): string {
    return '[- ComponentsPool -]';
  }
}
