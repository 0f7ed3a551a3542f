/*
 * Checks the rating of sample passwords at each level, and the make-up of a generated one.
 */
import { expect, test } from 'vitest';
import { PasswordGenerator } from './PasswordGenerator';

test.each([
  ['ab', 'TOO_SHORT'],
  ['abcd', 'WEAK'],
  ['abcdefgh1', 'MEDIUM'],
  ['Abcdefgh12', 'STRONG'],
  ['Abcdefgh1!2@3', 'BEST'],
  // A symbol at the start gives fewer points than one after it.
  ['!abcdefg', 'MEDIUM'],
  ['abcdefg!', 'STRONG'],
  ['1-2-3', 'MEDIUM'],
])('%s is %s', (password, level) => {
  expect(PasswordGenerator.checkStrength(password)).toBe(level);
});

test('a generated password has the requested strength and only allowed characters', () => {
  const password = PasswordGenerator.generatePassword(false, 12, 'STRONG');
  // The first character is a consonant. Without special symbols, the other 11 can only be vowels
  // or digits.
  expect(password).toMatch(/^[^\daeiouy][\daeiouy]{11}$/i);
  expect(['STRONG', 'BEST']).toContain(PasswordGenerator.checkStrength(password));
});
