/*
 * Keeps a row of mini cards whose number and gap follow from the game type. `setType` rebuilds the
 * cards, `swap` and `sort` change their values in place, and `drawLayout` derives the size of the
 * row from the cards. That is why `setSize` does nothing here: an owner limits the row through
 * `maxWidth` and learns its width from the event.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import { MiniCard } from './MiniCard';
import { BACK_VALUE, rowType, type CardRow } from './miniCards';

/** Row of mini cards. The game decides their number and distance. The row sets its own size, and raises "resize". */
export class MiniCardStack extends ComplexQVComponent implements CardRow {
  isAutoSize = true;
  minWidth = 0;
  minHeight = 0;
  maxHeight = 0;
  /** Prefix of the cards' skins. */
  skin = '';
  private readonly _cards: MiniCard[] = [];
  private _gameType = '';
  private _burnCards = false;
  private _maxWidth = 0;

  get size(): number {
    return this._cards.length;
  }

  get maxWidth(): number {
    return this._maxWidth;
  }

  /** A longer row is scaled down to this width. */
  set maxWidth(value: number) {
    if (value === this._maxWidth) return;
    this._maxWidth = value;
    this.invalidateSize();
  }

  /** Sets the number of cards for a game. If the game changes, the row starts empty. */
  setType(gameType: string, burnCards: boolean): void {
    // The same type keeps the existing cards and their values, so the caller has to empty the row
    // itself if it needs that.
    if (gameType === this._gameType && burnCards === this._burnCards) return;
    this._gameType = gameType;
    this._burnCards = burnCards;
    // `splice(0)` empties the list before the old cards are destroyed, so the loop below counts up
    // from 0.
    for (const card of this._cards.splice(0)) this.removeChild(card).destructor();
    const { cards } = rowType(gameType, burnCards);
    while (this.size < cards) this._cards.push(this.addChild(new MiniCard(this.skin)));
    this.drawLayout();
  }

  swap(index: number, value: string): void {
    const card = this._cards[index];
    // An index outside the row is ignored. The value becomes lower case because `MiniCard`
    // compares its letters exactly.
    if (card) card.value = value.toLowerCase();
  }

  sort(): void {
    this._cards.forEach((card, index) => {
      const next = this._cards[index + 1];
      if (next && card.value === BACK_VALUE) [card.value, next.value] = [next.value, BACK_VALUE];
    });
  }

  updateCardsSettings(): void {
    for (const card of this._cards) card.updateSettings();
  }

  override configurate(): void {
    super.configurate();
    this.drawLayout();
  }

  override setSize(): void {}

  override drawLayout(): void {
    const style = this._configurator;
    if (!style || !this.size) return;
    const [width, height] = this.sizeOf('cardSize');
    const gap = this.conv(style.pixel(rowType(this._gameType, this._burnCards).gap));
    const length = this.size * (width + gap) - gap;
    // A `maxWidth` of 0 means no limit, and the row is never enlarged. Three cards of width 30
    // with gap 5 need 100, so a `maxWidth` of 80 gives a scale of 0.8.
    const scale = Math.min(1, (this.maxWidth || length) / length);
    this._cards.forEach((card, index) => {
      card.setSize(width, height);
      card.scale.set(scale);
      card.x = index * (width + gap) * scale;
    });
    const before = this.width;
    this._width = length * scale;
    this._height = height * scale;
    // Raised last, so that listeners find the new size. An unchanged width raises nothing, so a
    // listener that causes another layout doesn't start a loop.
    if (this.width !== before) this.callEvent(SimpleCall.RESIZE);
  }
}

Interfaces.mark(MiniCardStack, 'IAutoSize');
