import { Screening } from '../core/xml/Screening';
import { Lang } from '../format/locale/Lang';
import type { ErrorRecord } from '../net/parsers/ErrorDataParser';

export type Refusal = Pick<ErrorRecord, 'code' | 'description' | 'denialMessage'>;

/**
 * What the player reads of a refusal, as a label template: why the server denies it to this player, if that is told and
 * wanted, else our text for the code, else the server's description.
 */
export function refusalText({ code, description, denialMessage }: Refusal, denial = true): string {
  const reason = denial && Screening.convertRawString(denialMessage, true);
  const key = `STR_DLG_MESSAGEBOX_ERROR_${code}`;
  return reason || (Lang.exist(key) ? `{locale|${key}}` : description);
}
