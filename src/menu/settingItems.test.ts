/*
 * Checks which item of a selector matches the stored settings, and which settings an item stores.
 */
import { expect, test } from 'vitest';
import { indexOfStored, settingsOf } from './settingItems';

const stored: Record<string, string> = { speed: '2', deck: 'four', back: 'red' };

// Values are compared as text, so 2 matches "2". Without a match, index 0 is expected.
test.each([
  ['speed', [{ value: 1 }, { value: 2 }], 1],
  ['speed', [{ value: 5 }, { value: 6 }], 0],
  ['deck|back', [{ deck: 'four' }, { deck: 'four', back: 'blue' }, { deck: 'four', back: 'red' }], 2],
  ['CONFIG', [{ deck: 'two' }, { deck: 'four', speed: 2, skin: 'x', state: 'y' }], 1],
])('a selector for %s selects the stored item', (key, items, index) => {
  expect(indexOfStored(key, items, name => stored[name] ?? '')).toBe(index);
});

// `toEqual` ignores properties that are `undefined`, so `back` may be returned without a value.
test('an item stores only settings for which it has a value', () => {
  expect(Object.fromEntries(settingsOf('deck|back', { deck: 'two', back: null }))).toEqual({ deck: 'two' });
  expect(settingsOf('CONFIG', { speed: 0, skin: 'x' })).toEqual([['speed', '0']]);
});
