import { Slot } from '../../core/Slot';

/** Classes that configurations refer to by name. */
export interface ClassRegistry {
  /** Throws an error if the name is unknown. */
  getClass(name: string): new (...args: any[]) => any;
}

export const classRegistry = new Slot<ClassRegistry>('class registry');
