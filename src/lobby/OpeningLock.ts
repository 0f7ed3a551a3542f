import { Delay } from '../core/time/Delay';
import { PokerInteraction } from '../net/dialogs/PokerInteraction';
import { MessageState } from '../net/vocabulary/views/MessageState';
import { TIME_SHORT } from '../net/vocabulary/views/toastTimes';
import type { IScreensPage } from '../shell/pages/IScreensPage';
import type { PokerMobileScreen } from '../shell/pages/PokerMobileScreen';

const { MESSAGE_ANY } = PokerInteraction;

/** How long the input stays locked for an answer. */
export const ANSWER_LIMIT = 15_000;
/** On a line that lives, an answer that has not come by then is lost. */
export const PAID_ANSWER_LIMIT = 60_000;

/** Something that must not be given twice. */
export interface Order {
  /** The dialogs that would give it again. */
  readonly dialogs: readonly string[];
  /** Closes what else would give it again. */
  readonly close?: () => void;
  /** One for money waits longer for its answer: given again, it would be paid twice. */
  readonly paid?: boolean;
  /** Asks what became of it, when there was no answer in time. */
  readonly look?: () => void;
  /** Tells the player so, in place of a warning. */
  readonly tell?: () => void;
}

/** Locks the input while something opens or is ordered, for no longer than the server's answer may take. */
export class OpeningLock {
  private _held: { readonly type: string; readonly limit: Delay; order?: Order } | undefined;
  private _left: Order | undefined;

  constructor(
    protected readonly _screen: PokerMobileScreen,
    protected readonly _page: IScreensPage,
  ) {}

  get held(): boolean {
    return !!this._held;
  }

  lock(type: string, reason?: string, order?: Order): void {
    this.release();
    this._page.setWaiting(type, true, true, reason);
    const giveUp = () => {
      this.lose();
      if (order?.tell) order.tell();
      else this.tell(`{locale|${order ? 'STR_LOBBY_ORDER_NO_ANSWER' : 'STR_LOBBY_NO_ANSWER'}}`);
      order?.look?.();
    };
    this._held = {
      type,
      ...(order && { order }),
      limit: Delay.wait(order?.paid ? PAID_ANSWER_LIMIT : ANSWER_LIMIT, giveUp),
    };
  }

  /** There was an answer, or nothing will open. The dialogs stay, as a refused order may be corrected. */
  unlock(): void {
    this.release();
  }

  /** There was an error, which an order for money may not be the reason for: it stays locked until it has its answer. */
  refuse(afterAll: (then: () => void) => void): void {
    const held = this._held;
    if (!held?.order?.paid) return this.unlock();
    afterAll(() => held === this._held && this.unlock());
  }

  /** The order was taken; the lock lasts until what it has brought opens. */
  protected settle(): void {
    this._left = undefined;
    if (this._held) delete this._held.order;
  }

  /** The line or the time ran out: the order may have been taken, so nothing offers it again. */
  lose(): void {
    const order = this._held?.order;
    this.unlock();
    this.withdraw(order);
  }

  /** The line is lost, and with it the answer to an order that was under way. */
  loseLine(): void {
    const ordered = !!this._held?.order;
    this.lose();
    if (ordered) this.loseAnswer();
  }

  /** A switch has begun, and ends the lock itself. */
  handOver(): void {
    // The way back begins with a pause, too.
    this._left = this._held?.order ?? this._left;
    this.end();
  }

  /** Who was called away while an order waited for its answer is not offered it again. */
  comeBack(): void {
    this.withdraw(this._left);
    this._left = undefined;
  }

  protected loseAnswer(): void {
    this.tell('{locale|STR_LOBBY_ORDER_NO_ANSWER}');
  }

  protected tell(message: string, time: number = TIME_SHORT, id: string = MESSAGE_ANY): void {
    this._screen.interaction?.showSimpleMessage(id, MessageState.WARNING, message, time);
  }

  private release(): void {
    if (this._held) this._page.setWaiting(this._held.type, false);
    this.end();
  }

  private end(): void {
    this._held?.limit.destructor();
    this._held = undefined;
  }

  private withdraw(order: Order | undefined): void {
    for (const id of order?.dialogs ?? []) this._screen.interaction?.hideDialog(id);
    order?.close?.();
  }
}
