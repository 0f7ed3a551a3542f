// Handlers for the changes and answers of the server, by element name.
import { AppInfo } from '../../../core/environment/AppInfo';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import type { ErrorRecord } from '../../../net/parsers/ErrorDataParser';
import { GameDetailsKeyCore, GameDetailsKeyPlayer } from '../../../net/vocabulary/keys/GameDetailsKeys';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import { TIME_MAJOR } from '../../../net/vocabulary/views/toastTimes';
import { CHAT_REFUSALS } from '../../../sessions/table/handlers/tableLife';
import type { Change, PlayerInfo, SessionLimits } from '../../../sessions/table/state/records';
import { DistributorActions } from '../../contracts/DistributorActions';
import type { AnswerMap, ChangeHandler, ChangeMap, TableCore } from '../TableCore';
import { showDialogBonuses } from './broadcasts';
import { parseShutdownTable } from './closing';
import { drawTourneyRegisterState } from './dependents';
import { offerAgain, parseError } from './errors';
import { firstOpenBuyChips, parseByIn, prepareRegistration } from './joining';
import * as limits from './limits';
import { closeDialog, isOpen, showAlert, showConnectionReplaced, toast, updateOpenDialog } from './messages';
import * as players from './players';
import * as results from './results';
import * as tournament from './tournament';

type Handlers = Readonly<Record<string, (game: TableCore, record: any) => unknown>>;

const nothing = () => {};

/** Handlers of changes that are released as soon as the handler returns. Unknown changes are skipped. */
const CHANGES: Handlers = {
  ChatMessage: players.parseChatMessage,
  Dealer: ({ dealerChipControl: chip }, { number }: Change<'getDealer'>) => {
    chip.animation = true;
    if (number < 0) chip.homePosition();
    else chip.newPosition(number);
  },
  PlayerInfoChanged: players.changePlayerInfoChanged,
  HudChange: (game, { seat: index, hudInfo }: Change<'getHudInfoChanged'>) => {
    const seat = game.seats.active[index];
    if (seat) seat.playerHud = hudInfo;
  },
  NewWaitingPlayer: players.changeNewWaitingPlayer,
  SessionStatistics: players.stateSessionStatistic,
  PlayerActionUseTimeBank: players.changePlayerActionUseTimeBank,
  ReservedChipsChange: players.changeReservedChipsChange,
  PendingReBuy: players.changePendingRebuy,
  WaitingForRebuy: players.changeWaitingForRebuy,
  WaitingList: (game, list: Change<'getWaitingList'>) => {
    game.actionsManager?.setWaitingList(list);
    game.refreshWaitingListButtons();
  },
  DealState: tournament.stateDeal,
  MakeDeal: tournament.parseMakeDeal,
  DealAccepted: tournament.updateDeal,
  GameAttributes: (game, { dealing }: Change<'getGameAttributes'>) =>
    dealing || tournament.closeDealMaking(game),
  TournamentInfoChange: tournament.changeTournamentInfoChange,
  WaitingForOtherTables: game => tournament.refreshWaitingTableInfo(game, false),
  TournamentPlayerRanked: results.changeTournamentPlayerRanked,
  Rematch: results.changeRematch,
  RematchAccepted: (game, { seat }) => results.showRematchAnswer(game, seat, true),
  RematchRejected: (game, { seat }) => results.showRematchAnswer(game, seat, false),
  CaptchaState: limits.stateCaptcha,
  Ban: limits.stateBan,
  Unban: game => game.interaction.hideMessage(Ui.MESSAGE_BAN),
  PlayerRestrictedByLimits: limits.changePlayerRestrictedByLimits,
};

const ANSWERS: Handlers = {
  ChatMessage: players.parseChatMessage,
  Throw: players.parseThrow,
  SendEmoji: players.parseSendEmoji,
  Error: (game, error: ErrorRecord) => {
    // A refused chat message has not closed any dialog or button.
    if (!CHAT_REFUSALS.includes(error.code)) offerAgain(game);
    parseError(game, error);
  },
  TableConfigChanged: game => toast(game, 'error', '{locale|STR_TABLE_INFO_SETTINGS_CHANGED}', TIME_MAJOR),
  ConnectionReplaced: game => {
    game.interaction.hideDialogs();
    game.interaction.hideMessages();
    game.clearDistributors();
    game.stateCleaner();
    showConnectionReplaced(game);
    game.tableCompleted();
  },
  Alert: (game, { value }: Change<'getAlert'>) => {
    showAlert(game, value);
    closeDialog(game, Ui.DIALOG_PASSWORD);
    game.refreshWaitingListButtons();
  },
  PlayerInfo: (game, player: PlayerInfo) => {
    game.setComplexInfoData(GameDetailsKeyCore.PLAYER_INFO, player);
    game.setComplexInfoData(GameDetailsKeyPlayer.TOURNAMENT, game.session.details.piTournament);
    drawTourneyRegisterState(game);
  },
  ProfileSettings: players.parseProfileSettings,
  ShutdownTable: parseShutdownTable,
  SessionWillBeClosed: players.parseSessionWillBeClosed,
  PlayerNotesChanged: players.parsePlayerNotesChanged,
  BalanceInfo: parseByIn,
  BuddyAdded: players.parseBuddyState,
  BuddyRemoved: players.parseBuddyState,
  PlayerMuted: players.parsePlayerMutedState,
  PlayerUnmuted: players.parsePlayerMutedState,
  PlayerReceivedLotteryTickets: players.parseReceiveLotteryTickets,
  UnseenPromoUsages: (game, unseenPromoUsages) => {
    if (!AppInfo.mobile) showDialogBonuses(game, { unseenPromoUsages });
    if (game.buttonBonuses) game.buttonBonuses.enabled = true;
  },
  RandomBonusOptions: (game, randomBonusOptions) =>
    AppInfo.mobile || showDialogBonuses(game, { randomBonusOptions }),
  UnsealedRandomBonus: (game, unsealedRandomBonus) =>
    AppInfo.mobile ||
    updateOpenDialog(game, Ui.DIALOG_BONUSES, { bonusAnimationData: { unsealedRandomBonus } }),
  TableGroup: game => {
    game.refreshWaitingListButtons();
    firstOpenBuyChips(game);
  },
  MakeDeal: tournament.parseMakeDeal,
  WindfallPlayerInfo: (game, { entry }: Change<'getWindfallPlayerInfo'>) =>
    prepareRegistration(game, entry?.length ?? 0),
  LimitsOnPokerSessions: (game, record: SessionLimits) => {
    const { details, status } = game.session;
    details.limits = record;
    // Ignore a late answer if the player already has a seat and buys chips for it.
    const seated = game.buyChipsOpened || status.myMoneyInPlay > 0;
    if (!seated && !isOpen(game, Ui.DIALOG_LIMITS)) limits.openLimitsDialog(game, record, P.REQ_TAKE_SEAT);
  },
  LimitsOnPokerSessionsNotification: (game, record: SessionLimits) => {
    game.session.details.limits = record;
    limits.stateLimitNotification(game);
  },
  LimitsOnPokerSessionsTimeReminder: limits.parseLimitsOnPokerSessionsTimeReminder,
  RakeStructure: (game, structure) =>
    game.interaction.showDialog(Ui.rakeStructure(game.session.details, structure)),

  // Not needed by a table, or handled by its session
  ...Object.fromEntries(
    [
      'Medal',
      'Ping',
      'MoneyExchangeInfo',
      'TargetBalance',
      'TournamentPlayerRegistered',
      'TournamentPlayerUnregistered',
      'ReconnectionRequired',
      P.AD_SEAT_SETTINGS,
      P.AD_TABLE_CONFIG,
      P.AD_CLANS_MEMBER_INFO,
      P.AD_BOUNTY_JACKPOT,
      'ServerTime',
    ].map(name => [name, nothing]),
  ),
};

export function changeHandlers(game: TableCore): ChangeMap {
  const atOnce = Object.entries(CHANGES).map(([name, show]): [string, ChangeHandler] => [
    name,
    (change, release) => {
      show(game, change);
      release();
    },
  ]);
  return {
    ...Object.fromEntries(atOnce),
    DetermineDealer: change =>
      game.cardsDistributor.distribute(DistributorActions.DETERMINATE_DEALER, change),
    KnockoutPayouts: (change, release) => tournament.changeKnockoutPayouts(game, change, release),
  };
}

export const answerHandlers = (game: TableCore): AnswerMap =>
  Object.fromEntries(Object.entries(ANSWERS).map(([name, show]) => [name, answer => show(game, answer)]));
