import { page } from '../../core/environment/page';
import type { IDelay } from '../../core/time/DeferredCall';

/** What waits for its time to try a dead line again, for all connections. */
export const lineWaits: IDelay[] = [];

/** Once one thing shows that the line is there, nothing waits any longer. */
export function lineIsBack(): void {
  for (const delay of lineWaits.slice()) delay.stop();
}

globalThis.addEventListener?.('online', lineIsBack);
// The phone's container tells the document.
page.document?.addEventListener('online', lineIsBack);
