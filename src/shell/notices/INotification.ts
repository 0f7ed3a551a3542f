/** Optional data of a notice from the server or of a push message. */
export interface NoticeDetails {
  readonly id?: string | undefined;
  readonly iconUrl?: string | null | undefined;
  readonly iconSize?: number | undefined;
  readonly isMissionAward?: boolean | undefined;
  readonly webLink?: string | null | undefined;
  readonly linkName?: string | null | undefined;
}

/** View that tells the player something without a dialog. Raises "action". */
export interface INotification {
  /**
   * Shows a notice, or updates the one with this id. Returns the id of a new notice. `time` is a countdown in
   * milliseconds. With -1 the text is calculated again every second, with -2 it never changes.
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
  /** With `group`, hides every notice whose id starts with `id`. */
  hideNotification(id: string, group?: boolean): boolean;
  hideNotifications(...idsToKeep: string[]): void;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    INotification: INotification;
  }
}
