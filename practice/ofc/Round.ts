import type { Cents } from '../money';
import type { Choice, Play, Player } from '../rules/events';
import { Hand } from '../rules/Hand';
import { rakeOf } from '../rules/pots';
import type { TableSettings } from '../table/TableSettings';
import { compare, type Comparison } from './scoring';
import type { Sheet } from './Sheet';

export interface Showdown extends Comparison {
  /** The winner, or either player after a tie. */
  firstSeat: number;
  secondSeat: number;
  cash: Cents;
  allIn: boolean;
}

export interface SeatResult {
  seat: number;
  points: number;
  /** The amount won or lost, less the rake. */
  cash: Cents;
  rake: Cents;
}

/**
 * The money in all games that are played for one cap. The table treats it as one long hand. Players who have
 * posted the cap take part, with the cap as their bet. In a tournament, they play for their whole stack.
 */
export class Round extends Hand {
  /** The results of each game so far. */
  readonly results: SeatResult[][] = [];

  private readonly purse: 'bet' | 'stack';

  constructor(private readonly settings: TableSettings) {
    const { rules, rake, big } = settings;
    super({ rules, rake, entries: [], button: 0, bigBlindSeat: 0, bigBlind: big, deck: [] });
    this.purse = settings.cap ? 'bet' : 'stack';
  }

  /** Does nothing, because the open-face dealer plays the round. */
  *play(): Play {}

  choices(): Choice[] {
    return [];
  }

  /** The seats that still have chips to lose. */
  get solvent(): number[] {
    return this.players
      .filter(player => player[this.purse] > 0)
      .map(({ seat }) => seat)
      .toSorted((a, b) => a - b);
  }

  join(seat: number, chips: Cents): void {
    const bet = this.settings.cap ?? 0;
    const idle = { aside: 0, dead: 0, folded: false, cards: [], blind: false, spokeAt: null, shown: false };
    this.players.push({ ...idle, seat, stack: chips - bet, bet, spent: 0 });
  }

  /** Removes a player between two games and returns the rest of their cap. */
  withdraw(seat: number): void {
    const player = this.player(seat)!;
    player.stack += player.bet;
    player.bet = 0;
    player.folded = true;
  }

  /** Compares every pair of hands, in the given order. Nobody pays more than they have left. */
  settle(sheets: readonly Sheet[]): Showdown[] {
    const { purse, settings } = this;
    const results = sheets.map(({ seat }): SeatResult => ({ seat, points: 0, cash: 0, rake: 0 }));
    const gain = (player: Player, points: number, cash: Cents) => {
      const result = results.find(({ seat }) => seat === player.seat)!;
      player[purse] += cash;
      player.spent += Math.max(0, -cash);
      result.points += points;
      result.cash += cash;
    };
    const pairs = sheets.flatMap((one, at) => sheets.slice(at + 1).map(other => [one, other] as const));
    const showdowns = pairs.map(([one, other]) => {
      const [first, second] =
        compare(one.scores, other.scores, one.royalty).points < 0 ? [other, one] : [one, other];
      const comparison = compare(first.scores, second.scores, one.royalty);
      const [winner, loser] = [this.player(first.seat)!, this.player(second.seat)!];
      const cash = Math.min(comparison.points * settings.small, loser[purse]);
      gain(winner, comparison.points, cash);
      gain(loser, -comparison.points, -cash);
      return {
        ...comparison,
        firstSeat: first.seat,
        secondSeat: second.seat,
        cash,
        allIn: loser[purse] === 0,
      };
    });
    for (const result of results.filter(({ cash }) => cash > 0)) {
      result.rake = rakeOf([{ amount: result.cash, seats: [] }], sheets.length, settings.rake)[0]!;
      result.cash -= result.rake;
      this.player(result.seat)![purse] -= result.rake;
      this.rake += result.rake;
    }
    this.results.push(results);
    return showdowns;
  }
}
