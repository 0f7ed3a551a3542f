/** A message of the operator, from the game server or pushed. */
export interface NotificationRecord {
  readonly id: string;
  /** With simple markup. */
  readonly text?: string;
  /** The server wants to know what became of it. */
  readonly sendReport: boolean;
  readonly isMissionAward: boolean;
  readonly isFCMNotification: boolean;
  readonly webLink?: string;
  readonly linkName?: string;
  readonly iconUrl?: string;
  readonly iconSize: number;
  /** Milliseconds for which it is still worth showing. */
  lifeTime: number;
}
