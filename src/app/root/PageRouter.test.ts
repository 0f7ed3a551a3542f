// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { useTestStage } from '../../framework/components/testStage';
import { holdServices } from '../../services/NetworkServices';
import { MobileActions } from '../../shell/pages/MobileActions';
import { MobilePages } from '../../shell/pages/MobilePages';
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
  holdServices({ session: new EventCaller(), networks, waitingTables: { look } } as never);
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
  expect([goBack([], true), goBack([{}]), goBack([])]).toEqual([
    [0, 0],
    [0, 0],
    [1, 1],
  ]);
});
