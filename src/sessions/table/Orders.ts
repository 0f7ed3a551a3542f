/** What costs money, or answers a question of the server's. */
export type Order = 'chips' | 'rebuy' | 'addon' | 'newRound' | 'registration' | 'group' | 'rematch';

const CHIPS: readonly Order[] = ['chips', 'rebuy', 'addon'];

/**
 * What the player has ordered and nobody has confirmed yet. Whoever asks or offers looks here, as records and screens may
 * be renewed meanwhile: on a slow line nothing is to be ordered twice. An order ends with its result, with a refusal (see
 * "afterOrders" of the session) and with a new entry, when nobody knows what has arrived.
 */
export class Orders {
  /** Chips were ordered on a line that has died before the answer came, and the player hasn't heard of it yet. */
  chipsUnanswered = false;
  /** How many chips the player has chosen to buy, until some are there: should he be asked again, he means as many. */
  chosenChips = 0;
  private readonly _open = new Map<Order, number | undefined>();

  /** `asked` is the moment of the question, if there was one: an order doesn't answer the next. */
  place(order: Order, asked?: number): void {
    this._open.set(order, asked);
  }

  isOpen(order: Order, asked?: number): boolean {
    return this._open.has(order) && this._open.get(order) === asked;
  }

  get anyOpen(): boolean {
    return this._open.size > 0;
  }

  end(order: Order): void {
    this._open.delete(order);
  }

  /** Chips have come, or the seat is left. */
  endChips(): void {
    this.end('chips');
    this.chosenChips = 0;
  }

  /** With a new entry. */
  loseAll(): void {
    this.chipsUnanswered ||= CHIPS.some(order => this._open.has(order));
    this.endAll();
  }

  endAll(): void {
    this._open.clear();
  }
}
