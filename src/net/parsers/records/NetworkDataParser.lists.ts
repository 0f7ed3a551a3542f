/*
 * Fills the lists of the lobby from server answers and keeps their sort values in step with the
 * display currency. When an answer arrives, a row parser is picked by the lobby mode, nodes whose
 * game or wallet the client can't show are dropped, and the rest are added between a lock and an
 * unlock of the list. When the display currency changes, the rows already in a list are converted
 * again from the raw amounts stored on them, so no new answer is needed.
 */
import type { ArrayCollection } from '../../../core/lists/ArrayCollection';
import { AppSettings } from '../../../core/settings/AppSettings';
import { ClientSettings } from '../../../core/settings/ClientSettings';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ClientCurrency } from '../../../format/money/ClientCurrency';
import { CurrencyModeTypes } from '../../../format/money/CurrencyModeTypes';
import { ClientPermissions } from '../../../data/ClientPermissions';
import { Permissions } from '../../../data/Permissions';
import { ServerTime } from '../../connection/ServerTime';
import { LobbyMode as Mode } from '../../vocabulary/lobby/LobbyMode';
import { PokerProtocol } from '../../vocabulary/protocol/PokerProtocol';
import { TableTypes } from '../../vocabulary/tables/TableTypes';
import { LobbyServices } from '../LobbyServices';
import { convertToCurrencySort, convertToSort, type RowOptions } from './NetworkDataParser.rows';
import { parseTable } from './NetworkDataParser.tables';
import { parseSatelliteMobile, parseTournament } from './NetworkDataParser.tournaments';

/** The name of the answer with table groups. Its rows have no type. */
const TABLE_GROUPS = 'TableGroups';

/** The function that creates the rows of each list. Other lists have no rows. */
const ROWS: Readonly<Record<string, (node: INode, options: RowOptions) => object>> = {
  [Mode.MODE_SINGLE]: parseTable,
  [Mode.MODE_BOOST]: parseTable,
  [Mode.MODE_CHINESE]: parseTable,
  [Mode.MODE_TOURNAMENTS]: parseTournament,
  [Mode.MODE_MY_TOURNAMENTS]: parseTournament,
  [Mode.MODE_SIT_AND_GO]: parseTournament,
  [Mode.MODE_CHINESE_TOURNAMENT]: parseTournament,
  [Mode.MODE_CHINESE_SNG]: parseTournament,
  [Mode.MODE_WINDFALL]: parseTournament,
  [Mode.MODE_SATELLITES]: parseSatelliteMobile,
};

/** True if the client supports the game and the player can pay for it. */
function isShown(node: INode): boolean {
  // A node without a game passes this check and is judged by its wallet alone.
  const game = XPath.string(node, '@game');
  if (game && !LobbyServices.games.value.isGameSupported(game)) return false;
  const mode = XPath.string(node, '@mode');
  // Points and play money are decided before the wallet lookup, so neither depends on a wallet of
  // that name.
  if (mode === CurrencyModeTypes.COMPPOINTS) return true;
  if (mode === CurrencyModeTypes.PLAYMONEY) {
    return !ClientPermissions.checkPermission(Permissions.REAL_MONEY_ONLY);
  }
  return ClientCurrency.instance.isWalletExists(mode);
}

/** Fills a list of the lobby with an answer. New tables and the player's own ones are added to the existing rows. */
export function tables(answer: INode, list: ArrayCollection, mode: string, runtimeOffset: number): void {
  const name = XPath.nodeName(answer);
  const isTableGroup = name === TABLE_GROUPS;
  // Built once per answer, so all its rows share the same current time and settings.
  const options: RowOptions = {
    includeFiltrationData: true,
    isTableGroup,
    runtimeOffset,
    now: ServerTime.getTime(runtimeOffset),
    doNotParseTags: mode === Mode.MODE_MY_TOURNAMENTS,
    gameAndLimitFieldRequired: AppSettings.boolean(ClientSettings.GAME_AND_LIMIT),
    modesSort: AppSettings.array(ClientSettings.MODES_SORT),
    displayWallet: ClientCurrency.displayWallet,
  };
  list.lock();
  // Clearing comes before the loop, so any other answer replaces the rows, and one without
  // children leaves the list empty.
  if (name !== PokerProtocol.AD_NEW_TABLES && name !== PokerProtocol.AD_MY_TABLES) list.removeAll();
  for (const node of XPath.getChildren(answer)) {
    if (!isShown(node)) continue;
    // Must come before the mode is chosen, because that step reads the type. Otherwise a group
    // without a mode would count as a tournament.
    if (isTableGroup) XPath.setAttribute(node, TableTypes.SINGLE_TABLE, 'type');
    // With an empty mode, the first shown row decides for itself and for the rows after it.
    mode ||=
      XPath.string(node, '@type') === TableTypes.SINGLE_TABLE ? Mode.MODE_SINGLE : Mode.MODE_TOURNAMENTS;
    // The own-property check keeps a mode such as "constructor" from finding an inherited
    // function.
    const parse = Object.hasOwn(ROWS, mode) ? ROWS[mode] : undefined;
    if (parse) list.addItem(parse(node, options));
  }
  list.unlock();
}

/**
 * Maps each sort field to the field that holds its amount before conversion.
 */
const TABLE_AMOUNTS = {
  stakesSort: 'stakesSortSource',
  stakesSort1: 'stakesSortSource1',
  capSort: 'capSortSource',
  pointScoreSort: 'pointScoreSortSource',
};
const TOURNAMENT_AMOUNTS = {
  buyInSort0: 'buyInSort0Source',
  buyInSort1: 'buyInSort1Source',
  localBuyin: 'localBuyinSource',
};

/** Sorts a list again after the player has chosen another display currency. */
export function validateWalletSortData(list: ArrayCollection<Record<string, any>>): void {
  const { displayWallet } = ClientCurrency;
  const { wallets } = ClientCurrency.instance;
  for (const row of list.source ?? []) {
    const wallet = row['currencySortSource'] as string;
    // Without a wallet there is no currency to convert from, so the row keeps its sort values.
    if (!wallet) continue;
    row['currencySort'] = convertToCurrencySort(wallets, wallet, displayWallet);
    const amounts = row['type'] === TableTypes.SINGLE_TABLE ? TABLE_AMOUNTS : TOURNAMENT_AMOUNTS;
    for (const [name, source] of Object.entries(amounts)) {
      // Tables with a single stake use it for both sort fields.
      const amount = row[source] ?? row['stakesSortSource'];
      // An amount of 0 counts as present, because ?? skips only null and undefined.
      row[name] = convertToSort(amount, wallet, displayWallet);
    }
  }
  // The rows are changed in place, so the list is refreshed once, after the last of them.
  list.refresh();
}
