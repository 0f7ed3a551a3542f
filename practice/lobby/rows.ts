/*
 * Turns tables into lobby attributes and decides which of them a list request gets. A row takes
 * over all attributes of its group and adds its own, so both descriptions agree. For filtering,
 * each attribute of the request is a list separated by `|`, and a table has to pass every filter.
 * The common filters read just a small part of the settings, so that tournaments can use them too,
 * while stakes, access and hidden states concern tables.
 */
import type { Account } from '../accounts/Account';
import { PLAY_MONEY } from '../accounts/wallets';
import { toAmount } from '../money';
import { gameName, openFaceParameters } from '../ofc/games';
import { anyAmount } from '../table/changes';
import { anteOf, liveliness, traits } from '../table/messages';
import type { Table } from '../table/Table';
import { groupOf, stakesOf } from '../table/TableSettings';
import { type Element, xml } from '../xml';

/** Returns the attributes that a table shares with its group. */
export function kindOf(table: Table) {
  const { rules, minBuyIn, maxBuyIn, seats, cap } = table.settings;
  return {
    ...traits(table),
    type: 'SINGLE_TABLE',
    game: gameName(rules),
    ...openFaceParameters(rules, table.settings.big),
    seats,
    stakes: stakesOf(table.settings).map(toAmount).join('/'),
    buyins: `${toAmount(minBuyIn)}/${toAmount(maxBuyIn)}`,
    ante: anteOf(table),
    cap: anyAmount(cap),
    actionTimeout: table.turnTime,
    'share-type': 'LOCAL',
  };
}

/** Returns a table as a row of the lobby, for the player who asked. */
export function tableRow(table: Table, viewer: Account): string {
  // The shown occupancy is capped: 8 players at 6 seats read "6/6", while `players` keeps the 8.
  const { id, name, seats } = table.settings;
  const players = table.playerCount;
  return xml('Table', {
    id,
    name,
    entryId: table.entryId,
    groupId: groupOf(table.settings),
    ...kindOf(table),
    players,
    'players-seats': `${Math.min(players, seats)}/${seats}`,
    ...liveliness(table),
    wait: table.waiting.length,
    my: table.seatOf(viewer) >= 0 || undefined,
  });
}

/**
 * The part that the common filters read. Without a `type`, the tournament filter is skipped.
 */
interface Listed {
  settings: {
    wallet: string;
    seats: number;
    rules: { game: string; limit: string };
    type?: string;
    fastFold?: number | boolean;
  };
}

/** Returns the values that a filter of a list request allows, in upper case. An absent filter allows all. */
const chosen = ({ attributes }: Element, name: string): string[] =>
  (attributes[name] ?? '')
    .toUpperCase()
    .split('|')
    .filter(each => each && each !== 'ALL');

/**
 * Passes if the filter is absent or names at least one of `values`, which are different names for
 * the same thing. They must be in upper case, because the filter's entries are.
 */
function allows(request: Element, name: string, ...values: string[]): boolean {
  const allowed = chosen(request, name);
  return allowed.length === 0 || allowed.some(each => values.includes(each));
}

/** True if a table or tournament matches the filters that both have. */
export function fits({ settings }: Listed, request: Element): boolean {
  const { wallet, seats, type, rules } = settings;
  const { game, limit } = rules;
  // A USD table passes as USD or CASH, but play money just under its own name. A pot-limit Omaha
  // table passes as OMAHA or OMAHA_POT_LIMIT.
  return (
    allows(request, 'modes', wallet, wallet === PLAY_MONEY ? wallet : 'CASH') &&
    allows(request, 'games', game, `${game}_${limit}`) &&
    allows(request, 'limits', limit, limit === 'LIMIT' ? 'FIXED_LIMIT' : limit) &&
    allows(request, 'boostPoker', settings.fastFold ? 'TRUE' : 'FALSE') &&
    allows(request, 'seats', String(seats)) &&
    (!type || allows(request, 'tournament', type, type.replace('_TOURNAMENT', '')))
  );
}

/** Stakes by their highest big blind. */
const STAKES = Object.entries({ MICRO: 25, LOW: 1_00, MEDIUM: 5_00, HIGH: Infinity });

export function tableFits(table: Table, request: Element): boolean {
  const { big, seats, password } = table.settings;
  const players = table.playerCount;
  // A fast-fold table does not count as full, even if its players equal its seats.
  const state = players === 0 ? 'EMPTY' : players === seats && !table.settings.fastFold ? 'FULL' : 'PLAYING';
  return (
    !table.entryId &&
    fits(table, request) &&
    allows(request, 'stakes', STAKES.find(([, most]) => big <= most)![0]) &&
    allows(request, 'access', password ? 'PRIVATE' : 'PUBLIC') &&
    !chosen(request, 'hide').includes(state)
  );
}
