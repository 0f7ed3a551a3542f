/*
 * Checks when a paid order counts as settled, with a real `PaidOrders` on a test network whose
 * peer plays the server. Each test places an order, sends frames or drops the connection, and
 * moves a fake clock to see when the name becomes free. The expected seconds depend on two things:
 * the 60 second limit of an order and the time the network needs to know that earlier requests are
 * answered.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { enterTestNetwork, type TestNetwork } from '../net/connection/testNetwork';
import { fakeTime, settle, TestPeer, until } from '../net/connection/testPeer';
import {
  answersEntry,
  answersExchange,
  answersSeats,
  answersTransfers,
  PaidOrders,
  PASSWORD_REFUSALS,
} from './PaidOrders';

const GAME = '7';

let peer: TestPeer;
let network: TestNetwork;
let orders: PaidOrders;

/**
 * Returns what `place` returns, so a test can also use it to see whether the name is free.
 */
const order = (refusals?: readonly string[]) => orders.place(GAME, network, answersEntry(GAME), refusals);

/** Advances the clock, with time for answers to requests that timers send. */
async function pass(seconds: number): Promise<void> {
  // Half-second steps, not one jump: an answer that arrives between two steps can start the next
  // timer while the clock still has time to run it.
  for (let half = 0; half < 2 * seconds; half++) {
    vi.advanceTimersByTime(500);
    await settle(20);
  }
}

async function hear(frame: string): Promise<void> {
  peer.send(frame);
  await settle();
}

beforeEach(async () => {
  fakeTime();
  peer = await TestPeer.listen();
  network = await enterTestNetwork(peer);
  orders = new PaidOrders();
});

afterEach(async () => {
  network.destructor();
  await peer.close();
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

// Each row has the frame that ends the order, a similar one that must not, and the matcher. In the
// last row both frames are the same, because a matcher for two transfers accepts the second
// answer.
it.each([
  ['<TournamentPlayerRegistered/>', '<TournamentPlayerRegistered tournamentId="8"/>', answersEntry(GAME)],
  ['<TournamentPlayerUnregistered tournamentId="7"/>', '<OpenTable id="7"/>', answersEntry(GAME)],
  [
    '<TournamentPlayerRegistered tournamentId="8" windfallId="7"/>',
    '<TournamentPlayerRegistered windfallId="8"/>',
    answersEntry(GAME),
  ],
  ['<OpenTable id="7"/>', '<OpenTable id="8"/>', answersSeats(GAME)],
  ['<OpenTable id="8" groupId="7"/>', '<OpenTable id="7" prevId="8"/>', answersSeats(GAME)],
  ['<OpenTable id="8"/>', '<OpenTable id="7" tournamentId="8"/>', answersSeats()],
  ['<ExchangeCpSucceeded/>', '<MoneyTransferred/>', answersExchange],
  ['<MoneyTransferred/>', '<MoneyTransferred/>', answersTransfers(2)],
])('ends with %s, but not with %s before', async (own, other, isAnswer) => {
  expect(orders.place(GAME, network, isAnswer)).toBe(true);
  // The refused call returns before it uses the matcher, so the count of a matcher for several
  // transfers stays untouched.
  expect(orders.place(GAME, network, isAnswer)).toBe(false);
  await hear(other);
  expect(orders.isOpen(GAME)).toBe(true);
  await hear(own);
  expect(orders.isOpen(GAME)).toBe(false);
});

it.each([
  ['022', PASSWORD_REFUSALS, 0],
  ['022', [], 2],
  ['029', PASSWORD_REFUSALS, 2],
  ['003', PASSWORD_REFUSALS, 60],
  ['024', [], 60],
])('is free again after error %s (certain: %j) within %i s', async (code, refusals, seconds) => {
  order(refusals);
  await hear(`<Error code="${code}"/>`);
  // Zero means that the order must end without the clock moving. Otherwise the order is checked
  // one second early as well, which pins the time from both sides. Errors 003 and 024 are ignored
  // by the order, so the limit of 60 seconds ends it.
  if (seconds) {
    await pass(seconds - 1);
    expect(orders.isOpen(GAME)).toBe(true);
    await pass(1);
  }
  expect(orders.isOpen(GAME)).toBe(false);
});

it('stays open until the requests from before an error have their answers', async () => {
  order();
  const { answer } = peer;
  // With a silent peer the earlier requests stay unanswered. Three seconds are more than the two
  // after which error 029 otherwise frees the order.
  peer.answer = () => undefined;
  await hear('<Error code="029"/>');
  await pass(3);
  peer.answer = answer;
  await hear('<Ping/>');
  await pass(1);
  expect(orders.isOpen(GAME)).toBe(true);
  await pass(1);
  expect(orders.isOpen(GAME)).toBe(false);
});

it('stays open while the connection is down, and then until the lists show the result', async () => {
  order();
  await pass(50);
  network.isWaitingForToken = true;
  peer.socket.terminate();
  await until(() => !network.connected);
  // 50 and 129 seconds make 179. The limit has run out at 60 and at 120 and was started again each
  // time, because the connection was down but not destroyed.
  await pass(129);
  expect(orders.isOpen(GAME)).toBe(true);
  network.enter();
  await until(() => network.connected);
  // A reconnect makes the order wait for answers twice in a row. That is why it is still open
  // after three seconds and needs up to five.
  await pass(3);
  expect(orders.isOpen(GAME)).toBe(true);
  await pass(2);
  expect(orders.isOpen(GAME)).toBe(false);
});

it('outlives its connection, but has a time limit', async () => {
  order();
  await pass(10);
  // A destroyed connection brings no more answers, so the limit isn't renewed: at 59 seconds a
  // second order is refused, at 60 it is accepted.
  network.destructor();
  await pass(49);
  expect(order()).toBe(false);
  await pass(1);
  expect(order()).toBe(true);
});

it('does not end a later order with the same name', async () => {
  order();
  // The error schedules an end for later, and the answer then ends the order at once. The
  // scheduled end still fires while the second order is open under the same name, and must leave
  // it alone.
  await hear('<Error code="029"/>');
  await hear('<TournamentPlayerRegistered/>');
  expect(order()).toBe(true);
  await pass(5);
  expect(orders.isOpen(GAME)).toBe(true);
});
