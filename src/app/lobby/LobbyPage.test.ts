// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { ClientPermissions } from '../../data/ClientPermissions';
import { UiReferrer } from '../../net/vocabulary/views/UiReferrer';
import { holdServices } from '../../services/NetworkServices';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { ScreensMap } from '../../shell/pages/ScreensMap';
import { ScreensPage } from '../../shell/pages/ScreensPage';
import { LobbyPage } from './LobbyPage';

useControls();
const { MAIN_LOBBY, CLANS_LIST, CLAN_LOBBY, TOURNEY_LOBBY, WINDFALL_LOBBY } = MobileScreens;
for (const id of [MAIN_LOBBY, CLANS_LIST, CLAN_LOBBY, TOURNEY_LOBBY, WINDFALL_LOBBY])
  Object.assign(ScreensMap.classes, { [id]: Object });

it.each([
  [false, {}, [MAIN_LOBBY]],
  [true, {}, [CLANS_LIST]],
  [false, { clan: '7' }, [MAIN_LOBBY, CLANS_LIST, CLAN_LOBBY]],
  [true, { clan: '7' }, [CLANS_LIST, CLAN_LOBBY]],
  [true, { tourney: { tournamentId: '5' } }, [CLANS_LIST, TOURNEY_LOBBY]],
  [false, { tourney: { windfallId: '5' } }, [MAIN_LOBBY, WINDFALL_LOBBY]],
])('with clubs: %s, the request %j begins with %j, of which the last is built', (clubs, request, screens) => {
  vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => clubs && name === 'CLIENT_CLUBS');
  const unbuilt = vi.spyOn(ScreensPage.prototype, 'addEmpty').mockReturnValue();
  const built = vi.spyOn(ScreensPage.prototype, 'add').mockReturnValue();
  Object.assign(new LobbyPage(), request)['createMainScreen']();
  expect(unbuilt.mock.calls.map(([id]) => id)).toEqual(screens.slice(0, -1));
  expect(built.mock.calls.map(([id]) => id)).toEqual(screens.slice(-1));
});

it.each([
  [{ id: TOURNEY_LOBBY, tournamentId: '5' }, [TOURNEY_LOBBY, { tournamentId: '5', offered: true }]],
  [{ id: WINDFALL_LOBBY, windfallId: '6' }, [WINDFALL_LOBBY, { windfallId: '6', offered: true }]],
  [
    { id: TOURNEY_LOBBY, tournamentId: '5', asks: true },
    [TOURNEY_LOBBY, { tournamentId: '5', offered: false }],
  ],
  [{ id: CLAN_LOBBY, clanId: '7' }, [CLAN_LOBBY, { clanId: '7' }]],
  [{ id: MAIN_LOBBY }, [MAIN_LOBBY]],
])('who went to his tables from %j finds what he read there, or was asked', (front, expected) => {
  vi.spyOn(ScreensPage.prototype, 'close').mockReturnValue();
  vi.spyOn(ScreensPage.prototype, 'addEmpty').mockReturnValue();
  const add = vi.spyOn(ScreensPage.prototype, 'add').mockReturnValue();
  const page = new LobbyPage();
  const comeBack = (hasLeft: boolean) => {
    page['_screens'] = [front as never];
    page.close(hasLeft);
    page['createMainScreen']();
    return add.mock.lastCall!.filter(Boolean);
  };
  expect([comeBack(false), comeBack(true)]).toEqual([expected, [MAIN_LOBBY]]);
});

it.each([
  ['who comes back from his tables finds the list', { _left: { clan: '7' } }, true],
  ['who has asked for that page waits for it', { clan: '7' }, false],
])('where a page does not come, %s', (_what, place, isLeft) => {
  vi.useFakeTimers();
  for (const name of ['add', 'addEmpty'] as const) vi.spyOn(ScreensPage.prototype, name).mockReturnValue();
  const back = vi.spyOn(ScreensPage.prototype, 'back').mockReturnValue(true);
  Object.assign(new LobbyPage(), place)['createMainScreen']();
  vi.advanceTimersByTime(10_000);
  expect(back.mock.calls.length).toBe(isLeft ? 1 : 0);
});

it('opens no second lobby of the tournament or windfall that is in front', () => {
  const page = new LobbyPage();
  const add = vi.spyOn(ScreensPage.prototype, 'add').mockReturnValue();
  const front = { id: TOURNEY_LOBBY, tournamentId: '5' };
  page['_screens'] = [front as never];
  for (const tournamentId of ['5', '6']) page['openTourney']({ tournamentId });
  page['openTourney']({ windfallId: '5' });
  expect(add.mock.calls.map(([id, params]) => [id, params])).toEqual([
    [TOURNEY_LOBBY, { tournamentId: '6' }],
    [WINDFALL_LOBBY, { windfallId: '5' }],
  ]);
});

it.each([
  ['a tap on the list', { uiReferrer: UiReferrer.TABLES_LIST }, [true]],
  ['a line that is back, with the table as it was', { uiReferrer: UiReferrer.MY_GAMES }, []],
  [
    'a line that is back, with a tournament that began meanwhile',
    { tournamentId: '6', uiReferrer: UiReferrer.MY_TOURNAMENTS },
    [],
  ],
  [
    'the start of a tournament, for which he may be too busy',
    { tournamentId: '6', uiReferrer: UiReferrer.UNKNOWN },
    [false],
  ],
])('a table that opens after %s takes the player there or not', (_what, order, expected) => {
  const page = new LobbyPage();
  const led: unknown[] = [];
  const callEvent = (_type: string, { selectTable }: { selectTable: boolean }) => led.push(selectTable);
  holdServices({ networks: { callEvent } as never });
  Object.assign(page, { application: {} });
  page['eventListenerOpenTable']('openTable', undefined, { tableId: '1', ...order });
  expect(led).toEqual(expected);
});

it.each([
  ['with the page that slides in', { switching: true, switchToPageId: 'Lobby' }, true, 0, true],
  ['not with one that slides out', { switching: true, switchToPageId: 'Tables' }, true, 2000, false],
  ['not behind the menu', { covered: true }, false, 2000, false],
  ['never under a finger', {}, false, 0, false],
  ['once the player is still', {}, false, 2000, true],
])("a tournament's result opens %s", (_what, application, _stopped, stillFor, opens) => {
  const page = new LobbyPage();
  const waitingTables = { busyUntil: performance.now() - stillFor };
  holdServices({ networks: { tables: [] }, waitingTables } as never);
  const showDialog = vi.fn();
  vi.spyOn(page, 'interaction', 'get').mockReturnValue({ isDialogOpened: () => false, showDialog } as never);
  const notification = { hideNotification() {} };
  Object.assign(page, { application: { ...application, notification }, _stopped });
  page['eventListenerRequests']('lobbyRequest', undefined, { id: 'DialogTournamentResult' });
  expect(showDialog).toHaveBeenCalledTimes(opens ? 1 : 0);
});
