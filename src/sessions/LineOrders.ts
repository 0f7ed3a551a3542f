import { Delay } from '../core/time/Delay';
import type { INode } from '../core/xml/INode';
import { XPath } from '../core/xml/XPath';
import type { Network } from '../net/connection/Network';
import { NetworkCall } from '../net/connection/NetworkCall';
import { ErrorDataParser, type ErrorRecord } from '../net/parsers/ErrorDataParser';

/** How long an order waits for its answer on a line that lives. */
const ANSWER_LIMIT = 15_000;
/** Given again, one for money would be paid twice. */
const PAID_ANSWER_LIMIT = 60_000;
/** An error names no request, but these refuse none for money: buddies, clans and limits. */
const OTHER_ERRORS = ['024', '025', '061', '062', '063', '078'];
/** The server has failed at something, and says no more of that. */
const FAULTS = ['000', '003'];

/** Under way; or its answer is lost, and the first list that was asked for after it tells what became of it. */
type OrderState = 'open' | 'lost';

/** How it ends: with its own answer; refused; found in the list, or missing there; or nothing tells. */
type OrderEnd = 'answered' | 'refused' | 'found' | 'missing' | 'unanswered';

export type OrderNews = OrderState | OrderEnd;

/** What the player reads of that, where nobody has better words. */
export const ORDER_TEXTS = {
  open: '{locale|STR_TLOBBY_ORDER_UNKNOWN}',
  lost: '{locale|STR_TLOBBY_ORDER_UNKNOWN}',
  missing: '{locale|STR_TLOBBY_ORDER_LOST}',
  unanswered: '{locale|STR_LOBBY_ORDER_NO_ANSWER}',
} as const;

/** The notice that tells what became of an order. It goes with the next one of that name. */
export const noticeOf = (name: string): string => `order ${name}`;

export interface Order {
  readonly name: string;
  readonly paid?: boolean;
  /** The element that answers it, and whether one of that name is about this order. */
  readonly answer: string;
  readonly isOwn?: (answer: INode) => boolean;
  /** Errors that nothing else can have brought. */
  readonly refusals?: readonly string[];
  /** Asks what became of it, the element that tells, and whether that shows an effect. Without a list it is given again. */
  readonly look?: () => unknown;
  readonly list?: string;
  readonly hasWorked?: () => boolean;
  /** Tells the player of each change, and how it stands when he orders again. */
  tell: (news: OrderNews, order: PlacedOrder) => unknown;
}

export interface PlacedOrder extends Order {
  state: OrderState;
  /** The server may have failed at it: the player reads what he would of a lost one, and no lock waits for an answer. */
  isDoubtful?: boolean;
  reply?: INode;
  /** It may be another's: until all that was sent before is answered, the order may still work. */
  error?: ErrorRecord;
  limit?: Delay;
}

/** How it stands for the player. */
export const standingOf = ({ isDoubtful, state }: PlacedOrder): OrderState => (isDoubtful ? 'lost' : state);

type Line = Pick<Network, 'addEvent' | 'connected' | 'afterAnswers'>;

/**
 * What the player has ordered on a line and is not to order twice. An order is open until its own answer: ask here, as screens
 * come and go, and a lock of the input ends for many reasons.
 */
export class LineOrders {
  /** Called once, as soon as none is open any more. */
  whenDone: (() => unknown) | undefined;
  private readonly _placed = new Map<string, PlacedOrder>();

  constructor(private readonly _line: Line) {
    const { ASYNCH_DATA, SYNCH_DATA, CONNECTION_LOST, OPEN, DESTROYED } = NetworkCall;
    const listen = (type: string, act: (order: PlacedOrder, item: INode) => unknown) =>
      _line.addEvent(type, (_type, _line, item) => this.placed.forEach(order => act.call(this, order, item)));
    listen(ASYNCH_DATA, this.take);
    listen(SYNCH_DATA, this.take);
    listen(CONNECTION_LOST, this.lose);
    listen(OPEN, order => order.state === 'lost' && order.look?.());
    listen(DESTROYED, order => order.limit?.destructor());
  }

  find(name: string): PlacedOrder | undefined {
    return this._placed.get(name);
  }

  /** Whether none of that name is open. Else the player is told how it stands, from then on by `tell`. */
  isFree(name: string, tell?: Order['tell']): boolean {
    const order = this._placed.get(name);
    if (order && tell) order.tell = tell;
    order?.tell(standingOf(order), order);
    return !order;
  }

  /** To be sent only if it was placed. */
  place(order: Order): boolean {
    if (!this.isFree(order.name, order.tell)) return false;
    const placed: PlacedOrder = { ...order, state: 'open' };
    this._placed.set(order.name, placed);
    this.limit(placed);
    if (!this._line.connected) this.lose(placed);
    return true;
  }

  get isOpen(): boolean {
    return this._placed.size > 0;
  }

  /** The line has ended for good: nothing will tell any more, but for the error that may have ended both. */
  close(error?: ErrorRecord): void {
    for (const order of this.placed) {
      if (error && order.state === 'open') order.error ??= error;
      this.giveUp(order);
    }
  }

  /** Such a list has come. Those that the line announces are taken by themselves. */
  takeList(name: string): void {
    for (const order of this.placed) if (order.list === name) this.compare(order);
  }

  /** Those that are there now: what ends one may place another. */
  private get placed(): readonly PlacedOrder[] {
    return [...this._placed.values()];
  }

  private take(order: PlacedOrder, item: INode): void {
    const name = XPath.nodeName(item);
    if (name === order.answer && (!order.isOwn || order.isOwn(item))) {
      order.reply = item;
      this.end(order, 'answered');
    } else if (name === 'Error' && order.state === 'open') this.refuse(order, item);
    else if (name === (order.list ?? 'Error')) this.compare(order);
  }

  private compare(order: PlacedOrder): void {
    if (order.state !== 'lost') return;
    if (!order.hasWorked) this.end(order, 'unanswered');
    else this.end(order, order.hasWorked() ? 'found' : 'missing');
  }

  private refuse(order: PlacedOrder, item: INode): void {
    const error = item.$typed ? (item.$ as unknown as ErrorRecord) : ErrorDataParser.parseError(item)!;
    const isCertain = !order.paid || order.refusals?.includes(error.code);
    if (!isCertain && OTHER_ERRORS.includes(error.code)) return;
    if (!isCertain && FAULTS.includes(error.code)) return this.doubt(order);
    order.error = error;
    const end = () => order.state === 'open' && this.end(order, 'refused');
    if (isCertain) end();
    else this._line.afterAnswers(end);
  }

  /** An overloaded server fails at one thing while it is still at another: the order stays open. */
  private doubt(order: PlacedOrder): void {
    if (order.isDoubtful || !order.look) return;
    order.isDoubtful = true;
    order.tell('lost', order);
  }

  private lose(order: PlacedOrder): void {
    if (!order.look) return this.giveUp(order);
    if (order.state === 'lost') return;
    order.state = 'lost';
    this.limit(order);
    order.tell('lost', order);
    // Else with the next line.
    if (this._line.connected) order.look();
  }

  private limit(order: PlacedOrder): void {
    order.limit?.destructor();
    order.limit = Delay.wait(order.paid ? PAID_ANSWER_LIMIT : ANSWER_LIMIT, () => {
      if (!this._line.connected) this.limit(order);
      else if (order.state === 'lost') this.giveUp(order);
      else this.lose(order);
    });
  }

  private giveUp(order: PlacedOrder): void {
    this.end(order, order.error ? 'refused' : 'unanswered');
  }

  private end(order: PlacedOrder, how: OrderEnd): void {
    if (this._placed.get(order.name) !== order) return;
    this._placed.delete(order.name);
    order.limit?.destructor();
    order.tell(how, order);
    if (this.isOpen) return;
    const { whenDone } = this;
    this.whenDone = undefined;
    whenDone?.();
  }
}
