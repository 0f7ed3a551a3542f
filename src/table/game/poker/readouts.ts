// Total pot, hand strength and other labels for the whole table.
import { Interfaces } from '../../../core/events/Interfaces';
import { BigMath } from '../../../core/math/BigMath';
import { AppSettings } from '../../../core/settings/AppSettings';
import { PokerConfigs } from '../../../core/settings/PokerConfigs';
import { PokerSettings } from '../../../core/settings/PokerSettings';
import { Visibility } from '../../../display/objects/Visibility';
import { ComplexFormat } from '../../../format/ComplexFormat';
import { CurrencyModeTypes } from '../../../format/money/CurrencyModeTypes';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import type { PokerTable } from './PokerTable';

/**
 * Used when the configuration has no format or an empty one. `%s` is the place of the label and
 * `%n` the place of the amount.
 */
const LINE_FORMAT = '%s: %n';

/**
 * The big blind of the hand is the lower limit. With a big blind of 10, bets of 5 and 30 give 30,
 * and no bets at all give 10.
 */
export const getMaxBet = (game: PokerTable): number =>
  Math.max(game.session.status.handBB, ...game.seats.active.map(seat => seat.chips.value));

/**
 * Chips in the win stacks are not counted, so moving chips from a bet to a win stack lowers this
 * sum.
 */
const potsAndBets = ({ pots, seats }: PokerTable): number =>
  BigMath.sum(pots.getTotal(), 0, ...seats.active.map(seat => seat.chips.value));

/**
 * Callers can pass their own total when the chips on the table don't represent the pot, as
 * stateWinnings does with insurance payments.
 */
export function refreshTotalPot(game: PokerTable, total = potsAndBets(game)): void {
  game.totalPot = total;
  const label = game.totalPotLabel;
  if (!label) return;
  label.labelFormat = game.totalPot > 0 ? totalPotText(game) : '';
  label.visible = game.totalPot > 0;
  label.hint = '';
}

function totalPotText(game: PokerTable): string {
  const { details, status } = game.session;
  const capped = details.cap > 0;
  const format =
    game.config?.string(capped ? PokerConfigs.TABLE_TOTAL_CAP_FORMAT : PokerConfigs.TABLE_TOTAL_POT_FORMAT) ||
    LINE_FORMAT;
  const line = (key: string, amount: number) =>
    format
      .replace('%n', `{currency|${amount}|${game.walletMode}|display=${game.walletDisplay}}`)
      .replace('%s', `{locale|${key}}`);
  const pot = line('STR_TABLE_POT_LABEL', game.totalPot);
  if (!capped) return pot;
  // The label shows the smallest cap among the players in the hand. With a table cap of 100 and
  // caps of 40 and 70 left, it shows 40. If no seat passes the filter, the table cap remains.
  const caps = game.seats.active
    .filter(seat => seat.state !== SeatState.OUT && status.seatsInGame.includes(seat.seatIndex))
    .map(seat => seat.cap);
  return `${pot}\n${line('STR_CAP', Math.min(details.cap, ...caps))}`;
}

export function refreshRakeButtonState(game: PokerTable): void {
  const button = Interfaces.cast(game.buttonRakeStructure, 'IComplexLabel');
  if (!button) return;
  const { rake, jackpotFee } = game.session.status;
  const shown = BigMath.sum(rake, jackpotFee);
  // The rake decides whether an amount is shown. A rake of 2 and a fee of 1 show 3, but without
  // rake the button shows 0 even if there is a fee.
  button.labelParams = rake > 0 ? [shown, game.walletMode, CurrencyModeTypes.POCKET_CASH] : [0, '', '', ''];
  const hinted = Interfaces.cast(button, 'IHinted');
  if (!hinted) return;
  // The amount is added to the tooltip only if there is rake and the button already has a hint.
  // Otherwise the tooltip is the plain text.
  const amount =
    rake > 0 &&
    hinted.hint &&
    ComplexFormat.placeParams(button.labelFormat, [shown, game.walletMode, '', '']);
  hinted.hint = `{locale|STR_TABLE_BTN_RAKE_STRUCTURE_TOOLTIP}${amount ? `\n${amount}` : ''}`;
}

/**
 * Without a text the stored one is drawn again, for example after a restore. An empty text
 * replaces the stored one.
 */
export function showHandStrength(game: PokerTable, text = game.lastHandStrength): void {
  game.lastHandStrength = text;
  // Hide the strength together with the hole cards, even if the setting is on.
  const wanted = AppSettings.boolean(PokerSettings.TABLE_HANDS_STRENGTH);
  game.buttons.setHandStrength(text, !wanted || game.ownSeat?.pocketCardsHidden);
  yieldToCombination(game);
}

/** Hides the label of the player's hand while the seat shows an open hand at the same position. */
export function yieldToCombination({ handStrengthLabel, ownSeat }: PokerTable): void {
  // Without an own seat nothing competes for the position, so this rule doesn't hide the label.
  handStrengthLabel?.visibility.process(Visibility.GAME, !ownSeat?.showsCombination);
}

/** Shows who wants to run it more than once, instead of the hand strength. An empty text hides it. */
export function showRunTimes(game: PokerTable, text: string): void {
  game.actionsManager?.setHandStrength();
  const label = game.runTimesTableInfo;
  if (!label) return;
  label.labelFormat = text;
  label.visible = text !== '';
}

export function showBoardsCount(game: PokerTable): void {
  // Cards and pots get the same number from the session, so both always split into equally many
  // boards.
  game.dealerCards.boards = game.pots.boards = game.session.status.boards;
}

/** Clears the cards, pots and labels in the middle of the table. */
export function clearMiddle(game: PokerTable): void {
  const { dealerCards, foldCards, pots, dealerChipsStack, jackpotChipsStack } = game;
  for (const held of [dealerCards, foldCards, pots, dealerChipsStack, jackpotChipsStack]) held?.clear();
  // The stored text must go too, or the next showHandStrength without an argument would bring back
  // the old hand.
  game.lastHandStrength = '';
  showRunTimes(game, '');
  yieldToCombination(game);
  refreshRakeButtonState(game);
  // The pots are empty now, but bets still lying in front of active seats remain in the total.
  refreshTotalPot(game);
}
