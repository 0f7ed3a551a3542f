import { readFileSync } from 'node:fs';
import { escape } from '../xml';

/** The languages of the site. It writes English; what it says in the others stands in "texts.json", in this order. */
export const LANGUAGES = ['en', 'es', 'pt'];

/** "{}" stands for a word that is in the list too, or for a number or an amount. */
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

/** What the site says in another language; as it is when it isn't the site's own text, such as a name. */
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

/** The same for the attributes and the texts of elements. */
export const translateXml = (xml: string, language: string): string =>
  language === LANGUAGES[0]
    ? xml
    : xml.replace(/(?<==")[^"]+(?=")|(?<=>)[^<]+(?=<)/g, text => translate(text, language));

/** A text that a player typed, as XML that is never taken for the site's own words. */
export const asTyped = (text: string): string =>
  escape(text).replace(/^[^&]/u, letter => `&#${letter.codePointAt(0)};`);
