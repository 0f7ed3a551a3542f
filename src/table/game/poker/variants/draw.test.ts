// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { PokerTable } from '../PokerTable';
import { restore, takeSelection } from './draw';

it('keeps of the cards that were picked only those that still lie in their places', () => {
  const cards = ['ah', '2c', '9d'].map(value => ({ value, state: '' }));
  const picked = [
    { id: 0, value: 'ah' },
    { id: 1, value: 'ks' },
  ];
  const game = {
    ownSeat: { isChangeCardMode: true, disableSelectCardStackEvents: vi.fn(), cards: { cards } },
    session: { gameBets: { selectedCards: picked } },
  };
  restore(game as unknown as PokerTable, { seat: [] });
  expect(game.session.gameBets.selectedCards).toEqual([picked[0]]);
  expect(cards.map(({ state }) => !!state)).toEqual([true, false, false]);
  expect(game.ownSeat.isChangeCardMode).toBe(false);
});

it.each([true, false])(
  'lights "Discard" with the first card that is picked, where cards are burned: %s',
  burnCards => {
    const buttons = { renewButtonDiscardState: vi.fn() };
    const game = { buttons, session: { details: { burnCards }, gameBets: {} } };
    takeSelection(game as unknown as PokerTable, [{ id: 0, value: 'ah' }]);
    expect(buttons.renewButtonDiscardState).toHaveBeenCalledTimes(1);
  },
);
