/** What a notice of the server or a push message adds to its text. */
export interface NoticeDetails {
  readonly id?: string | undefined;
  readonly iconUrl?: string | null | undefined;
  readonly iconSize?: number | undefined;
  readonly isMissionAward?: boolean | undefined;
  readonly webLink?: string | null | undefined;
  readonly linkName?: string | null | undefined;
}

/** Tells the player something without a dialog. Raises "action". */
export interface INotification {
  /**
   * Shows a notice, or updates the one of that id; answers the id of a new one. `time` is a countdown in milliseconds,
   * -1 for a text that is worked out again every second, -2 for a still one.
   */
  showNotification(
    id: string,
    state: string,
    priority: number,
    message: string,
    time?: number,
    applyAction?: string,
    cancelAction?: string,
    notificationData?: NoticeDetails | null,
    textClass?: unknown,
  ): string;
  /** With `group`, every notice whose id begins so. */
  hideNotification(id: string, group?: boolean): boolean;
  hideNotifications(...idsToKeep: string[]): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    INotification: INotification;
  }
}
