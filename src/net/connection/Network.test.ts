/*
 * Runs a real `Network` against a local `TestPeer` server, on a clock that the tests move by hand.
 * A test sets the scene with frames, a lost socket or a silent server, moves the clock with
 * `pass`, and compares what reached the server (`peer.frames`, `peer.paths`), what listeners got
 * (`raised`, `announced`) and what the log says. `peer` and `network` are shared variables that
 * `beforeEach` fills again, so a test may destroy or replace them. `raised()` and `announced()`
 * also empty their records, so a second call only shows what came in between.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { NetworkCall } from './NetworkCall';
import type { ResponseChecker } from './ReplyWaits';
import { enterTestNetwork, TestNetwork } from './testNetwork';
import { fakeTime, settle, TestPeer, until } from './testPeer';

let peer: TestPeer;
let network: TestNetwork;

/** Advances the time in steps, so that answers to requests of timers can arrive in between. */
async function pass(milliseconds: number, step = 500): Promise<void> {
  // The last step is cut to the rest, so the total is exact: `pass(1200)` advances 500, 500 and
  // 200 ms. The tests rely on this when they check 3999 ms and then one more.
  for (let rest = milliseconds; rest > 0; rest -= step) {
    vi.advanceTimersByTime(Math.min(step, rest));
    await settle(20);
  }
}

const log = () => QVLog.getLog('network.#lobby');

/** Sends frames from the server, and waits until the network has handled them. */
async function hear(...frames: string[]): Promise<void> {
  // The extra `<Alert/>` marks the end of the frames. It is an element like any other, which is
  // why many expectations end with "!Alert". The "!" stands before items that came as
  // `ASYNCH_DATA`, so they didn't go through the queue.
  peer.send(...frames, '<Alert/>');
  await until(() => log().endsWith(`<Alert/>\n${'='.repeat(80)}\n`), 'the last frame');
  // The log line of a frame doesn't prove that its handlers and the promises behind them have run,
  // so this gives them time.
  await settle(5);
}

beforeEach(async () => {
  // Must come before the network enters, so that the timers started by the entry already run on
  // the fake clock.
  fakeTime();
  QVLog.clearLogs();
  peer = await TestPeer.listen();
  network = await enterTestNetwork(peer);
});

afterEach(async () => {
  // Goes first, because a living network would take the closing of the peer for a loss and plan a
  // reconnection. A second call does nothing, so tests may destroy the network themselves.
  network.destructor();
  await peer.close();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe('the heartbeat', () => {
  it('follows the interval in the address', async () => {
    network.exit();
    const other = await enterTestNetwork(peer, '@15000');
    expect(peer.frames.at(-1)).toMatch(/^<EnterLobby /);
    expect(peer.paths[1]).toMatch(/^\/l\?requestId=I\d{4}-D[0-9a-f]+$/);
    peer.frames.length = 0;
    const pings: number[] = [];
    for (let second = 1; second <= 31; second++) {
      await pass(1000);
      // `splice(0)` empties the frames each second, so a ping is only counted in the second in
      // which it was sent.
      if (peer.frames.splice(0).includes('<Ping/>')) pings.push(second);
    }
    expect(pings).toEqual([15, 30]);
    other.destructor();
  });

  // None of these gives a number above 0 ("soon" becomes NaN), so the timer keeps its default. The
  // suffix is cut off the address all the same.
  it.each(['@0', '@soon', '@'])('keeps 30 s for the address suffix "%s"', async suffix => {
    network.exit();
    const other = new TestNetwork(peer.url + suffix);
    expect(other.url).toBe(peer.url);
    other.enter();
    await until(() => other.active);
    peer.frames.length = 0;
    await pass(29_900);
    expect(peer.frames).toEqual([]);
    await pass(100);
    expect(peer.frames).toEqual(['<Ping/>']);
    other.destructor();
  });

  it('gives up a silent server, rejects waiting requests and reconnects', async () => {
    peer.answer = () => undefined;
    peer.frames.length = 0;
    const checker = { resolveCondition: { nodeName: 'A' }, rejectCondition: { nodeName: 'Error' } };
    // Catching at once keeps the later rejection from being reported as unhandled.
    const reply = network.sendAsync('GetA', null, checker).catch((reason: unknown) => reason);
    await pass(3999);
    expect(peer.frames).toEqual(['<GetA/>']);
    // The first 4000 ms without an answer only lead to a ping. That ping gets 4000 ms of its own,
    // so the loss comes at 8000 ms, and the new attempt 3000 ms later.
    await pass(1);
    expect(peer.frames).toEqual(['<GetA/>', '<Ping/>']);
    await pass(3999);
    expect(network.raised()).toEqual([]);
    await pass(1);
    expect(network.raised()).toEqual([[NetworkCall.CONNECTION_LOST, null]]);
    // The request has waited 8 s by now, yet it fails with the text of the disconnection and not
    // with a timeout.
    expect(await reply).toBe('Network is disconnected');
    await pass(2999);
    expect(peer.paths).toHaveLength(1);
    await pass(1);
    await until(() => network.connected);
    // Two different paths show that each opening had its own request id. `processReconnect`
    // compares these ids to drop an outdated attempt.
    expect(new Set(peer.paths).size).toBe(2);
  });

  it('gives up a server that does not answer the entry as quickly as any other', async () => {
    peer.answer = () => undefined;
    network.restoreConnection();
    await until(() => network.connected);
    network.raised();
    await pass(7999);
    expect(network.connected).toBe(true);
    await pass(1);
    expect(network.raised()).toEqual([[NetworkCall.CONNECTION_LOST, null]]);
  });
});

describe('requests', () => {
  it('write one element and keep secrets out of the log', async () => {
    peer.frames.length = 0;
    network.send('Ping');
    network.send('<JoinTable password="pw1"/>');
    // Parameters that are null or undefined are left out of the element. The password is sent, but
    // the log must not show it.
    network.send('TakeSeat', { seat: 3, password: 'pw2', deviceToken: null, auto: true, note: undefined });
    await until(() => peer.frames.length === 3);
    expect(peer.frames).toEqual([
      '<Ping/>',
      '<JoinTable password="pw1"/>',
      '<TakeSeat seat="3" password="pw2" auto="true"/>',
    ]);
    network.exit();
    expect(network.send('<Enter sessionId="secret-x" id="1"/>', { password: 'pw3', id: 2 })).toBe(false);
    network.destructor();
    expect(network.send('JoinTable', { password: 'pw4' })).toBe(false);
    // A destroyed network has no logger left and writes to `QVLog` directly, so its last message
    // is in another log than the others.
    const lines = log() + QVLog.getLog('com');
    expect(lines).toContain('<TakeSeat seat="3" auto="true"/>');
    expect(lines).toContain('Connection is not available: <Enter id="1"/> with params: {"id":2}');
    expect(lines).toContain("Net is destroyed, can't send JoinTable with params: {}");
    expect(lines).not.toMatch(/secret|pw\d/);
  });

  // Turns both outcomes into text, so that `Promise.all` can compare them: an answer as XML, a
  // refusal with "refused" before it, and other failures as their plain text.
  const ask = (resolve: ResponseChecker['resolveCondition'], noBroadcast?: boolean) => {
    const rejectCondition = { nodeName: 'Error' };
    const reply = network.sendAsync('Get', null, { resolveCondition: resolve, rejectCondition }, noBroadcast);
    return reply.then(XPath.toXMLString, (reason: INode | string) =>
      typeof reason === 'string' ? reason : `refused ${XPath.toXMLString(reason)}`,
    );
  };

  it('get their answers, which listeners only see on request', async () => {
    const replies = [
      ask({ nodeName: 'A|B', '@id': 12 }),
      ask({ nodeName: 'B' }, false),
      ask({ nodeName: 'C' }, false),
      ask({ nodeName: 'D' }),
    ];
    // The first request takes the second answer, because its id contains "12". The others don't get it.
    await hear('<A id="7"/>', '<B id="123"/>', '<C/>', '<Error code="1"/>');
    expect(await Promise.all(replies)).toEqual([
      '<B id="123"/>',
      '<B id="123"/>',
      '<C/>',
      'refused <Error code="1"/>',
    ]);
    // "B" is missing although the second request allowed a broadcast, because the first one, which
    // it also answered, didn't. "C" was only awaited with `noBroadcast` false, so listeners see
    // it.
    expect(network.announced()).toBe('A C !Alert');
  });

  it('do not time out while the page is frozen', async () => {
    const replies = [ask({ nodeName: 'A' }), ask({ nodeName: 'B' })];
    // Only the clock jumps, by more than the 5 s that a request may wait, and no timer runs. The
    // jump must follow the requests, or they would start at the later time.
    const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 7000);
    await hear('<A/>');
    await hear('<B/>');
    clock.mockRestore();
    expect(await Promise.all(replies)).toEqual(['<A/>', '<B/>']);
  });

  it('fail when their time is over, unless the very next element answers them', async () => {
    const replies = [ask({ nodeName: 'A' }), ask({ nodeName: 'B' })];
    // Setting the clock forward must not use up this time.
    vi.setSystemTime(Date.now() + 60_000);
    // Both requests are over their limit when "A" arrives. It still counts as an answer to the
    // first, while the second gets the timeout.
    await pass(5001);
    await hear('<A/>');
    expect(await Promise.all(replies)).toEqual(['<A/>', 'Promise B rejected by timeout']);
    await expect(network.sendAsync('Get')).rejects.toBe('No ResponseChecker, for request "Get"');
  });
});

describe('reconnection', () => {
  const lose = async () => {
    // Ends the socket without a closing handshake, which the client sees as code 1006.
    peer.socket.terminate();
    await until(() => !network.connected);
  };

  it('starts 3 s after a loss, or when the awaited token has arrived', async () => {
    await lose();
    expect(network.raised()).toEqual([[NetworkCall.CONNECTION_LOST, { code: 1006 }]]);
    await pass(3000);
    await until(() => network.connected);

    // The event is raised before the reconnection is planned, so a listener can still hold it
    // back. Setting the flag to false later starts a fresh delay of 3 s.
    const wait = () => void (network.isWaitingForToken = true);
    network.addEvent(NetworkCall.CONNECTION_LOST, wait);
    await lose();
    await pass(10_000);
    expect(peer.paths).toHaveLength(2);
    network.isWaitingForToken = false;
    await pass(3000);
    await until(() => network.connected);
    expect(network.enterCount).toBe(3);
  });

  it('is left to the owner if the network has never connected', async () => {
    const { port } = new URL(peer.url);
    await peer.close();
    const other = new TestNetwork(`ws://127.0.0.1:${port}/l`);
    other.enter();
    // Looks at `events` because `raised()` would empty the record before the comparison.
    await until(() => other.events.length);
    expect(other.raised()).toEqual([[NetworkCall.FAILED, { code: 1006 }]]);
    await pass(10_000);
    expect([other.enterCount, other.raised()]).toEqual([1, []]);
    other.destructor();
    // `afterEach` closes `peer`, so it needs one that is still open.
    peer = await TestPeer.listen();
  });

  // The number is how many sockets the server sees in total. A listener that enters raises
  // `enterCount`, and the close handler then stops instead of planning its own attempt. `exit` has
  // to come before `enter`, because the network isn't ready for an entry until the close handler
  // has finished.
  it.each<[string, (network: TestNetwork) => void, number]>([
    ['restores the connection', network => network.restoreConnection(), 2],
    ['leaves and enters', network => (network.exit(), network.enter()), 2],
    ['stops the network', network => void (network.reconnect = false), 1],
    ['destroys the network', network => network.destructor(), 1],
    ['interrupts the network for good', network => ((network.reconnect = false), network.interrupt('x')), 1],
  ])('opens no second socket if a listener %s', async (_what, act, sockets) => {
    network.addEvent(NetworkCall.CONNECTION_LOST, () => act(network));
    await lose();
    // More than twice the delay of 3 s, so a leftover attempt would show up.
    await pass(7000);
    expect(peer.paths).toHaveLength(sockets);
    expect(network.connected).toBe(sockets === 2);
  });

  it('keeps a connection that a listener opens after the server fell silent', async () => {
    peer.answer = () => undefined;
    network.addEvent(NetworkCall.CONNECTION_LOST, () => network.restoreConnection());
    network.send('GetA');
    await pass(8000);
    await until(() => network.connected);
    // Long enough for a leftover reconnection after 3000 ms, but short of the 4000 ms after which
    // the new connection would send its own ping to the silent server.
    await pass(3500);
    expect([peer.paths.length, network.enterCount]).toEqual([2, 2]);
  });

  it('stops when `reconnect` is false, even during an opening, until the connection is restored', async () => {
    await lose();
    network.reconnect = false;
    await pass(5000);
    network.enter();
    expect(network.enterCount).toBe(1);
    network.raised();
    network.reconnect = true;
    network.enter();
    // Clears the connecting state before it closes the socket, so the abandoned opening isn't
    // raised as `FAILED`.
    network.reconnect = false;
    await settle();
    expect([network.raised(), network.connected]).toEqual([[], false]);
    network.restoreConnection();
    await until(() => network.connected);
  });

  it('does nothing if the network is connected, and leaves silently', async () => {
    network.enter();
    // `IsReadyForEnterCall` is not among the marks, since it stays false from the entry until the
    // connection is closed or left.
    expect(log()).toContain('[AvailableConnection][Reconnect][Connected][Inited]   #####');
    network.exit();
    await pass(5000);
    expect([network.enterCount, network.raised()]).toEqual([1, []]);
    network.interrupt('a');
    network.interrupt('b');
    expect(network.raised()).toEqual([[NetworkCall.INTERRUPTED, 'a']]);
  });
});

describe('incoming elements', () => {
  /** A view that needs some time for each item. */
  class View {
    readonly got: string[] = [];
    constructor(private readonly milliseconds: number) {
      network.addQueueHandler(this);
      network.addEvent(NetworkCall.SYNCH_DATA, (_type, _target, item: INode) => {
        this.got.push(XPath.nodeName(item));
        // With 0, the view never reports an item as finished, so the queue stands still until the
        // test calls `processQueue` or resumes the network.
        if (this.milliseconds) setTimeout(() => network.processQueue(), this.milliseconds);
      });
    }
    take(): string {
      return this.got.splice(0).join(' ');
    }
    toString(): string {
      return '[View]';
    }
  }

  it('are announced immediately if no view paces them, even during a pause', async () => {
    // Has no effect on the elements, because `checkPausedState` is only true if a queue handler is
    // registered.
    network.pause();
    await hear('<A/>', '<Ping/>', '<B/>');
    expect(network.announced()).toBe('A !Ping B !Alert');
  });

  it('are held while a view is paused, and are released in order', async () => {
    const view = new View(0);
    await hear('<A/>', '<B/>', '<C/>');
    expect(view.take()).toBe('A');
    network.pause();
    await hear('<D/>', '<Error/>');
    expect(log()).toContain('=== [ Data [paused] ]');
    network.announced();
    network.resume();
    // The view still has "A". The waiting items come first.
    expect(network.announced()).toBe('B !Error !Alert');
    // Releases "C" and "D". The third call finds the queue empty and must do no harm.
    for (let i = 0; i < 3; i++) network.processQueue();
    expect(view.take()).toBe('B C D');
  });

  it('survive a second pause while something else still holds the network', async () => {
    const view = new View(0);
    await hear('<A/>', '<B/>', '<C/>');
    network.pause();
    // `resume` now clears the pause but leaves "B" and "C" in the paused queue. The second `pause`
    // finds an empty queue and has to add to the held items: replacing them would lose both.
    const hold = vi.spyOn(network, 'checkPausedState').mockReturnValue(true);
    network.resume();
    network.pause();
    hold.mockRestore();
    network.resume();
    network.processQueue();
    expect(view.take()).toBe('A B C');
  });

  it('are held again if a view pauses while they are replayed', async () => {
    const view = new View(0);
    network.pause();
    await hear('<Error/>', '<B/>', '<Medal/>');
    network.announced();
    const pause = () => network.pause();
    // The replay checks for a pause before each message, so it stops after "Error" and keeps the
    // rest in order.
    network.addEvent(NetworkCall.ASYNCH_DATA, pause);
    network.resume();
    expect(network.announced()).toBe('!Error');
    network.removeEvent(NetworkCall.ASYNCH_DATA, pause);
    network.resume();
    expect([network.announced(), view.take()]).toEqual(['B !Medal !Alert', 'B']);
  });

  it('continue when the last view leaves', async () => {
    const view = new View(0);
    await hear('<A/>', '<B/>');
    network.pause();
    await hear('<C/>');
    network.announced();
    // Without a view the queue runs by itself, so removing the last one also ends the pause. "B"
    // was held as a queued item and "C" as a message, and items go first.
    network.removeQueueHandler(view);
    expect(network.announced()).toBe('B C !Alert');
  });

  it('are dropped if they are malformed; a failing handler ends the session for good', async () => {
    await hear('<A><B></A>', '<C/>');
    expect([network.announced(), network.connected]).toEqual(['C !Alert', true]);
    expect(log()).toContain('[socket] Receive empty data from network..');

    network.addEvent(NetworkCall.ASYNCH_DATA, () => {
      throw new Error('no such seat');
    });
    peer.send('<Medal/>');
    await until(() => network.raised().length, 'the error');
    expect(log()).toContain('Process data error:\nno such seat');
    await pass(10_000);
    // A failing handler sets `reconnect` to false, so even 10 s later there is no second socket.
    expect([peer.paths.length, network.connected, network.reconnect]).toEqual([1, false, false]);
  });

  it('end the session, too, if a view fails with an item that it requested later', async () => {
    network.addQueueHandler({});
    network.addEvent(NetworkCall.SYNCH_DATA, (_type, _target, item: INode) => {
      if (XPath.nodeName(item) === 'B') throw new Error('no such card');
    });
    await hear('<A/>', '<B/>', '<C/>');
    // "B" is released by this call and not by an arriving frame, so `processQueue` needs its own
    // guard to turn the exception into the error event.
    expect(() => network.processQueue()).not.toThrow();
    expect(network.raised()).toMatchObject([[NetworkCall.ERROR, { code: '8002' }]]);
    expect(log()).toContain('Process data error:\nno such card');
  });

  it('are shortened in the log if they are long', async () => {
    await hear(`<Message><CaptchaState id="1">${'x'.repeat(3000)}</CaptchaState></Message>`);
    expect(log()).toContain(
      '=== [ Data [hidden] ] '.padEnd(80, '=') +
        '\n<Message><CaptchaState id="1">long data</CaptchaState></Message>\n',
    );
    // Replaces the getter, which returns an empty list by default. Of the 20 children, the log
    // keeps the first 5.
    vi.spyOn(network, 'simplifiedXMLs', 'get').mockReturnValue(['Tables']);
    await hear(`<Tables>${'<T/>'.repeat(20)}</Tables>`);
    expect(log()).toContain(`\n<Tables>${'<T/>'.repeat(5)}\n\t...\n</Tables>\n`);
  });
});
