/*
 * Turns the XML of a tournament's schedule and prizes into plain objects. Readers made with record
 * copy the attributes, and the functions around them add what has to be derived: durations, first
 * and last places, whether a prize is empty, and the limits of payout ranges. Windfall prizes need
 * a second step, which takes prizes that parseTournamentPrize has already parsed and groups them
 * into rows. No state is kept between calls.
 */
import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { BigMath } from '../../../core/math/BigMath';
import { XPath } from '../../../core/xml/XPath';
import {
  exists,
  label,
  numbers,
  optional,
  type Parsed,
  type Reading,
  record,
  type Source,
  zeros,
} from '../fields';

export { getLimitsOnPokerSessions as parseLimits } from '../table/GameChangesDataParser.notices';

/**
 * A level is recognized by having a number attribute, even if its value is 0.
 */
const readLevel = record({
  isLevel: exists('@number'),
  ...zeros('periodFrom', 'periodTo', 'number', 'lowStake', 'highStake', 'ante', 'pointScore'),
  break: (node => XPath.string(node!, '@type') === 'BREAK') as Reading<boolean>,
});

export type TournamentLevel = Parsed<typeof readLevel> & { duration: number; addonBreak: boolean };

/** Parses a level or a break of a schedule. */
export function parseTournamentLevel(node: Source, isAddonBreak = false): TournamentLevel | null {
  if (!node) return null;
  const level = readLevel(node);
  // The period supplies the duration only if the node doesn't state one: 100 to 350 gives 250. The
  // add-on flag counts only for a break.
  return {
    ...level,
    duration: XPath.number(node, '@duration', level.periodTo - level.periodFrom),
    addonBreak: isAddonBreak && level.break,
  };
}

/** Returns the places of a prize. The server sends them as "4-6", or as the first and the last place. */
function placesOf(node: Source): number[] {
  // A single place gives one element, so "3" becomes [3] and "4-6" becomes [4, 6].
  if (XPath.exists(node!, '@place')) return XPath.string(node!, '@place').split('-').map(Number);
  // The presence of fromNumber selects the pair. The two pairs are never mixed, and a missing end
  // reads as 0.
  const [from, to] = XPath.exists(node!, '@fromNumber')
    ? ['@fromNumber', '@toNumber']
    : ['@placeFrom', '@placeTo'];
  return [XPath.number(node!, from!, 0), XPath.number(node!, to!, 0)];
}

/**
 * Combines readings and returns the first value that isn't undefined. Zero and false count as
 * found, so amount="0" keeps prizeAmount from being read.
 */
const either =
  <T>(...readings: Reading<T | undefined>[]): Reading<T | undefined> =>
  node => {
    for (const read of readings) {
      const value = read(node);
      if (value !== undefined) return value;
    }
    return undefined;
  };

const readPrize = record({
  ticket: either(optional.label('@ticket'), optional.label('@prizeTicket')),
  amount: either(optional.number('@amount'), optional.number('@prizeAmount')),
  ...optional.numbers('multiplier', 'frequency'),
  ...optional.booleans('jackpot', 'houseFeeReturned'),
});

export type TournamentPrize = Parsed<typeof readPrize> & {
  /** All places, for example "4-6". */
  place: string;
  /**
   * Equal to placeTo when the prize is for a single place.
   */
  placeFrom: number;
  placeTo: number;
  /** The wallet. */
  mode?: string;
  ticketsNum?: number;
  /** The payments that the player gets back. */
  contributionsReturned?: ('buyIn' | 'rebuys' | 'addon')[];
  empty: boolean;
};

/**
 * Parses one prize. The optional fields are filled in first and empty is computed last, because it
 * depends on them. An empty wallet or a ticket count of 0 leaves its field out.
 */
export function parseTournamentPrize(
  node: Source,
  hasRebuys = false,
  hasAddons = false,
  mode?: string | null,
  ticketsNum?: number | null,
): TournamentPrize {
  const places = placesOf(node);
  const prize: TournamentPrize = {
    place: places.join('-'),
    placeFrom: places[0]!,
    placeTo: places.at(-1)!,
    ...readPrize(node),
    empty: false,
  };
  if (mode) prize.mode = mode;
  if (ticketsNum) prize.ticketsNum = ticketsNum;
  // The buy-in is always part of the returned payments. Rebuys and add-ons are listed only if the
  // caller says that the tournament has them.
  if (XPath.boolean(node!, '@contributionsReturned')) {
    prize.contributionsReturned = ['buyIn'];
    if (hasRebuys) prize.contributionsReturned.push('rebuys');
    if (hasAddons) prize.contributionsReturned.push('addon');
  }
  // Zero and false count as nothing here, so an amount of 0 is still empty. A multiplier or a
  // jackpot mark alone doesn't make a prize either.
  prize.empty = !(
    prize.ticketsNum ||
    prize.ticket ||
    prize.amount ||
    prize.contributionsReturned ||
    prize.houseFeeReturned
  );
  return prize;
}

export interface WindfallPrize {
  total: number;
  firstPrize: number;
  secondPrize: number;
  thirdPrize: number;
  frequency?: number;
  jackpot?: boolean;
  mode: string;
  multiplier?: number;
}

const WINDFALL_PLACES = ['firstPrize', 'secondPrize', 'thirdPrize'] as const;

/** Returns the prizes of a windfall, with a row for each multiplier of the buy-in. */
export function parseWindfallPrize(
  prizes: readonly TournamentPrize[],
  mode: string,
): ArrayCollection<WindfallPrize> {
  // A Map keeps insertion order, so rows appear in the order in which their multipliers first
  // occur. Prizes without a multiplier share the key undefined.
  const rows = new Map<number | undefined, WindfallPrize>();
  for (const { multiplier, frequency, jackpot, placeFrom, amount } of prizes) {
    let row = rows.get(multiplier);
    if (!row) {
      row = { total: 0, firstPrize: 0, secondPrize: 0, thirdPrize: 0, mode };
      // Frequency and jackpot come from the first prize of a multiplier. Later prizes in the same
      // row don't change them.
      if (frequency !== undefined) row.frequency = frequency;
      if (jackpot !== undefined) row.jackpot = jackpot;
      if (multiplier) row.multiplier = multiplier;
      rows.set(multiplier, row);
    }
    // Place 1 maps to index 0. A place beyond the third finds no column, but its amount still goes
    // into the total: a fourth place of 1 gives a total of 1 and three zeros.
    const place = WINDFALL_PLACES[placeFrom - 1];
    if (place && amount) row[place] = amount;
    row.total = BigMath.round(BigMath.sum(row.total, amount), 4);
  }
  return new ArrayCollection([...rows.values()]);
}

const readPayout = record({
  ...numbers('minEntries', 'maxEntries', 'prizePlaces', 'cash', 'ticketCost'),
  ticketName: label('@ticketName'),
});

export type PayoutRange = Parsed<typeof readPayout> & {
  mainPrize: boolean;
  secondPrize: boolean;
  /** True if no later range is possible. */
  lastPrize: boolean;
  singlePrize: boolean;
};

/** Parses a range of a payout structure, limited to the tournament's maximum number of players (0 for no limit). */
export function parsePayoutStructure(
  node: Source,
  index: number,
  isLast: boolean,
  maximum: number,
): PayoutRange {
  const range = readPayout(node);
  let lastPrize = isLast;
  // Both ends are cut to the maximum, so with a maximum of 9 the range 7-18 becomes 7-9 and 12-20
  // becomes 9-9. Reaching the maximum exactly also makes the range the last one, since no more
  // players can join.
  for (const bound of ['maxEntries', 'minEntries'] as const) {
    if (!(maximum > 0 && range[bound] >= maximum)) continue;
    range[bound] = maximum;
    lastPrize = true;
  }
  // A range that is both first and last is the single one.
  return {
    ...range,
    mainPrize: index === 0,
    secondPrize: index === 1,
    lastPrize,
    singlePrize: index === 0 && lastPrize,
  };
}
