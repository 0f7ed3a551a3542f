import type { Account, Asks, Profile } from '../accounts/Account';
import type { Character } from '../house/decide';
import type { Cents } from '../money';
import type { Answer, Choice } from '../rules/events';
import type { Debts } from '../rules/positions';
import { Statistics } from './Statistics';

/** A person in a seat: a player with an account, or a house player. */
export class Seated {
  stack: Cents = 0;
  /** Chips bought during a hand. They count from the next hand. */
  reserved: Cents = 0;
  out = false;
  /** True if the server made the player sit out because their time ran out. */
  timedOut = false;
  outNextHand = false;
  outOnBigBlind = false;
  /** True if the player leaves the seat after this hand. */
  leaving = false;
  owes: Debts = { big: true, small: false };
  /** True if the player waits for the big blind. */
  waits = false;
  /** After a buy-in, the player has until this time to decide whether to wait for the big blind. */
  choosesUntil = 0;
  /**
   * True if the player may choose to wait for the big blind. They have played no hand since they sat down or
   * sat out.
   */
  mayWait = true;
  /** The number of hands missed in a row. */
  missed = 0;
  /** The rest of the time bank, in milliseconds. */
  bank: number;
  /** The time limit to buy chips. After it, a player without chips loses the seat. */
  offer: { started: number; wantsIn: boolean; cancel: () => void } | undefined;
  /**
   * Automatic buy-in: adds chips up to `to` if the player has none, or fewer than `below`. The default for
   * both is the first buy-in.
   */
  refill: { below: Cents | undefined; to: Cents | undefined } | undefined;
  firstBuyIn: Cents = 0;
  /** The amount won or lost in the player's last hand. */
  gain: Cents = 0;
  /** The bounty for eliminating this player in a tournament. */
  bounty: Cents = 0;
  wantsDeal = false;
  /** The player's settings at this table. They start as a copy of the account's settings. */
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

  /** Returns the automatic answer of a player who sits out or has a fixed choice in the settings. */
  standingAnswer(choices: readonly Choice[]): Answer | undefined {
    if (this.out) return {};
    const [no, yes] = choices.map(({ name }) => name);
    const { straddle, multiBoard } = this.asks;
    const wish = /straddle/i.test(no!) ? straddle : no === 'RejectMultiBoards' && multiBoard;
    return wish && wish !== 'AskMe' ? { name: wish === 'AlwaysAccept' ? yes! : no! } : undefined;
  }
}
