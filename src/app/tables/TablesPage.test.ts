// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { InteractionNode } from '../../dialogs/layer/InteractionNode';
import { BackList } from '../../display/input/BackList';
import { FocusList } from '../../display/input/FocusList';
import { Hotkeys } from '../../display/input/Hotkeys';
import { letsTapPass } from '../../display/input/letTapPass';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Resolution } from '../../display/stage/Resolution';
import { Content } from '../../framework/components/Content';
import { useTestStage } from '../../framework/components/testStage';
import { holdServices } from '../../services/NetworkServices';
import { NotificationManager } from '../../services/notices/NotificationManager';
import { AwardsManager } from '../../services/players/AwardsManager';
import { SessionService } from '../../services/session/SessionService';
import { ConnectionMakers, type HubTable } from '../../sessions/hub/connections';
import { PokerNetworks } from '../../sessions/hub/PokerNetworks';
import type { IApplication } from '../../shell/pages/IApplication';
import { WaitingReasons } from '../root/WaitingReasons';
import { TablesSelector } from '../strip/TablesSelector';
import { TablesPage } from './TablesPage';

/**
 * The connection that the hub gets for a table in these tests. Its fields are plain and writable,
 * so a test sets a flag first and then raises the matching event itself; nothing here changes
 * state on its own except `close`.
 */
class Table extends EventCaller {
  opened = true;
  connected = true;
  interrupted = false;
  closed = false;
  tournamentId = '';
  readonly details = { gameType: 'TEXAS_HOLDEM' };
  readonly status = { mySeat: 0, activeSeats: [] as number[], seatsInGame: [] as number[] };
  readonly actionTimer = Object.assign(new EventCaller(), {
    running: false,
    currentTime: 0,
    bankAsked: false,
    bankActive: false,
  });
  readonly requests = { actionLeaveTable: vi.fn() };
  constructor(readonly tableId: string) {
    super();
  }
  enter() {}
  pause() {}
  resume() {}
  /**
   * The flag is set before the event, so a listener that calls `close` again returns at once, and
   * the event is raised once per table.
   */
  close() {
    if (this.closed) return;
    this.closed = true;
    this.callEvent('close');
  }
}

/**
 * A controller without graphics. The page sees the same fields and events as with a real one, but
 * it is built synchronously, so no test has to wait for a table to load.
 */
class Game extends InteractiveContainer {
  net: unknown;
  external: { makeCall(name: string): void } | undefined;
  active = false;
  closed = false;
  initialized = false;
  stateIsLoaded = false;
  /**
   * `isDialogOpened` returns false, so an open result dialog never delays the removal of a
   * finished table here. Only the state of the connection decides.
   */
  readonly interaction = { showDialog: vi.fn(), isDialogOpened: () => false };
  externalAction() {}
  updateTheme() {}
  clearDistributors() {}
  /**
   * Both flags must be true before "complete" is raised, because the page's listener reads
   * `stateIsLoaded` at once to decide whether its creation is finished. `net` is already set: the
   * page assigns it before the deck can build the table.
   */
  initialize() {
    this.initialized = this.stateIsLoaded = true;
    built.push((this.net as Table).tableId);
    this.callEvent('complete');
  }
}

/**
 * Controllers in the order of their creation. Removed ones stay in the list, so an index remains
 * valid for the whole test, but it is not an index into the deck: a table that replaces the first
 * one is `games[1]`.
 */
const games: Game[] = [];
/** Ids of the tables that have been built, in this order. */
const built: string[] = [];
vi.stubGlobal('console', { ...console, log: () => undefined });
// Vitest moves this call above the imports. That works because the factory touches `Game` and
// `games` only when `createController` is called, long after both exist.
vi.mock('./controllers', () => ({
  createController: () => {
    games.push(new Game());
    return games.at(-1);
  },
}));

class Page extends TablesPage {
  protected override build() {
    this.addChild(
      Object.assign(new Content(), { name: 'gameContent' }),
      Object.assign(new InteractionNode(), { name: 'interaction' }),
    );
    this.walkChildren();
  }
  protected override recreateLayout() {}
}

let stage: ReturnType<typeof useTestStage>;
let hub: PokerNetworks;
/**
 * The page is told of a turn by the "switch" event, but takes the table from `activeId`. So
 * `activeId` has to be set before the event is raised.
 */
const turns = Object.assign(new EventCaller(), { activeId: '' });

beforeEach(() => {
  // Setting the length empties the same arrays that the mocked factory and `Game` write to.
  games.length = built.length = 0;
  turns.activeId = '';
  // Installed before a page exists, so that the delays of the deck and the interval that builds
  // hidden tables advance only when a test moves the clock.
  vi.useFakeTimers();
  stage = useTestStage();
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
  vi.spyOn(Resolution, 'focus', 'get').mockReturnValue(new FocusList(stage));
  holdServices({
    awards: new AwardsManager(),
    notifications: new NotificationManager(),
    actionTimerService: turns as never,
  });
  // Replaces the makers of all kinds of tables, so whichever one the hub picks, it gets a `Table`
  // with just the id.
  ConnectionMakers.table.fill((_url, _session, id) => new Table(id) as unknown as HubTable);
  hub = new PokerNetworks(new SessionService());
  holdServices({ networks: hub });
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
});

/** Opens these tables, and shows the page with the first one in front. */
function show(ids: string) {
  const strip = new TablesSelector();
  strip.configurate();
  const waits = new WaitingReasons();
  const notification = { hideNotification: vi.fn(), showNotification: vi.fn() };
  const application = {
    tablesSelector: strip,
    setWaiting: waits.set.bind(waits),
    notification,
    system: new EventCaller(),
  };
  const page = new Page();
  page.application = application as unknown as IApplication;
  stage.addChild(page);
  // Each character is the id of one table: '123' opens three. They open before `create`, so the
  // page finds them when it configures its tables.
  const tables = [...ids].map(open);
  page.create();
  // Without an open table the page isn't created yet, and stays unstarted. Tests that call
  // `show('')` therefore run without the build interval and the listeners of `start`.
  if (page.created) page.start();
  return { page, strip, waits, tables, notification };
}

const arrive = (table: Table) => {
  table.opened = true;
  table.callEvent('open');
};

/**
 * The hub lists such a table, but the page skips it until `arrive` sets `opened` and raises the
 * event.
 */
const openLate = (id: string) => Object.assign(hub.openTable(id)!, { opened: false }) as unknown as Table;

function open(id: string): Table {
  const table = hub.openTable(id) as unknown as Table;
  table.callEvent('open');
  return table;
}

const select = (table: Table) => hub.selectTable(table as unknown as HubTable);

/**
 * Takes the index in `games`. If another removal is running, the page ignores the call, and the
 * `closed` flag is what lets it find this table afterwards.
 */
const close = (index: number) => {
  games[index]!.closed = true;
  games[index]!.external!.makeCall('closeWindow');
};

/** Animations don't run in these tests. */
const endSlide = (page: Page) => page['_switcher']!.eventListenerSwitched();

/**
 * Numbers of the visible controllers, counted from 1 in order of creation. They equal the ids only
 * if the tables were opened as '1', '2', '3'.
 */
const shown = () => games.flatMap(({ visible }, index) => (visible ? [index + 1] : []));

it('a player can leave a table from its replay, although this has just locked the page', () => {
  const { tables } = show('1');
  games[0]!.external!.makeCall('closePrepare');
  games[0]!.callEvent('action', { action: 'leaveTable' });
  expect(tables[0]!.requests.actionLeaveTable).toHaveBeenCalled();
});

// The columns are the action, the focused object, the Alt key and whether the browser is kept out.
// The last row has no focus, yet isn't kept, because its name begins with neither `client` nor
// `game`.
it.each([
  ['gameActiveButton1', null, false, true],
  ['gameActiveButton1', {}, false, false],
  ['gameActiveButton1', {}, true, true],
  ['coreMainAction', null, false, false],
])(
  'keeps %s from the browser, even if the table ignores keys, unless the player types (%j; Alt: %s)',
  (...row) => {
    const [action, focus, altKey, keeps] = row;
    show('1');
    games[0]!.clickable = false;
    Resolution.stage.focus = focus as never;
    const preventDefault = vi.fn();
    Hotkeys.status.callEvent('hotkey', { action, key: { altKey }, preventDefault });
    expect(preventDefault.mock.calls.length > 0).toBe(keeps);
  },
);

describe('the page', () => {
  it('opens as soon as one table is in front, and builds the others later', () => {
    const late = ['8', '9'].map(openLate);
    const { strip } = show('');
    expect(built).toEqual([]);
    arrive(late[1]!);
    expect(built).toEqual(['9']);
    for (const id of '23') open(id);
    arrive(late[0]!);
    expect([strip.selectedTable, built]).toEqual([late[1], ['9']]);
  });

  // Table 1 is in front and built at once; 400 ms is less than the interval of 500. Position 2.5
  // brings the table at index 3 into view, which builds 4. The next second builds nothing, because
  // the position differs from the selected index. Back at 0, the interval builds the first one
  // left, table 2.
  it('builds the hidden tables one after another, or when they become visible', () => {
    const { page } = show('1234');
    // The comma runs the step and then reads the list. The steps share one clock, so their order
    // in the array matters.
    const builtAfter = (act: () => unknown) => (act(), built.join(''));
    expect([
      builtAfter(() => vi.advanceTimersByTime(400)),
      builtAfter(() => (page.positions = 2.5)),
      builtAfter(() => vi.advanceTimersByTime(1000)),
      builtAfter(() => (page.positions = 0)),
      builtAfter(() => vi.advanceTimersByTime(500)),
    ]).toEqual(['1', '14', '14', '14', '142']);
  });

  // The last column counts notices. After the timeout the hub still has a table, so the player is
  // told that the server doesn't answer. An interrupted table leaves the hub empty, and the page
  // fails without that notice.
  it.each([
    ['fails after 15 seconds if no table opens', () => vi.advanceTimersByTime(15_000), 1],
    ['fails when the last table cannot be opened', (late: Table) => late.callEvent('interrupted'), 0],
  ])('%s', (_what, fail, notices) => {
    const late = openLate('1');
    const { page, notification } = show('');
    const failed = vi.fn();
    page.addEvent('failed', failed);
    vi.advanceTimersByTime(0);
    expect(failed).not.toHaveBeenCalled();
    fail(late);
    expect([failed.mock.calls.length, notification.showNotification.mock.calls.length]).toEqual([1, notices]);
  });

  it('shows a table whose connection failed while the player was in the lobby', () => {
    // The table is still `opened`, and that is all the page checks when it adds its tables.
    open('1').interrupted = true;
    show('23');
    expect([games.length, hub.tables.length]).toEqual([3, 3]);
  });

  it('brings a table to the front that was selected before it opened', () => {
    const { strip } = show('12');
    const late = openLate('3');
    hub.selectTableById('3');
    expect(strip.selectedTable?.tableId).toBe('1');
    arrive(late);
    expect([strip.selectedTable?.tableId, shown()]).toEqual(['3', [3]]);
  });

  it("hides the notice of a tournament's start when its table is in front", () => {
    const { notification, tables } = show('12');
    tables[1]!.tournamentId = '5';
    select(tables[1]!);
    expect(notification.hideNotification).toHaveBeenCalledWith('tournament5');
  });
});

describe('a tap on a mini table', () => {
  const tap = (strip: TablesSelector, index: number) => strip['_tables'][index]!.callEvent('mouseClick');

  it('shows its table, even if the connection to the lobby is lost', () => {
    const { page, strip, tables } = show('12');
    vi.spyOn(hub, 'lobby', 'get').mockReturnValue({ connected: false } as never);
    tap(strip, 1);
    expect([hub.selectedTable, strip.selectable]).toEqual([tables[1], false]);
    // Starting the page also makes the front table ignore touches for 450 ms. Without this wait,
    // the last value below would still be false.
    vi.advanceTimersByTime(450);
    endSlide(page);
    expect([shown(), strip.selectable, games[1]!.clickable]).toEqual([[2], true, true]);
  });

  it('opens the session options of the table in front, but not with the double tap that selected it', () => {
    const { page, strip } = show('12');
    const openPanel = vi.spyOn(strip as unknown as { openPanel(): void }, 'openPanel').mockReturnValue();
    tap(strip, 1);
    tap(strip, 1);
    endSlide(page);
    const passes = [0, 300].map(ms => (vi.advanceTimersByTime(ms), letsTapPass(strip['_tables'][1]!)));
    expect([passes, openPanel.mock.calls.length]).toEqual([[true, false], 0]);
    tap(strip, 1);
    expect(openPanel).toHaveBeenCalledOnce();
  });
});

describe('a turn at another table', () => {
  // Timer and `activeId` come first, because the page reads both while it handles the event.
  const begin = (table: Table) => {
    table.actionTimer.running = true;
    turns.activeId = table.tableId;
    turns.callEvent('switch', table.tableId);
  };
  // The page hears of the end through the setting of this timer, and compares the key with the id
  // of the selected table. The service reports nothing again.
  const end = (table: Table) => {
    Object.assign(table.actionTimer, { running: false, bankAsked: false });
    AppSettings.status.callEvent('refresh', [`ACTION_TIMER.${table.tableId}`]);
  };

  it('brings its table to the front, which ignores touches for 0.45 seconds', () => {
    const { page, strip, tables } = show('12');
    begin(tables[1]!);
    // The time to ignore touches starts when the slide ends, so these two seconds don't use it up.
    vi.advanceTimersByTime(2000);
    endSlide(page);
    // The waits add up: the samples are taken 0, 440 and 450 ms after the slide.
    const takes = [0, 440, 10].map(ms => (vi.advanceTimersByTime(ms), games[1]!.clickable));
    expect([strip.selectedTable, takes]).toEqual([tables[1], [false, false, true]]);
  });

  it.each([
    ['is running', { running: true }],
    ['has asked for the time bank', { bankAsked: true }],
  ])('waits for the end of the turn in front, which %s', (_what, turn) => {
    const { tables } = show('12');
    Object.assign(tables[0]!.actionTimer, turn);
    begin(tables[1]!);
    expect(hub.selectedTable).toBe(tables[0]);
    end(tables[0]!);
    expect(hub.selectedTable).toBe(tables[1]);
  });

  it('waits for the end of a replay, and for the page', () => {
    const { page, tables } = show('123');
    const replay = vi.spyOn(page['_replay']!, 'table', 'get').mockReturnValue(page['_deck'].shown);
    begin(tables[1]!);
    expect(hub.selectedTable).toBe(tables[0]);
    replay.mockRestore();
    page.stop();
    begin(tables[2]!);
    expect(hub.selectedTable).toBe(tables[0]);
    // `start` checks for a turn again. Table 2 has a running timer too, but `activeId` now names
    // table 3.
    page.start();
    expect(hub.selectedTable).toBe(tables[2]);
  });

  it('interrupts a slide to a table without a turn', () => {
    const { page, strip, tables } = show('123');
    strip.select(tables[1] as unknown as HubTable);
    begin(tables[2]!);
    endSlide(page);
    expect([hub.selectedTable, shown(), strip.selectable]).toEqual([tables[2], [3], true]);
  });

  it('changes nothing if the player has switched this off', () => {
    AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'false');
    const { tables } = show('12');
    begin(tables[1]!);
    expect(hub.selectedTable).toBe(tables[0]);
  });

  it('comes to the front after the removal of a table that the player left during their turn', () => {
    const { page, tables } = show('123');
    begin(tables[0]!);
    tables[2]!.actionTimer.running = true;
    // The turn ends with its table, and the next turn is reported.
    vi.spyOn(tables[0]!, 'destructor').mockImplementation(() => begin(tables[2]!));
    games[0]!.external!.makeCall('closePrepare');
    close(0);
    expect(hub.selectedTable).toBe(tables[1]);
    vi.advanceTimersByTime(500);
    endSlide(page);
    expect([hub.tables, hub.selectedTable, shown()]).toEqual([[tables[1], tables[2]], tables[2], [3]]);
  });
});

describe('a table that closes', () => {
  it('does not stop a slide to another table', () => {
    const { strip, tables } = show('123');
    strip.select(tables[2] as unknown as HubTable);
    // The right neighbour would be table 2, but the removal prefers the table that the hub has
    // selected.
    close(0);
    vi.advanceTimersByTime(600);
    expect([hub.selectedTable, strip.selectedTable, shown()]).toEqual([tables[2], tables[2], [3]]);
  });

  it('is removed, and so is another one that closed at the same time', () => {
    const { tables } = show('123');
    close(0);
    close(1);
    // The second call came during the first removal and was ignored. Each removal takes 500 ms,
    // and the second begins when the first has ended.
    vi.advanceTimersByTime(1000);
    expect([hub.tables, shown()]).toEqual([[tables[2]], [3]]);
  });

  it('is removed when a new connection replaces it', () => {
    const { page, strip, tables } = show('1');
    tables[0]!.close();
    const next = openLate('1');
    expect([strip.size, shown()]).toEqual([0, [1]]);
    arrive(next);
    // The old table is hidden by now, so it goes without an animation, after 1 ms.
    vi.advanceTimersByTime(10);
    expect([strip.selectedTable, shown(), page['_deck'].tables.length]).toEqual([next, [2], 1]);
  });

  it('is removed after a tournament once the result is read and another table is in front', () => {
    const { tables } = show('123');
    for (const index of [0, 1]) Object.assign(tables[index]!.status, { meRanked: true });
    Object.assign(tables[1]!, { unseenResult: {} });
    // Nothing goes yet: table 1 is in front, and the result of table 2 is unseen.
    vi.advanceTimersByTime(1000);
    expect(hub.tables.length).toBe(3);
    select(tables[2]!);
    vi.advanceTimersByTime(1000);
    expect(hub.tables).toEqual([tables[1], tables[2]]);
  });

  it('is removed after a rematch has begun, even if it closes after the new table has come to the front', () => {
    const { tables } = show('12');
    Object.assign(tables[0]!.status, { rematchAccepted: true });
    select(tables[1]!);
    vi.advanceTimersByTime(1000);
    expect(hub.tables.length).toBe(2);
    tables[0]!.close();
    vi.advanceTimersByTime(1000);
    expect([hub.tables, shown()]).toEqual([[tables[1]], [2]]);
  });

  it('locks nothing if another table has opened meanwhile', () => {
    const { waits } = show('1');
    games[0]!.external!.makeCall('closePrepare');
    expect(waits.locked).toBe(true);
    // With two tables, closing the first is an ordinary removal. Its end must release the waiting
    // state that was set while the table was the only one.
    open('2');
    close(0);
    vi.advanceTimersByTime(500);
    expect(waits.locked).toBe(false);
  });
});

describe('the last table', () => {
  /** Returns a list. When the page asks for the lobby, it receives the number of tables that the hub has. */
  function leave(page: Page): number[] {
    const left: number[] = [];
    page.addEvent('switch', () => {
      left.push(hub.tables.length);
      page.stop();
    });
    return left;
  }

  it('returns to the lobby, and leaves the strip empty', () => {
    const { page, strip } = show('1');
    const left = leave(page);
    // The lobby is requested before the hub drops the closed table, hence one table in `left` and
    // none afterwards.
    close(0);
    expect([left, hub.tables.length, strip.size]).toEqual([[1], 0, 0]);
  });

  it('makes a table that is still opening bring the page back', () => {
    const { page } = show('1');
    leave(page);
    const next = openLate('2');
    const ordered = vi.fn();
    hub.addEvent('openTable', ordered);
    close(0);
    expect(ordered.mock.calls).toEqual([['openTable', hub, next]]);
  });

  describe('without a connection stays', () => {
    const lobby = Object.assign(new EventCaller(), { connected: false, myGames: { hasActive: true } });
    // `void` matters: Vitest would call a function returned from this hook as its cleanup, and a
    // spy is a function.
    beforeEach(() => void vi.spyOn(hub, 'lobby', 'get').mockReturnValue(lobby as never));
    const lose = (lost: boolean) => vi.spyOn(hub, 'connectionRecoveryState', 'get').mockReturnValue(lost);

    it('until the lobby is back', () => {
      const { page, waits } = show('1');
      const left = leave(page);
      lose(true);
      games[0]!.external!.makeCall('closePrepare');
      close(0);
      vi.advanceTimersByTime(1000);
      // The player can tap the dialog about the connection.
      expect(games[0]!.interaction.showDialog.mock.lastCall?.[0].id).toBe('DialogConnection');
      expect([waits.locked, page['_locks'].any, left]).toEqual([false, false, []]);
      // This has to precede the event. The page then tries to leave again, and would only show the
      // dialog once more if the connection still counted as lost.
      lose(false);
      lobby.callEvent('connection_established');
      expect(left).toEqual([1]);
    });

    it('until another table opens', () => {
      const { page } = show('1');
      const left = leave(page);
      lose(true);
      close(0);
      // The closed table is still in the deck. The new one comes to the front, so the old one is
      // removed as a hidden table and the lobby is never requested.
      const next = open('2');
      vi.advanceTimersByTime(1000);
      expect([hub.tables, hub.selectedTable, shown(), left]).toEqual([[next], next, [2], []]);
    });
  });
});
