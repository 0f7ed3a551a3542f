/*
 * Defines the prize records that bonuses, contests and payouts have in common, and the readers for
 * promotions already used. The prizes map is the centre: other readers spread it into their own
 * fields, or use readPrizes to get the lists as a separate record. Used promotions combine an id,
 * a derived name and these prizes, and parseUnseenPromoUsages picks the reader for each by its
 * element name.
 */
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import {
  type Parsed,
  boolean,
  children,
  labels,
  numbers,
  optional,
  type Reading,
  record,
  type Source,
  texts,
} from '../fields';

export const parseMoney = record({
  ...texts('wallet', 'type'),
  ...numbers('amount'),
  description: optional.text('Description!#$'),
});

/**
 * Same fields as money but without a description.
 */
export const parseFlatAmount = record({ ...texts('wallet', 'type'), ...numbers('amount') });

/**
 * The label reader strips template characters from the tournament's name in "to". The count is
 * optional, so its absence has to be handled by the caller.
 */
export const parseTicket = record({
  ...labels('to'),
  ...optional.texts('tournament', 'tournamentType', 'tournamentStatus', 'tournamentSettingsId'),
  ...optional.numbers('tournamentStart', 'count', 'numberOfPrizes'),
});

export const parseOfflinePrize = record({
  ...labels('comment'),
  ...optional.numbers('numberOfPrizes', 'drawDate'),
  ...optional.texts('ticket'),
});

export const parseRandomPrize = record({ ...texts('id'), ...labels('name') });
export const parseCpLevel = record({ ...numbers('level'), ...optional.texts('levelName') });
export const parseUpgradeCpLevel = record(numbers('level'));

/** The lists of prizes that all elements of a promotion may have. */
export const prizes = {
  money: optional.children('Money', parseMoney),
  flatAmount: optional.children('FlatAmount', parseFlatAmount),
  ticket: optional.children('Ticket', parseTicket),
  offlinePrize: optional.children('OfflinePrize', parseOfflinePrize),
  randomPrize: optional.children('RandomPrize', parseRandomPrize),
  cpLevel: optional.children('CpLevel', parseCpLevel),
  upgradeCpLevel: optional.children('UpgradeCpLevel', parseUpgradeCpLevel),
};
/**
 * Kinds of prize that aren't present get no key at all, so an element without prizes gives an
 * empty record.
 */
export const readPrizes = record(prizes);
export type Prizes = Parsed<typeof readPrizes>;

/** Adds the prizes of an element to a record. */
export function parsePrizes(node: Source, target: object): void {
  // Changes the target in place. A list that is present replaces a field of the same name, but a
  // kind that is absent leaves the target's field as it was.
  Object.assign(target, readPrizes(node));
}

export const parseNextPart = record(numbers('nextRpRequiredToUnlock', 'nextBonusToUnlock'));

/**
 * The progress and amount fields are NaN when not sent, while unlockPart and nextPart are left
 * out.
 */
export const parseUnlock = record({
  partialUnlock: boolean('@partialUnlock'),
  ...numbers('unlockedAmount', 'totalRpRequired', 'rpRate', 'progressMax', 'progressValue'),
  ...texts('rpWallet'),
  ...optional.numbers('unlockPart'),
  nextPart: optional.child('NextPart', parseNextPart),
});

export const parseExpireAfter = record({ ...numbers('periodCount'), ...texts('periodType') });
export const parseExpireOn = record(numbers('date'));

/**
 * Expiry can be given as a period or as a fixed date. Both are optional, so a locked prize may
 * have neither.
 */
export const parseLocked = record({
  ...texts('rpWallet'),
  ...numbers('rpRate'),
  expireAfter: optional.child('ExpireAfter', parseExpireAfter),
  expireOn: optional.child('ExpireOn', parseExpireOn),
});

export const parseTime = record(optional.numbers('creationDate', 'releaseDate', 'expirationDate'));

/** The common fields of used promotions. The name is "P" with the name of the element. */
const usage = {
  ...texts('id'),
  name: (node => `P${XPath.nodeName(node)}`) as Reading<string>,
  ...prizes,
};

/**
 * For a PromoCode element with id 5 this gives { id: '5', name: 'PPromoCode' } and any prizes.
 */
const parseUsage = record(usage);
const parseContestPrize = record({ ...usage, ...optional.texts('contest') });

export const parseContestFinalPrize = record({
  ...usage,
  ...optional.numbers('place'),
  ...optional.texts('type', 'contest'),
});
export const parseMbInstantPrize = record({ ...usage, ...optional.texts('mission') });
/**
 * The same function under another name, as with the aliases below: a change to the shared reader
 * affects all of them.
 */
export const parseSclInstantPrize = parseContestPrize;
export const parseCashDropInstantPrize = parseContestPrize;
export const parsePromoCode = parseUsage;
export const parseDepositBonus = parseUsage;
export const parseLevelBenefit = parseUsage;
export const parseReward = parseUsage;

/**
 * The extra fields are optional because each comes from only some of the readers in USAGES. Test
 * for them before use.
 */
export type PromoUsage = Parsed<typeof parseUsage> & {
  place?: number;
  type?: string;
  contest?: string;
  mission?: string;
};

/**
 * Keys must match the element names exactly. A new kind of promotion needs an entry here, or its
 * elements are skipped.
 */
const USAGES: Readonly<Record<string, Reading<PromoUsage>>> = {
  ContestFinalPrize: parseContestFinalPrize,
  MbInstantPrize: parseMbInstantPrize,
  SclInstantPrize: parseSclInstantPrize,
  PromoCode: parsePromoCode,
  DepositBonus: parseDepositBonus,
  LevelBenefit: parseLevelBenefit,
  CashDropInstantPrize: parseCashDropInstantPrize,
  Reward: parseReward,
};

/** The prizes that the player has received, but hasn't seen yet. */
export const parseUnseenPromoUsages = record({
  // Takes children of any name and keeps their order. Returning a list per child lets flatMap drop
  // an unknown one: PromoCode, Other, Reward gives two bonuses.
  bonuses: node =>
    (XPath.list(node!, '*') as INode[]).flatMap(child => {
      const name = XPath.nodeName(child);
      // The own-property check keeps an inherited name such as "constructor" from being called as
      // a reader.
      return Object.hasOwn(USAGES, name) ? [USAGES[name]!(child)] : [];
    }),
});

/**
 * The winners' list is an empty array if there are none, while the player's own payout is omitted
 * when it wasn't sent.
 */
export const parseBadBeatJackpotPayout = record({
  ...texts('tableId', 'jackpotWallet', 'gameWallet'),
  ...labels('tableName', 'jackpotName'),
  jackpotWinner: children(
    'JackpotWinner',
    record({ ...numbers('paidAmount', 'jackpotWinAmount'), ...texts('type'), ...labels('nickname') }),
  ),
  ...optional.numbers('myPayout'),
  ...optional.texts('myPayoutWallet'),
});

export const parseTournamentJackpotPayout = record({
  ...texts('prizePoolWallet', 'tableId', 'tournamentId', 'windfallId'),
  ...numbers('prizePool'),
  ...labels('jackpotName', 'tournamentName'),
});

/**
 * Shared by the big win and the recent wins; the big win adds an avatar.
 */
const win = { ...numbers('amount', 'date'), ...labels('busted', 'nickname', 'tournament') };

/**
 * LobbyDataParser takes its function of this name from NetworkDataParser.promotions, so a change
 * here doesn't reach it. A missing maxBuyIn leaves no key, but a missing minBuyIn becomes NaN.
 */
export const parseBountyJackpotInformation = record({
  ...texts('id', 'wallet'),
  ...labels('name'),
  ...numbers('amount', 'chancePercent'),
  bigWin: optional.child('BigWin', record({ ...win, ...optional.texts('avatar') })),
  recentWins: optional.listRecord('win', 'RecentWins/Win', record(win)),
  buyInsSettings: optional.listRecord(
    'walletBuyInsSettings',
    'BuyInsSettings/WalletBuyInsSettings',
    record({
      ...texts('wallet'),
      buyInsSetting: children(
        'BuyInsSetting',
        record({ ...numbers('minBuyIn', 'pool'), ...optional.numbers('maxBuyIn') }),
      ),
    }),
  ),
  prizeSettings: optional.listRecord(
    'prizeSetting',
    'PrizeSettings/PrizeSetting',
    record(numbers('prizePercent', 'probabilityPercent')),
  ),
});
