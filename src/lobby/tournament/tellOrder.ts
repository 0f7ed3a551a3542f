// What the player reads of an order to enter a tournament or a windfall, or to leave it.
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NetworkServices } from '../../services/NetworkServices';
import { noticeOf, ORDER_TEXTS, type Order, type PlacedOrder } from '../../sessions/LineOrders';
import { ENTERED, LEFT } from '../../sessions/tournament/entryOrder';
import { refusalText } from '../../sessions/refusalText';
import type { TournamentLobbyConnection } from '../../sessions/tournament/TournamentLobbyConnection';
import type { INotification } from '../../shell/notices/INotification';

/** By the answer to the order. */
export const SUCCESSES: Readonly<Record<string, string>> = {
  [ENTERED]: '{locale|STR_TLOBBY_MESSAGE_REGISTERING_SUCCESSFULLY}',
  [LEFT]: '{locale|STR_TLOBBY_MESSAGE_UNREGISTERING_SUCCESSFULLY}',
};

const { INFO, ERROR, TIME } = NotificationState;

type Reading = (order: PlacedOrder) => readonly [state: string, text: string];

const done: Reading = ({ answer }) => [INFO, SUCCESSES[answer]!];
const late: Reading = () => [TIME, ORDER_TEXTS.unanswered];
const READINGS: Readonly<Record<string, Reading>> = {
  answered: done,
  found: done,
  refused: ({ error }) => [ERROR, refusalText(error!)],
  missing: () => [ERROR, ORDER_TEXTS.missing],
  lost: late,
  unanswered: late,
};

/** Over whatever page he is on: he may have been called to a table since. */
export function tellAnywhere(line: TournamentLobbyConnection, notification: INotification): Order['tell'] {
  const { networks } = NetworkServices;
  const { lobby } = networks;
  const title = line.details?.name ? `${line.details.name}: ` : '';
  return (news, order) => {
    // When the line is back, the entries tell.
    if (news === 'lost' && !line.connected) return;
    if (lobby !== networks.lobby) return;
    const [state, text] = READINGS[news]!(order);
    const { IMMEDIATE } = NotificationPriority;
    notification.showNotification(noticeOf(order.name), state, IMMEDIATE, title + text);
  };
}
