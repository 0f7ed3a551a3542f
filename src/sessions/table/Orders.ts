/** A purchase by the player, or an answer that must be sent only once. */
export type Order = 'chips' | 'rebuy' | 'addon' | 'newRound' | 'registration' | 'group' | 'deal' | 'rematch';

/**
 * An open order. Each one is a separate object, so that the end of an old order doesn't end a newer one of the same
 * kind.
 */
export interface Placed {
  readonly order: Order;
  readonly asked: number | undefined;
}

/**
 * The orders of a table that the server hasn't confirmed yet. Call `isOpen` before offering or ordering something
 * again, so that the player doesn't pay twice. An order ends with its result. The result may be lost, so an order
 * also ends with a state that was requested later. After a refusal, it ends when all requests must have their answers
 * (see `afterOrders` of the session).
 */
export class Orders {
  private readonly _open = new Map<Order, Placed>();

  get open(): readonly Placed[] {
    return [...this._open.values()];
  }

  /** `asked` is the start time of the question, if there is one. An order doesn't answer the next question. */
  place(order: Order, asked?: number): void {
    this._open.set(order, { order, asked });
  }

  isOpen(order: Order, asked?: number): boolean {
    return this._open.has(order) && this._open.get(order)?.asked === asked;
  }

  end(order: Order): void {
    this._open.delete(order);
  }

  /** Ends these orders, but no newer ones. */
  endAll(placed: readonly Placed[]): void {
    for (const one of placed) if (this._open.get(one.order) === one) this.end(one.order);
  }
}
