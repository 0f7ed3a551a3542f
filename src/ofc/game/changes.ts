// Handlers of paced changes at an open-face table. If a change starts an animation, its end releases the
// change.
import { PokerSounds } from '../../assets/sound/PokerSounds';
import { SeatState } from '../../net/vocabulary/tables/SeatState';
import { InteractionIds as Ids } from '../../net/vocabulary/views/InteractionIds';
import { TIME_SHORT } from '../../net/vocabulary/views/toastTimes';
import { NetworkServices } from '../../services/NetworkServices';
import { isFantasyDeal } from '../../sessions/ofc/rows';
import type { Change } from '../../sessions/table/state/records';
import { DistributorActions as Play } from '../../table/contracts/DistributorActions';
import type { Release } from '../../table/game/Pacing';
import { offerSitIn } from '../../table/game/subjects/sitIn';
import { closeDialog, isOpen, toast } from '../../table/game/subjects/messages';
import { refreshWaitingTableInfo, showPausedMessage } from '../../table/game/subjects/tournament';
import type { ChineseSeatMobile } from '../seat/ChineseSeatMobile';
import type { ChineseTable } from './ChineseTable';
import { addScores } from './restore';
import { changeNewPlayer, changeTakeSeat, offerJoining } from './seating';
import * as turns from './turns';

/**
 * The record is typed any because the handlers in the map below take different change types.
 */
type Handler = (game: ChineseTable, change: any, release: Release) => unknown;
type PlayerAction = Change<'getPlayerAction'>;

/** Time to look at a sorted row, in milliseconds. */
const SORTING_TIME = 750;
/**
 * Counted in frames, not milliseconds, because changeEndHand passes it to waitFrames.
 */
const FRAMES_BETWEEN_HANDS = 3;

/**
 * Wraps a handler that is finished when it returns. The result of show is ignored, so asynchronous
 * work in it would not be waited for.
 */
const atOnce =
  (show: (game: ChineseTable, change: any) => void): Handler =>
  (game, change, release) => {
    show(game, change);
    release();
  };

/** Ends the turn of a seat and returns the seat. */
function doneAt(game: ChineseTable, id: number | undefined): ChineseSeatMobile {
  const seat = game.seatAt(id);
  turns.funcActionsComplete(game, seat);
  return seat;
}

/**
 * A negative dealer leaves the dealer button where it is. The rest of the table information is
 * still updated.
 */
function changeNewHand(game: ChineseTable, { dealer, number }: Change<'getNewHand'>): void {
  const { details, status } = game.session;
  const button = game.dealerChipControl;
  game.interaction.hideDialog(Ids.DIALOG_DEAL_MAKING);
  game.interaction.hideMessage(Ids.MESSAGE_REBUY);
  if (dealer >= 0) {
    // With boostPoker the button first jumps home without animation. Animation is switched on
    // again before newPosition, so only the way from home to the dealer is animated.
    button.animation = false;
    if (details.boostPoker) button.homePosition();
    button.animation = true;
    button.newPosition(dealer);
  }
  game.setComplexInfoData('currHand', number);
  // Don't show this to a player who is buying chips. They don't play yet, and it would cover the dialog.
  if (status.gameNumber === 1 && !details.isTournament && !isOpen(game, Ids.DIALOG_BUY_CHIPS))
    toast(game, 'info', '{locale|STR_CHAT_OFC_NEW_ROUND}', TIME_SHORT);
  NetworkServices.networks.lobby?.requests.getCurrentPlayerLevelInfo();
  refreshWaitingTableInfo(game, false);
}

/**
 * Clears the finished hand and then offers the next step: joining for an observer, sitting in for
 * a player who is out. The release is handed to the pacing and not called here, so this handler
 * must not be wrapped in atOnce.
 */
function changeEndHand(game: ChineseTable, { endRound }: Change<'getEndHand'>, release: Release): void {
  const { details, status } = game.session;
  const { interaction, ownSeat } = game;
  interaction.hideDialog(Ids.DIALOG_NEW_ROUND);
  game.cardsDistributor.clear();
  if (details.isTournament) {
    interaction.hideDialog(Ids.DIALOG_REBUY);
    interaction.hideMessage(Ids.MESSAGE_REBUY);
    if (details.tiStatus.paused) showPausedMessage(game);
  }
  game.setComplexInfoData('lastHand', status.lastHand);
  game.setComplexInfoData('currHand', 0);
  game.stateCleaner();
  if (!ownSeat) offerJoining(game);
  else if (ownSeat.state === SeatState.OUT) offerSitIn(game);
  refreshWaitingTableInfo(game);
  // Caps go back only when the whole round is over, and never in a tournament. After a hand in the
  // middle of a round they stay on the seats.
  if (endRound && !details.isTournament) for (const seat of game.seats.active) seat.returnCap();
  game.pacing.waitFrames(FRAMES_BETWEEN_HANDS, release);
}

/**
 * Sitting in must not disturb a turn of the player that still runs. While activeActions is set, a
 * seat in state LIMIT keeps its state and last action, and the buttons of the turn stay. Only a
 * seat that is OUT becomes ACTIVE even then.
 */
function changePlayerActionSitIn(game: ChineseTable, { seat: id, action }: PlayerAction): void {
  const seat = game.seatAt(id);
  const mine = seat === game.ownSeat;
  seat.disabled = false;
  if (!game.activeActions || seat.state === SeatState.OUT)
    Object.assign(seat, { state: SeatState.ACTIVE, lastAction: action });
  if (mine && !game.activeActions) game.buttons.setButtons();
  if (mine) refreshWaitingTableInfo(game);
}

function changePlayerActionSitOut(game: ChineseTable, { seat: id, action }: PlayerAction): void {
  // The turn ends before the new state is assigned. For a seat that was in LIMIT,
  // funcActionsComplete therefore sets ACTIVE first, and OUT then replaces it. The player's own
  // seat gets its offer to sit in from the call below.
  const seat = Object.assign(doneAt(game, id), { state: SeatState.OUT, disabled: true, lastAction: action });
  if (seat !== game.ownSeat) return;
  closeDialog(game, Ids.DIALOG_NEW_ROUND);
  offerSitIn(game);
  refreshWaitingTableInfo(game);
}

function changePlayerActionTimedOut(
  game: ChineseTable,
  { seat: id }: Change<'getPlayerActionTimedOut'>,
): void {
  // The turn ends for any seat, but only the player's own seat is told about the timeout.
  const seat = doneAt(game, id);
  if (seat === game.ownSeat) seat.timeOut();
}

function changePlayerActionPostCap(game: ChineseTable, { seat: id }: Change<'getPlayerActionPostCap'>): void {
  const { cap, isTournament } = game.session.details;
  const seat = doneAt(game, id);
  // The dialog may have opened again after another request was refused.
  if (seat === game.ownSeat) closeDialog(game, Ids.DIALOG_NEW_ROUND);
  // The turn and the dialog are finished even for a seat that doesn't play. Only the booking of
  // the cap is skipped for it.
  if (!turns.isPlaying(seat)) return;
  seat.clear();
  // At a cash table postCap does the whole booking. In a tournament the two calls below move the
  // amount: with a cap of 500, the balance loses 500 and the cap gains 500.
  if (!isTournament) return seat.postCap(cap);
  seat.subtractBalance(cap);
  seat.addCap(cap);
}

function changePlayerActionLayOut(game: ChineseTable, change: Change<'getPlayerActionLayOut'>): void {
  // Ends the turn first, which also stops the clock of the seat. No release is called here,
  // because the change is held until the cards are laid out.
  const seat = doneAt(game, change.seat);
  if (seat === game.ownSeat) closeDialog(game, Ids.DIALOG_MESSAGE, Ids.QUESTION_LAYOUT);
  seat.layoutCards(change.layOut);
}

/** Shows moves of other players. The player's own moves are already visible. */
function changePlayerActionMoveCards(
  game: ChineseTable,
  change: Change<'getPlayerActionMoveCards'>,
  release: Release,
): void {
  const seat = game.seatAt(change.seat);
  // Moves of others are animated and hold the change. For the player's own seat the message is
  // just the answer to the report sent by takeSeatReport, so it ends the wait begun there and
  // releases at once.
  if (seat !== game.ownSeat) return seat.moveCards(change.moves);
  seat.endWait();
  release();
}

/**
 * Only the first seat of the record is used. An earlier turn of that seat is ended before the new
 * cards are placed.
 */
function changeDealingCards(
  game: ChineseTable,
  { seats, moves, street = 0 }: Change<'getDealingCards'>,
): void {
  const cards = moves.move.map(({ id, name }) => ({ id, value: name }));
  const seat = doneAt(game, seats.seat[0]?.id);
  // The flag is only ever raised here. A later normal deal can't clear it; announceFantasy does
  // that after playing the sound.
  game.playFantasySound ||= isFantasyDeal(cards.length);
  seat.placeCards(cards, street);
}

function changeCombinationChange(
  game: ChineseTable,
  change: Change<'getCombinationChange'>,
  release: Release,
): void {
  const seat = game.seatAt(change.seat);
  if (change.dead) seat.setDeadHand();
  for (const hand of change.hands ?? []) seat.sortHandCards(hand);
  // The pause applies only if the change names hands and the seat has sorted cards. With no hands,
  // or an empty list, the wait is 0 and nothing delays the next change.
  game.pacing.wait(change.hands?.length && seat.sortedCards ? SORTING_TIME : 0, release);
}

function changeShowdown(game: ChineseTable, showdown: Change<'getShowdown'>, release: Release): void {
  // Passes false for a live showdown. Restoring a table calls the same function with true.
  addScores(game, showdown, false);
  game.audioPlayer.play(PokerSounds.SOUND_SCORES_SHOW);
  // Without points no chips move, so no animation would release the change and it must be done
  // here.
  if (showdown.points > 0) game.chipsDistributor.distribute(Play.SHOWDOWN_DISTRIBUTE, showdown);
  else release();
}

function changePlayerStackAdjusted(game: ChineseTable, change: Change<'getPlayerStackAdjusted'>): void {
  const { isHistory, playMode } = game.session.details;
  const seat = game.seatAt(change.seat);
  const text = `{locale|STR_TABLE_INFO_TOURNAMENT_STACKS_ADJUSTED_CHINESE|{currency|${change.pointScore}|${playMode}}}`;
  if (!isHistory) toast(game, 'info', text, TIME_SHORT, Ids.MESSAGE_STACKS_ADJUSTED_CHINESE);
  seat.reserved = false;
  // A positive stack is the new total, otherwise the adjustment is a difference. A stack of 1500
  // sets the cap to 1500, while a stack of 0 with an adjustment of 200 adds 200 to the current
  // cap.
  if (change.stack > 0) seat.setCap(change.stack);
  else seat.addCap(change.adjustment);
}

/** Shows the buttons of the player's turn again if it still runs. The ban had removed them. */
function changeUnban(game: ChineseTable): void {
  game.interaction.hideMessage(Ids.MESSAGE_BAN);
  game.buttons.renewLayOutState();
}

/**
 * Maps the name of a change to its handler. Entries in atOnce release as soon as they return. The
 * others get the release themselves or leave it to an animation, so wrapping one of them would let
 * the next change start too early.
 */
export const CHINESE_CHANGES: Readonly<Record<string, Handler>> = {
  NewHand: atOnce(changeNewHand),
  EndHand: changeEndHand,
  NewPlayer: atOnce(changeNewPlayer),
  TakeSeat: changeTakeSeat,
  RoundInfo: atOnce((game, info: Change<'getRoundInfo'>) => Object.assign(game.roundInfo, info)),
  PlayerStackAdjusted: atOnce(changePlayerStackAdjusted),
  ActiveChange: atOnce(turns.changeActiveChange),
  MutualActions: atOnce(turns.changeMutualActions),
  SynchronousActions: atOnce(turns.changeSynchronousActions),
  DealingCards: changeDealingCards,
  CombinationChange: changeCombinationChange,
  Showdown: changeShowdown,
  // Has no third argument here, unlike the call in restore.ts that shows the winners of a recorded
  // hand.
  Winners: (game, winners) => game.chipsDistributor.distribute(Play.WINS_DISTRIBUTE, winners),
  Unban: atOnce(changeUnban),
  PlayerActionSitIn: atOnce(changePlayerActionSitIn),
  PlayerActionSitOut: atOnce(changePlayerActionSitOut),
  PlayerActionTimedOut: atOnce(changePlayerActionTimedOut),
  PlayerActionPostCap: atOnce(changePlayerActionPostCap),
  PlayerActionLayOut: changePlayerActionLayOut,
  PlayerActionMoveCards: changePlayerActionMoveCards,
  PlayerActionAllIn: atOnce((game, { seat }: PlayerAction) => (doneAt(game, seat).state = SeatState.ACTIVE)),
  PlayerActionReconnected: atOnce((game, { seat: id }: PlayerAction) => {
    const seat = game.seatAt(id);
    // The seat was only shown as sitting out because the player was away.
    if (seat.absent) seat.state = SeatState.ACTIVE;
    // Cleared only after the check above has read the flag. A seat that is OUT without being
    // absent stays OUT.
    seat.reconnecting = seat.absent = false;
  }),
};
