/*
 * Reads the lobby's answers and updates into plain records, from server counters and tables to
 * news, bonuses and the statistics panel. The parsers are built once from tables of fields, keep
 * no state between calls and don't depend on an order of calls. Small parsers such as
 * `parseLobbyTable` and `parseItem` are reused inside larger answers, and bonuses, contests and
 * random prizes come from imported parsers. The choice of reader decides what missing data looks
 * like: an empty text or NaN, an empty list, or no field at all with `optional`.
 */
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { cpExchangeLimit } from '../cpExchangeLimit';
import {
  booleans,
  child,
  children,
  labels,
  number,
  numbers,
  optional,
  type Parsed,
  type Reading,
  record,
  text,
  texts,
} from '../fields';
import { parseBonus, parseGameBonus } from './PromotionsDataParser.bonuses';
import { parseContest } from './PromotionsDataParser.contests';
import { parseRandomPrize } from './PromotionsDataParser.prizes';

// Lobby and server

export const getLobbyInfo = record({
  ...numbers('lastEntryTime'),
  ...texts('moneyType'),
  games: children(
    'Games/Game',
    record({
      ...texts('name'),
      /** All limits of the game, joined with "|". */
      limitType: text('LimitType'),
      moneyType: text('MoneyType'),
    }),
  ),
});
export type LobbyInfo = Parsed<typeof getLobbyInfo>;

/**
 * The attributes have hyphens, so each one is mapped by hand instead of with `optional.numbers`. A
 * missing counter gives no field, which lets a caller tell "not sent" from a real 0.
 */
export const getServerInfo = record({
  activeSitAndGo: optional.number('@active-sitandgo'),
  activeTables: optional.number('@active-tables'),
  activeTournaments: optional.number('@active-tournaments'),
  loggedIn: optional.number('@logged-in'),
  playersCount: optional.number('@players-count'),
  playersInSitAndGo: optional.number('@players-in-sitandgo'),
  playersInTournaments: optional.number('@players-in-tournaments'),
  playersOnTables: optional.number('@players-on-tables'),
  remainingInSitAndGo: optional.number('@remaining-in-sitandgo'),
  remainingInTournaments: optional.number('@remaining-in-tournaments'),
  sitAndGoCount: optional.number('@sitandgo-count'),
  tablesCount: optional.number('@tables-count'),
  tournamentsCount: optional.number('@tournaments-count'),
  /** The time of an announced shutdown, on the server's clock. */
  shutdownTime: optional.number('@shutdown-time'),
});
export type ServerInfo = Parsed<typeof getServerInfo>;

// Avatars and clans

export const getAvatar = record({
  ...texts('id', 'imageId', 'status'),
  ...optional.booleans('custom', 'selected'),
  ...optional.texts('systemType'),
});
export type Avatar = Parsed<typeof getAvatar>;
/**
 * Each entry has the same shape as a single avatar. Without entries, the list is empty.
 */
export const getSystemAvatars = record({ avatar: children('Avatar', getAvatar) });

/**
 * Clan names go through `labels`, so that a name with braces can't act as a template. An absent
 * `id` or `totalMembers` is NaN, which is unequal even to itself.
 */
export const getMyClans = record({
  clan: children(
    'Clan',
    record({ ...numbers('id', 'totalMembers'), ...labels('name'), ...texts('myRole', 'logoHash') }),
  ),
});

// Tables, tournaments and waiting lists

/** The server's request to open a table. */
export const getOpenTable = record({
  ...texts('id'),
  ...optional.texts(
    'prevId',
    'mode',
    'type',
    'entryId',
    'prevEntryId',
    'tournamentId',
    'windfallId',
    'groupId',
    'uiReferrer',
  ),
});
export type OpenTable = Parsed<typeof getOpenTable>;

/**
 * `total` is NaN when absent, but `change` is then missing, so check for the field before adding
 * it to a count.
 */
export const getTableGroupWaitingListUpdate = record({
  ...texts('id'),
  ...numbers('total'),
  /** The number of places that the player took or left. */
  ...optional.numbers('change'),
});
export const getTableGroupWaitingListState = record({
  ...texts('id'),
  ...numbers('myEntries'),
  ...optional.numbers('totalEntries'),
});

/**
 * Even `id` is optional here: a table with only `wait="3"` gives `{ wait: 3 }`. Hyphenated
 * attributes need their own lines, since the grouped readers use the attribute's name for the
 * field.
 */
export const parseLobbyTable = record({
  ...optional.texts('id', 'game', 'mode', 'type', 'buyins', 'stakes', 'status', 'windfallId'),
  ...optional.labels('name'),
  ...optional.numbers('entries', 'wait', 'actionTimeout'),
  playersSeats: optional.text('@players-seats'),
  shareType: optional.text('@share-type'),
  handsPerHour: optional.number('@hands-per-hour'),
  playersPer2ndRound: optional.number('@players-per-2nd-round'),
  averagePot: optional.number('@average-pot'),
});
export const parseTablesList = (list: readonly INode[]): Parsed<typeof parseLobbyTable>[] =>
  list.map(parseLobbyTable);
/**
 * The started tables go through the same parser as the lobby's list, so a new field there appears
 * here too.
 */
export const getTournamentStarted = record({ table: children('Table', parseLobbyTable) });

/**
 * The attribute "type" is the tournament's type here, unlike in `getTournamentPlayerUnregistered`,
 * so the two tables of fields can't be merged.
 */
export const getTournamentPlayerRegistered = record({
  ...texts('tournamentId'),
  tournamentType: text('@type'),
  ...optional.texts('windfallId'),
});
/** Here, the attribute "type" is the type of the registration. */
export const getTournamentPlayerUnregistered = record({
  ...texts('tournamentId', 'tournamentType'),
  registrationType: text('@type'),
  ...optional.texts('windfallId'),
});

/** An option for private tables, with its visibility. */
const shown = <N extends string>(name: N) =>
  record({ [name]: text(''), ...optional.booleans('visible') } as Record<N, Reading<string>> & {
    /**
     * A computed key loses its literal name in the inferred type. The cast restores it, so that
     * `parseSeats` returns a record with a typed `seats`.
     */
    visible: Reading<boolean | undefined>;
  });
/**
 * For example, a MoneyType element with the text "USD" and `visible="false"` gives `{ moneyType:
 * 'USD', visible: false }`. Without the attribute, `visible` is missing, which is not the same as
 * false.
 */
export const parseMoneyType = shown('moneyType');
export const parseLimitType = shown('limitType');
export const parseSeats = shown('seats');
/**
 * The value stays a text, as with the other options; a caller that calculates with it must convert
 * it first.
 */
export const parseStakes = shown('stakes');
export const parseAnte = shown('ante');
export const parseActionTimeout = shown('actionTimeout');

/**
 * The time bank settings are texts of child elements read as numbers, and NaN if the element is
 * missing. `disconnectionProtection` has three states: true, false, or no field when the server
 * doesn't send the element.
 */
export const getPrivateTableSettings = record({
  gameSetting: children(
    'GameSetting',
    record({
      ...texts('gameType'),
      moneyType: child('MoneyType', parseMoneyType),
      limitType: child('LimitType', parseLimitType),
      seats: child('Seats', parseSeats),
      stakes: child('Stakes', parseStakes),
      ante: child('Ante', parseAnte),
      actionTimeout: child('ActionTimeout', parseActionTimeout),
      timebank: number('Timebank'),
      timebankAutoincrement: number('TimebankAutoincrement'),
      disconnectionProtection: optional.boolean('DisconnectionProtection'),
      passwordProtection: optional.text('PasswordProtection'),
    }),
  ),
});

// Quick seat

export const getQuickSeatBlocks = record({
  ...texts('category'),
  block: optional.children(
    'Block',
    record({
      ...texts('bannerUrl'),
      // The operator's header is a template.
      ...optional.texts('game', 'header', 'id', 'type', 'bannerLink'),
      name: optional.text('@name!#$'),
      description: optional.text('@description!#$'),
    }),
  ),
});
/**
 * `block` is optional in this type, because a category without blocks has no list at all, not an
 * empty one.
 */
export type QuickSeatBlocks = Parsed<typeof getQuickSeatBlocks>;

/**
 * An optional number is left out only if its attribute is missing. An empty one counts as
 * existing, so `ante=""` gives 0.
 */
export const parseItem = record({
  ...texts('game', 'seats'),
  ...numbers('players', 'maxPlayers'),
  ...optional.numbers('lowStake', 'highStake', 'startDate', 'buyIn', 'maxPrize', 'pointScore', 'ante'),
  ...optional.texts('stakes', 'limit', 'walletType'),
});
export type QuickSeatItem = Parsed<typeof parseItem>;

/**
 * Both lists use the same item parser, and each is left out when it has no items. An absent
 * `buyinMultiplier` is NaN and would spread through any calculation.
 */
export const getQuickSeatWizard = record({
  ...texts('id', 'walletType', 'choose'),
  ...numbers('buyinMultiplier', 'maxGames'),
  singleTables: optional.children('SingleTables/Item', parseItem),
  tournaments: optional.children('Tournaments/Item', parseItem),
});
export type QuickSeatWizard = Parsed<typeof getQuickSeatWizard>;

// News

const parseNewsEntry = record({
  ...texts('imageId', 'format', 'id', 'newsType', 'bannerLink'),
  ...optional.numbers('time'),
  // `optional.text` would keep an empty ShortText as ''. Here `||` drops it as well, so a
  // `shortText` that exists has some text.
  shortText: node => XPath.string(node, 'ShortText') || undefined,
});
export type News = Parsed<typeof parseNewsEntry>;
/**
 * Takes elements that the caller has already selected, and keeps their order.
 */
export const parseNews = (list: readonly INode[]): News[] => list.map(parseNewsEntry);

export const getNewsList = record({ news: children('News', parseNewsEntry) });
/**
 * The "*" accepts entries of any element name. Removed entries use the full news parser too: one
 * with only `id="5"` has that id and empty texts for `imageId`, `format`, `newsType` and
 * `bannerLink`. If nothing was removed, `removed` is missing, so callers must check both lists.
 */
export const getChanges = record({
  modified: optional.children('Modified/NewsList/*', parseNewsEntry),
  removed: optional.children('Removed/NewsList/*', parseNewsEntry),
});

// Promotions and player statistics

export const getCpExchangeInfo = record({
  ...numbers('amount'),
  ...texts('wallet'),
  cpExchangeRates: optional.children(
    'CpExchangeRates',
    record({
      ...texts('type', 'wallet'),
      cpExchangeRate: children('CpExchangeRate', record(numbers('amount', 'cpAmount'))),
      cpExchangeLimit,
    }),
  ),
});
/**
 * There is an entry for each CpExchangeRates element, with its own list of rates. An entry has
 * `cpExchangeLimit` only if the server sent a limit for it.
 */
export type CpExchangeInfo = Parsed<typeof getCpExchangeInfo>;

export const getContests = record({ contest: children('Contest', parseContest) });
/**
 * An absent `registered` reads as false, so it can't be told from a refusal to register.
 */
export const getRegisterInContest = record({ ...texts('id'), ...booleans('registered') });
export const geyMyBonuses = record({ bonus: children('Bonus', parseBonus) });
export const getWaitingRandomBonuses = record({ randomPrize: children('RandomPrize', parseRandomPrize) });
/**
 * The element looks like a Bonus but needs its own parser: `money` is a single object here and a
 * list in the records of `geyMyBonuses`.
 */
export const getGameBonuses = record({ gameBonus: children('GameBonus', parseGameBonus) });

/**
 * These are fields and not parsers, to be spread into several records. The readers keep no state,
 * so sharing them is harmless.
 */
const icons = texts('desktopIcon', 'mobileIcon');
/**
 * `name` is an attribute, whereas both descriptions are child elements.
 */
const descriptions = {
  ...texts('name'),
  fullDescription: text('fullDescription'),
  shortDescription: text('shortDescription'),
};

/** The texts and icons for the panel of player statistics, in the order of the levels. */
export const getHudConfig = record({
  aggressions: child(
    'Aggressions',
    record({ ...icons, aggression: children('Aggression', record({ ...texts('color'), ...descriptions })) }),
  ),
  gameStyles: record({ gameStyle: children('GameStyles/GameStyle', record({ ...icons, ...descriptions })) }),
  lucks: record({
    luck: children('Lucks/Luck', record({ ...icons, ...texts('name'), description: text('description') })),
  }),
});
/**
 * The icons sit at different levels: `aggressions` has one pair for the whole group, while each
 * game style and each luck has its own. All three groups exist even if their elements are missing,
 * with empty lists inside.
 */
export type HudConfig = Parsed<typeof getHudConfig>;
