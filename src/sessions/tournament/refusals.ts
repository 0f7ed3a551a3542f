// Reactions of tournament and windfall lobbies to the server's errors.
import { ServerError as E } from '../../net/vocabulary/errors/ServerError';

/** The session has ended: the hub must be informed. */
export const CRITICAL_ERRORS: readonly string[] = [E.ERROR_002, E.ERROR_012];
const GONE_ERRORS: readonly string[] = [E.ERROR_034, E.ERROR_040];

/** Returns how an error closes the lobby, or undefined if it doesn't. */
export function closingBy(code: string, message: string): [soft: boolean, reason: string] | undefined {
  if (CRITICAL_ERRORS.includes(code)) return [false, message];
  if (code === E.ERROR_047) return [true, message];
  return GONE_ERRORS.includes(code) ? [true, ''] : undefined;
}
