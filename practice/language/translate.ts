import { readFileSync } from 'node:fs';
import { escape } from '../xml';

/**
 * The languages of the site. The server writes English, and "texts.json" has the translations in this order.
 */
export const LANGUAGES = ['en', 'es', 'pt'];

/** All texts by their English version. "{}" stands for a number, an amount or another word of this list. */
const TEXTS: Record<string, string[]> = JSON.parse(
  readFileSync(new URL('texts.json', import.meta.url), 'utf8'),
);
const PATTERNS = Object.keys(TEXTS)
  .filter(text => text.includes('{}'))
  .map(text => ({ text, pattern: new RegExp(`^${text.replaceAll('{}', String.raw`([\w.,]+)`)}$`) }));

const WORDS = LANGUAGES.map(
  (_, at) =>
    new Map(
      Object.entries(TEXTS).flatMap(([english, others]) => {
        const own = [english, ...others][at]!;
        return [
          [english, own],
          [escape(english), escape(own)],
        ];
      }),
    ),
);

/** Translates a text of the server. Returns other texts, such as names, unchanged. */
export function translate(english: string, language: string): string {
  const words = WORDS[LANGUAGES.indexOf(language)];
  const whole = words?.get(english);
  if (!words || whole !== undefined) return whole ?? english;
  for (const { text, pattern } of PATTERNS) {
    const parts = pattern.exec(english)?.slice(1);
    if (parts?.every(part => words.has(part) || /^[\d.,]+$/.test(part)))
      return words.get(text)!.replaceAll('{}', () => translate(parts.shift()!, language));
  }
  return english;
}

/** Translates the attributes and texts of XML elements. */
export const translateXml = (xml: string, language: string): string =>
  language === LANGUAGES[0]
    ? xml
    : xml.replace(/(?<==")[^"]+(?=")|(?<=>)[^<]+(?=<)/g, text => translate(text, language));

/** Escapes a text that a player typed, so that it is never translated. */
export const asTyped = (text: string): string =>
  escape(text).replace(/^[^&]/u, letter => `&#${letter.codePointAt(0)};`);
