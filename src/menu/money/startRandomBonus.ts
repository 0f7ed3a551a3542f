import { Interfaces } from '../../core/events/Interfaces';
import { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import type { RandomPrize } from '../../sessions/lobby/promotions/LobbyBonuses';

/** Requests the choices for the random bonus that was tapped in a list. The application then reveals them. */
export async function startRandomBonus(
  lobby: LobbyNetwork,
  list: unknown,
  tellRefusal: (reason: unknown) => void,
): Promise<void> {
  const bonus = Interfaces.cast(list, 'IDataSelector')?.selectedItem as RandomPrize | null | undefined;
  if (!bonus) return;
  try {
    await lobby.getWaitingRandomBonusOptions(bonus.id);
  } catch (reason) {
    tellRefusal(reason);
    // The bonus may have expired, so refresh the list.
    lobby.requests.getWaitingRandomBonuses(true);
  }
}
