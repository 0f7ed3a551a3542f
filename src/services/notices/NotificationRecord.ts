/** Message from the operator. It comes from the game server or as a push message. */
export interface NotificationRecord {
  readonly id: string;
  /** May contain simple markup. */
  readonly text?: string;
  /** True if the server wants to know what the player did with the message. */
  readonly sendReport: boolean;
  readonly isMissionAward: boolean;
  readonly isFCMNotification: boolean;
  readonly webLink?: string;
  readonly linkName?: string;
  readonly iconUrl?: string;
  readonly iconSize: number;
  /** Milliseconds until the message is too old to be shown. */
  lifeTime: number;
}
