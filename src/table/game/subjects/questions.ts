// Puts the questions that the server has for the player, and puts them again.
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
  const { heldSeat } = state;
  if (!afterTurn && heldSeat !== undefined) void takeOfferedSeat(game, heldSeat, () => {});
  for (const question of QUESTIONS)
    if (AFTER_TURN.includes(question) === afterTurn) PUT[question](game, state);
}
