// Turns: the clocks at the seats and the buttons of the player.
import { PokerSounds } from '../../../assets/sound/PokerSounds';
import { Visibility } from '../../../display/objects/Visibility';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { InteractionIds } from '../../../net/vocabulary/views/InteractionIds';
import { timeOf, type TableAction, type Turn } from '../../../sessions/table/state/records';
import { hideBy, showBy } from '../../actions/ActionsOwner';
import type { PokerSeatMobile } from '../../seats/PokerSeatMobile';
import { showHeldBack } from '../subjects/limits';
import type { PokerTable } from './PokerTable';
import { getMaxBet } from './readouts';

export const NO_STRADDLE = 'NONE';

export const isOut = (seat: PokerSeatMobile | undefined): boolean => seat?.state === SeatState.OUT;

/** True if the player keeps buttons after the turn: "Sit in", or "Next hand" at a fast-fold table. */
export function keepsButtons(game: PokerTable): boolean {
  const { details, status } = game.session;
  return isOut(game.ownSeat) || (!!details.boostPoker && status.showWinners);
}

export function stopTimeBank({ timeBank }: PokerTable): void {
  timeBank?.stop();
  hideBy(timeBank, Visibility.GAME);
}

/** Ends the current turn, no matter whose it is. */
export function funcActionsComplete(game: PokerTable): void {
  const { meInGame, mySeat, activeSeat, showWinners } = game.session.status;
  stopTimeBank(game);
  game.interaction.hideDialog(InteractionIds.DIALOG_MESSAGE, InteractionIds.QUESTION_FOLD);
  game.destroyMetronome();
  if (game.ownSeat) {
    game.buttons.hideButtons(
      meInGame && activeSeat !== mySeat && !showWinners,
      !meInGame || keepsButtons(game),
    );
  }
  showHeldBack(game);
  game.seats.active.forEach(endTurn);
}

function endTurn(seat: PokerSeatMobile): void {
  if (seat.reserved) return;
  seat.stopDelay();
  seat.reconnecting = false;
  if (seat.state !== SeatState.LIMIT) return;
  seat.setStraddleHint(NO_STRADDLE);
  seat.state = SeatState.ACTIVE;
}

/** Ends the turn of one player. Others may still be thinking. */
export function funcSeatComplete(game: PokerTable, seat: PokerSeatMobile): void {
  endTurn(seat);
  if (seat !== game.ownSeat) return;
  stopTimeBank(game);
  game.destroyMetronome();
  game.buttons.hideButtons(false, keepsButtons(game));
  game.activeActions = false;
}

export function stateActive(game: PokerTable, turn: Turn | undefined, actions?: TableAction[] | null): void {
  const { status, details, serverTime } = game.session;
  game.activeActions = false;
  funcActionsComplete(game);
  if (!turn) return;
  const seat = game.seatAt(status.activeSeat);
  const mine = seat === game.ownSeat;
  seat.animation = false;
  seat.reconnecting = !mine && !!(turn.reconnecting || turn.absent);
  seat.state = SeatState.LIMIT;
  if (details.isHistory) return;
  if (turn.useTimeBank) seat.setTimeBank(turn.timeBank ?? turn.time, turn.startTime, serverTime.time);
  else seat.setDelay(turn.time, turn.startTime, serverTime.time);
  if (!actions || !game.ownSeat) return;
  if (mine) offerActions(game, seat, turn, actions);
  else game.buttons.setQuickButtons(actions);
}

function offerActions(game: PokerTable, seat: PokerSeatMobile, turn: Turn, actions: TableAction[]): void {
  const { serverTime, actionTimer } = game.session;
  const { buttons, timeBank } = game;
  const { startTime, timeBank: bankTime = turn.time } = turn;
  const bank = !!turn.useTimeBank;
  // The ring on the button uses the same time as the clock.
  const timer = {
    delay: timeOf(turn),
    startTime,
    runtimeOffset: serverTime.runtimeOffset,
    bank,
  };
  game.activeActions = true;
  buttons.setQuickButtons();
  buttons.setButtons(actions, seat.balance, game.totalPot, getMaxBet(game), seat.cap, timer);
  if (actionTimer.tickActive) {
    game.runMetronome();
    if (bank) showBy(timeBank, Visibility.GAME, true);
  }
  if (bank) timeBank?.startTimeBank(bankTime, startTime, serverTime.time);
  else timeBank?.setTimeLabel(Math.round(bankTime / 1000));
  if (actionTimer.bankDue) offerTimeBank(game);
}

/** Shows the buttons of the player's turn again if it still runs. The ban had removed them. */
export function changeUnban(game: PokerTable): void {
  const { gameState, status } = game.session;
  game.interaction.hideMessage(InteractionIds.MESSAGE_BAN);
  if (status.activeSeats.includes(status.mySeat)) game.stateActive(gameState?.active, gameState?.actions);
}

export function changeActiveChange(game: PokerTable, turn: Turn): void {
  const { status, details, requests } = game.session;
  game.stateActive(turn, turn.actions);
  if (status.activeSeat !== status.mySeat) return;
  if (!details.isHistory) {
    if (turn.reconnecting) requests.actionSitIn();
    game.audioPlayer.play(PokerSounds.SOUND_ATTENTION);
  }
  game.seatAt(turn.seat).setStraddleHint(NO_STRADDLE);
}

/** Shows several turns at the same time. The player's own turn comes first, because it stops all clocks. */
export function changeSynchronousActions(game: PokerTable, turns: readonly Turn[]): void {
  const { status, details, serverTime } = game.session;
  const mine = turns.find(({ seat }) => seat === status.mySeat);
  if (mine) {
    status.activeSeat = mine.seat;
    game.changeActiveChange(mine);
  }
  if (details.isHistory) return;
  for (const turn of turns) {
    if (turn !== mine) game.seatAt(turn.seat).setDelay(turn.time, turn.startTime, serverTime.time);
  }
}

/** Shows the time bank button when the turn reaches that point. */
export function offerTimeBank({ timeBank, session: { actionTimer, details } }: PokerTable): void {
  if (!timeBank || details.isHistory) return;
  timeBank.enabled = !actionTimer.bankActive && actionTimer.bankTime !== 0;
  showBy(timeBank, Visibility.GAME, !details.isTournament || details.tiStatus.timeBank?.initial !== 0);
}
