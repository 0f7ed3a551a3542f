import type { RowPlay } from '../../seats/PokerSeatCardStack';
import { ARow } from './ARow';

/** Hides the folded cards immediately. */
export class AHideFoldCardsMove extends ARow {
  play({ owner }: RowPlay): void {
    owner.clear();
  }
}
