import { nameOf, type Change } from '../../sessions/table/state/records';
import type { WaitingList as WaitingListRecord } from '../contracts/IActionsManager';

/** Waiting list of a table. Positions start at 1. */
export class WaitingList {
  entries: { Number: number; Nick: string }[] = [];
  /** 0 if the player is not on the list. */
  myPlace = 0;

  replace({ me, waitingPlayer }: WaitingListRecord): void {
    this.myPlace = me || 0;
    this.entries = waitingPlayer.map(({ id, playerInfo }) => ({ Number: id, Nick: nameOf(playerInfo) }));
  }

  /** Applies a change. Without a player, the position was given up. */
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
