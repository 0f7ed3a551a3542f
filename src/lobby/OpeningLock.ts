import { Delay } from '../core/time/Delay';
import { PokerInteraction } from '../net/dialogs/PokerInteraction';
import { MessageState } from '../net/vocabulary/views/MessageState';
import { TIME_SHORT } from '../net/vocabulary/views/toastTimes';
import type { IScreensPage } from '../shell/pages/IScreensPage';
import type { PokerMobileScreen } from '../shell/pages/PokerMobileScreen';

const { MESSAGE_ANY } = PokerInteraction;

/** How long the input stays locked for an answer. */
export const ANSWER_LIMIT = 15_000;
/** By then an order has told of itself. */
const ORDER_LIMIT = 60_000;

/**
 * Locks the input while something opens, for no longer than the server's answer may take, or while an order is under way. It is
 * a comfort, which much else may end: what must not be given twice is a matter of the session's `orders`.
 */
export class OpeningLock {
  private _held: { readonly type: string; readonly isOrder: boolean; readonly limit: Delay } | undefined;
  /** Asks for what is to open. Where nothing is held, the line has died before the answer. */
  private _ask: (() => void) | undefined;

  constructor(
    protected readonly _screen: PokerMobileScreen,
    protected readonly _page: IScreensPage,
  ) {}

  get held(): boolean {
    return !!this._held;
  }

  /** That of an order ends with the order. */
  lock(type: string, reason?: string, isOrder = false): void {
    this.release();
    this._page.setWaiting(type, true, true, reason);
    const giveUp = () => {
      this.unlock();
      if (!isOrder) this.tell('{locale|STR_LOBBY_NO_ANSWER}');
    };
    this._held = { type, isOrder, limit: Delay.wait(isOrder ? ORDER_LIMIT : ANSWER_LIMIT, giveUp) };
  }

  /** Locks while the server opens what `send` asks for. If the line has just died, that waits for the next one. */
  request(type: string, send: () => unknown, reason?: string, hasLine = true): void {
    this.lock(type, reason);
    this._ask = () => this.request(type, send, reason);
    if (hasLine) send();
    else this.loseLine();
  }

  unlock(): void {
    this.release();
  }

  /** No answer will come, but the player still wants what he has asked for. */
  loseLine(): void {
    const { _ask: ask } = this;
    this.unlock();
    this._ask = ask;
  }

  /** The line is back. */
  askAgain(): void {
    if (!this.held) this._ask?.();
  }

  /** There was an answer or an error, which names no request: it ends the wait for what opens, but none for an order. */
  answer(): void {
    if (!this._held?.isOrder) this.unlock();
  }

  /** A switch has begun, and ends the lock itself. */
  handOver(): void {
    this._held?.limit.destructor();
    this._held = this._ask = undefined;
  }

  protected tell(message: string, time: number = TIME_SHORT, id: string = MESSAGE_ANY): void {
    this._screen.interaction?.showSimpleMessage(id, MessageState.WARNING, message, time);
  }

  private release(): void {
    if (this._held) this._page.setWaiting(this._held.type, false);
    this.handOver();
  }
}
