/*
 * Drives a TableNetwork over a connection to a TestPeer, which plays the server. Before each test
 * the table enters, joins and announces its first GameState. A test then pushes messages with
 * peer.send, or replaces peer.answer to decide which requests get a reply. What comes back is
 * checked in peer.frames (the requests received), in the shared list of announced names, or in the
 * table's own fields. The clock is faked, so timers run only when a test moves it, while until()
 * and settle() wait for the traffic.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { fakeTime, settle, TestPeer, until } from '../../net/connection/testPeer';
import { TableNetwork } from './TableNetwork';
import { act, cashTable, gameState, message, NOW, turn } from './testTable';

let peer: TestPeer;
let table: TableNetwork;
const seen: string[] = [];

/** Returns the names of the items that were announced since the last call. */
const announced = async () => {
  // Messages on their way must reach the table before the list is read. The splice empties the
  // list, so the next call reports only newer items, and an empty string means that nothing was
  // announced.
  await settle();
  // Pings depend on the clock.
  return seen
    .splice(0)
    .filter(name => name !== 'Ping')
    .join(' ');
};

beforeEach(async () => {
  fakeTime();
  seen.length = 0;
  for (const stream of ['log', 'error'] as const) vi.spyOn(console, stream).mockReturnValue();
  peer = await TestPeer.listen();
  // EnterTable carries attributes, so it is matched by its beginning, the other two frames by
  // their whole text. A frame that is not in the map gives undefined and stays unanswered.
  peer.answer = frame =>
    frame.startsWith('<EnterTable')
      ? cashTable()
      : { '<Ping/>': '<Ping/>', '<JoinTable/>': gameState() }[frame];
  // The id has two parts: table 7 and entry 2, which EnterTable sends as separate attributes.
  table = new TableNetwork(peer.url, 's', '7@2');
  // Both kinds of event go into one list, so the order between chat, which skips the queue, and
  // queued items can be checked.
  for (const type of [NetworkCall.ASYNCH_DATA, NetworkCall.SYNCH_DATA]) {
    table.addEvent(type, (_type, _table, item: INode) => void seen.push(XPath.nodeName(item)));
  }
  // The listeners must be in place before this call, or the first GameState would be missed. The
  // list is emptied afterwards, so that a test starts with no names from joining.
  table.enter();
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

it('plays changes at the pace of the view, but chat immediately', async () => {
  table.addQueueHandler({});
  // With a queue handler present, the next item waits until the current one is released. This view
  // releases an item 500 ms after it is announced.
  table.addEvent(
    NetworkCall.SYNCH_DATA,
    (_type, _table, item: INode) => void setTimeout(() => table.release(item), 500),
  );
  const fold = '<PlayerAction seat="1"><Fold/></PlayerAction>';
  peer.send(message(`<NewHand number="1"/><ChatMessage>hi</ChatMessage><Dealer number="0"/>${fold}`));
  // The chat comes second in the message but is announced first. NewHand follows at once, since
  // nothing was waiting before it.
  expect(await announced()).toBe('ChatMessage NewHand');
  // Dealer appears at 500 ms, the fold at 1000 ms, and at 1500 ms the queue is empty. One
  // millisecond earlier there is nothing new in each round.
  for (const next of ['Dealer', 'PlayerActionFold', '']) {
    vi.advanceTimersByTime(499);
    expect(await announced()).toBe('');
    vi.advanceTimersByTime(1);
    expect(await announced()).toBe(next);
  }
});

it('sends an answer until its turn ends, even if the view is behind', async () => {
  table.addQueueHandler({});
  peer.send(message(turn(0, '<Check/>')));
  expect(await announced()).toBe('ActiveChange');
  expect(table.send('<Check/>')).toBe(true);
  // The view has not released ActiveChange, so these two changes wait unseen. The second answer is
  // refused all the same, because the end of the turn counts from its arrival and not from its
  // display.
  peer.send(message(act(0, 'Check') + turn(1, '', NOW + 100)));
  expect(await announced()).toBe('');
  expect(table.send('<Check/>')).toBe(false);
});

// A turn lasts 15,000 ms, or as long as the time bank once that is in use. After 16,000 ms a plain
// turn is over, but one with a bank of 30,000 is open; after 14,000 ms a bank of 8000 has run out.
// A late answer is replaced by a request for the state.
it.each([
  [16_000, '', '<JoinTable/>'],
  [14_000, '', '<Check/>'],
  [16_000, ' useTimeBank="true" timeBank="30000"', '<Check/>'],
  [14_000, ' useTimeBank="true" timeBank="8000"', '<JoinTable/>'],
])('after %i ms of sleep in a turn%s, an answer sends %s', async (slept, bank, sent) => {
  // Only the first ">" is replaced, so the attributes end up in the first tag of the turn.
  peer.send(message(turn(0, '<Check/>').replace('>', `${bank}>`)));
  await until(() => seen.includes('ActiveChange'));
  expect(table.actionTimer.delay).toBe(Number(/\d+/.exec(bank) ?? 15_000));
  const before = peer.frames.length;
  // This moves the clock without running the timers that fall due, as happens when a device
  // sleeps. Advancing the timers would let the turn time out normally.
  vi.setSystemTime(Date.now() + slept);
  expect(table.send('<Check/>')).toBe(sent === '<Check/>');
  await settle();
  expect(peer.frames[before]).toBe(sent);
});

/**
 * Builds a full state with an open turn of seat 0, where turn() builds a change. The start time
 * tells the table whether it is a turn that it knows.
 */
const open = (startTime: number) =>
  gameState(`<Active seat="0" time="15000" startTime="${startTime}"/><Actions><Check/></Actions>`);
const checks = () => peer.frames.filter(frame => frame === '<Check/>').length;

/** Starts a turn at NOW, and lets the player check. */
const answer = async () => {
  peer.send(message(turn(0, '<Check/>')));
  await until(() => !!table.openTurn);
  expect(table.send('<Check/>')).toBe(true);
  // With the timer stopped here, a timer that runs later shows that the turn has been offered
  // again.
  table.actionTimer.stop();
  await until(() => checks() > 0);
};

it.each([
  ['if the server has not received it', NOW, NOW],
  ['unless the next turn has begun', NOW + 1000, NOW + 1000],
])(
  'offers a turn again if its answer was lost with the connection, %s',
  async (_when, startTime, offered) => {
    await answer();
    peer.answer = frame =>
      frame.startsWith('<EnterTable') ? cashTable() : frame === '<JoinTable/>' ? open(startTime) : undefined;
    peer.socket.terminate();
    await until(() => !table.connected);
    vi.advanceTimersByTime(3000);
    await until(() => !!table.openTurn);
    // The count of checks stays at 1: the lost answer is not repeated by the table, the player has
    // to give it again.
    expect([table.openTurn?.startTime, table.actionTimer.running, checks()]).toEqual([offered, true, 1]);
  },
);

it('sends no answer on a new connection before a state has arrived', async () => {
  peer.send(message(turn(0, '<FastFold/><Check/>')));
  await until(() => !!table.openTurn);
  // The table can enter on the new connection, but its JoinTable stays unanswered, which holds it
  // in the time before the first state.
  peer.answer = frame => (frame.startsWith('<EnterTable') ? cashTable() : undefined);
  peer.socket.terminate();
  await until(() => !table.connected);
  const before = peer.frames.length;
  vi.advanceTimersByTime(3000);
  await until(() => peer.frames.slice(before).includes('<JoinTable/>'));
  // The fast fold is tried too, because it can be sent outside the player's own turn and so needs
  // its own refusal here.
  expect([table.send('<Check/>'), table.send('<FastFold/>')]).toEqual([false, false]);
  peer.send(open(NOW));
  await until(() => !!table.openTurn);
  expect(table.send('<Check/>')).toBe(true);
});

// After such an error the table does not know whether its answer counted. It sends a ping and then
// asks for a state; only a state that follows the ping's answer can reopen the turn.
describe('after an error that may have refused the answer', () => {
  it.each<[string, () => unknown]>([
    ['', () => peer.send('<Error code="030"/>')],
    [
      ' that refuses a waiting request',
      () => (table.requests.getLimits().catch(() => undefined), peer.send('<Error code="030"/>')),
    ],
  ])('the turn is offered again once a later request is answered%s', async (_which, refuse) => {
    await answer();
    const before = peer.frames.length;
    // The peer falls silent, so that the test itself decides in which order the ping's answer and
    // the states arrive.
    peer.answer = () => undefined;
    refuse();
    await until(() => peer.frames.slice(before).includes('<JoinTable/>'));
    // The ping is sent first: its answer must arrive before the state.
    expect(peer.frames.slice(before).filter(frame => /Ping|Join/.test(frame))).toEqual([
      '<Ping/>',
      '<JoinTable/>',
    ]);
    // This state was written before the answer arrived.
    peer.send(open(NOW));
    await settle();
    expect([table.openTurn, table.actionTimer.running]).toEqual([undefined, false]);
    peer.send('<Ping/>', open(NOW));
    await until(() => !!table.openTurn);
    expect([table.actionTimer.running, table.send('<Check/>')]).toEqual([true, true]);
  });

  it('a ping that was sent before a second answer does not cancel that answer', async () => {
    await answer();
    peer.answer = () => undefined;
    for (let i = 0; i < 2; i++) peer.send('<Error code="030"/>');
    // Two errors cause two pings, both sent before the second answer below.
    await until(() => peer.frames.filter(frame => frame === '<Ping/>').length > 1);
    peer.send('<Ping/>', open(NOW));
    await until(() => !!table.openTurn);
    table.send('<Check/>');
    // This answers the second ping, which is older than the second check. It proves nothing about
    // that check, so the state must not reopen the turn.
    peer.send('<Ping/>', open(NOW));
    await settle();
    expect(table.openTurn).toBeUndefined();
  });

  it.each(['024', '022'])(
    'no state is requested for error %s, which concerns the chat or a password',
    async code => {
      await answer();
      const before = peer.frames.length;
      peer.send(`<Error code="${code}"/>`);
      await settle();
      expect(peer.frames.slice(before)).not.toContain('<JoinTable/>');
    },
  );

  it('the player decides if the server refuses the answer of a setting', async () => {
    const blind = '<PostBigBlind amount="0.2"/>';
    const state = open(NOW).replace('<Check/>', blind);
    // The blind is refused whenever it is sent, and the state offers it again. Were the setting
    // applied to the reopened turn as well, blind and refusal would alternate without end; the
    // test expects one blind and a running timer.
    peer.answer = frame =>
      frame.startsWith('<PostBigBlind')
        ? '<Error code="030"/>'
        : { '<Ping/>': frame, '<JoinTable/>': state }[frame];
    peer.send(message(turn(0, blind)));
    await until(() => !!table.openTurn);
    await settle();
    expect(peer.frames.filter(frame => frame.startsWith('<PostBigBlind'))).toHaveLength(1);
    expect(table.actionTimer.running).toBe(true);
  });
});

it.each([false, true])(
  'does not offer an answered turn again when the time bank extends it; a state came between: %s',
  async comesBetween => {
    await answer();
    if (comesBetween) peer.send(open(NOW));
    // The time bank gives the answered turn a new start, NOW + 1000. The later state with that
    // start must still count as the same turn, not as a new one.
    peer.send(message(act(0, `UseTimeBank time="9000" startTime="${NOW + 1000}"`)));
    await until(() => seen.includes('PlayerActionUseTimeBank'));
    const drawn: unknown[] = [];
    table.addEvent(NetworkCall.SYNCH_DATA, (_type, _table, item: INode) => drawn.push(item.$?.['active']));
    if (comesBetween) peer.send(open(NOW + 1000));
    else table.fastJoinTable();
    // The state of a fast join is announced by a timer, so the clock has to move a little.
    vi.advanceTimersByTime(10);
    await until(() => drawn.length > 0);
    expect([drawn[0], table.actionTimer.running]).toEqual([undefined, false]);
  },
);

it('offers a turn again if the server restarts it, for example after a layout that is not allowed', async () => {
  await answer();
  // The same turn with the same start reopens here because it comes as a change. In a state it
  // would count as already answered.
  peer.send(message(turn(0, '<Check/>')));
  await until(() => !!table.openTurn);
  expect(table.actionTimer.running).toBe(true);
});

it('folds a hand once ahead of the turn, and again in the turn', async () => {
  const actions = '<FastFold/><Check/>';
  const begin = async (changes: string) => {
    peer.send(message(changes));
    await until(() => seen.includes('ActiveChange'));
    seen.length = 0;
  };
  const foldTwice = () => [table.send('<FastFold/>'), table.send('<FastFold/>')];
  // The turn belongs to seat 1, so this fold is ahead of the player's turn. It is accepted once in
  // the hand.
  await begin(`<NewHand number="1"/>${turn(1, actions)}`);
  expect(foldTwice()).toEqual([true, false]);
  // The server has ignored the fold, because it arrived between two betting rounds.
  await begin(turn(0, actions));
  expect(table.send('<FastFold/>')).toBe(true);
  // "New game" has replaced "Fold", and a second tap must not fold the next hand.
  peer.send(message(act(0, 'Fold')));
  await until(() => seen.includes('PlayerActionFold'));
  expect(table.send('<FastFold/>')).toBe(false);
  table.addQueueHandler({});
  peer.send(message(`<EndHand/><NewHand number="2"/>${turn(1, actions)}`));
  await until(() => seen.includes('EndHand'));
  expect(table.send('<FastFold/>')).toBe(false);
  // EndHand is on display and the new hand still waits behind it. These steps bring the queue past
  // NewHand, from where a fast fold is accepted again.
  table.processQueue();
  table.processQueue();
  expect(foldTwice()).toEqual([true, false]);
});

it('sends no answer to the old table while it moves to the next', async () => {
  peer.send(message(turn(0, '<Check/>')));
  await until(() => seen.includes('ActiveChange'));
  peer.answer = frame => (frame.startsWith('<EnterTable') ? cashTable() : undefined);
  table.reseat('8@2');
  // The first JoinTable dates from the setup. The second stays unanswered, so the move is still
  // under way when the check is tried.
  await until(() => peer.frames.filter(frame => frame === '<JoinTable/>').length > 1);
  expect(table.send('<Check/>')).toBe(false);
});

it('drops a broken frame, but ends the session after a state that it cannot use', async () => {
  const errors: unknown[] = [];
  table.addEvent(NetworkCall.ERROR, (_type, _table, error) => void errors.push(error));
  // The first frame lacks its closing tags. The second must still be processed, on the same
  // connection.
  peer.send('<Message><Changes>', message('<EndHand/>'));
  expect(await announced()).toBe('EndHand');
  expect([peer.socket.readyState, errors]).toEqual([WebSocket.OPEN, []]);

  peer.send(message('<NewGameState/>', '<GameState serverTime="1"/>'));
  await until(() => peer.socket.readyState === WebSocket.CLOSED);
  expect(errors).toEqual([{ code: '8002', description: expect.stringContaining('Process data error:') }]);
  // A lost connection is restored within 3000 ms elsewhere in these tests, so 10,000 ms would
  // reveal a second attempt. One path means one connection.
  vi.advanceTimersByTime(10_000);
  await settle();
  expect(peer.paths).toHaveLength(1);
});

const entries = () =>
  peer.frames.flatMap(frame => /^<EnterTable.*?(tableId.*?) userAgent/.exec(frame)?.[1] ?? []);

it('enters again for another entry, but not to stay as an observer', async () => {
  table.reseat('7@3');
  await until(() => seen.includes('GameState'));
  // An id without an entry stands for watching. The table takes over the new id, but sends no
  // third EnterTable.
  table.reseat('7');
  await settle();
  expect(entries()).toEqual(['tableId="7" entryId="2"', 'tableId="7" entryId="3"']);
  expect([table.tableId, table.reseating]).toEqual(['7', false]);
});

// Asking for the time is enough if the table is in view and nothing is running or waiting for the
// player. Otherwise the whole state is requested, and without a jump of the clock nothing is.
it.each([
  ['between two hands', 30_000, '', true, '<GetServerTime/>'],
  ['with the player in the lobby', 30_000, '', false, '<JoinTable/>'],
  [
    'with an open offer of a rebuy',
    30_000,
    '<WaitingForRebuy time="60000" startTime="0"><Seat id="0"/></WaitingForRebuy>',
    true,
    '<JoinTable/>',
  ],
  [
    'with an unanswered captcha',
    30_000,
    '<CaptchaState time="60000">AAAA</CaptchaState>',
    true,
    '<JoinTable/>',
  ],
  ['in a hand', 30_000, '<ActiveSeats><Seat id="0"/></ActiveSeats>', true, '<JoinTable/>'],
  ['if the page was only hidden', 0, '', true, undefined],
])('sets its clocks after the device has slept %s', async (_case, slept, hand, inSight, request) => {
  if (hand) peer.send(message(hand));
  await settle();
  if (inSight) table.addQueueHandler({});
  const before = peer.frames.length;
  vi.setSystemTime(Date.now() + slept);
  table.wake();
  await settle();
  // The first frame after waking is the request. The peer has answered a JoinTable by now, so
  // joining is false again.
  expect([peer.frames[before], table.joining]).toEqual([request, false]);
});

it('reconnects after a lost connection, with the password', async () => {
  table.setPassword('"<&');
  peer.socket.terminate();
  await until(() => !table.connected);
  vi.advanceTimersByTime(3000);
  await until(() => peer.frames.includes('<JoinTable password="&quot;&lt;&amp;"/>'));
});

// Leaving must end in one close event and no new connection, whether the connection drops after
// the request, was down before it, or stays open without a reply. In the last case only the
// passing time closes the table.
it.each([
  ['the socket closes after the request', true, true],
  ['the connection is already down', false, true],
  ['the server stops answering', true, false],
])('closes when the player leaves and %s', async (_case, online, ends) => {
  const closed = vi.fn<() => void>();
  table.addEvent(NetworkCall.CLOSE, closed);
  peer.answer = () => undefined;
  if (online) table.requests.actionLeaveTable();
  if (ends) {
    peer.socket.terminate();
    await until(() => !table.connected || table.closed);
  }
  if (!online) table.requests.actionLeaveTable();
  vi.advanceTimersByTime(10_000);
  await settle();
  expect([closed.mock.calls.length, peer.paths.length]).toEqual([1, 1]);
});

it.each([
  ['004', true],
  ['021', false],
])('refuses a waiting request with error %s; the table closes: %s', async (code, closed) => {
  // The request has to be waiting before the error arrives, as the error is what rejects it.
  const limits = table.requests.getLimits();
  peer.send(`<Error code="${code}"/>`);
  await expect(limits).rejects.toMatchObject({ $: { code } });
  expect(table.closed).toBe(closed);
});
