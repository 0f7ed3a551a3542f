// Requests that report the positions of the player's cards.
import { element, request } from '../../net/connection/request';
import { BOARD, HANDS_NAMES, isJoker, ROWS } from '../../sessions/ofc/rows';
import type { CardGrid, GridCard, Slot } from './CardGrid';

/** Current or previous slots of the cards of this street, by card value. */
export type Positions = ReadonlyMap<string, Slot | undefined>;

export const convertCardValue = (value: string): string =>
  value.charAt(0).toUpperCase() + (isJoker(value) ? value.slice(1) : value.charAt(1));

export const positionsOf = (grid: CardGrid<GridCard>): Positions =>
  new Map(grid.active.map(card => [card.value, grid.slotOf(card)]));

/** Returns a request with all moved cards, or `null` if there are none. Ignores moves inside the hand. */
export function moveRequest(grid: CardGrid<GridCard>, before: Positions): string | null {
  const moves = grid.active.flatMap(card => {
    const [was, { row, col }] = [before.get(card.value), grid.slotOf(card)!];
    if (was?.row === row && (row === BOARD || was.col === col)) return [];
    const place = row !== BOARD && { hand: HANDS_NAMES[row], place: col };
    return element('Move', { id: card.id, name: convertCardValue(card.value), ...place });
  });
  return moves.length ? request('MoveCards', null, element('Moves', null, moves)) : null;
}

export function layOutRequest(grid: CardGrid<GridCard>): string {
  const written = (cards: readonly GridCard[]) =>
    cards.map(({ value, id }) => element('Card', { name: convertCardValue(value), id }));
  const hands = ROWS.map(row => {
    const cards = written(grid.unlockedIn(row));
    return cards.length > 0 && element('Hand', { name: HANDS_NAMES[row] }, element('Cards', null, cards));
  });
  const discarded = grid.street > 1 || grid.isFantasy ? grid.hand : [];
  return request(
    'LayOut',
    null,
    element('Discarded', null, written(discarded)),
    element('Hands', null, hands),
  );
}
