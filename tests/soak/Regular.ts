import type { Random } from '../../practice/Random';
import { NetworkServices as services } from '../../src/services/NetworkServices';
import { withEntry } from '../../src/sessions/games/tableIds';
import type { HubTable } from '../../src/sessions/hub/connections';
import type { LobbyNetwork } from '../../src/sessions/lobby/LobbyNetwork';
import type { Turn } from '../../src/sessions/table/state/records';
import type { TableNetwork } from '../../src/sessions/table/TableNetwork';
import type { Phone } from './Phone';
import { Referee } from './Referee';
import { TablePlayer } from './TablePlayer';

const SECOND = 1000;
/** After any trouble a new hand begins at each table within so many seconds. */
const PATIENCE = 120;

interface Place {
  id: string;
  entryId?: string | undefined;
  tournamentId?: string;
}

/** Somebody who plays at all tables of the server, and comes back whatever happens. */
export class Regular {
  seats: TablePlayer[] = [];
  readonly referee: Referee;
  /** Those whose tables were found as the server has them, since the last trouble. */
  private readonly compared = new Set<TablePlayer>();
  /** Takes up the answer that goes out next. */
  private follow: (() => () => void) | undefined;

  constructor(
    private readonly phone: Phone,
    private readonly random: Random,
  ) {
    this.referee = new Referee(phone);
    phone.line.onSend = frame => {
      // The client asks for the state when it doesn't trust the turn, and holds the answer back; a look at the cards goes out.
      if (/^<(JoinTable|SeeCards)/.test(frame)) return undefined;
      const { follow } = this;
      this.follow = undefined;
      return follow?.();
    };
  }

  /**
   * Plays until each table was found as the server has it and a new hand has begun there: logs in and opens tables again where
   * that is needed.
   */
  async playOn(): Promise<void> {
    const { phone, referee } = this;
    const before = new Map<TablePlayer, number>();
    this.compared.clear();
    for (let second = 0; ; second++) {
      await this.open();
      for (const seat of this.seats) if (!before.has(seat)) before.set(seat, seat.hands);
      const still = this.seats.filter(
        seat => seat.hands === before.get(seat) || (seat.plays && !this.compared.has(seat)),
      );
      const { places } = this;
      if (places.length && places.every(place => this.isAt(place)) && !still.length) break;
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
        if (table.closed || table.interrupted || this.isOver(table)) networks.stopTable(table);
      this.register(networks.lobby);
      for (const place of this.places) {
        if (this.isAt(place)) continue;
        const { id, entryId, tournamentId } = place;
        const type = tournamentId ? 'TOURNAMENT_TABLE' : 'SINGLE_TABLE';
        void networks.lobby.requests.openTable(id, type, entryId, tournamentId).catch(() => undefined);
        await this.phone.pass(SECOND);
      }
    }
    this.seats = this.seats.filter(({ table }) => !table.destroyed);
    for (const table of networks.tables)
      if (!this.seats.some(seat => seat.table === table)) this.seats.push(this.sitDown(table));
  }

  /**
   * The tables at which the player wants to be: all those of the server, and those of the own tournaments. Who has entries to a
   * fast-fold pool doesn't watch it.
   */
  private get places(): Place[] {
    const { tables, tournaments } = this.phone.practice.world;
    return [
      ...tables
        .filter(each => each.entryId || !tables.some(own => own.entryId && own.settings === each.settings))
        .map(({ entryId, settings: { id } }) => ({ id, entryId })),
      ...tournaments.flatMap(({ end, field, settings }) =>
        field
          .of(this.phone.account)
          .flatMap(({ id, tableId }) =>
            tableId && !end ? { id: tableId, entryId: id, tournamentId: settings.id } : [],
          ),
      ),
    ];
  }

  private isAt({ id, entryId, tournamentId }: Place): boolean {
    return !!services.networks.getTable(withEntry(id, entryId), tournamentId);
  }

  /** The player has no seat in the table's tournament any more. */
  private isOver({ tournamentId, entryId }: HubTable): boolean {
    return (
      !!tournamentId &&
      !this.places.some(place => place.tournamentId === tournamentId && place.entryId === entryId)
    );
  }

  /** For the next tournament of each kind, once the last one is over for the player. */
  private register(lobby: LobbyNetwork): void {
    const { phone } = this;
    const { tournaments } = phone.practice.world;
    for (const { status, settings } of tournaments) {
      const mine = tournaments.some(
        ({ field, end, settings: { name } }) =>
          name === settings.name && !end && field.of(phone.account).some(entry => !field.placeOf(entry)),
      );
      if (status === 'REGISTERING' && !mine)
        lobby.registerTournamentPlayer(
          settings.id,
          'BALANCE',
          settings.type,
          undefined,
          settings.entries?.most,
        );
    }
  }

  private sitDown(table: TableNetwork): TablePlayer {
    const onTurn = (player: TablePlayer, turn: Turn, answer: () => void) => {
      if (this.phone.line.isQuiet && player.isUpToDate) {
        this.referee.compare(table);
        this.compared.add(player);
      }
      this.follow = () => this.referee.follow(table, turn);
      answer();
      this.follow = undefined;
    };
    return new TablePlayer(table, this.random, onTurn, what => this.phone.note(`~ ${what}`));
  }
}
