// @vitest-environment happy-dom
// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { parseXML } from '../../core/xml/parseXML';
import { ClientPermissions } from '../../data/ClientPermissions';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { holdServices } from '../../services/NetworkServices';
import { openSession } from '../../format/testSession';
import { LineOrders } from '../../sessions/LineOrders';
import { offersOf } from './exchangeOffers';
import { SubScreenCPExchange } from './SubScreenCPExchange';
import { codeText, SubScreenPromoCode } from './SubScreenPromoCode';
import { getTicketsData, getVipPointsWalletData, type Purse, realWallet } from './walletBlocks';

const DAY = 86_400_000;
const [POINTS, LEVEL] = ['ARTIFICIAL_VIPLEVELS', 'ORVANE_FEATURES_PLAYER_CP_LEVEL'];

const grant = (...granted: string[]) =>
  vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => granted.includes(name ?? ''));
const purse = (priority: number, period: string, ...tickets: object[]) =>
  ({
    userWallets: [{ wallet: 'COMPPOINTS', total: 7, level: String(priority) }],
    userVipLevelData: { priority, earnedMonth: 1, earnedYear: 2 },
    userVipData: new ArrayCollection(
      [1, 2].map(each => ({ priority: each, obtain: each * 100, period, date: 5 })),
    ),
    userTickets: new ArrayCollection(tickets),
    serverTime: { runtimeOffset: 0, getInterval: (time: number) => time - Date.now() },
  }) as unknown as Purse;

beforeEach(() => openSession());
afterEach(() => vi.restoreAllMocks());

test('a wallet counts what it lacks as 0', () => {
  expect(realWallet({ wallet: 'XYZ', total: 0, inPlay: 0.1, bonus: 0.2 }).titleValue).toBe(
    '{currency|0.3|XYZ|pocket=}',
  );
});

test.each([
  [[], 1, 'MONTHLY', undefined, undefined],
  [[POINTS], 1, 'MONTHLY', 'VIP_POINTS', undefined],
  [[LEVEL], 1, 'MONTHLY', 'VIP_LEVEL', undefined],
  [[POINTS, LEVEL], 1, 'MONTHLY', 'VIP_POINTS', 'NEED_EARN'],
  [[POINTS, LEVEL], 1, 'ERA', 'VIP_POINTS', 'NEED_EARN_ERA'],
  [[POINTS, LEVEL], 2, 'MONTHLY', 'VIP_POINTS', undefined],
])(
  'with %j at level %i of a %s ladder the block is %s, and tells %s',
  (granted, level, period, title, info) => {
    grant(...granted);
    const block = getVipPointsWalletData(purse(level, period), 'wallet');
    expect(
      [block?.titleField, block?.info].map(text => text?.match(/STR_CASHIER_(?:TXT_)?(\w+)/)?.[1]),
    ).toEqual([title, info]);
  },
);

test.each([
  [{ tournamentStatus: 'RUNNING', expirationDate: Date.now() + 31 * DAY }, /^Nova$/],
  [{ expirationDate: Date.now() + 29 * DAY }, /EXPIRE_IN/],
  [
    { tournamentId: '1', tournamentType: 'SITANDGO_TOURNAMENT', tournamentStart: Date.now() + DAY },
    /STR_SITANDGO/,
  ],
  [{ tournamentId: '1', tournamentStart: Date.now() + DAY }, /timeEvent/],
  [{ tournamentId: '1', tournamentStart: 1, tournamentStatus: 'LATE_REG' }, /LATE_REG/],
])('a ticket %j reads %s', (ticket, text) => {
  expect(getTicketsData(purse(1, 'ERA', { to: 'Nova', ...ticket })).listProvider?.getItemAt(0).field).toMatch(
    text,
  );
});

test('an offer needs the points, and room within the limit', () => {
  const rates = [0.1, 0.2, 5].map(amount => ({
    amount,
    cpAmount: amount * 1000,
    walletId: 'USD',
    walletType: 'CASH',
  }));
  const offers = offersOf(
    { rates, limit: { limitAmount: 0.3, playerExchangeAmount: 0.2, period: 'DAILY' } },
    500,
  );
  expect(offers.map(({ enabled, limit }) => [enabled, limit])).toEqual([
    [true, undefined],
    [false, 'DAILY'],
    [false, undefined],
  ]);
});

test('a promotional code is shown as it was typed, whoever repeats it', () => {
  const shown = codeText('', '<b>{x}');
  expect(shown).not.toMatch(/[<>{}]/);
  expect(codeText('&lt;b&gt;{x}', 'other')).toBe(shown);
});

test('points are exchanged once, also by who leaves before the answer, and a lost line is told', () => {
  vi.useFakeTimers();
  const sent: unknown[] = [];
  const notices: string[] = [];
  const balance = Object.assign(new EventCaller(), { update() {}, getWallet: () => ({ total: 200 }) });
  let answer = () => {};
  const requests = {
    getCpExchangeInfo() {},
    exchangeCP: (...order: unknown[]) => sent.push(order),
  };
  const afterAnswers = (then: () => unknown) => void (answer = then as () => void);
  const line = Object.assign(new EventCaller(), { connected: true, dataRoot: '', afterAnswers });
  const lobby = Object.assign(line, { requests, balance, orders: new LineOrders(line) });
  holdServices({ networks: Object.assign(new EventCaller(), { lobby }) } as never);
  const screen = new SubScreenCPExchange();
  const element = new EventCaller();
  const notification = {
    showNotification: (_id: string, _state: string, _priority: number, text: string) => notices.push(text),
    hideNotification() {},
  };
  Object.assign(screen, { element: () => element, prepareElements() {}, setVisible() {} });
  const show = () => screen.show({} as never, {} as never, { notification } as never);
  const order = () => {
    const data = { walletId: 'USD', walletType: 'CASH', amount: 1, cpAmount: 50 };
    for (const action of [{ action: PokerActions.EXCHANGE_CP, data }, { action: 'ok' }])
      screen['eventListenerAction']('', element, action);
  };
  show();
  order();
  screen.hide();
  show();
  order();
  expect([sent.length, notices]).toEqual([1, []]);
  lobby.callEvent(NetworkCall.CONNECTION_LOST);
  expect(notices).toEqual(['{locale|STR_LOBBY_ORDER_NO_ANSWER}']);
  order();
  expect([sent.length, notices.splice(1).length]).toEqual([1, 1]);
  // The points that are left tell whether it worked.
  lobby.callEvent(NetworkCall.ASYNCH_DATA, parseXML('<PlayerInfo/>'));
  order();
  expect(sent.length).toBe(2);
  // A refusal may be about another request.
  lobby.callEvent(NetworkCall.ASYNCH_DATA, parseXML('<Error code="034"/>'));
  order();
  expect(sent.length).toBe(2);
  answer();
  order();
  expect([sent.length, notices.length]).toEqual([3, 1]);
  vi.advanceTimersByTime(60_000);
  expect(notices.length).toBe(2);
  vi.useRealTimers();
});

test('what a promotional code has brought is told also to who looks elsewhere by then', () => {
  const told: string[] = [];
  const line = Object.assign(new EventCaller(), { connected: true, afterAnswers() {} });
  const lobby = Object.assign(line, { requests: { usePromoCode() {} }, orders: new LineOrders(line) });
  holdServices({ networks: Object.assign(new EventCaller(), { lobby }) } as never);
  const elements: Record<string, { text: string }> = {};
  const element = (name: string) =>
    (elements[name] ??= Object.assign(new EventCaller(), { text: '', focus() {} }));
  const notification = { showNotification: (...all: string[]) => told.push(all[3]!), hideNotification() {} };
  const screen = Object.assign(new SubScreenPromoCode(), { element, prepareElements() {}, setVisible() {} });
  screen.show({} as never, {} as never, { notification } as never);
  element('promoCodeInput').text = 'abc';
  screen['eventListenerAction']('', new EventCaller(), { action: 'ok' } as never);
  screen.hide();
  const verdict = { id: 'DialogPromoCode', statusCode: '1', bonuses: [], randomBonuses: [] };
  for (let times = 0; times < 2; times++) lobby.callEvent(NetworkCall.DIALOG_DATA, verdict);
  expect(told).toEqual(['{locale|STR_PROMOTIONAL_CODE_SUCCESS|ABC}']);
});
