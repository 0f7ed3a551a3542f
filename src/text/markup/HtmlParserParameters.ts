import type { Link } from './Link';
import type { TextStyle } from './TextStyle';

/** Input and output of the markup parser for a text field. */
export interface HtmlParserParameters {
  /** Theme of span classes and link styles. */
  theme?: string | undefined;
  /** Text format of the field: style, dot and format name. */
  format?: string | undefined;
  /** Style at the start. The parser changes this object. */
  customStyle?: TextStyle | undefined;
  linksDestination?: Link[] | undefined;
  /** Text without markup, with one entry for each symbol. */
  textWithoutFormatting: string[];
  numParsedLinks?: number | undefined;
}
