import { StringUtils } from '../utils/StringUtils';
import { Screening } from './Screening';

// Most texts, such as ids and names, have nothing to decode or to screen.
const DECODED = /[<&[]/;
const SCREENED = /[<>&"'/`=|{}$%\r\n]/;

/**
 * The text of a node or an attribute, so that it may be put into a label template. The mask "##" is for plain texts of
 * one line, such as names, "#" for plain texts of several, and "#$" for HTML whose template characters are meant
 * literally; without it the template syntax stays active.
 */
export function readText(value: string, mask = ''): string {
  const literal = mask.includes('#');
  if (!(literal ? SCREENED : DECODED).test(value)) return value;
  if (literal && !mask.includes('$')) {
    // As it was typed: a break would let its author write a line that seems to come from somebody else.
    const plain = mask === '##' ? value.replace(/[\r\n]+/g, ' ') : value;
    return Screening.convertRawString(Screening.encodeXMLSymbols(plain));
  }
  const text = StringUtils.replaceHtmlBrTag(StringUtils.cutHtmlComments(value));
  if (!literal) {
    return Screening.getScreenedConfigText(Screening.decodeXMLSymbols(text, true), 'config');
  }
  return Screening.convertRawString(text, true);
}
