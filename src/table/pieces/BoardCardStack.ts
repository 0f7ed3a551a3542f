import type { MobileCard } from '../../controls/cards/MobileCard';
import { Interfaces } from '../../core/events/Interfaces';
import { Resolution } from '../../display/stage/Resolution';
import { Background } from '../../framework/components/Background';
import { PokerCardStack } from './PokerCardStack';

declare module '../../core/events/Interfaces' {
  interface Markers {
    IBoardCardStack: BoardCardStack;
  }
}

/** Number of cards for which the layout has space. */
const FULL_LENGTH = 5;
/** Board number of the cards that all boards share. */
const SHARED = -1;

/** Community cards. If a hand is run more than once, the boards split after the shared cards. */
export class BoardCardStack extends PokerCardStack {
  /** Number of cards of a full board. */
  stackLength = FULL_LENGTH;
  boards = 1;
  /** Distance between two boards. */
  paddingBoards = 50;
  /** Skin for the positions of missing cards. Visible after the first card, if there is only one board. */
  slotSkin = '';
  /** The board of each card. */
  private readonly boardOf: number[] = [];
  /** One background for each missing card, starting with the last position. */
  private readonly slots: Background[] = [];

  override get theme(): string {
    return this._theme;
  }

  override set theme(value: string) {
    if (value === this._theme) return;
    this._theme = value;
    this.updateStyles();
  }

  override get width(): number {
    const [padding, cardWidth] = [this.getCardPaddingX(), this.getCardWidth()];
    return ((padding > 0 ? padding : cardWidth - padding) * (this.stackLength - 1) + cardWidth) * this.scaleY;
  }

  override set width(_value: number) {}

  override push(): never {
    throw new Error("Use 'pushToBoard' method");
  }

  override getCardByValue(): never {
    throw new Error("Use 'getCardFromBoard' method");
  }

  pushToBoard(card: MobileCard | string, board = SHARED): void {
    this.boardOf[this.cards.length] = board;
    super.push(card);
  }

  /** Returns the shared cards and the cards of one board. */
  getCards(board = SHARED): MobileCard[] {
    return this.cards.filter((_, index) => this.boardOf[index] === SHARED || this.boardOf[index] === board);
  }

  getCardFromBoard(value: string, board = SHARED): MobileCard | undefined {
    return this.getCards(board).find(card => card.value === value.toLowerCase());
  }

  /** Centres a board with fewer cards. */
  override getPaddingX(index: number, length = -1, padding = 0): number {
    const missing = FULL_LENGTH - this.stackLength;
    return super.getPaddingX(index, length, padding) + Math.round((this.getCardPaddingX() * missing) / 2);
  }

  getBoardsPaddingX(index: number, _board = SHARED, length = -1): number {
    return this.getPaddingX(index, length);
  }

  getBoardsPaddingY(index: number, board = SHARED, _length = -1): number {
    return this.getPaddingY(index) + (board >= 0 ? this.boardOffset(board) : 0);
  }

  override clear(): void {
    super.clear();
    this.boardOf.length = 0;
    this.drawSlots();
  }

  override refreshCardPosition(): void {
    const counts = new Map<number, number>();
    this.cards.forEach((card, index) => {
      const board = this.boardOf[index] ?? SHARED;
      const own = counts.get(board) ?? 0;
      if (board === SHARED) card.setPosition(this.getPaddingX(own), this.getPaddingY(own));
      else card.setPosition(this.getPaddingX((counts.get(SHARED) ?? 0) + own), this.boardOffset(board));
      counts.set(board, own + 1);
    });
    this.drawSlots();
  }

  private drawSlots(): void {
    const { slots, slotSkin: skin, theme, stackLength, cards } = this;
    const missing = skin && cards.length && this.boards === 1 ? Math.max(stackLength - cards.length, 0) : 0;
    for (const slot of slots.splice(missing)) this.removeChild(slot).destructor();
    while (slots.length < missing)
      slots.push(this.addChildAt(Object.assign(new Background(), { theme, skin, clickable: false }), 0));
    slots.forEach((slot, fromEnd) => {
      const index = stackLength - 1 - fromEnd;
      slot.setPosition(this.getPaddingX(index), this.getPaddingY(index));
      slot.setSize(this.getCardWidth(), this.getCardHeight());
    });
  }

  private boardOffset(board: number): number {
    return Math.round(this.paddingBoards * (board - (this.boards - 1) / 2) * Resolution.constrainScale);
  }
}

Interfaces.mark(BoardCardStack, 'IBoardCardStack');
