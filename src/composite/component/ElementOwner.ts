/*
 * Lists what an element may ask of the component that owns it: theme, params and styles, and the
 * creation, adding and removal of components.
 */
import type { INode } from '../../core/xml/INode';
import type { CompositeParams } from '../params/CompositeParams';

/** Component that builds and owns elements. */
export interface ElementOwner {
  readonly theme: string;
  readonly params: CompositeParams;
  getStyle<T = unknown>(id: string): T | undefined;
  createComponent(config: INode, specificDataSource?: string): object;
  addComponent(component: object, name?: string, container?: string): void;
  removeComponent(component: object): void;
}
