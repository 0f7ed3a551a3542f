// What the lobbies of tournaments and windfalls make of the server's errors.
import { ServerError as E } from '../../net/vocabulary/errors/ServerError';

/** The session is over: the hub has to know. */
export const CRITICAL_ERRORS: readonly string[] = [E.ERROR_002, E.ERROR_012];
const GONE_ERRORS: readonly string[] = [E.ERROR_034, E.ERROR_040];

/** How an error closes the lobby, if it does. */
export function closingBy(code: string, message: string): [soft: boolean, reason: string] | undefined {
  if (CRITICAL_ERRORS.includes(code)) return [false, message];
  if (code === E.ERROR_047) return [true, message];
  return GONE_ERRORS.includes(code) ? [true, ''] : undefined;
}
