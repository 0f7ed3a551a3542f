import type { Account } from './accounts/Account';
import type { Accounts } from './accounts/Accounts';
import type { Cents } from './money';
import type { Pace } from './Pace';
import type { Captcha } from './rest/Captcha';
import type { Features } from './features';
import type { GameSocket } from './sockets/GameSocket';
import type { Storage } from './storage/Storage';
import type { Switches } from './Switches';
import type { Table } from './table/Table';
import type { Tournament } from './tournaments/Tournament';

/** Times that belong to the rules, in milliseconds. */
export interface Times {
  /** To decide in one's turn. */
  turn: number;
  /** To spend in all turns of a stay at a table, when asked for. */
  bank: number;
  /** To buy chips after taking a seat. */
  buyIn: number;
}

/** Everything there is, handed to those who answer requests. */
export interface World {
  readonly seed: string;
  readonly times: Times;
  readonly pace: Pace;
  readonly switches: Switches;
  readonly accounts: Accounts;
  readonly captcha: Captcha;
  readonly features: Features;
  readonly storage: Storage;
  readonly sockets: Set<GameSocket>;
  readonly tables: Table[];
  readonly tournaments: Tournament[];
  /** What the house has won and paid, by wallet; below 0 it has given more than it got. */
  readonly house: Record<string, Cents>;
}

/** A player's chips on all tables of a wallet. */
export const chipsInPlay = (world: World, account: Account, wallet: string): Cents =>
  world.tables
    .filter(table => table.settings.wallet === wallet)
    .reduce((sum, table) => sum + table.chipsOf(account), 0);
