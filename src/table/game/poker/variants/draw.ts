// Games in which players change or burn selected cards.
import { PokerSounds } from '../../../../assets/sound/PokerSounds';
import { CardConstants } from '../../../../controls/cards/CardConstants';
import { Lang } from '../../../../format/locale/Lang';
import { factsOf } from '../../../../net/vocabulary/tables/GameTypes';
import { MessageState } from '../../../../net/vocabulary/views/MessageState';
import { PokerActions as A } from '../../../../net/vocabulary/views/PokerActions';
import { TIME_HAND } from '../../../../net/vocabulary/views/toastTimes';
import type { Card, Change, Seats, TableAction } from '../../../../sessions/table/state/records';
import { DistributorActions as Play } from '../../../contracts/DistributorActions';
import type { PokerSeatMobile } from '../../../seats/PokerSeatMobile';
import { atOnce, type Handlers } from '../changes';
import type { Requests } from '../dispatch';
import { showAction } from '../playerActions';
import type { CardsAction, PlayerAction, PokerTable } from '../PokerTable';
import { funcActionsComplete, funcSeatComplete } from '../turns';

export const MESSAGE_BURN = 'burn';

export const SELECTING_ACTIONS: readonly string[] = [A.AB_CHANGE_CARDS, A.AB_DISCARD];

/**
 * Either condition is enough: the game type itself has changes, or this table burns cards.
 */
export const selectsCards = ({ session: { details } }: PokerTable): boolean =>
  !!factsOf(details.gameType).changes || !!details.burnCards;

/** Raises the player's cards if the turn asks for a selection. */
export function openSelection(game: PokerTable, offered: readonly TableAction[]): void {
  const { burnCards = false } = game.session.details;
  const seat = game.ownSeat;
  // If several actions are offered, the first one in the offered order that selects cards decides.
  const asked = offered.find(({ name }) => SELECTING_ACTIONS.includes(name));
  // Nothing is raised without an own seat, without a selection row, or when the turn offers
  // neither of the two actions.
  if (!seat?.selectionRow || !asked) return;
  if (asked.name === A.AB_DISCARD) {
    seat.selectionRow.isBurnCards = burnCards;
    // An action without a number keeps the count that the row already had.
    seat.selectionRow.countDiscardCard = asked.number ?? seat.selectionRow.countDiscardCard;
    game.buttons.renewButtonDiscardState();
    if (burnCards) {
      const text = '{locale|STR_PLAYER_MUST_BURN}';
      game.interaction.showSimpleMessage(MESSAGE_BURN, MessageState.INFO, text, TIME_HAND);
    }
  }
  // Both kinds of selection end up here. The burn flag, the count and the message above belong to
  // discarding only.
  seat.isChangeCardMode = true;
  seat.showSelectedCards();
}

/**
 * The choice is kept in the session's gameBets and not at the seat, and restore reads it from
 * there to mark the cards again. An empty list is stored like any other choice.
 */
export function takeSelection(game: PokerTable, cards: readonly Card[]): void {
  game.session.gameBets.selectedCards = cards;
  game.buttons.renewButtonDiscardState();
}

/**
 * A missing card list counts as 0 cards. The text goes to label 0, which hand names use too.
 */
const tellDrawn = (seat: PokerSeatMobile, { cards }: TableAction) =>
  seat.setCombination(`${Lang.lang('STR_SEAT_DREW_CARD')} ${cards?.length ?? 0}`, 0);

/** Shows how many cards others drew, and the player's selection if these cards are still there. */
export function restore(game: PokerTable, { seat: seats }: Seats): void {
  const { ownSeat, session } = game;
  seats.forEach(({ lastAction, combination }, id) => {
    const seat = game.seatAt(id);
    // A record with a combination is skipped, because the note about drawn cards would take the
    // place of the hand name in the label.
    if (lastAction?.name === A.AB_CHANGE_CARDS && !combination && seat !== ownSeat)
      tellDrawn(seat, lastAction);
  });
  // Only a turn enables the selection.
  freezeSelection(game);
  const row = ownSeat?.cards.cards ?? [];
  // Position and value must both match. If "ks" was picked at position 1 and "2c" lies there now,
  // the pick is dropped. A pick without an id looks at position -1, where a row has no card. If
  // nothing was ever selected, the result stays undefined.
  const picked = session.gameBets.selectedCards?.filter(({ id, value }) => row[id ?? -1]?.value === value);
  session.gameBets.selectedCards = picked;
  // Every card gets a state, so marks from an earlier selection disappear from cards that are no
  // longer picked.
  row.forEach((card, place) => {
    card.state = picked?.some(({ id }) => id === place) ? CardConstants.STATE_SELECTED_SHADOW : '';
  });
}

/** Disables the selection after the player's answer. */
export function freezeSelection(game: PokerTable): void {
  // Only input stops here. The selected cards and their marks remain, which is why restore can
  // call this before it marks the cards. Use closeSelection when the choice itself must go.
  const { ownSeat } = game;
  if (!ownSeat) return;
  ownSeat.isChangeCardMode = false;
  ownSeat.disableSelectCardStackEvents();
}

/** Clears the selection, because there are now other cards at these positions. */
function closeSelection(game: PokerTable): void {
  // Setting this to undefined also keeps a later restore from marking the new cards by the old
  // positions.
  game.session.gameBets.selectedCards = undefined;
  freezeSelection(game);
  game.ownSeat?.hideSelectedCards();
}

/**
 * Ends the turns at all seats before the cards move out. The player's own selection is closed
 * first, since its positions stop being valid, while another player's seat shows how many cards
 * were changed. The new cards come with a separate change, handled by changeChangedCards.
 */
function changePlayerActionChangeCards(game: PokerTable, change: CardsAction): void {
  const seat = game.seatAt(change.seat);
  funcActionsComplete(game);
  if (seat === game.ownSeat) closeSelection(game);
  else tellDrawn(seat, change.lastAction);
  showAction(seat, change.lastAction);
  game.cardsDistributor.distribute(Play.PLAYER_CARDS_CHANGE_OUT, change);
}

function changeChangedCards(game: PokerTable, change: Change<'getChangedCards'>): void {
  funcActionsComplete(game);
  game.cardsDistributor.distribute(Play.PLAYER_CARDS_CHANGE_IN, change);
}

/**
 * Ends the turn of this seat only, through funcSeatComplete, so the clocks of other players keep
 * running. Changing cards and parole end every turn instead.
 */
function changePlayerActionDiscard(game: PokerTable, { seat: id, lastAction, cards }: CardsAction): void {
  const seat = game.seatAt(id);
  showAction(seat, lastAction);
  // The selection is closed before the cards burn, while its positions still refer to the old row.
  if (seat === game.ownSeat) closeSelection(game);
  seat.burnCards(cards ?? []);
  funcSeatComplete(game, seat);
}

/**
 * No cards move here, so a selection stored in gameBets is left alone.
 */
function changePlayerActionParole(game: PokerTable, { seat, action }: PlayerAction): void {
  funcActionsComplete(game);
  showAction(game.seatAt(seat), action);
  game.audioPlayer.play(PokerSounds.SOUND_OTHER_ACTIONS);
}

/**
 * Each entry turns a pressed action into its request. Changing cards sends the selection along,
 * while parole needs no data.
 */
export const REQUESTS: Requests = {
  [A.AB_CHANGE_CARDS]: (requests, { selectedCards }) => requests.actionChangeCards(selectedCards),
  [A.AB_PAROLE]: requests => requests.actionParole(),
};

/**
 * The two handlers that pass their change to cardsDistributor are registered directly. The other
 * two are wrapped in atOnce.
 */
export const CHANGES: Handlers = {
  PlayerActionChangeCards: changePlayerActionChangeCards,
  ChangedCards: changeChangedCards,
  PlayerActionDiscard: atOnce(changePlayerActionDiscard),
  PlayerActionParole: atOnce(changePlayerActionParole),
};
