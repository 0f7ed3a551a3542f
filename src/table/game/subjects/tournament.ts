// State of a tournament at its table: seating, levels, breaks, deals and knockouts.
import { BigMath } from '../../../core/math/BigMath';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { GameDetailsKeyGroups } from '../../../net/vocabulary/keys/GameDetailsKeys';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { TournamentStatus as Status } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { STAYS, TIME_SHORT } from '../../../net/vocabulary/views/toastTimes';
import { canTakeAddon, rebuyAsks } from '../../../sessions/table/questions';
import { ActionsConstants as C } from '../../../sessions/table/state/ActionsConstants';
import type { Change, GameState } from '../../../sessions/table/state/records';
import type { TournamentInfo } from '../../../sessions/table/state/tournamentRecords';
import { DistributorActions } from '../../contracts/DistributorActions';
import type { Release } from '../Pacing';
import type { TableCore } from '../TableCore';
import { softCloseTable } from './closing';
import { drawTourneyRegisterState, pushDetails, pushNextLevel } from './dependents';
import {
  closeDialog,
  countdown,
  hideRebuyPause,
  isOpen,
  operatorText,
  showSeatingToTourneyMessage,
  showTournamentState,
  toast,
} from './messages';
import { refreshReentry, showUnseenResult } from './results';
import { breakText, getTimeLimitLevelChangeMessage, levelToCome } from './tournamentTexts';

/**
 * Translates the tournament's status into messages, dialogs and buttons of the table.
 * `stateTournamentInfo` does the main work: it closes what is outdated, shows the message for the
 * current status and then refreshes the dependent parts. It reads nearly everything from the
 * session's details, where the current and previous values must already be stored. An open result
 * dialog holds back most messages. The text about waiting is computed separately, from the seats
 * and the status, and deals and knockouts have their own entry points.
 */
const GOING: readonly unknown[] = [Status.RUNNING, Status.LATE_REG, Status.DEALING];
const CANCELLED: readonly unknown[] = [Status.CANCELLING, Status.CANCELED, Status.CANCELED_NOT_PAID];
const OCCUPIED: readonly string[] = [SeatState.ACTIVE, SeatState.LIMIT, SeatState.OUT];
const OTHER_TABLES = '{locale|STR_TOURNAMENT_WAITING_OTHER_TABLES}';
const OTHER_PLAYERS = '{locale|STR_WAITING_FOR_OTHER_PLAYERS}';

/** Returns the price of the next chips as a text, to find out whether an open dialog is outdated. */
function termsOf(info: TournamentInfo | undefined): string {
  // A rebuy goes before an add-on, and the leading flag keeps them apart when their prices are
  // equal. An add-on with cost 10, cpCost 0 and 5000 chips gives 'false;10;0;5000'. Without an
  // offer the text is empty.
  const offer = info?.rebuy ?? info?.addon;
  return offer ? [!!info?.rebuy, offer.cost, offer.cpCost, offer.chips].join(';') : '';
}

/**
 * True if the server waits for the player's rebuy. It holds the seat until the time is over, even in a break
 * or after the last rebuy.
 */
export function isAskedToRebuy({ session }: TableCore): boolean {
  const wait = session.gameState?.waitingForRebuy;
  return !!wait && rebuyAsks(wait, session).listed && session.offers.isOpen(wait);
}

export function stateTournamentInfo(game: TableCore, info: TournamentInfo | null | undefined): void {
  // `info` is only tested here, its content is read from the session. Without it, the steps below
  // are skipped.
  if (!info) return pushDetails(game, GameDetailsKeyGroups.TOURNAMENT, true);
  const { details, status, actionsStates } = game.session;
  const { current, previous } = details.tiStatus;
  if (previous === Status.REGISTERING && current !== previous) game.actionsManager?.setButtons();
  // Keep the dialog for an add-on that is sold in this break.
  const onBreak = details.tiBreak?.active && !status.isHandInAction && !canTakeAddon(game.session);
  // If the cost rises from 10 to 20, the two texts differ and the open dialog would show an old
  // price. An offer that appears or ends counts as a difference, too.
  const outdated = termsOf(details.tournamentInfo) !== termsOf(details.prevTournamentInfo);
  if ((onBreak || outdated) && !isAskedToRebuy(game)) closeDialog(game, Ui.DIALOG_REBUY);
  hideRebuyPause(game);
  // Must come before `showStatus`, which may show a message with this id again. In the other order
  // the new message would be hidden.
  game.interaction.hideMessage(Ui.MESSAGE_TOURNAMENT_STATE);
  showStatus(game);

  pushDetails(game, GameDetailsKeyGroups.TOURNAMENT);
  pushNextLevel(game);
  if (current !== Status.DEALING) closeDealMaking(game);
  game.updateTableSkins();
  // Both settings are reset before the check, so the waiting add-on is used up by this one
  // attempt, even if no dialog is shown.
  if (actionsStates.getGameSetting(C.WAIT_AUTO_ADDON) === 1) {
    actionsStates.setGameSetting(C.WAIT_AUTO_ADDON, -1);
    actionsStates.setGameSetting(C.GS_AUTO_ADDON, -1);
    // The break may have ended while the player was in the lobby.
    // A rebuy uses the same dialog and is more important: without it, the player is out.
    if (canTakeAddon(game.session) && !isAskedToRebuy(game)) showRebuyDialog(game, { isAddon: true });
  }
  drawTourneyRegisterState(game);
  refreshReentry(game);
  showUnseenResult(game);
}

/** True if the tournament result is open. Other messages must not cover it. */
export const readsResult = (game: TableCore) => isOpen(game, Ui.DIALOG_TOURNAMENT_RESULT);

function showStatus(game: TableCore): void {
  const net = game.session;
  const { tiStatus, tiBreak, real } = net.details;
  const { current } = tiStatus;
  if (current === Status.SEATING) {
    if (!tiStatus.isWindfall) showSeatingToTourneyMessage(game);
  } else if (CANCELLED.includes(current)) softCloseTable(game);
  else if (current === Status.COMPLETED) {
    const offered = isOpen(game, Ui.DIALOG_REMATCH) || isOpen(game, Ui.DIALOG_FIND_TOURNAMENT);
    // A player who already has an offer or a result needs no closing text. `showTimeLimitFinish`
    // checks the time limit itself, so other completed tournaments show nothing here.
    if (!offered && !readsResult(game) && !net.getPlaySameTournamentState()) showTimeLimitFinish(game);
  } else if (tiStatus.active && !net.status.isHandInAction) {
    if (tiBreak?.active && real) net.balance.update();
    // Don't cover the add-on dialog: the message would hide its terms.
    const covers = readsResult(game) || (tiBreak?.isAddon && isOpen(game, Ui.DIALOG_REBUY));
    // A break during deal making shows no message.
    if (tiBreak?.active && current !== Status.DEALING && !covers) showBreakMessage(game);
    if (current === Status.PAUSED) showPausedMessage(game);
  }
}

export function showPausedMessage(game: TableCore): void {
  if (readsResult(game)) return;
  const { description } = game.session.details.tiStatus;
  // A missing or blank description adds nothing. Otherwise it starts on a new line inside the
  // translated text.
  const why = description?.trim() ? `\n${operatorText(description)}` : '';
  showTournamentState(game, `{locale|STR_TABLE_INFO_TOURNAMENT_PAUSED|${why}}`);
}

export function showTimeLimitFinish(game: TableCore): void {
  const { isTimeLimited, current, description } = game.session.details.tiStatus;
  if (!isTimeLimited || current !== Status.COMPLETED) return;
  // The operator's text goes first, and an empty one falls back to the standard text.
  showTournamentState(game, operatorText(description) || '{locale|STR_TABLE_INFO_TOURNAMENT_TL_FINISH}');
}

export function changeTournamentInfoChange(game: TableCore, info: TournamentInfo): void {
  game.stateTournamentInfo(info);
  const { tiStatus, tournamentInfo, prevTournamentInfo, isHistory } = game.session.details;
  const level = tournamentInfo?.currentLevel?.number ?? 0;
  // A missing level counts as 0. Going from 3 to 4 shows the toast, while 4 to 4 and 0 to 1 don't.
  // Without previous info, a level above 1 also counts as new.
  if (GOING.includes(tiStatus.current) && level > 1 && level !== prevTournamentInfo?.currentLevel?.number) {
    const lines = [
      game.getStackLevelChangeMessage(),
      tiStatus.isTimeLimited && getTimeLimitLevelChangeMessage(game.session),
    ];
    // Either line can be missing. The filter prevents empty lines, and without lines there is no
    // toast.
    const text = lines.filter(Boolean).join('\n');
    if (text && !isHistory && !readsResult(game))
      toast(game, 'info', text, TIME_SHORT, Ui.MESSAGE_LEVEL_CHANGED);
  }
  game.updateWalletMode();
  refreshWaitingTableInfo(game);
}

function showBreakMessage(game: TableCore): void {
  const { details } = game.session;
  const { tiBreak } = details;
  const text = breakText(game.session);
  const action = canTakeAddon(game.session) ? Ui.ACTION_ADDON : '';
  // A break that is still launching gets a toast that stays, not a countdown.
  if (tiBreak?.launching) return toast(game, 'time', text, STAYS, Ui.MESSAGE_TOURNAMENT_STATE, action);
  // A synchronized break has its own end. Other breaks end when the next level starts. If neither
  // time is known, 0 is passed.
  const end = tiBreak?.isSynchro ? tiBreak.periodTo : levelToCome(details)?.periodFrom;
  const over = '{locale|STR_TABLE_INFO_TOURNAMENT_BREAK_FINISHED}';
  countdown(game, Ui.MESSAGE_TOURNAMENT_STATE, 'time', [text, over], end ?? 0, action);
}

/**
 * Updates the message of an add-on break after the player has taken the add-on. Returns true if there is such
 * a break.
 */
export function refreshAddonBreak(game: TableCore): boolean {
  const { tiBreak, tiStatus } = game.session.details;
  const shown = !!tiBreak?.isAddon && tiStatus.current !== Status.DEALING;
  if (shown) showBreakMessage(game);
  return shown;
}

export function showRebuyDialog(game: TableCore, more?: object): void {
  const { details, status, balance } = game.session;
  // Chips may have returned from another table.
  balance.update();
  // `more` is spread last, so it can override the standard fields as well as add some, such as
  // `isAddon`.
  game.interaction.showDialog(Ui.rebuy({ details, status, balance: balance.getTargetBalance(), ...more }));
}

/** With `keep`, doesn't replace the text about waiting for other tables. */
export function refreshWaitingTableInfo(game: TableCore, keep = true): void {
  const { isHistory, tiStatus } = game.session.details;
  // Replays and completed tournaments wait for nobody, so the text is cleared whatever the seats
  // say.
  if (isHistory || tiStatus.current === Status.COMPLETED) game.actionsManager?.setWaitingTableInfo('');
  else game.actionsManager?.setWaitingTableInfo(waitingText(game), keep ? OTHER_TABLES : undefined);
}

function waitingText(game: TableCore): string {
  const { details, status, serverTime } = game.session;
  const { tiStatus, tiParticipants } = details;
  // The order of the checks is the order of importance. This text is more exact than the general
  // one about other tables below, so it must be tested first.
  if (status.waitingForOtherTables && tiStatus.finishing && tiStatus.finishing.periodTo < serverTime.time) {
    return '{locale|STR_TABLE_INFO_TOURNAMENT_TL_FINISH_OTHER_TABLE}';
  }
  if (details.isTournament && GOING.includes(tiStatus.current)) {
    const players = game.seats.active.filter(seat => OCCUPIED.includes(seat.state)).length;
    // True if no more players are left here than may go on, while the tournament has more. With
    // one winner per table, one player here and 5 remaining, the table is won. With 1 remaining it
    // isn't, because 1 is not greater than 1, and a missing count is taken as 0.
    const wonHere =
      details.shootOut &&
      players <= details.shootOutWinnersFromTable &&
      (tiParticipants?.remaining ?? 0) > players;
    // Only a player with a seat gets this text. For a spectator of a won table, the general checks
    // below decide.
    if (wonHere && status.mySeat > -1) return '{locale|STR_WAITING_SHOOTOUT}';
    if (!wonHere && players === 1) return OTHER_PLAYERS;
  }
  if (status.waitingForOtherTables) return OTHER_TABLES;
  return status.waitingForBoostGame && !status.meInGame && status.myMoneyInPlay > 0 ? OTHER_PLAYERS : '';
}

export function stateDeal(game: TableCore, deal: GameState['dealState']): void {
  // The result dialog goes first, so a deal is not opened over it.
  if (readsResult(game)) return;
  const { details, status, serverTime, orders } = game.session;
  game.interaction.hideMessage(Ui.MESSAGE_DEAL_MAKING);
  // `answered` is looked up with the start time of this deal, which tells it apart from an answer
  // to an earlier one.
  game.interaction.showDialog({
    ...Ui.dealMaking(details, status, deal, serverTime.runtimeOffset, game.blockingDialogs),
    answered: orders.isOpen('deal', deal?.startTime),
  });
}

export function updateDeal(game: TableCore): void {
  game.interaction.updateDialog(Ui.DIALOG_DEAL_MAKING, game.session.getDealInfo());
}

export function parseMakeDeal(game: TableCore, { value }: Change<'getMakeDeal'>): void {
  // Only a change without a value updates the dialog, and only while the deal is being made.
  if (game.session.details.tiStatus.current === Status.DEALING && !value) updateDeal(game);
}

export function closeDealMaking(game: TableCore): void {
  closeDialog(game, Ui.DIALOG_DEAL_MAKING);
  // The question about cancelling the deal uses the general message dialog, so its id is passed to
  // name the one that is meant.
  closeDialog(game, Ui.DIALOG_MESSAGE, Ui.QUESTION_CANCEL_DEAL);
  game.interaction.hideMessage(Ui.MESSAGE_DEAL_MAKING);
}

export function changeKnockoutPayouts(
  game: TableCore,
  change: Change<'getKnockoutPayouts'>,
  release: Release,
): void {
  const { details, status } = game.session;
  const seats = game.seats.active;
  // One change can contain several payouts for the player. Amounts of 5 and 7 give one toast with
  // the sum 12 and both names. Without a payout the sum stays 0 and there is no toast.
  const mine = change.knockoutPayouts.filter(({ seat }) => seat === status.mySeat);
  const won = mine.reduce((sum, { amount }) => BigMath.sum(sum, amount), 0);
  if (won > 0 && AppSettings.boolean(PokerSettings.TABLE_SHOW_KNOCKOUT_MESSAGES)) {
    const amount = `{currency|${won}|${details.mode}|pocket=${details.pocket}}`;
    const busted = mine.map(payout => seats[payout.busted]?.nick).join(', ');
    toast(game, 'info', `{locale|STR_KNOCKOUT_MESSAGE_PLAYER|${amount}|${busted}}`);
  }
  if (game.bountyDistributor) return game.bountyDistributor.distribute(DistributorActions.KNOCKOUT, change);
  // These values belong to the seats of all players in the change, not only to the player's own.
  // An index without a seat is skipped.
  for (const { seat: index, amount } of change.knockoutBountys) {
    const seat = seats[index];
    if (seat) seat.knockoutValue = amount;
  }
  release();
}
