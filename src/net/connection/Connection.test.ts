/*
 * Checks how a connection opens, reports and closes its socket, and how a token gets into the
 * address. Each test starts with fake time and a fresh peer, and connect() collects a connection's
 * events in one ordered list. The tests wait with until() for something that must happen, and with
 * settle() before they check that nothing more has come. The timeout and failure cases do without
 * the peer: they replace the global WebSocket or use an address that can't be opened.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { ConnectionCall } from './ConnectionCall';
import { PokerSocketConnection } from './PokerSocketConnection';
import { SocketConnection } from './SocketConnection';
import { fakeTime, settle, TestPeer, until } from './testPeer';

let peer: TestPeer;
const opened: SocketConnection[] = [];

/** Returns a connection and its events, without those of single frames. */
function connect<T extends SocketConnection>(connection: T) {
  const events: [string, unknown][] = [];
  // Listens to every kind of event, so a test that compares the whole list also proves that
  // nothing unexpected came in between.
  for (const type of Object.values(ConnectionCall)) {
    connection.addEvent(type, (_type, _target, data) => void events.push([type, data]));
  }
  opened.push(connection);
  // Filters anew at each call, so the result covers the closes up to that moment.
  const closes = () => events.filter(([type]) => type === ConnectionCall.CLOSE).map(([, data]) => data);
  return { connection, events, closes };
}

beforeEach(async () => {
  fakeTime();
  peer = await TestPeer.listen();
});

afterEach(async () => {
  // Empties the list while destroying, so that the next test starts without old connections.
  for (const connection of opened.splice(0)) connection.destructor();
  await peer.close();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

describe('SocketConnection', () => {
  it('opens with a new request id and passes frames on', async () => {
    const { connection, events } = connect(new SocketConnection());
    connection.open(`${peer.url}?a=b`);
    await until(() => connection.available);
    expect(peer.paths).toEqual([`/l?a=b&requestId=${connection.requestId}`]);
    connection.send('<Ping/>');
    await until(() => peer.frames.length);
    peer.send('<Ping/>', ' ');
    // The blank frame ends the list as its sixth event, a log text without DATA. A frame with
    // content gives two events: its log text, then its data.
    await until(() => events.length > 5);
    expect(events).toEqual([
      [ConnectionCall.OPENING, `${peer.url}?a=b&requestId=${connection.requestId}`],
      [ConnectionCall.CONNECT, null],
      [ConnectionCall.SEND, null],
      [ConnectionCall.LOG, '<Ping/>'],
      [ConnectionCall.DATA, '<Ping/>'],
      [ConnectionCall.LOG, 'Empty data received...'],
    ]);
  });

  it('closes silently on request, and reports a close by the server', async () => {
    const { connection, closes } = connect(new SocketConnection());
    connection.open(peer.url);
    const first = connection.requestId;
    // Replaces the first attempt before it has connected. The new attempt gets its own id, and the
    // old one ends without a close event.
    connection.open(peer.url);
    await until(() => connection.available);
    expect(connection.requestId).not.toBe(first);
    connection.close();
    await settle();
    expect([connection.available, closes()]).toEqual([false, []]);

    connection.open(peer.url);
    await until(() => connection.available);
    // Drops the line without a closing handshake, which gives the standard code 1006. Nobody asked
    // for this close, so it must be reported.
    peer.socket.terminate();
    await until(() => closes().length);
    expect(closes()).toEqual([{ code: 1006, reason: 'Close' }]);
  });

  it('gives up an opening after 15 s or 500 ms after an error, and an open socket at its first error', () => {
    // Does nothing by itself, so only the timers and the events sent by the test drive the
    // connection. Its close() fires no event either.
    class SilentSocket extends EventTarget {
      constructor() {
        super();
        sockets.push(this);
      }
      close(): void {}
    }
    const sockets: SilentSocket[] = [];
    vi.stubGlobal('WebSocket', SilentSocket);
    const { connection, events, closes } = connect(new SocketConnection());
    connection.open('ws://nowhere');
    vi.advanceTimersByTime(14_999);
    expect(closes()).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(closes()).toEqual([{ code: 3, reason: 'OpeningTimeOut' }]);

    connection.open('ws://nowhere');
    sockets[1]!.dispatchEvent(new Event('error'));
    expect(events.at(-1)).toEqual([
      ConnectionCall.LOG,
      '[connection][error] type:error, phase:2, message:undefined',
    ]);
    // The failing timer ends the attempt after 500 ms and stops the opening timer too. So even 20
    // s, well past the limit of 15 s, give one close, with code 2 and not 3.
    vi.advanceTimersByTime(20_000);
    expect(closes().slice(1)).toEqual([{ code: 2, reason: 'FailingTimeOut' }]);

    connection.open('ws://nowhere');
    // An open socket gets no delay: the error disconnects at once with code 4. The close event
    // after it must not add a second report.
    for (const type of ['open', 'error', 'close']) sockets[2]!.dispatchEvent(new Event(type));
    expect(closes().slice(2)).toEqual([{ code: 4, reason: 'Failed' }]);
  });

  it('reports why no socket could be created, once and only for the latest attempt', async () => {
    const { connection, closes } = connect(new SocketConnection());
    connection.open('no address');
    // Raises the attempt number while the first failure still waits its 1 ms. The first then finds
    // itself outdated and stays silent.
    connection.open('no address');
    await vi.advanceTimersByTimeAsync(1);
    expect(closes()).toEqual([{ code: 1, reason: expect.stringMatching(/^Fatal, SyntaxError/) }]);
    connection.open('no address');
    // Destroying also raises the attempt number, so the failure that is still waiting is dropped
    // and the count stays at one.
    connection.destructor();
    await vi.advanceTimersByTimeAsync(1);
    expect(closes()).toHaveLength(1);
  });
});

describe('PokerSocketConnection in the phone container on iOS', () => {
  const { device } = AppInfo;
  let answer: (token?: string) => void;

  beforeEach(() => {
    AppInfo.isContainer3D = true;
    AppInfo.device = { ...device, os: 'ios' };
    const createOtp = () =>
      new Promise<{ accessToken?: string } | undefined>(resolve => {
        // Answers the latest request only. A test that needs an earlier one must keep this
        // function before it calls open() again.
        answer = token => resolve(token ? { accessToken: token } : undefined);
      });
    PokerSocketConnection.tokens.fill({ createOtp });
  });

  afterEach(() => {
    AppInfo.isContainer3D = false;
    AppInfo.device = device;
    PokerSocketConnection.tokens.fill(undefined);
  });

  it('adds the token, or opens without it', async () => {
    const { connection } = connect(new PokerSocketConnection());
    // The plus and percent signs have a meaning in addresses, so T+1% must arrive as T%2B1%25.
    // Without a token, the address has no otp parameter.
    for (const token of ['T+1%', undefined]) {
      connection.open(peer.url);
      answer(token);
      await until(() => connection.available);
      expect(peer.paths.pop()).toBe(`/l?${token ? 'otp=T%2B1%25&' : ''}requestId=${connection.requestId}`);
    }
  });

  it('opens a single socket, and none if it was closed while waiting for the token', async () => {
    const { connection } = connect(new PokerSocketConnection());
    connection.open(peer.url);
    const answerFirst = answer;
    connection.open(peer.url);
    // This token belongs to the replaced attempt, so it must not open a socket. Only T2 may reach
    // the peer.
    answerFirst('T1');
    answer('T2');
    await until(() => connection.available);
    expect(peer.paths).toEqual([expect.stringContaining('otp=T2')]);
    connection.open(peer.url);
    connection.close();
    answer('T3');
    await settle();
    expect(peer.paths).toHaveLength(1);
  });
});
