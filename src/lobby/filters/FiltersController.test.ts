// @vitest-environment happy-dom
import { beforeEach, describe, expect, it } from 'vitest';
import { lobbyFilters } from '../../../art/configs/lobbyFilters.mjs';
import { EventCaller } from '../../core/events/EventCaller';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { AppSettings } from '../../core/settings/AppSettings';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { DataService } from '../../data/DataService';
import { DataKeyLobby } from '../../net/vocabulary/keys/DataKeyLobby';
import { SupportedGames } from '../../sessions/games/SupportedGames';
import { itemsOf } from '../../sessions/games/Filtration.providers';
import { refill } from '../../sessions/lobby/Lobby';
import { FiltersCall } from './FiltersCall';
import { FiltersController } from './FiltersController';
import { choiceAfterTap } from './LobbyFilterValueScreen';
import { FilterBySaveWay } from './selectors/FilterBySaveWay';
import { SimpleIntervalSelector } from './selectors/SimpleIntervalSelector';

const read = (text: string) => XPath.XMLStringToJSON(text, true);
/**
 * These tests read the same configuration that the lobby ships with, so an edit to its lists or
 * tree can change the values expected below.
 */
const SHIPPED = XPath.node(read(lobbyFilters), 'configs/MainLobbyFiltersController');

/**
 * The name matters: the controller skips a nameless control when it loads values, and by default
 * uses the name as the last part of the setting's path, as in `cash/limits`.
 */
const control = (name: string) => Object.assign(new FilterBySaveWay(), { name });

/**
 * Sets the index before raising the event, because listeners read the current selection when the
 * event reaches them.
 */
function choose(selector: FilterBySaveWay, index: number): void {
  selector.selectedIndex = index;
  selector.callEvent('select');
}

function setUp(config = SHIPPED) {
  const tabs = control('filterTabsBar');
  const search = Object.assign(new EventCaller(), { text: '', visible: true });
  const nodes: Record<string, { enabled: boolean }> = {};
  const filters = new FiltersController();
  const events: string[] = [];
  for (const type of Object.values(FiltersCall)) filters.addEvent(type, () => events.push(type));
  const elements = new Map<string, unknown>([
    ['filterTabsBar', tabs],
    ['search', search],
  ]);
  // A layout node comes into being, enabled, when the controller first asks for its id, so `nodes`
  // holds just the ids that were looked up.
  filters.initialize(elements, config, { getLayoutNode: id => (nodes[id] ??= { enabled: true }) });
  return { filters, tabs, events, nodes, asked: () => XPath.getAttributes(filters.request) };
}

/**
 * Writes past the controller, as another screen would. A running controller takes the value over
 * when it next reloads its settings, for example in `refreshTree`.
 */
const store = (way: string, value: string) => AppSettings.setRecord(`lobby/filters/${way}`, value);

// The settings outlive a controller, so records left by one test would otherwise become the
// starting values of the next.
beforeEach(() => {
  AppSettings.initConfig(null, '1');
  AppSettings.save();
  AppSettings.removeRecords('lobby/');
});

describe('the filters of the shipped configuration', () => {
  it('start with all cash tables, without an event', () => {
    const { filters, events, asked } = setUp();
    expect([filters.mode, XPath.nodeName(filters.request), events]).toEqual([
      'single',
      'GetSingleTables',
      [],
    ]);
    expect(asked()['limits']).toBe('NO_LIMIT|POT_LIMIT|LIMIT');
    expect([filters.requestLocal, filters.requestPseudo, filters.anyFiltrationIsActive]).toEqual([
      {},
      {},
      false,
    ]);
  });

  it('keep their values for each mode, and raise the new request before the new mode', () => {
    store('cash/limits', 'key:pl');
    const { filters, tabs, events, asked, nodes } = setUp();
    expect([asked()['limits'], filters.anyFiltrationIsActive]).toEqual(['POT_LIMIT', true]);
    // The tab is saved, then the values of its layout are loaded. `refreshData` raises
    // `changeServer` inside `watchingMode`, which compares the modes afterwards and so raises
    // `changeMode` last.
    choose(tabs, 2);
    expect(events).toEqual(['changeServer', 'changeMode']);
    expect(asked()).toMatchObject({ tournament: 'SITANDGO', limits: 'NO_LIMIT|POT_LIMIT|LIMIT' });
    // The limit stored for cash doesn't reach this mode, since its record is `cash/limits`.
    // `stakes` has no save way here because save ways are rebuilt for the shown layout.
    expect([filters.anyFiltrationIsActive, filters.getSaveWay('stakes')]).toEqual([false, '']);
    expect([nodes['filters_cash']?.enabled, nodes['filters_sng']?.enabled]).toEqual([false, true]);
    expect(setUp().filters.mode).toBe('sitandgo');
  });

  it('use values that another screen has stored: neighbouring ranges, a search, a toggle, groups', () => {
    const { filters, events } = setUp();
    store('cash/stakes', 'key:micro|low');
    store('cash/search', ' lyra ');
    store('cash/hideEmpty', 'key:on');
    filters.refreshTree();
    // The local and the pseudo request both change here, but they are compared together, so one
    // event covers the two.
    expect(events).toEqual(['changeLocal']);
    expect(filters.requestLocal).toEqual({ stakesSort1: 'intervals|0|0.25|0.25|1' });
    expect(filters.requestPseudo).toEqual({
      nameRegex: 'lyra',
      seatsSort0: expect.stringContaining('interval|1|'),
    });
    store('cash/listing', 'key:groups');
    filters.refreshTree();
    expect(XPath.nodeName(filters.request)).toBe('GetTableGroups');
  });

  it("request groups if players can't open single tables", () => {
    const { instance } = ClientPermissions;
    instance.parse({ orvaneFeatures: ['CLIENT_TABLE_GROUP_VIEW'] });
    expect(XPath.nodeName(setUp().filters.request)).toBe('GetTableGroups');
    instance.parse({
      orvaneFeatures: ['CLIENT_TABLE_GROUP_VIEW'],
      userPermissions: ['DIRECT_ACCESS_TO_TABLES'],
    });
    expect(XPath.nodeName(setUp().filters.request)).toBe('GetSingleTables');
    // The permissions instance is shared between tests, so this replaces the features and
    // permissions parsed above.
    instance.parse({});
  });

  it('request a game when the server offers it for the first time', () => {
    const offer = (...names: string[]) =>
      SupportedGames.instance.excludeUnsupportedGames({
        games: names.map(name => ({ name, limitType: '' })),
      });
    offer('TEXAS_HOLDEM', 'OMAHA');
    const { filters, asked } = setUp();
    expect(asked()['games']).toBe('OMAHA|TEXAS_HOLDEM');
    offer('TEXAS_HOLDEM', 'OMAHA', 'BADUGI');
    filters.refreshTree();
    expect(asked()['games']).toBe('OMAHA|TEXAS_HOLDEM|BADUGI');
  });

  it("offer the server's formats, also if these arrive late", () => {
    store('cash/tableFormats', 'key:BOMB_POT');
    const { filters, events } = setUp();
    expect(filters.requestLocal).toEqual({});
    const formats = new ArrayCollection<object>();
    DataService.setData(DataKeyLobby.LOBBY_LOCAL_FORMAT_DATA, formats);
    // Until now the stored key matched no item, so the default applied. Refilling the list makes
    // the controller reload its settings, and BOMB_POT is found.
    refill(formats, [{ name: 'ANTE' }, { name: 'BOMB_POT' }]);
    expect(events).toEqual(['changeLocal']);
    expect(filters.requestLocal).toEqual({ singleTableFormats: 'BOMB_POT' });
    expect(itemsOf(filters.getDataProvider('tableFormats')).map(({ key }) => key)).toEqual([
      'all',
      'ANTE',
      'BOMB_POT',
    ]);
  });

  it("use the defaults if the stored keys don't exist any more", () => {
    store('cash/stakes', 'key:gone');
    expect(setUp().filters.anyFiltrationIsActive).toBe(false);
  });
});

describe('the rules of a filter tree', () => {
  // The first tab item has the layout `cash`, so `d` and `e` in the group `wind` are hidden. `a`
  // has one item and is hidden for that, yet it still counts; `b` has no items and drops out. `d`
  // counts through `filtersWhenInvisible`, `e` doesn't, so `access` is missing from the request.
  // Of `RAZZ|OMAHA`, the supported OMAHA remains.
  const config = read(`<c>
    <filtersData>
      <list id="core"><item filterMode="single" layout="cash"/><item filterMode="windfall" layout="wind"/></list>
      <list id="one"><item value="USD"/></list>
      <list id="none"/>
      <list id="two"><item value="2"/><item value="6"/></list>
      <list id="games"><item value="RAZZ|OMAHA"/><item value="BADUGI"/></list>
    </filtersData>
    <filtersSpecials><bySaveWay id="a"/><bySaveWay id="b"/><bySaveWay id="c"/><bySaveWay id="d"/><bySaveWay id="e"/></filtersSpecials>
    <filtersTree><f id="filterTabsBar" data="core">
      <f id="a" data="one" protocol="modes"/>
      <f id="b" data="none" protocol="hide"/>
      <f id="c" data="two" protocol="seats" dropEverySession="true"/>
      <f id="d" data="games" protocol="games" group="wind" filtersWhenInvisible="true"/>
      <f id="e" data="two" protocol="access" group="wind"/>
    </f></filtersTree></c>`);

  it('sends filters with a single choice or that count while hidden, and only supported games', () => {
    expect(setUp(config).asked()).toEqual({ modes: 'USD', seats: '2', games: 'OMAHA' });
  });

  it('resets a value for a new controller but not for a refresh, and waits while it is locked', () => {
    const { filters, asked } = setUp(config);
    // The record is an index here: 1 picks the second item of the list `two`, with the value 6.
    // The lock holds the reload back until `unlock`. The next `setUp` drops the record because of
    // `dropEverySession`, and returns to the first item, 2.
    store('cash/c', '1');
    filters.lock();
    filters.refreshTree();
    expect(asked()['seats']).toBe('2');
    filters.unlock();
    expect(asked()['seats']).toBe('6');
    expect(setUp(config).asked()['seats']).toBe('2');
  });
});

it('moves the other end of an interval if necessary, and raises one event', () => {
  const [from, to] = [control('from'), control('to')];
  const interval = new SimpleIntervalSelector([from, to], [0, 2]);
  interval.dataProvider = new ArrayCollection([0, 1, 2, 3, 4, 5].map(value => ({ value })));
  let told = 0;
  interval.addEvent('select', () => told++);
  // `from` passes `to`, which stands at index 2, so `to` is pulled along to 5. A single `select`
  // stands for both moves.
  choose(from, 5);
  expect([to.selectedIndex, interval.selectedIndices, told]).toEqual([5, [5, 5], 1]);
});

// The numbers are indices into the four items, where 0 is "all" and 3 is "single". The columns
// after the name are the chosen indices with the tap already applied, the tapped index, the least
// number of choices, and the expected result.
it.each([
  ['"all" alone', [1, 0], 0, 1, [0]],
  ['a value in place of "all"', [0, 2], 2, 1, [2]],
  ['a "single" item alone', [1, 2, 3], 3, 0, [3]],
  ['a value in place of a "single" item', [3, 1], 1, 1, [1]],
  ['any tapped value if no selection is required', [0, 1], 1, 0, [0, 1]],
])('chooses %s', (_name, chosen, tapped, least, expected) => {
  expect(choiceAfterTap([{ special: 'all' }, {}, {}, { special: 'single' }], chosen, tapped, least)).toEqual(
    expected,
  );
});
