/*
 * Runs a headless table against a local peer, to check when changes are announced and which frames
 * end the session. The setup answers the entry with table details and JoinTable with a full state,
 * so each test starts at a table that is already entered. Both data events push element names into
 * `seen`, and `announced` empties that list, so each check sees only what is new. Time is fake, so
 * paced changes wait until a test advances the clock.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { INode } from '../../src/core/xml/INode';
import { XPath } from '../../src/core/xml/XPath';
import { NetworkCall } from '../../src/net/connection/NetworkCall';
import { fakeTime, settle, TestPeer, until } from '../../src/net/connection/testPeer';
import { HeadlessTable } from './HeadlessTable';

const STATE = '<GameState serverTime="1"><Seats number="1"><Seat id="0"/></Seats></GameState>';
const message = (changes: string, more = '') => `<Message><Changes>${changes}</Changes>${more}</Message>`;

let peer: TestPeer;
let table: HeadlessTable;
const seen: string[] = [];

/** What was announced since the last call. */
const announced = async () => {
  await settle();
  return seen.splice(0).join(' ');
};

beforeEach(async () => {
  fakeTime();
  for (const stream of ['log', 'error'] as const) vi.spyOn(console, stream).mockReturnValue();
  peer = await TestPeer.listen();
  peer.answer = frame =>
    ({
      '<Ping/>': '<Ping/>',
      '<JoinTable/>': message('<NewGameState/>', STATE),
    })[frame] ?? '<TableDetails id="7"/>';
  table = new HeadlessTable(peer.url, '7', 's');
  for (const type of [NetworkCall.ASYNCH_DATA, NetworkCall.SYNCH_DATA]) {
    table.addEvent(type, (_type, _table, item: INode) => void seen.push(XPath.nodeName(item)));
  }
  table.enter();
  // Waits for the first state and then empties the list, so that the entry doesn't show up in a
  // test's first check.
  await until(() => seen.includes('GameState'));
  seen.length = 0;
});

afterEach(async () => {
  table.destructor();
  await peer.close();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('plays changes at the pace of the view, but chat at once', async () => {
  table.addQueueHandler({});
  // Each paced change asks for the next one 500 ms later. NewHand comes at 0 ms, Dealer at 500 and
  // PlayerActionFold at 1000.
  table.addEvent(NetworkCall.SYNCH_DATA, () => void setTimeout(() => table.processQueue(), 500));
  const fold = '<PlayerAction seat="1"><Fold/></PlayerAction>';
  peer.send(message(`<NewHand number="1"/><ChatMessage>hi</ChatMessage><Dealer number="0"/>${fold}`));
  expect(await announced()).toBe('ChatMessage NewHand');
  for (const next of ['Dealer', 'PlayerActionFold', '']) {
    vi.advanceTimersByTime(499);
    expect(await announced()).toBe('');
    vi.advanceTimersByTime(1);
    expect(await announced()).toBe(next);
  }
});

it('drops a broken frame, but ends the session over a state that it can not use', async () => {
  const errors: unknown[] = [];
  table.addEvent(NetworkCall.ERROR, (_type, _table, error) => void errors.push(error));
  // The first frame is incomplete XML. The second one shows that the session goes on after it.
  peer.send('<Message><Changes>', message('<EndHand/>'));
  expect(await announced()).toBe('EndHand');
  expect([peer.socket.readyState, errors]).toEqual([WebSocket.OPEN, []]);

  peer.send(message('<NewGameState/>', '<GameState serverTime="1"/>'));
  await until(() => peer.socket.readyState === WebSocket.CLOSED);
  expect(errors).toEqual([{ code: '8002', description: expect.stringContaining('Process data error:') }]);
  // Leaves ten seconds for a reconnection; the peer must still have recorded a single path.
  vi.advanceTimersByTime(10_000);
  await settle();
  expect(peer.paths).toHaveLength(1);
});
