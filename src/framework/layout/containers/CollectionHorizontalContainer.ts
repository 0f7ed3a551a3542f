import { CollectionContainer } from './CollectionContainer';

/** The items of a collection, in rows. */
export class CollectionHorizontalContainer extends CollectionContainer {
  readonly type = 'hc';
  protected readonly isRow = true;
}
