// The way back into the game.
import { Delay } from '../../../core/time/Delay';
import { SeatState } from '../../../net/vocabulary/tables/SeatState';
import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import type { TableCore } from '../TableCore';

/**
 * Who sits out may come back, unless the tournament is over: not while the limits of the session impose a rest, nor
 * before the server has answered the last time.
 */
export function offerSitIn(game: TableCore): void {
  const { session, actionsManager } = game;
  const { details, status, serverTime } = session;
  const wait = Math.max(status.sitInFrom, status.restsUntil) - serverTime.time;
  const offered = !details.tiStatus.ended && !(wait > 0);
  actionsManager?.setButtons(offered ? [{ name: PokerActions.AB_SIT_IN }] : []);
  game.sitInDelay?.destructor();
  game.sitInDelay =
    wait > 0 ? Delay.wait(wait, () => game.isShowing(session) && renewSitIn(game)) : undefined;
}

export function renewSitIn(game: TableCore): void {
  if (game.ownSeat?.state === SeatState.OUT && !game.activeActions) offerSitIn(game);
}
