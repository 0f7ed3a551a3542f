import { CollectionContainer } from './CollectionContainer';

/** Places the items of a collection in columns. */
export class CollectionVerticalContainer extends CollectionContainer {
  readonly type = 'vc';
  protected readonly isRow = false;
}
