import { StringUtils } from '../utils/StringUtils';
import { Screening } from './Screening';

// Most texts, such as ids and names, have nothing to decode or to screen.
const DECODED = /[<&[]/;
const SCREENED = /[<>&"'/`=|{}$%]/;

/**
 * The text of a node or an attribute, so that it may be put into a label template. The mask "##" is for plain texts and
 * "#$" for HTML whose template characters are meant literally; without it the template syntax stays active.
 */
export function readText(value: string, mask = ''): string {
  const literal = mask.includes('#');
  if (!(literal ? SCREENED : DECODED).test(value)) return value;
  const text = StringUtils.replaceHtmlBrTag(StringUtils.cutHtmlComments(value));
  if (!literal) {
    return Screening.getScreenedConfigText(Screening.decodeXMLSymbols(text, true), 'config');
  }
  return mask.includes('$')
    ? Screening.convertRawString(text, true)
    : Screening.convertRawString(Screening.encodeXMLSymbols(text));
}
