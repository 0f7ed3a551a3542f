/*
 * Reads a player's identity, balances, settings and level from XML elements. Small record readers
 * are declared first and then nested in the larger ones, so the order of the constants matters:
 * each must exist before the record that uses it. Optional fields are left out when the server
 * didn't send them, which lets a partial update be told apart from an empty value. Required fields
 * get a default instead, such as an empty string or NaN. The exported types are derived from the
 * readers and follow any change to them.
 */
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import {
  booleans,
  child,
  children,
  number,
  numbers,
  optional,
  orNull,
  type Parsed,
  type Reading,
  record,
  text,
  texts,
} from '../fields';
import { parseBonus, parseBonusSetting } from './PromotionsDataParser.bonuses';

/**
 * The attribute is spelled with a hyphen, so the field needs an explicit path; the other names
 * serve as both field and attribute.
 */
const parseChips = record({
  stackSize: optional.number('@stack-size'),
  ...optional.numbers('bet', 'cap'),
});

const parseLocation = record({
  // The null default makes a missing attribute fall through to the next one. With country 380 and
  // countryId 1 the result is 380. If both are missing, undefined makes the record omit the field.
  countryId: node =>
    XPath.string(node!, '@country', null) ?? XPath.string(node!, '@countryId', null) ?? undefined,
  ...optional.texts('network', 'city'),
});

/** The colour mark and the text of a note. Empty ones are omitted. */
const parsePlayerNotes = record({
  // XPath.string gives a string here even when there is nothing to read, so || is needed to turn
  // an empty one into undefined; ?? would keep it.
  cdate: node => XPath.string(node!, '!#') || undefined,
  mark: node => XPath.string(node!, '@mark') || undefined,
});

/**
 * Unlike count and prize, the bounty is present even if it wasn't sent, and is then NaN. Check it
 * before calculating with it.
 */
const parseKnockouts = record({ ...numbers('bounty'), ...optional.numbers('count', 'prize') });

const parsePlayerTicket = record({
  ...optional.numbers('cost', 'expirationDate', 'tournamentStart'),
  ...optional.texts(
    'wallet',
    'pocket',
    'tournamentId',
    'tournamentSettingsId',
    'tournamentType',
    'tournamentStatus',
  ),
  ...optional.labels('to'),
});

const parseTable = record(texts('id'));

/** One of the player's entries in a tournament that allows several. */
const parseEntry = record({
  ...optional.numbers('number', 'spent', 'addons', 'rebuys'),
  ...optional.texts('registrationType', 'entryId', 'historyId'),
  chips: optional.child('Chips', parseChips),
  table: optional.child('Table', parseTable),
  place: optional.child(
    'Place',
    record({
      ...optional.numbers('remaining', 'current', 'fromNumber', 'toNumber', 'prizeAmount'),
      ...optional.booleans('contributionsReturned', 'houseFeeReturned'),
      ...optional.texts('ticket'),
    }),
  ),
  knockouts: optional.child('Knockouts', parseKnockouts),
  bountyJackpot: optional.child('BountyJackpot', record(numbers('prize'))),
});

/**
 * One element per currency. A hidden wallet may arrive without amounts, as in { wallet: 'EUR',
 * hidden: true }, so a missing amount must not be read as zero.
 */
const parseWallet = record({
  ...optional.texts('wallet'),
  ...optional.booleans('hidden'),
  ...optional.numbers('cash', 'bonus', 'total'),
  cashInPlay: optional.number('@cash-in-play'),
  bonusInPlay: optional.number('@bonus-in-play'),
  tournamentMoney: optional.number('@tournament-money'),
  inPlay: optional.number('@in-play'),
});

/** Reads the location. If there is no child for it, the player's own attributes are used. */
const playerLocation: Reading<Parsed<typeof parseLocation> | undefined> = node => {
  // The fallback depends on the country attribute alone: a player with just a city or a countryId
  // gets no location. When there is a Location child, the player's attributes aren't mixed in.
  const location = XPath.node(node!, 'Location') ?? (XPath.exists(node!, '@country') ? node! : null);
  return location ? parseLocation(location) : undefined;
};

/**
 * A null node gives null, whereas an existing element without content gives an empty record. Every
 * field is optional, so callers have to expect any of them to be missing. Names go through the
 * label readers, which remove template braces from text that players choose.
 */
const parsePlayerInfo = orNull(
  record({
    awards: optional.children('Awards/Award', record(texts('id', 'medalId'))),
    chips: optional.child('Chips', parseChips),
    location: playerLocation,
    playerNotes: optional.child('PlayerNotes', parsePlayerNotes),
    knockouts: optional.child('Knockouts', parseKnockouts),
    tickets: optional.child(
      'Tickets',
      record({ ...numbers('count'), ticket: optional.children('Ticket', parsePlayerTicket) }),
    ),
    ...optional.texts('avatar', 'level', 'uuid', 'rank', 'stack', 'tableId'),
    preferredWallet: optional.text('@preferred-wallet'),
    ...optional.labels('nickname', 'anonym', 'prizeTicket'),
    ...optional.booleans('buddy', 'muted', 'houseFeeReturned', 'contributionsReturned'),
    ...optional.numbers(
      'entries',
      'placeFrom',
      'placeTo',
      'knockoutBounty',
      'knockoutCount',
      'knockoutPrize',
      'prizeAmount',
      'lockedBonusesCount',
      'gameBonusesCount',
      'waitingRandomBonusesCount',
      'bountyJpWin',
    ),
    table: optional.child('Table', parseTable),
    entry: optional.children('Entry', parseEntry),
    balance: optional.children('Balance', parseWallet),
  }),
);

const parsePlayerLevelSettings = record({ ...numbers('style'), ...booleans('show') });

/**
 * Shared by the conditions for obtaining a level and for maintaining it.
 */
const requirement = record({ ...numbers('date', 'value'), ...texts('type', 'period') });

/**
 * Without an element this still gives an empty name and a NaN priority, because
 * parsePlayerLevelInfo reads it as a required child.
 */
const parsePlayerLevel = record({
  ...texts('name'),
  ...numbers('priority'),
  ...optional.booleans('manual'),
  obtain: optional.child('Obtain', requirement),
  maintain: optional.child('Maintain', requirement),
  bonuses: optional.children('Bonuses/Bonus', parseBonus),
  bonusSettings: optional.children('BonusSettings/BonusSetting', parseBonusSetting),
});

/**
 * Kept as a bare field map so that it can be spread into the level change record as well as form
 * the structure record.
 */
const levels = { playerLevel: children('PlayerLevel', parsePlayerLevel) };
const parsePlayerLevelStructure = record(levels);

/**
 * A period that wasn't sent is omitted, so no element at all gives an empty record.
 */
const parseCompPointsEarned = record(
  optional.numbers('era', 'year', 'quarter', 'month', 'week', 'day', 'hour'),
);
const earned = { compPointsEarned: child('CompPointsEarned', parseCompPointsEarned) };

/**
 * The ticket count defaults to 0 while the other numbers default to NaN. AutoConversion is passed
 * on as an unparsed element.
 */
const parseTargetBalance = record({
  ...texts('id', 'type', 'wallet'),
  ...numbers('cash', 'tm', 'gb', 'bm', 'cp'),
  tickets: number('@tickets', 0),
  ...booleans('passwordChecked'),
  autoConversion: optional.child('AutoConversion', node => node as INode),
});

export type PlayerInfo = Parsed<typeof parsePlayerInfo>;
export type PlayerLevel = Parsed<typeof parsePlayerLevel>;
export type WalletBalance = Parsed<typeof parseWallet>;
export type TargetBalance = Parsed<typeof parseTargetBalance>;

/** Parses the data of a player: identity, balances, settings and level. */
export const PlayerInfoDataParser = {
  parsePlayerInfo,
  // Serves callers that hold the Balance elements themselves. It uses the same reader as the
  // player's balance field, so both give the same records; an empty list gives an empty array.
  parseBalance: (list: readonly INode[]): WalletBalance[] => list.map(parseWallet),
  parseLocation,
  parseChips,
  parseKnockouts,
  parsePlayerNotes,
  parsePlayerLevelSettings,
  parseBuddies: record({ buddies: children('PlayerInfo', parsePlayerInfo as Reading<PlayerInfo>) }),
  parseProfileSettings: record({
    ...optional.booleans('showHud'),
    acceptMultiBoard: optional.child('AcceptMultiBoard', text('@value')),
    acceptStraddleRestraddle: optional.child('AcceptStraddleRestraddle', text('@value')),
    playerLevelSettings: optional.child('PlayerLevelSettings', parsePlayerLevelSettings),
  }),
  parsePlayerLevelInfo: record({
    ...earned,
    playerLevelSettings: child('PlayerLevelSettings', parsePlayerLevelSettings),
    playerLevel: child('PlayerLevel', parsePlayerLevel),
    playerLevelStructure: child('PlayerLevelStructure', parsePlayerLevelStructure),
  }),
  parsePlayerLevel,
  parsePlayerLevelStructure,
  parsePlayerLevelChanged: record({ ...earned, ...levels }),
  parseCompPointsEarned,
  parseTargetBalance,
};
