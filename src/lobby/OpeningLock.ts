import { Delay } from '../core/time/Delay';
import { PokerInteraction } from '../net/dialogs/PokerInteraction';
import { MessageState } from '../net/vocabulary/views/MessageState';
import type { IScreensPage } from '../shell/pages/IScreensPage';
import type { PokerMobileScreen } from '../shell/pages/PokerMobileScreen';

/** How long the input stays locked for an answer. */
export const ANSWER_LIMIT = 15_000;

/** Locks the input while something opens, for no longer than the server's answer may take. */
export class OpeningLock {
  private _held: { readonly type: string; readonly limit: Delay } | undefined;

  constructor(
    protected readonly _screen: PokerMobileScreen,
    protected readonly _page: IScreensPage,
  ) {}

  get held(): boolean {
    return !!this._held;
  }

  lock(type: string, reason?: string): void {
    this.release();
    this._page.setWaiting(type, true, true, reason);
    const limit = Delay.wait(ANSWER_LIMIT, () => {
      this.unlock();
      this.tell('{locale|STR_LOBBY_NO_ANSWER}');
    });
    this._held = { type, limit };
  }

  /** Nothing will open. */
  unlock(): void {
    this.release();
  }

  /** A switch has begun, and ends the lock itself. */
  handOver(): void {
    this._held?.limit.destructor();
    this._held = undefined;
  }

  protected tell(message: string): void {
    const { MESSAGE_ANY, TIME_SHORT } = PokerInteraction;
    this._screen.interaction?.showSimpleMessage(MESSAGE_ANY, MessageState.WARNING, message, TIME_SHORT);
  }

  private release(): void {
    if (this._held) this._page.setWaiting(this._held.type, false);
    this.handOver();
  }
}
