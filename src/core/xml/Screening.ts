import { QVLog } from '../log/QVLog';
import { StringUtils } from '../utils/StringUtils';

const SPECIAL_SYMBOL_SEP = '[sep]';
const SPECIAL_SYMBOL_BRACE_LEFT = '[braceL]';
const SPECIAL_SYMBOL_BRACE_RIGHT = '[braceR]';
const SPECIAL_SYMBOL_DOLLAR = '[dollar]';
const SPECIAL_SYMBOL_DU = '[DU]';
const VAR_ABBREVIATION = '$';
const DATA_UPDATE = '%DU%';

/** Characters with a meaning in XML and their entities. */
const MAP: Readonly<Record<string, string>> = {
  '<': '&lt;',
  '>': '&gt;',
  '&': '&amp;',
  '"': '&quot;',
  "'": '&apos;',
  '/': '&#x2f;',
  '`': '&#x60;',
  '=': '&#x3d;',
};

const SYMBOLS: Readonly<Record<string, string>> = {
  '|': SPECIAL_SYMBOL_SEP,
  '{': SPECIAL_SYMBOL_BRACE_LEFT,
  '}': SPECIAL_SYMBOL_BRACE_RIGHT,
  [VAR_ABBREVIATION]: SPECIAL_SYMBOL_DOLLAR,
  [DATA_UPDATE]: SPECIAL_SYMBOL_DU,
};

/** "&amp;" before the last three: an escaped numeric entity decodes all the way. */
const DECODING = ['<', '>', '"', "'", '&', '/', '`', '='].map(
  symbol => [new RegExp(MAP[symbol]!, 'gi'), symbol] as const,
);
const ENTITIES = new RegExp(Object.values(MAP).join('|'), 'gi');
const ENTITY_SYMBOLS = Object.fromEntries(Object.entries(MAP).map(([symbol, entity]) => [entity, symbol]));

/** Labels of one length, so that no token can begin another. */
const token = (label: string) =>
  StringUtils.generateStringId({ prefix: `#${label}`, randomDigits: 6, removeDelimiter: true });

/**
 * Keeps texts that are meant literally from being taken for template syntax or markup. Before a text enters a label
 * template, the characters that mean something there are replaced by tokens, drawn anew at each start; after the
 * template has been expanded the tokens are turned back.
 */
export class Screening {
  static readonly SPECIAL_SYMBOL_SEP = SPECIAL_SYMBOL_SEP;
  static readonly SPECIAL_SYMBOL_BRACE_LEFT = SPECIAL_SYMBOL_BRACE_LEFT;
  static readonly SPECIAL_SYMBOL_BRACE_RIGHT = SPECIAL_SYMBOL_BRACE_RIGHT;
  static readonly SPECIAL_SYMBOL_DOLLAR = SPECIAL_SYMBOL_DOLLAR;
  static readonly SPECIAL_SYMBOL_DU = SPECIAL_SYMBOL_DU;
  /** Begins a data variable of a template. */
  static readonly VAR_ABBREVIATION = VAR_ABBREVIATION;
  /** Begins a data path under the label's data root. */
  static readonly ROOT_ABBREVIATION = '$$';
  static readonly DATA_UPDATE = DATA_UPDATE;
  /** The label's update period in milliseconds. */
  static readonly RXP_DATA_UPDATE = /%DU%(\d+)%/;

  static readonly MAP = MAP;

  /** Bracket keyword to token. */
  static readonly SCREENING_MAP_CONFIG: Readonly<Record<string, string>> = {
    [SPECIAL_SYMBOL_SEP]: token('sep'),
    [SPECIAL_SYMBOL_BRACE_LEFT]: token('brl'),
    [SPECIAL_SYMBOL_BRACE_RIGHT]: token('brr'),
    [SPECIAL_SYMBOL_DOLLAR]: token('dol'),
    [SPECIAL_SYMBOL_DU]: token('upd'),
  };

  /** XML character to token. */
  static readonly SCREENING_MAP_XML: Readonly<Record<string, string>> = {
    '<': token('xlt'),
    '>': token('xgt'),
    '&': token('xam'),
    '"': token('xqu'),
    "'": token('xap'),
    '/': token('xsl'),
    '`': token('xgr'),
    '=': token('xeq'),
  };

  /** Bracket keyword to a matcher of its literal text in any letter case. */
  static SCREENING_REGEX_MAP: Readonly<Record<string, RegExp>> = {};

  private static tokens = /$^/g;
  private static originals: Record<string, string> = {};

  static {
    Screening.init();
  }

  /** Builds the matchers of keywords and tokens. */
  static init(): void {
    const keywords = Object.keys(Screening.SCREENING_MAP_CONFIG);
    Screening.SCREENING_REGEX_MAP = Object.fromEntries(
      keywords.map(keyword => [keyword, new RegExp(`\\[${keyword.slice(1, -1)}\\]`, 'gi')]),
    );
    Screening.originals = Object.fromEntries([
      ...Object.entries(SYMBOLS).map(([symbol, keyword]) => [
        Screening.SCREENING_MAP_CONFIG[keyword]!.toLowerCase(),
        symbol,
      ]),
      ...Object.entries(MAP).map(([symbol, entity]) => [
        Screening.SCREENING_MAP_XML[symbol]!.toLowerCase(),
        entity,
      ]),
    ]);
    Screening.tokens = new RegExp(Object.keys(Screening.originals).join('|'), 'gi');
  }

  static encodeXMLSymbols(text: string | null | undefined): string {
    return text ? String(text).replace(/[<>&"'/`=]/g, symbol => MAP[symbol]!) : '';
  }

  /** Turns the entities into their characters, or into the tokens of these. */
  static decodeXMLSymbols(text: string | null | undefined, toTokens = false): string {
    if (!text) return '';
    if (!text.includes('&')) return text;
    if (toTokens) {
      return text.replace(
        ENTITIES,
        entity => Screening.SCREENING_MAP_XML[ENTITY_SYMBOLS[entity.toLowerCase()]!]!,
      );
    }
    return DECODING.reduce((result, [entity, symbol]) => result.replace(entity, symbol), text);
  }

  /** Screens a text for use inside a template. */
  static convertRawString(source: unknown, isHTML = false): string {
    if (source === null || source === undefined || source === '') return '';
    const text = String(source).replace(
      /[|{}$]|%DU%/g,
      symbol => Screening.SCREENING_MAP_CONFIG[SYMBOLS[symbol]!]!,
    );
    if (!isHTML && /[<>'"]/.test(text)) QVLog.warn(`Something wrong, ${text}`, Screening);
    return Screening.decodeXMLSymbols(text, true);
  }

  /** Turns the tokens back: template symbols as characters, XML characters as entities. */
  static convertToRawString<T>(source: T): T extends null | undefined ? T : string;
  static convertToRawString(source: unknown): unknown {
    if (source === null || source === undefined || source === '') return source;
    const text = String(source);
    if (!text.includes('#')) return text;
    return text.replace(Screening.tokens, found => Screening.originals[found.toLowerCase()]!);
  }

  /** With the syntax "config", turns the bracket keywords into their tokens. */
  static getScreenedConfigText<T extends string | null | undefined>(text: T, syntax: string): T | string {
    if (!text || syntax !== 'config' || !text.includes('[')) return text;
    return Object.entries(Screening.SCREENING_REGEX_MAP).reduce<string>(
      (result, [keyword, matcher]) => result.replace(matcher, Screening.SCREENING_MAP_CONFIG[keyword]!),
      text,
    );
  }

  /** The token of a bracket keyword or of an XML character. */
  static encoded(symbol: string): string {
    const found = Screening.SCREENING_MAP_CONFIG[symbol] ?? Screening.SCREENING_MAP_XML[symbol];
    if (found) return found;
    QVLog.warn(`Something went wrong with the shielding, ${symbol}`, Screening);
    return symbol;
  }

  static toString(): string {
    return '[- Screening -]';
  }
}
