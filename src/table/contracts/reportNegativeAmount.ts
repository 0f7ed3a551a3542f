import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { NetworkServices } from '../../services/NetworkServices';

/** Ends the session, because a negative amount means that client and server have different balances. */
export function reportNegativeAmount(description: string, sender: object): void {
  NetworkServices.networks.handleCriticalError(ServerError.ERROR_8005, description, sender);
}
