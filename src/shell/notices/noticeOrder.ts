export interface OrderedNotice {
  readonly priority: number;
  /** Negative if the notice has no countdown. */
  readonly totalTime: number;
  readonly currentTime: number;
  readonly shownIn: number;
}

/**
 * Sorts notices by priority. Then come countdowns, the one that ends first in front, then the newest notices.
 */
export function sortNotifications(a: OrderedNotice, b: OrderedNotice): number {
  const timed = a.totalTime >= 0;
  return (
    b.priority - a.priority ||
    Number(b.totalTime >= 0) - Number(timed) ||
    (timed ? a.currentTime - b.currentTime : b.shownIn - a.shownIn)
  );
}
