import type { Account, Profile } from '../accounts/Account';
import type { Character } from '../house/decide';
import type { Cents } from '../money';
import type { Debts } from '../rules/positions';

/** Someone in a seat: a player with an account, or one of the house. */
export class Seated {
  stack: Cents = 0;
  /** Bought during a hand; counts from the next one. */
  reserved: Cents = 0;
  out = false;
  /** Sat out by the server, as the player's time had run out. */
  timedOut = false;
  outNextHand = false;
  outOnBigBlind = false;
  /** Gets up when the hand is over. */
  leaving = false;
  owes: Debts = { big: true, small: false };
  /** Rather waits for the big blind than posts one. */
  waits = false;
  /** Hands missed in a row. */
  missed = 0;
  /** What is left of the time bank, in milliseconds. */
  bank: number;
  /** When an offer to buy chips ends; without chips the seat is then free again. */
  offer: { started: number; wantsIn: boolean; cancel: () => void } | undefined;
  /** Buys chips up to `to` when there are none, or fewer than `below`. The first buy-in stands for either. */
  refill: { below: Cents | undefined; to: Cents | undefined } | undefined;
  firstBuyIn: Cents = 0;
  readonly stats = {
    started: Date.now(),
    boughtIn: 0,
    bets: 0,
    wins: 0,
    hands: 0,
    won: 0,
    raked: 0,
    showdowns: 0,
    showdownsWon: 0,
  };

  constructor(
    readonly profile: Profile,
    bank: number,
    readonly account?: Account,
    readonly character?: Character,
  ) {
    this.bank = bank;
  }
}
