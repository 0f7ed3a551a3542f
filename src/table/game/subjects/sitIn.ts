import { PokerActions } from '../../../net/vocabulary/views/PokerActions';
import type { TableCore } from '../TableCore';

/** Offers "Sit in" to a player who sits out, unless the tournament is over. */
export function offerSitIn({ actionsManager, session: { details } }: TableCore): void {
  actionsManager?.setButtons(details.tiStatus.ended ? [] : [{ name: PokerActions.AB_SIT_IN }]);
}
