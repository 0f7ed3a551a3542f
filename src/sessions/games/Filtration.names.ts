// The names that the lobby's filters use in configuration, saved choices, requests and rows.

export const FILTER_WORDS = {
  PROVIDER_VALUE: 'value',
  PROVIDER_KEY: 'key',
  PROVIDER_DEFAULT: 'default',
  PROVIDER_LAYOUT: 'layout',
  PROVIDER_FILTER_MODE: 'filterMode',
  PROVIDER_FILTER_SUB_MODE: 'filterSubMode',
  PROVIDER_TYPE_AUTO: 'auto',
  PROVIDER_TYPE: 'type',
  PROVIDER_ADD_ALL: 'addAll',
  PROVIDER_SELECT_BY_DEFAULT: 'selectByDefault',
  PROVIDER_CUSTOM_PROTOCOL: 'customProtocol',
  MODES: 'modes',
  ALL: 'all',
  GAMES: 'games',
  FILTERS_WALLETS: 'filtersWallets',

  WALLET_PROVIDER_FULL: 'full',
  WALLET_PROVIDER_SHORT: 'short',
  WALLET_PROVIDER_PLAY: 'play',
  WALLET_PROVIDER_CASH: 'cash',
  GAMES_PROVIDER_FULL: 'full',
  GAMES_PROVIDER_SINGLE: 'single',
  GAMES_PROVIDER_CHINESE: 'chinese',

  DATA_FILTER_INTERVAL: 'interval',
  DATA_FILTER_INTERVALS: 'intervals',
  DATA_FILTER_SELECTOR: 'selector',
  DATA_FILTER_SELECTORS: 'selectors',

  SAVE_KEY_EMPTY: '[empty]',
  SAVE_KEY_WAY: 'key:',
  SAVE_KEY_SEPARATOR: '|',
  SAVE_KEY_CHECK: /[|:]/,
  LAYOUT_PREFIX: 'filters_',

  PROTOCOL_GET_SINGLE_TABLES: 'GetSingleTables',
  PROTOCOL_GET_TOURNAMENTS: 'GetTournaments',
  PROTOCOL_GET_WINDFALLS: 'GetWindfalls',
  PROTOCOL_GET_TABLE_GROUPS: 'GetTableGroups',
  PROTOCOL_GET_GAME: 'Game',
  PROTOCOL_GET_HOME_SCREEN: 'HomeScreen',
} as const;

/** The fields of rows that the client filters itself. */
export const FILTER_FIELDS = {
  LOCAL_CURRENCY: 'currency',
  LOCAL_SEATS: 'seatsSort1',
  LOCAL_MAXPLAYERS: 'seatsSort1',
  /** A part of the name, ignoring case. */
  LOCAL_NAME_REGEX: 'nameRegex',
  LOCAL_GAME: 'gameType',
  LOCAL_LIMIT: 'limitType',
  LOCAL_MONEY: 'registrationTypes',
  LOCAL_SPEED_TOURN: 'levelLength',
  LOCAL_BUYIN: 'localBuyin',
  LOCAL_STATUS: 'statusActive',
  LOCAL_FORMAT_TOURN_SNG: 'tournamentAndSNGFormats',
  LOCAL_MAIN_EVENT_OR_NOT_SATELLITE: 'satellites',
  LOCAL_TAGS_NEVER_HIDE: 'tagsNeverHide',
  LOCAL_ATTRS_NEVER_HIDE: 'attrsNeverHide',
  LOCAL_CUSTOM_KESTRIN: 'customKestrinCondition',
  LOCAL_MODE: 'mode',
  LOCAL_NAME: 'name',
  LOCAL_TAGS: 'tags',
  LOCAL_TAGS_FOR_EXCLUSION: 'tagsForExclusion',
  LOCAL_ATTRS_FOR_EXCLUSION: 'attrsForExclusion',
  LOCAL_GAMES_FOR_EXCLUSION: 'gamesForExclusion',
  LOCAL_GAME_FULL: 'gameFull',
  LOCAL_STAKES: 'stakesSort',
  LOCAL_MAXSTAKE: 'stakesSort1',
  LOCAL_FORMAT: 'singleTableFormats',
  LOCAL_SPEED: 'actionTimeout',
  LOCAL_PLAYERS_SEATED_DATA: 'seatsSort0',
  LOCAL_POINTSCORE: 'pointScoreSort',
  LOCAL_SCORING: 'scoring',
  LOCAL_CAP: 'capSort',
  LOCAL_ROYALTIES: 'royaltySort',
  LOCAL_FANTASY: 'fantasy',
  GAME_AND_LIMIT: 'gameAndLimit',
} as const;

/**
 * Splits at each single space, so words must be separated by exactly one: a double space would add
 * an empty name to the list. The result is typed as plain strings, which means that the compiler
 * doesn't notice a misspelt or renamed word in the lists below.
 */
const names = (text: string): readonly string[] => text.split(' ');

/**
 * The lists for answers and for the shown list contain values of `FILTER_FIELDS`, not the names of
 * its constants, so a changed value there must be changed here by hand. The lists for requests use
 * words of their own: `modes`, `games` and `limits` stand beside the row fields `mode`, `gameType`
 * and `limitType`. A field can be in two lists of one kind of game, as `stakesSort1` is for single
 * tables and `statusActive` for tournaments. `Filtration` spreads these lists after the words and
 * fields, so a key used there too would replace the earlier value.
 */
export const FILTER_LISTS = {
  // The attributes of the requests
  PROTOCOL_SINGLE_TABLES_FILTERS: names('modes games boostPoker limits rummyType stakes hide access seats'),
  PROTOCOL_TOURNAMENTS_FILTERS: names(
    'modes games limits status buyIn tournament tables schedule type rebuy showTimeBased satellitesFilter remoteFilter boostPoker',
  ),
  PROTOCOL_WINDFALLS_FILTERS: names('modes games limits'),

  // Applied to answers, as if the server had filtered them
  PROTOCOL_SINGLE_TABLES_FILTERS_PSEUDO: names(
    'nameRegex singleTableFormats stakesSort1 tags tagsForExclusion attrsForExclusion attrsNeverHide gamesForExclusion',
  ),
  PROTOCOL_TOURNAMENTS_FILTERS_PSEUDO: names(
    'nameRegex name tags tagsForExclusion statusActive satellites tagsNeverHide customKestrinCondition',
  ),
  PROTOCOL_WINDFALL_FILTERS_PSEUDO: names('nameRegex seatsSort1 localBuyin gameType tags tagsForExclusion'),

  // Applied to the shown list
  PROTOCOL_SINGLE_TABLES_FILTERS_LOCAL: names(
    'gameType stakesSort stakesSort1 seatsSort1 currency mode limitType gameFull singleTableFormats actionTimeout seatsSort0',
  ),
  PROTOCOL_CHINESE_TABLES_FILTERS_LOCAL: names(
    'currency pointScoreSort scoring seatsSort1 capSort royaltySort fantasy gameType',
  ),
  PROTOCOL_TOURNAMENTS_FILTERS_LOCAL: names(
    'currency gameType mode limitType levelLength localBuyin registrationTypes seatsSort1 statusActive tournamentAndSNGFormats',
  ),
  PROTOCOL_TOURNAMENTS_CHINA_FILTERS_LOCAL: names(
    'mode scoring royaltySort fantasy levelLength localBuyin registrationTypes seatsSort1 tournamentAndSNGFormats currency statusActive',
  ),
} as const;
