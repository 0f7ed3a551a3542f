/*
 * Checks whether an option covers a number of entries, and which rebuy or add-on options are
 * offered at which price. The offer tests build the details by hand and turn the result into short
 * text lines, one for each tab. The last test instead feeds tournament messages to a test table,
 * so that its details come from the session state.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ClientPermissions } from '../../data/ClientPermissions';
import { TargetBalance } from '../../sessions/balance/TargetBalance';
import { gameState, TestTable, TOURNAMENT_TABLE, withTables } from '../../sessions/table/testTable';
import type { GameDetails } from '../contracts/tableInfo';
import { canPay, rebuyOffer } from './payments';

// Without void, the hook would return the spy, and Vitest calls a function returned by beforeEach
// as a cleanup.
beforeEach(() => void vi.spyOn(ClientPermissions, 'checkPermission').mockReturnValue(true));
afterEach(() => void vi.restoreAllMocks());

// The exchange limit has to exceed the cost: with a cost of 100, a limit of 100 fails and 101
// passes.
it.each([
  [{ value: 0.1, available: 0.3 }, 3, true],
  [{ value: 10, available: 25 }, 3, false],
  [{ value: 0, available: 0 }, 1, true],
  [{ value: 100, available: 500, cpExchangePeriod: 'DAY', cpExchangeLimit: 100 }, 1, false],
  [{ value: 100, available: 500, cpExchangePeriod: 'DAY', cpExchangeLimit: 101 }, 1, true],
  [{ value: 100, available: 99, cpExchangePeriod: 'DAY', cpExchangeLimit: 500 }, 1, false],
])('%j is enough for %i entries: %s', (option, entries, expected) => {
  expect(canPay({ type: 'COMP_POINTS', mode: '', ...option }, entries)).toBe(expected);
});

describe('offer of a rebuy', () => {
  const ALL = ['COMP_POINTS', 'BALANCE', 'TOURNAMENT_MONEY'];
  function offer({
    count = 3,
    rebuyForAllIn = false,
    real = true,
    isAddon = false,
    busted = true,
    types = ALL,
  }) {
    const details = {
      real,
      mode: 'USD',
      knockoutType: 'MULTIPLE',
      knockoutFee: 5,
      bountyJpFee: 0.5,
      tiRebuy: {
        count,
        cost: 10,
        costX2: 20,
        cpCost: 100,
        cpCostX2: 200,
        cpFullCost: 155,
        cpFullCostX2: 255,
      },
      tiAddon: { count: 1, cost: 7, cpCost: 70 },
      tiStatus: { rebuy: { rebuyForAllIn, types } },
    } as GameDetails;
    // The points are rounded down to 154.99, so they don't cover 155; ordinary rounding would
    // enable that option.
    const balance = Object.assign(new TargetBalance('USD'), { total: 15.5, tm: 60, cp: 154.999 });
    const { single, double, mayDouble } = rebuyOffer(details, balance, isAddon, busted);
    // An exclamation mark stands for an option that the balance doesn't cover.
    const line = (options: typeof single) =>
      options.map(({ action, value, enabled }) => `${action} ${value}${enabled ? '' : '!'}`).join(', ');
    return mayDouble ? [line(single), line(double)] : [line(single)];
  }
  // A busted player also pays the bounty fees: 10 + 0.5 + 5 = 15.5, which the balance just covers.
  // Points use cpFullCost instead.
  const SINGLE = 'rebuy 15.5, rebuyTM 15.5, rebuyCP 155!';
  const DOUBLE = 'rebuy2x 25.5!, rebuy2xTM 25.5, rebuy2xCP 255!';

  it.each([
    [{}, [SINGLE, DOUBLE]],
    [{ count: -1 }, [SINGLE, DOUBLE]],
    [{ count: 1 }, [SINGLE]],
    [{ rebuyForAllIn: true }, [SINGLE]],
    [{ busted: false }, ['rebuy 10, rebuyTM 10, rebuyCP 100']],
    [{ busted: false, isAddon: true }, ['rebuy 7, rebuyTM 7, rebuyCP 70']],
    [{ real: false }, ['rebuy 15.5', 'rebuy2x 25.5!']],
    [{ types: [] }, ['rebuy 15.5', 'rebuy2x 25.5!']],
  ])('with %j', (situation, tabs) => expect(offer(situation)).toEqual(tabs));
});

describe('after the last rebuy', () => {
  withTables();

  it('a player for whom the server still waits gets the last terms', () => {
    const info = (sold: string) => `<TournamentInfo status="RUNNING">${sold}</TournamentInfo>`;
    const rebuys = info('<Rebuy cost="5" chips="1500" count="3"/>');
    const table = TestTable.joined(TOURNAMENT_TABLE, gameState(rebuys));
    // This info has an add-on but no rebuy, so the offer has to fall back to the details'
    // lastRebuy.
    table.play(`<TournamentInfoChange>${info('<Addon cost="7" chips="2500"/>')}</TournamentInfoChange>`);
    const { chips, single } = rebuyOffer(table.details, new TargetBalance('USD'), false, true);
    expect([chips, single[0]?.value]).toEqual([1500, 5]);
  });
});
