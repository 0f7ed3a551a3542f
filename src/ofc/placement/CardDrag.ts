import { BOARD, FIVE_CARDS } from '../../sessions/ofc/rows';
import type { Arrangement } from './Arrangement';
import type { GridCard, Row, Slot } from './CardGrid';

/** The card lands on the target; those between close towards the gap that is nearest to the target. */
export function shiftCardIndexes<Card>(row: Row<Card>, from: number, to: number): void {
  const step = Math.sign(from - to);
  let carried = row[from];
  row[from] = undefined;
  for (let col = to; carried; col += step) [row[col], carried] = [carried, row[col]];
}

/** One card under the finger. It keeps a slot of the grid all the way, so the drag may end at any moment. */
export class CardDrag<Card extends GridCard> {
  /** A slot of another row, which the card takes when it is dropped. */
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

  /** Where the card would land now. */
  get landing(): Slot {
    return this.target ?? this.home;
  }

  accepts(slot: Slot): boolean {
    const { grid } = this.arrangement;
    const card = grid.at(slot);
    return !card || !grid.locked.has(card);
  }

  /** Whether the hand of a fantasy has to make room before the card can come back to it. */
  needsRoom({ row }: Slot): boolean {
    const { grid, handSlots } = this.arrangement;
    return grid.isFantasy && row === BOARD && this.home.row !== BOARD && grid.hand.length === handSlots;
  }

  /** `findSlot` tells which slot of the wider hand is under the finger. */
  makeRoom(findSlot: () => Slot): void {
    const { arrangement } = this;
    arrangement.fantasySlots = arrangement.handSlots + 1;
    arrangement.grid.row(BOARD).splice(findSlot().col, 0, undefined);
    this.target = undefined;
  }

  /** Says whether other cards have made way. */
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
