// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { InteractiveContainer } from '../objects/InteractiveContainer';
import { DataService } from '../../data/DataService';
import type { DataWatcher } from '../../data/DataWatcher';
import { DataRootMixin } from './DataRootMixin';

/**
 * Common log of all parts. The tests compare its order, not only its content.
 */
const calls: string[] = [];

class Part extends DataRootMixin(InteractiveContainer) {
  constructor(
    readonly id: string,
    private readonly passing = true,
  ) {
    super();
  }

  /**
   * With false, the part still takes data roots itself but doesn't hand them to its children.
   */
  override containDataElements(): boolean {
    return this.passing;
  }

  override eventWatcherData(watcher: DataWatcher): void {
    calls.push(`${this.id}: ${watcher.source}=${watcher.release()}`);
  }

  override drawDataRoot(value: string, identifier: string): void {
    calls.push(`${this.id}: ${identifier}->${value}`);
  }
}

afterEach(() => {
  calls.length = 0;
  for (const root of ['T1', 'T2', 'I1', 'hand']) DataService.clearData(root);
});

test('a data root is set on the children first, then on the watchers of the object', () => {
  DataService.setData('T1.hand', 5);
  DataService.setData('T2.hand', 5);
  DataService.setData('T2.name', 'two');
  const [page, closed, leaf, hidden] = [
    new Part('page'),
    new Part('closed', false),
    new Part('leaf'),
    new Part('hidden'),
  ];
  page.addChild(closed);
  page.addChildAt(leaf, 0);
  closed.addChild(hidden);
  page.startDataWatcher('$$hand');
  leaf.startDataWatcher('$$hand');
  leaf.startDataWatcher('$$name');
  // Children are served in display order, and leaf was inserted at index 0, so it comes before
  // closed. Within one object the changed watchers report before drawDataRoot. The path $$name is
  // silent, because T1 has no name.
  page.setDataRoot('T1');
  expect(calls.splice(0)).toEqual([
    'leaf: $$hand=5',
    'leaf: $->T1',
    'closed: $->T1',
    'page: $$hand=5',
    'page: $->T1',
  ]);
  // The same root again returns early and logs nothing. With T2 the value of hand is 5 as before,
  // so only the watcher of $$name reports.
  page.setDataRoot('T1');
  page.setDataRoot('T2');
  expect(calls).toEqual(['leaf: $$name=two', 'leaf: $->T2', 'closed: $->T2', 'page: $->T2']);
  // The part closed doesn't pass roots on, neither when hidden was added nor later.
  expect(hidden.getDataRoot()).toBe('');
});

test('a child gets the data roots of its new parent and loses all others', () => {
  const [parent, child] = [new Part('parent'), new Part('child')];
  parent.setDataRoot('I1', '~input');
  child.setDataRoot('T1');
  parent.addChild(child);
  // The root T1 is gone although the parent has no root for that identifier, because
  // applyDataRoots clears the target before it copies.
  expect([...child.getDataRoots()]).toEqual([['~input', 'I1']]);
  DataService.setData('I1.text', 'x');
  expect(child.getWatcherData('~input$text', '', true)).toBe('x');
});

test('there is one watcher for each path, and reading a path without a watcher logs an error', () => {
  const error = vi.spyOn(QVLog, 'error').mockImplementation(() => {});
  DataService.setData('T1.hand', 5);
  const part = new Part('part');
  part.setDataRoot('T1');
  // The first path resolves but has no watcher. The second has neither a root identifier in the
  // path nor one as an argument, so it doesn't resolve at all. The two cases log different errors.
  expect(part.getWatcherData('$$hand')).toBeUndefined();
  expect(part.getWatcherData('hand')).toBeUndefined();
  expect(error.mock.calls.map(([text]) => text)).toEqual([
    "[data] Try to access empty data watcher path='$$hand', identifier=",
    "[data] Incorrect data path for your watcher. Check your identifier='' for path='hand'",
  ]);
  expect(part.getWatcherData('$$hand', '', true)).toBe(5);
  // This method uses the network identifier by default, so the bare path is read below T1 and
  // needs no watcher.
  expect(part.getServiceData('hand')).toBe(5);
  expect(part.startDataWatcher('$$hand')).toBe(part.startDataWatcher('$$hand'));
  calls.length = 0;
  // Destroying the part clears its watchers, so the write below reaches nobody.
  part.destructor();
  DataService.setData('T1.hand', 6);
  expect(calls).toEqual([]);
  error.mockRestore();
});
