import type { TypeTable } from './vocabulary';

/** What the params of an owner need of those of a nested component. */
export interface NestedParams {
  readonly types: TypeTable;
  lock(): boolean;
  unlock(): boolean;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    /** Made from a description. One that failed to be prepared has no params. */
    IComponent: { readonly params: NestedParams | undefined };
    /** An element that tells the types of its properties. */
    ICompositePrimitive: { readonly types: TypeTable };
  }
}
