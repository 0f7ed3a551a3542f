/*
 * Turns the details of a table into a record with either or both of two parts, one for a cash
 * table and one for a tournament table. Both parts start from the same common fields, which
 * include the parameters and the seats. The seats and the waiting list are read by
 * GameStateDataParser, so that details and live states have the same form. Most settings are
 * optional here: without the attribute there is no key, which keeps a missing value apart from a
 * 0.
 */
import { cpExchangeLimit } from '../cpExchangeLimit';
import {
  child,
  children,
  labels,
  numbers,
  number,
  optional,
  type Parsed,
  record,
  text,
  texts,
} from '../fields';
import { GameStateDataParser } from './GameStateDataParser';
import { PlayerInfoDataParser } from '../lobby/PlayerInfoDataParser';

/**
 * Missing amounts leave no key, unlike the rebuys in the tournament's state, which default to 0.
 * The key for the double cost also differs: cost2x here, costX2 there.
 */
const parseRebuy = record(optional.numbers('count', 'cost2x', 'chips', 'fee', 'cost'));
/**
 * The same function as for rebuys, so a field added there appears in add-ons as well.
 */
const parseAddon = parseRebuy;

/**
 * Both fields are required, so they are in the record whenever the settings are.
 */
const parseBombPotSettings = record({ ...numbers('period'), ...texts('range') });
const parseSchedule = record(optional.texts('status'));
const parsePrizeInfo = record(optional.numbers('minPrizePool', 'maxPrizePool'));
/**
 * Has the same four fields as the participants in the tournament's state, but leaves out the
 * missing ones.
 */
const parseParticipants = record(optional.numbers('remaining', 'total', 'placesPaid', 'tablesCount'));

/**
 * Attributes with a hyphen, and min-buyin and max-buyin with their own spelling, need a line each
 * because key and attribute differ: stakes-low="0" becomes stakesLow: 0. The buyIn is a text here,
 * so "10" stays "10". The exchange limit comes from a child element, not from a limitAmount on
 * Parameters.
 */
const parseParameters = record({
  ...optional.numbers(
    'pointScore',
    'actionTimeout',
    'ante',
    'cap',
    'maxEntriesPerPlayer',
    'initialTimeBank',
    'additionalTimeBank',
    'lowStake',
    'highStake',
    'compPoints',
    'fee',
    'prizeFee',
    'jackpotFee',
    'knockoutFee',
    'bountyJpFee',
    'promo',
    'cpAmount',
  ),
  stakesLow: optional.number('@stakes-low'),
  stakesHigh: optional.number('@stakes-high'),
  minBuyIn: optional.number('@min-buyin'),
  maxBuyIn: optional.number('@max-buyin'),
  maxChaal: optional.number('@max-chaal'),
  maxPot: optional.number('@max-pot'),
  blindsCount: optional.number('@blinds-count'),
  ...optional.texts('scoring', 'royalty', 'timeoutsMode', 'entryType', 'buyIn'),
  ...optional.booleans('disconnectionProtection'),
  cpExchangeLimit,
  rebuy: optional.child('Rebuy', parseRebuy),
  addon: optional.child('Addon', parseAddon),
});
export type TableParameters = Parsed<typeof parseParameters>;

/** The common fields of cash tables and tournament tables. */
const table = {
  ...texts('mode', 'game'),
  parameters: child('Parameters', parseParameters),
  seats: child('Seats', GameStateDataParser.getSeats),
  ...optional.texts('limit', 'fantasy'),
  ...optional.booleans('boostPoker', 'password', 'anonymous'),
  bombPotSettings: optional.child('BombPotSettings', parseBombPotSettings),
};

/**
 * Adds to the common fields what only cash tables have. burnCardsRound is an attribute of this
 * element, not of Parameters, and stays a text. The description is the content of a child element.
 * If there are statistics, all three of their numbers are in the record.
 */
const parseSingleTable = record({
  ...table,
  ...optional.texts('pocket', 'tableAttrs', 'jackpot', 'tags'),
  statistics: optional.child(
    'Statistics',
    record({
      averagePot: number('@average-pot'),
      handsPerHour: number('@hands-per-hour'),
      playersPer2ndRound: number('@players-per-2nd-round'),
    }),
  ),
  ...optional.booleans('straddle'),
  burnCardsRound: optional.text('@burn-cards-round'),
  description: optional.text('Description'),
  waitingList: optional.child('WaitingList', GameStateDataParser.getWaitingList),
});
export type SingleTable = Parsed<typeof parseSingleTable>;

/**
 * The fees, the buy-in and the entry type are read from this element, while `parameters` has its
 * own from the Parameters element, so the two can differ. This buyIn is a number, the one in the
 * parameters a text. An empty RegistrationTypes gives an empty list, a missing one no key.
 */
const parseTournamentTable = record({
  ...table,
  ...texts('type', 'pocket'),
  ...labels('tournamentName'),
  registrationTypes: optional.child('RegistrationTypes', children('RegistrationType', text('@type'))),
  ...optional.texts('status', 'tournamentAttrs', 'knockoutType', 'entryType', 'bountyJpId'),
  ...optional.booleans('shootout', 'denyUnregistration', 'timeLimited'),
  ...optional.numbers(
    'winnersFromTable',
    'fee',
    'prizeFee',
    'knockoutFee',
    'bountyJpFee',
    'buyIn',
    'maxEntries',
  ),
  schedule: optional.child('Schedule', parseSchedule),
  prizeInfo: optional.child('PrizeInfo', parsePrizeInfo),
  participants: optional.child('Participants', parseParticipants),
});
export type TournamentTable = Parsed<typeof parseTournamentTable>;

/**
 * Which part exists depends on the child elements and not on the type attribute. The id stays a
 * text, and the name goes through `labels`, which removes braces, as in "Rome {#}1".
 */
const parseTableDetails = record({
  ...texts('id', 'type'),
  ...labels('name'),
  ...optional.texts('groupId'),
  shareType: optional.text('@share-type'),
  singleTable: optional.child('SingleTable', parseSingleTable),
  tournamentTable: optional.child('TournamentTable', parseTournamentTable),
});
export type TableDetails = Parsed<typeof parseTableDetails>;

/**
 * Without PlayerInfo elements the key is missing, not an empty list, so callers must allow for
 * undefined.
 */
const parsePlayers = record({
  ...optional.numbers('total', 'entries', 'offset'),
  playerInfo: optional.children('PlayerInfo', PlayerInfoDataParser.parsePlayerInfo),
});

/** Parses the details of a table: its kind, stakes, seats and tournament. */
export const TableDetailsDataParser = {
  parseTableDetails,
  parseParameters,
  parseRebuy,
  parseAddon,
  parseBombPotSettings,
  parseSchedule,
  parsePrizeInfo,
  parseParticipants,
  parsePlayers,
};
