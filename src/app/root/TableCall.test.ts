// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { Resolution } from '../../display/stage/Resolution';
import { holdServices, NetworkServices } from '../../services/NetworkServices';
import { WaitingTables } from '../../sessions/table/WaitingTables';
import { LobbyPage } from '../lobby/LobbyPage';
import { MobileApplication } from './MobileApplication';
import { TableCall } from './TableCall';

const scene = useControls();

/** The button with which a table calls, beside a strip. */
function call(application: object, opened = true) {
  // A real container, because answer() asks it for takesTouch, while freeRoom is plain data. Its
  // height of 40 is less than the 88 of SIZE, so the button gets its low form here.
  const tablesSelector = Object.assign(new InteractiveContainer(), {
    freeRoom: { x: 0, y: 0, width: 300, height: 40, above: 81 },
  });
  const turn = { running: true, stopTime: 0 };
  const table = { tableId: '7', connected: true, opened: true, actionTimer: turn, status: {} };
  const other = { opened, actionTimer: {} };
  holdServices({ waitingTables: new WaitingTables(), networks: { tables: [table, other] } } as never);
  const button = vi.fn<(element: InteractiveContainer) => void>();
  // Has to be in place before TableCall is constructed: the constructor hands its private button
  // to addElement, and from this mock the tests get hold of it.
  Object.assign(scene.stage, { addElement: button });
  const toTables = vi.fn();
  // The spread comes last, so a test can replace the defaults. Tests also change this object
  // afterwards, as follow() and find() read page, lock and cover from it anew each time.
  const root = { x: 0, y: 0, tablesSelector, clearOverlays() {}, system: { hide() {} }, ...application };
  new TableCall(root as never, { toTables }).start();
  const tell = (time: number) => {
    // A point on the clock and no duration, so it is worked out again with each tell, however far
    // the timers have been advanced.
    turn.stopTime = performance.now() + time;
    NetworkServices.waitingTables.tell();
  };
  // The root has no page yet, so find() knows no table that is shown and lets none come by itself.
  // This first round only brings the button, and toTables is still at 0 when a test begins to
  // count.
  tell(5000);
  return { root, table, tablesSelector, tell, toTables, button: button.mock.lastCall![0] };
}

it('a letter that the strip lets pass does not answer a call that stands there', () => {
  const { tablesSelector, toTables, button } = call({});
  // One mock counts both rounds, so the results add up: while the strip takes no touch, answer()
  // returns early and leaves 0, then the same event leads there and makes it 1.
  const answered = [false, true].map(takesTouches => {
    tablesSelector.clickable = takesTouches;
    button.callEvent(SimpleCall.ACTION);
    return toTables.mock.calls.length;
  });
  expect(answered).toEqual([0, 1]);
});

it('a touch on the mini tables answers the call while they are locked, but not in its first moment', () => {
  // The point below lies 70 above the button. Normally the low hit area reaches up 28 and misses
  // it. With waiting set it reaches up by the strip's "above", 81, and includes it.
  const reached = [false, true].map(waiting => {
    const { button } = call({ waiting });
    // Read before the clock moves: the button has just become visible, so letTapPass() has been
    // applied to it.
    const takesTap = button.takesTouch;
    vi.advanceTimersByTime(300);
    scene.show(button as never);
    return !takesTap && button.hitArea?.contains(150, -70);
  });
  expect(reached).toEqual([false, true]);
});

// Several states are tried with 7000 and with 5000 ms left, on either side of LAST_CALL_MS. Who
// decides something is not idle, but not busy either, so that limit counts for him: 7000 only
// shows the button, 5000 leads there.
it.each([
  ['leads there by itself', 7000, {}, 1],
  ['waits while he pays or answers something', 7000, { decides: true }, 0],
  ['no longer waits for that in the last seconds', 5000, { decides: true }, 1],
  ['waits while the lobby owes him an answer', 7000, { locked: true }, 0],
  ['no longer waits for that in the last seconds, either', 5000, { locked: true }, 1],
  ['waits for his finger', 5000, { isPressed: true, isStill: false }, 0],
  ['waits while he taps here and there', 7000, { isStill: false }, 0],
  ['comes between two of his taps in the last seconds', 5000, { isStill: false }, 1],
  ['only tells who types', 5000, { types: true }, 0],
  ['waits for no finger when the turn would be lost', 4000, { isPressed: true, isStill: false }, 1],
  ['waits for no line when the turn would be lost', 4000, { types: true }, 1],
  ['comes at once to who has touched nothing since the client began', 30_000, {}, 1],
  ['comes late to who has', 30_000, { isTouched: true }, 0],
  ['does not wait until another table has opened', 7000, { opened: false }, 1],
])('the call to a player in the lobby %s', (_what, timeLeft, how, times) => {
  // With this off the first rule in find() would hold in each case, and no table would come by
  // itself.
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const {
    decides = false,
    isPressed = false,
    isStill = true,
    isTouched = false,
    locked = false,
    opened = true,
    types = false,
  } = how as Record<string, boolean>;
  const { button, root, tell, toTables } = call({ waiting: true }, opened);
  // Long past, yet finite: he is not busy, but the rule for an untouched client asks for exactly
  // -Infinity. So LOBBY_CALL_MS is the limit, and 30 seconds are more than that.
  if (isTouched) NetworkServices.waitingTables.busyUntil = -10_000;
  if (isPressed) NetworkServices.waitingTables.busyUntil = performance.now() + 5000;
  if (types) NetworkServices.waitingTables.busyUntil = Infinity;
  Object.assign(scene.stage, { focus: types });
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue({ has: () => false } as never);
  // Passes "instanceof LobbyPage" without running the constructor, and the own properties hide
  // what the class has under these names.
  const currentPage = Object.create(LobbyPage.prototype, {
    decides: { value: decides },
    isStill: { value: isStill },
  });
  Object.assign(root, { currentPage, waiting: locked });
  tell(timeLeft);
  // Either the table comes or the button calls, not both: follow() hides the button for a call
  // that comes.
  expect([toTables.mock.calls.length, button.visible]).toEqual([times, !times]);
});

it.each([
  ['reads there', { idle: true }, 1],
  ['writes there', {}, 0],
  ['writes there and would lose it', { time: 4000 }, 1],
  ['only rests with the cursor in a form', { pause: 6000 }, 1],
  ['crops a picture', { pause: 6000, pictureCropper: { parent: {} } }, 0],
])('in the last seconds of a turn the table takes the place of the menu for who %s', (_what, how, times) => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { idle = false, pause = 0, time = 5000, pictureCropper } = how as Record<string, never>;
  const { root, tell, toTables } = call({});
  // With 0 his last input has only just stopped counting, with 6000 he has paused for six seconds.
  NetworkServices.waitingTables.busyUntil = performance.now() - pause;
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue({ has: () => true } as never);
  const layers = { system: { hide() {}, opened: true, idle }, pictureCropper };
  // On the real prototype the getters "covered" and "inMenu" work with these layers, so their own
  // conditions are tested along with the rules of TableCall.
  const application = Object.assign(Object.create(MobileApplication.prototype), { _layers: layers });
  const { covered } = application as MobileApplication;
  Object.defineProperty(root, 'inMenu', { get: () => (application as MobileApplication).inMenu });
  const currentPage = Object.create(LobbyPage.prototype, { decides: { value: false } });
  Object.assign(root, { covered, currentPage });
  tell(time);
  expect(toTables.mock.calls.length).toBe(times);
});

it.each([
  ['led back only when there is more time for it, and a line', 1500, true, [0, 0, 1]],
  ['led back at once if it has only just come', 300, true, [1, 1, 2]],
  ['led there at once if it runs at another table', 1000, false, [1, 1, 2]],
])('who goes to the lobby in the last seconds of a turn is %s', (_what, since, inFront, times) => {
  AppSettings.setRecord(PokerSettings.TABLE_AUTO_SWITCH_TABLES, 'true');
  const { root, table, tell, toTables } = call({});
  Object.assign(NetworkServices.networks, { selectedTable: inFront ? table : undefined });
  NetworkServices.waitingTables.leftAt = undefined;
  tell(5000);
  // For so long the turn has been waiting when he leaves. With the table in front this alone
  // separates the first two rows, 1500 from 300.
  vi.advanceTimersByTime(since);
  tell(5000);
  NetworkServices.waitingTables.leave(inFront ? (table as never) : undefined, performance.now());
  // Set only after leave(): the tells before it find no page and lead nowhere, so the counts below
  // start from 0.
  Object.assign(root, { currentPage: Object.create(LobbyPage.prototype, { decides: { value: false } }) });
  // The counts add up over three tells: 0, 0, 1 leads back with the third only, 1, 1, 2 with the
  // first and the third. In the second the table has no line, so find() leaves it out.
  const led = [
    [5000, true],
    [7500, false],
    [7500, true],
  ].map(([time, connected]) => {
    Object.assign(table, { connected });
    tell(Number(time));
    return toTables.mock.calls.length;
  });
  expect(led).toEqual(times);
});
