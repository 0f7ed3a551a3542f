// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { holdServices } from '../../services/NetworkServices';
import { TOURNAMENT_ACTIVE } from '../../sessions/hub/PokerNetworks';
import { MobilePages } from '../../shell/pages/MobilePages';
import { NoticeRouter } from './NoticeRouter';

vi.spyOn(QVLog, 'info').mockReturnValue();

const { LOBBY, TABLES } = MobilePages;

const OPEN = [
  { tableId: '1', opened: true },
  { tableId: '2', tournamentId: 'T', opened: true },
];
/**
 * The same tournament table as above, but not opened yet, which is what separates waiting from
 * going to the tables.
 */
const OPENING = [{ tableId: '2', tournamentId: 'T', opened: false }];

// Each row gives the place in the notice, the current page and the known tables, then the expected
// selection and the expected last step.
it.each([
  ['any', LOBBY, OPEN, '1', 'goToTables'],
  ['T_any', LOBBY, OPEN, '2', 'goToTables'],
  ['T_any', TABLES, OPEN, '2', 'updateCurrent'],
  ['T_any', LOBBY, OPENING, '2', 'awaitTable'],
  // The tournament is over, so the player doesn't wait for its table.
  ['X_any', LOBBY, OPEN, 'X_any', 'goToTables'],
  ['X_any', LOBBY, [], 'X_any', 'awaitTable'],
])('a notice for the table "%s" on the page "%s" opens that table', (place, page, tables, selected, way) => {
  const calls: string[] = [];
  const call = (name: string) => () => void calls.push(name);
  // Both ways to select write into `calls`, in different forms. A plain '2' means that a table was
  // found, while 'X_any' means that the search failed and the ids were passed on as they came.
  const networks = Object.assign(new EventCaller(), {
    tables,
    selectTable: ({ tableId }: { tableId: string }) => void calls.push(tableId),
    selectTableById: (tableId: string, id: string) => void calls.push(`${id}_${tableId}`),
  });
  const fcmService = Object.assign(new EventCaller(), { releaseBackgroundMessages() {} });
  // The router reads the services in its constructor, so they have to be in place before it's
  // created.
  holdServices({ networks, fcmService } as never);
  const notification = new EventCaller();
  const application = { notification, system: { hide: call('menu') }, updateCurrent: call('updateCurrent') };
  const router = {
    isOn: (other: string) => other === page,
    goToTables: call('goToTables'),
    awaitTable: call('awaitTable'),
  };
  // The listener for taps is added by `start`, so it has to run before the event is sent.
  new NoticeRouter(application as never, router as never).start();
  notification.callEvent('action', { action: `toTables|${place}` });
  // Checks the order as well: the menu closes, the table is selected, and only then does the page
  // change.
  expect(calls).toEqual(['menu', selected, way]);
});

// Each row gives the notice, its required page, the current page, the page being switched to and
// whether the notice appears. An empty target means that no switch is running.
it.each([
  [TOURNAMENT_ACTIVE, undefined, LOBBY, '', true],
  [TOURNAMENT_ACTIVE, undefined, TABLES, '', false],
  [TOURNAMENT_ACTIVE, undefined, LOBBY, TABLES, false],
  ['news', LOBBY, TABLES, '', false],
  ['news', LOBBY, TABLES, LOBBY, true],
])(
  'shows the notice "%s" for the page "%s" on "%s", while switching to "%s": %s',
  (id, only, page, next, shown) => {
    const networks = new EventCaller();
    holdServices({ networks } as never);
    const notification = { showNotification: vi.fn() };
    const application = { notification, currentPageId: page, switchToPageId: next, switching: !!next };
    // `start` isn't called, because the constructor already listens for notices of the networks.
    void new NoticeRouter(application as never, {} as never);
    networks.callEvent(NetworkCall.SHOW_NOTIFICATION, { id, showOnlyOnPage: only });
    // `Number` turns true into one expected call and false into none.
    expect(notification.showNotification).toHaveBeenCalledTimes(Number(shown));
  },
);
