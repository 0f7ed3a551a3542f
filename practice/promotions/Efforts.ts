/*
 * Keeps a player's counters for the contests and turns them into points. `note` is called with a
 * finished hand and updates the counters, while `missions` derives progress from them on each
 * read. No completion is stored, so `note` finds new ones by comparing the number of finished
 * missions before and after.
 */
import type { Card } from '../rules/cards';
import type { Hand } from '../rules/Hand';
import type { Player } from '../rules/events';
import { HIGH } from '../rules/made';

const A_HAND = 50;
const A_MISSION = 500;

/** A player's progress in the contests. The season has already started, so nobody begins at 0. */
export class Efforts {
  points = 6850;
  hands = 320;
  aces = 2;
  readonly games = new Set(['TEXAS_HOLDEM', 'OMAHA', 'TEXAS_6PLUS']);
  /** The best hand that the player has shown this week. */
  best: readonly Card[] = ['5d', '5c', '5s', '2h', '2d'];

  get missions() {
    return [
      { name: 'Marathon', description: 'Play 500 hands.', value: this.hands, most: 500 },
      {
        name: 'Pocket rockets',
        description: 'Win five pots with a pair of aces.',
        value: this.aces,
        most: 5,
      },
      { name: 'Explorer', description: 'Play three different games.', value: this.games.size, most: 3 },
    ].map(mission => ({ ...mission, prize: A_MISSION, done: mission.value >= mission.most }));
  }

  note(hand: Hand, { seat, cards, shown }: Player, game: string, won: boolean): void {
    // Must be counted before the counters change. When the 500th hand finishes a mission, that
    // hand brings 50 + 500 = 550 points.
    const done = () => this.missions.filter(mission => mission.done).length;
    const before = done();
    this.hands++;
    this.games.add(game);
    if (won && cards.filter(card => card[0] === 'a').length === 2) this.aces++;
    // A hand that was not shown gives an empty list, which the length check rejects. An equal
    // score keeps the earlier hand.
    const best = shown ? hand.made(seat).cards : [];
    if (HIGH.score(best) > HIGH.score(this.best) && best.length === 5) this.best = best;
    this.points += A_HAND + (done() - before) * A_MISSION;
  }
}
