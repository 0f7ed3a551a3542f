import { QVLog } from '../log/QVLog';
import { StringUtils } from '../utils/StringUtils';

const SPECIAL_SYMBOL_SEP = '[sep]';
const SPECIAL_SYMBOL_BRACE_LEFT = '[braceL]';
const SPECIAL_SYMBOL_BRACE_RIGHT = '[braceR]';
const SPECIAL_SYMBOL_DOLLAR = '[dollar]';
const SPECIAL_SYMBOL_DU = '[DU]';
const VAR_ABBREVIATION = '$';
const DATA_UPDATE = '%DU%';

/** Characters with a meaning in XML, and their entities. */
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

/** "&amp;" comes before the last three, so that an escaped numeric entity is decoded completely. */
const DECODING = ['<', '>', '"', "'", '&', '/', '`', '='].map(
  symbol => [new RegExp(MAP[symbol]!, 'gi'), symbol] as const,
);
const ENTITIES = new RegExp(Object.values(MAP).join('|'), 'gi');
const ENTITY_SYMBOLS = Object.fromEntries(Object.entries(MAP).map(([symbol, entity]) => [entity, symbol]));

/** All tokens have the same length, so that no token is the start of another. */
const token = (label: string) =>
  StringUtils.generateStringId({ prefix: `#${label}`, randomDigits: 6, removeDelimiter: true });

/**
 * Protects literal texts from being read as template syntax or markup.
 * Before a text is put into a label template, its special characters are replaced with tokens. After the
 * template is expanded, the tokens are replaced with the characters again. The tokens are random and change
 * at each start.
 */
export class Screening {
  static readonly SPECIAL_SYMBOL_SEP = SPECIAL_SYMBOL_SEP;
  static readonly SPECIAL_SYMBOL_BRACE_LEFT = SPECIAL_SYMBOL_BRACE_LEFT;
  static readonly SPECIAL_SYMBOL_BRACE_RIGHT = SPECIAL_SYMBOL_BRACE_RIGHT;
  static readonly SPECIAL_SYMBOL_DOLLAR = SPECIAL_SYMBOL_DOLLAR;
  static readonly SPECIAL_SYMBOL_DU = SPECIAL_SYMBOL_DU;
  /** Start of a data variable in a template. */
  static readonly VAR_ABBREVIATION = VAR_ABBREVIATION;
  /** Start of a data path under the label's data root. */
  static readonly ROOT_ABBREVIATION = '$$';
  static readonly DATA_UPDATE = DATA_UPDATE;
  /** Update period of the label, in milliseconds. */
  static readonly RXP_DATA_UPDATE = /%DU%(\d+)%/;

  static readonly MAP = MAP;

  /** Tokens by bracket keyword. */
  static readonly SCREENING_MAP_CONFIG: Readonly<Record<string, string>> = {
    [SPECIAL_SYMBOL_SEP]: token('sep'),
    [SPECIAL_SYMBOL_BRACE_LEFT]: token('brl'),
    [SPECIAL_SYMBOL_BRACE_RIGHT]: token('brr'),
    [SPECIAL_SYMBOL_DOLLAR]: token('dol'),
    [SPECIAL_SYMBOL_DU]: token('upd'),
  };

  /** Tokens by XML character. */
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

  /** Patterns by bracket keyword. They match the keyword in upper and lower case. */
  static SCREENING_REGEX_MAP: Readonly<Record<string, RegExp>> = {};

  private static tokens = /$^/g;
  private static originals: Record<string, string> = {};

  static {
    Screening.init();
  }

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

  /** Replaces XML entities with their characters, or with the tokens of these characters. */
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

  /** Replaces special characters with tokens, so that the text can be used in a template. */
  static convertRawString(source: unknown, isHTML = false): string {
    if (source === null || source === undefined || source === '') return '';
    const text = String(source).replace(
      /[|{}$]|%DU%/g,
      symbol => Screening.SCREENING_MAP_CONFIG[SYMBOLS[symbol]!]!,
    );
    if (!isHTML && /[<>'"]/.test(text)) QVLog.warn(`Something wrong, ${text}`, Screening);
    return Screening.decodeXMLSymbols(text, true);
  }

  /** Replaces the tokens again: with characters for template symbols, with entities for XML characters. */
  static convertToRawString<T>(source: T): T extends null | undefined ? T : string;
  static convertToRawString(source: unknown): unknown {
    if (source === null || source === undefined || source === '') return source;
    const text = String(source);
    if (!text.includes('#')) return text;
    return text.replace(Screening.tokens, found => Screening.originals[found.toLowerCase()]!);
  }

  /** If the syntax is "config", replaces the bracket keywords with their tokens. */
  static getScreenedConfigText<T extends string | null | undefined>(text: T, syntax: string): T | string {
    if (!text || syntax !== 'config' || !text.includes('[')) return text;
    return Object.entries(Screening.SCREENING_REGEX_MAP).reduce<string>(
      (result, [keyword, matcher]) => result.replace(matcher, Screening.SCREENING_MAP_CONFIG[keyword]!),
      text,
    );
  }

  /** Returns the token of a bracket keyword or an XML character. */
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
