import type { Card } from '../rules/cards';
import type { OpenFaceRules } from '../rules/GameRules';
import { judge, ROW_SIZES, rowScore } from './scoring';

export interface Held {
  readonly id: number;
  readonly card: Card;
  /** The position that the player tries before they confirm the layout. */
  row?: number | undefined;
  place?: number | undefined;
}

const FULL = 13;

export class Sheet {
  readonly rows: Held[][] = [[], [], []];
  readonly discarded: Held[] = [];
  /** Cards that are dealt but not placed yet. */
  hand: Held[] = [];
  /** True if the rows are face down. Fantasy hands stay hidden until all players have finished. */
  hidden: boolean;

  private dealt = 0;

  /** `fantasy` is the number of cards in a fantasy hand, or 0. */
  constructor(
    readonly seat: number,
    readonly fantasy: number,
    readonly royalty?: OpenFaceRules['royalty'],
  ) {
    this.hidden = fantasy > 0;
  }

  get cards(): Card[][] {
    return this.rows.map(row => row.map(({ card }) => card));
  }

  get isFull(): boolean {
    return this.rows.flat().length === FULL;
  }

  /** The scores of the rows. `undefined` until the sheet is full, and for a fouled hand. */
  get scores(): number[] | undefined {
    return this.isFull ? judge(this.cards) : undefined;
  }

  get isDead(): boolean {
    return this.isFull && !this.scores;
  }

  /** True if the player's unconfirmed layout would foul the hand. */
  get wouldDie(): boolean {
    const tried = this.cards.map((row, at) => [
      ...row,
      ...this.hand.filter(held => held.row === at).map(({ card }) => card),
    ]);
    return tried.every((row, at) => row.length === ROW_SIZES[at]) && !judge(tried);
  }

  /** Returns the score of a row, or 0 until it is full. */
  scoreOf(row: number): number {
    const cards = this.cards[row]!;
    return this.scores?.[row] ?? (cards.length === ROW_SIZES[row] ? rowScore(cards) : 0);
  }

  take(cards: readonly Card[]): void {
    this.hand = cards.map(card => ({ id: ++this.dealt, card }));
  }

  /** True if the layout is valid. `way` has a row for each card in the hand, or -1 for a discard. */
  allows(way: readonly number[]): boolean {
    const count = (row: number) => way.filter(each => each === row).length;
    const discards = this.fantasy ? this.fantasy - FULL : Number(this.hand.length === 3);
    return count(-1) === discards && this.rows.every((row, at) => row.length + count(at) <= ROW_SIZES[at]!);
  }

  /** Places the cards. Returns the cards that were added to each row, followed by the discards. */
  layOut(way: readonly number[]): Held[][] {
    const ordered = this.hand
      .map((held, index) => ({ held, row: way[index] }))
      .toSorted((a, b) => (a.held.place ?? 0) - (b.held.place ?? 0));
    const added = [0, 1, 2, -1].map(row => ordered.filter(each => each.row === row).map(({ held }) => held));
    [...this.rows, this.discarded].forEach((row, at) => row.push(...added[at]!));
    this.hand = [];
    return added;
  }
}
