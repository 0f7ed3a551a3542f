// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { Card } from '../../../../sessions/table/state/records';
import type { PokerTable } from '../PokerTable';
import { openSelection, restore, takeSelection } from './draw';

it('keeps of the cards that were picked only those that still lie in their places', () => {
  const cards = ['ah', '2c', '9d'].map(value => ({ value, state: '' }));
  const picked = [
    { id: 0, value: 'ah' },
    { id: 1, value: 'ks' },
  ];
  const game = {
    ownSeat: { isChangeCardMode: true, disableSelectCardStackEvents: vi.fn(), cards: { cards } },
    session: { gameBets: { selectedCards: picked } },
    optional: () => undefined,
  };
  restore(game as unknown as PokerTable, { seat: [] });
  expect(game.session.gameBets.selectedCards).toEqual([picked[0]]);
  expect(cards.map(({ state }) => !!state)).toEqual([true, false, false]);
  expect(game.ownSeat.isChangeCardMode).toBe(false);
});

it.each([
  [true, false, ['{locale|STR_PLAYER_MUST_BURN}']],
  [false, true, []],
])(
  'says what to do as long as no card is picked, and lights "Discard"; burned: %s',
  (burnCards, hinted, toast) => {
    const buttons = { renewButtonDiscardState: vi.fn() };
    const hint = { visible: false };
    const showSimpleMessage = vi.fn();
    const session = { details: { burnCards }, gameBets: {} };
    const ownSeat = { selectionRow: {}, showSelectedCards() {} };
    const game = { buttons, optional: () => hint, interaction: { showSimpleMessage }, ownSeat, session };
    const says = (cards: Card[]) => {
      takeSelection(game as unknown as PokerTable, cards);
      return [hint.visible, showSimpleMessage.mock.calls.map(call => call[2])];
    };
    expect(says([{ id: 0, value: 'ah' }])).toEqual([false, []]);
    expect(buttons.renewButtonDiscardState).toHaveBeenCalledTimes(1);
    expect(says([])).toEqual([hinted, toast]);
    openSelection(game as unknown as PokerTable, [{ name: burnCards ? 'Discard' : 'ChangeCards' }]);
    expect(showSimpleMessage).toHaveBeenCalledTimes(toast.length * 2);
  },
);
