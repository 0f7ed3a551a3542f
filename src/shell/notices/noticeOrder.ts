export interface OrderedNotice {
  readonly priority: number;
  /** Negative for a notice without a countdown. */
  readonly totalTime: number;
  readonly currentTime: number;
  readonly shownIn: number;
}

/** The more important first; then countdowns, the one that ends soonest first; then the newest. */
export function sortNotifications(a: OrderedNotice, b: OrderedNotice): number {
  const timed = a.totalTime >= 0;
  return (
    b.priority - a.priority ||
    Number(b.totalTime >= 0) - Number(timed) ||
    (timed ? a.currentTime - b.currentTime : b.shownIn - a.shownIn)
  );
}
