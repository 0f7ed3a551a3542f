/*
 * Turns table and table-group elements of the lobby into plain row objects, and puts a
 * tournament's tables into a list page by page. parseTable reads the basic fields first. If
 * filtration data is asked for, it then adds the common data, the sort values and the highlights
 * to that same object, in this order, because the sort values use fields of the common data.
 * Tables of a tournament get the basic fields and a number taken from their name.
 */
import type { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { QVLog } from '../../../core/log/QVLog';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { CAIconType } from '../../vocabulary/appearance/CAIconType';
import { CAKey } from '../../vocabulary/appearance/CAKey';
import { GameTypes } from '../../vocabulary/tables/GameTypes';
import { TableTypes } from '../../vocabulary/tables/TableTypes';
import type { Source } from '../fields';
import { LobbyServices } from '../LobbyServices';
import {
  convertToSort,
  extractIcons,
  type FilterData,
  type GameRow,
  type Highlights,
  parseCommonData,
  parseHighlights,
  type RowOptions,
} from './NetworkDataParser.rows';

function readTable(node: Source, options: RowOptions) {
  const isTableGroup = !!options.isTableGroup;
  const game = XPath.string(node, '@game');
  // Empty text splits into an array with one empty string, so attrs.length is never 0.
  const attrs = XPath.string(node, '@tableAttrs').split('|');
  const entryId = XPath.string(node, '@entryId', null);
  const expirationDate = XPath.number(node, '@expirationDate', 0);
  return {
    entriesId:
      entryId === null ? XPath.list(node, 'Entry').map(entry => XPath.string(entry as INode)) : [entryId],
    groupId: XPath.string(node, isTableGroup ? '@id' : '@groupId'),
    tournamentId: XPath.string(node, '@tournamentId'),
    name: XPath.string(node, '@name!##'),
    type: XPath.string(node, '@type', options.defaultTableType ?? ''),
    game,
    mode: XPath.string(node, '@mode'),
    isPassword: isTableGroup ? attrs.includes(CAKey.PASSWORD) : XPath.boolean(node, '@password'),
    seats: XPath.number(node, '@seats', 0),
    players: XPath.number(node, '@players', 0),
    highestStack: XPath.number(node, '@highestStack', 0),
    lowestStack: XPath.number(node, '@lowestStack', 0),
    isTableGroup,
    isBoost: isTableGroup ? attrs.includes(CAKey.BOOST) : XPath.boolean(node, '@boostPoker'),
    isChina: GameTypes.CHINESE_GAMES.includes(game),
    jackpot: XPath.string(node, '@jackpot'),
    attrs,
    ante: XPath.string(node, '@ante'),
    expirationDate,
    ...(expirationDate > 0 && { runtimeOffset: options.runtimeOffset ?? 0 }),
    ...(!isTableGroup && { id: XPath.string(node, '@id') }),
    ...(isTableGroup && readGroup(node, options)),
  };
}

function readGroup(node: Source, options: RowOptions) {
  // '5/20' gives 5 and 20. With '5' alone, or with 0 as the second part, buyInGroupsTo becomes -1.
  const [from, to] = XPath.string(node, '@buyins').split('/').map(parseFloat);
  const mode = XPath.string(node, '@mode');
  const isHard = ClientCurrency.instance.isWalletHard(mode);
  return {
    /** The details of the group are parsed from its element. */
    sourceForGameDetails: node,
    tableGroupTablesNum: XPath.number(node, '@myTables', 0),
    tableGroupMyWait: XPath.number(node, '@myWait', 0),
    tableGroupMaxAvailableTables: XPath.number(node, '@maxAvailableTables', -1),
    buyInGroupsFrom: from!,
    buyInGroupsTo: to || -1,
    buyInGroupsSort: convertToSort(from!, mode, options.displayWallet, isHard),
  };
}

/** Returns the stakes by which a table is sorted. */
function stakesOf(node: Source, { game, attrs, ante, isChina }: GameRow & { ante: string }): string[] {
  const text = XPath.string(node, '@stakes');
  const stakes = text ? text.split('/') : [];
  // The first matching check wins, so button blinds take precedence over the kind of game. For
  // them '1/2' gives '2', and a lone '1' gives '1'.
  if (attrs.includes(CAKey.BUTTON_BLIND)) return [stakes[1] ?? stakes[0] ?? ''];
  if (GameTypes.ANTE_GAMES.some(id => game.includes(id))) return [ante];
  if (game.includes(GameTypes.TEEN_PATTI)) return [stakes.at(-1) ?? ''];
  return isChina ? [XPath.string(node, '@pointScore')] : stakes;
}

function readSorts(node: Source, row: ReturnType<typeof readTable> & FilterData, options: RowOptions) {
  const toSort = (amount: number) =>
    convertToSort(amount, row.mode, options.displayWallet, !!row.currencySortSource);
  // '0.5/1' gives 0.5 and 1. With a single stake, stakesSortSource1 is left out and stakesSort1
  // repeats the first stake.
  const [stake, secondStake] = stakesOf(node, row).map(parseFloat);
  const cap = parseFloat(XPath.string(node, '@cap'));
  const pointScore = parseFloat(XPath.string(node, '@pointScore'));
  // A group already has both numbers in its row, while a table has them in one attribute: '3/9'
  // means 3 players at 9 seats.
  const [players, seats] = row.isTableGroup
    ? [row.players, row.seats]
    : XPath.string(node, '@players-seats').split('/').map(parseFloat);
  const { tags = [], attrs } = row;
  return {
    attrsSort: LobbyServices.appearance.value.getAttributesWeight(attrs, tags, CAIconType.TableAttributes),
    /** For the filter of formats, which hides rows without this field. */
    singleTableFormats: attrs.join('|'),
    wait: XPath.number(node, '@wait', 0),
    capSortSource: cap,
    capSort: toSort(cap),
    pointScoreSortSource: pointScore,
    pointScoreSort: toSort(pointScore),
    stakesSortSource: stake ?? NaN,
    ...(secondStake !== undefined && { stakesSortSource1: secondStake }),
    stakesSort: toSort(stake ?? NaN),
    stakesSort1: toSort(secondStake ?? stake ?? NaN),
    seatsSort0: players!,
    seatsSort1: seats ?? NaN,
    tablestags: extractIcons(XPath.string(node, '@tags'), ','),
    tableattributes: extractIcons(XPath.string(node, '@tableAttrs'), '|'),
  };
}

/**
 * The partial fields are present only if the row was parsed with includeFiltrationData, so readers
 * must expect them to be undefined.
 */
export type TableRow = ReturnType<typeof readTable> &
  Partial<FilterData & Highlights & ReturnType<typeof readSorts>>;

/** Parses a table or a table group in a list of the lobby. */
export function parseTable(node: Source, options: RowOptions): TableRow {
  const row = readTable(node, options);
  if (!options.includeFiltrationData) return row;
  // This is the same object as row under a wider type, so whatever the next steps write to row is
  // also in the returned value.
  const complete: TableRow = row;
  // Must run before readSorts, which reads tags and currencySortSource from the row; readTable
  // doesn't set them.
  parseCommonData(node, row, options);
  Object.assign(row, readSorts(node, row, options));
  const isMine = row.isTableGroup ? !!row.tableGroupTablesNum : XPath.boolean(node, '@my');
  parseHighlights(row, isMine, 'table');
  return complete;
}

/** Parses a table in the list of its tournament. */
export function parseTournamentTable(node: Source): TableRow & { nameNumber: number } {
  const row = parseTable(node, { defaultTableType: TableTypes.TOURNAMENT_TABLE });
  // The number must follow a # at the end of the name: 'Cup # 12' gives 12, while 'Cup #12 B'
  // gives NaN.
  return { ...row, nameNumber: Number(/#\s*(\d+)\s*$/.exec(row.name)?.[1] ?? NaN) };
}

export interface TournamentTables {
  exists: boolean;
  tables?: ArrayCollection;
  tablesNum?: number;
}

/** Puts a page of a tournament's tables into their list. Missing tables get a placeholder row. */
export function parseTournamentTables(node: Source, list: ArrayCollection): TournamentTables {
  if (!node) return { exists: false };
  const total = XPath.number(node, '@total', 0);
  const offset = XPath.number(node, '@offset', 0);
  list.lock();
  // Resizing at the end keeps the rows of pages that came earlier. For a list of 25 rows, a total
  // of 30 and an offset of 20, five placeholders are added and the page then replaces rows from
  // index 20 on.
  while (list.length > total) list.removeItemAt(list.length - 1);
  while (list.length < total) list.addItem({ isWaitingForData: true });
  XPath.list(node, 'Table').forEach((table, index) => {
    // Rows past the total are logged and dropped, so the list keeps exactly the announced length:
    // with a total of 10 and an offset of 8, a third table is skipped.
    if (offset + index < total) list.setItemAt(parseTournamentTable(table as INode), offset + index);
    else QVLog.warn('@total is less than real number of tables', 'parseTournamentTables');
  });
  list.unlock();
  return { exists: true, tables: list, tablesNum: total };
}
