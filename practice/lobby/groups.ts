// Groups of similar tables, which the lobby shows as one entry. A player who waits for a group is on the
// waiting lists of its tables.
import type { Account } from '../accounts/Account';
import { fromAmount } from '../money';
import { Refusal } from '../Refusal';
import { tellInLobby } from '../Site';
import type { Answer, Answers, Session } from '../sockets/Session';
import { liveliness } from '../table/messages';
import type { Table } from '../table/Table';
import { groupOf } from '../table/TableSettings';
import type { World } from '../World';
import { type Element, xml } from '../xml';
import { kindOf } from './rows';

/**
 * Leaves out the tables of single fast-fold entries, which have an entryId. Only tables that are
 * open to everyone count as part of a group.
 */
const tablesOf = (world: World, id: string | undefined): Table[] =>
  world.tables.filter(({ settings, entryId }) => !entryId && groupOf(settings) === id);

/**
 * The given table is normally in the result too, so callers that look for another one must skip
 * it.
 */
export const tablesLike = (world: World, table: Table): Table[] => tablesOf(world, groupOf(table.settings));

/**
 * Number turns true into 1 and false into 0, so this both adds up amounts and counts the tables
 * that meet a condition.
 */
const sum = (tables: readonly Table[], count: (table: Table) => number | boolean): number =>
  tables.reduce((all, table) => all + Number(count(table)), 0);

/**
 * Counts places on lists, not people. A player on three waiting lists adds 3 to both numbers.
 */
const waits = (tables: readonly Table[], account: Account) => ({
  all: sum(tables, ({ waiting }) => waiting.length),
  mine: sum(tables, ({ waiting }) => waiting.includes(account)),
});

/**
 * Needs at least one table, because the first one supplies the name and kind for all. With four
 * tables and a seat at one of them, three are still available, and full tables count among those.
 */
export function groupRow(tables: readonly Table[], viewer: Account): string {
  const first = tables[0]!;
  const { all, mine } = waits(tables, viewer);
  const myTables = sum(tables, table => table.seatOf(viewer) >= 0);
  return xml('TableGroup', {
    id: groupOf(first.settings),
    name: first.settings.name,
    ...kindOf(first),
    ...liveliness(first),
    players: sum(tables, ({ playerCount }) => playerCount),
    wait: all,
    myWait: mine,
    myTables,
    maxAvailableTables: tables.length - myTables,
  });
}

/**
 * Never returns an empty list, which is why the callers can use the first table without a check.
 */
function findGroup({ world }: Session, { attributes }: Element): Table[] {
  const tables = tablesOf(world, attributes.id);
  if (tables.length === 0) throw new Refusal('030', 'There are no tables like this.');
  return tables;
}

/**
 * Checks the group's password and returns its tables. Tables with a free seat and the most players come
 * first.
 */
function enter(session: Session, request: Element): Table[] {
  const tables = findGroup(session, request);
  for (const table of tables) table.checkPassword(session.account, request.attributes.password);
  // A full table is worth -1 and so comes after an empty one, which is worth 0. Open tables with 5
  // and 3 players and a full one come out in just that order. Tables of equal worth keep their
  // order in the world.
  const worth = (table: Table) => (table.hasFreeSeat ? table.playerCount : -1);
  return tables.toSorted((a, b) => worth(b) - worth(a));
}

/**
 * A missing, zero or unreadable number means one table. If more are asked for than there are, the
 * result is simply shorter.
 */
const wanted = (tables: Table[], { attributes }: Element) =>
  tables.slice(0, Math.max(1, Number(attributes.numbers) || 1));

/**
 * Only opens the best table. The player doesn't get a seat by this.
 */
const open: Answer = (session, request) =>
  enter(session, request)[0]!.openingXml(request.attributes.uiReferrer);

/**
 * Tells the lobby how many waiting lists the player has joined or left. A table that asked receives the
 * updated group.
 */
function tellWaits(session: Session, tables: Table[], before: number): string | void {
  const { world, account, place } = session;
  const { all, mine } = waits(tables, account);
  const id = groupOf(tables[0]!.settings);
  // The change is the new count minus the old one, so leaving three lists gives -3. The old count
  // must be taken before any list changes.
  tellInLobby(world, account, xml('TableGroupWaitingListUpdate', { id, total: all, change: mine - before }));
  if (place === 'table') return groupRow(tables, account);
}

export const GROUP_ANSWERS: Answers<Session> = {
  ObserveTableGroup: open,
  OpenTablesGroup: open,
  PutPlayerAtTablesGroup: (session, request) => {
    const { world, account } = session;
    const { id, buyIn, uiReferrer, buyChipsAtThisTable } = request.attributes;
    // Returns 1 for the table that sent the request and 0 for others, so it works both as a sort
    // key and as a condition.
    const here = (table: Table) => Number(table.settings.id === session.id);
    // Puts the player's current table first. The sort is stable, so the others keep the order from
    // enter.
    const tables = enter(session, request).toSorted((a, b) => here(b) - here(a));
    // The amount is paid at each table, not shared between them.
    const amount = fromAmount(buyIn) ?? 0;
    // A table where the player already sits only fits if it is the current one and the request
    // asks for chips there.
    const fit = tables.filter(table =>
      table.seatOf(account) < 0 ? table.hasFreeSeat : buyChipsAtThisTable && here(table),
    );
    // Full tables can't seat the player now, but they count for the waiting list. If three tables
    // are wanted, one fits and one is full, the spots left are 2 - 1 = 1.
    const full = tables.filter(table => table.seatOf(account) < 0 && !table.hasFreeSeat);
    if (fit.length + full.length === 0)
      throw new Refusal('030', 'You already have a seat at all of these tables.');
    // The client offers the waiting list for seats that are not available.
    const spotsLeft = wanted([...fit, ...full], request).length - wanted(fit, request).length;
    for (const table of wanted(fit, request)) {
      if (table.seatOf(account) < 0) table.join(account, amount);
      else table.buyChips(account, amount);
      // The current table is already open at the client, so only the others need an opening
      // message, which goes through the lobby.
      if (!here(table)) tellInLobby(world, account, table.openingXml(uiReferrer));
    }
    return xml('PutPlayerAtTablesGroupResult', { groupId: id, spotsLeft });
  },
  JoinTablesGroupWaitingList: (session, request) => {
    const { account } = session;
    const tables = enter(session, request);
    // Must be read before joining, or the change that tellWaits reports would be 0.
    const { mine } = waits(tables, account);
    // Skips tables where the player sits or already waits, so nobody is put on the same list
    // twice.
    const others = tables.filter(table => table.seatOf(account) < 0 && !table.waiting.includes(account));
    if (others.length === 0)
      throw new Refusal('030', 'You are already playing or waiting at all of these tables.');
    for (const table of wanted(others, request)) table.joinWaitingList(account);
    return tellWaits(session, tables, mine);
  },
  LeaveTableGroupWaitingList: (session, request) => {
    // Leaving needs no password, so this uses findGroup and not enter.
    const tables = findGroup(session, request);
    const { mine } = waits(tables, session.account);
    for (const table of tables) table.leaveWaitingList(session.account);
    // Without a place on any list nothing has changed, and the lobby is not told.
    return mine > 0 ? tellWaits(session, tables, mine) : undefined;
  },
  GetTableGroupWaitingListState: (session, request) => {
    // Only reads the lists, and asks for no password either.
    const { all, mine } = waits(findGroup(session, request), session.account);
    return xml('TableGroupWaitingListsState', {
      id: request.attributes.id,
      myEntries: mine,
      totalEntries: all,
    });
  },
};
