// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import { Resolution } from '../../display/stage/Resolution';
import { openSession } from '../../format/testSession';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { holdServices } from '../../services/NetworkServices';
import { FiltersController } from '../filters/FiltersController';
import { MainLobbyScreen } from './MainLobbyScreen';

const controls = useControls();

// Each row holds the lobby's state, the value of screen.created before and after the "open" event,
// and the number of refreshMyGames calls. Only an opened lobby gets that call from resume.
it.each([
  ['the first connection', { inited: false, opened: false }, [false, true], 0],
  ['no later connection, even if the server is silent', { inited: true, opened: false }, [true, true], 0],
  ['no list', { inited: true, opened: true }, [true, true], 1],
])('the lobby waits for %s', (_what, state, expected, refreshes) => {
  openSession();
  Resolution.attach(Resolution.stage);
  vi.spyOn(QVLog, 'info').mockReturnValue();
  vi.spyOn(ObjectBuilder, 'build').mockReturnValue(undefined as never);
  vi.spyOn(FiltersController.prototype, 'attach').mockReturnValue();
  vi.spyOn(
    MainLobbyScreen.prototype as never as { recreateLayout(): void },
    'recreateLayout',
  ).mockReturnValue();
  const silent = Object.fromEntries(
    ['enter', 'addQueueHandler', 'removeQueueHandler', 'unsubscribeQuickSeatGamesList'].map(name => [
      name,
      () => {},
    ]),
  );
  // The third row needs clean(): its lobby is open and no list has arrived yet, so start runs
  // getTablesWithClear.
  const requests = { mainTablesListId: { clean() {} } };
  const lobby = Object.assign(new EventCaller(), {
    connected: true,
    balance: new EventCaller(),
    requests,
    refreshMyGames: vi.fn(),
    ...silent,
    ...state,
  });
  holdServices({ networks: { lobby } } as never);
  // If this were true, resume would return early and the third row would count no refresh.
  const application = { switching: false };
  const screen = controls.show(new MainLobbyScreen({ application, setWaiting() {} } as never), {
    theme: 'com',
  });
  screen.start();
  screen.resume();
  // Array elements are evaluated from left to right, so the first value is read before the event
  // is raised and the second one after it.
  const created = [screen.created, (lobby.callEvent('open'), screen.created)];
  expect([created, lobby.refreshMyGames.mock.calls.length]).toEqual([expected, refreshes]);
});
