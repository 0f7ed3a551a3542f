import type { Link } from './Link';
import type { TextStyle } from './TextStyle';

/** What a text field hands to every parse of its markup, and gets back. */
export interface HtmlParserParameters {
  /** Where span classes and link styles are looked up. */
  theme?: string | undefined;
  /** The field's text format: a style, a dot and a field of the style. */
  format?: string | undefined;
  /** Style to start with; the parse works on this very record. */
  customStyle?: TextStyle | undefined;
  linksDestination?: Link[] | undefined;
  /** The text without markup, one entry a symbol. */
  textWithoutFormatting: string[];
  numParsedLinks?: number | undefined;
}
