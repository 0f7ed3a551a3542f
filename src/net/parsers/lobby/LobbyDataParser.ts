/*
 * Turns the answers of the lobby server into typed records by looking up a reader under the name
 * of the XML element. The readers come from the specialised parsers and are gathered in one
 * object, from which the PARSERS table picks those that parseData may apply. Answers without an
 * entry there pass through as elements, and the code that receives them calls the matching reader
 * itself. The exported object offers both groups of readers together with the table and parseData,
 * so a reader can be called directly or through the lookup.
 */
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { PokerProtocol as P } from '../../vocabulary/protocol/PokerProtocol';
import { CasinoDataParser } from './CasinoDataParser';
import { ClientAppearanceDataParser } from './ClientAppearanceDataParser';
import { ErrorDataParser } from '../ErrorDataParser';
import { children, type Reading, record, type Source } from '../fields';
import {
  getAlert,
  getBuddyAdded,
  getBuddyRemoved,
  getSessionWillBeClosed,
} from '../table/GameChangesDataParser.notices';
import { GameStateDataParser } from '../table/GameStateDataParser';
import { parseBountyJackpotInformation } from '../records/NetworkDataParser.promotions';
import { LevelAppearanceDataParser } from './LevelAppearanceDataParser';
import * as answers from './LobbyDataParser.answers';
import { NotificationsDataParser } from './NotificationsDataParser';
import { PlayerInfoDataParser } from './PlayerInfoDataParser';
import { PromotionsDataParser } from './PromotionsDataParser';
import { ServerDataParser } from '../ServerDataParser';
import { TableDetailsDataParser } from '../table/TableDetailsDataParser';

/**
 * The functions are stored as plain references and called later without their original object, so
 * none of them may depend on "this". The spread of answers comes first, which means that an entry
 * written below it replaces one of the same name. To add an answer, put its reader here and also
 * give it an entry in PARSERS; without that entry parseData returns the element unparsed. Two
 * names may share a reader, as the two for the player's level do.
 */
const parsers = {
  ...answers,
  getAlert,
  getBuddyAdded,
  getBuddyRemoved,
  getSessionWillBeClosed,
  getServerTime: ServerDataParser.parseServerTime,
  getError: ErrorDataParser.parseError,
  getPlayerInfo: PlayerInfoDataParser.parsePlayerInfo,
  getProfileSettings: PlayerInfoDataParser.parseProfileSettings,
  getPlayerLevelInfo: PlayerInfoDataParser.parsePlayerLevelInfo,
  getCurrentPlayerLevelInfo: PlayerInfoDataParser.parsePlayerLevelInfo,
  getPlayerLevelChanged: PlayerInfoDataParser.parsePlayerLevelChanged,
  getTargetBalance: PlayerInfoDataParser.parseTargetBalance,
  getBuddies: PlayerInfoDataParser.parseBuddies,
  getPlayers: TableDetailsDataParser.parsePlayers,
  responseTournamentPlayerRanked: GameStateDataParser.getTournamentPlayerRanked,
  getPromocodeUsageResult: PromotionsDataParser.parsePromocodeUsageResult,
  getContestDetails: PromotionsDataParser.parseContestDetails,
  getMyLotteryTickets: PromotionsDataParser.parseMyLotteryTickets,
  getLotteryPayout: PromotionsDataParser.parseLotteryPayout,
  getBadBeatJackpotPayout: PromotionsDataParser.parseBadBeatJackpotPayout,
  getTournamentJackpotPayout: PromotionsDataParser.parseTournamentJackpotPayout,
  getBonusBadge: PromotionsDataParser.parseBonusBadge,
  getUnseenPromoUsages: PromotionsDataParser.parseUnseenPromoUsages,
  getRandomBonusOptions: PromotionsDataParser.parseRandomBonusOptions,
  getUnsealedRandomBonus: PromotionsDataParser.parseUnsealedRandomBonus,
  getNotificationMessage: NotificationsDataParser.parseNotificationMessage,
  getCasinoLobbyTabsConfig: CasinoDataParser.parseCasinoLobbyTabsConfig,
  getCasinoTableBannersConfig: CasinoDataParser.parseCasinoTableBannersConfig,
  getLevelAppearanceConfig: LevelAppearanceDataParser.parseLevelAppearanceConfig,
  getClientAppearanceConfig: ClientAppearanceDataParser.parseClientAppearanceConfig,
};

/** Parsers for answers that the lobby passes on as elements. */
const readers = {
  getTableDetails: TableDetailsDataParser.parseTableDetails,
  getMyTables: record({ table: children('*', answers.parseLobbyTable) }),
  getWindfallWinners: record({ playerInfo: children('*/PlayerInfo', PlayerInfoDataParser.parsePlayerInfo) }),
  getBadBeatJackpot: GameStateDataParser.getBadBeatJackpot,
  getBadBeatJackpots: record({
    badBeatJackpot: children('BadBeatJackpot', GameStateDataParser.getBadBeatJackpot),
  }),
  // This reader needs a second argument besides the node. The wrapper fixes it, so that callers
  // can use the function with just a node, like the other readers in this object.
  getBountyJackpotInformation: (node: Source) => parseBountyJackpotInformation(node, 'BountyJackpot'),
};

/** The parser of each answer, by name. */
const PARSERS: Readonly<Record<string, Reading<object | null>>> = {
  // Lobby, server and session
  [P.AD_LOBBY_INFO]: parsers.getLobbyInfo,
  [P.AD_SERVER_INFO]: parsers.getServerInfo,
  [P.AD_SERVER_TIME]: parsers.getServerTime,
  [P.AD_ERROR]: parsers.getError,
  [P.AD_ALERT]: parsers.getAlert,
  [P.AD_SESSION_WILL_BE_CLOSED]: parsers.getSessionWillBeClosed,
  // The player, avatars, buddies and clans
  [P.AD_PLAYER_INFO]: parsers.getPlayerInfo,
  [P.AD_PROFILE_SETTINGS]: parsers.getProfileSettings,
  [P.AD_PLAYER_LEVEL_INFO]: parsers.getPlayerLevelInfo,
  [P.AD_CURRENT_PLAYER_LEVEL_INFO]: parsers.getCurrentPlayerLevelInfo,
  [P.AD_PLAYER_LEVEL_CHANGED]: parsers.getPlayerLevelChanged,
  [P.AD_TARGET_BALANCE]: parsers.getTargetBalance,
  [P.AD_AVATAR]: parsers.getAvatar,
  [P.AD_SYSTEM_AVATARS]: parsers.getSystemAvatars,
  [P.AD_BUDDIES]: parsers.getBuddies,
  [P.AD_BUDDY_ADDED]: parsers.getBuddyAdded,
  [P.AD_BUDDY_REMOVED]: parsers.getBuddyRemoved,
  [P.AD_PLAYERS]: parsers.getPlayers,
  [P.AD_MY_CLANS]: parsers.getMyClans,
  // Tables, tournaments and quick seat
  [P.AD_OPEN_TABLE]: parsers.getOpenTable,
  [P.AD_OPEN_TOURNAMENT_TABLE]: parsers.getOpenTable,
  [P.AD_TABLE_GROUP_WAITING_LIST_UPDATE]: parsers.getTableGroupWaitingListUpdate,
  [P.AD_TABLE_GROUP_WAITING_LISTS_STATE]: parsers.getTableGroupWaitingListState,
  [P.AD_PRIVATE_TABLE_SETTINGS]: parsers.getPrivateTableSettings,
  [P.AD_TOURNAMENT_STARTED]: parsers.getTournamentStarted,
  [P.AD_TOURNAMENT_PLAYER_REGISTERED]: parsers.getTournamentPlayerRegistered,
  [P.AD_TOURNAMENT_PLAYER_UNREGISTERED]: parsers.getTournamentPlayerUnregistered,
  [P.AD_TOURNAMENT_PLAYER_RANKED]: parsers.responseTournamentPlayerRanked,
  [P.AD_QUICKSEAT_BLOCKS]: parsers.getQuickSeatBlocks,
  [P.AD_QUICKSEAT_WIZARD_DATA]: parsers.getQuickSeatWizard,
  // News, promotions, bonuses and notifications
  [P.AD_NEWS_LIST]: parsers.getNewsList,
  [P.AD_NEWS_LIST_CHANGES]: parsers.getChanges,
  [P.AD_CP_EXCHANGE_INFO]: parsers.getCpExchangeInfo,
  [P.AD_PROMOCODE_USAGE_RESULT]: parsers.getPromocodeUsageResult,
  [P.AD_CONTESTS]: parsers.getContests,
  [P.AD_CONTESTS_DETAILS]: parsers.getContestDetails,
  [P.AD_REGISTER_IN_CONTEST]: parsers.getRegisterInContest,
  [P.AD_MY_LOTTERY_TICKETS]: parsers.getMyLotteryTickets,
  [P.AD_LOTTERY_PAYOUT]: parsers.getLotteryPayout,
  [P.AD_BAD_BEAT_JACKPOT_PAYOUT]: parsers.getBadBeatJackpotPayout,
  [P.AD_TOURNAMENT_JACKPOT_PAYOUT]: parsers.getTournamentJackpotPayout,
  [P.AD_MY_BONUSES]: parsers.geyMyBonuses,
  [P.AD_WAITING_RANDOM_BONUSES]: parsers.getWaitingRandomBonuses,
  [P.AD_GAME_BONUSES]: parsers.getGameBonuses,
  [P.AD_RECEIVE_BONUS_BADGE]: parsers.getBonusBadge,
  [P.AD_RECEIVE_UNSEEN_PROMO_USAGES]: parsers.getUnseenPromoUsages,
  [P.AD_RANDOM_BONUS_OPTIONS]: parsers.getRandomBonusOptions,
  [P.AD_UNSEALED_RANDOM_BONUS]: parsers.getUnsealedRandomBonus,
  [P.AD_NOTIFICATION_MESSAGE]: parsers.getNotificationMessage,
  // Configurations
  [P.AD_HUD_CONFIG]: parsers.getHudConfig,
  [P.AD_CASINO_LOBBY_TABS_CONFIG]: parsers.getCasinoLobbyTabsConfig,
  [P.AD_CASINO_TABLE_BANNERS_CONFIG]: parsers.getCasinoTableBannersConfig,
  [P.AD_LEVEL_APPEARANCE_CONFIG]: parsers.getLevelAppearanceConfig,
  [P.AD_CLIENT_APPEARANCE_CONFIG]: parsers.getClientAppearanceConfig,
};

/** Returns a node with the parsed record, or the answer itself if it has no parser. */
function parseData(node: INode): INode {
  // The element's name is the only key for choosing a reader; its attributes and children play no
  // part in the choice.
  const name = XPath.nodeName(node);
  // The own-property check matters because the name comes from the message. For an element called
  // "constructor", a plain lookup would find the function that every object inherits and call it
  // as a reader. With the check the result is undefined and the element is returned as it is.
  const parse = Object.hasOwn(PARSERS, name) ? PARSERS[name] : undefined;
  // A node that is already typed is returned unchanged, so calling this twice is harmless: its $
  // holds a record by then, not attributes to read. For example, an OpenTournamentTable element
  // with id 7 becomes a node of the same name with { id: '7' } in $, and a second call gives back
  // that very node. The reader's type allows null, but packData is given the result as a record,
  // so a reader listed in PARSERS has to return an object for an existing element.
  return parse && !node.$typed ? XPath.packData(name, parse(node)!) : node;
}

/** Parses the messages of the lobby server. */
export const LobbyDataParser = { ...parsers, ...readers, PARSERS, parseData };
