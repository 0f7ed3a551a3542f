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

/** A row may have gaps, and may be shorter than its slots. */
export type Row<Card> = (Card | undefined)[];

export type Move = NonNullable<Seat['moves']>['move'][number];
export type LayOut = NonNullable<Seat['layOut']>;

export interface LaidCard<Card> extends Slot {
  readonly card: Card;
  readonly value: string;
}

export const cardsOf = <Card>(row: Row<Card>): Card[] => row.filter(card => card !== undefined);

/** The cards of one seat: three rows, the hand and the discards. Whatever is done, each card is in one slot. */
export class CardGrid<Card extends GridCard> {
  readonly rows: readonly Row<Card>[] = [[], [], [], [], []];
  /** Laid out or discarded earlier in this hand. */
  readonly locked = new Set<Card>();
  street = -1;
  /** Of the current deal. */
  numberCards = 0;
  isFantasy = false;

  get hand(): Card[] {
    return cardsOf(this.row(BOARD));
  }

  get all(): Card[] {
    return this.rows.flatMap(cardsOf);
  }

  /** The cards of this street, placed or not. */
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

  /** Of one of the three rows. */
  emptySlots(row: number): Slot[] {
    return Array.from({ length: ROW_SIZES[row] ?? 0 }, (_, col) => ({ row, col })).filter(
      slot => !this.at(slot),
    );
  }

  remove(card: Card): void {
    const slot = this.slotOf(card);
    if (slot) this.row(slot.row)[slot.col] = undefined;
  }

  /** Whatever lay in the slot gets the card's place, or goes to the hand if the card had none. */
  put(card: Card, { row, col }: Slot): void {
    const [from, other] = [this.slotOf(card), this.row(row)[col]];
    if (from) this.row(from.row)[from.col] = other;
    this.row(row)[col] = card;
    if (other && !from) this.push(other, BOARD);
  }

  /** Into the first gap of a row, or behind its end. */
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

  /** Answers the cards that were there. */
  clear(): Card[] {
    const cards = this.all;
    for (const row of this.rows) row.length = 0;
    this.locked.clear();
    this.street = this.numberCards = 0;
    this.isFantasy = false;
    return cards;
  }

  // ---------------------------------------------------------------- what the server tells

  /** Another player's fantasy is spread over the rows at once. */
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

  /** All cards are picked up first, so that they may change places. Answers the cards that moved. */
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

  /** Locks the cards in their rows. Only the player's own discards stay; what else is left of the hand goes. */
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

  /** Brings a row into the order, and its cards to the values, that were scored. Answers how many changed places. */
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
