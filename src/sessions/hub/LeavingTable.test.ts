/*
 * Runs a `LeavingTable` against a local peer that plays the server. Before each test the table
 * enters and, once the peer has answered with the details, asks to leave, so every test starts
 * with these two requests sent. The tests then differ in what the peer does next: a final answer
 * must end the task, a failure must repeat it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { fakeTime, settle, TestPeer, until } from '../../net/connection/testPeer';
import { LeavingTable } from './LeavingTable';

let peer: TestPeer;
let table: LeavingTable;
const ended = vi.fn<() => void>();

/**
 * Pings depend on time, not on the steps under test, so they aren't counted.
 */
const names = () => peer.frames.map(frame => /\w+/.exec(frame)![0]).filter(name => name !== 'Ping');

beforeEach(async () => {
  fakeTime();
  vi.spyOn(console, 'log').mockImplementation(() => undefined);
  ended.mockReset();
  peer = await TestPeer.listen();
  peer.answer = frame => (frame.startsWith('<EnterTable') ? '<TableDetails id="5"/>' : undefined);
  table = new LeavingTable(peer.url, 'session', '5@2', ended);
  table.enter();
  await until(() => names().length === 2);
});

afterEach(async () => {
  table.destructor();
  await peer.close();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

// Error 034 isn't one of the server faults that are tried again, so it ends the task like the
// other two.
it.each(['<CloseTable/>', '<ConnectionReplaced/>', '<Error code="034"/>'])(
  'leaves the table with its entry, and ends after %s',
  async answer => {
    expect(peer.frames[0]).toMatch(/^<EnterTable sessionId="session" tableId="5" entryId="2"/);
    expect(names()).toEqual(['EnterTable', 'LeaveTable']);
    expect(ended).not.toHaveBeenCalled();
    peer.send(answer);
    await until(() => ended.mock.calls.length);
  },
);

it.each([
  ['the server reports a fault', () => peer.send('<Error code="003"/>')],
  ['the connection is lost', () => peer.socket.terminate()],
])('tells the server again if %s', async (_what, fail) => {
  fail();
  // The failure has to arrive before the clock moves on to the new attempt.
  await settle();
  vi.advanceTimersByTime(3000);
  await until(() => names().length === 4);
  expect(names().slice(2)).toEqual(['EnterTable', 'LeaveTable']);
  expect(ended).not.toHaveBeenCalled();
});
