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
 * The prize that the player has just won may pay for the rematch: an offer that seems too dear waits until the server has
 * told the balance, or doesn't in time.
 */
export class RematchFunds {
  private _item: INode | undefined;
  private _wait: Delay | undefined;

  constructor(private readonly _session: ITableSession) {}

  /** Whether the offer has to wait; the session releases it then. */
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

  /** Takes an offer out of a fresh state that nobody has looked at: the line was lost before, or while it waited. */
  takeFrom(state: GameState): Change<'getRematch'> | undefined {
    const { rematch } = state;
    const { orders, status } = this._session;
    const { mySeat } = status;
    if (!rematch || mySeat < 0 || orders.isOpen('rematch', rematch.startTime)) return undefined;
    const answered = rematch.rejected?.length || rematch.accepted?.includes(mySeat);
    if (answered || !this.seemsTooDear(rematch)) return undefined;
    delete state.rematch;
    // The offer tells the place when its turn comes.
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
