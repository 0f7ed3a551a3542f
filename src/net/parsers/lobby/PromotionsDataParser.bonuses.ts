/*
 * Reads bonuses in their different stages: offered, chosen, received and shown on the bonus
 * button. The readers spread the shared prize lists into their own fields, so prizes sit beside
 * the id and not in a nested object.
 */
import { children, numbers, optional, record, texts } from '../fields';
import { parseLocked, parseMoney, parseTime, parseUnlock, prizes } from './PromotionsDataParser.prizes';

/**
 * Sections such as Unlock and Time are omitted if absent, but the four text fields exist even
 * then, as empty strings.
 */
export const parseBonus = record({
  ...texts('id', 'bonusType', 'promoType', 'status'),
  ...optional.labels('promoCode', 'promoName'),
  unlock: optional.child('Unlock', parseUnlock),
  time: optional.child('Time', parseTime),
  ...prizes,
});

/** Money that the player can use in games, but can't withdraw. */
export const parseGameBonus = record({
  ...texts('id', 'status', 'wallet'),
  ...numbers('amount', 'initialAmount'),
  money: optional.child('Money', parseMoney),
  time: optional.child('Time', parseTime),
  description: optional.text('Description!#$'),
  release: optional.child(
    'Release',
    record({ ...texts('rpWallet'), ...numbers('progressMax', 'progressValue', 'totalRpRequired') }),
  ),
});

/** The state of the bonus button. */
export const parseBonusBadge = record({
  ...texts('activeId'),
  ...optional.numbers('unseen', 'progressMax', 'progressValue', 'waiting'),
  Unseen: optional.children('Unseen', record(texts('type'))),
  Waiting: optional.children('Waiting', record(texts('id'))),
  Release: optional.children('Release', record({ ...texts('id'), ...numbers('progressMax') })),
  Update: optional.children('Update', record({ ...texts('id'), ...numbers('progressMax', 'progressValue') })),
});

/** A bonus that a player may get. */
export const parseBonusSetting = record({
  ...texts('settingType'),
  ...optional.texts('id'),
  locked: optional.child('Locked', parseLocked),
  ...prizes,
});

/**
 * Without options there is no bonusSetting key, so check for it before looping.
 */
export const parseRandomBonusOptions = record({
  ...texts('id'),
  bonusSetting: optional.children('BonusSetting', parseBonusSetting),
});

/**
 * A missing chosenOption becomes NaN, which isn't equal to any index.
 */
export const parseUnsealedRandomBonus = record({
  ...numbers('chosenOption'),
  bonus: optional.child('Bonus', parseBonus),
});

/**
 * The bonus list is required here: a code that brings no bonus gives an empty array, not a missing
 * key.
 */
export const parsePromocodeUsageResult = record({
  ...texts('code', 'statusDesc'),
  ...numbers('statusCode'),
  bonus: children('Bonus', parseBonus),
});
