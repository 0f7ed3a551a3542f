// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { UrlNavigator } from '../../core/addresses/UrlNavigator';
import { EventCaller } from '../../core/events/EventCaller';
import { ClientPermissions } from '../../data/ClientPermissions';
import { MobileScreens } from '../../shell/pages/MobileScreens';
import { ScreensMap } from '../../shell/pages/ScreensMap';
import { ScreensPage } from '../../shell/pages/ScreensPage';
import { LobbyPage } from './LobbyPage';

useControls();
const { MAIN_LOBBY, CLANS_LIST, CLAN_LOBBY, TOURNEY_LOBBY, WINDFALL_LOBBY } = MobileScreens;
// A placeholder class for each screen, so that these ids are registered without the real screens.
for (const id of [MAIN_LOBBY, CLANS_LIST, CLAN_LOBBY, TOURNEY_LOBBY, WINDFALL_LOBBY])
  Object.assign(ScreensMap.classes, { [id]: Object });

// The columns are the clubs permission, the fields set on the page before it starts, and the
// expected screens from back to front.
it.each([
  [false, {}, [MAIN_LOBBY]],
  [true, {}, [CLANS_LIST]],
  [false, { clan: '7' }, [MAIN_LOBBY, CLANS_LIST, CLAN_LOBBY]],
  [true, { clan: '7' }, [CLANS_LIST, CLAN_LOBBY]],
  [true, { tourney: { tournamentId: '5' } }, [CLANS_LIST, TOURNEY_LOBBY]],
  [false, { tourney: { windfallId: '5' } }, [MAIN_LOBBY, WINDFALL_LOBBY]],
])('with clubs: %s, the request %j opens %j, and builds only the last', (clubs, request, screens) => {
  vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => clubs && name === 'CLIENT_CLUBS');
  const unbuilt = vi.spyOn(ScreensPage.prototype, 'addEmpty').mockReturnValue();
  const built = vi.spyOn(ScreensPage.prototype, 'add').mockReturnValue();
  Object.assign(new LobbyPage(), request)['createMainScreen']();
  // Screens behind the front one are only placed with addEmpty, and the last one is built with
  // add. With clubs off and clan '7', MAIN_LOBBY and CLANS_LIST are empty and CLAN_LOBBY is built.
  expect(unbuilt.mock.calls.map(([id]) => id)).toEqual(screens.slice(0, -1));
  expect(built.mock.calls.map(([id]) => id)).toEqual(screens.slice(-1));
});

it.each([
  ['stays open during the first login', false, 0],
  ['closes after 15 seconds if the lobby was open before', true, 1],
])('the page of a clan that does not answer %s', (_when, inited, backs) => {
  // The fake clock must be in place before createMainScreen, so that a timer started there can be
  // advanced by hand.
  vi.useFakeTimers();
  for (const name of ['add', 'addEmpty'] as const) vi.spyOn(ScreensPage.prototype, name).mockReturnValue();
  const back = vi.spyOn(ScreensPage.prototype, 'back').mockReturnValue(true);
  const page = Object.assign(new LobbyPage(), { clan: '7' });
  // `inited` is the only difference between the two cases: false expects no step back after 15
  // seconds, true expects one.
  Object.assign(page, { _network: { inited } });
  page['createMainScreen']();
  vi.advanceTimersByTime(15_000);
  expect(back).toHaveBeenCalledTimes(backs);
});

it('does not open the lobby of the tournament or windfall in front again', () => {
  const page = new LobbyPage();
  const add = vi.spyOn(ScreensPage.prototype, 'add').mockReturnValue();
  const front = { id: TOURNEY_LOBBY, tournamentId: '5' };
  page['_screens'] = [front as never];
  // Tournament '5' is already in front and must add nothing, while '6' must open. add() is mocked,
  // so the front screen stays the same throughout.
  for (const tournamentId of ['5', '6']) page['openTourney']({ tournamentId });
  // The same id '5' as a windfall is a different lobby, so it must still open.
  page['openTourney']({ windfallId: '5' });
  expect(add.mock.calls.map(([id, params]) => [id, params])).toEqual([
    [TOURNEY_LOBBY, { tournamentId: '6' }],
    [WINDFALL_LOBBY, { windfallId: '5' }],
  ]);
});

it('opens a link with the referrer of its action', () => {
  const open = vi.spyOn(UrlNavigator, 'open').mockResolvedValue(undefined);
  const page = Object.assign(new LobbyPage(), { application: {} });
  // The part after the bar in 'redirect|deposit' is the address that must reach the navigator.
  page['eventListenerAction']('action', page, { action: 'redirect|deposit', sourceReferrer: 'NEWS:7' });
  expect(open).toHaveBeenCalledExactlyOnceWith('deposit', { sourceReferrer: 'NEWS:7' });
});

it("shows the next tournament's result when the player closes the one before", async () => {
  const page = new LobbyPage();
  const results = ['first', 'second'].map(text => ({ id: 'DialogTournamentResult', text }));
  // Stands in for the network: it offers the first waiting result again on each request, until
  // drop() removes it.
  const ask = () => results[0] && page['eventListenerRequests']('lobbyRequest', undefined, results[0]);
  const drop = (result: unknown) => void results.splice(results.indexOf(result as never), 1);
  const shown: unknown[] = [];
  const dialog = Object.assign(new EventCaller(), { IDialog: true });
  let opened = false;
  const interaction = {
    isDialogOpened: () => opened,
    showDialog: ({ text }: { text: string }) => (shown.push(text), (opened = true)),
    // 'close' is raised while the dialog still counts as opened. A page that asked for the next
    // result inside that event would find the place taken.
    hideDialog: () => {
      dialog.callEvent('close');
      opened = false;
    },
  };
  vi.spyOn(page, 'interaction', 'get').mockReturnValue(interaction as never);
  Object.assign(page, { _network: { processLobbyRequests: ask, successLobbyRequests: drop } });
  const close = async () => {
    page['eventDialogTournamentResult']({ action: 'close', subTargets: [dialog] } as never);
    // Lets promise callbacks that are already queued run, so the next result can be shown before
    // the checks.
    await Promise.resolve();
  };
  ask();
  // The second request comes while the first result is open and must not show it again.
  ask();
  expect(shown).toEqual(['first']);
  await close();
  expect(shown).toEqual(['first', 'second']);
  await close();
  // After the last close the queue is empty, and nothing more has been shown.
  expect([shown.length, results]).toEqual([2, []]);
});
