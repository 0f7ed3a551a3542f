// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest';
import type { PokerTable } from '../PokerTable';
import { openSelection, restore, takeSelection } from './draw';

// The pick at 0 matches "ah" and stays. The pick at 1 names "ks", but "2c" lies there now, so it
// is dropped and that card is not marked.
it('keeps only those selected cards that are still at their positions', () => {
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
  // With no seat records, the loop over other players' draws does nothing, so the fake game needs
  // no seatAt.
  restore(game as unknown as PokerTable, { seat: [] });
  expect(game.session.gameBets.selectedCards).toEqual([picked[0]]);
  // Only whether a state is set is compared, not which constant it is.
  expect(cards.map(({ state }) => !!state)).toEqual([true, false, false]);
  expect(game.ownSeat.isChangeCardMode).toBe(false);
});

it.each([
  ['a card to burn', true, 'Discard', ['{locale|STR_PLAYER_MUST_BURN}']],
  ['cards to change', false, 'ChangeCards', []],
])(
  'tells the player to select %s, and updates "Discard" after each choice',
  (_what, burnCards, name, told) => {
    const buttons = { renewButtonDiscardState: vi.fn() };
    const showSimpleMessage = vi.fn();
    const session = { details: { burnCards }, gameBets: {} };
    // openSelection returns early without a selectionRow, so even an empty object is needed here.
    const ownSeat = { selectionRow: {}, showSelectedCards() {} };
    const game = { buttons, interaction: { showSimpleMessage }, ownSeat, session };
    openSelection(game as unknown as PokerTable, [{ name }]);
    // For "Discard", openSelection already updates the button once. Clearing the count lets both
    // rows expect exactly the two calls from takeSelection, one of them for an empty choice.
    buttons.renewButtonDiscardState.mockClear();
    for (const cards of [[{ id: 0, value: 'ah' }], []]) takeSelection(game as unknown as PokerTable, cards);
    expect(buttons.renewButtonDiscardState).toHaveBeenCalledTimes(2);
    // The third argument of showSimpleMessage is the text. Changing cards expects no message at
    // all.
    expect(showSimpleMessage.mock.calls.map(call => call[2])).toEqual(told);
  },
);
