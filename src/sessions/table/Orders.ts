/** A place at the table, or in the waiting list of it or of its group. */
export type PlaceOrder = 'seat' | 'waitingList' | 'groupWaitingList';

/** What costs money, brings a seat or answers a question of the server's. */
export type Order =
  'chips' | 'rebuy' | 'addon' | 'newRound' | 'registration' | 'group' | 'deal' | 'rematch' | PlaceOrder;

const PAID: readonly Order[] = ['chips', 'rebuy', 'addon', 'group'];
/** When their answer is lost, the player hears what has become of them. */
const TOLD: readonly Order[] = [...PAID, 'seat', 'waitingList', 'groupWaitingList'];

/** One that is under way. Another one of its kind is not the same. */
export interface Placed {
  readonly order: Order;
  readonly asked: number | undefined;
  /** Gives an answer again that was lost with the line. */
  readonly again?: (() => unknown) | undefined;
}

/**
 * What the player has ordered and nobody has confirmed yet. Whoever asks or offers looks here, as records and screens may
 * be renewed meanwhile: on a slow line nothing is to be ordered twice. An order ends with its result or, as that may be lost
 * or a refusal that names nothing, with the answer to what was sent behind it: see "afterOrders" and "joinTable" of the session.
 */
export class Orders {
  /** What the player had at the table when the answer to one that costs money was lost, until he has heard of it. */
  moneyBefore: number | undefined;
  /** How many chips the player has chosen to buy, until some are there: should he be asked again, he means as many. */
  chosenChips = 0;
  private readonly _open = new Map<Order, Placed>();

  /** `renews` hears of each order that makes what was told of the last one obsolete. */
  constructor(private readonly _renews: () => void = () => {}) {}

  /** `asked` is the moment of the question, if there was one: an order doesn't answer the next. */
  place(order: Order, asked?: number, again?: () => unknown): Placed {
    const placed = { order, asked, again };
    this._open.set(order, placed);
    if (TOLD.includes(order)) this._renews();
    return placed;
  }

  /** An answer to a question: should it die with the line, it goes out again while the question is open. */
  answer(order: Order, asked: number | undefined, give: () => unknown): void {
    this.place(order, asked, give);
    give();
  }

  isOpen(order: Order, asked?: number): boolean {
    return this._open.has(order) && this._open.get(order)?.asked === asked;
  }

  get open(): readonly Placed[] {
    return [...this._open.values()];
  }

  end(order: Order): void {
    this._open.delete(order);
  }

  /** Chips have come, or the seat is left. */
  endChips(): void {
    this.end('chips');
    this.chosenChips = 0;
  }

  /** Ends those that are still open, and nothing that was ordered since. Gives them. */
  endAll(placed: readonly Placed[]): readonly Placed[] {
    return placed.filter(one => this._open.get(one.order) === one && this._open.delete(one.order));
  }

  /** A state has come instead of their answers, and tells what they have brought to the `money` at the table. Gives them. */
  endUnanswered(placed: readonly Placed[], money: number): readonly Placed[] {
    const ended = this.endAll(placed);
    if (ended.some(({ order }) => PAID.includes(order))) this.moneyBefore ??= money;
    return ended;
  }
}
