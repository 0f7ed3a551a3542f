import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Delay } from '../../core/time/Delay';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { NetworkServices } from '../../services/NetworkServices';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import type { INotification } from '../../shell/notices/INotification';
import { PAID_ANSWER_LIMIT } from '../OpeningLock';

/** An order to enter a tournament or a windfall, or to leave it. */
export interface EntryOrder {
  /** The player's entries as it was given. */
  readonly before: readonly string[];
  /** Those that it gives up. */
  readonly leaving: readonly string[];
}

export const hasWorked = ({ before, leaving }: EntryOrder, entries: readonly string[]): boolean =>
  leaving.length ? leaving.some(id => !entries.includes(id)) : entries.some(id => !before.includes(id));

/** Each entry in a windfall is a game of its own. */
const entriesIn = ({ userTournaments }: LobbyNetwork, gameId: string): string[] =>
  userTournaments.toArray().flatMap(({ id, windfallId, entries = [] }) => {
    if (windfallId === gameId) return [id];
    return id === gameId ? entries.map(({ entryId }, index) => entryId || String(index)) : [];
  });

/** Tells a player whom a table has called away from an order what became of it. The list of his games knows. */
export function followOrder(gameId: string, order: EntryOrder, notification: INotification): void {
  const { lobby } = NetworkServices.networks;
  if (!lobby) return;
  const waits = new Subscriptions();
  const end = (state: string, text: string) => {
    waits.clear();
    if (lobby !== NetworkServices.networks.lobby) return;
    notification.showNotification(
      NotificationType.ANY,
      state,
      NotificationPriority.IMMEDIATE,
      `{locale|${text}}`,
    );
  };
  const done = `STR_TLOBBY_MESSAGE_${order.leaving.length ? 'UN' : ''}REGISTERING_SUCCESSFULLY`;
  waits.on(lobby.myGames, {
    [SimpleCall.CHANGE]: () =>
      hasWorked(order, entriesIn(lobby, gameId)) && end(NotificationState.INFO, done),
  });
  const limit = Delay.wait(PAID_ANSWER_LIMIT, () => end(NotificationState.TIME, 'STR_LOBBY_ORDER_NO_ANSWER'));
  waits.add(() => limit.destructor());
  void lobby.refreshMyGames();
}
