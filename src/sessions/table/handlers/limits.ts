// What the player hears of the limits of a session, at whichever table the server says so and wherever the player is.
import { AppInfo } from '../../../core/environment/AppInfo';
import type { INode } from '../../../core/xml/INode';
import { XPath } from '../../../core/xml/XPath';
import { ComplexFormat } from '../../../format/ComplexFormat';
import { NetworkCall } from '../../../net/connection/NetworkCall';
import { NotificationPriority } from '../../../net/connection/NotificationPriority';
import { PokerProtocol as P } from '../../../net/vocabulary/protocol/PokerProtocol';
import type { Notice } from '../../../net/vocabulary/views/Notice';
import { NotificationType } from '../../../net/vocabulary/views/NotificationType';
import type { SessionLimits } from '../state/records';
import type { Handlers, Keeper } from './keeping';

export function timeReminder({ lossPeriodLeftMillis }: SessionLimits): string {
  const left = `{timeInterval|${lossPeriodLeftMillis}|0|allLong}`;
  return ComplexFormat.getLabel(`{locale|STR_LIMIT_TIME_REMINDER|${left}}`);
}

export function restriction(element: INode): string {
  const pause = XPath.number(element, '@cooldownPeriodMillis');
  const next = pause ? `\n{locale|STR_NEXT_SESSION_STARTED|{timeInterval|${pause}|0|allLong}}` : '';
  return `{locale|STR_SESSION_TIME_LIMIT_REACHED}${next}`;
}

/** On a phone it is a notice of the whole client, which waits until it is read. All tables say the same: it shows once. */
function remind({ main }: Keeper, state: 'info' | 'time', message: string): void {
  if (!AppInfo.mobile || main.details.isHistory) return;
  const id = `${NotificationType.WARNING}Limits`;
  const notice: Notice = { id, state, priority: NotificationPriority.MEDIUM, message, time: -1 };
  main.callEvent(NetworkCall.SHOW_NOTIFICATION, notice);
}

export const LIMIT_ANSWERS: Handlers = {
  [P.XML_LIMITS_ON_POKER_SESSIONS_TIME_REMINDER]: (keeper, limits: SessionLimits) =>
    remind(keeper, 'time', timeReminder(limits)),
  [P.XML_LIMITS_ON_POKER_SESSIONS_NOTIFICATION]: ({ main }, limits: SessionLimits) => {
    main.details.limits = limits;
    // The table tells it when the player comes back.
    main.sessionLimitIsWaiting ||= main.autonomic;
  },
};

export const LIMIT_CHANGES: Handlers = {
  [P.XML_PLAYER_RESTRICTED_BY_LIMITS]: (keeper, element: INode) =>
    remind(keeper, 'info', restriction(element)),
};
