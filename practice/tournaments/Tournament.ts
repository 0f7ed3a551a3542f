import type { Account, Profile } from '../accounts/Account';
import { PEOPLE } from '../house/people';
import type { Cents } from '../money';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import type { GameRules } from '../rules/GameRules';
import { payHouse, type Site } from '../Site';

export interface TournamentSettings {
  id: string;
  name: string;
  type: 'SCHEDULED_TOURNAMENT' | 'SITANDGO_TOURNAMENT';
  wallet: string;
  rules: GameRules;
  /** What goes into the prizes. */
  buyIn: Cents;
  fee: Cents;
  /** At each table. */
  seats: number;
  players: { least: number; most: number };
  chips: number;
  /** How long each level lasts, in milliseconds. */
  level: number;
  /** Minutes from the start of the server to that of the tournament; absent when it starts as soon as it is full. */
  startsIn?: number;
  /** The last level in which players may still come. */
  lateLevels: number;
  /** How many seats the house takes. */
  company: number;
  description: string;
}

export interface Level {
  number?: number;
  from: number;
  to: number;
  small: number;
  big: number;
  ante: number;
}

const STAKES = [
  [25, 50, 0],
  [50, 100, 0],
  [75, 150, 0],
  [100, 200, 25],
  [150, 300, 25],
  [200, 400, 50],
  [300, 600, 75],
  [400, 800, 100],
  [600, 1200, 150],
  [800, 1600, 200],
  [1000, 2000, 250],
  [1500, 3000, 400],
  [2000, 4000, 500],
  [3000, 6000, 750],
  [4000, 8000, 1000],
] as const;
const LEVELS_BETWEEN_BREAKS = 5;
const BREAK = 5 * 60_000;

/** The parts of the prizes by place, from so many players on. */
const PRIZES: readonly [players: number, parts: readonly number[]][] = [
  [2, [100]],
  [4, [65, 35]],
  [7, [50, 30, 20]],
  [13, [40, 26, 19, 15]],
  [25, [33, 22, 16, 12, 9, 8]],
  [45, [28, 19, 13.5, 10, 8, 6.5, 5.5, 5, 4.5]],
];

/** What each place wins; all of it together is exactly the pool. */
export function prizesOf(pool: Cents, players: number): Cents[] {
  const parts = PRIZES.filter(([from]) => from <= players).at(-1)?.[1] ?? [100];
  const prizes = parts.map(part => Math.floor((pool * part) / 100));
  prizes[0]! += pool - prizes.reduce((sum, prize) => sum + prize, 0);
  return prizes;
}

/** A tournament and who has registered for it. */
export class Tournament {
  readonly players: Profile[];
  readonly start: number | undefined;

  constructor(
    readonly site: Site,
    readonly settings: TournamentSettings,
  ) {
    const { id, company, startsIn } = settings;
    this.players = new Random(`${site.seed}/${id}`).shuffled<Profile>(PEOPLE).slice(0, company);
    // On the full minute.
    if (startsIn) this.start = Math.ceil(Date.now() / 60_000) * 60_000 + startsIn * 60_000;
  }

  get status(): string {
    return this.start !== undefined && Date.now() >= this.start ? 'CANCELED_BEFORE_START' : 'REGISTERING';
  }

  get prizePool(): Cents {
    return this.players.length * this.settings.buyIn;
  }

  get prizes(): Cents[] {
    const players = Math.max(this.players.length, this.settings.players.least);
    return prizesOf(players * this.settings.buyIn, players);
  }

  get levels(): Level[] {
    const levels: Level[] = [];
    let from = 0;
    for (const [at, [small, big, ante]] of STAKES.entries()) {
      levels.push({ number: at + 1, from, to: (from += this.settings.level), small, big, ante });
      const pause = (at + 1) % LEVELS_BETWEEN_BREAKS === 0 && at + 1 < STAKES.length;
      if (pause) levels.push({ from, to: (from += BREAK), small: 0, big: 0, ante: 0 });
    }
    return levels;
  }

  has(account: Account): boolean {
    return this.players.includes(account);
  }

  register(account: Account): void {
    const { wallet, buyIn, fee, players } = this.settings;
    if (this.has(account)) throw new Refusal('030', 'You have registered already.');
    if (this.status !== 'REGISTERING') throw new Refusal('030', 'The registration has ended.');
    if (this.players.length >= players.most) throw new Refusal('030', 'The tournament is full.');
    if (account.cash[wallet]! < buyIn + fee) throw new Refusal('030', 'You do not have that much money.');
    this.pay(account, buyIn + fee);
    this.players.push(account);
  }

  unregister(account: Account): void {
    if (!this.has(account)) throw new Refusal('030', 'You have not registered.');
    this.players.splice(this.players.indexOf(account), 1);
    this.pay(account, -this.settings.buyIn - this.settings.fee);
  }

  private pay(account: Account, amount: Cents): void {
    const { wallet } = this.settings;
    account.cash[wallet]! -= amount;
    payHouse(this.site, wallet, amount);
  }
}
