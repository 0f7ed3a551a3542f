import { toAmount } from '../money';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import { tellInLobby } from '../Site';
import { xml } from '../xml';
import type { Entry } from './Entry';
import { tableOpening } from './messages';
import type { TournamentState } from './TournamentState';
import type { TournamentTable } from './TournamentTable';

/**
 * The tables of a tournament. Seats the players, balances the tables and closes tables that are not needed.
 */
export class Floor {
  readonly tables: TournamentTable[] = [];
  /** The larger table for the last players. */
  private finalTable: TournamentTable | undefined;
  private opened = 0;
  private mixed = 0;

  constructor(
    private readonly tournament: TournamentState,
    private readonly makeTable: (number: number, seats: number) => TournamentTable,
  ) {}

  tableOf({ tableId }: Entry): TournamentTable | undefined {
    return this.tables.find(({ id }) => id === tableId);
  }

  /** Seats all waiting players. Guests come first, so that tests know their seats. */
  seatAll(): void {
    const { field, settings } = this.tournament;
    const waiting = field.alive.filter(({ tableId }) => !tableId);
    while (this.tables.length * settings.seats < field.remaining) this.open();
    for (const entry of waiting.toSorted((a, b) => Number(!a.account) - Number(!b.account))) {
      const table = this.placeFor(entry) ?? this.open();
      if (!this.merge(entry, table)) table.add(entry);
    }
  }

  /** Tells a guest's client to open the entry's table. */
  call(entry: Entry, formerId?: string): void {
    const { account, tableId } = entry;
    if (account && tableId)
      tellInLobby(this.tournament.site, account, tableOpening(this.tournament, entry, formerId));
  }

  /** Balances the tables. Only players from `table` move, because it is between two hands. */
  balance(table: TournamentTable): void {
    const { field, settings } = this.tournament;
    if (settings.shootout) return this.gatherWinners();
    if (settings.finalSeats && this.tables.length > 1 && field.remaining <= settings.finalSeats) {
      this.finalTable ??= this.open(settings.finalSeats);
      if (table !== this.finalTable) this.close(table, this.finalTable);
      return;
    }
    const others = this.tables.filter(each => each !== table);
    const fewest = () => Math.min(...others.map(each => each.playerCount));
    const spare = others.length > 0 && others.length * settings.seats >= field.remaining;
    if (spare && table.playerCount > fewest()) return;
    if (spare) return this.close(table);
    // Move house players before guests.
    const movers = table.entries.toSorted((a, b) => Number(!a.account) - Number(!b.account));
    while (table.playerCount > fewest() + 1) this.move(movers.pop()!, table);
  }

  /** True while the final table waits for other players. */
  isGathering(table: TournamentTable): boolean {
    return table === this.finalTable && this.tables.length > 1;
  }

  /** Brings the winners of a shootout together once every table has one. */
  private gatherWinners(): void {
    const { field, settings } = this.tournament;
    if (this.tables.some(({ busy, playerCount }) => busy || playerCount > 1)) return;
    while (this.tables.length > 1 && (this.tables.length - 1) * settings.seats >= field.remaining)
      this.close(this.tables.at(-1)!);
  }

  /** Shuffles the house players of these tables. */
  mix(tables: readonly TournamentTable[]): void {
    const places = tables.flatMap(table =>
      table.seats.flatMap((entry, seat) => (entry && !entry.account ? [{ table, seat, entry }] : [])),
    );
    const { site, settings } = this.tournament;
    const random = new Random(`${site.seed}/${settings.id}/${++this.mixed}`);
    for (const [at, entry] of random.shuffled(places.map(place => place.entry)).entries()) {
      const { table, seat } = places[at]!;
      entry.tableId = table.id;
      table.seats[seat] = entry;
    }
  }

  private close(table: TournamentTable, target?: TournamentTable): void {
    this.tables.splice(this.tables.indexOf(table), 1);
    for (const entry of table.entries) this.move(entry, table, target);
    const next = target ?? this.tables[0]!;
    const order = new Refusal('034', 'The table is closed.', { NextTable: next.id }).toXml();
    // A player who already has another entry at the next table does not need to open it.
    for (const { account } of table.viewers)
      table.dismiss(account, next.seatedOf(account) ? '<CloseTable/>' : order);
  }

  private open(seats = this.tournament.settings.seats): TournamentTable {
    const table = this.makeTable(++this.opened, seats);
    this.tables.push(table);
    return table;
  }

  /** Returns the table with the fewest players. Prefers tables without another entry of the same player. */
  private placeFor({ account }: Entry, but?: TournamentTable): TournamentTable | undefined {
    const taken = (table: TournamentTable) => Number(!!account && table.seatOf(account) >= 0);
    return this.tables
      .filter(table => table !== but && table.seats.includes(undefined))
      .toSorted((a, b) => taken(a) - taken(b) || a.playerCount - b.playerCount)[0];
  }

  private move(entry: Entry, from: TournamentTable, to = this.placeFor(entry, from)!): void {
    const twin = entry.account && to.seatedOf(entry.account);
    const order = new Refusal('034', 'You have been moved to another table.', {
      NextTable: to.id,
      NextEntry: entry.id,
    });
    const told = from.dismiss(entry.account, twin ? '<CloseTable/>' : order.toXml());
    from.remove(entry);
    if (this.merge(entry, to)) return;
    to.add(entry);
    if (!told) this.call(entry, from.id);
  }

  /**
   * Merges an entry into another entry of the same player at this table, because nobody may have two seats.
   * Its chips and bounty are added to the other one. Returns false if there is none.
   */
  private merge(entry: Entry, table: TournamentTable): boolean {
    const seat = entry.account ? table.seatOf(entry.account) : -1;
    const twin = table.seats[seat];
    if (!twin) return false;
    const source = { sourceEntry: entry.number, sourceKnockoutBounty: toAmount(entry.bounty) };
    const stacks = { sourceStack: toAmount(entry.stack), targetStack: toAmount(twin.stack) };
    const { nickname } = twin.profile;
    table.tell(
      xml('TournamentPlayerMerged', { seat, nickname, targetEntry: twin.number, ...source, ...stacks }),
    );
    const inHand = table.dealer.hand?.player(seat);
    // Chips that arrive during a hand can't be used in it.
    if (inHand) inHand.aside += entry.stack;
    twin.stack += entry.stack;
    twin.bounty += entry.bounty;
    entry.stack = entry.bounty = 0;
    twin.merged.push(entry, ...entry.merged);
    this.tournament.field.rank(entry);
    return true;
  }
}
