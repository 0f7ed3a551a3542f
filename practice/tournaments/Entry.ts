import type { Cents } from '../money';
import { Seated } from '../table/Seated';
import type { Prize } from './prizes';
import type { Payment } from './TournamentSettings';

/** One entry of a player in a tournament. It keeps its stack when it moves to another table. */
export class Entry extends Seated {
  /** The number among the entries of the same player, starting at 1. */
  number = 1;
  payment: Payment = 'BALANCE';
  spent: Cents = 0;
  rebuys = 0;
  addons = 0;
  tableId: string | undefined;
  /** The players who won the pot with this entry's last chips. */
  beatenBy: readonly Entry[] = [];
  /**
   * Players who were eliminated in the same hand with equal stacks, including this one. They share their
   * places.
   */
  peers: readonly Entry[] = [this];
  /**
   * Other entries of the same player that were merged into this one. Their winnings are part of its result.
   */
  readonly merged: Entry[] = [];
  knockouts = 0;
  bountiesWon: Cents = 0;
  jackpotWon: Cents = 0;
  /** The prize, once it has been paid. */
  prize: Prize | undefined;
  /** True if the prize comes from a deal. */
  dealt = false;

  get id(): string {
    return String(this.number);
  }
}
