import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { SERVER_MS } from '../../net/connection/Pings';
import { fakeTime, settle, TestPeer, until } from '../../net/connection/testPeer';
import { TableNetwork } from './TableNetwork';
import { act, cashTable, gameState, message, NOW, turn } from './testTable';

let peer: TestPeer;
let table: TableNetwork;
const seen: string[] = [];

/** What was announced since the last call. */
const announced = async () => {
  await settle();
  // Pings come by the clock.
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
  peer.answer = frame =>
    frame.startsWith('<EnterTable')
      ? cashTable()
      : { '<Ping/>': '<Ping/>', '<JoinTable/>': gameState() }[frame];
  table = new TableNetwork(peer.url, 's', '7@2');
  for (const type of [NetworkCall.ASYNCH_DATA, NetworkCall.SYNCH_DATA]) {
    table.addEvent(type, (_type, _table, item: INode) => void seen.push(XPath.nodeName(item)));
  }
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

it('plays changes at the pace of the view, but chat at once', async () => {
  table.addQueueHandler({});
  table.addEvent(
    NetworkCall.SYNCH_DATA,
    (_type, _table, item: INode) => void setTimeout(() => table.release(item), 500),
  );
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

it('sends an answer for as long as its turn lasts, even when the screen is behind', async () => {
  table.addQueueHandler({});
  peer.send(message(turn(0, '<Check/>')));
  expect(await announced()).toBe('ActiveChange');
  expect(table.send('<Check/>')).toBe(true);
  peer.send(message(act(0, 'Check') + turn(1, '', NOW + 100)));
  expect(await announced()).toBe('');
  expect(table.send('<Check/>')).toBe(false);
});

it.each([
  [16_000, '', '<JoinTable/>'],
  [14_000, '', '<Check/>'],
  [16_000, ' useTimeBank="true" timeBank="30000"', '<Check/>'],
  [14_000, ' useTimeBank="true" timeBank="8000"', '<JoinTable/>'],
])('after %i ms of sleep in a turn%s, an answer sends %s', async (slept, bank, sent) => {
  peer.send(message(turn(0, '<Check/>').replace('>', `${bank}>`)));
  await until(() => seen.includes('ActiveChange'));
  expect(table.actionTimer.delay).toBe(Number(/\d+/.exec(bank) ?? 15_000));
  const before = peer.frames.length;
  vi.setSystemTime(Date.now() + slept);
  expect(table.send('<Check/>')).toBe(sent === '<Check/>');
  await settle();
  expect(peer.frames[before]).toBe(sent);
});

it('sends the answer after all where only the clock of the device was set', async () => {
  const open = `<Active seat="0" time="15000" startTime="${NOW}"/><Actions><Check/></Actions>`;
  peer.answer = frame => (frame === '<JoinTable/>' ? gameState(open) : undefined);
  peer.send(message(turn(0, '<Check/>')));
  await until(() => seen.includes('ActiveChange'));
  const drawn: unknown[] = [];
  table.addEvent(NetworkCall.SYNCH_DATA, (_type, _table, item: INode) => drawn.push(item.$?.['active']));
  vi.setSystemTime(Date.now() + 16_000);
  expect(table.send('<Check/>')).toBe(false);
  await until(() => peer.frames.includes('<Check/>'));
  expect([drawn, table.actionTimer.running]).toEqual([[undefined], false]);
});

it.each([
  ['again, while its turn is open', NOW, 2],
  ['not to the next turn', NOW + 1000, 1],
])('sends an answer that was lost with the line %s', async (_when, startTime, times) => {
  peer.send(message(turn(0, '<Check/>')));
  await until(() => seen.includes('ActiveChange'));
  table.send('<Check/>');
  const open = `<Active seat="0" time="15000" startTime="${startTime}"/><Actions><Check/></Actions>`;
  peer.answer = frame =>
    frame.startsWith('<EnterTable') ? cashTable() : frame === '<JoinTable/>' ? gameState(open) : undefined;
  table['enterRequest']();
  await until(() => seen.includes('GameState'));
  await settle();
  expect(peer.frames.filter(frame => frame === '<Check/>')).toHaveLength(times);
  expect(table.actionTimer.running).toBe(times === 1);
  if (times === 1) return;
  // Refused, the turn has to be offered again.
  const before = peer.frames.length;
  peer.send('<Error code="030"/>');
  await until(() => peer.frames.length > before);
  expect(peer.frames.slice(before)).toContain('<JoinTable/>');
});

it.each([
  ['again, as it was refused', NOW, 2],
  ['once, as something else was refused', NOW + 1000, 1],
])('sends an answer that the player gives twice around a refusal %s', async (_when, startTime, times) => {
  peer.send(message(turn(0, '<Check/>')));
  await until(() => seen.includes('ActiveChange'));
  table.send('<Check/>');
  peer.answer = () => undefined;
  peer.send('<Error code="030"/>');
  await until(() => peer.frames.includes('<Ping/>'));
  expect(table.send('<Check/>')).toBe(false);
  const open = `<Active seat="0" time="15000" startTime="${startTime}"/><Actions><Check/></Actions>`;
  peer.send('<Ping/>', gameState(open));
  await until(() => seen.includes('GameState'));
  await settle();
  expect(peer.frames.filter(frame => frame === '<Check/>')).toHaveLength(times);
});

it.each([
  [500, 1],
  [1500, 2],
])(
  'on a line of a second, an answer that was lost goes out again in a turn of %i ms: sent %i times',
  async (time, times) => {
    peer.send(message(turn(0, '<Check/>')));
    await until(() => seen.includes('ActiveChange'));
    table.send('<Check/>');
    peer.answer = frame => (frame.startsWith('<EnterTable') ? cashTable() : undefined);
    const asked = peer.frames.length;
    table['enterRequest']();
    await until(() => peer.frames.slice(asked).includes('<JoinTable/>'));
    vi.advanceTimersByTime(1000);
    peer.send(gameState(`<Active seat="0" time="${time}" startTime="${NOW}"/><Actions><Check/></Actions>`));
    await until(() => seen.includes('GameState'));
    await settle();
    expect(peer.frames.filter(frame => frame === '<Check/>')).toHaveLength(times);
  },
);

it('takes answers again after a refusal, though no state comes', async () => {
  peer.send(message(turn(0, '<Check/>')));
  await until(() => seen.includes('ActiveChange'));
  table.send('<Check/>');
  peer.answer = frame => (frame === '<Ping/>' ? frame : '<Error code="030"/>');
  peer.send('<Error code="030"/>');
  await until(() => peer.frames.includes('<JoinTable/>'));
  await settle();
  vi.advanceTimersByTime(SERVER_MS);
  expect(table.send('<Check/>')).toBe(true);
});

it('counts the time that an answer needs on its way', async () => {
  peer.answer = () => undefined;
  table.forcePing();
  vi.advanceTimersByTime(800);
  peer.send('<Ping/>', gameState());
  await until(() => seen.includes('GameState'));
  expect(table.serverTime.time).toBe(NOW + 800 + 800);
  // A later measure moves the clock at once: in play no whole state comes for long.
  table.forcePing();
  vi.advanceTimersByTime(500);
  peer.send('<Ping/>');
  await settle();
  expect(table.serverTime.time).toBe(NOW + 1300 + 500);
  vi.advanceTimersByTime(300);

  // Who does nothing is timed out once the server must have done so, and not if it grants more time by itself. On a line that
  // has just become slow that is left to the server: the message could hit the next turn.
  const timeOuts = () => peer.frames.filter(frame => frame === '<TimedOut/>').length;
  for (const [more, lag, told] of [
    [act(0, `UseTimeBank time="9000" startTime="${NOW + 15_000}"`), 100, 0],
    ['', 100, 1],
    ['', 600, 0],
  ] as const) {
    const before = timeOuts();
    peer.send(message(turn(0, '<Fold/>', table.serverTime.time)));
    await settle();
    vi.advanceTimersByTime(15_000);
    if (more) peer.send(message(more));
    vi.advanceTimersByTime(lag);
    await settle();
    expect(timeOuts()).toBe(before);
    // The heartbeat may have asked, too.
    peer.send('<Ping/>', '<Ping/>');
    await settle();
    expect(timeOuts()).toBe(before + told);
  }
});

it.each([
  ['JoinTable', (time: number) => gameState().replace(`${NOW}`, `${time}`)],
  ['GetServerTime', (time: number) => `<ServerTime time="${time}" timeUTCOffset="0"/>`],
])('an answer to %s that was long under way does not put the clock back', async (question, answer) => {
  peer.answer = () => undefined;
  for (const [wait, shown] of [
    [2000, NOW + 2000],
    // So soon, the server's clock is another.
    [100, NOW + 500],
  ] as const) {
    table.send(`<${question}/>`);
    vi.advanceTimersByTime(wait);
    peer.send(answer(NOW + 500));
    await settle();
    expect(table.serverTime.time).toBe(shown);
  }
});

describe('a clock that a slow answer has set', () => {
  const asked = (question: string) => peer.frames.filter(frame => frame === `<${question}/>`).length;
  const tell = async (time: number) => {
    peer.send(`<ServerTime time="${NOW + time}" timeUTCOffset="0"/>`);
    await settle();
  };

  beforeEach(async () => {
    table.destructor();
    peer.answer = frame => (frame.startsWith('<EnterTable') ? cashTable() : undefined);
    const joined = asked('JoinTable');
    table = new TableNetwork(peer.url, 's', '7@2');
    table.enter();
    await until(() => asked('JoinTable') > joined);
    peer.frames.length = 0;
    vi.advanceTimersByTime(3000);
    peer.send(gameState(`<Active seat="0" time="15000" startTime="${NOW}"/><Actions><Check/></Actions>`));
    await settle();
  });

  it('is set by a quicker one, and a fresh state shows what is left of the turn', async () => {
    expect([table.serverTime.time, asked('GetServerTime')]).toEqual([NOW, 1]);
    vi.advanceTimersByTime(900);
    await tell(3100);
    expect([asked('GetServerTime'), asked('JoinTable')]).toEqual([2, 1]);
    vi.advanceTimersByTime(100);
    await tell(3950);
    expect([table.serverTime.time, asked('GetServerTime')]).toEqual([NOW + 3950, 2]);
  });

  it('is asked for a few times on a line that stays slow, and again when that is fast', async () => {
    for (let time = 1000; time < 6000; time += 700) {
      vi.advanceTimersByTime(700);
      await tell(time);
    }
    expect(asked('GetServerTime')).toBe(5);
    table.forcePing();
    vi.advanceTimersByTime(100);
    // The first one is for the ping that measures a new line.
    peer.send('<Ping/>', '<Ping/>');
    await settle();
    expect(asked('GetServerTime')).toBe(6);
  });

  it('gives no turn more time than it has', async () => {
    peer.send(message(turn(0, '<Check/>', NOW + 2900)));
    await settle();
    expect(table.actionTimer.currentTime).toBe(15_000);
  });
});

it('stays with an answer of the last moment, whatever is still on its way', async () => {
  peer.answer = () => undefined;
  table.forcePing();
  vi.advanceTimersByTime(800);
  peer.send('<Ping/>', gameState());
  await settle();
  const start = table.serverTime.time - 800;
  peer.send(message(turn(0, '<Fold/><Call amount="1"/>', start)));
  await settle();
  vi.advanceTimersByTime(14_250);
  expect([table.actionTimer.running, table.requests.actionCall(1)]).toEqual([false, true]);
  const open = `<Active seat="0" time="15000" startTime="${start}"/><Actions><Fold/><Call amount="1"/></Actions>`;
  peer.send(gameState(open));
  vi.advanceTimersByTime(900);
  await settle();
  expect([table.gameState?.active, peer.frames.includes('<TimedOut/>')]).toEqual([undefined, false]);
});

it.each([false, true])(
  'does not offer an answered turn again when the time bank that was asked for before prolongs it; a state came between: %s',
  async comesBetween => {
    const open = (startTime: number) =>
      gameState(`<Active seat="0" time="15000" startTime="${startTime}"/><Actions><Check/></Actions>`);
    peer.send(message(turn(0, '<Check/>')));
    await until(() => seen.includes('ActiveChange'));
    table.requests.actionUseTimeBank();
    table.send('<Check/>');
    table.actionTimer.stop();
    if (comesBetween) peer.send(open(NOW));
    peer.send(message(act(0, `UseTimeBank time="9000" startTime="${NOW + 1000}"`)));
    await until(() => seen.includes('PlayerActionUseTimeBank'));
    const drawn: unknown[] = [];
    table.addEvent(NetworkCall.SYNCH_DATA, (_type, _table, item: INode) => drawn.push(item.$?.['active']));
    if (comesBetween) peer.send(open(NOW + 1000));
    else table.fastJoinTable();
    vi.advanceTimersByTime(10);
    await until(() => drawn.length > 0);
    expect([drawn[0], table.actionTimer.running]).toEqual([undefined, false]);
  },
);

it('does not send a lost answer again that would come too late on a line that has become slow', async () => {
  const startTime = NOW - 12_000;
  peer.send(message(turn(0, '<Check/>', startTime)));
  await until(() => seen.includes('ActiveChange'));
  table.send('<Check/>');
  peer.answer = frame => (frame.startsWith('<EnterTable') ? cashTable() : undefined);
  table['enterRequest']();
  await settle();
  vi.advanceTimersByTime(2500);
  const open = `<Active seat="0" time="15000" startTime="${startTime}"/><Actions><Check/></Actions>`;
  peer.send(gameState(open).replace(`serverTime="${NOW}"`, `serverTime="${NOW + 1250}"`));
  await settle();
  expect(table.gameState?.active?.startTime).toBe(startTime);
  expect(peer.frames.filter(frame => frame === '<Check/>')).toHaveLength(1);
});

it.each([
  ['', () => undefined],
  [', also when another request waits for a reply', () => table.requests.getLimits().catch(() => undefined)],
])(
  'offers a turn that was answered by itself again only when the answer is refused%s',
  async (_when, ask) => {
    const open = gameState(`<Active seat="0" time="15000" startTime="${NOW}"/><Actions><Check/></Actions>`);
    peer.answer = () => undefined;
    table.quickAction.action = 'Check';
    peer.send(message(turn(0, '<Check/>')), open);
    await until(() => seen.includes('GameState'));
    expect([table.gameState?.active, peer.frames.includes('<Check/>')]).toEqual([undefined, true]);
    void ask();
    peer.answer = frame => ({ '<Ping/>': frame, '<JoinTable/>': open })[frame];
    peer.send('<Error code="030"/>');
    await until(() => !!table.gameState?.active);
  },
);

it('does not offer a turn again that was told anew and waits behind what is shown while its answer goes out', async () => {
  const items: INode[] = [];
  table.addEvent(NetworkCall.SYNCH_DATA, (_type, _table, item: INode) => void items.push(item));
  table.addQueueHandler({});
  const open = turn(0, '<Check/>');
  peer.send(message(open));
  expect(await announced()).toBe('ActiveChange');
  // Something was refused that came late.
  peer.send(message(open), '<Error code="003"/>');
  await settle();
  expect(table.send('<Check/>')).toBe(true);
  table.actionTimer.stop();
  table.release(items[0]!);
  expect([await announced(), table.actionTimer.running]).toEqual(['Error ActiveChangeComplete', false]);
});

it.each([
  ['has passed the answer over', '', true],
  ['has heard it, and goes on with the turn', act(0, 'Check'), false],
])('offers an answered turn again that the server tells anew because it %s', async (_why, news, asks) => {
  const open = `<Active seat="0" time="15000" startTime="${NOW}"/><Actions><Check/></Actions>`;
  peer.send(message(turn(0, '<Check/>')));
  await until(() => seen.includes('ActiveChange'));
  table.send('<Check/>');
  table.actionTimer.stop();
  const before = peer.frames.length;
  peer.answer = frame => ({ '<Ping/>': frame, '<JoinTable/>': gameState(open) })[frame];
  peer.send(message(news + turn(0, '<Check/>')));
  await until(() => !!table.openTurn);
  expect([table.actionTimer.running, peer.frames.slice(before).includes('<JoinTable/>')]).toEqual([
    true,
    asks,
  ]);
});

it('folds no hand twice ahead of the turn, and asks nothing more in it', async () => {
  const offered = () => [table.gameState?.active?.seat, table.gameState?.actions?.map(({ name }) => name)];
  const ahead = turn(1, '<FastFold/><Check/>');
  peer.send(message(`<NewHand number="1"/>${ahead}`));
  await until(() => seen.includes('ActiveChange'));
  expect([table.send('<FastFold/>'), table.send('<FastFold/>')]).toEqual([true, false]);
  peer.send(message(ahead));
  await settle();
  expect([...offered(), table.send('<FastFold/>')]).toEqual([1, undefined, false]);
  peer.send(message(turn(0, '<FastFold/><Check/>')));
  await settle();
  expect([...offered(), table.actionTimer.running]).toEqual([undefined, undefined, false]);
  peer.send(message(`<EndHand/><NewHand number="2"/>${ahead}`));
  await settle();
  expect([...offered(), table.send('<FastFold/>')]).toEqual([1, ['FastFold', 'Check'], true]);
});

it('offers a turn after all once a fold between two rounds must have been passed over, however slow the line is', async () => {
  const ahead = '<FastFold/><Check/>';
  peer.send(message(`<NewHand number="1"/>${turn(1, ahead)}`));
  await until(() => seen.includes('ActiveChange'));
  peer.answer = () => undefined;
  table.send('<FastFold/>');
  const passed = async (time: number) => {
    vi.advanceTimersByTime(time);
    await settle();
    return [
      peer.frames.slice(peer.frames.indexOf('<FastFold/>')).includes('<JoinTable/>'),
      table.send('<FastFold/>'),
    ];
  };
  // The line was quick and is slow now: what comes has left the server before the fold was there.
  peer.send(message(turn(1, ahead, NOW + 1)));
  expect(await passed(3500)).toEqual([false, false]);
  // Then the answer waits behind what is still shown.
  const view = {};
  table.addQueueHandler(view);
  peer.send(message(act(1, 'Check') + turn(0, ahead, NOW + 2)), '<Ping/>', '<Ping/>');
  await settle();
  expect(await passed(SERVER_MS)).toEqual([false, false]);
  table.removeQueueHandler(view);
  peer.send('<Ping/>');
  await settle();
  expect(await passed(SERVER_MS)).toEqual([true, true]);
});

it('sends no answer to the last table while it moves to the next', async () => {
  peer.send(message(turn(0, '<Check/>')));
  await until(() => seen.includes('ActiveChange'));
  peer.answer = frame => (frame.startsWith('<EnterTable') ? cashTable() : undefined);
  table.reseat('8@2');
  await until(() => peer.frames.filter(frame => frame === '<JoinTable/>').length > 1);
  expect(table.send('<Check/>')).toBe(false);
});

it('drops a broken frame, but ends the session over a state that it can not use', async () => {
  const errors: unknown[] = [];
  table.addEvent(NetworkCall.ERROR, (_type, _table, error) => void errors.push(error));
  peer.send('<Message><Changes>', message('<EndHand/>'));
  expect(await announced()).toBe('EndHand');
  expect([peer.socket.readyState, errors]).toEqual([WebSocket.OPEN, []]);

  peer.send(message('<NewGameState/>', '<GameState serverTime="1"/>'));
  await until(() => peer.socket.readyState === WebSocket.CLOSED);
  expect(errors).toEqual([{ code: '8002', description: expect.stringContaining('Process data error:') }]);
  vi.advanceTimersByTime(10_000);
  await settle();
  expect(peer.paths).toHaveLength(1);
});

const entries = () =>
  peer.frames.flatMap(frame => /^<EnterTable.*?(tableId.*?) userAgent/.exec(frame)?.[1] ?? []);

it('enters anew for another entry, but not to stay as an observer', async () => {
  table.reseat('7@3');
  await until(() => seen.includes('GameState'));
  table.reseat('7');
  await settle();
  expect(entries()).toEqual(['tableId="7" entryId="2"', 'tableId="7" entryId="3"']);
  expect([table.tableId, table.reseating]).toEqual(['7', false]);
});

it.each([
  ['between two hands', 30_000, '', true, '<GetServerTime/>'],
  ['with the player in the lobby', 30_000, '', false, '<JoinTable/>'],
  [
    'with a rebuy offered',
    30_000,
    '<WaitingForRebuy time="60000" startTime="0"><Seat id="0"/></WaitingForRebuy>',
    true,
    '<JoinTable/>',
  ],
  [
    'with a captcha to answer',
    30_000,
    '<CaptchaState time="60000">AAAA</CaptchaState>',
    true,
    '<JoinTable/>',
  ],
  ['in a hand', 30_000, '<ActiveSeats><Seat id="0"/></ActiveSeats>', true, '<JoinTable/>'],
  ['when it was only hidden', 0, '', true, undefined],
])('sets its clocks after the device has slept %s', async (_case, slept, hand, inSight, request) => {
  if (hand) peer.send(message(hand));
  await settle();
  if (inSight) table.addQueueHandler({});
  const before = peer.frames.length;
  vi.setSystemTime(Date.now() + slept);
  table.wake();
  await settle();
  expect([peer.frames[before], table.joining]).toEqual([request, false]);
});

it('comes back after a lost line, with the password', async () => {
  table.setPassword('"<&');
  peer.socket.terminate();
  await until(() => !table.connected);
  vi.advanceTimersByTime(3000);
  await until(() => peer.frames.includes('<JoinTable password="&quot;&lt;&amp;"/>'));
});

it.each([
  ['is still open', NOW, ['<Check/>']],
  ['is over by now', NOW + 1000, []],
])(
  'holds an answer that is given on the way back to the table until it knows that the turn %s',
  async (_case, startTime, sent) => {
    peer.send(message(turn(0, '<FastFold/><Check/>')));
    await until(() => seen.includes('ActiveChange'));
    peer.answer = frame => (frame.startsWith('<EnterTable') ? cashTable() : undefined);
    peer.socket.terminate();
    await until(() => !table.connected);
    const before = peer.frames.length;
    vi.advanceTimersByTime(3000);
    await until(() => peer.frames.slice(before).includes('<JoinTable/>'));
    expect(table.send('<Check/>')).toBe(false);
    await settle();
    const answers = () => peer.frames.slice(before).filter(frame => frame === '<Check/>');
    expect(answers()).toEqual([]);
    peer.send(
      gameState(`<Active seat="0" time="15000" startTime="${startTime}"/><Actions><Check/></Actions>`),
    );
    await settle();
    expect(answers()).toEqual(sent);
  },
);

it('sends an answer that was given without a line as soon as there is one', async () => {
  peer.send(message(turn(0, '<Check/>')));
  await until(() => seen.includes('ActiveChange'));
  const down = vi.spyOn(table['_connection']!, 'available', 'get').mockReturnValue(false);
  expect(table.send('<Check/>')).toBe(false);
  down.mockRestore();
  const open = `<Active seat="0" time="15000" startTime="${NOW}"/><Actions><Check/></Actions>`;
  peer.answer = frame =>
    frame.startsWith('<EnterTable') ? cashTable() : frame === '<JoinTable/>' ? gameState(open) : undefined;
  table['enterRequest']();
  await until(() => peer.frames.includes('<Check/>'));
  expect(table.actionTimer.running).toBe(false);
});

it.each([
  ['the socket closes after the request', true, true],
  ['the line is down already', false, true],
  ['the server says nothing more', true, false],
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
  const limits = table.requests.getLimits();
  peer.send(`<Error code="${code}"/>`);
  await expect(limits).rejects.toMatchObject({ $: { code } });
  expect(table.closed).toBe(closed);
});
