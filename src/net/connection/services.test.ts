/*
 * Tests the server clock, the request ids, the log groups and the choice between networks with the
 * same address. Fake timers surround each test, so time only moves when a test moves it and exact
 * milliseconds can be compared. The log tests share the static store of `QVLog`, while the other
 * tests create their own objects.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { QVLog } from '../../core/log/QVLog';
import { Logger } from './Logger';
import { NetworkCall } from './NetworkCall';
import { NetworkDependentService } from './NetworkDependentService';
import { RequestId } from './RequestId';
import { ServerTime } from './ServerTime';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

describe('ServerTime', () => {
  it('uses the device clock until it is synchronised, then the monotonic one', () => {
    // The offset -1 stands for an unknown one here, so the clock falls back to the device's time.
    const clock = new ServerTime(-1);
    const changes = vi.fn();
    clock.addEvent('change', changes);
    expect(clock.getTime()).toBe(Date.now());

    clock.synchronize(5_000_000, 3_600_000);
    // Sets the device's date back to 1970 without touching the monotonic clock, so only the 250 ms
    // that follow may count: 5,000,000 + 250.
    vi.setSystemTime(0);
    vi.advanceTimersByTime(250);
    expect(clock.time).toBe(5_000_250);
    expect(clock.getInterval(5_005_250)).toBe(5000);
    expect(clock.lastSynchronize).toBe(250);
    const zone = new Date(5_000_250).getTimezoneOffset() * 60000;
    expect(clock.getUtcTime()).toBe(5_000_250 + zone + 3_600_000);

    // After 250 ms this server time gives the same offset as before, so no change is announced.
    // One millisecond more, below, shifts the offset and calls the event again. The omitted UTC
    // offset keeps its value of 3,600,000.
    clock.synchronize(5_000_250, 3_600_000);
    expect(changes).toHaveBeenCalledTimes(1);
    clock.synchronize(5_000_251);
    expect(changes).toHaveBeenCalledTimes(2);
    expect(clock.getUtcTime()).toBe(5_000_251 + zone + 3_600_000);
  });
});

it('accepts only the answer to the latest request, once', () => {
  const request = new RequestId();
  // Before the first `generate` no id is kept, and even an empty text must not match.
  expect(request.compare('')).toBe(false);
  const first = request.generate();
  const latest = request.generate();
  expect(latest).toMatch(new RegExp(`^${Date.now()}\\d{5}$`));
  expect(request.compare(first) && first !== latest).toBe(false);
  // The first comparison leaves the id in place, the second matches and clears it, so the third
  // finds nothing.
  expect([request.compare(latest, false), request.compare(latest), request.compare(latest)]).toEqual([
    true,
    true,
    false,
  ]);
});

it('omits the session id from the name of the log group', () => {
  vi.spyOn(console, 'log').mockImplementation(() => undefined);
  new Logger('network.#table_9|secret').info('hello', '[me]');
  expect(QVLog.getLog('network.#table_9')).toContain('[me] hello');
});

it('keeps the logs of the last ten closed tables, and of all open ones', () => {
  vi.spyOn(console, 'log').mockImplementation(() => undefined);
  // The store outlives a test, so groups from earlier tests would otherwise appear in the result.
  QVLog.clearLogs();
  const visit = (table: number) => {
    const logger = new Logger(`network.#table_${table}`);
    logger.info('hello');
    return logger;
  };
  // Of the tables 1 to 12, closing leaves 3 to 12. Table 3 is then opened again and stays open, so
  // it doesn't count among the closed ones. After 13 to 20 the last ten closed tables are 11 to
  // 20, and 3 is kept as well.
  for (let table = 1; table <= 12; table++) visit(table).destructor();
  visit(3);
  for (let table = 13; table <= 20; table++) visit(table).destructor();
  const kept = Object.keys(QVLog.getLogs()).map(group => Number(group.split('_')[1]));
  expect(kept.toSorted((a, b) => a - b)).toEqual([3, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20]);
});

it('follows the first network of an address, and the next one when it leaves', () => {
  class Feed extends EventCaller {
    constructor(readonly url: string) {
      super();
    }
  }
  class Service extends NetworkDependentService {
    readonly got: string[] = [];
    protected override eventListenerNetData(_type: string, _network: Feed, item: unknown): void {
      this.got.push(item as string);
    }
  }
  const service = new Service();
  const [first, second, other] = [new Feed('a'), new Feed('a'), new Feed('b')];
  const announce = () => {
    for (const [index, feed] of [first, second, other].entries()) {
      feed.callEvent(NetworkCall.ASYNCH_DATA, `async${index}`);
      feed.callEvent(NetworkCall.SYNCH_DATA, `sync${index}`);
    }
    // Empties the list while returning it, so each round shows only its own items.
    return service.got.splice(0);
  };
  // The first feed is added twice, yet its items must arrive once. The second has the same address
  // and stays silent until the first is removed.
  for (const feed of [first, first, second, other]) service.addNetwork(feed);
  expect(announce()).toEqual(['async0', 'sync0', 'async2', 'sync2']);
  service.removeNetwork(first);
  expect(announce()).toEqual(['async1', 'sync1', 'async2', 'sync2']);
  expect(service.mainNetwork('b')).toBe(other);
  service.removeNetworks();
  expect(announce()).toEqual([]);
});
