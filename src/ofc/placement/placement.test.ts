/*
 * Checks the placement logic without a display: grids are built from short strings of card values,
 * changed through calls, and compared as strings again. The helpers give the cards running ids,
 * deal them as the player's own, and write rows as text. Small cases fix the exact results of
 * shifting, sorting, moving and reporting cards. The last test runs long pseudo-random sequences
 * of gestures and checks after each one that the cards are still complete and inside their rows.
 */
import { expect, it } from 'vitest';
import { BOARD, ROW_SIZES } from '../../sessions/ofc/rows';
import { Arrangement } from './Arrangement';
import { CardDrag, shiftCardIndexes } from './CardDrag';
import { CardGrid, type GridCard, type Row, type Slot } from './CardGrid';
import { sortCards } from './cardOrder';
import { fantasyRow } from './fantasyRow';
import { layOutRequest, moveRequest, positionsOf } from './requests';

/**
 * Five ranks in four suits give 20 different cards, enough for the largest hand of 17.
 */
const DECK = [...'akqjt'].flatMap(rank => [...'shdc'].map(suit => rank + suit));

const cardsFrom = (values: string, first = 1) =>
  values.split(' ').map((value, at) => ({ id: first + at, value }));
/**
 * `Array.from` also visits the holes of a sparse row, which `map` would skip. Gaps at the end are
 * cut off, so the text doesn't depend on the length of the array.
 */
const written = (row: Row<GridCard>) =>
  Array.from(row, card => card?.value ?? '-')
    .join(' ')
    .replace(/( ?-)+$/, '');
const rowsOf = ({ rows }: CardGrid<GridCard>) => rows.map(written);

/**
 * Ids continue after the cards that are already in the grid, because `byId` needs them to be
 * unique. With five cards laid out, the next three get 6, 7 and 8.
 */
function dealt(values: string, street = 1, grid = new CardGrid<GridCard>()) {
  const arrangement = new Arrangement(grid);
  grid.street = street;
  grid.deal(cardsFrom(values, grid.all.length + 1), true);
  arrangement.fitHand();
  return { grid, arrangement };
}

/** Returns a grid with four cards in the back row, one in the front row, and three new ones. */
function secondStreet() {
  const { grid } = dealt('ah kd qs 9c 2h');
  const cards = grid.hand as { id: number; value: string }[];
  const hands = [
    { name: 'BACK', cards: cards.slice(0, 4) },
    { name: 'FRONT', cards: cards.slice(4) },
  ];
  // Locks the five cards, so that the next deal is the only source of active cards.
  grid.layOut({ hands }, true);
  return dealt('3c joker1 th', 2, grid);
}

// In the first case, d goes to slot 1 and pushes b into the gap at 2, where the shift ends, so c
// stays. Without another gap, the shift ends at the slot that the card has left.
it.each([
  ['a b - c d', 4, 1, 'a d b c'],
  ['a b c d e', 4, 1, 'a e b c d'],
  ['a b c - e', 0, 4, '- b c e a'],
  ['a - c', 0, 1, '- a c'],
])('moves a card within "%s" from %i to %i', (before, from, to, after) => {
  const row = cardsFrom(before).map(card => (card.value === '-' ? undefined : card));
  shiftCardIndexes(row, from, to);
  expect(written(row)).toBe(after);
});

// Covers the ties too: equal ranks follow the order of suits, and two suits of equal length are
// compared card by card. Hearts win with 9 4 against 9 3.
it.each([
  ['2c qd as kd', false, 'as kd qd 2c'],
  ['as kd qd 2c', true, 'kd qd as 2c'],
  ['9c 9h joker0 3c 4h', true, 'joker0 9h 4h 9c 3c'],
  ['9d 9s joker1', false, 'joker1 9s 9d'],
])('sorts "%s", by suit: %s', (before, bySuit, after) => {
  expect(written(sortCards(cardsFrom(before), bySuit))).toBe(after);
});

it('places the selected cards around the tapped slot, if the row has enough space', () => {
  const { grid, arrangement } = dealt('ah kd qs 9c 2h');
  arrangement.fastMove({ row: 0, col: 0 });
  // Three cards are selected, but only qs and 9c go to the row. 2h stays in the hand, and the gaps
  // there are not closed.
  arrangement.select(grid.hand.slice(1));
  expect(arrangement.rowAction(0)).toBe('remove');
  arrangement.fastMove({ row: 0, col: 2 });
  expect(rowsOf(grid)).toEqual(['ah qs 9c', '', '', '- kd - - 2h', '']);
  expect(arrangement.selected).toEqual([]);
});

it('reports only cards of the current street', () => {
  const { grid, arrangement } = secondStreet();
  // The snapshot must be taken before the change, because `moveRequest` compares it with the
  // current slots of the grid.
  let before = positionsOf(grid);
  arrangement.sortHand(false);
  expect(moveRequest(grid, before)).toBeNull();

  arrangement.autoMove(true);
  expect(arrangement.isComplete).toBe(true);
  expect(layOutRequest(grid)).toBe(
    '<LayOut><Discarded><Card name="3c" id="6"/></Discarded><Hands>' +
      '<Hand name="MIDDLE"><Cards><Card name="Th" id="8"/></Cards></Hand>' +
      '<Hand name="BACK"><Cards><Card name="Joker1" id="7"/></Cards></Hand></Hands></LayOut>',
  );

  before = positionsOf(grid);
  arrangement.undo();
  // 3c was in the hand before the undo as well, so the request names only the joker and the ten.
  // They have no hand or place, because they return to the hand.
  expect(rowsOf(grid)).toEqual(['2h', '', 'ah kd qs 9c', 'joker1 th 3c', '']);
  expect(moveRequest(grid, before)).toBe(
    '<MoveCards><Moves><Move id="7" name="Joker1"/><Move id="8" name="Th"/></Moves></MoveCards>',
  );
});

it('follows the cards of another player, which may swap their slots, and removes the discards', () => {
  const grid = new CardGrid<GridCard>();
  grid.deal(cardsFrom('a b c'), false);
  const move = (id: number, place: number) => ({ id, name: 'xx', hand: 'MIDDLE', place });
  grid.move([move(1, 3), move(2, 4)]);
  // Both targets are occupied by the other card. This works because `move` lifts all cards before
  // it places the first one.
  grid.move([move(1, 4), move(2, 3)]);
  expect(written(grid.row(1))).toBe('- - - b a');
  // New objects with the same ids are enough, since the grid finds its cards by id.
  const [a, b, c] = cardsFrom('a b c');
  const { removed } = grid.layOut({ hands: [{ name: 'MIDDLE', cards: [b!, a!] }], discarded: [c!] }, false);
  expect([rowsOf(grid), written(removed)]).toEqual([['', 'b a', '', '', ''], 'c']);
  expect(() => grid.sortRow({ name: 'MIDDLE', cards: [c!] })).toThrow("I can't find the card c 3");
});

it.each([14, 15, 16, 17])('shows all ranks in a fantasy with %i cards, in portrait and landscape', count => {
  for (const width of [720, 1280]) {
    // Slightly less than the margin that `fantasyRow` keeps free in landscape. It also serves as
    // the flag for landscape.
    const inset = width > 720 ? 130 : 0;
    const spots = fantasyRow(
      count,
      { x: 0, y: 0, width: 92, height: 129 },
      98,
      { x: -10, y: 0, width, height: 0 },
      !!inset,
    );
    expect(spots[0]!.x).toBeGreaterThanOrEqual(inset - 10);
    expect(spots.at(-1)!.x + spots[0]!.width).toBeLessThanOrEqual(width - inset - 10);
    // More than half of each card must stay uncovered. With 17 cards in portrait, the width
    // shrinks from 92 to 73 and the distance is 39.
    expect(spots[1]!.x - spots[0]!.x).toBeGreaterThan(spots[0]!.width / 2);
  }
});

it.each([
  ['the first street', () => dealt('ah kd qs 9c 2h')],
  ['a later street', secondStreet],
  ['a fantasy of 14', () => dealt(DECK.slice(0, 14).join(' '))],
  ['a fantasy of 17', () => dealt(DECK.slice(0, 17).join(' '))],
])('never loses or duplicates a card of %s, for any gesture', (_name, begin) => {
  const { grid, arrangement } = begin();
  const ids = () => String(grid.all.map(card => card.id).toSorted());
  const laid = () => JSON.stringify([...grid.locked].map(card => grid.slotOf(card)));
  const [allIds, allLaid] = [ids(), laid()];
  // Each case starts with the same seed, so a failure repeats at the same step. The products stay
  // below 2^53 and are therefore exact.
  let seed = 1;
  const below = (count: number) => (seed = (seed * 48271) % 2147483647) % count;
  // Read again on each call, because the number of hand slots changes during a fantasy.
  const sizeOf = (row: number) => ROW_SIZES[row] ?? arrangement.handSlots;
  const anySlot = (row = below(4)): Slot => ({ row, col: below(sizeOf(row)) });

  function drag(): void {
    const gesture = new CardDrag(arrangement, grid.active[below(grid.numberCards)]!);
    for (let moves = below(5); moves > 0; moves--) {
      const slot = anySlot();
      if (!gesture.accepts(slot)) continue;
      // Room must be made before the hover. The callback runs after the hand has grown, so it can
      // also pick the new slot.
      if (gesture.needsRoom(slot)) gesture.makeRoom(() => anySlot(BOARD));
      gesture.hover(slot);
    }
    // Three of four drags end with a drop, the others are cancelled.
    if (below(4)) gesture.drop();
    else gesture.cancel();
  }

  const gestures = [
    drag,
    drag,
    drag,
    () => arrangement.select(grid.hand.filter(() => below(3) === 0)),
    () => arrangement.fastMove(anySlot(below(3))),
    () => arrangement.fillRow(below(3)),
    () => arrangement.emptyRow(below(3)),
    () => arrangement.sortHand(below(2) === 0),
    () => (arrangement.isUntouched ? arrangement.autoMove(true) : arrangement.undo()),
  ];
  for (let step = 0; step < 5000; step++) {
    gestures[below(gestures.length)]!();
    // A card behind the last slot of its row would still be in the grid, so the comparison of ids
    // alone would not notice it.
    const outside = grid.active.map(card => grid.slotOf(card)!).filter(({ row, col }) => col >= sizeOf(row));
    expect([ids(), laid(), outside], `step ${step}`).toEqual([allIds, allLaid, []]);
  }
});
