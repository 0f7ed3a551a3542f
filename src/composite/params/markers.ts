import type { TypeTable } from './vocabulary';

/** Interface of a nested component's params for the params of its owner. */
export interface NestedParams {
  readonly types: TypeTable;
  lock(): boolean;
  unlock(): boolean;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Component from a description. It has no params if its preparation has failed. */
    IComponent: { readonly params: NestedParams | undefined };
    /** Element that defines the types of its properties. */
    ICompositePrimitive: { readonly types: TypeTable };
  }
}
