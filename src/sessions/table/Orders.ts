/** What costs money, or answers a question of the server's. */
export type Order = 'chips' | 'rebuy' | 'addon' | 'newRound' | 'registration' | 'group' | 'rematch';

const CHIPS: readonly Order[] = ['chips', 'rebuy', 'addon'];

/**
 * What the player has ordered and nobody has confirmed yet. Whoever asks or offers looks here, as records and screens may
 * be renewed meanwhile: on a slow line nothing is to be ordered twice. An order ends with its result, with a refusal (see
 * "afterOrders" of the session) and, where the line has died, with the state that comes on the next one.
 */
export class Orders {
  /** Chips were ordered on a line that has died before the answer came, and the player hasn't heard of it yet. */
  chipsUnanswered = false;
  /** How many chips the player has chosen to buy, until some are there: should he be asked again, he means as many. */
  chosenChips = 0;
  private readonly _open = new Map<Order, number | undefined>();
  /** They went out on a line that has died, and nobody knows what has arrived. */
  private _doubtful: readonly Order[] = [];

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

  loseLine(): void {
    this._doubtful = [...this._open.keys()];
  }

  /** A state has come, and tells what they have brought. */
  endDoubtful(): void {
    const lost = this._doubtful.filter(order => this._open.delete(order));
    this._doubtful = [];
    this.chipsUnanswered ||= CHIPS.some(order => lost.includes(order));
  }

  endAll(): void {
    this._open.clear();
  }
}
