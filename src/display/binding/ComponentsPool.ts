import { Interfaces } from '../../core/events/Interfaces';
import { cutClassName, StringUtils } from '../../core/utils/StringUtils';
import '../objects/markers';
import type { Constructor } from './SimpleDataRootMixin';

/** Can be emptied and used again. */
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

/** Keeps objects that are made and dropped all the time, by class name, until somebody needs them again. */
export class ComponentsPool {
  /** The object belongs to the pool from now on. */
  static store(object: object): void {
    if (Interfaces.check(object, 'IDisplayObject')) object.removeFromParent();
    if (Interfaces.check(object, 'IStoreComponent')) object.store();
    const name = StringUtils.extractClassName(object);
    const stack = pool.get(name);
    if (stack) stack.push(object);
    else pool.set(name, [object]);
  }

  /** The object stored last, as it was stored. Without one, a class gives a new object and a name nothing. */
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
