import type { Account } from './accounts/Account';
import type { Accounts } from './accounts/Accounts';
import type { Clan } from './clans/Clan';
import type { Cents } from './money';
import type { Features } from './features';
import type { Site } from './Site';
import type { Storage } from './storage/Storage';
import type { Switches } from './Switches';
import type { Table } from './table/Table';
import { purseOf } from './table/TableSettings';
import type { Tournament } from './tournaments/Tournament';

/** The whole state of the server. All request handlers get it. */
export interface World extends Site {
  readonly switches: Switches;
  readonly accounts: Accounts;
  readonly features: Features;
  readonly storage: Storage;
  readonly tables: Table[];
  readonly tournaments: Tournament[];
  readonly clans: Clan[];
}

/** Returns a player's chips at all tables that use this wallet. */
export const chipsInPlay = (world: World, account: Account, wallet: string): Cents =>
  world.tables
    .filter(table => purseOf(table.settings) === wallet)
    .reduce((sum, table) => sum + table.chipsOf(account), 0);
