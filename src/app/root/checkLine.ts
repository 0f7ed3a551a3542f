import { NetworkServices } from '../../services/NetworkServices';

/** A device that goes offline leaves its connections open: whether they still answer is asked at once. */
export function checkLine(): void {
  window.addEventListener('offline', () => {
    const { networks, lobby } = NetworkServices.networks;
    for (const network of [lobby, ...networks]) network?.probe();
  });
}
