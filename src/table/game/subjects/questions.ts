// Puts the questions that the server has for the player, and puts them again.
import { PokerInteraction as Ui } from '../../../net/dialogs/PokerInteraction';
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { QUESTIONS, type Question } from '../../../sessions/table/questions';
import type { GameState } from '../../../sessions/table/state/records';
import type { TableCore } from '../TableCore';
import { takeOfferedSeat } from './joining';
import { stateCaptcha } from './limits';
import { isOpen, updateOpenDialog } from './messages';
import { changeWaitingForRebuy } from './players';
import { stateRematch } from './results';
import { isAskedToRebuy, stateDeal } from './tournament';

const PUT: Readonly<Record<Question, (game: TableCore, state: GameState) => unknown>> = {
  heldSeat: (game, { heldSeat }) =>
    heldSeat &&
    !heldSeat.declined &&
    !game.session.status.isTakingSeat &&
    takeOfferedSeat(game, heldSeat.seat, () => {}),
  dealState: (game, { dealState, tournamentInfo }) =>
    dealState && tournamentInfo?.status === TournamentStatus.DEALING && stateDeal(game, dealState),
  // Only open-face tables know it.
  mutualActions: ({ changes }, { mutualActions }) =>
    mutualActions && changes['MutualActions']?.(mutualActions, () => {}),
  captchaState: (game, { captchaState }) => captchaState && stateCaptcha(game, captchaState),
  waitingForRebuy: (game, { waitingForRebuy }) =>
    waitingForRebuy && changeWaitingForRebuy(game, waitingForRebuy),
  rematch: stateRematch,
};

/** Nothing that belongs to a turn may come over them. */
const AFTER_TURN: readonly Question[] = ['waitingForRebuy', 'rematch'];

/** Puts those that a state holds, in two parts: before its turn is shown, and after. */
export function putQuestions(game: TableCore, state: GameState, afterTurn: boolean): void {
  for (const question of QUESTIONS)
    if (AFTER_TURN.includes(question) === afterTurn) PUT[question](game, state);
}

/** A tap takes the question away or locks it. An error names no request: whatever was refused, it may be answered again. */
export function askAgain(game: TableCore): void {
  const { gameState: state, status, offers, closed } = game.session;
  if (!state || closed) return;
  const { mutualActions: call } = state;
  updateOpenDialog(game, Ui.DIALOG_DEAL_MAKING, Ui.DIALOG_UPDATE_ENABLED);
  if (!status.rematchAccepted) updateOpenDialog(game, Ui.DIALOG_REMATCH, Ui.DIALOG_UPDATE_ENABLED);
  if (isAskedToRebuy(game) && !isOpen(game, Ui.DIALOG_REBUY)) PUT.waitingForRebuy(game, state);
  if (!call || !status.activeSeats.includes(status.mySeat)) return;
  if (!offers.isOpen(call) || isOpen(game, Ui.DIALOG_NEW_ROUND)) return;
  status.autoNewRound = false;
  PUT.mutualActions(game, state);
}
