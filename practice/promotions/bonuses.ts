import { Account } from '../accounts/Account';
import { FACE_WALLET, POINTS } from '../accounts/wallets';
import { type Cents, toAmount } from '../money';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import { type Site, payHouse, tellInLobby } from '../Site';
import { playerInfo } from '../sockets/player';
import type { Answers, Session } from '../sockets/Session';
import { escape, xml } from '../xml';
import type { HeldBonus, Prize } from './Rewards';

const MONTH = 30 * 86_400_000;

/** What a random prize may turn out to be. */
export const RANDOM_PRIZES: readonly Prize[] = [
  ...[2_00, 5_00, 10_00, 50_00].map((amount): Prize => ({ kind: 'cash', amount })),
  ...[5_00, 11_00, 22_00].map((amount): Prize => ({ kind: 'tournamentMoney', amount })),
  { kind: 'gift', name: 'A deck of cards' },
  { kind: 'gift', name: 'A chip case' },
];

const money = (amount: Cents, type: string, ...inside: string[]) =>
  xml('Money', { wallet: FACE_WALLET, type, amount: toAmount(amount) }, inside);

export const prizeXml = (prize: Prize): string =>
  'amount' in prize
    ? money(prize.amount, prize.kind === 'cash' ? 'CASH' : 'TOURNAMENT_MONEY')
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

/** Pays prizes, which the player then has as one unseen bonus. */
export function giveBonus(site: Site, account: Account, ...prizes: Prize[]): void {
  for (const prize of prizes) pay(site, account, prize);
  account.rewards.unseen.set(account.rewards.newId(), prizes);
  tellInLobby(site, account, badgeXml(account, xml('Unseen', { type: 'Reward' })));
}

/** One bonus of each kind, and the next level a few hands away. */
export function welcome(site: Site, account: Account): void {
  const { rewards } = account;
  rewards.points = 1960;
  rewards.held.push(
    { id: rewards.newId(), kind: 'locked', amount: 25_00, points: 200, earned: 120 },
    { id: rewards.newId(), kind: 'game', amount: 10_00, points: 400, earned: 60 },
  );
  giveBonus(
    site,
    account,
    { kind: 'tournamentMoney', amount: 11_00 },
    { kind: 'cash', amount: 20_00 },
    { kind: 'random', name: 'Welcome cards' },
  );
}

/** Points work towards every bonus that is held. */
export function releaseBonuses(site: Site, account: Account, points: number): void {
  const { rewards } = account;
  for (const bonus of rewards.held) bonus.earned += points;
  const released = rewards.held.filter(bonus => bonus.earned >= bonus.points);
  rewards.held = rewards.held.filter(bonus => !released.includes(bonus));
  for (const { amount, kind } of released) {
    if (kind === 'game') tellInLobby(site, account, '<GameBonusReleased/>');
    giveBonus(site, account, { kind: 'cash', amount });
  }
}

const progress = ({ points, earned }: HeldBonus) => ({
  rpWallet: POINTS,
  totalRpRequired: points,
  progressMax: points,
  progressValue: earned,
});
const time = () => xml('Time', { creationDate: Date.now() - 86_400_000, expirationDate: Date.now() + MONTH });
const heldOf = ({ account }: Session, kind: HeldBonus['kind']) =>
  account.rewards.held.filter(bonus => bonus.kind === kind);

const lockedXml = (bonus: HeldBonus) =>
  xml(
    'Bonus',
    { id: bonus.id, bonusType: 'MONEY', promoType: 'DEPOSIT_BONUS_FOR_FIRST_DEPOSIT', status: 'ACTIVE' },
    money(bonus.amount, 'CASH', xml('Description', {}, escape('First deposit'))),
    xml(
      'Unlock',
      { ...progress(bonus), unlockedAmount: 0 },
      xml('NextPart', {
        nextRpRequiredToUnlock: bonus.points - bonus.earned,
        nextBonusToUnlock: toAmount(bonus.amount),
      }),
    ),
    time(),
  );

const gameXml = (bonus: HeldBonus) =>
  xml(
    'GameBonus',
    {
      id: bonus.id,
      status: 'ACTIVE',
      wallet: FACE_WALLET,
      amount: toAmount(bonus.amount),
      initialAmount: toAmount(bonus.amount),
    },
    xml('Description', {}, escape('Welcome to the tables')),
    xml('Release', progress(bonus)),
    time(),
  );

function sealedId({ account }: Session, id = ''): string {
  if (!account.rewards.sealed.has(id)) throw new Refusal('030', 'There is no such bonus.');
  return id;
}

export const BONUS_ANSWERS: Answers<Session> = {
  GetBonusBadge: ({ account }) => badgeXml(account),
  GetMyBonuses: session => xml('MyBonuses', {}, heldOf(session, 'locked').map(lockedXml)),
  GetGameBonuses: session => xml('GameBonuses', {}, heldOf(session, 'game').map(gameXml)),
  GetWaitingRandomBonuses: ({ account }) =>
    xml(
      'WaitingRandomBonuses',
      {},
      [...account.rewards.sealed].map(([id, name]) => xml('RandomPrize', { id, name })),
    ),
  GetUnseenPromoUsages: ({ account }) =>
    xml(
      'UnseenPromoUsages',
      {},
      [...account.rewards.unseen].map(([id, prizes]) => xml('Reward', { id }, prizes.map(prizeXml))),
    ),
  MarkPromoUsageAsSeen: ({ account }, { attributes: { id = '' } }) => {
    for (const each of id.split(',')) account.rewards.unseen.delete(each);
    return badgeXml(account);
  },
  GetWaitingRandomBonusOptions: (session, { attributes }) =>
    xml(
      'RandomBonusOptions',
      { id: sealedId(session, attributes.id) },
      RANDOM_PRIZES.map(prize => xml('BonusSetting', {}, prizeXml(prize))),
    ),
  UnsealWaitingRandomBonus: (session, { attributes }) => {
    const { world, account } = session;
    const id = sealedId(session, attributes.id);
    const chosenOption = new Random(`${world.seed} ${id} ${attributes.selected}`).below(RANDOM_PRIZES.length);
    const prize = RANDOM_PRIZES[chosenOption]!;
    account.rewards.sealed.delete(id);
    pay(world, account, prize);
    return [
      xml('UnsealedRandomBonus', { chosenOption }, xml('Bonus', { id, status: 'RELEASED' }, prizeXml(prize))),
      badgeXml(account),
      playerInfo(session),
    ];
  },
};
