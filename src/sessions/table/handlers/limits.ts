// Messages about the limits of the player's session. Any table can receive them, even if the player is elsewhere.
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

/** The notice replaces this placeholder with its countdown. */
const LEFT = '%time%';
const interval = (time: number) => `{timeInterval|${time}|0|allLong}`;
const pauseOf = (element: INode) => XPath.number(element, '@cooldownPeriodMillis') || 0;

export const timeReminder = (
  { lossPeriodLeftMillis }: SessionLimits,
  left = interval(lossPeriodLeftMillis),
): string => ComplexFormat.getLabel(`{locale|STR_LIMIT_TIME_REMINDER|${left}}`);

export function restriction(element: INode, left = interval(pauseOf(element))): string {
  const next = pauseOf(element) ? `\n{locale|STR_NEXT_SESSION_STARTED|${left}}` : '';
  return `{locale|STR_SESSION_TIME_LIMIT_REACHED}${next}`;
}

/**
 * Shows a notice for the whole client on phones, while it applies. All tables send the same notice, so it has one id.
 */
function remind({ main }: Keeper, state: 'info' | 'time', message: string, time = 0): void {
  if (!AppInfo.mobile || main.details.isHistory) return;
  const id = `${NotificationType.WARNING}Limits`;
  const notice: Notice = { id, state, priority: NotificationPriority.MEDIUM, message, time: time || -1 };
  main.callEvent(NetworkCall.SHOW_NOTIFICATION, notice);
}

export const LIMIT_ANSWERS: Handlers = {
  [P.XML_LIMITS_ON_POKER_SESSIONS_TIME_REMINDER]: (keeper, limits: SessionLimits) =>
    remind(keeper, 'time', timeReminder(limits, LEFT), limits.lossPeriodLeftMillis),
  [P.XML_LIMITS_ON_POKER_SESSIONS_NOTIFICATION]: ({ main }, limits: SessionLimits) => {
    main.details.limits = limits;
    // Without a view, the table shows the limits when the player returns.
    main.sessionLimitIsWaiting ||= main.autonomic;
  },
};

export const LIMIT_CHANGES: Handlers = {
  [P.XML_PLAYER_RESTRICTED_BY_LIMITS]: (keeper, element: INode) =>
    remind(keeper, 'info', restriction(element, LEFT), pauseOf(element)),
};
