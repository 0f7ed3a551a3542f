// What a refusal of the server says, as label templates.
import { Screening } from '../../core/xml/Screening';
import { Lang } from '../../format/locale/Lang';
import type { ErrorRecord } from '../../net/parsers/ErrorDataParser';

export const denialOf = ({ denialMessage }: ErrorRecord): string =>
  Screening.convertRawString(denialMessage, true);

export function messageOf({ code, description }: ErrorRecord): string {
  const key = `STR_DLG_MESSAGEBOX_ERROR_${code}`;
  return Lang.exist(key) ? `{locale|${key}}` : description;
}
