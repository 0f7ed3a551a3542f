/*
 * Checks how a network enters, keeps the server's time and maintains its branch of the data tree.
 * A connection without a socket stands in for the server: tests raise its events, and hear() feeds
 * in frames that run through the network's own handling. The results are read back from the data
 * tree, the log or the names that the test network announced. Fake timers make the clock and the
 * delayed clearing exact.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { XPath } from '../../core/xml/XPath';
import { DataService } from '../../data/DataService';
import { Connection } from './Connection';
import { ConnectionCall } from './ConnectionCall';
import { TestNetwork } from './testNetwork';

/** A connection that is always open. The test provides the server's messages. */
class SpokenConnection extends Connection {
  readonly sent: string[] = [];
  override get available(): boolean {
    return true;
  }
  override open(): void {}
  override send(request: string): void {
    this.sent.push(request);
  }
  hear(...frames: string[]): void {
    for (const frame of frames) this.callEvent(ConnectionCall.DATA, frame);
  }
}

let network: TestNetwork;
let connection: SpokenConnection;

beforeEach(() => {
  vi.useFakeTimers();
  for (const stream of ['log', 'error'] as const)
    vi.spyOn(console, stream).mockImplementation(() => undefined);
  network = new TestNetwork('debug');
  connection = new SpokenConnection();
  network.setDebugConnection(connection);
});

afterEach(() => {
  network.destructor();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * The path is simply appended to the root, so it must start with a dot. Without a path, this
 * returns the whole branch.
 */
const data = (path = '') => DataService.getData(network.dataRoot + path);

it('enters first, and never holds the answers to the entry', () => {
  network.addQueueHandler({});
  network.pause();
  connection.callEvent(ConnectionCall.CONNECT);
  // A second connect during the entry is ignored, so only one request is sent.
  connection.callEvent(ConnectionCall.CONNECT);
  expect(connection.sent).toEqual([expect.stringMatching(/^<EnterLobby name="POKER"/)]);
  connection.hear('<Error/>', '<Table/>');
  expect(network.announced()).toBe('!Error Table');
  // The server time completes the entry, and from then on the pause applies. The Error behind it
  // is therefore held, although the one before it passed.
  connection.hear('<ServerTime time="5000000" timeUTCOffset="7200000"/>', '<Error/>');
  expect(network.announced()).toBe('!ServerTime');
  expect(data('.time').getTime()).toBe(5_000_000);
  expect([network.active, network.entering]).toEqual([true, false]);
  connection.callEvent(ConnectionCall.CLOSE, { code: 1006, reason: 'Close' });
  expect(network.active).toBe(false);
});

it('uses the latest server time of this connection', () => {
  const hear = (time: number) => {
    connection.hear(`<ServerTime time="${time}"/>`);
    return data('.time').time;
  };
  connection.callEvent(ConnectionCall.CONNECT);
  // The third time is older than the clock, so the clock stays at 5,002,000.
  expect([5_000_000, 5_002_000, 5_001_000].map(hear)).toEqual([5_000_000, 5_002_000, 5_002_000]);
  // The device's clock is fast: it counts a minute, but the server only 59.99 s.
  vi.advanceTimersByTime(60_000);
  // The clock shows 5,062,000 after the minute. It may be set back by a thousandth of that minute,
  // 60 ms, so 5,061,990 lies above the lowest value of 5,061,940 and is accepted.
  expect(hear(5_061_990)).toBe(5_061_990);
  vi.advanceTimersByTime(60_000);
  // Far too old, so the lowest value counts: 5,061,990 + 60,000 - 60 = 5,121,930.
  expect(hear(5_060_000)).toBe(5_121_930);

  connection.callEvent(ConnectionCall.CLOSE, { code: 1006, reason: 'Close' });
  connection.callEvent(ConnectionCall.CONNECT);
  // A new connection forgets the earlier times, so even a lower one is taken as it is.
  expect(hear(4_000_000)).toBe(4_000_000);
});

it('handles the record of a parsed element before the views get it', () => {
  const order: unknown[] = [];
  network['_responses'].set('Medals', record => void order.push(record));
  network.addEvent('net_asynch_data', () => void order.push('view'));
  const record = { gold: 1 };
  network['asynchDataEventHandler'](XPath.packData('Medals', record));
  expect(order).toEqual([record, 'view']);
});

it('merges a record field by field, and removes fields that a new record does not have', () => {
  const path = `${network.dataRoot}.row`;
  const old = { a: 1, b: 2, c: 3, own: 4 };
  network.mergeData(path, old, ['own']);
  // Nothing was stored at the path yet, so the excluded field is deleted from the caller's own
  // object, which then becomes the record.
  expect(old).toEqual({ a: 1, b: 2, c: 3 });

  const seen: string[] = [];
  for (const key of ['a', 'b', 'c']) {
    DataService.watchData(`${path}.${key}`).addEvent('change', () => void seen.push(key));
  }
  network.invalidateFields(path);
  network.mergeData(path, { a: 1, c: 4, own: 5 }, ['own']);
  network.clearInvalidFields(path);
  // The watcher of a stays silent because its value is the same. The field b goes last, when the
  // fields that weren't written again are cleared.
  expect([data('.row'), seen]).toEqual([{ a: 1, c: 4 }, ['c', 'b']]);

  network.setData(data('.row'), 'c', undefined);
  expect(data('.row')).toEqual({ a: 1 });
  // The owner is found by identity. An equal copy is not in the branch, so this only writes a
  // warning.
  network.setData({ a: 1 }, 'c', 1);
  network.mergeData(path, null);
  const log = QVLog.getLog('network.#lobby');
  expect(log).toContain("the object on which an attempt is being made to write data 'c'");
  expect(log).toContain(`Trying to set empty object null path:${path}`);
  expect(data('.row')).toEqual({ a: 1 });
});

it('keeps its data for closing views, then clears it', () => {
  network.destructor();
  vi.advanceTimersByTime(4999);
  expect(data('.time')).toBe(network.serverTime);
  // Completes the 5000 ms after which the whole branch is cleared.
  vi.advanceTimersByTime(1);
  expect(data()).toBeUndefined();
});
