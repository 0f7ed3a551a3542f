// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { PokerTable } from '../PokerTable';
import { restore } from './draw';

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
