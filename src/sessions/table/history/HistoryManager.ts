import { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { BigMath } from '../../../core/math/BigMath';
import type { TableDetails } from '../../../net/parsers/table/TableDetailsDataParser';
import { TableTypes } from '../../../net/vocabulary/tables/TableTypes';
import type { HandHistory } from './HandHistory';
import { parseTableInfo, type HandInfo, type TableInfo } from './historyRows';

/** List entries that select all tables of a type. */
const TYPE_ROWS = Object.entries({
  [TableTypes.SINGLE_TABLE]: 'SINGLE',
  [TableTypes.TOURNAMENT_TABLE]: 'TOURNAMENT',
  [TableTypes.SNG_TABLE]: 'SNG',
}).map(([type, name]) => ({
  name: `{locale|STR_HISTORY_DIALOG_ALL_${name}_TABLES}`,
  tableType: type,
  tableId: type,
  isTournament: type !== TableTypes.SINGLE_TABLE,
  complex: true,
}));
const ALL_GAMES = { gameType: '', labelFormat: '{locale|STR_GAMES_ALL}' };

let userId = '';
/** In the order of their commits. */
const hands = new Map<string, HandHistory>();
/** By table, oldest first. */
const providers = new Map<string, ArrayCollection<HandInfo>>();
/** By table and by table type, newest first. */
const lists = new Map<string, ArrayCollection<HandInfo>>();
const tableInfos = new Map<string, TableInfo>();
const games = new ArrayCollection([ALL_GAMES]);
const tables = new ArrayCollection<TableInfo | (typeof TYPE_ROWS)[number]>([...TYPE_ROWS]);

const keyOf = (tableId: string, handId: number) => `${tableId}@${handId}`;

/** Stores the latest hands that the player has played or watched at all tables. They are only kept in memory. */
export class HistoryManager {
  static readonly HANDS_SINGLE_LIMIT = 300;
  /** False while a stored hand is on the screen. */
  static canClearHands = true;

  /** Clears the hands when another player logs in. */
  static setUserId(id: string): void {
    if (id === userId) return;
    userId = id;
    for (const list of [...providers.values(), ...lists.values()]) list.removeAll();
    for (const hand of hands.values()) hand.destructor();
    for (const map of [providers, lists, hands, tableInfos]) map.clear();
    games.source = [ALL_GAMES];
    tables.source = [...TYPE_ROWS];
  }

  static commitHand(hand: HandHistory): void {
    const { tableId } = hand;
    if (HistoryManager.existHand(tableId, hand.handId)) return hand.destructor();
    const info = hand.commit();
    const table = tableInfos.get(tableId) ?? addTable(parseTableInfo(tableId, hand.details!));
    // Add the hand first: views look it up as soon as the lists change.
    hands.set(keyOf(tableId, hand.handId), hand);
    listIn(providers, tableId).addItem(info);
    for (const id of [tableId, info.tableType]) listIn(lists, id).addItemAt(info, 0);

    table.totalHands++;
    if (hand.meInWinners) table.wonHands++;
    if (hand.meInGame) {
      table.myHands++;
      table.myValue = BigMath.sum(table.myValue, hand.myValue);
    }
    if (tables.getItemIndex(table) >= 0) tables.refresh();

    for (const [key, oldest] of hands) {
      if (!HistoryManager.canClearHands || hands.size <= HistoryManager.HANDS_SINGLE_LIMIT) break;
      hands.delete(key);
      removeFromLists(oldest.info!);
      oldest.destructor();
    }
  }

  static existHand(tableId: string, handId: number): boolean {
    return hands.has(keyOf(tableId, handId));
  }

  static getHand(tableId: string, handId: number): HandHistory | undefined {
    return hands.get(keyOf(tableId, handId));
  }

  // Hands are identified by their numbers. 0 means no hand.

  static getFirstHand(tableId: string): number {
    return handAt(tableId, 1);
  }

  static getLastHand(tableId: string): number {
    return handAt(tableId, HistoryManager.getHandsCount(tableId));
  }

  static getPrevHand(tableId: string, handId: number): number {
    return handAt(tableId, HistoryManager.getHandIndex(tableId, handId) - 1);
  }

  static getNextHand(tableId: string, handId: number): number {
    const index = HistoryManager.getHandIndex(tableId, handId);
    return index && handAt(tableId, index + 1);
  }

  static getHandsCount(tableId: string): number {
    return providers.get(tableId)?.length ?? 0;
  }

  /** Returns the position of the hand in its table's list, starting at 1. */
  static getHandIndex(tableId: string, handId: number): number {
    const info = HistoryManager.getHand(tableId, handId)?.info;
    return info ? (providers.get(tableId)?.getItemIndex(info) ?? -1) + 1 : 0;
  }

  static getTableDetails(tableId: string): TableDetails | undefined {
    return HistoryManager.getHand(tableId, HistoryManager.getLastHand(tableId))?.details;
  }

  static getHandsProvider(tableId: string): ArrayCollection<HandInfo> | undefined {
    return providers.get(tableId);
  }

  /** Returns the hands of a table, or of all tables of a type. */
  static getHandsList(id: string): ArrayCollection<HandInfo> | undefined {
    return TYPE_ROWS.some(({ tableType }) => tableType === id) ? listIn(lists, id) : lists.get(id);
  }

  static getGamesList(): typeof games {
    return games;
  }

  static getTablesList(): typeof tables {
    return tables;
  }
}

function listIn(map: typeof lists, id: string): ArrayCollection<HandInfo> {
  const list = map.get(id) ?? new ArrayCollection<HandInfo>([]);
  map.set(id, list);
  return list;
}

function addTable(table: TableInfo): TableInfo {
  const { gameType } = table;
  if (!games.source?.some(game => game.gameType === gameType)) {
    games.addItem({ gameType, labelFormat: `{locale|STR_${gameType}}` });
  }
  tableInfos.set(table.tableId, table);
  tables.addItem(table);
  return table;
}

/** Removes a hand through `source`, because a view may have filtered it out of its list. */
function removeFromLists(info: HandInfo): void {
  for (const list of [providers.get(info.tableId), lists.get(info.tableId), lists.get(info.tableType)]) {
    if (list) list.source = (list.source ?? []).filter(entry => entry !== info);
  }
}

function handAt(tableId: string, index: number): number {
  const provider = providers.get(tableId);
  return provider && index >= 1 && index <= provider.length ? provider.getItemAt(index - 1).handId : 0;
}
