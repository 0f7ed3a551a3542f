import { Account } from '../accounts/Account';
import { Refusal } from '../Refusal';
import type { Site } from '../Site';
import type { Answers, Session } from '../sockets/Session';
import { Table } from '../table/Table';
import type { TableSettings } from '../table/TableSettings';
import { xml } from '../xml';
import { Clan } from './Clan';
import { memberXml } from './messages';
import { EXPIRATION_HOURS } from './templates';

const HOUR = 3_600_000;

/** A table for clan members, with the clan's chips. Managers can also extend or close it from the table. */
export class ClanTable extends Table {
  override readonly answers: Answers<Session> = {
    GetMemberInfo: ({ account }) =>
      memberXml('MemberInfo', this.clan, this.clan.require(account, 'MEMBER'), account),
    GetTableConfig: () =>
      xml('TableConfig', {}, xml('ExpirationHours', { selected: 24 }, EXPIRATION_HOURS.join())),
    ExtendTableDuration: ({ account }, { attributes }) => {
      this.clan.require(account, 'MANAGER');
      this.until += Number(attributes.expirationHours) * HOUR;
      for (const viewer of this.viewers) viewer.send('<TableConfigChanged/>');
    },
    CloseTable: ({ account }) => {
      this.clan.require(account, 'MANAGER');
      this.until = 0;
      for (const viewer of this.viewers) {
        this.leave(viewer.account);
        viewer.send('<CloseTable/>');
      }
    },
  };

  constructor(
    site: Site,
    settings: TableSettings,
    readonly clan: Clan,
    /** The closing time. After it, the table is not listed. */
    public until = Infinity,
  ) {
    super(site, settings);
  }

  override checkPassword(account: Account, told: string | undefined): void {
    if (!this.clan.memberOf(account))
      throw new Refusal('030', 'Only members of the clan can play at this table.');
    super.checkPassword(account, told);
  }

  override tidy(): void {
    const players = this.seats.flatMap(seated => seated?.account ?? []);
    super.tidy();
    // A player who was excluded during a hand has left the seat only now.
    for (const account of players) if (!this.clan.memberOf(account)) this.clan.collect(account);
  }
}
