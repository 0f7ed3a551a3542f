import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { BigMath } from '../../core/math/BigMath';
import type { Change, GameState } from '../table/state/records';

/** `points` and `cash` are decimal texts, or "-" while they are unknown. */
export interface PlayerResult {
  readonly seat: number;
  points: string;
  cash: string;
}

export interface ScoringRecord {
  /** The number of the game in its round, starting at 1. */
  readonly roundNumber: number;
  readonly players: PlayerResult[];
}

type Winners = Change<'getWinners'>['winners'];

const UNKNOWN = '-';

const valueOf = (figure: string) => Number(figure) || 0;
const plus = (figure: string, amount: number) => String(BigMath.sum(valueOf(figure), amount || 0));

const unplayed = (roundNumber: number, seats: readonly number[]): ScoringRecord => ({
  roundNumber,
  players: seats.map(seat => ({ seat, points: UNKNOWN, cash: UNKNOWN })),
});

/**
 * The results of each player in each game of the round, at a cash table. The game state always has the same results
 * as the list.
 */
export class Scoring {
  readonly list = new ArrayCollection<ScoringRecord>([]);

  restore({ gameResult, seats }: GameState): void {
    if (!gameResult) return this.clear();
    const { game = [], gameNumber, gamesCount } = gameResult;
    if (!(gamesCount > 0)) return;
    const records: ScoringRecord[] = game.map(({ number, seat }) => ({
      roundNumber: number,
      players: seat.map(({ id, points, cash }) => ({
        seat: id,
        points: `${points || 0}`,
        cash: `${cash || 0}`,
      })),
    }));
    if (records.length < gamesCount && records.length + 1 === gameNumber) {
      const taken = seats.seat.filter(seat => seat.playerInfo).map(seat => seat.id);
      records.push(unplayed(gameNumber, taken));
    }
    this.list.source = records;
  }

  clear(): void {
    this.list.removeAll();
  }

  openGame(state: GameState, gameNumber: number, seats: readonly number[]): void {
    const record = unplayed(gameNumber, seats);
    // The last state may have added this game already.
    if (this.current?.roundNumber === gameNumber) this.list.setItemAt(record, this.list.length - 1);
    else this.list.addItem(record);
    store(state, record);
  }

  addShowdown(state: GameState, { firstSeat, secondSeat, points, cash }: Change<'getShowdown'>): void {
    const record = this.current;
    if (!record) return;
    for (const player of record.players) {
      const sign = player.seat === firstSeat ? 1 : -Number(player.seat === secondSeat);
      if (!sign) continue;
      player.points = plus(player.points, points * sign);
      player.cash = plus(player.cash, cash * sign);
    }
    this.list.setItemAt(record, this.list.length - 1);
    store(state, record);
  }

  addWinners(state: GameState, winners: Winners): void {
    const record = this.current;
    for (const { seat, amount, score = 0, rake } of winners) {
      const player = record?.players.find(each => each.seat === seat);
      if (!player) continue;
      if (player.points === UNKNOWN) player.points = String(score);
      if (player.cash === UNKNOWN) player.cash = String(amount);
      if (rake) player.cash = plus(player.cash, -rake);
    }
    if (record) store(state, record, winners);
    this.list.refresh();
  }

  private get current(): ScoringRecord | undefined {
    return this.list.toArray().at(-1);
  }
}

/** Stores a game in the state. The rake is included, because the result of a round needs the rake of all games. */
function store(
  { gameResult }: GameState,
  { roundNumber, players }: ScoringRecord,
  winners: Winners = [],
): void {
  if (!gameResult) return;
  const games = (gameResult.game ??= []);
  games[games[roundNumber - 1] ? roundNumber - 1 : games.length] = {
    number: roundNumber,
    seat: players.map(({ seat, cash, points }) => ({
      id: seat,
      cash: valueOf(cash),
      points: valueOf(points),
      rake: winners.find(winner => winner.seat === seat)?.rake ?? 0,
    })),
  };
}
