/*
 * Checks how `Lang` turns keys into texts, with two small tables in place of real locale data. The
 * tables are loaded once and shared, as `Lang` keeps them in static state. Tests that switch the
 * locale or the device flag rely on the hook after each test to restore both.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { AppInfo } from '../../core/environment/AppInfo';
import { Lang } from './Lang';

const en = {
  STR_BUY_IN: 'Buy-in',
  STR_IN_PLAY: 'In play',
  STR_WIN: 'Win',
  STR_LOSS: 'Loss',
  STR_ITEMS: '%s items',
  STR_OF: '%s of %D',
  STR_ASC: '%2 of %1',
  STR_ONLY_EN: 'English',
  STR_ONLY_EN_MOBILE: 'English, short',
  STR_EMPTY: '',
  STR_RAKE_TITLE: 'Rake',
};
const es = { STR_WIN: 'Gana', STR_ONLY_EN: 'Español', STR_EMPTY_MOBILE: '' };
const tables: Record<string, Record<string, string>> = { locale_en: en, locale_es: es };

beforeAll(() => {
  // Must come before `init`, which reads the tables through this slot. "fr" gets none, so it is
  // never stored.
  Lang.tables.fill(id => tables[id]);
  Lang.init([
    { $: { id: 'en' } },
    { $: { id: 'es' } },
    { $: { id: 'mx', redirect: 'es' } },
    { $: { id: 'fr' } },
  ]);
});

afterEach(() => {
  Lang.locale = 'en';
  AppInfo.mobile = true;
});

afterAll(() => Lang.tables.fill(undefined));

test.each([
  ['STR_BUY_IN_COLON', 'Buy-in:'],
  ['STR_BUY_IN_INDENT', ' Buy-in'],
  ['STR_BUY_IN_COLON_UPPERCASE', 'BUY-IN:'],
  ['STR_IN_PLAY_COLON_LOWERCASE', 'in play:'],
  ['STR_IN_PLAY_TITLECASE', 'In Play'],
  ['STR_IN_PLAY_BREAKSPACES', 'In\nplay'],
  ['STR_WIN_UPPERCASE_SLASH_STR_LOSS', 'WIN/LOSS'],
  ['STR_WIN_SLASH_STR_LOSS_COLON', 'Win/Loss:'],
  ['STR_RAKE_MOBILE_TITLE', 'Rake'],
  ['STR_EMPTY', ''],
])('%s', (key, text) => {
  expect(Lang.lang(key)).toBe(text);
});

test('fills parameters in literally, after the modifiers', () => {
  expect(Lang.lang('STR_OF', [3, 10])).toBe('3 of 10');
  // Modifiers run first, so the text is already "%S ITEMS" when filled. The placeholder pattern
  // ignores case, and "abc" stays lower case.
  expect(Lang.lang('STR_ITEMS_UPPERCASE', ['abc'])).toBe('abc ITEMS');
  expect(Lang.lang('STR_ASC', ['a', 'b'], true)).toBe('b of a');
  // A player's name may look like this.
  expect(Lang.lang('STR_OF', ['%s$&', 2])).toBe('%s$& of 2');
  expect(Lang.lang('STR_ASC', ['%2', 'x'], true)).toBe('x of %2');
});

test('uses the current locale, then English, and logs a key without a text unless told otherwise', () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  Lang.locale = 'MX';
  expect([Lang.locale, Lang.lang('STR_WIN'), Lang.lang('STR_LOSS')]).toEqual(['mx', 'Gana', 'Loss']);
  Lang.locale = 'fr';
  // The missing key returns before the colon is added, so the result is empty, not ":".
  expect([Lang.locale, Lang.lang('STR_NO_COLON'), Lang.lang('STR_NO', null, false, true)]).toEqual([
    'en',
    '',
    '',
  ]);
  expect(log.mock.calls).toEqual([['No locale found for STR_NO']]);
  // `exist` doesn't strip modifiers, and inherited names such as "toString" don't count as keys.
  expect(['STR_WIN', 'STR_WIN_COLON', 'toString'].map(Lang.exist)).toEqual([true, false, false]);
  log.mockRestore();
});

test('phones prefer the mobile variant, even in English, unless it is empty', () => {
  Lang.locale = 'es';
  // The English variant is found before the plain Spanish key is tried.
  expect(Lang.lang('STR_ONLY_EN')).toBe('English, short');
  expect(Lang.lang('STR_WIN')).toBe('Gana');
  AppInfo.mobile = false;
  expect(Lang.lang('STR_ONLY_EN')).toBe('Español');
});
