// Creates the three requests of a lobby mode from the values of the filters.
import { QVLog } from '../../core/log/QVLog';
import { AppSettings } from '../../core/settings/AppSettings';
import { ClientSettings } from '../../core/settings/ClientSettings';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { LobbyMode as M } from '../../net/vocabulary/lobby/LobbyMode';
import { Filtration as F } from '../../sessions/games/Filtration';
import { SupportedGames } from '../../sessions/games/SupportedGames';
import { chosenItems, inputOf, selectorOf, type FilterControl } from './filterControls';
import type { FilterNode } from './filterTree';
import { uniteValues, type RequestMap } from './rowTest';

/** A filter whose value is currently used. */
export interface Feeder {
  readonly node: FilterNode;
  readonly control: FilterControl;
}

type Names = readonly string[];

/**
 * Describes what a mode can ask for: the name of the server request's element, and the names of
 * the values in each request. `pseudo` keeps its lists separate so that `grown` can recognise each
 * of them.
 */
interface Protocol {
  readonly element: string;
  readonly server: Names;
  readonly pseudo: readonly Names[];
  readonly local: Names;
}

const SENDER = '[- FiltersController -]';
/**
 * Also used for unknown modes. The empty element means that `serverRequest` needs a custom name,
 * while a local request is still possible.
 */
const NONE: Protocol = { element: '', server: [], pseudo: [], local: F.PROTOCOL_SINGLE_TABLES_FILTERS_LOCAL };

const TABLES: Protocol = {
  ...NONE,
  element: F.PROTOCOL_GET_SINGLE_TABLES,
  server: F.PROTOCOL_SINGLE_TABLES_FILTERS,
  pseudo: [F.PROTOCOL_SINGLE_TABLES_FILTERS_PSEUDO, F.PROTOCOL_SINGLE_TABLES_FILTERS_LOCAL],
};

/**
 * The same array goes into `pseudo` and `local`. When it is marked in `withGameAndLimit`, both
 * requests get the additional name.
 */
const tournaments = (local: Names): Protocol => ({
  element: F.PROTOCOL_GET_TOURNAMENTS,
  server: F.PROTOCOL_TOURNAMENTS_FILTERS,
  pseudo: [F.PROTOCOL_TOURNAMENTS_FILTERS_PSEUDO, local],
  local,
});

const CASINO: Protocol = { ...NONE, element: F.PROTOCOL_GET_GAME, pseudo: [[F.LOCAL_NAME_REGEX]] };

const PROTOCOLS: Partial<Record<string, Protocol>> = {
  [M.MODE_SINGLE]: TABLES,
  [M.MODE_BOOST]: TABLES,
  [M.MODE_BOOST_PLAYMONEY]: TABLES,
  [M.MODE_BOOST_REALMONEY]: TABLES,
  [M.MODE_CHINESE]: { ...TABLES, local: F.PROTOCOL_CHINESE_TABLES_FILTERS_LOCAL },
  [M.MODE_TOURNAMENTS]: tournaments(F.PROTOCOL_TOURNAMENTS_FILTERS_LOCAL),
  [M.MODE_SIT_AND_GO]: tournaments(F.PROTOCOL_TOURNAMENTS_FILTERS_LOCAL),
  [M.MODE_CHINESE_TOURNAMENT]: tournaments(F.PROTOCOL_TOURNAMENTS_CHINA_FILTERS_LOCAL),
  [M.MODE_CHINESE_SNG]: tournaments(F.PROTOCOL_TOURNAMENTS_CHINA_FILTERS_LOCAL),
  [M.MODE_WINDFALL]: {
    element: F.PROTOCOL_GET_WINDFALLS,
    server: F.PROTOCOL_WINDFALLS_FILTERS,
    pseudo: [F.PROTOCOL_WINDFALL_FILTERS_PSEUDO],
    local: F.PROTOCOL_TOURNAMENTS_FILTERS_LOCAL,
  },
  [M.MODE_CASINO]: CASINO,
  [M.MODE_SLOTS]: CASINO,
  [M.MODE_HOME_SCREEN]: { ...NONE, element: F.PROTOCOL_GET_HOME_SCREEN },
};

/** Lists to which the setting has added "gameAndLimit". They keep it until the client closes. */
const withGameAndLimit = new Set<Names>();
/**
 * The set compares arrays by identity, so a copy of a marked list wouldn't be found. The result is
 * a new array, and the shared list of names stays unchanged.
 */
const grown = (names: Names): Names => (withGameAndLimit.has(names) ? [...names, F.GAME_AND_LIMIT] : names);

/**
 * Returns the current values of a control for one name of a request. A text input gives its
 * trimmed text, but only while it is visible and not blank.
 */
function valuesOf(control: FilterControl, field: string): string[] {
  const selector = selectorOf(control);
  if (!selector) {
    const text = control.visible && inputOf(control)?.input.text.trim();
    return text ? [text] : [];
  }
  // An item's `value` takes precedence over its field with the requested name. One item can hold
  // several values: "2|6" becomes "2" and "6".
  const perItem = chosenItems(selector).map(item => String(item.value ?? item[field] ?? '').split('|'));
  // Ranges must be joined in pairs. "intervals|0|10" and "intervals|10|20" give intervals, 0, 10,
  // 10, 20; removing repeated single values would lose the second 10.
  if (perItem.some(values => values.includes(F.DATA_FILTER_INTERVALS))) return uniteValues(perItem);
  const values: string[] = [];
  F.getFilterValues(values, selector, field);
  return values;
}

/**
 * An attribute of a node can list several names, so one filter can supply more than one value of a
 * request.
 */
const feeding = (feeders: readonly Feeder[], kind: 'protocol' | 'localProtocol', name: string) =>
  feeders.filter(({ node }) => node[kind].split('|').includes(name));

/**
 * Goes through both the names and the filters from last to first. If two filters supply the same
 * name with "x" and then "y", the result is "y|x".
 */
function fill(names: Names, feeders: readonly Feeder[], kind: 'protocol' | 'localProtocol'): RequestMap {
  const request: RequestMap = {};
  for (const name of names.toReversed()) {
    const own = feeding(feeders, kind, name).toReversed();
    let values = uniteValues(own.map(({ control }) => valuesOf(control, name)));
    // Games that the client doesn't support are removed here. If none remain, the name is treated
    // like that of an empty filter.
    if (name === F.GAMES || name === F.LOCAL_GAME) {
      values = values.filter(game => SupportedGames.instance.isGameSupported(game));
    }
    // An empty name is normally left out. It is kept with an empty text if one of its filters
    // declares it indispensable.
    if (values.length || own.some(({ node }) => node.indispensableWhenEmpty === name))
      request[name] = values.join('|');
  }
  return request;
}

/**
 * `custom` is the filter that sets the name of the request's element, if there is one. Returns nothing if no
 * name is known.
 */
export function serverRequest(
  mode: string,
  feeders: readonly Feeder[],
  custom: Feeder | undefined,
): INode | undefined {
  const { element, server } = PROTOCOLS[mode] ?? NONE;
  // Only the first value of the custom filter is used. If that is missing or empty, the mode's own
  // element is the name.
  const name = (custom && valuesOf(custom.control, '')[0]) || element;
  if (name) return XPath.packData(name, fill(server, feeders, 'protocol'));
  QVLog.error('Received coreName == null, most likely missing or incorrect filterMode specified', SENDER);
  return undefined;
}

/**
 * Local names in these lists are still matched through the `protocol` attribute of a node.
 * "gameAndLimit" appears here only after `localRequest` has marked the list.
 */
export const pseudoRequest = (mode: string, feeders: readonly Feeder[]): RequestMap =>
  fill((PROTOCOLS[mode] ?? NONE).pseudo.flatMap(grown), feeders, 'protocol');

export function localRequest(mode: string, feeders: readonly Feeder[]): RequestMap {
  const since = performance.now();
  const { local } = PROTOCOLS[mode] ?? NONE;
  // The mark must be set before `grown` is called below, or the first request after the setting is
  // enabled would lack the additional name.
  if (AppSettings.boolean(ClientSettings.GAME_AND_LIMIT)) withGameAndLimit.add(local);
  const request = fill(grown(local), feeders, 'localProtocol');
  QVLog.info(`Local request refresh time ${Math.round(performance.now() - since)} ms`, SENDER);
  return request;
}
