// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { Resolution } from '../../display/stage/Resolution';
import { useTestStage } from '../../framework/components/testStage';
import { holdServices, NetworkServices } from '../../services/NetworkServices';
import { MobileActions } from '../../shell/pages/MobileActions';
import { MobilePages } from '../../shell/pages/MobilePages';
import { TablesSelector } from '../strip/TablesSelector';
import { TablesPage } from '../tables/TablesPage';
import { PageRouter } from './PageRouter';
import { WaitingReasons } from './WaitingReasons';

it.each([
  ['none is on its way', [], 15_000],
  ['one is opening', [{ opened: false, interrupted: false }], 40_000],
])('who asks for the tables when %s is told so after a while, and can go on', (_what, tables, limit) => {
  vi.useFakeTimers();
  const networks = Object.assign(new EventCaller(), { tables });
  holdServices({ session: new EventCaller(), networks } as never);
  const reasons = new WaitingReasons();
  const showNotification = vi.fn();
  const application = Object.assign(new EventCaller(), {
    notification: { showNotification },
    setWaiting: (...reason: Parameters<WaitingReasons['set']>) => reasons.set(...reason),
  });
  new PageRouter(application as never).awaitTable();
  vi.advanceTimersByTime(limit - 1000);
  expect([reasons.locked, showNotification.mock.calls.length]).toEqual([true, 0]);
  vi.advanceTimersByTime(1000);
  expect([reasons.locked, showNotification.mock.calls.length]).toEqual([false, 1]);
});

it('asks who gives up on a lost line before he leaves his games, and lets who wants another page go when it is back', () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const stage = useTestStage();
  const tables = [{ closed: false, status: { mySeat: 2 } }];
  const lobby = Object.assign(new EventCaller(), { myGames: { hasActive: true } });
  const networks = Object.assign(new EventCaller(), { tables, lobby, connectionRecoveryState: true });
  const look = vi.fn(() => [] as unknown[]);
  const waitingTables = Object.assign(new EventCaller(), { look, leave() {} });
  holdServices({ session: new EventCaller(), networks, waitingTables } as never);
  const hideDialog = vi.fn();
  const currentPage = {
    askToLogOut: vi.fn(),
    showConnectionRestoring: vi.fn(),
    interaction: Object.assign(new EventCaller(), { hideDialog }),
  };
  const back = vi.fn();
  const router = new PageRouter(Object.assign(new EventCaller(), { currentPage, back }) as never);
  router.switchTo({ page: MobilePages.LOBBY });
  expect(currentPage.showConnectionRestoring).toHaveBeenCalledOnce();
  expect(currentPage.askToLogOut).not.toHaveBeenCalled();
  router.switchTo(MobileActions.GIVE_UP);
  expect(currentPage.askToLogOut).toHaveBeenCalledOnce();

  const comeBack = () => {
    networks.connectionRecoveryState = false;
    lobby.callEvent('connection_established');
    return back.mock.calls.length;
  };
  stage.callEvent('mouseDown');
  expect([comeBack(), hideDialog.mock.calls]).toEqual([0, [['DialogMessage']]]);
  networks.connectionRecoveryState = true;
  router.switchTo(MobileActions.GIVE_UP);
  currentPage.interaction.callEvent('action');
  expect([comeBack(), hideDialog.mock.calls.length]).toEqual([0, 1]);
  const goBack = (waiting: unknown[], touches = false) => {
    networks.connectionRecoveryState = true;
    look.mockReturnValue(waiting);
    router.switchTo({ page: MobilePages.LOBBY });
    if (touches) stage.callEvent('mouseDown');
    return [comeBack(), comeBack()];
  };
  expect([goBack([], true), goBack([{ table: {} }]), goBack([])]).toEqual([
    [0, 0],
    [0, 0],
    [1, 1],
  ]);
});

describe('with three tables open', () => {
  const { TABLES, LOBBY } = MobilePages;
  const tables = ['1', '2', '3'].map(tableId => Object.assign(new EventCaller(), { tableId }));
  let waiting: string[];
  let stage: ReturnType<typeof useTestStage>;

  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'log').mockReturnValue();
    waiting = [];
    stage = useTestStage();
  });

  function open(currentPageId: MobilePages) {
    const lobby = Object.assign(new EventCaller(), { connected: true, ping: vi.fn() });
    const networks = Object.assign(new EventCaller(), {
      lobby,
      tables,
      selectedTable: tables[0],
      chooseTable: (table: (typeof tables)[0]) => void (networks.selectedTable = table),
      stopClans() {},
    });
    const look = () => tables.filter(({ tableId }) => waiting.includes(tableId)).map(table => ({ table }));
    const waitingTables = Object.assign(new EventCaller(), {
      look,
      choose() {},
      leave: vi.fn<(from: object) => void>(),
      hasTurnSince: () => false,
      hasUnseenTurn: (): boolean => false,
      busyUntil: -Infinity,
      isBusy: (rest = 0) => performance.now() - rest < waitingTables.busyUntil,
    });
    holdServices({ session: new EventCaller(), networks, waitingTables, notifications: {} } as never);
    const strip = new TablesSelector();
    strip.configurate();
    for (const table of tables) networks.callEvent('added', table);
    strip.tableMode = currentPageId === TABLES;
    const reasons = new WaitingReasons();
    const told = vi.fn();
    const application = Object.assign(new EventCaller(), {
      currentPageId,
      currentPage: Object.assign(Object.create(TablesPage.prototype), { showConnectionRestoring: told }),
      pages: 3,
      tablesSelector: strip,
      setWaiting: reasons.set.bind(reasons),
      back: vi.fn(),
    });
    const router = new PageRouter(application as never);
    router.start();
    return { application, lobby, networks, reasons, router, strip, told, waitingTables };
  }

  it.each<[string, MobilePages, string, (application: EventCaller) => unknown]>([
    ['is followed', LOBBY, '2', () => {}],
    ['is followed, whichever table waits by then', LOBBY, '2', () => (waiting = ['3'])],
    ['is forgotten when the player touches something else', LOBBY, '1', () => stage.callEvent('mouseDown')],
    ['is followed', TABLES, '2', () => (waiting = ['2'])],
    ['is forgotten when another table waits by then', TABLES, '1', () => (waiting = ['1', '2'])],
    ['is forgotten when another page has come', TABLES, '1', application => application.callEvent('change')],
  ])('a tap on the strip without a line %s when it is back (%s)', (_what, page, expected, happen) => {
    const { application, lobby, strip } = open(page);
    lobby.connected = false;
    strip['_tables'][1]!.callEvent('mouseClick');
    vi.advanceTimersByTime(20_000);
    const before = strip.selectedTable?.tableId;
    happen(application);
    lobby.connected = true;
    lobby.callEvent('connection_established');
    expect([before, strip.selectedTable?.tableId]).toEqual(['1', expected]);
  });

  it('a tournament that begins takes nobody from what he has opened in the lobby and is busy with', () => {
    const { application, networks } = open(LOBBY);
    const { waitingTables } = NetworkServices;
    const add = vi.fn();
    Object.assign(application, { add });
    const opened = { has: () => true };
    vi.spyOn(Resolution, 'back', 'get').mockReturnValue(opened as never);
    Object.assign(networks, { getTable: () => tables[1], front: { want() {} } });
    waitingTables.busyUntil = performance.now();
    const begin = (order = {}) => networks.callEvent('openTable', { tableId: '2', ...order });
    const steps = [
      () => begin(),
      () => waitingTables.callEvent('refresh', []),
      () => ((opened.has = () => false), waitingTables.callEvent('refresh', [])),
      // Who rests may wait for just that, and what he has ordered is no surprise.
      () => ((opened.has = () => true), vi.advanceTimersByTime(5000), begin()),
      () => ((waitingTables.busyUntil = performance.now()), begin({ selectTable: true })),
    ];
    expect(steps.map(step => (step(), add.mock.calls.length))).toEqual([0, 0, 1, 2, 3]);
  });

  it.each<[string, (router: PageRouter) => unknown]>([
    ['the lobby', router => router.switchTo({ page: LOBBY })],
    ['back', router => router.backAction()],
  ])('the way to %s locks no turn for as long as the line is silent, and is still open then', (_way, go) => {
    const { application, lobby, networks, reasons, router, told, waitingTables } = open(TABLES);
    const state = () => [application.back.mock.calls.length, reasons.locked, told.mock.calls.length];
    const answer = () => lobby.ping.mock.lastCall![0]();
    const steps = [
      () => go(router),
      () => ((waiting = ['1']), go(router)),
      // The table that he was at may have closed meanwhile.
      () => (networks.chooseTable(tables[1]!), answer()),
      () => (go(router), vi.advanceTimersByTime(2000)),
      answer,
      () => (go(router), vi.advanceTimersByTime(2000), stage.callEvent('mouseDown'), answer()),
      () => (go(router), networks.callEvent('select'), answer()),
      () => ((lobby.connected = false), go(router)),
    ];
    expect(steps.map(step => (step(), state()))).toEqual([
      [1, false, 0],
      [1, true, 0],
      [2, false, 0],
      [2, false, 1],
      [3, false, 1],
      [3, false, 2],
      [3, false, 2],
      [3, false, 3],
    ]);
    // Who has stayed has turned away from nothing.
    expect(waitingTables.leave.mock.calls.map(([from]) => from)).toEqual([tables[0], tables[0], tables[1]]);
  });

  it('who sets out for the lobby before he has noticed a turn stays for it, and gets there then', () => {
    const { application, lobby, reasons, router, waitingTables } = open(TABLES);
    Object.assign(lobby, { opened: true });
    vi.spyOn(Resolution, 'back', 'get').mockReturnValue({ has: () => false } as never);
    waitingTables.hasUnseenTurn = () => true;
    const looks = [['1'], ['1'], []].map((tables, index) => {
      waiting = tables;
      if (index) waitingTables.callEvent('refresh', []);
      else router.backAction();
      return [application.back.mock.calls.length, reasons.locked];
    });
    expect(looks).toEqual([
      [0, false],
      [0, false],
      [1, false],
    ]);
  });
});
