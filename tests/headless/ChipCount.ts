/*
 * Keeps an independent account of the chips behind each seat, in front of it and in the pots.
 * Changes enter through take() in the order of the server, and their handlers move amounts between
 * these three places. A game state is compared with the account and then replaces it, and the end
 * of a hand requires empty pots and bets. Differences are collected as texts instead of thrown, so
 * a run continues after the first.
 */
import { BigMath } from '../../src/core/math/BigMath';
import type { INode } from '../../src/core/xml/INode';
import type { GameStateRecord } from '../../src/net/parsers/table/GameStateDataParser.table';
import type { Change } from '../../src/sessions/table/state/records';

/** Counts the chips at a table after each change, and compares them with the server's own state. */
export class ChipCount {
  /** All differences. */
  readonly faults: string[] = [];
  /** Number of comparisons with the server's state. */
  comparisons = 0;
  private readonly stacks = new Map<number, number>();
  private readonly bets = new Map<number, number>();
  private pots = 0;
  private hand = 0;

  /**
   * Changes without a handler are ignored.
   */
  take(item: INode): void {
    const name = item['#name']!;
    const change = item.$ as never;
    if (name.startsWith('PlayerAction')) this.takeAction(name, change);
    else this.changes[name]?.(change);
  }

  private readonly changes: Record<string, (change: never) => void> = {
    GameState: (state: GameStateRecord) => this.compare(state),
    NewHand: ({ number }: Change<'getNewHand'>) => void (this.hand = number),
    NewPlayer: ({ seat, playerInfo }: Change<'getNewPlayer'>) => {
      if (playerInfo) this.stacks.set(seat, playerInfo.chips?.stackSize ?? 0);
      else this.stacks.delete(seat);
    },
    ChipsRebuy: ({ seat, amount }: Change<'getChipsReBuy'>) => this.add(this.stacks, seat, amount),
    // Moves chips from the seats into the pots. With a bet of 50, a change of 30 leaves 20 in
    // front of the seat and adds 30 to the pots.
    PotsChange: ({ pots }: Change<'getPotsChange'>) => {
      for (const { seat, change } of pots) {
        this.add(this.bets, seat, -change);
        this.pots = BigMath.sum(this.pots, change);
      }
    },
    RakeChange: ({ rake }: Change<'getRakeChange'>) => this.takeFromPots(rake),
    JackpotFeeChange: ({ jackpotFee }: Change<'getJackpotFeeChange'>) => this.takeFromPots(jackpotFee),
    // An insured winner's share leaves the pots but does not reach the stack; the insurance amount
    // is added instead. If seat 3 wins 100 and its insurance entry says 80, the pots lose 100 and
    // the stack gains 80.
    Winners: ({ winners, insurances }: Change<'getWinners'>) => {
      for (const { seat, amount } of winners) {
        this.pots = BigMath.sum(this.pots, -amount);
        if (!insurances.some(insured => insured.seat === seat)) this.add(this.stacks, seat, amount);
      }
      for (const { seat, amount } of insurances) this.add(this.stacks, seat, amount);
    },
    EndHand: () => {
      if (this.pots !== 0) this.fault(`${this.pots} are left in the pots`);
      for (const [seat, bet] of this.bets)
        if (bet !== 0) this.fault(`${bet} are left in front of seat ${seat}`);
    },
  };

  private takeFromPots(parts: readonly { change: number }[]): void {
    for (const { change } of parts) this.pots = BigMath.sum(this.pots, -change);
  }

  private takeAction(name: string, { seat = -1, action }: Change<'getPlayerAction'>): void {
    // The amount of an insurance is its payout, not its price.
    if (name === 'PlayerActionBuyInsurance') return;
    const amount = BigMath.sum(action?.amount, action?.dead);
    // An uncalled bet goes back: for 40, the stack grows by 40 and the bet shrinks by 40.
    const paid = name === 'PlayerActionUncalledBet' ? -amount : amount;
    this.add(this.stacks, seat, -paid);
    this.add(this.bets, seat, paid);
  }

  /**
   * A negative sum is reported but still stored, so later changes continue from it.
   */
  private add(chips: Map<number, number>, seat: number, amount: number): void {
    if (!amount) return;
    const sum = BigMath.sum(chips.get(seat), amount);
    if (sum < 0) this.fault(`seat ${seat} is left with ${sum}`);
    chips.set(seat, sum);
  }

  private compare({ seats, pots }: GameStateRecord): void {
    // Must be read before the loop, which fills the stacks. While no stack is known, the state is
    // only adopted as the starting point.
    const first = !this.stacks.size;
    if (!first) this.comparisons++;
    seats.seat.forEach(({ playerInfo }, seat) => {
      const { stackSize = 0, bet = 0 } = playerInfo?.chips ?? {};
      for (const [place, chips, amount] of [
        ['behind', this.stacks, stackSize],
        ['in front of', this.bets, bet],
      ] as const) {
        const counted = chips.get(seat) ?? 0;
        if (!first && counted !== amount)
          this.fault(`${amount} instead of ${counted} are ${place} seat ${seat}`);
        // Continues with the server's value, so one difference is not reported again with each
        // later state.
        chips.set(seat, amount);
      }
    });
    const amount = (pots?.pot ?? []).reduce((sum, pot) => BigMath.sum(sum, pot.amount), 0);
    if (!first && amount !== this.pots) this.fault(`${amount} instead of ${this.pots} are in the pots`);
    this.pots = amount;
  }

  private fault(what: string): void {
    this.faults.push(`hand ${this.hand}: ${what}`);
  }
}
