import { StringUtils } from '../utils/StringUtils';
import { Screening } from './Screening';

// Most texts, such as ids and names, need no conversion.
const DECODED = /[<&[]/;
const SCREENED = /[<>&"'/`=|{}$%\r\n]/;

/**
 * Prepares the text of a node or an attribute for a label template. The mask says what the text is:
 * - "##": plain text on one line, such as a name,
 * - "#": plain text on several lines,
 * - "#$": HTML with literal template characters.
 * Without a mask, the template syntax stays active.
 */
export function readText(value: string, mask = ''): string {
  const literal = mask.includes('#');
  if (!(literal ? SCREENED : DECODED).test(value)) return value;
  if (literal && !mask.includes('$')) {
    // Keep the text as typed, but remove line breaks from names. With a break, a player could fake a line
    // from someone else.
    const plain = mask === '##' ? value.replace(/[\r\n]+/g, ' ') : value;
    return Screening.convertRawString(Screening.encodeXMLSymbols(plain));
  }
  const text = StringUtils.replaceHtmlBrTag(StringUtils.cutHtmlComments(value));
  if (!literal) {
    return Screening.getScreenedConfigText(Screening.decodeXMLSymbols(text, true), 'config');
  }
  return Screening.convertRawString(text, true);
}
