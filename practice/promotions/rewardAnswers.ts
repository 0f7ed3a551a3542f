// The lobby's answers about bonuses and levels.
import { FACE_WALLET, POINTS } from '../accounts/wallets';
import { toAmount } from '../money';
import { Random } from '../Random';
import { Refusal } from '../Refusal';
import { playerInfo } from '../sockets/player';
import type { Answer, Answers, Session } from '../sockets/Session';
import { escape, xml } from '../xml';
import { badgeXml, moneyXml, pay, prizeXml, RANDOM_PRIZES } from './bonuses';
import { earnedXml, ladderXml, LEVELS, levelXml } from './levels';
import type { HeldBonus } from './Rewards';

/**
 * A fixed 30 days, not a calendar month. It only sets the expiration date that is shown.
 */
const MONTH = 30 * 86_400_000;

/**
 * Shared by both kinds of held bonus. The required points and the maximum of the progress bar are
 * the same number.
 */
const progress = ({ points, earned }: HeldBonus) => ({
  rpWallet: POINTS,
  totalRpRequired: points,
  progressMax: points,
  progressValue: earned,
});
const time = ({ given }: HeldBonus) => xml('Time', { creationDate: given, expirationDate: given + MONTH });
const heldOf = ({ account }: Session, kind: HeldBonus['kind']) =>
  account.rewards.held.filter(bonus => bonus.kind === kind);

/**
 * The bonus is released as a whole, so the unlocked amount stays 0 and the next part is the full
 * amount. With 120 of 200 points earned, 80 are still required.
 */
const lockedXml = (bonus: HeldBonus) =>
  xml(
    'Bonus',
    { id: bonus.id, bonusType: 'MONEY', promoType: 'DEPOSIT_BONUS_FOR_FIRST_DEPOSIT', status: 'ACTIVE' },
    moneyXml(bonus.amount, 'CASH', xml('Description', {}, escape('First deposit'))),
    xml(
      'Unlock',
      { ...progress(bonus), unlockedAmount: 0 },
      xml('NextPart', {
        nextRpRequiredToUnlock: bonus.points - bonus.earned,
        nextBonusToUnlock: toAmount(bonus.amount),
      }),
    ),
    time(bonus),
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
    time(bonus),
  );

/**
 * Returns the id only while the prize is still unopened. A missing id becomes an empty one and
 * goes through the same check.
 */
function sealedId({ account }: Session, id = ''): string {
  if (!account.rewards.sealed.has(id)) throw new Refusal('030', "This bonus doesn't exist.");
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
  // Accepts several ids separated by commas. Each bonus is removed before it is paid, so an id
  // that is repeated or unknown pays nothing.
  MarkPromoUsageAsSeen: (session, { attributes: { id = '' } }) => {
    const { world, account } = session;
    for (const each of id.split(',')) {
      const prizes = account.rewards.unseen.get(each) ?? [];
      account.rewards.unseen.delete(each);
      for (const prize of prizes) pay(world, account, prize);
    }
    // Built after the payments, because a random prize among them becomes a new sealed prize that
    // the badge must count.
    return [badgeXml(account), playerInfo(session)];
  },
  GetWaitingRandomBonusOptions: (session, { attributes }) =>
    xml(
      'RandomBonusOptions',
      { id: sealedId(session, attributes.id) },
      RANDOM_PRIZES.map(prize => xml('BonusSetting', {}, prizeXml(prize))),
    ),
  // Draws the prize when the player opens it, and pays it. The index is remembered by id, so a
  // repeated request skips both the draw and the check that the prize is still sealed, and a
  // different selection no longer changes the result.
  UnsealWaitingRandomBonus: (session, { attributes }) => {
    const { world, account } = session;
    const { drawn, sealed } = account.rewards;
    const { id = '', selected } = attributes;
    // The first answer may have been lost with the connection, so a repeated request gets the same prize.
    const chosenOption =
      drawn.get(id) ??
      new Random(`${world.seed} ${sealedId(session, id)} ${selected}`).below(RANDOM_PRIZES.length);
    const prize = RANDOM_PRIZES[chosenOption]!;
    drawn.set(id, chosenOption);
    // Deleting succeeds only the first time, so a repeated request shows the prize again without
    // paying it twice. Gifts are shown, but paying them changes no balance.
    if (sealed.delete(id)) pay(world, account, prize);
    return [
      xml('UnsealedRandomBonus', { chosenOption }, xml('Bonus', { id, status: 'RELEASED' }, prizeXml(prize))),
      badgeXml(account),
      playerInfo(session),
    ];
  },
};

/**
 * Builds an answer for the given element name. The two level requests differ only in that name,
 * and both read the account again each time.
 */
const info =
  (element: string): Answer =>
  ({ account }) =>
    xml(
      element,
      {},
      earnedXml(account),
      xml('PlayerLevelSettings', { style: account.settings.levelStyle, show: account.settings.levelShown }),
      levelXml(account.level),
      xml('PlayerLevelStructure', {}, ladderXml()),
    );

export const LEVEL_ANSWERS: Answers<Session> = {
  GetPlayerLevelInfo: info('PlayerLevelInfo'),
  GetCurrentPlayerLevelInfo: info('CurrentPlayerLevelInfo'),
  // Priorities start at 1, as in the level ladder, so the first level has the icon level-1.
  GetLevelAppearanceConfig: () =>
    xml(
      'LevelAppearanceConfig',
      {},
      LEVELS.map(({ name }, at) => xml('Level', { name, priority: at + 1, iconId: `level-${at + 1}` })),
    ),
};
