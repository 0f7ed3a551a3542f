/*
 * Turns tournament elements into row objects for the lobby's lists, and extends such a row for
 * satellites. parseTournament reads the plain fields, adds the common data, sort values and
 * highlights if filtration data is asked for, and at the end attaches nested schedule and details
 * records built from the finished row. The steps write to one shared object, so their order
 * matters. Several attributes hold two numbers in one text, joined by a plus sign or a slash, and
 * are split here. The names for lengths of levels come from the settings, with fixed limits as a
 * fallback.
 */
import { QVLog } from '../../../core/log/QVLog';
import { BigMath } from '../../../core/math/BigMath';
import { AppSettings } from '../../../core/settings/AppSettings';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { TimeMeasures } from '../../../format/time/TimeMeasures';
import { CAIconType } from '../../vocabulary/appearance/CAIconType';
import { CAKey } from '../../vocabulary/appearance/CAKey';
import { GameTypes } from '../../vocabulary/tables/GameTypes';
import { TableTypes } from '../../vocabulary/tables/TableTypes';
import { TournamentRegistrationTypes } from '../../vocabulary/tournaments/TournamentRegistrationTypes';
import { TournamentStatus } from '../../vocabulary/tournaments/TournamentStatus';
import { TournamentStatusOrder } from '../../vocabulary/tournaments/TournamentStatusOrder';
import { number, record, type Source, text } from '../fields';
import { LobbyServices } from '../LobbyServices';
import { isKindOfCanceled, isTourneyRunning } from './NetworkDataParser.details';
import {
  convertToSort,
  extractIcons,
  type FilterData,
  type Highlights,
  parseCommonData,
  parseHighlights,
  type RowOptions,
} from './NetworkDataParser.rows';

/** The values of the satellite filter. */
export const SATELLITES_MAP: Readonly<Record<string, string>> = {
  [CAKey.MAIN_EVENT]: 'main',
  YES: 'notMain',
  '': 'empty',
};

const SETTING_LEVEL_LENGTHS = 'tournamentLevelLengths/item';
const SETTING_CUSTOM_KESTRIN = 'customKestrinCondition';

/** Returns the name for a length of levels. The item without a time is used for all longer levels. */
export function getTournamentLevelLengthName(levelLength: number, items: readonly INode[]): string {
  const report = (message: string) => QVLog.error(message, 'getTournamentLevelLengthName');
  const defaults: string[] = [];
  // The first item whose time is not below the level length wins, so timed items must be in
  // ascending order. With items of 180000 and 480000, a length of 240000 takes the second.
  for (const item of items) {
    const itemName = XPath.string(item, '@name');
    if (!itemName) {
      // A nameless item is reported and skipped, and the search goes on with the next one.
      report("Arrived incorrect tournamentLevelLengths item without parameter 'name'");
    } else if (!XPath.exists(item, '@timeMillis')) defaults.push(itemName);
    else if (XPath.number(item, '@timeMillis') >= levelLength) return itemName;
  }
  // Reached when no timed item is long enough. The fallback counts only if it is unambiguous: with
  // no default item, or with two, the function reports the fault instead of picking one.
  if (defaults.length === 1) return defaults[0]!;
  const fault = "more/less than 1 default elements (without parameter 'timeMillis')";
  report(
    items.length
      ? `Incorrect tournamentLevelLengths with ${fault}`
      : 'Arrived tournamentLevelLengths array without elements',
  );
  report(`Can't process levelLength=${levelLength} with tournamentLevelLengths`);
  return '';
}

function nameOfLevelLength(levelLength: number): string {
  const items = AppSettings.list(SETTING_LEVEL_LENGTHS);
  if (items.length) return getTournamentLevelLengthName(levelLength, items);
  if (levelLength >= 8 * TimeMeasures.MINUTE) return 'NORMAL';
  return levelLength >= 4 * TimeMeasures.MINUTE ? 'FAST' : 'TURBO';
}

/** One of the player's entries. */
const readEntry = record({
  number: number('@number'),
  tableId: text('Table/@id'),
  entryId: text('@entryId'),
  historyId: text('@historyId'),
  rank: number('Place/@current', 0),
  placeRemaining: number('Place/@remaining', 0),
  stack: number('Chips/@stack-size', 0),
  regType: text('@registrationType'),
});

/** Returns the registered players and the minimum, or a single number if there is no minimum. */
export const playersOf = (node: Source): number[] =>
  XPath.string(node, '@players').split('/').map(parseFloat);

function readTournament(node: Source, options: RowOptions) {
  const id = XPath.string(node, '@id');
  const type = XPath.string(node, '@type');
  const game = XPath.string(node, '@game');
  const isWindfall = type === TableTypes.WINDFALL_TOURNAMENT;
  // A windfall tournament without a status counts as registering. The default is applied here so
  // that kindOfCanceled and running are derived from it as well.
  const status = XPath.string(node, '@status', isWindfall ? TournamentStatus.REGISTERING : '');
  // These are the player's own entries. The entries field is left out if there are none, while
  // entriesNum takes the larger of this count and the count of direct Entry children.
  const entries = XPath.list(node, 'PlayerInfo/Entry') as INode[];
  const windfallId = XPath.string(node, '@windfallId', isWindfall ? id : null);
  return {
    id,
    name: XPath.string(node, '@name!##'),
    type,
    game,
    mode: XPath.string(node, '@mode'),
    isPassword: XPath.boolean(node, '@password'),
    runtimeOffset: options.runtimeOffset ?? 0,
    status,
    /** The status by which rows are sorted. */
    statusActive: status,
    kindOfCanceled: isKindOfCanceled(status),
    running: isTourneyRunning(status),
    registrationTypes: XPath.string(node, '@registrationTypes'),
    entryType: XPath.string(node, '@entryType'),
    attrs: XPath.string(node, '@tournamentAttrs').split('|'),
    isBoost: XPath.boolean(node, '@boostPoker'),
    isChina: GameTypes.CHINESE_GAMES.includes(game),
    jackpot: XPath.string(node, '@jackpot'),
    entriesNum: Math.max(entries.length, XPath.list(node, 'Entry').length),
    timeLimited: XPath.boolean(node, '@timeLimited'),
    ...(entries.length && { entries: entries.map(readEntry) }),
    ...(windfallId !== null && { windfallId }),
    playersMin: playersOf(node)[1] || 0,
  };
}
type PlainRow = ReturnType<typeof readTournament>;

const isFreeroll = (node: Source): boolean =>
  XPath.string(node, '@buyIn').toUpperCase() === TournamentRegistrationTypes.FREEROLL;

/** Returns the buy-in, its fee, and the sum. */
function readBuyIn(node: Source): [price: number, fee: number, sum: number] {
  // Must come before the split: a word instead of an amount would be parsed as NaN.
  if (isFreeroll(node)) return [0, 0, 0];
  // '10+1' gives a price of 10, a fee of 1 and a sum of 11; '10' gives a fee of 0.
  const [price, fee = 0] = XPath.string(node, '@buyIn').split('+').map(parseFloat);
  return [price!, fee, BigMath.sum(price, fee)];
}

function readSeats(node: Source, { type, isChina }: PlainRow): { seatsSort0: number; seatsSort1?: number } {
  if (type === TableTypes.WINDFALL_TOURNAMENT) {
    const [players, seats] = playersOf(node);
    return { seatsSort0: players!, ...(seats !== undefined && { seatsSort1: seats }) };
  }
  const seats = XPath.number(node, '@seats', isChina ? 3 : 2);
  return { seatsSort0: 0, seatsSort1: type === TableTypes.LIVE_TOURNAMENT ? seats || 10 : seats };
}

/**
 * Expects a row that parseCommonData has already completed, because tags and currencySortSource
 * are read from it.
 */
function readSorts(node: Source, row: PlainRow & FilterData, options: RowOptions) {
  const { type, attrs, tags = [], mode } = row;
  const toSort = (amount: number) =>
    convertToSort(amount, mode, options.displayWallet, !!row.currencySortSource);
  const attributes = XPath.string(node, '@tournamentAttrs');
  const start = XPath.number(node, '@tournamentStart', 0);
  // Other types have no start to sort by and take options.now instead, so callers that ask for
  // filtration data must pass it.
  const isScheduled = type === TableTypes.SCHEDULED_TOURNAMENT || type === TableTypes.LIVE_TOURNAMENT;
  const satellite = XPath.string(node, '@satellite');
  // The own-property check keeps a value such as 'constructor' from finding something inherited.
  // An unknown value leaves the satellites field out of the row.
  const satellites = Object.hasOwn(SATELLITES_MAP, satellite) ? SATELLITES_MAP[satellite] : undefined;
  // An unknown status gives -1, which would sort first; it is replaced by the length of the list
  // and so sorts after the known ones.
  const order = TournamentStatusOrder.STATUS_ORDER.indexOf(row.statusActive);
  const [buyIn, fee, price] = readBuyIn(node);
  // '100+20' gives the sort values 100 and 20, and localTourneyPrizePool takes the second, 20.
  // With '100' alone they are 100 and 0, and localTourneyPrizePool is 100.
  const [prizePool, secondPool] = XPath.string(node, '@totalPrizePool').split('+').map(parseFloat);
  // '15/30' sets playersSort0 to 15 and playersSort1 to 30; with '15' alone playersSort1 is left
  // out.
  const players = playersOf(node);
  return {
    attrsSort: LobbyServices.appearance.value.getAttributesWeight(
      attrs,
      tags,
      CAIconType.TournamentAttributes,
    ),
    levelLength: nameOfLevelLength(XPath.number(node, '@levelLength', 0)),
    tournamentAndSNGFormats: attrs.join('|'),
    ...(XPath.exists(node, '@registrationFinish') && {
      registrationFinish: XPath.number(node, '@registrationFinish'),
    }),
    ...(start && { tournamentStart: start }),
    ...(satellites && { satellites }),
    ...(AppSettings.boolean(SETTING_CUSTOM_KESTRIN) && {
      customKestrinCondition:
        !attributes.includes(TournamentRegistrationTypes.FREEROLL) &&
        (satellites === 'main' || satellites === 'empty'),
    }),
    tournamentStartSort: isScheduled ? start : options.now!,
    statusOrder: order < 0 ? TournamentStatusOrder.STATUS_ORDER.length : order,
    buyInSort0Source: buyIn,
    buyInSort1Source: fee,
    localBuyinSource: price,
    buyInSort0: toSort(buyIn),
    buyInSort1: toSort(fee),
    localBuyin: toSort(price),
    ...readSeats(node, row),
    ...(type === TableTypes.WINDFALL_TOURNAMENT && {
      prizePoolSort0: XPath.number(node, '@minPrizePool'),
      prizePoolSort1: XPath.number(node, '@maxPrizePool'),
    }),
    tourneyPrizePoolSort0: prizePool!,
    tourneyPrizePoolSort1: secondPool ?? 0,
    localTourneyPrizePool: secondPool ?? (prizePool || 0),
    playersSort0: players[0]!,
    ...(players.length > 1 && { playersSort1: players.at(-1)! }),
    tablestags: extractIcons(XPath.string(node, '@tags'), ','),
    tournamentattributes: extractIcons(attributes, '|'),
  };
}

/** Returns the fields of a tournament's own records, so that the same functions can write the texts of a row. */
function readBrief(row: PlainRow & Partial<ReturnType<typeof readSorts>>) {
  // The sort fields may be absent. Then both times in the schedule become 0 and participants.total
  // stays undefined.
  const { status, type, kindOfCanceled, playersMin, playersSort0, tournamentStart, registrationFinish } = row;
  return {
    schedule: {
      exists: true,
      tournamentStart: tournamentStart || 0,
      registrationFinish: registrationFinish || 0,
    },
    details: {
      exists: true,
      status,
      tournamentType: type,
      participants: { total: playersSort0, minimum: playersMin },
      regEndElimination: false,
      kindOfCanceled,
    },
  };
}

export type TournamentRow = PlainRow &
  ReturnType<typeof readBrief> &
  Partial<FilterData & Highlights & ReturnType<typeof readSorts>>;

/** Parses a tournament in a list of the lobby. */
export function parseTournament(node: Source, options: RowOptions): TournamentRow {
  const row = readTournament(node, options);
  if (options.includeFiltrationData) {
    // Fills in the fields that readSorts needs, so these two calls can't be swapped.
    parseCommonData(node, row, options);
    Object.assign(row, readSorts(node, row, options));
    if (!options.doNotParseTags) parseHighlights(row, XPath.boolean(node, '@my'), 'tournament');
  }
  // Comes last because the nested records copy the status, times and player counts; a later change
  // to the row wouldn't reach them.
  return Object.assign(row, readBrief(row));
}

/** Parses a satellite: a tournament with entries to another one as prizes. */
export function parseSatelliteMobile(node: Source, options: RowOptions = {}) {
  const row = parseTournament(node, options);
  const free = isFreeroll(node);
  // In a freeroll each amount is 0 whatever the attributes say. Elsewhere a missing or unreadable
  // amount also counts as 0, which keeps NaN out of the subtraction below.
  const amount = (name: string) => (free ? 0 : XPath.number(node, `@${name}`) || 0);
  const [fee, knockoutFee, jackpotFee] = [amount('fee'), amount('knockoutFee'), amount('jackpotFee')];
  return {
    ...row,
    coreType: row.type,
    tournamentId: row.id,
    fee,
    knockoutFee,
    jackpotFee,
    prizeFee: amount('prizeFee') || BigMath.sum(readBuyIn(node)[2], -fee, -knockoutFee, -jackpotFee),
    mode: XPath.string(node, '@mode'),
    pocket: XPath.string(node, '@pocket'),
    status: XPath.string(node, '@status'),
    players: parseFloat(XPath.string(node, '@players')),
  };
}
