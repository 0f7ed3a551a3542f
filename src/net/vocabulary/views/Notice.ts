/** The page of open tables, for notices that are only useful there. */
export const TABLES_PAGE = 'Tables';

/** A notice that a network wants to show, sent with "showNotification". */
export interface Notice {
  /** A notice replaces an open one with the same id, except for "any". */
  id: string;
  /** One of `NotificationState`. */
  state: string;
  priority: number;
  /** A label template. */
  message: string;
  time?: number;
  /** The actions for a tap on the notice and on its cancel button. */
  applyAction?: string;
  cancelAction?: string;
  showOnlyOnPage?: string;
  /** The operator's message that the notice shows. */
  notificationData?: unknown;
}
