/*
 * Checks the data tree through its public methods: how paths are resolved, which writes count as a
 * change, and which watchers hear of it, when and in what order. Most tests collect what a watcher
 * releases with `follow` and compare the list with the writes. The service keeps its state in the
 * module, so each test has to leave it empty for the next one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventCaller } from '../core/events/EventCaller';
import { Interfaces } from '../core/events/Interfaces';
import { QVLog } from '../core/log/QVLog';
import { QVTicker } from '../core/time/QVTicker';
import { DataService, type ParsedDataPath } from './DataService';
import { DataWatcher, DataWatchType } from './DataWatcher';

let watchers: DataWatcher[] = [];

/** Returns a list that collects every value of the path. */
function follow(path: string | ParsedDataPath, type: DataWatchType = DataWatchType.FULL): unknown[] {
  const seen: unknown[] = [];
  const watcher = DataService.watchData(path, true, type);
  // The watcher took the current value before this listener exists, so the list starts with the
  // first later change.
  watcher.addEvent('change', () => seen.push(watcher.release()));
  watchers.push(watcher);
  return seen;
}

beforeEach(() => {
  // The delayed clearing must run on a clock that the test controls.
  vi.useFakeTimers();
});

afterEach(() => {
  vi.useRealTimers();
  // Clear the watchers before the data, so that the cleanup doesn't call the listeners of the
  // test.
  watchers.forEach(DataService.clearWatcher);
  watchers = [];
  for (const root of ['T', 'T7', 'X', 'global', 'permission', 'cash']) DataService.clearData(root);
});

const roots = { $: 'N', '~': 'C', '~input': 'I' };

// With roots, a bare "cash" is no data path, because only a marker or an identifier can show that
// it is one. Without roots it is taken as a static path. The identifier argument gives "$cash" its
// root, so with "~" it becomes "C.cash".
test.each([
  ['#$FLAG', '', roots, 'permission.FLAG', '#$FLAG'],
  ['*$levelProgress', '', roots, 'global.levelProgress', '*$levelProgress'],
  ['~$text', '', roots, 'C.text', '~$text'],
  ['$$details.tiBreak', '', roots, 'N.details.tiBreak', '$$details.tiBreak'],
  ['~input$text', '', roots, 'I.text', '~input$text'],
  ['$cash', '', roots, 'cash', '$cash'],
  ['global.cash', '', roots, 'global.cash', '$cash'],
  ['cash', '', roots, undefined, undefined],
  ['cash', '$', roots, 'N.cash', '$cash'],
  ['$cash', '~', roots, 'C.cash', '~$cash'],
  ['cash', '', undefined, 'cash', '$cash'],
  ['$$cash', '', undefined, 'cash', '$$cash'],
])('the path %s with the identifier "%s"', (path, identifier, given, expected, source) => {
  const parsed = DataService.extractDataPath(path, identifier, given);
  expect([parsed?.path, parsed?.source]).toEqual([expected, source]);
});

test('a value of another type always counts as a change', () => {
  const seen = follow('T.a');
  // Neighbours in this list differ in kind, so even an empty list after `true` or an empty map
  // after an empty list is a change.
  const values = [{}, 5, true, [], {}, 'x'];
  for (const value of values) DataService.setData('T.a', value);
  expect(seen).toEqual(values);
});

test('a watcher is notified about its path and the paths above and below, and about nothing else', () => {
  const seen = follow('T.a.b', DataWatchType.WATCH);
  DataService.setData('T.a.b', 1);
  DataService.setData('T.a', { b: 2 });
  // "T.a.bc" and "T7.a.b" begin with the same characters as the watched path or its root, but
  // their keys differ.
  DataService.setData('T.a.bc', 3);
  DataService.setData('T7.a.b', 4);
  expect(seen).toEqual([1, 2]);
  // The number must be replaced by a map first, because a value can't be stored below a number.
  DataService.setData('T.a.b', {});
  DataService.setData('T.a.b.c', 5);
  expect(seen).toHaveLength(4);
});

test('writing the same value notifies nobody', () => {
  const seen = follow('T.n');
  DataService.setData('T.n', 5);
  // The text "5" equals the stored number, so the number stays in the tree.
  DataService.setData('T.n', '5');
  expect(DataService.getData('T.n')).toBe(5);
  const map = { a: 1 };
  DataService.setData('T.n', map);
  // The tree holds this very map, so writing it again finds no difference. The value that the
  // watcher released before is separate and still has `a: 1`.
  map.a = 2;
  DataService.setData('T.n', map);
  DataService.setData('T.n', { a: 2 });
  expect(seen).toEqual([5, { a: 1 }]);
  DataService.setData('T.n', { a: 3 });
  expect(seen).toEqual([5, { a: 1 }, { a: 3 }]);
});

test('if a listener writes again, every watcher gets the last value, in order of registration', () => {
  const calls: string[] = [];
  const last = new Map<string, unknown>();
  for (const name of ['first', 'second', 'third']) {
    const watcher = DataService.watchData('T.n');
    watchers.push(watcher);
    watcher.addEvent('change', () => {
      calls.push(name);
      last.set(name, watcher.release());
      // This write runs inside the first notification. It brings the value 2 to all three
      // watchers, so the outer round has nothing new for the second and third, and each of them is
      // called once.
      if (name === 'first' && watcher.release() === 1) DataService.setData('T.n', 2);
    });
  }
  DataService.setData('T.n', 1);
  expect([...last.values()]).toEqual([2, 2, 2]);
  expect(calls).toEqual(['first', 'first', 'second', 'third']);
});

test('watchers are notified in order of registration, even on different levels of the path', () => {
  const heard: string[] = [];
  // The paths are mixed on purpose: the result must follow this order and not the depth. "X" is
  // unrelated and must not appear.
  for (const path of ['T.a.b', 'X', 'T', 'T.a.b.c', 'T.a']) {
    const watcher = DataService.watchData(path, true, DataWatchType.WATCH);
    watchers.push(watcher);
    watcher.addEvent('change', () => heard.push(path));
  }
  DataService.setData('T.a.b', { c: 1 });
  expect(heard).toEqual(['T.a.b', 'T', 'T.a.b.c', 'T.a']);
});

test('a watcher that can wait is notified at the next frame or at the next change of any path', () => {
  // False as the second argument lets the watcher wait.
  const watcher = DataService.watchData('T.n', false);
  watchers.push(watcher);
  const seen: unknown[] = [];
  watcher.addEvent('change', () => seen.push(watcher.release()));
  DataService.setData('T.n', 1);
  expect(seen).toEqual([]);
  QVTicker.instance.tick();
  DataService.setData('T.n', 2);
  expect(seen).toEqual([1]);
  // A write to an unrelated path also delivers the waiting value, without a frame.
  DataService.setData('X.other', 1);
  expect(seen).toEqual([1, 2]);
  QVTicker.instance.tick();
  expect(seen).toHaveLength(2);
});

test('clearing removes a path and everything below it, immediately or later', () => {
  DataService.setData('T.details', { a: 1 });
  DataService.setData('T.status.seat', 1);
  DataService.setData('T7.cash', 1);
  // Here "T" is a key in the middle of the path and not the root, so clearing "T" must not touch
  // it.
  DataService.setData('X.T.y', 1);
  const seen = follow('T.details');
  DataService.clearData('T', 5000);
  vi.advanceTimersByTime(4999);
  expect(DataService.getData('T.status.seat')).toBe(1);
  vi.advanceTimersByTime(1);
  expect(DataService.getData('T')).toBeUndefined();
  // One call is expected, although two paths were removed.
  expect(seen).toEqual([undefined]);
  expect([DataService.getData('T7.cash'), DataService.getData('X.T.y')]).toEqual([1, 1]);
});

class Model extends EventCaller {
  private _seats = 2;
  get seats(): number {
    return this._seats;
  }
  set seats(value: number) {
    this._seats = value;
    // The set names the keys that changed, so only watchers at, above or below these keys are
    // concerned.
    this.callEvent('change', new Set(['seats']));
  }
}
// Without this mark the service would store the model like a plain object and not listen to its
// events.
Interfaces.mark(Model, 'IComplexData');

test('a value that changes itself notifies the watchers of all its paths', () => {
  const model = new Model();
  DataService.setData('T.status', model);
  DataService.setData('X.status', model);
  const seats = follow('T.status.seats');
  const whole = follow('X.status');
  // Lies inside the same model, but the event doesn't name this key, so it must stay silent.
  const other = follow('T.status.other');
  model.seats = 3;
  expect([seats, whole, other]).toEqual([[3], [model], []]);
  // The model is still stored at the other path, so the service has to keep listening. Only after
  // the last path is cleared may the listener be gone.
  DataService.clearData('X');
  model.seats = 4;
  expect(seats).toEqual([3, 4]);
  DataService.clearData('T');
  expect(model.hasEvents('change')).toBe(false);
});

test('a watcher with a new root watches only the new path', () => {
  DataService.setData('T.n', 1);
  DataService.setData('X.n', 2);
  const seen = follow(DataService.extractDataPath('$$n', '', { $: 'T' })!);
  const watcher = watchers[0]!;
  // The root alone changes nothing for the listener. `validate` compares the value at the new
  // path, 2 instead of 1, and `release` delivers it.
  watcher.root = 'X';
  expect(watcher.validate()).toBe(true);
  watcher.release();
  DataService.setData('T.n', 3);
  DataService.setData('X.n', 4);
  expect(seen).toEqual([2, 4]);
});

test('names from outside cannot change prototypes', () => {
  DataService.setData('T.__proto__.polluted', true);
  DataService.setData('T.map', {});
  DataService.setData('T.map.__proto__.polluted', true);
  DataService.setData('T.map.constructor.prototype.polluted', true);
  expect(({} as Record<string, unknown>)['polluted']).toBeUndefined();
  // The name works as an ordinary key of the tree, while inherited members such as "toString"
  // aren't found.
  expect(DataService.getData('T.map.__proto__.polluted')).toBe(true);
  expect(DataService.getData('T.map.toString')).toBeUndefined();
});

test('refuses and logs values that cannot be stored', () => {
  const log = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
  DataService.setData('T.f', () => 1);
  DataService.setData('T.n', 1);
  // A number has no keys, so the write is refused and logged.
  DataService.setData('T.n.deep', 1);
  DataService.clearData('');
  expect(log.mock.calls.map(call => call[0])).toEqual([
    "[data] Attempting to assign data to path='T.f' to an unsupported type 'function'",
    "[data] Data integrity violations 'T.n'! path='T.n.deep'",
    '[data] Try to clear empty path...',
  ]);
  log.mockRestore();
});

test('reads XML values of a stored tree', () => {
  DataService.setData('T.xml', { item: [{ $: { id: '7', on: 'true' } }] });
  // The letter before "#" selects the type of the result: "s" gives a text, "d" a number and "b" a
  // boolean.
  const read = ['s#item/@id', 'd#item/@id', 'b#item/@on'].map(path => DataService.getData(`T.xml.${path}`));
  expect(read).toEqual(['7', 7, true]);
});
