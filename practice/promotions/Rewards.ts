import type { Cents } from '../money';

/** What a bonus or a level brings. Money is in the face wallet. */
export type Prize =
  { kind: 'cash' | 'tournamentMoney'; amount: Cents } | { kind: 'gift' | 'random'; name: string };

/** Money that turns into cash once so many points are earned. */
export interface HeldBonus {
  readonly id: string;
  readonly kind: 'locked' | 'game';
  readonly amount: Cents;
  readonly points: number;
  readonly given: number;
  earned: number;
}

/** A player's points and bonuses. */
export class Rewards {
  points = 640;
  held: HeldBonus[] = [];
  /** Random prizes that are not picked yet: their names by id. */
  readonly sealed = new Map<string, string>();
  /** What has come out of them. */
  readonly drawn = new Map<string, number>();
  /** Neither shown nor paid yet, by id. */
  readonly unseen = new Map<string, readonly Prize[]>();
  private count = 0;

  newId(): string {
    return `b${++this.count}`;
  }
}
