// Turns at a table where several players can place their cards at the same time.
import { PokerSounds } from '../../assets/sound/PokerSounds';
import { Visibility } from '../../display/objects/Visibility';
import { PokerInteraction } from '../../net/dialogs/PokerInteraction';
import { ExternalProtocol } from '../../net/vocabulary/protocol/ExternalProtocol';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import { PokerActions } from '../../net/vocabulary/views/PokerActions';
import { ActionsConstants } from '../../sessions/table/state/ActionsConstants';
import type { Change, TableAction, Turn } from '../../sessions/table/state/records';
import { hideBy, showBy } from '../../table/actions/ActionsOwner';
import { offerSitIn } from '../../table/game/subjects/sitIn';
import { showHeldBack } from '../../table/game/subjects/limits';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';
import type { ChineseTable } from './ChineseTable';

/**
 * All other states count as playing, including LIMIT, which a seat has during its turn.
 */
const NOT_PLAYING: readonly string[] = [SeatState.OPEN, SeatState.OUT, SeatState.EMPTY];

export const isPlaying = (seat: ChineseSeatMobile): boolean => !NOT_PLAYING.includes(seat.state);

/** Ends the turn of a seat. */
export function funcActionsComplete(game: ChineseTable, seat: ChineseSeatMobile): void {
  // This part belongs to the player's own seat: clock, time bank, ticking and buttons. For another
  // seat the player's running turn must stay untouched, and only the lines after this block apply.
  if (seat === game.ownSeat) {
    game.timeBank?.stop();
    hideBy(game.timeBank, Visibility.GAME);
    game.destroyMetronome();
    game.sendMoveCards = game.activeActions = false;
    if (seat.state === SeatState.OUT) offerSitIn(game);
    else game.buttons.setButtons();
    showHeldBack(game);
  }
  seat.placeCardsActive = seat.reconnecting = false;
  seat.stopDelay();
  // Only LIMIT goes back to ACTIVE. A seat that is OUT keeps its state.
  if (seat.state === SeatState.LIMIT) seat.state = SeatState.ACTIVE;
}

/**
 * Shows a turn without sounds, so it serves both live changes and restoring. A call without a turn
 * only recomputes activeActions.
 */
export function stateActive(
  game: ChineseTable,
  turn: Turn | undefined,
  actions?: TableAction[] | null,
): void {
  const { details, serverTime } = game.session;
  // The turn of another player doesn't end the player's own turn.
  game.activeActions = !!game.ownSeat?.placeCardsActive;
  if (!turn) return;
  // Without a time bank value, the normal time takes its place. With a time of 20000 and no time
  // bank, the label below shows 20.
  const { time, startTime, timeBank = time, useTimeBank } = turn;
  const seat = game.seatAt(turn.seat);
  const mine = seat === game.ownSeat;
  details.timeBank = turn.timeBank ?? 0;
  seat.animation = false;
  // The player's own seat is never shown as reconnecting or absent, even if the turn says so.
  // callPlayer asks the server to sit in instead.
  seat.reconnecting = !mine && !!turn.reconnecting;
  seat.absent = !mine && !!turn.absent;
  seat.state = seat.absent ? SeatState.OUT : SeatState.LIMIT;
  // A recorded hand shows whose turn it is, but starts no clock and offers no buttons.
  if (details.isHistory) return;
  if (useTimeBank) seat.setTimeBank(timeBank, startTime, serverTime.time);
  else seat.setDelay(time, startTime, serverTime.time);
  if (!actions || !mine) return;

  // The positions are fixed: laying out is expected as the first action and the reporting of moves
  // as the second.
  game.sendMoveCards = actions[1]?.name === 'MoveCards';
  if (actions[0]?.name === PokerActions.SAB_LAY_OUT) seat.placeCardsActive = true;
  game.activeActions = true;
  game.buttons.setButtons(actions);
  if (game.session.actionTimer.tickActive) game.runMetronome();
  // The time bank is visible if it is running or if the turn brings a value other than zero for
  // it.
  showBy(game.timeBank, Visibility.GAME, !!(useTimeBank || turn.timeBank));
  if (useTimeBank) game.timeBank?.startTimeBank(timeBank, startTime, serverTime.time);
  else game.timeBank?.setTimeLabel(Math.round(timeBank / 1000));
  if (game.session.actionTimer.bankDue) offerTimeBank(game);
}

/**
 * If it is the player's turn, plays a sound and returns true. Also sits in a player who was away.
 */
function callPlayer(game: ChineseTable, turn: Turn): boolean {
  const { status, details, requests } = game.session;
  const mine = turn.seat === status.mySeat && !details.isHistory;
  if (mine && (turn.reconnecting || turn.absent)) requests.actionSitIn();
  // Stays silent after a fantasy deal, because announceFantasy plays its own sound right
  // afterwards. It must therefore run before the flag is cleared.
  if (mine && !game.playFantasySound) game.audioPlayer.play(PokerSounds.SOUND_ATTENTION);
  return mine;
}

function announceFantasy(game: ChineseTable): void {
  if (game.playFantasySound) game.audioPlayer.play(PokerSounds.SOUND_FANTASY_WIN);
  game.playFantasySound = false;
}

export function changeActiveChange(game: ChineseTable, turn: Turn): void {
  stateActive(game, turn, turn.actions);
  // Held-back content is shown only when it is someone else's turn, so it doesn't get in the way
  // of the player's own one.
  if (!callPlayer(game, turn)) showHeldBack(game);
  announceFantasy(game);
}

/**
 * The fantasy flag falls after the first turn. If the flag is set and the turns are for another
 * seat and then the player's own, the first one plays the fantasy sound and the second one the
 * attention sound.
 */
export function changeSynchronousActions(game: ChineseTable, turns: readonly Turn[], restore = false): void {
  for (const turn of turns) {
    stateActive(game, turn, turn.actions);
    if (restore) continue;
    callPlayer(game, turn);
    announceFantasy(game);
  }
}

/** Asks the players to post the cap for the next round. */
export function changeMutualActions(
  game: ChineseTable,
  { seats, time, startTime }: Change<'getMutualActions'>,
): void {
  const { details, status, balance, serverTime, actionsStates, orders, tableId } = game.session;
  // An empty list means all seats that play. Seats named by the server are taken without that
  // filter.
  for (const seat of seats.length ? seats.map(id => game.seatAt(id)) : game.seats.active.filter(isPlaying)) {
    const mine = seat === game.ownSeat;
    seat.animation = false;
    seat.state = SeatState.LIMIT;
    // The seat is already marked as LIMIT at this point. The question is skipped if the next round
    // starts automatically or the player has answered for this start time, which answerNewRound
    // records as an order.
    if (details.isHistory || (mine && (status.autoNewRound || orders.isOpen('newRound', startTime))))
      continue;
    // Other seats only get a countdown. The window focus, the dialog and the sound are for the
    // player who has to answer.
    if (!mine) {
      seat.setDelay(time, startTime, serverTime.time);
      continue;
    }
    game.external?.makeCall(ExternalProtocol.SET_FOCUS_TO_WINDOW, tableId);
    const question = PokerInteraction.newRound({
      details,
      status,
      balance: balance.getTargetBalance(),
      roundInfo: { ...game.roundInfo },
      inGameBalance: seat.balance,
      autoStart: actionsStates.getGameSetting(ActionsConstants.GS_DONT_SHOW_DIALOG_NEW_ROUND) > 0,
      time,
      startTime,
      currentTime: serverTime.time,
    });
    game.interaction.showDialog(question);
    game.audioPlayer.play(PokerSounds.SOUND_NEW_ROUND_OPEN);
  }
}

/** Shows the time bank button when the turn reaches that point. */
export function offerTimeBank({ timeBank, session: { actionTimer, details } }: ChineseTable): void {
  if (!timeBank || details.isHistory) return;
  // While the bank is already running, the button isn't enabled again, but its visibility is still
  // updated.
  if (!actionTimer.bankActive) timeBank.enabled = true;
  // In a tournament the button is hidden only if the initial time bank is exactly 0. Missing
  // tournament data counts as available.
  showBy(timeBank, Visibility.GAME, !details.isTournament || details.tiStatus.timeBank?.initial !== 0);
}
