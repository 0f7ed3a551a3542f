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
/** Time in seconds in which a new hand must begin at each table after a trouble. */
const PATIENCE = 120;

interface Place {
  id: string;
  entryId?: string | undefined;
  tournamentId?: string;
}

/** A player who plays at all tables of the server, and always comes back. */
export class Regular {
  seats: TablePlayer[] = [];
  readonly referee: Referee;
  /** Seats that had the same state as the server since the last trouble. */
  private readonly compared = new Set<TablePlayer>();
  /** Checks the next answer that is sent. */
  private follow: (() => () => void) | undefined;

  constructor(
    private readonly phone: Phone,
    private readonly random: Random,
  ) {
    this.referee = new Referee(phone);
    phone.line.onSend = frame => {
      // These requests don't answer the turn: a new state, if the client doesn't trust the turn, and a look
      // at the cards.
      if (/^<(JoinTable|SeeCards)/.test(frame)) return undefined;
      const { follow } = this;
      this.follow = undefined;
      return follow?.();
    };
  }

  /**
   * Plays until each table had the same state as the server, and a new hand has begun there. If necessary,
   * logs in and opens the tables again.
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
   * All places where the player wants to be: the tables of the server, and those of their tournaments. A
   * player who has an entry in a fast-fold pool doesn't watch it.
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

  /** True if the player has no seat in this tournament any more. */
  private isOver({ tournamentId, entryId }: HubTable): boolean {
    return (
      !!tournamentId &&
      !this.places.some(place => place.tournamentId === tournamentId && place.entryId === entryId)
    );
  }

  /** Registers for the next tournament of each kind when the last one is over for the player. */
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
