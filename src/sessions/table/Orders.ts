/** What the player pays for, or an answer to a question that must go out once. */
export type Order = 'chips' | 'rebuy' | 'addon' | 'newRound' | 'registration' | 'group' | 'deal' | 'rematch';

/** An order under way. Each one is an object of its own, so that the end of an old one doesn't end a new one of its kind. */
export interface Placed {
  readonly order: Order;
  readonly asked: number | undefined;
}

/**
 * The orders of a table that the server has not confirmed yet. Callers ask `isOpen` before they offer or order something again,
 * so that the player pays once. An order ends with its result. As that may be lost, it also ends with a state that was
 * asked for later, and after a refusal once all requests must have their answers (`afterOrders` of the session).
 */
export class Orders {
  private readonly _open = new Map<Order, Placed>();

  get open(): readonly Placed[] {
    return [...this._open.values()];
  }

  /** `asked` is the start time of the question, if there was one: an order doesn't answer the next question. */
  place(order: Order, asked?: number): void {
    this._open.set(order, { order, asked });
  }

  isOpen(order: Order, asked?: number): boolean {
    return this._open.has(order) && this._open.get(order)?.asked === asked;
  }

  end(order: Order): void {
    this._open.delete(order);
  }

  /** Ends these orders, and none that was placed since. */
  endAll(placed: readonly Placed[]): void {
    for (const one of placed) if (this._open.get(one.order) === one) this.end(one.order);
  }
}
