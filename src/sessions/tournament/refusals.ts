// What the lobbies of tournaments and windfalls make of the server's errors.
import { Screening } from '../../core/xml/Screening';
import { Lang } from '../../format/locale/Lang';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';
import { ServerError as E } from '../../net/vocabulary/errors/ServerError';

/** The session is over: the hub has to know. */
export const CRITICAL_ERRORS: readonly string[] = [E.ERROR_002, E.ERROR_012];
const GONE_ERRORS: readonly string[] = [E.ERROR_034, E.ERROR_040];

/** A label template: the server's denial, else our text for the code, else the server's description. */
export function refusalMessage({ code, description, denialMessage }: ErrorRecord): string {
  const key = `STR_DLG_MESSAGEBOX_ERROR_${code}`;
  return (
    Screening.convertRawString(denialMessage, true) || (Lang.exist(key) ? `{locale|${key}}` : description)
  );
}

/** How an error closes the lobby, if it does. */
export function closingBy(code: string, message: string): [soft: boolean, reason: string] | undefined {
  if (CRITICAL_ERRORS.includes(code)) return [false, message];
  if (code === E.ERROR_047) return [true, message];
  return GONE_ERRORS.includes(code) ? [true, ''] : undefined;
}
