import { PLAY_MONEY } from '../accounts/wallets';
import type { Cents } from '../money';
import { NO_LIMIT_HOLDEM } from '../rules/GameRules';
import type { RakeStep } from '../rules/pots';
import type { TableSettings } from '../table/Table';
import type { TournamentSettings } from '../tournaments/Tournament';

/** 5 cents of each dollar, and more at most the more are dealt in. */
const RAKE: readonly RakeStep[] = [
  { players: 2, part: 5, per: 1_00, most: 50 },
  { players: 3, part: 5, per: 1_00, most: 1_00 },
  { players: 5, part: 5, per: 1_00, most: 3_00 },
];

const table = (
  id: string,
  name: string,
  wallet: string,
  [small, big]: [Cents, Cents],
  seats: number,
  company: number,
  password?: string,
): TableSettings => ({
  id,
  name,
  wallet,
  rules: NO_LIMIT_HOLDEM,
  seats,
  small,
  big,
  minBuyIn: big * 40,
  maxBuyIn: big * 100,
  rake: wallet === PLAY_MONEY ? [] : RAKE,
  company,
  ...(password && { password }),
});

export const TABLES: readonly TableSettings[] = [
  table('1001', 'Andromeda', 'USD', [1_00, 2_00], 6, 5),
  table('1002', 'Lyra', 'USD', [50, 1_00], 6, 4),
  table('1003', 'Cygnus', 'USD', [25, 50], 9, 7),
  table('1004', 'Perseus', 'USD', [5_00, 10_00], 6, 3),
  table('1005', 'Gemini', 'USD', [1_00, 2_00], 2, 1),
  // Full, so that there is something to wait for.
  table('1006', 'Draco', 'USD', [10, 25], 6, 6),
  table('1007', 'Argo', 'USD', [50, 1_00], 6, 3, 'argo'),
  table('1008', 'Carina', 'EUR', [50, 1_00], 6, 4),
  table('1009', 'Ursa', PLAY_MONEY, [10_00, 20_00], 9, 6),
];

const DAY = 24 * 60;

export const TOURNAMENTS: readonly TournamentSettings[] = [
  {
    id: '2001',
    name: 'Morning Star',
    type: 'SCHEDULED_TOURNAMENT',
    wallet: 'USD',
    rules: NO_LIMIT_HOLDEM,
    buyIn: 10_00,
    fee: 1_00,
    seats: 6,
    players: { least: 4, most: 60 },
    chips: 5000,
    level: 8 * 60_000,
    startsIn: 7 * DAY,
    lateLevels: 4,
    company: 11,
    description: 'Six at a table, levels of eight minutes.',
  },
  {
    id: '2002',
    name: 'Evening Star',
    type: 'SCHEDULED_TOURNAMENT',
    wallet: 'USD',
    rules: NO_LIMIT_HOLDEM,
    buyIn: 50_00,
    fee: 4_00,
    seats: 9,
    players: { least: 6, most: 90 },
    chips: 10_000,
    level: 12 * 60_000,
    startsIn: 8 * DAY,
    lateLevels: 6,
    company: 17,
    description: 'Deep stacks and slow levels for a long evening.',
  },
  {
    id: '2003',
    name: 'Comet',
    type: 'SITANDGO_TOURNAMENT',
    wallet: 'USD',
    rules: NO_LIMIT_HOLDEM,
    buyIn: 5_00,
    fee: 50,
    seats: 6,
    players: { least: 6, most: 6 },
    chips: 1500,
    level: 3 * 60_000,
    lateLevels: 0,
    company: 3,
    description: 'Starts as soon as six have come.',
  },
  {
    id: '2004',
    name: 'Meteor',
    type: 'SITANDGO_TOURNAMENT',
    wallet: PLAY_MONEY,
    rules: NO_LIMIT_HOLDEM,
    buyIn: 500_00,
    fee: 0,
    seats: 2,
    players: { least: 2, most: 2 },
    chips: 1000,
    level: 2 * 60_000,
    lateLevels: 0,
    company: 0,
    description: 'One against one.',
  },
];
