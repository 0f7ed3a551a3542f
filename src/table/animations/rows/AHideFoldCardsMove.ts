import type { RowPlay } from '../../seats/PokerSeatCardStack';
import { ARow } from './ARow';

/** The folded cards are gone again, at once. */
export class AHideFoldCardsMove extends ARow {
  play({ owner }: RowPlay): void {
    owner.clear();
  }
}
