/*
 * Chooses the parser for a change at the table and wraps its result in a node. The element's name,
 * or for a player's action the outer name joined with that of its first child, is looked up in a
 * table of parsers. If there is an entry, the parser reads the original element and the record is
 * packed under the looked-up name; otherwise the caller gets the element back untouched. Several
 * names may share one parser, and some of those parsers read the element's name to tell the cases
 * apart. No state is kept between calls.
 */
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { PokerProtocol as P } from '../../vocabulary/protocol/PokerProtocol';
import { ErrorDataParser } from '../ErrorDataParser';
import type { Reading } from '../fields';
import * as hands from './GameChangesDataParser.hands';
import * as notices from './GameChangesDataParser.notices';
import { GameStateDataParser } from './GameStateDataParser';
import { PlayerInfoDataParser } from '../lobby/PlayerInfoDataParser';
import { PromotionsDataParser } from '../lobby/PromotionsDataParser';
import { ServerDataParser } from '../ServerDataParser';
import { TableDetailsDataParser } from './TableDetailsDataParser';

/**
 * Gathers the parsers in one object, which serves the table below and is also exported, so that
 * callers can run a single parser without going through parseChange. With equal names, a later
 * entry replaces an earlier one: a parser in the hands or notices module would override one of the
 * game state, and the entries written out here would override all three. Keep that in mind when
 * adding a parser to any of these modules.
 */
const parsers = {
  ...GameStateDataParser,
  ...hands,
  ...notices,
  getPlayerInfo: PlayerInfoDataParser.parsePlayerInfo,
  getProfileSettings: PlayerInfoDataParser.parseProfileSettings,
  getBuddies: PlayerInfoDataParser.parseBuddies,
  getTableDetails: TableDetailsDataParser.parseTableDetails,
  getServerTime: ServerDataParser.parseServerTime,
  getError: ErrorDataParser.parseError,
  getUnseenPromoUsages: PromotionsDataParser.parseUnseenPromoUsages,
  getRandomBonusOptions: PromotionsDataParser.parseRandomBonusOptions,
  getUnsealedRandomBonus: PromotionsDataParser.parseUnsealedRandomBonus,
};

/** Players' actions that share a parser. */
const ACTIONS = [
  P.XML_RECONNECTED,
  P.XML_FOLD,
  P.XML_CHECK,
  P.XML_CALL,
  P.XML_BET,
  P.XML_RAISE,
  P.XML_POST_SB,
  P.XML_POST_BB,
  P.XML_SIT_IN,
  P.XML_SIT_OUT,
  P.XML_SHOW,
  P.XML_MUCK,
  P.XML_UNCALLED_BET,
  P.XML_POST_STRADDLE,
  P.XML_POST_RESTRADDLE,
  P.XML_SKIP_STRADDLE,
  P.XML_SKIP_RESTRADDLE,
  P.XML_ACCEPT_MULTI_BOARDS,
  P.XML_REJECT_MULTI_BOARDS,
  P.XML_ALL_IN_CASHOUT,
  P.XML_POST_BLIND,
  P.XML_SKIP_BLIND,
  P.XML_POST_ANTE,
  P.XML_POST_BOMB_POT_ANTE,
  P.XML_ALL_IN,
  P.XML_PAROLE,
  P.XML_POST_OB,
  P.XML_PACK,
  P.XML_SEE_CARDS,
  P.XML_BLIND,
  P.XML_CHAAL,
  P.XML_BOOT,
  P.XML_SIDE_SHOW,
  P.XML_SIDE_SHOW_WINNER,
  P.XML_SIDE_SHOW_ACCEPT,
  P.XML_SIDE_SHOW_REJECT,
  P.XML_BRING_IN,
  P.XML_DOUBLE_BET,
  P.XML_DOUBLE_RAISE,
  P.XML_PASS,
  P.XML_OPEN,
  P.XML_HIT,
  P.XML_STAND,
  P.XML_DISMISS,
  P.XML_DECLARE,
  P.XML_ACCEPT_SEKA,
  P.XML_REJECT_SEKA,
];

/**
 * Builds the key under which a player's action is listed: Fold gives PlayerActionFold. The table
 * and parseChange must both use this function, or the lookup would miss. In the table, the entries
 * with a special parser come after the spread of the shared ones, so a special parser would win if
 * its action were also in the shared list. A new action needs an entry in one of the two places,
 * else its element stays unparsed.
 */
const ofAction = (name: string) => `${P.XML_PLAYER_ACTION}${name}`;

/** The parser of each change, by name. Players' actions have their own names. */
const PARSERS: Readonly<Record<string, Reading<object | null>>> = {
  // Hands, rounds and table state
  [P.XML_NEW_HAND]: parsers.getNewHand,
  [P.XML_END_HAND]: parsers.getEndHand,
  [P.XML_NEW_ROUND]: parsers.getNewRound,
  [P.XML_END_ROUND]: parsers.getEndRound,
  [P.XML_ACTIVE_SEATS]: parsers.getActiveSeats,
  [P.XML_DEALER]: parsers.getDealer,
  [P.XML_DETERMINE_DEALER]: parsers.getDetermineDealer,
  [P.XML_HISTORY_ID]: parsers.getHistoryIdChange,
  [P.XML_LAST_ACTION]: parsers.getLastActionChange,
  [P.XML_GAME_FLAGS_CHANGE]: parsers.getGameFlagsChange,
  [P.XML_BOARDS_NUMBER_CHANGED]: parsers.getBoardsNumberChanged,
  [P.XML_ACTIVE_CHANGE]: parsers.getActiveChange,
  [P.XML_SYNCHRONOUS_ACTIONS]: parsers.getSynchronousActions,
  [P.XML_MUTUAL_ACTIONS]: parsers.getMutualActions,
  [P.XML_ROUND_INFO]: parsers.getRoundInfo,
  [P.XML_GAME_ATTRIBUTES]: parsers.getGameAttributes,
  [P.XML_CAPTCHA_STATE]: parsers.getCaptchaState,
  [P.XML_BAN]: parsers.getBan,
  [P.XML_SESSION_STATISTICS]: parsers.getSessionStatistics,
  [P.XML_WAITING_FOR_REBUY]: parsers.getWaitingState,
  [P.XML_CHOOSE_MULTI_BOARDS]: parsers.getChooseMultiBoards,
  [P.XML_MULTI_BOARDS_CHOSEN]: parsers.getMultiBoardsChosen,
  // Seats and players
  [P.XML_NEW_PLAYER]: parsers.getNewPlayer,
  [P.XML_NEW_WAITING_PLAYER]: parsers.getNewWaitingPlayer,
  [P.XML_PLAYER_INFO_CHANGED]: parsers.getPlayerInfoChanged,
  [P.XML_HUD_CHANGE]: parsers.getHudInfoChanged,
  [P.XML_PLAYER_STACK_ADJUSTED]: parsers.getPlayerStackAdjusted,
  [P.AD_PLAYER_INFO]: parsers.getPlayerInfo,
  [P.AD_PROFILE_SETTINGS]: parsers.getProfileSettings,
  [P.AD_BUDDIES]: parsers.getBuddies,
  [P.AD_BUDDY_ADDED]: parsers.getBuddyAdded,
  [P.AD_BUDDY_REMOVED]: parsers.getBuddyRemoved,
  [P.AD_PLAYER_NOTES_CHANGED]: parsers.getPlayerNotesChanged,
  [P.AD_CLANS_MEMBER_INFO]: parsers.getMemberInfo,
  [P.AD_PLAYER_MUTED]: parsers.getPlayerMuted,
  [P.AD_PLAYER_UNMUTED]: parsers.getPlayerMuted,
  // Cards, boards, pots and results
  [P.XML_DEALING_CARDS]: parsers.getDealingCards,
  [P.XML_DEALING_FLOP]: parsers.getDealingBoard,
  [P.XML_DEALING_TURN]: parsers.getDealingBoard,
  [P.XML_DEALING_RIVER]: parsers.getDealingBoard,
  [P.XML_CHANGED_CARDS]: parsers.getChangedCards,
  [P.XML_SHOW_CARDS]: parsers.getShowCards,
  [P.XML_COMBINATION_CHANGE]: parsers.getCombinationChange,
  [P.XML_LOW_COMBINATION_CHANGE]: parsers.getCombinationChange,
  [P.XML_SHOWDOWN]: parsers.getShowdown,
  [P.XML_POTS_CHANGE]: parsers.getPotsChange,
  [P.XML_RAKE_CHANGE]: parsers.getRakeChange,
  [P.XML_JACKPOT_FEE_CHANGE]: parsers.getJackpotFeeChange,
  [P.XML_BOMB_POT_CHANGE]: parsers.getBombPotChange,
  [P.XML_JACKPOT_PAYOUT]: parsers.getJackpotPayout,
  [P.XML_WINNERS]: parsers.getWinners,
  [P.AD_BAD_BEAT_JACKPOT]: parsers.getBadBeatJackpot,
  [P.XML_KNOCKOUT_PAYOUTS]: parsers.getKnockoutPayouts,
  // Buy-in, rebuy and deal making
  [P.AD_BALANCE_INFO]: parsers.getBalanceInfo,
  [P.XML_CHIP_REBUY]: parsers.getChipsReBuy,
  [P.XML_CHIP_REBUY_RESERVED]: parsers.gerReservedChipsChange,
  [P.XML_PENDING_REBUY]: parsers.getPendingReBuy,
  [P.XML_DEAL_STATE]: parsers.getDealState,
  [P.XML_DEAL_ACCEPTED]: parsers.getDealAccepted,
  [P.XML_MAKE_DEAL]: parsers.getMakeDeal,
  // Tournaments
  [P.XML_TOURNAMENT_INFO_CHANGE]: parsers.getTournamentInfo,
  [P.XML_TOURNAMENT_PLAYER_RANKED]: parsers.getTournamentPlayerRanked,
  [P.XML_REMATCH]: parsers.getRematch,
  [P.XML_REMATCH_ACCEPTED]: parsers.getRematchAccepted,
  [P.XML_REMATCH_REJECTED]: parsers.getRematchRejected,
  [P.XML_TOURNAMENT_PLAYER_MERGED]: parsers.getTournamentPlayerMerged,
  [P.AD_TOURNAMENT_PLAYER_REGISTERED]: parsers.getTournamentPlayerRegistered,
  [P.AD_TOURNAMENT_PLAYER_UNREGISTERED]: parsers.getTournamentPlayerUnregistered,
  [P.AD_BOUNTY_JACKPOT]: parsers.getBountyJackpot,
  [P.XML_WINDFALL_PLAYER_INFO]: parsers.getWindfallPlayerInfo,
  // Table, session and account notices
  [P.AD_TABLE_CONFIG]: parsers.getTableConfig,
  [P.AD_TABLE_GROUP]: parsers.getTableGroup,
  [P.AD_TABLE_DETAILS]: parsers.getTableDetails,
  [P.AD_SHUTDOWN_TABLE]: parsers.getShutdownTable,
  [P.AD_CLOSE_TABLE]: parsers.getCloseTable,
  [P.AD_RAKE_STRUCTURE]: parsers.getRakeStructure,
  [P.AD_SERVER_TIME]: parsers.getServerTime,
  [P.AD_ERROR]: parsers.getError,
  [P.XML_CHAT_MESSAGE]: parsers.getChatMessage,
  [P.XML_THROW]: parsers.getThrow,
  [P.XML_SEND_EMOJI]: parsers.parseSendEmoji,
  [P.AD_ALERT]: parsers.getAlert,
  [P.AD_SESSION_WILL_BE_CLOSED]: parsers.getSessionWillBeClosed,
  [P.AD_RECEIVE_LOTTERY_TICKETS]: parsers.getPlayerReceivedLotteryTickets,
  [P.AD_RECEIVE_UNSEEN_PROMO_USAGES]: parsers.getUnseenPromoUsages,
  [P.AD_RANDOM_BONUS_OPTIONS]: parsers.getRandomBonusOptions,
  [P.AD_UNSEALED_RANDOM_BONUS]: parsers.getUnsealedRandomBonus,
  [P.XML_LIMITS_ON_POKER_SESSIONS]: parsers.getLimitsOnPokerSessions,
  [P.XML_LIMITS_ON_POKER_SESSIONS_NOTIFICATION]: parsers.getLimitsOnPokerSessions,
  [P.XML_LIMITS_ON_POKER_SESSIONS_TIME_REMINDER]: parsers.getLimitsOnPokerSessions,

  // Players' actions
  ...Object.fromEntries(ACTIONS.map(name => [ofAction(name), parsers.getPlayerAction])),
  [ofAction(P.XML_DISCARD)]: parsers.getPlayerActionChangeCards,
  [ofAction(P.XML_CHANGE_CARDS)]: parsers.getPlayerActionChangeCards,
  [ofAction(P.XML_USE_TIME_BANK)]: parsers.getPlayerActionUseTimeBank,
  [ofAction(P.XML_TIMED_OUT)]: parsers.getPlayerActionTimedOut,
  [ofAction(P.XML_LAY_OUT)]: parsers.getPlayerActionLayOut,
  [ofAction(P.XML_MOVE_CARDS)]: parsers.getPlayerActionMoveCards,
  [ofAction(P.XML_POST_CAP)]: parsers.getPlayerActionPostCap,
};

/** Returns a node with the parsed record, or the change itself if it has no parser. */
function parseChange(node: INode): INode {
  // This name serves as the key for the lookup and later as the name of the packed node, so a
  // change to it affects both.
  let name = XPath.nodeName(node);
  // All players' actions arrive as the same outer element, and only the first child tells them
  // apart. With Fold as the first child, the name becomes PlayerActionFold. An action without a
  // child, or with an unknown one such as Sneeze, gives a name that isn't in the table, and the
  // element is returned as it is.
  if (name === P.XML_PLAYER_ACTION) name = ofAction(XPath.nodeName(XPath.firstChildNode(node)));
  // The name comes from the message, so only the table's own keys may count. A plain lookup of
  // toString would find the function that every object inherits and would run it as a parser.
  const parse = Object.hasOwn(PARSERS, name) ? PARSERS[name] : undefined;
  // A typed node already holds a record where an element has its attributes, so a parser must not
  // read it again. This check makes repeated calls harmless: the second one returns the same
  // object. An element without a parser takes the same way out, so callers must be ready for both
  // forms and can tell them apart by the typed mark.
  if (!parse || node.$typed) return node;
  // The windfall's session parses its own details.
  if (name === P.AD_TABLE_DETAILS && XPath.exists(node, 'WindfallTournament')) return node;
  // The parser gets the original element, so it can still read the outer attributes, the children
  // and the received name. The new node carries the joined name instead: a PlayerAction with seat
  // 3 and Fold comes out as PlayerActionFold, with seat 3 and the action named Fold in its record.
  // Code that handles the result must therefore compare against the joined names.
  return XPath.packData(name, parse(node)!);
}

/** Parses the changes at a table. */
export const GameChangesDataParser = { ...parsers, PARSERS, parseChange };
