// @vitest-environment happy-dom
// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { ClientPermissions } from '../../data/ClientPermissions';
import { openSession } from '../../format/testSession';
import { offersOf } from './exchangeOffers';
import { codeText } from './SubScreenPromoCode';
import { getTicketsData, getVipPointsWalletData, type Purse, realWallet } from './walletBlocks';

const DAY = 86_400_000;
const [POINTS, LEVEL] = ['ARTIFICIAL_VIPLEVELS', 'ORVANE_FEATURES_PLAYER_CP_LEVEL'];

/**
 * Grants exactly the given permissions and refuses the others. The spy lasts until
 * `restoreAllMocks` runs after the test.
 */
const grant = (...granted: string[]) =>
  vi.spyOn(ClientPermissions, 'checkPermission').mockImplementation(name => granted.includes(name ?? ''));
/**
 * Has just the fields that the blocks read. The ladder consists of level 1 for 100 points and
 * level 2 for 200, so a player with priority 1 has a next level, and one with priority 2 is at the
 * top.
 */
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

// In plain floating point, 0.1 + 0.2 is 0.30000000000000004, so this also checks that the sum is
// exact.
test('a wallet counts missing amounts as 0', () => {
  expect(realWallet({ wallet: 'XYZ', total: 0, inPlay: 0.1, bonus: 0.2 }).titleValue).toBe(
    '{currency|0.3|XYZ|pocket=}',
  );
});

// With both permissions, the points take the title and the level moves into the list. The last row
// has no next level, so nothing is left to earn.
test.each([
  [[], 1, 'MONTHLY', undefined, undefined],
  [[POINTS], 1, 'MONTHLY', 'VIP_POINTS', undefined],
  [[LEVEL], 1, 'MONTHLY', 'VIP_LEVEL', undefined],
  [[POINTS, LEVEL], 1, 'MONTHLY', 'VIP_POINTS', 'NEED_EARN'],
  [[POINTS, LEVEL], 1, 'ERA', 'VIP_POINTS', 'NEED_EARN_ERA'],
  [[POINTS, LEVEL], 2, 'MONTHLY', 'VIP_POINTS', undefined],
])(
  'with %j at level %i of a %s ladder, the block is %s and shows %s',
  (granted, level, period, title, info) => {
    grant(...granted);
    const block = getVipPointsWalletData(purse(level, period), 'wallet');
    expect(
      [block?.titleField, block?.info].map(text => text?.match(/STR_CASHIER_(?:TXT_)?(\w+)/)?.[1]),
    ).toEqual([title, info]);
  },
);

// The limit for showing the expiry is 30 days, so 31 and 29 lie on both sides of it. The first
// ticket has no tournament id, so its status must not appear.
test.each([
  [{ tournamentStatus: 'RUNNING', expirationDate: Date.now() + 31 * DAY }, /^Nova$/],
  [{ expirationDate: Date.now() + 29 * DAY }, /EXPIRE_IN/],
  [
    { tournamentId: '1', tournamentType: 'SITANDGO_TOURNAMENT', tournamentStart: Date.now() + DAY },
    /STR_SITANDGO/,
  ],
  [{ tournamentId: '1', tournamentStart: Date.now() + DAY }, /timeEvent/],
  [{ tournamentId: '1', tournamentStart: 1, tournamentStatus: 'LATE_REG' }, /LATE_REG/],
])('the text of a ticket %j matches %s', (ticket, text) => {
  expect(getTicketsData(purse(1, 'ERA', { to: 'Nova', ...ticket })).listProvider?.getItemAt(0).field).toMatch(
    text,
  );
});

// The offers cost 100, 200 and 5000 points. The limit leaves 0.3 - 0.2 = 0.1, which plain floating
// point would make slightly smaller, refusing the first offer. The third fails both checks, but
// missing points hide the limit.
test('an offer needs enough points, and must be within the limit', () => {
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

test('a promotional code is shown as typed, both from the input and from the server', () => {
  const shown = codeText('', '<b>{x}');
  expect(shown).not.toMatch(/[<>{}]/);
  expect(codeText('&lt;b&gt;{x}', 'other')).toBe(shown);
});
