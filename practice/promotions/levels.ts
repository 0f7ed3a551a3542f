/*
 * Defines the player levels, describes them to the client and moves players up as they earn
 * points. Earning is the central step: it raises the level points and the spendable points
 * together, advances the held bonuses, and then pays each level whose threshold has been reached.
 * The account's level is the number of levels reached, so it is both the priority of the current
 * level and the index of the next one.
 */
import { Account } from '../accounts/Account';
import { POINTS } from '../accounts/wallets';
import { payHouse, type Site, tellInLobby, tellMoney } from '../Site';
import { xml } from '../xml';
import { badgeXml, pay, prizeXml, releaseBonuses } from './bonuses';
import type { Prize } from './Rewards';

export const POINTS_A_HAND = 5;

/**
 * Must stay sorted by rising need, because levels are reached strictly in this order.
 */
export const LEVELS: readonly { name: string; need: number; prizes: readonly Prize[] }[] = [
  { name: 'Pebble', need: 0, prizes: [] },
  { name: 'River', need: 100, prizes: [{ kind: 'tournamentMoney', amount: 5_00 }] },
  { name: 'Forest', need: 500, prizes: [{ kind: 'tournamentMoney', amount: 10_00 }] },
  {
    name: 'Mountain',
    need: 2000,
    prizes: [
      { kind: 'tournamentMoney', amount: 25_00 },
      { kind: 'random', name: 'Summit cards' },
    ],
  },
  {
    name: 'Sky',
    need: 10_000,
    prizes: [
      { kind: 'tournamentMoney', amount: 100_00 },
      { kind: 'gift', name: 'A table of your own' },
    ],
  },
];

/** Returns the points by period. All points count as earned today. */
export const earnedXml = ({ rewards: { points } }: Account) =>
  xml(
    'CompPointsEarned',
    Object.fromEntries(
      ['era', 'year', 'quarter', 'month', 'week', 'day', 'hour'].map(period => [period, points]),
    ),
  );

export const levelXml = (priority: number, ...inside: string[]) =>
  xml('PlayerLevel', { name: LEVELS[priority - 1]?.name, priority }, inside);

/**
 * The date is the last day of the current month: day 0 of the next month means the day before its
 * first.
 */
export const ladderXml = () =>
  LEVELS.map(({ need, prizes }, at) =>
    levelXml(
      at + 1,
      xml('Obtain', {
        date: new Date(new Date().getFullYear(), new Date().getMonth() + 1, 0).getTime(),
        type: 'POINTS',
        value: need,
        period: 'MONTHLY',
      }),
      xml(
        'BonusSettings',
        {},
        prizes.map(prize => xml('BonusSetting', {}, prizeXml(prize))),
      ),
    ),
  );

/** Adds points, including points to spend. Pays the levels and bonuses that the player reaches. */
export function earn(site: Site, account: Account, points: number): void {
  account.rewards.points += points;
  // The wallet holds hundredths, so 5 points add 500. The house is charged the same amount.
  account.cash[POINTS] = (account.cash[POINTS] ?? 0) + points * 100;
  payHouse(site, POINTS, points * -100);
  releaseBonuses(site, account, points);
  // One gain can cross several levels, and each is paid and announced in turn. At level 3 with
  // 1995 points, 5 more reach 2000 and level 4. After the last level, the infinite need ends the
  // loop.
  while (account.rewards.points >= (LEVELS[account.level]?.need ?? Infinity)) {
    const { prizes } = LEVELS[account.level++]!;
    for (const prize of prizes) pay(site, account, prize);
    const bonuses = xml(
      'Bonuses',
      {},
      prizes.map(prize => xml('Bonus', { status: 'RELEASED' }, prizeXml(prize))),
    );
    tellInLobby(
      site,
      account,
      xml('PlayerLevelChanged', {}, earnedXml(account), levelXml(account.level, bonuses)),
    );
    tellInLobby(site, account, badgeXml(account));
  }
  tellMoney(site, account, POINTS);
}
