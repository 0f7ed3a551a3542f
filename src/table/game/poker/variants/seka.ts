// Seka: players pay to open their cards. After a tie, players can pay to play again.
import { MessageState } from '../../../../net/vocabulary/views/MessageState';
import { PokerActions as A } from '../../../../net/vocabulary/views/PokerActions';
import type { Change, Turn } from '../../../../sessions/table/state/records';
import { DistributorActions } from '../../../contracts/DistributorActions';
import { foldRequest } from '../../../contracts/foldRequest';
import type { Release } from '../../Pacing';
import { actions, atOnce, type Handlers } from '../changes';
import type { Requests } from '../dispatch';
import { changePlayerActionPlain, changePlayerActionWithBet, funcSeatPostChips } from '../playerActions';
import type { PlayerAction, PokerTable } from '../PokerTable';
import { refreshTotalPot } from '../readouts';
import { handName } from '../texts';
import { funcSeatComplete, keepsButtons } from '../turns';

/**
 * Shared by announceSeka, which shows the message, and changeSekaRound, which hides it. Both must
 * use the same id.
 */
export const MESSAGE_SEKA = 'messageSeka';
const PAUSE_BEFORE_ROUND = 3500;

/**
 * The text depends on whether the player's own seat is among the turns: either the player is
 * asked, or the player only learns that others are.
 */
export function announceSeka(game: PokerTable, turns: readonly Turn[]): void {
  const asked = turns.some(({ seat }) => seat === game.session.status.mySeat);
  const text = asked ? '{locale|STR_PLAYER_REQUESTING_SEKA}' : '{locale|STR_REQUESTING_SEKA}';
  game.interaction.showSimpleMessage(MESSAGE_SEKA, MessageState.INFO, text);
}

/** Hides the buttons of the turn. Players outside the hand keep their buttons to join, wait or sit in. */
function hideTurn(game: PokerTable): void {
  // The second argument keeps buttons such as those of a player who is out, even though the turn
  // is over.
  if (game.session.status.meInGame) game.buttons.hideButtons(false, keepsButtons(game));
}

/** Ends only the turn of this player, because others may still be deciding. */
function changeAnswer(game: PokerTable, change: PlayerAction): void {
  // The turn ends before the answer is shown. endTurn can set the seat's state back to active, so
  // running it afterwards could overwrite what the action has set.
  funcSeatComplete(game, game.seatAt(change.seat));
  changePlayerActionPlain(game, change);
}

/**
 * Accepting costs chips, unlike the answers handled by changeAnswer. The total pot is refreshed
 * last, after the chips have been posted.
 */
function changeAcceptSeka(game: PokerTable, change: PlayerAction): void {
  funcSeatComplete(game, game.seatAt(change.seat));
  funcSeatPostChips(game, change);
  refreshTotalPot(game);
}

function changeSekaRound(game: PokerTable, _change: unknown, release: Release): void {
  game.interaction.hideMessage(MESSAGE_SEKA);
  // The release is handed to the pacing together with the pause and not called here, so the
  // message is gone before the wait starts.
  game.pacing.wait(PAUSE_BEFORE_ROUND, release);
}

/**
 * The buttons are handled once, before the loop, and so even when no seat holds cards.
 */
function changeDiscardAllCards(game: PokerTable): void {
  hideTurn(game);
  for (const seat of game.seats.active) {
    // Seats without cards are skipped completely: they get neither a fold movement nor a clear.
    if (!seat.cards.cards.length) continue;
    const fold = foldRequest(seat.seatIndex, { noEvent: 'true' });
    game.cardsDistributor.distribute(DistributorActions.PLAYER_CARDS_FOLD, fold);
    // The seat is cleared only after its fold has been passed to the distributor.
    seat.clear();
  }
}

/**
 * The bet is shown first, then the buttons go, then the cards open. The release must be used on
 * both paths: openCards receives it if there are cards, otherwise it is called directly. Without
 * the second path, an action without cards would never release.
 */
function changePlayerActionOpen(game: PokerTable, change: PlayerAction, release: Release): void {
  const { cards, combination } = change.action;
  changePlayerActionWithBet(game, change);
  hideTurn(game);
  if (cards) game.seatAt(change.seat).openCards(cards, handName(combination), release);
  else release();
}

/**
 * The change names no seat, so the cards are always those of the player. The hand name goes to the
 * buttons, and openCards gets none. A missing card list becomes an empty one, so openCards still
 * receives the release.
 */
function changeShowCards(
  game: PokerTable,
  { cards, combination }: Change<'getShowCards'>,
  release: Release,
): void {
  game.buttons.setHandStrength(handName(combination));
  game.seatAt(game.session.status.mySeat).openCards(cards ?? [], undefined, release);
}

/**
 * Opening, accepting and posting send an amount or value taken from the second argument. Rejecting
 * and skipping send nothing more.
 */
export const REQUESTS: Requests = {
  [A.AB_OPEN]: (requests, { open }) => requests.actionOpen(open),
  [A.AB_ACCEPT_SEKA]: (requests, { seka }) => requests.actionAcceptSeka(seka),
  [A.AB_REJECT_SEKA]: requests => requests.actionRejectSeka(),
  [A.AB_POST_BLIND]: (requests, { post }) => requests.actionPostBlind(post),
  [A.AB_SKIP_BLIND]: requests => requests.actionSkipBlind(),
};

/**
 * Both names in the first string share changeAnswer. The opened hand, the shown cards and the new
 * round take a release and pass it on themselves, so they are not wrapped in atOnce.
 */
export const CHANGES: Handlers = {
  ...actions('SkipBlind RejectSeka', atOnce(changeAnswer)),
  PlayerActionAcceptSeka: atOnce(changeAcceptSeka),
  PlayerActionOpen: changePlayerActionOpen,
  ShowCards: changeShowCards,
  DiscardAllCards: atOnce(changeDiscardAllCards),
  SekaRound: changeSekaRound,
};
