/*
 * Reduces one wallet entry of the player's lobby data to plain amounts, with the wallet's currency
 * mode deciding which fields of the entry count.
 */
import { BigMath } from '../../core/math/BigMath';
import { CurrencyModeTypes } from '../../format/money/CurrencyModeTypes';
import type { WalletBalance } from '../../net/parsers/lobby/PlayerInfoDataParser';

const DECIMALS = 4;

const sum = (a?: number, b?: number) => BigMath.round(BigMath.sum(a, b), DECIMALS);

/** The player's money in one wallet. */
export class SimpleWallet {
  wallet = '';
  total = 0;
  cash = 0;
  /** Bonus money. */
  bm = 0;
  /** Tournament money. */
  tm = 0;
  inPlay = 0;

  /** Returns true if the total or the tournament money changed. */
  parseInfo(entry: WalletBalance): boolean {
    const { total, tm } = this;
    this.wallet = entry.wallet ?? '';
    // Clearing comes first because each branch sets only some of the amounts. Otherwise a wallet
    // that changes its mode would keep old ones.
    this.inPlay = this.total = this.cash = this.tm = this.bm = 0;
    if (this.wallet === CurrencyModeTypes.COMPPOINTS) this.total = entry.total || 0;
    else if (this.wallet === CurrencyModeTypes.PLAYMONEY) {
      this.inPlay = entry.inPlay || 0;
      this.total = entry.total || 0;
    } else {
      this.cash = entry.cash || 0;
      this.bm = entry.bonus || 0;
      this.total = sum(this.cash, this.bm);
      this.tm = entry.tournamentMoney || 0;
      this.inPlay = sum(entry.cashInPlay, entry.bonusInPlay);
    }
    // Moving from 5 cash and 3 bonus to 6 and 2 leaves the total at 8, so this returns false.
    return total !== this.total || tm !== this.tm;
  }
}
