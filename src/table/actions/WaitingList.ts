import { nameOf, type Change } from '../../sessions/table/state/records';
import type { WaitingList as WaitingListRecord } from '../contracts/IActionsManager';

/** Who waits for a seat at a table. Places count from 1. */
export class WaitingList {
  entries: { Number: number; Nick: string }[] = [];
  /** 0 while the player isn't waiting. */
  myPlace = 0;

  replace({ me, waitingPlayer }: WaitingListRecord): void {
    this.myPlace = me || 0;
    this.entries = waitingPlayer.map(({ id, playerInfo }) => ({ Number: id, Nick: nameOf(playerInfo) }));
  }

  /** A change that names no player is a place that was given up. */
  apply({ id: place, me, playerInfo }: Change<'getNewWaitingPlayer'>): void {
    if (playerInfo) {
      this.entries.push({ Number: place, Nick: nameOf(playerInfo) });
      if (me) this.myPlace = place;
      return;
    }
    if (place > 0) this.entries.splice(place - 1, 1);
    for (const entry of this.entries) if (entry.Number > place) entry.Number--;
    if (me) this.myPlace = 0;
    else if (place < this.myPlace) this.myPlace--;
  }
}
