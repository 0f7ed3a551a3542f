import { NetworkServices } from '../../services/NetworkServices';

/**
 * A device that goes offline leaves its connections open: whether they still answer is asked at once. The first that is
 * found dead has the others asked again, so the table in front comes first.
 */
export function checkLine(): void {
  window.addEventListener('offline', () => {
    const { selectedTable, networks, lobby } = NetworkServices.networks;
    for (const network of new Set([selectedTable, ...networks, lobby])) network?.forcePing();
  });
}
