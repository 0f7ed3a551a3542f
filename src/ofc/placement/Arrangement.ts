import { BOARD, FIVE_CARDS, FULL_HAND, ROW_SIZES, ROWS, THREE_CARDS } from '../../sessions/ofc/rows';
import type { CardGrid, GridCard, Slot } from './CardGrid';
import { sortCards } from './cardOrder';

export type RowAction = 'add' | 'remove';

/** Middle slot of a hand with five slots. */
const LAST_CARD_SLOT = 2;

/** Arrangement of the cards of a street by tapping: the player selects, places, takes back and sorts them. */
export class Arrangement<Card extends GridCard> {
  /** Number of slots in the hand during a fantasy. */
  fantasySlots = 0;

  private readonly selection = new Set<Card>();

  constructor(readonly grid: CardGrid<Card>) {}

  get handSlots(): number {
    const { isFantasy, numberCards } = this.grid;
    if (isFantasy) return Math.max(this.fantasySlots, FIVE_CARDS);
    return numberCards === THREE_CARDS ? THREE_CARDS : FIVE_CARDS;
  }

  /** True if only the cards to discard are left in the hand. */
  get isComplete(): boolean {
    const { isFantasy, numberCards, street, hand } = this.grid;
    return hand.length === (isFantasy ? numberCards - FULL_HAND : Number(street > 1));
  }

  get isUntouched(): boolean {
    return this.grid.hand.length === this.grid.numberCards;
  }

  /** Sets the number of slots to the number of cards. Only for a fantasy. */
  fitHand(closeUp = false): void {
    if (!this.grid.isFantasy) return;
    if (closeUp) this.grid.closeUp(BOARD);
    this.fantasySlots = this.grid.hand.length;
  }

  // ---------------------------------------------------------------- selection

  /** The selected cards, from left to right. */
  get selected(): Card[] {
    return this.grid.hand.filter(card => this.selection.has(card));
  }

  toggle(card: Card): void {
    if (!this.selection.delete(card)) this.selection.add(card);
  }

  select(cards: readonly Card[] = []): void {
    this.selection.clear();
    for (const card of cards) this.selection.add(card);
  }

  // ---------------------------------------------------------------- placement

  /**
   * Returns the slots for the selected cards. Starts at the tapped slot, and uses earlier ones if there is
   * not enough space.
   */
  landingSlots({ row, col }: Slot): Slot[] {
    const count = this.selected.length || 1;
    const empty = this.grid.emptySlots(row);
    const before = empty.filter(slot => slot.col < col).length;
    const first = Math.max(0, Math.min(before, empty.length - count));
    return empty.slice(first, first + count);
  }

  /** Places the selected cards. Without a selection, places the first card of the hand. */
  fastMove(slot: Slot): void {
    const { selected, grid } = this;
    const { hand } = grid;
    this.landingSlots(slot).forEach((target, index) => {
      const card = (selected.length ? selected : hand)[index];
      if (card) grid.put(card, target);
    });
    this.select();
    this.fitHand(hand.length > FIVE_CARDS);
  }

  rowAction(row: number): RowAction | undefined {
    const { grid } = this;
    const room = grid.emptySlots(row).length;
    const selected = this.selected.length;
    const waiting = grid.isFantasy ? 0 : grid.hand.length;
    const takesAll = waiting === FIVE_CARDS && ROW_SIZES[row] === FIVE_CARDS;
    const takesTwo = grid.street > 1 && waiting === THREE_CARDS && room >= 2;
    if ((selected > 0 && selected <= room) || takesAll || takesTwo) return 'add';
    return grid.unlockedIn(row).length ? 'remove' : undefined;
  }

  fillRow(row: number): void {
    const { isFantasy, street, hand } = this.grid;
    if (!isFantasy && !this.selected.length) this.select(street > 1 ? hand.slice(0, 2) : hand);
    this.fastMove({ row, col: 0 });
  }

  emptyRow(row: number): void {
    for (const card of this.grid.unlockedIn(row)) this.grid.push(card, BOARD);
    this.fitHand();
  }

  /**
   * Fills the rows, starting with the back row. Keeps a card to discard, except for a fantasy without
   * discards.
   */
  autoMove(fantasyDiscards: boolean): void {
    const { grid } = this;
    const { hand, isFantasy } = grid;
    const keep = Number(isFantasy ? fantasyDiscards : grid.street > 1);
    const slots = ROWS.toReversed().flatMap(row => grid.emptySlots(row));
    this.select();
    slots.slice(0, Math.max(0, hand.length - keep)).forEach((slot, index) => grid.put(hand[index]!, slot));
    this.fitHand(true);
    const [last] = grid.hand;
    if (last && grid.numberCards === FULL_HAND + 1) grid.put(last, { row: BOARD, col: LAST_CARD_SLOT });
  }

  undo(): void {
    const { grid } = this;
    const { hand } = grid;
    this.select();
    if (grid.isFantasy)
      grid.fill(BOARD, [...Array.from({ length: grid.numberCards - hand.length }, () => undefined), ...hand]);
    for (const row of ROWS.toReversed()) this.emptyRow(row);
  }

  /** Sorts the hand. Returns true if a card has moved. */
  sortHand(bySuit: boolean): boolean {
    const before = [...this.grid.row(BOARD)];
    const sorted = sortCards(this.grid.hand, bySuit);
    this.select();
    this.grid.fill(BOARD, sorted);
    return sorted.some((card, col) => card !== before[col]);
  }
}
