import { BOARD, FIVE_CARDS } from '../../sessions/ofc/rows';
import type { Arrangement } from './Arrangement';
import type { GridCard, Row, Slot } from './CardGrid';

/** Moves a card to another slot of its row. The cards between them move towards the nearest gap. */
export function shiftCardIndexes<Card>(row: Row<Card>, from: number, to: number): void {
  const step = Math.sign(from - to);
  let carried = row[from];
  row[from] = undefined;
  for (let col = to; carried; col += step) [row[col], carried] = [carried, row[col]];
}

/** Drag of a single card. The card always keeps a slot in the grid, so that the drag can end at any time. */
export class CardDrag<Card extends GridCard> {
  /** Slot in another row. The card moves there when it is dropped. */
  private target: Slot | undefined;

  constructor(
    private readonly arrangement: Arrangement<Card>,
    readonly card: Card,
  ) {
    arrangement.select();
  }

  get home(): Slot {
    return this.arrangement.grid.slotOf(this.card)!;
  }

  /** The slot for the card if it is dropped now. */
  get landing(): Slot {
    return this.target ?? this.home;
  }

  accepts(slot: Slot): boolean {
    const { grid } = this.arrangement;
    const card = grid.at(slot);
    return !card || !grid.locked.has(card);
  }

  /** True if the hand of a fantasy needs another slot before the card can return to it. */
  needsRoom({ row }: Slot): boolean {
    const { grid, handSlots } = this.arrangement;
    return grid.isFantasy && row === BOARD && this.home.row !== BOARD && grid.hand.length === handSlots;
  }

  /** Adds a slot to the hand. `findSlot` returns the slot at the pointer after this change. */
  makeRoom(findSlot: () => Slot): void {
    const { arrangement } = this;
    arrangement.fantasySlots = arrangement.handSlots + 1;
    arrangement.grid.row(BOARD).splice(findSlot().col, 0, undefined);
    this.target = undefined;
  }

  /** Moves the card over a slot. Returns true if other cards have moved. */
  hover(slot: Slot): boolean {
    const { row, col } = this.home;
    this.target = slot.row === row ? undefined : slot;
    if (this.target || slot.col === col) return false;
    shiftCardIndexes(this.arrangement.grid.row(row), col, slot.col);
    return true;
  }

  drop(): void {
    if (this.target) this.arrangement.grid.put(this.card, this.target);
    this.cancel();
  }

  cancel(): void {
    this.target = undefined;
    this.arrangement.fitHand(this.arrangement.grid.hand.length >= FIVE_CARDS);
  }
}
