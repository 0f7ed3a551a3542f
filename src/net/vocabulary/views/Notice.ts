/** The page of the open tables, for a notice that nobody needs elsewhere. */
export const TABLES_PAGE = 'Tables';

/** What a network asks the screen to show, with "showNotification". */
export interface Notice {
  /** "any" gives the notice an identity of its own; any other id replaces the open notice of that id. */
  id: string;
  /** One of `NotificationState`. */
  state: string;
  priority: number;
  /** A label template. */
  message: string;
  time?: number;
  /** The actions of a tap on the notice and on its cancel button. */
  applyAction?: string;
  cancelAction?: string;
  showOnlyOnPage?: string;
  /** The operator's message behind the notice. */
  notificationData?: unknown;
}
