// Shows the questions of the server, also after the table is redrawn.
import { TournamentStatus } from '../../../net/vocabulary/tournaments/TournamentStatus';
import { QUESTIONS, type Question } from '../../../sessions/table/questions';
import type { GameState } from '../../../sessions/table/state/records';
import type { TableCore } from '../TableCore';
import { takeOfferedSeat } from './joining';
import { stateCaptcha } from './limits';
import { changeWaitingForRebuy } from './players';
import { stateRematch } from './results';
import { stateDeal } from './tournament';

const PUT: Readonly<Record<Question, (game: TableCore, state: GameState) => unknown>> = {
  dealState: (game, { dealState, tournamentInfo }) =>
    dealState && tournamentInfo?.status === TournamentStatus.DEALING && stateDeal(game, dealState),
  // Only open-face tables have this handler.
  mutualActions: ({ changes }, { mutualActions }) =>
    mutualActions && changes['MutualActions']?.(mutualActions, () => {}),
  captchaState: (game, { captchaState }) => captchaState && stateCaptcha(game, captchaState),
  waitingForRebuy: (game, { waitingForRebuy }) =>
    waitingForRebuy && changeWaitingForRebuy(game, waitingForRebuy),
  rematch: stateRematch,
};

/** Shown after the player's turn, so that nothing covers them. */
const AFTER_TURN: readonly Question[] = ['waitingForRebuy', 'rematch'];

/** Shows the questions of a state. Called twice: before the turn is shown, and after it. */
export function putQuestions(game: TableCore, state: GameState, afterTurn: boolean): void {
  const { heldSeat } = state;
  if (!afterTurn && heldSeat !== undefined) void takeOfferedSeat(game, heldSeat, () => {});
  for (const question of QUESTIONS)
    if (AFTER_TURN.includes(question) === afterTurn) PUT[question](game, state);
}
