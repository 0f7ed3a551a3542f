import { ServerError } from '../../net/vocabulary/errors/ServerError';
import { NetworkServices } from '../../services/NetworkServices';

/** An amount below zero means that client and server disagree about money: the session ends. */
export function reportNegativeAmount(description: string, sender: object): void {
  NetworkServices.networks.handleCriticalError(ServerError.ERROR_8005, description, sender);
}
