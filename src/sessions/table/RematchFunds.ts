import { SimpleCall } from '../../core/events/SimpleCall';
import { AppSettings } from '../../core/settings/AppSettings';
import { PokerSettings } from '../../core/settings/PokerSettings';
import { Delay } from '../../core/time/Delay';
import type { INode } from '../../core/xml/INode';
import { TargetBalanceType } from '../../net/vocabulary/players/TargetBalanceType';
import { PlayerBalance } from '../balance/PlayerBalance';
import { canAffordRematch } from './canAffordRematch';
import type { ITableSession } from './ITableSession';
import { recordOf, type Change, type GameState } from './state/records';

const ANSWER_MS = 3000;

/**
 * Delays the offer of a rematch if the player seems unable to pay. Their new prize may cover it, so the offer
 * waits for the server's balance, up to a time limit.
 */
export class RematchFunds {
  private _item: INode | undefined;
  private _wait: Delay | undefined;

  constructor(private readonly _session: ITableSession) {}

  /** True if the offer has to wait. The session then releases it later. */
  isAwaited(item: INode): boolean {
    if (item !== this._item) {
      if (!this.seemsTooDear(recordOf(item))) return false;
      this._item = item;
      this._wait = Delay.wait(ANSWER_MS, () => this._session.release(item));
      this._session.balance
        .requestTargetBalance(
          TargetBalanceType.TOURNAMENT,
          PlayerBalance.ROOT_ID,
          PlayerBalance.ROOT_ID,
          true,
        )
        .addEvent(SimpleCall.UPDATE, this.answered, this);
    }
    return !!this._wait?.running;
  }

  /**
   * Takes an unseen offer out of a fresh state. The connection was lost before the offer arrived, or while it
   * waited.
   */
  takeFrom(state: GameState): Change<'getRematch'> | undefined {
    const { rematch } = state;
    const { orders, status } = this._session;
    const { mySeat } = status;
    if (!rematch || mySeat < 0 || orders.isOpen('rematch', rematch.startTime)) return undefined;
    const answered = rematch.rejected?.length || rematch.accepted?.includes(mySeat);
    if (answered || !this.seemsTooDear(rematch)) return undefined;
    delete state.rematch;
    // The offer shows the player's place later.
    this._session.unseenResult = undefined;
    return rematch;
  }

  private seemsTooDear(offer: Change<'getRematch'>): boolean {
    const unwanted = AppSettings.boolean(PokerSettings.SNG_ALWAYS_REJECT);
    return !unwanted && this._session.offers.isOpen(offer) && !canAffordRematch(this._session, offer);
  }

  private answered(): void {
    this._wait?.stop();
  }
}
