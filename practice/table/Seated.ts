import type { Account, Asks, Profile } from '../accounts/Account';
import type { Character } from '../house/decide';
import type { Cents } from '../money';
import type { Answer, Choice } from '../rules/events';
import type { Debts } from '../rules/positions';
import { Statistics } from './Statistics';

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
  /** Is dealt in only when the big blind comes. */
  waits = false;
  /** Until when the player has had no time for that choice: the chips have only just come. */
  choosesUntil = 0;
  /** Has played no hand since sitting down or sitting out, and may choose to wait. */
  mayWait = true;
  /** Hands missed in a row. */
  missed = 0;
  /** What is left of the time bank, in milliseconds. */
  bank: number;
  /** When an offer to buy chips ends; without chips the seat is then free again. */
  offer: { started: number; wantsIn: boolean; cancel: () => void } | undefined;
  /** Buys chips up to `to` when there are none, or fewer than `below`. The first buy-in stands for either. */
  refill: { below: Cents | undefined; to: Cents | undefined } | undefined;
  firstBuyIn: Cents = 0;
  /** Won or lost in the last hand that the player was dealt. */
  gain: Cents = 0;
  /** On the player's head in a tournament. */
  bounty: Cents = 0;
  wantsDeal = false;
  /** What the player answers at this table; the account's settings are only the beginning. */
  readonly asks: Asks;
  readonly stats = new Statistics();

  constructor(
    readonly profile: Profile,
    bank: number,
    readonly account?: Account,
    readonly character?: Character,
  ) {
    this.bank = bank;
    const { multiBoard, straddle }: Asks = account?.settings ?? { multiBoard: 'AskMe', straddle: 'AskMe' };
    this.asks = { multiBoard, straddle };
  }

  /** The answer of a player who need not be asked: who sits out, or has settled the question for good. */
  standingAnswer(choices: readonly Choice[]): Answer | undefined {
    if (this.out) return {};
    const [no, yes] = choices.map(({ name }) => name);
    const { straddle, multiBoard } = this.asks;
    const wish = /straddle/i.test(no!) ? straddle : no === 'RejectMultiBoards' && multiBoard;
    return wish && wish !== 'AskMe' ? { name: wish === 'AlwaysAccept' ? yes! : no! } : undefined;
  }
}
