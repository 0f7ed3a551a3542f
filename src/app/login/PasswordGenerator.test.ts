import { expect, test } from 'vitest';
import { PasswordGenerator } from './PasswordGenerator';

test.each([
  ['ab', 'TOO_SHORT'],
  ['abcd', 'WEAK'],
  ['abcdefgh1', 'MEDIUM'],
  ['Abcdefgh12', 'STRONG'],
  ['Abcdefgh1!2@3', 'BEST'],
  // A symbol in the first place earns less than one further on.
  ['!abcdefg', 'MEDIUM'],
  ['abcdefg!', 'STRONG'],
  ['1-2-3', 'MEDIUM'],
])('%s is %s', (password, level) => {
  expect(PasswordGenerator.checkStrength(password)).toBe(level);
});

test('a proposed password is as strong as asked, of the symbols allowed', () => {
  const password = PasswordGenerator.generatePassword(false, 12, 'STRONG');
  expect(password).toMatch(/^[^\daeiouy][\daeiouy]{11}$/i);
  expect(['STRONG', 'BEST']).toContain(PasswordGenerator.checkStrength(password));
});
