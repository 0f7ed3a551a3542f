import { afterEach, expect, it, vi } from 'vitest';
import { TABLES } from '../../practice/lobby/games';
import { startPractice, type Practice } from '../../practice/startPractice';
import { HeadlessPlayer } from './HeadlessPlayer';

const WALLET = 'PLAYMONEY';

/** Low blinds and a small rake, so that amounts have fractions. The player never runs out of money. */
const TABLE = { ...TABLES[1]!, wallet: WALLET, small: 5, big: 10, minBuyIn: 4_00, maxBuyIn: 10_00 };

let practice: Practice;

afterEach(async () => {
  await practice.close();
  vi.unstubAllGlobals();
});

/** Returns all money of the wallet: in accounts, on tables and in the house. */
const money = ({ world }: Practice) => {
  let sum = world.house[WALLET] ?? 0;
  for (const account of world.accounts.all) sum += account.cash[WALLET] ?? 0;
  for (const table of world.tables) if (table.settings.wallet === WALLET) sum += table.total;
  return sum;
};

it(
  'plays 1,000 hands with the same chip counts as the server, and no chip appears or disappears',
  { timeout: 300_000 },
  async () => {
    vi.stubGlobal('console', { ...console, log: () => undefined, error: () => undefined });
    practice = await startPractice({ seed: 'hands', instant: true, tables: [TABLE] });
    const { url, player: login } = practice;
    const before = money(practice);
    const player = await HeadlessPlayer.sitDown(url.slice(0, -1), login.name, login.password, WALLET);
    await player.play(1000);
    player.leave();
    expect(player.count.faults).toEqual([]);
    expect(player.differences.slice(0, 3)).toEqual([]);
    expect(player.count.comparisons).toBeGreaterThan(900);
    expect(player.decisions).toBeGreaterThan(1000);
    expect(money(practice)).toBe(before);
  },
);
