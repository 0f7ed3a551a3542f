import { CollectionContainer } from './CollectionContainer';

/** The items of a collection, in columns. */
export class CollectionVerticalContainer extends CollectionContainer {
  readonly type = 'vc';
  protected readonly isRow = false;
}
