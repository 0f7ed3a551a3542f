import { Delay } from '../core/time/Delay';
import { PokerInteraction } from '../net/dialogs/PokerInteraction';
import { MessageState } from '../net/vocabulary/views/MessageState';
import { TIME_SHORT } from '../net/vocabulary/views/toastTimes';
import type { IScreensPage } from '../shell/pages/IScreensPage';
import type { PokerMobileScreen } from '../shell/pages/PokerMobileScreen';

/** In milliseconds. The input stays locked for an answer no longer than this. */
export const ANSWER_LIMIT = 15_000;
/** Text for a player who orders again before the answer has arrived. */
export const ORDER_OPEN = '{locale|STR_TLOBBY_ORDER_UNKNOWN}';

/**
 * Locks the input while something opens or is ordered, but not longer than the server may need to answer. The
 * lock is only for convenience: the hub's `orders` make sure that nothing is paid twice.
 */
export class OpeningLock {
  private _held:
    { readonly type: string; readonly limit: Delay; readonly closeOffer: () => void } | undefined;

  constructor(
    protected readonly _screen: PokerMobileScreen,
    protected readonly _page: IScreensPage,
  ) {}

  get held(): boolean {
    return !!this._held;
  }

  /** `closeOffer` closes the dialog or panel with which the player could order again. */
  lock(type: string, reason?: string, closeOffer = () => {}): void {
    this.release();
    this._page.setWaiting(type, true, true, reason);
    const giveUp = () => {
      this.lose();
      this.tell('{locale|STR_LOBBY_NO_ANSWER}');
    };
    this._held = { type, closeOffer, limit: Delay.wait(ANSWER_LIMIT, giveUp) };
  }

  /** Ends the lock after an answer or an error. The player may correct a refused order. */
  unlock(): void {
    this.release();
  }

  /** Ends the lock without an answer. Closes the offer, because the server may have accepted the order. */
  lose(): void {
    const closeOffer = this._held?.closeOffer;
    this.unlock();
    closeOffer?.();
  }

  /** Forgets the lock, because a switch of pages or screens has started and will end it. */
  handOver(): void {
    this._held?.limit.destructor();
    this._held = undefined;
  }

  protected tell(message: string): void {
    const { MESSAGE_ANY } = PokerInteraction;
    this._screen.interaction?.showSimpleMessage(MESSAGE_ANY, MessageState.WARNING, message, TIME_SHORT);
  }

  private release(): void {
    if (this._held) this._page.setWaiting(this._held.type, false);
    this.handOver();
  }
}
