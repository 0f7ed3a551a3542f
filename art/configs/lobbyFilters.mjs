// The filters of the lobby. The list and the two filter screens share their values through the settings, so
// they need the same ids and keys. This module creates all three from one description.
const xml = (name, attributes, inside = []) =>
  `<${name}${Object.entries(attributes)
    .map(([key, value]) => (value === undefined ? '' : ` ${key}="${value}"`))
    .join('')}>${inside.join('')}</${name}>`;

const text = key => `{locale|STR_${key}}`;
const item = (key, label, value, more) => ({ key, labelFormat: text(label), value, ...more });
const all = item('all', 'MAINSCREEN_BTN_ALL', undefined, { special: 'all', default: true });
const range = (key, label, from, to) => item(key, label, `intervals|${from}|${to}`);
const ANY = 1e12;

/**
 * Returns the filter for formats with a text. The server's offer is at the path `offered` in the data tree.
 */
const formats = (offered, names) => ({
  auto: { offered, storeOriginal: true },
  items: [all, ...names.split(' ').map(name => item(name, `FILTER_FORMAT_${name}`, name))],
});

/**
 * The tabs of the lobby. No `layout` may begin with the name of another one, because a reset deletes records
 * by the beginning of their name.
 */
const MODES = [
  ['cash', 'LOBBY_TAB_CASH', 'single', { default: true }],
  ['tourneys', 'LOBBY_TAB_TOURNAMENTS', 'tournaments', { tournament: 'SCHEDULED' }],
  ['sng', 'LOBBY_TAB_SITANDGO', 'sitandgo', { tournament: 'SITANDGO' }],
  ['windfall', 'LOBBY_TAB_WINDFALL', 'windfall', { permissions: 'ORVANE_FEATURES_WINDFALL' }],
  ['ofc', 'LOBBY_TAB_OPEN_FACE', 'chinese', { permissions: 'ORVANE_FEATURES_CHINESE_POKER_RING_GAMES' }],
].map(([key, label, filterMode, more]) => item(key, label, undefined, { layout: key, filterMode, ...more }));

/**
 * The filters by the names of their controls. `kind` is "several" values (the default), "one", a "toggle" or
 * an "input".
 */
const FILTERS = {
  search: { kind: 'input', protocol: 'nameRegex' },
  wallets: { protocol: 'modes', auto: { auto: 'modes', type: 'full', addAll: true } },
  games: {
    group: 'cash|windfall',
    protocol: 'games',
    auto: { auto: 'games', type: 'single', addAll: true },
  },
  // Open-face cash tables have their own tab, but open-face tournaments are in the list with all others.
  tournamentGames: {
    group: 'tourneys|sng',
    protocol: 'games',
    auto: { auto: 'games', type: 'full', addAll: true },
  },
  // If the server has no open-face games, the empty "gameType" hides all other tables.
  openFaceGames: {
    group: 'ofc',
    protocol: 'games|gameType',
    indispensableWhenEmpty: 'gameType',
    auto: { auto: 'games', type: 'chinese', addAll: true },
  },
  limits: {
    group: 'cash|tourneys|sng|windfall',
    protocol: 'limits',
    items: [
      { ...all, value: 'NO_LIMIT|POT_LIMIT|LIMIT' },
      item('nl', 'FILTER_NO_LIMIT', 'NO_LIMIT'),
      item('pl', 'FILTER_POT_LIMIT', 'POT_LIMIT'),
      item('fl', 'FILTER_FIXED_LIMIT', 'LIMIT'),
    ],
  },
  tableFormats: {
    group: 'cash',
    localProtocol: 'singleTableFormats',
    ...formats(
      'lobbyLocalFormatData',
      'BOOST ANTE BOMB_POT STRADDLE BUTTON_BLIND CAP RUN_IT_TWICE RUN_IT_THREE_TIMES ALL_IN_CASHOUT ' +
        'BAD_BEAT_JACKPOT BURN_CARDS ALL_IN_OR_FOLD FLIPOUT ANONYMOUS PASSWORD',
    ),
  },
  tournamentFormats: {
    group: 'tourneys|sng',
    localProtocol: 'tournamentAndSNGFormats',
    ...formats(
      'lobbyLocalFormatDataTournamentSng',
      'KNOCKOUT BOUNTY_JACKPOT RE_ENTRY MULTI_ENTRY REBUY SATELLITE MAIN_EVENT FREEROLL GTD TIME_LIMITED ' +
        'LATE_REGISTRATION DEAL_MAKING BOOST HEADS_UP PASSWORD',
    ),
  },
  stakes: {
    group: 'cash',
    localProtocol: 'stakesSort1',
    items: [
      all,
      range('micro', 'FILTER_STAKES_MICRO', 0, 0.25),
      range('low', 'FILTER_STAKES_LOW', 0.25, 1),
      range('medium', 'FILTER_STAKES_MEDIUM', 1, 5),
      range('high', 'FILTER_STAKES_HIGH', 5, ANY),
    ],
  },
  buyIn: {
    group: 'tourneys|sng|windfall',
    localProtocol: 'localBuyin',
    items: [
      all,
      range('free', 'FILTER_BUYIN_FREE', 0, 0),
      range('micro', 'FILTER_BUYIN_MICRO', 0.01, 5),
      range('low', 'FILTER_BUYIN_LOW', 5, 25),
      range('medium', 'FILTER_BUYIN_MEDIUM', 25, 100),
      range('high', 'FILTER_BUYIN_HIGH', 100, ANY),
    ],
  },
  seats: {
    localProtocol: 'seatsSort1',
    items: [
      all,
      range('two', 'FILTER_SEATS_TWO', 2, 2),
      range('short', 'FILTER_SEATS_SHORT', 3, 6),
      range('full', 'FILTER_SEATS_FULL', 7, 10),
    ],
  },
  speed: {
    group: 'tourneys|sng',
    localProtocol: 'levelLength',
    items: [
      all,
      item('normal', 'FILTER_SPEED_NORMAL', 'NORMAL'),
      item('fast', 'FILTER_SPEED_FAST', 'FAST'),
      item('turbo', 'FILTER_SPEED_TURBO', 'TURBO'),
    ],
  },
  status: {
    group: 'tourneys|sng',
    localProtocol: 'statusActive',
    items: [
      all,
      item('open', 'FILTER_STATUS_OPEN', 'REGISTERING|LATE_REG'),
      item('announced', 'FILTER_STATUS_ANNOUNCED', 'ANNOUNCED|CREATED'),
      item('running', 'FILTER_STATUS_RUNNING', 'SEATING|DEALING|RUNNING|PAUSED'),
      item(
        'over',
        'FILTER_STATUS_OVER',
        'COMPLETED|CLOSED|CANCELLING|CANCELED|CANCELED_BEFORE_START|CANCELED_AFTER_START|CANCELED_NOT_PAID',
      ),
    ],
  },
  listing: {
    kind: 'one',
    group: 'cash',
    protocol: 'customProtocol',
    items: [
      item('tables', 'FILTER_LISTING_TABLES', 'GetSingleTables', {
        permissions: 'USER_PERMISSION_DIRECT_ACCESS_TO_TABLES[or][!]ORVANE_FEATURES_CLIENT_TABLE_GROUP_VIEW',
      }),
      item('groups', 'FILTER_LISTING_GROUPS', 'GetTableGroups'),
    ],
  },
  hideEmpty: {
    kind: 'toggle',
    group: 'cash|ofc',
    protocol: 'seatsSort0',
    items: [{ key: 'off' }, { key: 'on', value: `interval|1|${ANY}` }],
  },
};

/**
 * The filters of a clan. It has only cash tables for its own chips, and the search field is in the clan's
 * lobby.
 */
const CLAN_MODES = [
  item('cash', 'CLANS_TABLES', undefined, { layout: 'cash', filterMode: 'single', default: true }),
];
const CLAN_FILTERS = {
  ...FILTERS,
  ...Object.fromEntries(
    ['search', 'wallets', 'listing', 'tableFormats'].map(id => [id, { ...FILTERS[id], group: 'none' }]),
  ),
  stakes: {
    ...FILTERS.stakes,
    items: [
      all,
      range('low', 'CLANS_STAKES_LOW', 0, 10),
      range('medium', 'CLANS_STAKES_MEDIUM', 10.01, 50),
      range('high', 'CLANS_STAKES_HIGH', 50.01, ANY),
    ],
  },
};

const list = (id, { auto, items = [] }) =>
  xml(
    'list',
    { id, ...auto },
    items.map(each => xml('item', each)),
  );

/** Returns the control for a filter on the filter screens. The list only reads the stored values. */
function special(id, { kind = 'several', element = id }, hasControls) {
  if (kind === 'input') return xml('input', { id, item: element });
  const limits = kind === 'several' ? { multiSelect: true, minSelected: 1 } : {};
  if (!hasControls) return xml('bySaveWay', { id, ...limits });
  return xml({ several: 'multiselector', one: 'abstractselector', toggle: 'selector' }[kind], {
    id,
    item: id,
    minSelected: limits.minSelected,
  });
}

const node = (id, { kind, auto: _auto, items: _items, element: _element, ...attributes }) =>
  xml('filter', { id, data: kind === 'input' ? undefined : id, ...attributes });

function controller(screen, hasControls, modes = MODES, filters = FILTERS) {
  const each = make => Object.entries(filters).map(([id, filter]) => make(id, filter, hasControls));
  return xml(`${screen}FiltersController`, {}, [
    xml('filtersData', {}, [list('core', { items: modes }), ...each(list)]),
    xml('filtersSpecials', {}, [
      ...(screen === 'ClanLobby' ? [xml('bySaveWay', { id: 'filterTabsBar' })] : []),
      ...each(special),
    ]),
    xml('filtersTree', {}, [
      xml(
        'filter',
        { id: 'filterTabsBar', data: 'core', protocol: modes === MODES ? 'tournament' : undefined },
        each(node),
      ),
    ]),
  ]);
}

export const lobbyFilters = xml('config', {}, [
  xml('configs', {}, [
    controller('MainLobby', false),
    controller('FiltersCoreMain', true),
    controller('ClanLobby', false, CLAN_MODES, {
      ...CLAN_FILTERS,
      search: { ...FILTERS.search, element: 'inputNameFilter' },
    }),
    controller('FiltersCoreClan', true, CLAN_MODES, CLAN_FILTERS),
  ]),
]);
