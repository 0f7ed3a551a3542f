import { Interfaces } from '../../core/events/Interfaces';
import { LobbyNetwork } from '../../sessions/lobby/LobbyNetwork';
import type { RandomPrize } from '../../sessions/lobby/promotions/LobbyBonuses';

/** Asks for the choices behind the random bonus that was tapped in a list; the application reveals them. */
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
    // It may have expired.
    lobby.requests.getWaitingRandomBonuses(true);
  }
}
