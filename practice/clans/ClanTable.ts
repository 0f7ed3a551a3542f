import { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import type { Site } from '../Site';
import { Table } from '../table/Table';
import type { TableSettings } from '../table/TableSettings';
import { Clan } from './Clan';

/** A table for members only, played for the clan's chips. */
export class ClanTable extends Table {
  constructor(
    site: Site,
    settings: TableSettings,
    readonly clan: Clan,
    /** After that it is no longer listed. */
    public until = Infinity,
  ) {
    super(site, settings);
  }

  override checkPassword(account: Account, told: string | undefined): void {
    if (!this.clan.memberOf(account)) throw new Refusal('030', 'This table is for the members of its clan.');
    super.checkPassword(account, told);
  }

  override tidy(): void {
    const players = this.seats.flatMap(seated => seated?.account ?? []);
    super.tidy();
    // Who was excluded during a hand has got up only now.
    for (const account of players) if (!this.clan.memberOf(account)) this.clan.collect(account);
  }
}
