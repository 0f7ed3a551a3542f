import { Slot } from '../../core/Slot';

/** Classes that configurations name. */
export interface ClassRegistry {
  /** Throws for a name that it does not hold. */
  getClass(name: string): new (...args: any[]) => any;
}

export const classRegistry = new Slot<ClassRegistry>('class registry');
