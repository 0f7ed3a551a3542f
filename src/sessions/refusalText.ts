import { Screening } from '../core/xml/Screening';
import { Lang } from '../format/locale/Lang';
import type { ErrorRecord } from '../net/parsers/ErrorDataParser';

export type Refusal = Pick<ErrorRecord, 'code' | 'description' | 'denialMessage'>;

/**
 * Returns the text for a refusal, as a label template. The order of preference is: the server's reason for this
 * player (if `denial` is true), our text for the code, the server's description.
 */
export function refusalText({ code, description, denialMessage }: Refusal, denial = true): string {
  const reason = denial && Screening.convertRawString(denialMessage, true);
  const key = `STR_DLG_MESSAGEBOX_ERROR_${code}`;
  return reason || (Lang.exist(key) ? `{locale|${key}}` : description);
}
