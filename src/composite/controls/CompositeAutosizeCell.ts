import { CompositeCell } from './CompositeCell';

/** A described cell that tells a list with rows of different heights how high it is. */
export class CompositeAutosizeCell extends CompositeCell {
  getFastHeight(): number {
    this.drawLayout();
    return this.height;
  }
}
