/*
 * Runs `PlayerBalance` and `TargetBalance` against a fake connection and a fake clock. Requests
 * are collected as text, and answers are fed in as events, so the tests cover both directions
 * without a socket. They check how often requests go out, which balance object an answer reaches,
 * and how sums and missing wallets come out.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { openSession } from '../../format/testSession';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { fakeTime } from '../../net/connection/testPeer';
import { LobbyDataParser } from '../../net/parsers/lobby/LobbyDataParser';
import { PlayerBalance } from './PlayerBalance';
import { TargetBalance } from './TargetBalance';

vi.stubGlobal('console', { ...console, log: () => undefined });
openSession();
beforeEach(fakeTime);
afterEach(() => void vi.useRealTimers());

/**
 * The fake needs just events, `send` and a logger, as `PlayerBalance` uses nothing else of a
 * network. `tell` passes the text through the lobby's parser first, so the balance gets items in
 * the form that the lobby delivers.
 */
function open() {
  const sent: string[] = [];
  const network = Object.assign(new EventCaller(), {
    logger: undefined,
    send: (text: string) => sent.push(text) > 0,
  });
  const tell = (text: string) =>
    network.callEvent(NetworkCall.ASYNCH_DATA, LobbyDataParser.parseData(XPath.XMLStringToJSON(text)!));
  return { balance: new PlayerBalance(network), sent, tell };
}

it('identifies a target by its id or its wallet, and requests it once in three seconds', () => {
  const { balance, sent } = open();
  balance.requestTargetBalance('TOURNAMENT', 'T1', 'USD');
  balance.requestTargetBalance('QUICK_SEAT', 'EUR', 'EUR');
  // At 2 s the repeated request for T1 is dropped, while the manual one for EUR goes out
  // regardless. At 4 s T1 is sent again: the dropped call didn't renew its time, so 4,000 ms have
  // passed, more than the 3,000 required.
  vi.advanceTimersByTime(2000);
  balance.requestTargetBalance('TOURNAMENT', 'T1', 'USD');
  balance.requestTargetBalance('QUICK_SEAT', 'EUR', 'EUR', true);
  vi.advanceTimersByTime(2000);
  balance.requestTargetBalance('TOURNAMENT', 'T1', 'USD');
  // Cuts off the element's start and the closing two characters, which leaves the attributes. An
  // id equal to the wallet is sent as `wallet`, another one as `id`.
  expect(sent.map(text => text.slice('<GetTargetBalance '.length, -2))).toEqual([
    'type="TOURNAMENT" id="T1"',
    'type="QUICK_SEAT" wallet="EUR"',
    'type="QUICK_SEAT" wallet="EUR" manual="true"',
    'type="TOURNAMENT" id="T1"',
  ]);
});

it("updates a table's balance that was taken before the details arrived, and adds exactly", async () => {
  const { balance, tell } = open();
  // Taken before `initDetails`, so it has no wallet yet. The later setup must fill this same
  // object, or `waiting` would never be resolved by the answer.
  const early = balance.getTargetBalance();
  const waiting = early.waitForInit();
  balance.initDetails(undefined, 'USD', 'SINGLE_TABLE');
  // The foreign id doesn't matter: once a target type is set, a target balance is taken as the
  // connection's own.
  tell('<TargetBalance id="another" wallet="USD" cash="10.1" bm="0.2" passwordChecked="true"/>');
  await waiting;
  // Plain floating point addition of 10.1 and 0.2 gives 10.299999999999999, so an exact 10.3 shows
  // that the sum is made another way.
  expect(early).toMatchObject({ total: 10.3, tm: 0, passwordChecked: true });
});

it.each([
  ['the lobby', LobbyDataParser.parseData],
  ['a table', (answer: INode) => answer],
])('reads from %s which other wallet would pay', (_from, read) => {
  const paying = new TargetBalance('USD');
  // One object reads both answers in turn. The second has no conversion, so the source of the
  // first must be cleared and not kept.
  const sources = ['<AutoConversion sourceCash="11" sourceWallet="EUR"/>', ''].map(child => {
    const answer = `<TargetBalance id="W1" wallet="USD" cash="12">${child}</TargetBalance>`;
    paying.parseTargetBalance(read(XPath.XMLStringToJSON(answer)!));
    return paying.source;
  });
  expect(sources).toEqual([{ cash: 11, wallet: 'EUR' }, undefined]);
});

it('stops waiting for a balance after three seconds', async () => {
  const waiting = open().balance.getTargetBalance().waitForInit();
  vi.advanceTimersByTime(3000);
  await expect(waiting).rejects.toThrow('PlayerBalance initialization timed out');
});

it('refreshes once after several quick changes, and only if it knows the wallets', () => {
  const { balance, tell } = open();
  const [ask, refreshed] = [vi.fn(), vi.fn()];
  balance.initDetails(ask);
  balance.addEvent('refresh', refreshed);
  // No wallets are known yet, so this call asks for nothing.
  balance.update();
  tell(
    '<PlayerInfo><Balance wallet="USD" cash="10.1" bonus="0.2"/><Balance wallet="ODD" cash="1"/></PlayerInfo>',
  );
  // The first call starts the one-second delay, and the other two return because it is running.
  for (let i = 0; i < 3; i++) balance.update(true);
  vi.advanceTimersByTime(5000);
  // `ask` is called once by `initDetails` and once after the delay, which makes two; the refresh
  // event comes from the delay alone.
  expect([ask.mock.calls.length, refreshed.mock.calls.length]).toEqual([2, 1]);
  // The currency list doesn't know "ODD", so its entry was skipped when the wallets were read.
  expect([balance.getWallet('USD')?.total, balance.getWallet('ODD')]).toEqual([10.3, undefined]);
});
