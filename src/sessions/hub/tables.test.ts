/*
 * Checks how a `PokerNetworks` hub keeps its list of tables and decides which one is in front. The
 * tables are fakes without a server: the tests set their flags and emit their events by hand.
 * Typically a test opens some tables, lets one of them emit `SET_TABLE_ID` with a request, and
 * compares the list with a short text such as `1@7* (2)`. The later parts cover tables that open
 * late, stopped tables, the choice of the most urgent table, and the lobby during a logout.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { SimpleCall } from '../../core/events/SimpleCall';
import { TableNetworkCall } from '../../net/connection/NetworkCall';
import { holdServices } from '../../services/NetworkServices';
import { NotificationManager } from '../../services/notices/NotificationManager';
import { AwardsManager } from '../../services/players/AwardsManager';
import { SessionService } from '../../services/session/SessionService';
import { WebSessionAction } from '../../services/session/WebSessionAction';
import { LobbyNetworkCall, type OpenTableRequest } from '../lobby/LobbyNetworkCall';
import { ConnectionMakers, type HubTable } from './connections';
import { PokerNetworks } from './PokerNetworks';
import { mostUrgent } from './tableChoice';

/**
 * Has just the members that these tests need. The maker casts it to `HubTable`, so the type
 * checker won't tell when the hub starts to use a member that is missing here.
 */
class Table extends EventCaller {
  opened = true;
  readonly connected = true;
  actionTimer = { running: false };
  closed = false;

  constructor(
    public tableId: string,
    readonly tournamentId: string,
  ) {
    super();
  }

  get entryId() {
    // "1@7" gives "7", and "1" gives undefined. As a getter, it follows each `reseat`.
    return this.tableId.split('@')[1];
  }

  enter() {}

  reseat(tableId: string) {
    this.tableId = tableId;
  }

  close() {
    // Sets the flag without an event, so the hub learns of it when it next looks at the table.
    // Until then the table stays in the list, in brackets.
    this.closed = true;
  }
}

let hub: PokerNetworks;
let session: SessionService;

vi.stubGlobal('console', { ...console, log: () => undefined });

beforeEach(() => {
  holdServices({
    awards: new AwardsManager(),
    notifications: new NotificationManager(),
  });
  // The slot is filled before each test because `openLate` replaces the maker with one for
  // unopened tables.
  ConnectionMakers.table.fill(
    (_url, _session, id, _referrer, tournament) => new Table(id, tournament) as unknown as HubTable,
  );
  session = new SessionService();
  hub = new PokerNetworks(session);
});

/**
 * Opens the tables in the given order. The first one gets the star, as the expected pictures below
 * show.
 */
const open = (...ids: string[]) =>
  ids.map(id => {
    const table = hub.openTable(id)!;
    table.callEvent('open');
    return table;
  });
/**
 * The request comes from the first table in the list, whichever table it is about. With no open
 * table this throws.
 */
const order = (request: OpenTableRequest) => hub.tables[0]!.callEvent(TableNetworkCall.SET_TABLE_ID, request);

/** Lists the tables. The selected one has a star, closed ones are in brackets. */
const picture = () =>
  hub.tables
    .map(
      table =>
        (table.closed ? `(${table.tableId})` : table.tableId) + (table === hub.selectedTable ? '*' : ''),
    )
    .join(' ');

// Each row has the open tables, the request and the expected picture. If the previous table is in
// front and the new id is open too, the front one takes the id and the other is closed: "2* (2)".
// If a third table is in front, the previous one is closed instead: "3* (1) 2".
it.each([
  ['1', { tableId: '1@7' }, '1@7*'],
  ['1@7', { tableId: '1' }, '1@7* 1'],
  ['1', { tableId: '2', selectTable: true }, '1 2*'],
  ['1', { tableId: '2', prevTableId: '1' }, '2*'],
  ['1 2', { tableId: '2', prevTableId: '1' }, '2* (2)'],
  ['3 1 2', { tableId: '2', prevTableId: '1' }, '3* (1) 2'],
  ['3 2@a 2@b', { tableId: '2@c', prevTableId: '9', priorityEntryId: 'a' }, '3* 2@c 2@b'],
  // Another tournament has an entry with the same number.
  ['3 9@1 2@1', { tableId: '2', prevTableId: '2@1', priorityEntryId: '1' }, '3* 9@1 2'],
  ['3', { tableId: '2', prevTableId: '1' }, '3* 2'],
])('with %s open, %j gives %s', (before, request, after) => {
  open(...before.split(' '));
  order(request);
  expect(picture()).toBe(after);
});

// The request is sent by the closed table 1. A closed table can't take a new id, so a new
// connection replaces it at the end of the list: "3 1*" even when the id stays the same.
it.each([
  ['1', { tableId: '2', prevTableId: '1' }, '3 2*'],
  ['3', { tableId: '2', prevTableId: '1' }, '3* 2'],
  ['1', { tableId: '1' }, '3 1*'],
])('with table 1 closed and %s shown, %j gives %s', (shown, request, after) => {
  const [closed] = open('1', '3');
  hub.selectTableById(shown);
  closed!.close();
  order(request);
  expect(picture()).toBe(after);
});

it('leads the player to the table that they wait for, even if it replaces the closed one in front', () => {
  const [closed] = open('1', '3');
  closed!.close();
  // Table 2 isn't open yet, so the hub has to remember this choice until the request below
  // arrives.
  hub.selectTableById('2', '', false, true);
  const led = vi.fn();
  hub.addEvent(LobbyNetworkCall.OPEN_TABLE, led);
  order({ tableId: '2', prevTableId: '1' });
  expect(led).toHaveBeenCalledOnce();
});

it('ignores a swipe that ends at a removed table', () => {
  const [, closed] = open('1', '3');
  closed!.close();
  // A new connection with the same id takes the place of `closed`, which is then no longer in the
  // list.
  order({ tableId: '3' });
  // If the hub accepted the removed object, no listed table would have the star, and the picture
  // would be "1 3".
  hub.selectTable(closed!);
  expect(picture()).toBe('1* 3');
});

it("changes a watched table to the player's seat, once", () => {
  open('1@watch');
  hub.waitForSwap('1@watch');
  order({ tableId: '1@7' });
  // The first request has used up the wait for the swap, so this one opens a second table instead
  // of changing the first again.
  order({ tableId: '1@8' });
  expect(picture()).toBe('1@7* 1@8');
});

// Table 1 stays in the list in both rows. Only the place in front passes to table 3, and only if
// table 1 had it.
it.each([
  [0, '1 2 3*'],
  [1, '1 2* 3'],
])('a new table replaces the followed table 1, unless another one is in front', (shown, after) => {
  open('1', '2');
  hub.followTable(hub.tables[0]);
  hub.selectedTable = hub.tables[shown];
  order({ tableId: '3' });
  expect(picture()).toBe(after);
});

it('selects the next table of the requested tournament, but not of another one', () => {
  open('1');
  hub.selectTableById('2', 'Cup');
  // The choice of "Cup" survives this table of another tournament. Table 4 then fulfils it,
  // although the requested id was 2.
  order({ tableId: '3', tournamentId: 'Open' });
  expect(picture()).toBe('1* 3');
  order({ tableId: '4', tournamentId: 'Cup' });
  expect(picture()).toBe('1 3 4*');
});

it('selects the neighbour of a stopped table', () => {
  open('1', '2', '3');
  hub.selectTable(hub.tables[1]!);
  // Stops the selected table, then takes the picture. The right neighbour follows table 2; table 3
  // has none, so the left one follows it.
  const pictures = [0, 1, 2].map(() => (hub.stopTable(hub.selectedTable!), picture()));
  expect(pictures).toEqual(['1 3*', '1*', '']);
});

describe('a table that is still opening', () => {
  const openLate = (id: string) => {
    // This maker stays in the slot until the next test, so tables opened later in the same test
    // are unopened, too.
    ConnectionMakers.table.fill(() => Object.assign(new Table(id, ''), { opened: false }) as never);
    return hub.openTable(id) as unknown as Table;
  };
  const arrive = (table: Table) => {
    // Set before the event, so that listeners already find the table opened.
    table.opened = true;
    table.callEvent('open');
  };

  it.each<[string, () => unknown, string]>([
    ['comes to the front when it opens', () => {}, '1 2 3*'],
    ['stays in the background after a later choice', () => hub.selectTableById('2'), '1 2* 3'],
    ['comes to the front if the selected table has gone', () => hub.stopTable(hub.tables[0]!), '2 3*'],
  ])('%s', (_what, happen, after) => {
    open('1', '2');
    const late = openLate('3');
    hub.selectTableById('3');
    expect(picture()).toBe('1* 2 3');
    happen();
    arrive(late);
    expect(picture()).toBe(after);
  });

  it('is in the lists of the strip and the page before it comes to the front', () => {
    const events: string[] = [];
    for (const type of ['added', 'select']) hub.addEvent(type, () => events.push(type));
    arrive(openLate('1'));
    expect(events).toEqual(['added', 'select']);
  });

  it('comes to the front as a new connection if the first one was interrupted', () => {
    open('1');
    const late = openLate('3');
    hub.selectTableById('3');
    // No event tells the hub of this. It must notice the flag when the table is opened again, and
    // carry the earlier choice over to the new connection.
    Object.assign(late, { interrupted: true });
    arrive(openLate('3'));
    expect(picture()).toBe('1 3*');
  });

  it('comes to the front if it replaces the closed table in front', () => {
    const [closed] = open('1', '2');
    const late = openLate('3');
    hub.replaceTable(closed!, late as never);
    // Table 3 can't be shown before it opens, so table 2 fills in for the closed one.
    expect(picture()).toBe('2* 3');
    arrive(late);
    expect(picture()).toBe('2 3*');
  });

  it('stays in the background if another table opens first', () => {
    const [late, other] = [openLate('1'), openLate('2')];
    arrive(other);
    arrive(late);
    expect(picture()).toBe('1 2*');
  });

  it.each(['interrupted', 'close'])('is removed if it fails with "%s", but an opened table stays', how => {
    const [opened] = open('1');
    const late = openLate('2');
    // Both tables get the same event, but only the one that has never opened is removed.
    for (const table of [opened!, late]) table.callEvent(how);
    expect(picture()).toBe('1*');
  });
});

// The first two columns only complete the title. The request comes from table 5, and the entry "a"
// of the same tournament links it to table 1@a.
it.each([
  ['the list shows at another table', 'has closed', true, undefined],
  ['the list shows at another table', 'still waits for its connection', false, undefined],
  ['comes from a table that the client has missed', 'still waits for its connection', false, '9@a'],
])('an entry that %s replaces the table that %s', (_how, _what, closes, prevTableId) => {
  hub.openTable('1@a', '', 'Cup')!.callEvent('open');
  open('5');
  if (closes) hub.tables[0]!.close();
  const order = { tableId: '2@a', tournamentId: 'Cup', ...(prevTableId && { prevTableId }) };
  hub.tables[1]!.callEvent(TableNetworkCall.SET_TABLE_ID, order);
  // Sorted, because the place in the list doesn't matter here.
  expect(picture().split(' ').toSorted().join(' ')).toBe('2@a* 5');
});

it('hides the notice that leads to the tables when the last table stops', () => {
  const hidden: string[] = [];
  hub.addEvent('hideNotification', (_type, _hub, { id }) => hidden.push(id));
  open('1', '2');
  hub.stopTable(hub.tables[0]!);
  expect(hidden).toEqual([]);
  // Table 2 has moved to the first place, so the same expression now stops the last table.
  hub.stopTable(hub.tables[0]!);
  expect(hidden).toEqual(['tournament|active']);
});

// A "b" marks a used time bank. A time that starts with 0 or contains "over" belongs to a stopped
// timer, so "0b" is skipped and "9000b" wins over "1000". Equal times keep their order, so the
// first 4000 wins. If no timer runs, the first table is returned.
it.each([
  ['0 0', 0],
  ['0 9000 4000 4000', 2],
  ['1000 9000b 0b', 1],
  ['1000over 9000', 1],
])('with %s left in the turns, the most urgent table is number %s', (times, index) => {
  const tables = times.split(' ').map(time => ({
    actionTimer: {
      currentTime: parseInt(time),
      bankUsed: time.endsWith('b'),
      running: !/^0|over/.test(time),
    },
  }));
  expect(mostUrgent(tables)).toBe(tables[index]);
});

it('a lobby that a page opens during the logout is closed before the next player', () => {
  hub.openLobby();
  session.callEvent(SimpleCall.ACTION, { action: WebSessionAction.LOGOUT_STARTED });
  // This lobby appears after the hub has handled the start of the logout, so the end of the logout
  // has to remove it.
  hub.openLobby();
  session.callEvent(SimpleCall.ACTION, { action: WebSessionAction.LOGGED_OUT });
  expect(hub.lobby).toBeUndefined();
});
