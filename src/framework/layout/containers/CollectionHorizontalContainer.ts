import { CollectionContainer } from './CollectionContainer';

/** Places the items of a collection in rows. */
export class CollectionHorizontalContainer extends CollectionContainer {
  readonly type = 'hc';
  protected readonly isRow = true;
}
