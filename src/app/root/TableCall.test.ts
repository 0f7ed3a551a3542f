// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { holdServices, NetworkServices } from '../../services/NetworkServices';
import { WaitingTables } from '../../sessions/table/WaitingTables';
import { LobbyPage } from '../lobby/LobbyPage';
import { TableCall } from './TableCall';

const scene = useControls();

/** The button with which a table calls, beside a strip. */
function call(application: object, opened = true) {
  const tablesSelector = Object.assign(new InteractiveContainer(), {
    freeRoom: { x: 0, y: 0, width: 300, height: 40, above: 81 },
  });
  const turn = { running: true, stopTime: 0 };
  const table = { tableId: '7', connected: true, opened: true, actionTimer: turn };
  const other = { opened, actionTimer: {} };
  holdServices({ waitingTables: new WaitingTables(), networks: { tables: [table, other] } } as never);
  const button = vi.fn<(element: InteractiveContainer) => void>();
  Object.assign(scene.stage, { addElement: button });
  const toTables = vi.fn();
  const root = { x: 0, y: 0, tablesSelector, system: { hide() {} }, ...application };
  new TableCall(root as never, { toTables }).start();
  const tell = (time: number) => {
    turn.stopTime = performance.now() + time;
    NetworkServices.waitingTables.tell();
  };
  tell(5000);
  return { root, table, tablesSelector, tell, toTables, button: button.mock.lastCall![0] };
}

it('a letter that the strip lets pass does not answer a call that stands there', () => {
  const { tablesSelector, toTables, button } = call({});
  const answered = [false, true].map(takesTouches => {
    tablesSelector.clickable = takesTouches;
    button.callEvent(SimpleCall.ACTION);
    return toTables.mock.calls.length;
  });
  expect(answered).toEqual([0, 1]);
});

it('a touch on the mini tables answers the call while they are locked, as the lobby waits for an answer', () => {
  const reached = [false, true].map(waiting => {
    const { button } = call({ waiting });
    scene.show(button as never);
    return button.hitArea?.contains(150, -70);
  });
  expect(reached).toEqual([false, true]);
});

it.each([
  ['leads there by itself', false, true, 1],
  ['waits for him while he is asked something', true, true, 0],
  ['does not wait until another table has opened', false, false, 1],
])('in the last seconds of a turn, the call to a player in the lobby %s', (_what, asks, opened, times) => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const currentPage = Object.create(LobbyPage.prototype, { asks: { value: asks } });
  const { button, toTables } = call({ currentPage }, opened);
  expect([toTables.mock.calls.length, button.visible]).toEqual([times, !times]);
});

it('who goes to the lobby in the last seconds of a turn is led back only when there is more time for it, and a line', () => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { root, table, tell, toTables } = call({});
  NetworkServices.waitingTables.leave();
  Object.assign(root, { currentPage: Object.create(LobbyPage.prototype, { asks: { value: false } }) });
  const led = [
    [5000, true],
    [7500, false],
    [7500, true],
  ].map(([time, connected]) => {
    Object.assign(table, { connected });
    tell(Number(time));
    return toTables.mock.calls.length;
  });
  expect(led).toEqual([0, 0, 1]);
});
