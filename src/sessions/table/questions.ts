// What the server asks of the players at a table, as the kept state holds it.
import type { WaitingForRebuyChange } from './state/records';

type Rebuy = Pick<WaitingForRebuyChange, 'seats' | 'declined' | 'sent'>;

/**
 * `listed`: the server waits for the player, whatever he has said. `me`: he is to be asked. `others`: it waits for others,
 * too.
 */
export function rebuyAsks(wait: Rebuy | undefined, mySeat: number) {
  const seats = wait?.seats ?? [];
  const listed = seats.some(({ id }) => id === mySeat);
  return {
    listed,
    me: listed && !wait?.declined && !wait?.sent,
    others: seats.some(({ id }) => id !== mySeat),
  };
}
