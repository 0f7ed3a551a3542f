/*
 * Turns the XML of a tournament into flat records, either a light one for the lobby or a full one.
 * The outer node holds a summary and its first child the settings, so most readers take one or the
 * other, and a few look at both in a fixed order. The full record starts from the light one and
 * spreads the settings, prize pool, late registration and prizes over it, so a later field
 * replaces an earlier one of the same name. Nothing is stored between calls, but permissions and
 * the lobby's appearance are consulted while parsing. Without a node, the result is just `exists:
 * false`.
 */
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { ArrayUtils } from '../../../core/lists/ArrayUtils';
import { BigMath } from '../../../core/math/BigMath';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { CAIconType } from '../../vocabulary/appearance/CAIconType';
import { CAKey } from '../../vocabulary/appearance/CAKey';
import { GameTypes } from '../../vocabulary/tables/GameTypes';
import { KnockoutTypes } from '../../vocabulary/tournaments/KnockoutTypes';
import { PayoutStructureType } from '../../vocabulary/tournaments/PayoutStructureType';
import { TableTypes } from '../../vocabulary/tables/TableTypes';
import { TournamentEntryType } from '../../vocabulary/tournaments/TournamentEntryType';
import { TournamentLateRegistrationType as LateRegistration } from '../../vocabulary/tournaments/TournamentLateRegistrationType';
import { TournamentStatus as Status } from '../../vocabulary/tournaments/TournamentStatus';
import { TournamentStatusOrder } from '../../vocabulary/tournaments/TournamentStatusOrder';
import {
  boolean,
  booleans,
  exists,
  number,
  numbers,
  optional,
  type Parsed,
  record,
  type Source,
  text,
  texts,
} from '../fields';
import { LobbyServices } from '../LobbyServices';
import { parseTournamentPrize, parseWindfallPrize, type TournamentPrize } from './NetworkDataParser.prizes';

/**
 * Typed as `unknown[]` so that `includes` accepts any string or null without a cast. The same goes
 * for the two lists below.
 */
const CANCELED: readonly unknown[] = [
  Status.CANCELLING,
  Status.CANCELED,
  Status.CANCELED_BEFORE_START,
  Status.CANCELED_AFTER_START,
  Status.CANCELED_NOT_PAID,
];
/**
 * Late registration and seating are also in the list for registration: a tournament can be running
 * and still accept players.
 */
const STARTED: readonly unknown[] = [
  Status.SEATING,
  Status.RUNNING,
  Status.PAUSED,
  Status.LATE_REG,
  Status.DEALING,
];
/**
 * Outside these statuses, `regEndAvailable` is false whatever the late registration says.
 */
const REGISTRATION: readonly unknown[] = [
  Status.ANNOUNCED,
  Status.CREATED,
  Status.LATE_REG,
  Status.SEATING,
  Status.REGISTERING,
];

export const isKindOfCanceled = (status: string | null): boolean => CANCELED.includes(status);
export const isTourneyRunning = (status: string | null): boolean => STARTED.includes(status);

/**
 * Reads a value from the details of a tournament or from its settings. Both may have it, and the first one counts.
 */
const firstOf = (path: string, first: Source, second: Source): string =>
  XPath.string(first, path, null) ?? XPath.string(second, path);

/** Returns the wallet and its pocket. */
export function parseCash(details: Source): { mode: string; pocket: string } {
  // The settings are found by position, not by tag name, so another node in front of them would be
  // read instead. Here they win over the outer node, while for tags the outer node wins.
  const tournament = XPath.firstChildNode(details);
  return {
    mode: firstOf('@mode', tournament, details),
    pocket: firstOf('@pocket', tournament, details),
  };
}

/**
 * If `exists` is false, the other fields are absent. Otherwise a time that neither node has is
 * NaN, not undefined, so test it with `Number.isNaN` or for truth.
 */
export interface TournamentSchedule {
  exists: boolean;
  tournamentStart?: number;
  tournamentFinish?: number;
  tournamentCancel?: number;
  registrationStart?: number;
  registrationFinish?: number;
  onBreak?: boolean;
}

/** Parses a schedule. Missing times come from `byDefault`. */
export function parseScheduleLight(main: Source, byDefault: Source = null): TournamentSchedule {
  // `byDefault` is ignored here on purpose of the contract: no main schedule means no schedule,
  // even if the other node has one.
  if (!main) return { exists: false };
  // The value of `byDefault` is computed first and handed over as the fallback, so each field
  // falls back on its own.
  const time = (name: string) => XPath.number(main, `@${name}`, XPath.number(byDefault, `@${name}`));
  // `||` passes over both NaN and 0. `startTime` is therefore the last resort, used after
  // `tournamentStart` of both nodes: a main node with only `startTime="1000"` gives 1000, unless
  // `byDefault` has a start of its own.
  return {
    exists: true,
    tournamentStart: time('tournamentStart') || time('startTime'),
    tournamentFinish: time('tournamentFinish'),
    tournamentCancel: time('tournamentCancel'),
    registrationStart: time('registrationStart'),
    registrationFinish: time('registrationFinish'),
    onBreak: XPath.boolean(main, '@onBreak', XPath.boolean(byDefault, '@onBreak')),
  };
}

/**
 * Only the first three fields are certain. The others are absent if the server sends no node for
 * the participants.
 */
export interface Participants {
  total: number;
  minimum: number | undefined;
  /** The number of players that are still missing for the minimum. */
  left: number;
  /**
   * 0 if no limit is sent.
   */
  maximum?: number;
  remaining?: number;
  averageStack?: number;
  lowestStack?: number;
  largestStack?: number;
  /**
   * Undefined, not 0, for a tournament that has no re-entries.
   */
  reentries?: number | undefined;
  isFull?: boolean;
  playersNum?: number;
}

/**
 * The defaults come from the `players` attribute of the outer node, and the totals in `node`
 * replace them where present.
 */
export function parseParticipantsLight(
  node: Source,
  isReEntry: boolean,
  defaultMinimum: number | undefined,
  defaultTotal: number,
): Participants {
  const count = (path: string) => XPath.number(node, path, 0);
  const total = XPath.number(node, '@total', defaultTotal);
  const minimum = XPath.number(node, '@minimum', defaultMinimum);
  // With 37 players and a minimum of 10, `left` is -27: a negative value means that the minimum is
  // exceeded. Without a minimum it is NaN.
  const counts = { total, minimum, left: minimum === undefined ? NaN : minimum - total };
  // The counts of the caller are still valid without a node, so they are returned rather than
  // zeros for everything.
  if (!node) return counts;
  const maximum = count('@maximum');
  // A maximum of 0 stands for no limit. Without the check for a positive one, an empty tournament
  // without a limit would be full, as 0 equals 0.
  return {
    ...counts,
    maximum,
    remaining: count('@remaining'),
    averageStack: count('Summary/@averageStack'),
    lowestStack: count('Summary/@lowestStack'),
    largestStack: count('Summary/@largestStack'),
    reentries: isReEntry ? count('@re-entries') : undefined,
    isFull: maximum > 0 && total === maximum,
    playersNum: count('@players'),
  };
}

/** Parses the participants, including the numbers of paid places and tables. */
export const parseParticipants = (node: Source, isReEntry: boolean) => ({
  ...parseParticipantsLight(node, isReEntry, undefined, 0),
  placesPaid: XPath.number(node, '@placesPaid', 0),
  tablesCount: XPath.number(node, '@tablesCount', 0),
});

/**
 * Makes a reader that drops 0, negative numbers and NaN, as the comparison is false for all of
 * them. Use it where 0 means that nothing is known.
 */
const positive = (path: string) => (node: Source) => {
  const value = XPath.number(node, path);
  return value > 0 ? value : undefined;
};

/**
 * Reads the outer node only. `game` and `tournamentAttrs` are read again from the settings, and in
 * the full details those values replace these.
 */
const readSummary = record({
  ...texts('id', 'tournamentSettingsId', 'windfallId', 'fantasy', 'tournamentAttrs', 'satellite', 'jackpot'),
  ...booleans('timeLimited'),
  tournamentType: text('@type'),
  game: text('@game', GameTypes.TEXAS_HOLDEM),
  totalPrizePool: positive('@totalPrizePool'),
});

/** Returns the image for a tag such as "&tlogo_spring". */
function imageOfTag(tags: string, prefix: string): string | undefined {
  // Only the prefix is compared in lower case. The tag itself goes to the lookup as it was sent,
  // and the first match decides.
  const tag = tags.split(',').find(entry => entry.toLowerCase().startsWith(prefix));
  if (!tag) return undefined;
  // Turns any falsy answer into undefined, so callers have a single value for "no image".
  return LobbyServices.appearance.value.getIconImageId(tag, CAIconType.TablesTags) || undefined;
}

/**
 * Combines both levels into the light record. `players="37/10"` is split into 37 registered
 * players and a minimum of 10. A part that is not a number counts as 0, and without a slash there
 * is no minimum. These are just the defaults for the participants node.
 */
function readLight(details: INode, defaultStatus: string | null) {
  const tournament = XPath.firstChildNode(details);
  const summary = readSummary(details);
  // The status of the schedule is the first choice, but `||` lets the outer one through if it is
  // empty. `defaultStatus` applies only when the outer node has none either.
  const status =
    XPath.string(tournament, 'Schedule/@status') || XPath.string(details, '@status', defaultStatus);
  const entryType = XPath.string(tournament, 'Parameters/@entryType');
  const isReEntry = entryType === TournamentEntryType.RE_ENTRY;
  // The registered players and the minimum.
  const [total = 0, minimum] = XPath.string(details, '@players', '0/0')
    .split('/')
    .map(count => parseInt(count, 10) || 0);
  // The tournament's own tags hide those of the settings; the two lists are not merged.
  const tags = firstOf('@tags', details, tournament);
  // The summary is spread first because `jackpot` at the end must replace its value, with the name
  // from the settings as a fallback.
  return {
    exists: true,
    ...summary,
    ...parseCash(details),
    name: XPath.string(details, '@tournamentName!##') || XPath.string(details, '@name!##'),
    levelLength: XPath.number(tournament, 'Schedule/@levelLength'),
    status,
    kindOfCanceled: isKindOfCanceled(status),
    windfall: summary.tournamentType === TableTypes.WINDFALL_TOURNAMENT,
    isReEntry,
    isMultiEntry: entryType === TournamentEntryType.MULTI_ENTRY,
    regEndElimination: XPath.string(tournament, 'LateRegistration/@type') === LateRegistration.ELIMINATION,
    participants: parseParticipantsLight(XPath.node(tournament, 'Participants'), isReEntry, minimum, total),
    lowestStackTableId: XPath.string(tournament, 'Participants/Summary/@lowestStackTableId'),
    tags,
    tlogo: imageOfTag(tags, '&tlogo_'),
    nameTag: imageOfTag(tags, '&name_'),
    jackpot: summary.jackpot || XPath.string(tournament, 'TournamentJackpot/@name'),
  };
}

/**
 * Everything but `exists` is optional, so check that field, or each value, before use.
 */
export type TournamentDetailsLight = { exists: boolean } & Partial<ReturnType<typeof readLight>>;

/** Returns the details that the lobby needs. `defaultStatus` is used if the server sends no status. */
export function parseTournamentDetailsLight(
  details: Source,
  defaultStatus: string | null = '',
): TournamentDetailsLight {
  return details ? readLight(details, defaultStatus) : { exists: false };
}

/**
 * Splits a range at the dash: "2-4" gives 2 and 4.
 */
const readRange = record({
  ...numbers('period'),
  rangeMin: node => Number(XPath.string(node, '@range').split('-')[0]),
  rangeMax: node => {
    // A range of one number, such as "3", has no second part. Converting that would give NaN, so
    // the maximum stays undefined.
    const maximum = XPath.string(node, '@range').split('-')[1];
    return maximum ? Number(maximum) : undefined;
  },
});

/**
 * Reads the settings node, with paths relative to it. `knockoutPercent` defaults to 100, so the
 * whole knockout fee is the bounty unless the server says otherwise.
 */
const readSettings = record({
  ...booleans('boostPoker', 'rebuyForAllIn', 'denyRebuysInPrizes', 'denyUnregistration', 'dealMaking'),
  ...texts('tournamentAttrs', 'bountyJpId'),
  ...numbers('winnersFromTable'),
  game: text('@game', GameTypes.TEXAS_HOLDEM),
  passwordProtected: boolean('@password'),
  isAnonymous: boolean('@anonymous'),
  isShootout: boolean('@shootout'),
  burnCardsRound: text('@burn-cards-round'),
  description: text('Description!#$'),

  seats: number('Parameters/@seats'),
  maxEntries: number('Parameters/@maxEntries', 0),
  pauseOnFinalTable: boolean('Parameters/@pauseOnFinalTable'),
  kickInactive: boolean('Parameters/@kickInactive'),
  startingChips: number('Parameters/@chips', 0),
  lateRegStartChips: number('Parameters/@lateRegistrationChips'),
  lateRegLevels: number('LateRegistration/@number'),
  bountyJackpotFee: number('Parameters/@bountyJpFee'),
  knockoutPercent: number('Parameters/@knockoutPercent', 100),

  hasRebuys: exists('Parameters/Rebuy'),
  rebuysCount: number('Parameters/Rebuy/@count', 0),
  rebuysLevels: number('Parameters/Rebuy/@levels', 0),
  rebuyFee: number('Parameters/Rebuy/@fee', 0),
  rebuyCost: number('Parameters/Rebuy/@cost', 0),
  rebuyChips: number('Parameters/Rebuy/@chips', 0),
  hasAddons: exists('Parameters/Addon'),
  addonsCount: number('Parameters/Addon/@count', 0),
  addonFee: number('Parameters/Addon/@fee', 0),
  addonCost: number('Parameters/Addon/@cost', 0),
  addonChips: number('Parameters/Addon/@chips', 0),

  paytableEntries: number('PrizeInfo/MultiStage/@paytableEntries', 0),
  totalPrizePool: positive('PrizeInfo/@totalPrizePool'),
  placesPaid: number('PrizeInfo/@placesPaid', 0),
  // -1 marks a missing attribute. That keeps a pool of 0 as a real value, unlike `positive`, which
  // would drop it.
  knockoutPool: node => {
    const pool = XPath.number(node, 'PrizeInfo/@knockoutPool', -1);
    return pool === -1 ? undefined : pool;
  },
  knockoutBounty: number('PrizeInfo/@knockoutBounty'),
  rebuys: number('PrizeInfo/@rebuys', 0),
  addons: number('PrizeInfo/@addons', 0),
  hasAdditionalBuyin: exists('PrizeInfo/@additionalBuyIns'),
  overlay: number('PrizeInfo/@overlay', 0),

  cpExchangePeriod: optional.child('Parameters/CpExchangeLimit', text('@period')),
  bombPotSettings: optional.child('BombPotSettings', readRange),
});
/**
 * Derived from the reader, so a field added there is typed here as well.
 */
type Settings = Parsed<typeof readSettings>;

/** Returns the comp points that the player may still exchange, converted to the currency of the buy-in. */
function exchangeLimit(tournament: Source): { cpExchangeLimit?: number } {
  // The unused part of the limit is multiplied by `compPoints / buyIn`. With a limit of 100, 40 of
  // it used, 500 points and a buy-in of 10, that is 60 * 50 = 3000.
  const parameters = XPath.node(tournament, 'Parameters');
  const limit = XPath.node(parameters, 'CpExchangeLimit');
  // Spreading an empty object leaves the field out, which keeps "no limit" apart from a limit of
  // 0.
  if (!limit) return {};
  const rest = XPath.number(limit, '@limitAmount', 0) - XPath.number(limit, '@playerExchangeAmount', 0);
  const buyIn = XPath.number(parameters, '@buyIn', 0);
  // A buy-in of 0 or NaN would make the quotient useless, so the result is 0 then.
  return { cpExchangeLimit: buyIn ? rest * (XPath.number(parameters, '@compPoints', 0) / buyIn) : 0 };
}

/**
 * The first three and the multipliers are absent while the pool is unknown. The minimum and
 * maximum pools are set for windfalls only.
 */
interface PrizePool {
  prizePool?: number;
  prizePoolJackpot?: number;
  liveTournamentPrizePool?: number;
  /** As multiples of the buy-in. */
  multiplierMin?: number;
  multiplierMax?: number;
  minPrizePool?: number;
  maxPrizePool?: number;
}

/**
 * Works in two steps: a pool from the server sets all pool fields and both multipliers. Windfalls
 * then get their own jackpot and limits, and estimate the pool from the payments if none is drawn
 * yet.
 */
function readPrizePool(tournament: Source, isWindfall: boolean): PrizePool {
  // Without a buy-in the divisor is 1, so the multiplier equals the rounded prize.
  const buyIn = XPath.number(tournament, 'Parameters/@buyIn', 1);
  // -1 tells a missing pool from one of 0, which is kept below.
  const prizePool = XPath.number(tournament, 'PrizeInfo/@prizePool', -1);
  // Never below 1: a pool of 4 for a buy-in of 10 rounds to 0 and becomes 1.
  const multiplier = (prize: number) => Math.max(1, Math.round(prize / buyIn));
  const result: PrizePool = {};
  if (prizePool >= 0) {
    result.prizePool = result.prizePoolJackpot = result.liveTournamentPrizePool = prizePool;
    result.multiplierMin = result.multiplierMax = multiplier(prizePool);
  }
  if (!isWindfall) return result;

  // Replaces the copy of the prize pool made above. It is NaN if no jackpot is sent.
  result.prizePoolJackpot = XPath.number(tournament, 'TournamentJackpot/@amount');
  result.minPrizePool = XPath.number(tournament, 'PrizeInfo/@minPrizePool');
  result.maxPrizePool = XPath.number(tournament, 'PrizeInfo/@maxPrizePool');
  const amounts = (XPath.list(tournament, 'PrizeInfo/Payment') as INode[]).map(payment =>
    XPath.number(payment, '@amount', 0),
  );
  // Descending order puts the largest prize first and the smallest last, which the lines below
  // rely on. `map` made a new array, so sorting leaves the parsed nodes alone.
  amounts.sort(ArrayUtils.compareNumbersDesc);
  const [largest] = amounts;
  // A pool above 0 is already drawn and stays. The second check also guarantees that there is a
  // last element to read.
  if (prizePool > 0 || largest === undefined) return result;
  // Before the draw, the pool can be any of the prizes.
  const smallest = amounts.at(-1)!;
  // For prizes of 500, 200 and 200 and a buy-in of 10, the pool is 200 and the multipliers run
  // from 20 to 50.
  result.prizePool = smallest;
  result.multiplierMin = result.multiplierMax = multiplier(smallest);
  // Different prizes only raise the upper multiplier. If all are equal, that amount also serves as
  // the jackpot, but `||=` lets it replace only NaN or 0.
  if (smallest !== largest) result.multiplierMax = Math.round(largest / buyIn);
  else result.prizePoolJackpot ||= smallest;
  return result;
}

/** Returns the fields that only open-face games have. */
function readOpenFace(tournament: Source) {
  // A granted permission hides the rule here. Undefined stands for hidden, so the caller can tell
  // it from a rule that was just not sent.
  const read = (name: string, hidden: string): string | undefined =>
    ClientPermissions.checkPermission(hidden) ? undefined : XPath.string(tournament, `@${name}`);
  const scoring = read('scoring', Permissions.ORVANE_FEATURES_CHINESE_HIDE_SCORING_2_4);
  const royalty = read('royalty', Permissions.ORVANE_FEATURES_CHINESE_HIDE_ROYALTY_RUSSIAN);
  // A hidden rule leaves no key at all, and `showOfcParams` appears only if at least one visible
  // rule has a value. `fantasy` replaces the one from the summary.
  return {
    ...(scoring !== undefined && { scoring }),
    ...(royalty !== undefined && { royalty }),
    ...((scoring || royalty) && { showOfcParams: true }),
    fantasy: XPath.string(tournament, '@fantasy'),
  };
}

function readLateRegistration(tournament: Source, status: string | null) {
  const node = XPath.node(tournament, 'LateRegistration');
  const type = XPath.string(node, '@type');
  const enabled = XPath.boolean(node, '@enabled');
  // True if the type is one of the known ones, that is, if the server says what ends the
  // registration.
  const ended = Object.values<string>(LateRegistration).includes(type);
  // -1 marks a missing time, so a finish of 0 still counts as sent.
  const finish = XPath.number(tournament, 'Schedule/@registrationFinish', -1);
  // A known type switches off both `regEndAfterStart` and `regEndNormal`, even without `enabled`.
  // Otherwise `enabled` picks exactly one of them. The end is unavailable during registration only
  // if late registration is enabled with neither a known type nor a finish time.
  return {
    regEndElimination: type === LateRegistration.ELIMINATION,
    regEndLevel: type === LateRegistration.LEVEL,
    regEndBreak: type === LateRegistration.BREAK,
    regEndAfterStart: !enabled && !ended,
    regEndNormal: enabled && !ended,
    regEndAvailable: REGISTRATION.includes(status) && (finish > -1 || ended || !enabled),
  };
}

/** A placeholder in the list of prizes if the first place has none. */
const NO_MAIN_PRIZE = { placeFrom: -1 };
/**
 * Both variants have `placeFrom`. Check it for -1 before reading anything else of a prize.
 */
type PrizeRow = TournamentPrize | typeof NO_MAIN_PRIZE;

/**
 * Builds the list of prizes by place, where row 0 belongs to the first place or is the
 * placeholder.
 */
function readPrizes(tournament: Source, { hasRebuys, hasAddons }: Settings, mode: string) {
  const payments = XPath.list(tournament, 'PrizeInfo/Payment') as INode[];
  const all = payments.map(payment => parseTournamentPrize(payment, hasRebuys, hasAddons, mode));
  // `toSorted` returns a new array, so `all` keeps the empty prizes and the order of the server
  // for the windfall below.
  const rows: PrizeRow[] = all.filter(({ empty }) => !empty).toSorted((a, b) => a.placeFrom - b.placeFrom);
  // Without this row, a first prize for place 4 would pass as the main prize. The placeholder is
  // copied so that a change to a row cannot reach the shared constant.
  if (!rows.length || rows[0]!.placeFrom > 1) rows.unshift({ ...NO_MAIN_PRIZE });
  // The first payment as sent, before sorting and filtering. It alone decides the two ticket
  // flags, which are absent without payments.
  const [first] = payments;
  // `secondPrize` is the second row, not the second place: with a single prize for place 4, it is
  // that prize.
  return {
    ...(first && {
      autoregTicket: XPath.boolean(first, '@autoReg'),
      noUnregTicket: XPath.boolean(first, '@noUnreg'),
    }),
    mainPrize: rows[0],
    secondPrize: rows[1],
    prizePayments: new ArrayCollection(rows),
    windfallPayments: parseWindfallPrize(all, mode),
  };
}

/**
 * Tickets or money alone are enough for a guarantee: 3 tickets with an amount of 0 are not empty.
 */
function readGuarantee(tournament: Source, mode: string) {
  const ticketsNum = XPath.number(tournament, 'PrizeInfo/@gtdTickets', 0);
  const amount = XPath.number(tournament, 'PrizeInfo/@gtd', 0);
  return { ticketsNum, amount, mode, empty: ticketsNum <= 0 && amount <= 0 };
}

/**
 * A flag is either true or absent, never false.
 */
interface PayoutFlags {
  timeLimitedTournamentNoSattelites?: true;
  timeLimitedTournamentSattelites?: true;
  noTimeLimitedTournament?: true;
  isTicketsByPrizePool?: true;
}

/**
 * A payout type that is not listed gives undefined, and spreading that adds no flags.
 */
const PAYOUT_FLAGS: Readonly<Record<string, PayoutFlags>> = {
  [PayoutStructureType.CASH_PROPORTIONAL_TO_CHIPS]: { timeLimitedTournamentNoSattelites: true },
  [PayoutStructureType.TICKETS_FOR_SURVIVING]: { timeLimitedTournamentSattelites: true },
  [PayoutStructureType.CASH_BY_PLACE]: { noTimeLimitedTournament: true },
  [PayoutStructureType.TICKETS_BY_PRIZE_POOL]: { noTimeLimitedTournament: true, isTicketsByPrizePool: true },
  '': { noTimeLimitedTournament: true },
};

const NORMAL: readonly string[] = [
  TableTypes.SCHEDULED_TOURNAMENT,
  TableTypes.LIVE_TOURNAMENT,
  TableTypes.REMOTE_SCHEDULED_TOURNAMENT,
];

/**
 * Every helper gets the same settings node, and `status`, `type` and `mode` come from the light
 * record, so both records agree on them.
 */
function readDetails(details: INode, defaultStatus: string | null, addSchedule: boolean) {
  const light = readLight(details, defaultStatus);
  const { status, tournamentType: type, mode, windfall } = light;
  const tournament = XPath.firstChildNode(details);
  const settings = readSettings(tournament);
  // Taken from the settings, not from the summary, and falls back to Texas Hold'em there.
  const { game } = settings;
  const chinese = GameTypes.CHINESE_GAMES.includes(game);
  // The second half of `gameType`: a limit for most games, as in OMAHA_POT_LIMIT, but the fantasy
  // rule for open-face ones, as in OFC_PINEAPPLE_CLASSIC.
  const variant = chinese
    ? XPath.string(tournament, '@fantasy')
    : XPath.string(tournament, '@limit', 'NO_LIMIT');
  const knockoutType = XPath.string(tournament, 'Parameters/@knockoutType');
  const knockoutFee = XPath.number(tournament, 'Parameters/@knockoutFee', 0);
  // Splitting compares whole names, so one attribute cannot match as a part of another.
  const attributes = settings.tournamentAttrs.split('|');
  const liveTournament = type === TableTypes.LIVE_TOURNAMENT;
  const normTournament = NORMAL.includes(type);
  // The order counts: `maxEntries` and `timeLimited` below replace values spread at the top, the
  // latter ignoring the summary's attribute. The bounty is rounded down to hundredths before the
  // division: a fee of 0.33 at 50 percent gives 16.5, then 16, then 0.16.
  return {
    ...light,
    ...settings,
    ...(addSchedule && { schedule: parseScheduleLight(XPath.node(tournament, 'Schedule')) }),
    ...exchangeLimit(tournament),
    ...readPrizePool(tournament, windfall),
    ...(chinese && readOpenFace(tournament)),
    ...readLateRegistration(tournament, status),
    ...readPrizes(tournament, settings, mode),
    ...PAYOUT_FLAGS[XPath.string(tournament, 'PrizeInfo/@payoutType')],
    GTDPrize: readGuarantee(tournament, mode),
    restricted: XPath.boolean(details, '@restricted'),
    maxEntries: settings.maxEntries || XPath.number(details, '@maxEntries', 0),
    rebuyCostWithoutFee: BigMath.sum(settings.rebuyCost, -settings.rebuyFee),
    addonCostWithoutFee: BigMath.sum(settings.addonCost, -settings.addonFee),
    knockoutBountyMin: BigMath.divide(
      BigMath.floor(BigMath.multiply(knockoutFee, settings.knockoutPercent)),
      100,
    ),

    liveTournament,
    normTournament,
    SNG: type === TableTypes.SITANDGO_TOURNAMENT,
    chinese,
    isTeenPatti: game === GameTypes.TEEN_PATTI,
    isTurkish: game === GameTypes.TURKISH,
    isSeka: game === GameTypes.SEKA21,
    gameType: `${game}_${variant}`,
    isMultipleKnockout: knockoutType === KnockoutTypes.KNOCKOUT_MULTIPLE,
    isKnockoutTournament:
      knockoutType === KnockoutTypes.KNOCKOUT_SINGLE || knockoutType === KnockoutTypes.KNOCKOUT_MULTIPLE,

    livePlayers: liveTournament && status === Status.RUNNING,
    showRegEndTime: normTournament || status === Status.LATE_REG || status === Status.SEATING,
    isTournamentInProgress: TournamentStatusOrder.STATUS_IN_PROGRESS.includes(status!),
    isPaused: status === Status.PAUSED || status === Status.DEALING,

    lateRegProtection: attributes.includes(CAKey.LR_PROTECTION),
    hasButtonBlind: attributes.includes(CAKey.BUTTON_BLIND),
    isGuaranteed: attributes.includes(CAKey.GTD),
    timeLimited: attributes.includes(CAKey.TIME_LIMITED),
    hasSatelliteAttr: attributes.includes(CAKey.SATELLITE),
    isBurnCards: attributes.includes(CAKey.BURN_CARDS),
  };
}

/**
 * As with the light record, only `exists` is certain.
 */
export type TournamentDetails = { exists: boolean } & Partial<ReturnType<typeof readDetails>>;

/** Returns all details for the tournament's own screens. */
export function parseTournamentDetails(
  details: Source,
  defaultStatus: string | null = '',
  addSchedule = false,
): TournamentDetails {
  // The key `schedule` is left out unless `addSchedule` is set.
  return details ? readDetails(details, defaultStatus, addSchedule) : { exists: false };
}
