import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { Delay } from '../../core/time/Delay';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { NetworkCall } from '../../net/connection/NetworkCall';
import { NotificationPriority } from '../../net/connection/NotificationPriority';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { NotificationState } from '../../net/vocabulary/views/NotificationState';
import { NotificationType } from '../../net/vocabulary/views/NotificationType';
import { NetworkServices } from '../../services/NetworkServices';
import type { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import { refusalMessage } from '../../sessions/tournament/refusals';
import type { TournamentLobbyConnection } from '../../sessions/tournament/TournamentLobbyConnection';
import type { INotification } from '../../shell/notices/INotification';
import { PAID_ANSWER_LIMIT } from '../OpeningLock';

/** An order to enter a tournament or a windfall, or to leave it. */
export interface EntryOrder {
  /** The player's entries as it was given. */
  readonly before: readonly string[];
  /** Those that it gives up. */
  readonly leaving: readonly string[];
  /** An error came since. It names no request: the order may still have its answer. */
  refusal?: ErrorRecord;
}

export const hasWorked = ({ before, leaving }: EntryOrder, entries: readonly string[]): boolean =>
  leaving.length ? leaving.some(id => !entries.includes(id)) : entries.some(id => !before.includes(id));

/** Each entry in a windfall is a game of its own. */
const entriesIn = ({ userTournaments }: LobbyNetwork, gameId: string): string[] =>
  userTournaments.toArray().flatMap(({ id, windfallId, entries = [] }) => {
    if (windfallId === gameId) return [id];
    return id === gameId ? entries.map(({ entryId }, index) => entryId || String(index)) : [];
  });

/** The answer to an order that worked, and what the player reads then. */
const ENTERED = [
  'TournamentPlayerRegistered',
  '{locale|STR_TLOBBY_MESSAGE_REGISTERING_SUCCESSFULLY}',
] as const;
const LEFT = [
  'TournamentPlayerUnregistered',
  '{locale|STR_TLOBBY_MESSAGE_UNREGISTERING_SUCCESSFULLY}',
] as const;

/** By game: orders whose answer is still to come on a line that lives. */
const left = new Map<string, () => EntryOrder | undefined>();

/** Who is back where he gave the order waits for its answer there: given again meanwhile, it would be paid twice. */
export const takeBack = (gameId: string): EntryOrder | undefined => left.get(gameId)?.();

/**
 * Tells a player whom a table has called away from an order what became of it. The connection that it went out on has the answer,
 * unless that was lost: then the list of his games knows.
 */
export function followOrder(
  gameId: string,
  name: string,
  order: EntryOrder,
  notification: INotification,
  line?: TournamentLobbyConnection,
): void {
  const { networks } = NetworkServices;
  const { lobby } = networks;
  if (!lobby) return;
  const waits = new Subscriptions();
  let isOpen = true;
  waits.add(() => (isOpen = false));
  const end = (state: string, text: string) => {
    if (!isOpen) return;
    waits.clear();
    // Left open for the answer alone, unless the player is back in the tournament's lobby.
    if (networks.tournaments.some(open => open === line && open.autonomic)) networks.stopTournament(gameId);
    if (lobby !== networks.lobby) return;
    const message = name ? `${name}: ${text}` : text;
    notification.showNotification(NotificationType.ANY, state, NotificationPriority.IMMEDIATE, message);
  };
  if (line) {
    left.set(gameId, () => {
      waits.clear();
      return lobby === networks.lobby ? order : undefined;
    });
    waits.add(() => left.delete(gameId));
  }
  const [answer, text] = order.leaving.length ? LEFT : ENTERED;
  const succeed = () => end(NotificationState.INFO, text);
  const refuse = (error: ErrorRecord) => {
    order.refusal = error;
    line?.afterAnswers(() => end(NotificationState.ERROR, refusalMessage(error)));
  };
  waits.on(line, {
    [NetworkCall.CONNECTION_LOST]: () => left.delete(gameId),
    [NetworkCall.ASYNCH_DATA]: (_type, _line, item: INode) => {
      const name = XPath.nodeName(item);
      if (name === answer) succeed();
      else if (name === 'Error') refuse(item.$ as ErrorRecord);
    },
  });
  waits.on(lobby.myGames, {
    [SimpleCall.CHANGE]: () => hasWorked(order, entriesIn(lobby, gameId)) && succeed(),
  });
  const limit = Delay.wait(PAID_ANSWER_LIMIT, () =>
    end(NotificationState.TIME, '{locale|STR_LOBBY_ORDER_NO_ANSWER}'),
  );
  waits.add(() => limit.destructor());
  if (order.refusal) refuse(order.refusal);
  void lobby.refreshMyGames();
}
