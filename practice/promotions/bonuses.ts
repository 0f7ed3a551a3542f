import { Account } from '../accounts/Account';
import { FACE_WALLET } from '../accounts/wallets';
import { type Cents, toAmount } from '../money';
import { type Site, payHouse, tellInLobby, tellMoney } from '../Site';
import { xml } from '../xml';
import type { Prize } from './Rewards';

/** The possible results of a random prize. */
export const RANDOM_PRIZES: readonly Prize[] = [
  ...[2_00, 5_00, 10_00, 50_00].map((amount): Prize => ({ kind: 'cash', amount })),
  ...[5_00, 11_00, 22_00].map((amount): Prize => ({ kind: 'tournamentMoney', amount })),
  { kind: 'gift', name: 'A deck of cards' },
  { kind: 'gift', name: 'A chip case' },
];

export const moneyXml = (amount: Cents, type: string, ...inside: string[]) =>
  xml('Money', { wallet: FACE_WALLET, type, amount: toAmount(amount) }, inside);

export const prizeXml = (prize: Prize): string =>
  'amount' in prize
    ? moneyXml(prize.amount, prize.kind === 'cash' ? 'CASH' : 'TOURNAMENT_MONEY')
    : prize.kind === 'gift'
      ? xml('OfflinePrize', { comment: prize.name })
      : xml('RandomPrize', { name: prize.name });

export function pay(site: Site, account: Account, prize: Prize): void {
  if (prize.kind === 'random') account.rewards.sealed.set(account.rewards.newId(), prize.name);
  if (!('amount' in prize)) return;
  const purse = account[prize.kind];
  purse[FACE_WALLET] = (purse[FACE_WALLET] ?? 0) + prize.amount;
  if (prize.kind === 'cash') payHouse(site, FACE_WALLET, -prize.amount);
}

export const badgeXml = ({ rewards }: Account, news = ''): string =>
  xml('BonusBadge', { unseen: rewards.unseen.size, waiting: rewards.sealed.size }, news);

/** Adds the prizes as one unseen bonus. They are paid once the player has seen it. */
export function giveBonus(site: Site, account: Account, ...prizes: Prize[]): void {
  account.rewards.unseen.set(account.rewards.newId(), prizes);
  tellInLobby(site, account, badgeXml(account, xml('Unseen', { type: 'Reward' })));
}

/** Gives a new player one bonus of each kind, and almost enough points for the next level. */
export function welcome(site: Site, account: Account): void {
  const { rewards } = account;
  const given = Date.now();
  rewards.points = 1960;
  rewards.held.push(
    { id: rewards.newId(), kind: 'locked', amount: 25_00, points: 200, given, earned: 120 },
    { id: rewards.newId(), kind: 'game', amount: 10_00, points: 400, given, earned: 60 },
  );
  giveBonus(
    site,
    account,
    { kind: 'tournamentMoney', amount: 11_00 },
    { kind: 'cash', amount: 20_00 },
    { kind: 'random', name: 'Welcome cards' },
  );
}

/** Adds points to every open bonus and releases the bonuses that are complete. */
export function releaseBonuses(site: Site, account: Account, points: number): void {
  const { rewards } = account;
  for (const bonus of rewards.held) bonus.earned += points;
  const released = rewards.held.filter(bonus => bonus.earned >= bonus.points);
  rewards.held = rewards.held.filter(bonus => !released.includes(bonus));
  for (const { amount, kind } of released) {
    const prize: Prize = { kind: 'cash', amount };
    if (kind === 'locked') {
      giveBonus(site, account, prize);
      continue;
    }
    // This bonus is paid immediately, and the player receives a message.
    pay(site, account, prize);
    tellInLobby(site, account, '<GameBonusReleased/>');
    tellInLobby(site, account, badgeXml(account));
    tellMoney(site, account, FACE_WALLET);
  }
}
