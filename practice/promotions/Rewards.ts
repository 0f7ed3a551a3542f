import type { Cents } from '../money';

/** A prize of a bonus or level. Money goes into the site's own wallet. */
export type Prize =
  { kind: 'cash' | 'tournamentMoney'; amount: Cents } | { kind: 'gift' | 'random'; name: string };

/** Money that becomes cash after the player has earned enough points. */
export interface HeldBonus {
  readonly id: string;
  readonly kind: 'locked' | 'game';
  readonly amount: Cents;
  readonly points: number;
  readonly given: number;
  earned: number;
}

export class Rewards {
  points = 640;
  held: HeldBonus[] = [];
  /** The names of random prizes that the player has not opened yet, by id. */
  readonly sealed = new Map<string, string>();
  /** The results of opened random prizes, as indexes by id. */
  readonly drawn = new Map<string, number>();
  /** Bonuses that the player has not seen yet, by id. They are paid once the player has seen them. */
  readonly unseen = new Map<string, readonly Prize[]>();
  private count = 0;

  newId(): string {
    return `b${++this.count}`;
  }
}
