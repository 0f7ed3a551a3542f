import type { Random } from '../../practice/Random';
import { NetworkServices as services } from '../../src/services/NetworkServices';
import type { TableNetwork } from '../../src/sessions/table/TableNetwork';
import type { Phone } from './Phone';
import { Referee } from './Referee';
import { TablePlayer } from './TablePlayer';

const SECOND = 1000;
/** After any trouble a hand ends at each table within so many seconds. */
const PATIENCE = 120;

/** Somebody who plays at all tables of the server, and comes back whatever happens. */
export class Regular {
  seats: TablePlayer[] = [];
  readonly referee: Referee;
  /** Takes up the answer that goes out next. */
  private follow: (() => () => void) | undefined;

  constructor(
    private readonly phone: Phone,
    private readonly random: Random,
  ) {
    this.referee = new Referee(phone);
    phone.line.onSend = () => {
      const { follow } = this;
      this.follow = undefined;
      return follow?.();
    };
  }

  /** Plays until a hand has ended at each table: logs in and opens tables again where that is needed. */
  async playOn(): Promise<void> {
    const { phone, referee } = this;
    const { tables } = phone.practice.world;
    const before = new Map<TablePlayer, number>();
    for (let second = 0; ; second++) {
      await this.open();
      for (const seat of this.seats) if (!before.has(seat)) before.set(seat, seat.hands);
      const still = this.seats.filter(seat => seat.hands === before.get(seat));
      if (this.seats.length === tables.length && !still.length) break;
      if (second > PATIENCE) {
        const where = still.map(({ table }) => String(table)).join() || 'the lobby';
        phone.fault(`${where} stands still, ${services.networks.recoveryState}`);
      }
      await phone.pass(SECOND);
    }
    referee.checkMoney();
  }

  private async open(): Promise<void> {
    const { session, networks } = services;
    const { practice } = this.phone;
    const { name: username, password } = practice.player;
    if (!session.loggedIn) {
      if (!session.working) void session.login({ username, password });
    } else if (!networks.lobby) networks.openLobby();
    else if (networks.lobby.opened) {
      for (const table of networks.tables.slice())
        if (table.closed || table.interrupted) networks.stopTable(table);
      for (const { settings } of practice.world.tables) {
        if (networks.getTable(settings.id, '', true)) continue;
        void networks.lobby.requests.openTable(settings.id, 'SINGLE_TABLE').catch(() => undefined);
        await this.phone.pass(SECOND);
      }
    }
    this.seats = this.seats.filter(({ table }) => !table.destroyed);
    for (const table of networks.tables)
      if (!this.seats.some(seat => seat.table === table)) this.seats.push(this.sitDown(table));
  }

  private sitDown(table: TableNetwork): TablePlayer {
    return new TablePlayer(table, this.random, (player, turn, answer) => {
      if (this.phone.line.isQuiet && player.isUpToDate) this.referee.compare(table);
      this.follow = () => this.referee.follow(table, turn);
      answer();
      this.follow = undefined;
    });
  }
}
