import { QVLog } from '../../core/log/QVLog';
import type { HandRecord } from '../../net/parsers/table/GameStateDataParser.actions';
import { BOARD, DISCARD, HANDS_NAMES, isFantasyDeal, ROW_SIZES, ROWS } from '../../sessions/ofc/rows';
import type { Seat } from '../../sessions/table/state/records';

export interface GridCard {
  readonly id: number | undefined;
  value: string;
}

export interface Slot {
  readonly row: number;
  readonly col: number;
}

/** Row of cards. May contain gaps and may be shorter than the number of slots. */
export type Row<Card> = (Card | undefined)[];

export type Move = NonNullable<Seat['moves']>['move'][number];
export type LayOut = NonNullable<Seat['layOut']>;

export interface LaidCard<Card> extends Slot {
  readonly card: Card;
  readonly value: string;
}

export const cardsOf = <Card>(row: Row<Card>): Card[] => row.filter(card => card !== undefined);

/** Cards of a seat in three rows, the hand and the discards. Each card always has exactly one slot. */
export class CardGrid<Card extends GridCard> {
  readonly rows: readonly Row<Card>[] = [[], [], [], [], []];
  /** Cards that were placed or discarded on earlier streets. */
  readonly locked = new Set<Card>();
  street = -1;
  /** Number of cards in the current deal. */
  numberCards = 0;
  isFantasy = false;

  get hand(): Card[] {
    return cardsOf(this.row(BOARD));
  }

  get all(): Card[] {
    return this.rows.flatMap(cardsOf);
  }

  /** All cards of this street, including those that are not placed yet. */
  get active(): Card[] {
    return this.all.filter(card => !this.locked.has(card));
  }

  row(row: number): Row<Card> {
    return this.rows[row]!;
  }

  at({ row, col }: Slot): Card | undefined {
    return this.rows[row]?.[col];
  }

  byId(id: number): Card | undefined {
    return this.all.find(card => card.id === id);
  }

  slotOf(card: Card): Slot | undefined {
    const row = this.rows.findIndex(cards => cards.includes(card));
    return row < 0 ? undefined : { row, col: this.row(row).indexOf(card) };
  }

  unlockedIn(row: number): Card[] {
    return cardsOf(this.row(row)).filter(card => !this.locked.has(card));
  }

  /** Returns the empty slots of one of the three rows. */
  emptySlots(row: number): Slot[] {
    return Array.from({ length: ROW_SIZES[row] ?? 0 }, (_, col) => ({ row, col })).filter(
      slot => !this.at(slot),
    );
  }

  remove(card: Card): void {
    const slot = this.slotOf(card);
    if (slot) this.row(slot.row)[slot.col] = undefined;
  }

  /** Moves a card to a slot. A card that is already there takes its old slot, or moves to the hand. */
  put(card: Card, { row, col }: Slot): void {
    const [from, other] = [this.slotOf(card), this.row(row)[col]];
    if (from) this.row(from.row)[from.col] = other;
    this.row(row)[col] = card;
    if (other && !from) this.push(other, BOARD);
  }

  /** Moves a card to the first gap of a row, or to its end. */
  push(card: Card, row: number): Slot {
    this.remove(card);
    const cards = this.row(row);
    const gap = cards.findIndex(each => !each);
    const col = gap < 0 ? cards.length : gap;
    cards[col] = card;
    return { row, col };
  }

  fill(row: number, cards: Row<Card>): void {
    this.row(row).splice(0, Infinity, ...cards);
  }

  closeUp(row: number): void {
    this.fill(row, cardsOf(this.row(row)));
  }

  /** Removes all cards and returns them. */
  clear(): Card[] {
    const cards = this.all;
    for (const row of this.rows) row.length = 0;
    this.locked.clear();
    this.street = this.numberCards = 0;
    this.isFantasy = false;
    return cards;
  }

  // ---------------------------------------------------------------- changes from the server

  /** Adds new cards. The fantasy of another player is placed in the rows immediately. */
  deal(cards: readonly Card[], own: boolean): void {
    this.numberCards = cards.length;
    this.isFantasy = isFantasyDeal(cards.length);
    const slots = this.isFantasy && !own ? ROWS.flatMap(row => this.emptySlots(row)) : [];
    cards.forEach((card, index) => {
      const slot = slots[index];
      if (slot) this.put(card, slot);
      else this.push(card, BOARD);
    });
  }

  /** Moves cards and returns them. Removes all of them first, so that they can swap their slots. */
  move(moves: readonly Move[]): Card[] {
    const lifted = moves.flatMap(move => {
      const card = this.byId(move.id);
      if (card) this.remove(card);
      else QVLog.error(`Didn't find the card on MoveCards\n${JSON.stringify(move)}`, this);
      return card ? [{ card, row: HANDS_NAMES.indexOf(move.hand ?? ''), col: move.place ?? 0 }] : [];
    });
    for (const { card, row, col } of lifted) {
      if (this.at({ row, col })) QVLog.error(`Posted on the board\n${row}x${col}`, this);
      if (col >= 0 && col < (ROW_SIZES[row] ?? 0)) this.put(card, { row, col });
      else this.push(card, BOARD);
    }
    return lifted.map(({ card }) => card);
  }

  /**
   * Locks the cards in their rows. Keeps the player's own discards, and removes all other remaining cards.
   */
  layOut({ hands = [], discarded }: LayOut, own: boolean): { laid: LaidCard<Card>[]; removed: Card[] } {
    const targets = [
      ...hands.map(({ name, cards }) => ({ row: HANDS_NAMES.indexOf(name), cards })),
      { row: DISCARD, cards: discarded },
    ];
    const noted = targets.flatMap(({ row, cards }) =>
      (row < 0 ? [] : (cards ?? [])).flatMap(({ id, value }) => {
        const card = this.byId(id);
        if (card) this.remove(card);
        return card ? [{ card, value, row }] : [];
      }),
    );
    for (const row of ROWS) this.closeUp(row);
    const kept = noted.filter(({ row }) => own || row !== DISCARD);
    const removed = [...noted.filter(each => !kept.includes(each)).map(({ card }) => card), ...this.hand];
    this.fill(BOARD, []);
    for (const { card } of kept) this.locked.add(card);
    return { laid: kept.map(each => ({ ...each, ...this.push(each.card, each.row) })), removed };
  }

  /** Sorts a row as it was scored, and updates the values of its cards. Returns the number of moved cards. */
  sortRow({ name, cards }: HandRecord): number {
    const row = HANDS_NAMES.indexOf(name);
    let moved = 0;
    for (const [col, { id, value }] of (row < 0 ? [] : (cards ?? [])).entries()) {
      const card = this.byId(id);
      if (!card) throw new Error(`I can't find the card ${value} ${id}`);
      card.value = value;
      if (this.at({ row, col }) === card) continue;
      this.put(card, { row, col });
      moved++;
    }
    return moved;
  }
}
