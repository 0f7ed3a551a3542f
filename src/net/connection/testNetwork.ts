/*
 * Runs a real `DataNetwork` against a test peer and keeps what it raises. The constructor
 * subscribes to each `NetworkCall` type and collects the events in one list, which `announced` and
 * `raised` drain. `enterTestNetwork` defines the peer's answers, enters and waits until the server
 * time has made the network active.
 */
import { vi } from 'vitest';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { DataNetwork } from './DataNetwork';
import { LogCategories, Logger } from './Logger';
import { NetworkCall } from './NetworkCall';
import { until, type TestPeer } from './testPeer';

/** A minimal network that records its events. */
export class TestNetwork extends DataNetwork {
  readonly events: [string, unknown][] = [];

  constructor(url: string) {
    super(url, 'lobby|secret-session');
    this.logger = new Logger(`${LogCategories.NETWORK}.#${this.id}`);
    for (const type of Object.values(NetworkCall)) {
      this.addEvent(type, (_type, _target, data) => void this.events.push([type, data]));
    }
  }

  /** Returns the names of the items that were announced since the last call. Immediate ones start with "!". */
  announced(): string {
    const marks: Record<string, string> = { [NetworkCall.ASYNCH_DATA]: '!', [NetworkCall.SYNCH_DATA]: '' };
    const items = this.events.filter(([type]) => type in marks);
    // `filter` returned a new array, so removing from `events` during this loop skips nothing.
    // Other events stay for `raised`.
    for (const item of items) this.events.splice(this.events.indexOf(item), 1);
    return items.map(([type, data]) => marks[type] + XPath.nodeName(data as INode)).join(' ');
  }

  /** Returns all events except those of single items. */
  raised(): [string, unknown][] {
    // `splice(0)` empties the whole list, so item events that `announced` hasn't read yet are lost
    // here.
    return this.events.splice(0).filter(([type]) => !type.startsWith('net_'));
  }

  protected override createDataRoot(): string {
    return StringUtils.generateStringId({ prefix: 'test', dateMark: true, indexDigits: 4 });
  }

  protected override enterRequest(): void {
    this.send('EnterLobby', { name: 'POKER', sessionId: 'secret-session', deviceToken: 'secret-device' });
  }

  protected override responseServerTime(data: INode): void {
    super.responseServerTime(data);
    // The server time alone completes the entry here, which ends the wait in `enterTestNetwork`.
    this._active = true;
    this._entering = false;
  }
}

/** Returns a network that has entered. The server answers its heartbeat. */
export async function enterTestNetwork(peer: TestPeer, suffix = ''): Promise<TestNetwork> {
  vi.spyOn(console, 'log').mockImplementation(() => undefined);
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  // The answers must be in place before `enter`, or the entry request stays unanswered.
  peer.answer = frame => {
    if (frame.startsWith('<Enter')) return '<ServerTime time="1000000" timeUTCOffset="0"/>';
    return frame === '<Ping/>' ? frame : undefined;
  };
  const network = new TestNetwork(peer.url + suffix);
  network.enter();
  await until(() => network.active);
  // Drops the events of the entry, so that a test sees only its own.
  network.events.length = 0;
  return network;
}
