// Summaries of the player's entries in a tournament.
import { BigMath } from '../../core/math/BigMath';
import { FormatService } from '../../format/FormatService';
import type { PlayerInfo } from '../../net/parsers/lobby/PlayerInfoDataParser';
import { DataKeyTournament as Key } from '../../net/vocabulary/keys/DataKeyTournament';
import { FormatIds } from '../../net/vocabulary/keys/FormatIds';
import { withEntry } from '../games/tableIds';

type Entry = NonNullable<PlayerInfo['entry']>[number];
type Numbers = readonly (number | undefined)[];

const known = (values: Numbers) => values.filter((value): value is number => !!value);
const sum = (values: Numbers) => BigMath.sum(0, 0, ...known(values));
const least = (values: Numbers) => (known(values).length ? Math.min(...known(values)) : undefined);
const most = (values: Numbers) => (known(values).length ? Math.max(...known(values)) : undefined);

/** Returns the ids of the player's tables. If a table has an entry, "@" and the entry's id follow. */
export function tablesOf({ entry = [], table }: PlayerInfo): string[] {
  const keys = entry.map(one => (one.table?.id ? withEntry(one.table.id, one.entryId) : ''));
  return [...new Set([...keys, table?.id ?? ''])].filter(Boolean);
}

/** Returns the table id and the player's entry at that table. The entry is empty if the player has none there. */
export function entryAt(tableKey: string, tables: readonly string[]): [tableId: string, entryId: string] {
  const [id = '', entry] = tableKey.split('@');
  return [id, entry || tables.find(key => key.startsWith(`${id}@`))?.slice(id.length + 1) || ''];
}

/** Returns the history id of the best entry. An entry without a place counts as the best. */
export function historyIdOf(entries: readonly Entry[]): string | undefined {
  const rank = ({ place }: Entry) => place?.current || place?.fromNumber || 0;
  return entries.toSorted((a, b) => rank(a) - rank(b))[0]?.historyId;
}

/** Returns the sums of the entries by their keys in the data tree. Undefined means that a key doesn't apply. */
export function summaryOf(
  { entry: entries = [], chips }: PlayerInfo,
  mode: string | undefined,
  cancelled: boolean,
) {
  const places = entries.flatMap(({ place }) => place ?? []);
  const played = places.filter(({ fromNumber }) => fromNumber);
  const from = least(places.map(({ fromNumber }) => fromNumber));
  const to = least(places.map(({ toNumber }) => toNumber));
  const best = least(places.map(({ current }) => current)) ?? from;
  const prize = {
    placeFrom: from,
    placeTo: most(places.map(({ toNumber }) => toNumber)),
    ticketsNum: places.filter(({ ticket }) => ticket).length,
    ticket: places.at(-1)?.ticket ?? '',
    amount: sum(places.map(({ prizeAmount }) => prizeAmount)),
    mode,
  };
  const finished = played.map(({ fromNumber, prizeAmount = 0 }) => ({
    place: fromNumber,
    hasPrize: prizeAmount > 0,
  }));
  return {
    [Key.PLAYER_CURRENT_PLACE]:
      cancelled && best && to ? FormatService.format(FormatIds.TOURNEY_PLACE, best, to) : best,
    [Key.PLAYER_HAS_ACTIVE_ENTRIES]: entries.length > played.length,
    [Key.PLAYER_PLACES]: finished.length ? finished : undefined,
    [Key.PLAYER_ENTRIES]: entries.length ? entries : undefined,
    [Key.PLAYER_ELIMINATED]: entries.length ? entries.length === played.length : undefined,
    [Key.PLAYER_ENTRIES_SPENT_TOTAL]: sum(entries.map(({ spent }) => spent)),
    [Key.PLAYER_ENTRIES_BOUNTY]: sum(entries.map(({ knockouts }) => knockouts?.prize)),
    [Key.PLAYER_ENTRIES_BOUNTY_COUNT]: sum(entries.map(({ knockouts }) => knockouts?.count)),
    [Key.PLAYER_ENTRIES_NUMBER]: entries.length,
    [Key.PLAYER_STACK_SIZE]: most([chips?.stackSize, ...entries.map(one => one.chips?.stackSize)]) ?? 0,
    [Key.PLAYER_ADDONS_COUNT]: sum(entries.map(({ addons }) => addons)),
    [Key.PLAYER_REBUYS_COUNT]: sum(entries.map(({ rebuys }) => rebuys)),
    [Key.PLAYER_PRIZE]: played.length ? prize : undefined,
  };
}
