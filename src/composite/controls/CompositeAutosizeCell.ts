import { CompositeCell } from './CompositeCell';

/** Composite cell for lists with rows of different heights. Reports its height to the list. */
export class CompositeAutosizeCell extends CompositeCell {
  getFastHeight(): number {
    this.drawLayout();
    return this.height;
  }
}
