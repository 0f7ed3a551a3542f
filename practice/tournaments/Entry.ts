import type { Cents } from '../money';
import { Seated } from '../table/Seated';
import type { Prize } from './prizes';
import type { Payment } from './TournamentSettings';

/** One go of a player at a tournament. It takes its stack from table to table. */
export class Entry extends Seated {
  /** Among those of the same player, from 1. */
  number = 1;
  payment: Payment = 'BALANCE';
  spent: Cents = 0;
  rebuys = 0;
  addons = 0;
  tableId: string | undefined;
  /** Who won the pot in which the last chips went. */
  beatenBy: readonly Entry[] = [];
  /** Who went out in the same hand with as many chips, itself included: they share their places. */
  peers: readonly Entry[] = [this];
  /** Other entries of the same player that have given it their chips. What they have won is told with its place. */
  readonly merged: Entry[] = [];
  knockouts = 0;
  bountiesWon: Cents = 0;
  jackpotWon: Cents = 0;
  /** Once it is paid. */
  prize: Prize | undefined;
  /** The prize came from a deal. */
  dealt = false;

  get id(): string {
    return String(this.number);
  }
}
