/*
 * Adds up points and amounts per seat, and rake per game and round. The constructor brings the
 * earlier games from the state and the winners of the last game into one record shape, and the
 * getters and totals then sum over these lists. The last game is read from the winners alone, so
 * it isn't counted twice if the state already holds it.
 */
import { BigMath } from '../../core/math/BigMath';
import type { Change, GameState } from '../table/state/records';

interface SeatResult {
  readonly id: number;
  readonly points: number;
  readonly rake: number;
  readonly amount: number;
}

const total = (results: readonly SeatResult[], figure: keyof SeatResult) =>
  results.reduce((sum, result) => BigMath.sum(sum, result[figure]), 0);

/** The results of a round, including the last completed game. */
export class RoundResults {
  private readonly hand: readonly SeatResult[];
  private readonly all: readonly SeatResult[];
  /** The rake of the earlier games, from the server. */
  private readonly knownRake: number;

  constructor(result: GameState['gameResult'], { winners }: Change<'getWinners'>) {
    // Game number 3 takes the first two games. The clamp matters for 0, where `slice(0, -1)` would
    // keep all games but the last.
    const earlier = result?.game?.slice(0, Math.max(0, result.gameNumber - 1)) ?? [];
    const read = (id: number, points?: number, rake?: number, amount?: number): SeatResult => ({
      id,
      points: points || 0,
      rake: rake || 0,
      amount: amount || 0,
    });
    this.knownRake = result?.totalHandRake || 0;
    this.hand = winners.map(({ seat, score, rake, amount }) => read(seat, score, rake, amount));
    this.all = [
      ...earlier.flatMap(game => game.seat.map(({ id, points, rake, cash }) => read(id, points, rake, cash))),
      ...this.hand,
    ];
  }

  get handRake(): number {
    return total(this.hand, 'rake');
  }

  get roundRake(): number {
    const counted = total(this.all, 'rake');
    // A known rake of 5 and a hand rake of 2 give 7. Without a known rake, the sum over the seats
    // stands.
    return counted > 0 && this.knownRake ? BigMath.sum(this.knownRake, this.handRake) : counted;
  }

  totalScore(seat: number): number {
    return total(this.ofSeat(seat), 'points');
  }

  totalAmount(seat: number): number {
    return total(this.ofSeat(seat), 'amount');
  }

  private ofSeat(seat: number): SeatResult[] {
    return this.all.filter(({ id }) => id === seat);
  }
}
