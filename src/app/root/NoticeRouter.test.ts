// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { BackList } from '../../display/input/BackList';
import { FocusList } from '../../display/input/FocusList';
import { Resolution } from '../../display/stage/Resolution';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { holdServices } from '../../services/NetworkServices';
import { MobilePages } from '../../shell/pages/MobilePages';
import { NoticeRouter } from './NoticeRouter';
import { PageRouter } from './PageRouter';

it.each([
  ['any', 'c', ['3', 'T']],
  ['any', '', ['1', '']],
  ['T_any', 'a', ['2', 'T']],
])(
  'a notice that leads to %s of the open tables, while "%s" waits, shows the right one',
  (place, waits, to) => {
    const [a, b, c] = [
      { tableId: '1', opened: true },
      { tableId: '2', tournamentId: 'T', opened: true },
      { tableId: '3', tournamentId: 'T', opened: true },
    ];
    const chooseTable = vi.fn();
    const networks = Object.assign(new EventCaller(), { tables: [a, b, c], chooseTable });
    const waiting = { a, b, c }[waits];
    const waitingTables = { choose() {}, look: () => (waiting ? [{ table: waiting, end: 1 }] : []) };
    const session = { loggedIn: true, logouting: false };
    holdServices({ networks, session, waitingTables } as never);
    const application = { system: { hide() {} }, stay() {}, updateCurrent() {} };
    const router = new NoticeRouter(application as never, { isOn: () => true } as never);
    router.toTables(place);
    // Who logs out meanwhile stays out.
    session.logouting = true;
    router.toTables(place);
    expect(chooseTable.mock.calls.map(([{ tableId, tournamentId = '' }]) => [tableId, tournamentId])).toEqual(
      [to],
    );
  },
);

it.each([
  ['before they are open again', false, 1],
  ['when they have never gone', true, 0],
])('the lobby tells of open tables %s: %s', (_when, opened, times) => {
  const networks = Object.assign(new EventCaller(), { tables: [{ opened }] });
  holdServices({ networks } as never);
  const notification = { showNotification: vi.fn() };
  void new NoticeRouter({ notification } as never, {} as never);
  const notice = { id: 'tournament|active', applyAction: 'toTables|any' };
  networks.callEvent(NetworkCall.SHOW_NOTIFICATION, notice);
  expect(notification.showNotification).toHaveBeenCalledTimes(times);
});

it.each([
  ['leaves the lobby at once', MobilePages.LOBBY, [true, false]],
  ['stays for as long as it is in front', MobilePages.TABLES, [false, false]],
])('with the notice of its result a tournament table %s', (_what, currentPageId, closed) => {
  const table = (result?: object) => ({
    dataRoot: 'a',
    closed: false,
    details: {},
    status: { meRanked: !!result },
    actionsStates: { getGameSetting: () => 0 },
    unseenResult: result,
    close() {
      this.closed = true;
    },
  });
  const tables = [table({ placeFrom: 3 }), table()];
  const networks = Object.assign(new EventCaller(), { tables, stopClosedTables() {} });
  const waitingTables = new EventCaller();
  const fcmService = Object.assign(new EventCaller(), { releaseBackgroundMessages() {} });
  const notifications = { removeNotification() {} };
  holdServices({ networks, waitingTables, fcmService, notifications, session: new EventCaller() } as never);
  const showNotification = vi.fn();
  const notification = Object.assign(new EventCaller(), { showNotification, lieAt: () => [] });
  const tablesSelector = { removeClosed() {} };
  const parts = { notification, tablesSelector, currentPageId, system: { opened: true } };
  const application = Object.assign(new EventCaller(), parts) as never;
  new NoticeRouter(application, new PageRouter(application)).start();
  waitingTables.callEvent('refresh', []);
  notification.callEvent('action', { action: 'close', notificationId: showNotification.mock.lastCall![0] });
  expect(tables.map(each => each.closed)).toEqual(closed);
});

/** Where notices are told to lie, at each look. */
function follow(system: object, router: object) {
  const networks = Object.assign(new EventCaller(), { tables: [] });
  const waitingTables = new EventCaller();
  const fcmService = Object.assign(new EventCaller(), { releaseBackgroundMessages() {} });
  holdServices({ networks, waitingTables, fcmService } as never);
  const notification = Object.assign(new EventCaller(), { lieAt: vi.fn((_place: string) => []) });
  new NoticeRouter({ notification, system } as never, router as never).start();
  return (waiting: unknown[] = []) => {
    waitingTables.callEvent('refresh', waiting);
    return notification.lieAt.mock.lastCall![0];
  };
}

it('in a menu on its side a notice makes way for its close button, and for the one with which a table calls', () => {
  vi.spyOn(Resolution, 'isPortrait').mockReturnValue(false);
  const system = { opened: true, alone: true };
  const look = follow(system, {});
  const alone = look();
  system.alone = false;
  expect([alone, look(), look([{ table: {} }])]).toEqual(['page', 'menu', 'end']);
});

it('at a table a notice makes way for what the player has opened, but lies over the chat', () => {
  const back = new BackList();
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(back);
  vi.spyOn(Resolution, 'focus', 'get').mockReturnValue(new FocusList({}));
  const look = follow({}, { isOn: () => true });
  const open = (what: object) => (back.add({ temporary: true, back() {}, ...what }), look());
  expect([look(), open({ ITableChat: true }), open({})]).toEqual(['table', 'chat', 'aside']);
});
