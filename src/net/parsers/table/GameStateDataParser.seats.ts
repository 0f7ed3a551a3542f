/*
 * Reads what belongs to the seats at a table: players, cards, layouts, statistics panels and
 * timers, and also the winners and showdowns of a hand. Small readers for moves, layouts,
 * combinations and panels come first, and the seat's reader joins them into one record. Several of
 * them are also applied directly to change elements, so they must depend only on the node they get
 * and not on where it is in the state.
 */
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { Aggressions, GameStyles, HudStats, type HudStat, Lucks } from '../../vocabulary/tables/HudNames';
import {
  booleans,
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
  whenTrue,
  zeros,
} from '../fields';
import { getCards, getHands, getLastAction } from './GameStateDataParser.actions';
import { PlayerInfoDataParser } from '../lobby/PlayerInfoDataParser';

const parseMove = record({
  ...numbers('id'),
  // A move may carry its name as an attribute or as text. The null default makes a missing
  // attribute fall through to the text, so a Card with id 5 and text xx also reads as a move,
  // named xx. An attribute that is present but empty is kept.
  name: node => XPath.string(node!, '@name', null) ?? XPath.string(node!),
  ...optional.texts('hand'),
  ...optional.numbers('place'),
});

/** The moves of cards at an open-face table. */
export const getSeatMoves = record({
  move: children('*', parseMove),
  deadHands: optional.split('@deadHands', ','),
});

/** The open-face layout of a player. */
export const getLayOut = record({
  ...optional.booleans('dead'),
  discarded: optional.child('Discarded', getCards),
  hands: optional.child('Hands', getHands),
});

/**
 * Reads attributes of the node itself, so it serves both a Combination child of a seat and a
 * change that reports a new combination.
 */
export const getCombination = record({
  ...optional.numbers('board'),
  split: whenTrue('@split'),
  ...optional.texts('strength'),
  ...optional.numbers('winProbability'),
});
export type Combination = Parsed<typeof getCombination>;

/**
 * An empty list gives null, so callers can test the result itself instead of its length.
 */
export const getCombinations = (list: readonly INode[]): Combination[] | null =>
  list.length ? list.map(getCombination) : null;

// The server uses the same names for statistics as the client, except for one.
const { THREE_BET_PF, ...sameNamed } = HudStats;
/**
 * The keys are the server's names and the values are the client's: _3BET_PF leads to the value of
 * THREE_BET_PF. A new statistic whose name differs between the two needs the same treatment.
 */
const HUD_STATS = new Map<string, HudStat>(Object.entries({ ...sameNamed, _3BET_PF: THREE_BET_PF }));

const readStats = (entries: readonly INode[]): Partial<Record<HudStat, number>> => {
  const stats: Partial<Record<HudStat, number>> = {};
  for (const entry of entries) {
    // A type that the client doesn't know is skipped. If a type occurs twice, the later value
    // replaces the earlier one.
    const stat = HUD_STATS.get(XPath.string(entry, '@type'));
    if (stat) stats[stat] = XPath.number(entry, '@value');
  }
  return stats;
};

/**
 * The attribute holds an index into the list of names, so the order of the list matters: 0 gives
 * the first name. An index outside the list gives undefined.
 */
const oneOf =
  <T>(path: string, names: readonly T[]): Reading<T | undefined> =>
  node =>
    names[XPath.number(node!, path)];

const parseGameStyle = record({
  luck: oneOf('@luck', Lucks),
  gameStyle: oneOf('@gameStyle', GameStyles),
  aggression: oneOf('@aggression', Aggressions),
});

const parseHud = record({
  stats: node => {
    const entries = XPath.list(node!, 'HudStats');
    // Undefined instead of an empty object, because getHudInfo takes any object as a sign that
    // there are statistics.
    return entries.length ? readStats(entries) : undefined;
  },
  // One of the three attributes is enough for a style; the names of the others may then be
  // undefined.
  gameStyle: node =>
    ['@luck', '@gameStyle', '@aggression'].some(path => XPath.exists(node!, path))
      ? parseGameStyle(node)
      : undefined,
  ...optional.numbers('sessionStartTime'),
});
export type HudInfo = Parsed<typeof parseHud>;

/** The statistics panel of a player, or `null` if it would be empty. */
export const getHudInfo: Reading<HudInfo | null> = node => {
  const hud = parseHud(node);
  // The start time of the session doesn't count: a panel with nothing else becomes null.
  return hud.stats || hud.gameStyle ? hud : null;
};

const parseTimer = record({
  ...numbers('time', 'elapsed'),
  takeSeat: optional.child('TakeSeat', number('@seat')),
  buyChips: optional.child(
    'BuyChips',
    record({ ...numbers('min', 'max', 'available'), ...booleans('auto') }),
  ),
});

/**
 * Apart from the id, which is 0 if missing, the fields are optional, so an empty seat can be a
 * record with little more than its id.
 */
export const getSeat = record({
  id: number('@id', 0),
  ...optional.numbers('seat', 'street', 'time', 'pendingRebuy', 'pendingAddon'),
  ...optional.booleans('me', 'available', 'dealing', 'makeDeal', 'timedOut', 'activeInHand'),
  ...optional.texts('status'),
  reservedChips: optional.child('ReservedChips', number('@amount', 0)),
  lastAction: optional.child('LastAction', getLastAction),
  moves: optional.child('Moves', getSeatMoves),
  cards: optional.child('Cards', getCards),
  hud: optional.child('Hud', getHudInfo),
  playerInfo: optional.child('PlayerInfo', PlayerInfoDataParser.parsePlayerInfo),
  combination: optional.children('Combination', getCombination),
  lowCombination: optional.children('LowCombination', getCombination),
  layOut: optional.child('LayOut', getLayOut),
  timer: optional.child('Timer', parseTimer),
});
export type SeatRecord = Parsed<typeof getSeat>;

/** The index in the list is the number of the seat, so the list includes empty seats. */
export const getSeats = record({
  seat: children('*', getSeat),
  ...optional.numbers('me', 'number', 'dealer'),
  flags: optional.split('@flags', '|'),
  ...optional.booleans('mayWaitForBB'),
});
export type SeatsRecord = Parsed<typeof getSeats>;

/**
 * Winners and insurances share these fields; only winners add fantasy.
 */
const won = {
  ...numbers('seat', 'amount'),
  ...optional.numbers('pot', 'rake', 'score', 'board'),
  ...optional.texts('combination', 'lowCombination'),
  card: optional.child('Cards', getCards),
};

export const getWinners = orNull(
  record({
    winners: children('Winner', record({ ...won, ...optional.booleans('fantasy') })),
    insurances: children('Insurance', record(won)),
    ...optional.booleans('endRound', 'parole'),
  }),
);
export type WinnersRecord = Parsed<typeof getWinners>;

/** The comparison of two open-face hands. */
const showdown = {
  ...numbers('cash', 'scoop', 'points', 'firstSeat', 'secondSeat'),
  ...booleans('allIn'),
};

export const getShowdowns = orNull(
  children(
    '*',
    record({
      ...showdown,
      hands: optional.child(
        'Hands',
        children('*', record({ ...texts('name'), ...zeros('points', 'royalty') })),
      ),
    }),
  ),
);

/**
 * Collects the hands of a single comparison into a list. A hand without a name gets null, and its
 * missing points and royalty become 0.
 */
export const getShowdown = record({
  ...showdown,
  hands: children('Hands/*', record({ name: text('@name', null), ...zeros('points', 'royalty') })),
});
