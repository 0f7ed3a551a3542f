// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { holdServices } from '../../services/NetworkServices';
import { MobileActions } from '../../shell/pages/MobileActions';
import { MobilePages } from '../../shell/pages/MobilePages';
import { TablesPage } from '../tables/TablesPage';
import { PageRouter } from './PageRouter';
import { WaitingReasons } from './WaitingReasons';

/**
 * Checks where the router sends the player when a page asks for another one, when a table opens
 * and while the connection is being recovered. `open` puts fake services and a fake application
 * around a real router, and hands them back so that a test can change their state. Requests go in
 * through router calls or through events on the fakes, and the outcome is mostly read from how
 * often the mocked methods were called. Timers are faked, so waiting for a table takes no real
 * time.
 */
const { LOBBY, TABLES } = MobilePages;

/** Opens the client on this page. The player is in a game, unless `playing` is false. */
function open(currentPageId: MobilePages, { playing = true, recovering = false } = {}) {
  // The event caller is real, because the router subscribes to it and the tests raise `openTable`
  // and `added` on it.
  const networks = Object.assign(new EventCaller(), {
    lobby: { myGames: { hasActive: playing } },
    tables: [],
    leaving: new Map(),
    connectionRecoveryState: recovering,
    getTable: vi.fn(),
    selectTableById: vi.fn(),
    stopClosedTables() {},
    stopClans() {},
  });
  const session = Object.assign(new EventCaller(), { logout: vi.fn() });
  // Must come before the router is made, since its constructor already subscribes to the session
  // and the networks.
  holdServices({ session, networks, notifications: {} } as never);
  const reasons = new WaitingReasons();
  // Built on the prototype without running the constructor, so that `instanceof TablesPage` in
  // backAction holds.
  const currentPage = Object.assign(Object.create(TablesPage.prototype), {
    askToLogOut: vi.fn(),
    showConnectionRestoring: vi.fn(),
  });
  // With three pages, a request for the lobby goes through `back` instead of adding a lobby page,
  // and the session check for the login page returns early.
  const application = Object.assign(new EventCaller(), {
    currentPageId,
    currentPage,
    switching: false,
    switchToPageId: '',
    pages: 3,
    tablesSelector: {},
    notification: { hideNotification: vi.fn(), showNotification: vi.fn() },
    setWaiting: reasons.set.bind(reasons),
    add: vi.fn(),
    back: vi.fn(),
  });
  const router = new PageRouter(application as never);
  router.start();
  return { application, currentPage, networks, reasons, router, session };
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
});

it.each<[string, (router: PageRouter) => unknown]>([
  ['the lobby', router => router.switchTo({ page: LOBBY })],
  ['back', router => router.backAction()],
])(
  'a player at the tables who asks for %s leaves immediately, or reads that the connection is lost',
  (_way, go) => {
    const seen = [false, true].map(recovering => {
      const { application, currentPage, router, session } = open(TABLES, { recovering });
      go(router);
      return [application.back, currentPage.showConnectionRestoring, session.logout].map(
        call => call.mock.calls.length,
      );
    });
    // Each row counts back, showConnectionRestoring and logout, first with a connection, then
    // during recovery.
    expect(seen).toEqual([
      [1, 0, 0],
      [0, 1, 0],
    ]);
  },
);

it.each([
  ['asks for the lobby and is in no game', TABLES, false, { page: LOBBY }, 'logout'],
  ['asks for the tables', LOBBY, true, { page: TABLES }, 'tables'],
  ['gives up in a game', TABLES, true, MobileActions.GIVE_UP, 'question'],
  ['gives up and is in no game', TABLES, false, MobileActions.GIVE_UP, 'logout'],
])('without a connection, a player who %s', (_what, page, playing, request, expected) => {
  const { application, currentPage, router, session } = open(page, { playing, recovering: true });
  router.switchTo(request);
  const calls = { logout: session.logout, tables: application.add, question: currentPage.askToLogOut };
  // Lists the names of the mocks that were called, so a second, unexpected reaction fails the test
  // as well.
  expect(Object.entries(calls).flatMap(([name, call]) => (call.mock.calls.length ? [name] : []))).toEqual([
    expected,
  ]);
});

describe('a table that has opened', () => {
  it('is shown from the lobby with the new referrer, and hides the notice that leads there', () => {
    const { application, networks } = open(LOBBY);
    const table = { uiReferrer: 'MY_GAMES' };
    networks.getTable.mockReturnValue(table);
    networks.callEvent('openTable', { tableId: '7', tournamentId: '5', uiReferrer: 'TABLES_LIST' });
    expect(networks.getTable).toHaveBeenCalledWith('7', '5');
    expect(table.uiReferrer).toBe('TABLES_LIST');
    expect(networks.selectTableById).toHaveBeenCalledWith('7', '5');
    expect(application.add).toHaveBeenCalledWith(TablesPage);
    expect(application.notification.hideNotification).toHaveBeenCalledWith('tournament|active');
  });

  it.each([
    ['is shown after a switch to the lobby', LOBBY, 1],
    ['is not shown if a switch to the tables has failed', TABLES, 0],
  ])('%s', (_what, switchToPageId, times) => {
    const { application, networks } = open(TABLES);
    // During a switch, the router just notes that a table has opened. A lobby target sets the
    // note, a tables target leaves it unset, because that page is already on its way.
    Object.assign(application, { switching: true, switchToPageId });
    networks.callEvent('openTable', { tableId: '7' });
    expect(application.add).not.toHaveBeenCalled();
    // Both switches end in the lobby. The change event then acts on the note: one page is added in
    // the first case, none in the second.
    Object.assign(application, { switching: false, switchToPageId: '', currentPageId: LOBBY });
    application.callEvent('change');
    expect(application.add).toHaveBeenCalledTimes(times);
  });
});

it.each([
  ['goes to the tables when one opens', 14_999, [true, 1, 0]],
  ['is told after 15 seconds that none has opened, and can continue', 15_000, [false, 0, 1]],
])('a player who waits for a table %s', (_what, time, expected) => {
  const { application, networks, reasons, router } = open(LOBBY);
  router.awaitTable();
  vi.advanceTimersByTime(time);
  // Read before the event, because `added` lifts the lock too. At 14,999 ms the wait still runs
  // and the event opens the tables. At 15,000 ms the limit has ended it, so the event does
  // nothing.
  const { locked } = reasons;
  networks.callEvent('added');
  const { showNotification } = application.notification;
  expect([locked, application.add.mock.calls.length, showNotification.mock.calls.length]).toEqual(expected);
  expect(reasons.locked).toBe(false);
});
