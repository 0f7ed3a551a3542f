/*
 * Checks that the texts of the client are complete in every language. The locale files are read
 * once into one table per language, and English is split off as the reference for the others. The
 * first test searches code and configuration for text keys and looks them up in English. The
 * others compare each translation with English, and the languages in the settings with the tables.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, test } from 'vitest';
import { Lang, type LocaleTable } from '../src/format/locale/Lang';
import { XPath } from '../src/core/xml/XPath';
import { NO_KEYS } from './content/checkContent';
import { filesById, readConfig, readLocale } from './packs/config.mjs';

const root = fileURLToPath(new URL('..', import.meta.url));
const files = filesById(join(root, 'resources/locale_com'), '.json');
const tables = Object.fromEntries(
  Object.entries(files).map(([id, parts]): [string, LocaleTable] => [id, readLocale(parts)]),
);
const { en = {}, ...translations } = tables;

/** Matches complete text keys, but not keys that the code extends. */
const KEY = /(?<![A-Z0-9_])STR_[A-Z0-9_]*[A-Z0-9](?![A-Za-z0-9_]|\$\{|\[)/g;

/**
 * Yields the paths of .ts and .xml files at any depth; the lookbehind leaves out .test.ts files.
 */
function* sources(folder: string): Generator<string> {
  for (const entry of readdirSync(join(root, folder), { recursive: true, withFileTypes: true })) {
    if (entry.isFile() && /(?<!\.test)\.(?:ts|xml)$/.test(entry.name))
      yield join(entry.parentPath, entry.name);
  }
}

test('every text key in the client has an English text', () => {
  // Lang keeps shared state, so its tables are set before init selects English. Other ids get no
  // table.
  Lang.tables.fill(id => (id === 'locale_en' ? en : undefined));
  Lang.init([{ $: { id: 'en' } }]);
  const missing = ['src', 'resources/configs'].flatMap(folder =>
    [...sources(folder)].flatMap(path =>
      (readFileSync(path, 'utf8').match(KEY) ?? [])
        .filter(key => !NO_KEYS.includes(key) && !Lang.lang(key, null, false, true))
        .map(key => `${path.slice(root.length)}: ${key}`),
    ),
  );
  expect(missing).toEqual([]);
});

/**
 * Returns the placeholders of a text. Numbered ones are sorted, because their order may differ between
 * languages.
 */
const placeholders = (text = ''): string[] => {
  // Numbered placeholders are sorted and counted once: "%2 of %1, %2" gives %1 and %2. Without
  // numbers the order matters, so "%s: %d" and "%d: %s" differ.
  const numbered = text.match(/%\d/g);
  return numbered ? [...new Set(numbered)].toSorted() : (text.match(/%s|%d|%c%d/gi) ?? []);
};

test.each(Object.entries(translations))('"%s" has the same keys and placeholders as English', (_, table) => {
  // An empty translation counts as missing here, while the next check finds keys that English
  // lacks.
  expect(Object.keys(en).filter(key => !table[key])).toEqual([]);
  expect(Object.keys(table).filter(key => !(key in en))).toEqual([]);
  const differing = Object.keys(en).filter(
    key => placeholders(en[key]).join() !== placeholders(table[key]).join(),
  );
  expect(differing).toEqual([]);
});

test('the settings offer every language that has texts', () => {
  const settings = filesById(join(root, 'resources/configs/com'), '.xml')['settingi']!;
  const offered = XPath.list(XPath.firstChildNode(readConfig(settings)), 'localeList/item');
  // Both lists are sorted, so the order in the settings is free, but a language listed twice
  // fails.
  expect(offered.map(item => XPath.string(item, '@id')).toSorted()).toEqual(Object.keys(tables).toSorted());
});
