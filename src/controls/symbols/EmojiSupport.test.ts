/*
 * Checks the card pattern with whole words and near misses, and the lookup of emoji skins.
 */
import { expect, test } from 'vitest';
import { EmojiSupport } from './EmojiSupport';

test('only whole words are converted to cards', () => {
  const text = 'Ah, xAh Ah2 9c seka9c Joker Jokers Joker1 Joker0As JokerKh 1h ah';
  expect(text.match(EmojiSupport.CARDS_REGEXP)?.join(' ')).toBe('Ah 9c seka9c Joker Joker1 Joker0As JokerKh');
});

// "constructor" is inherited by every plain object, so it must not count as a smile.
test.each([
  [' wink ', 'smileWink'],
  ['stuck_out_tongue', 'smileStuckOutTongue'],
  ['wink!', null],
  ['Wink', null],
  ['constructor', null],
])('the smile of "%s"', (message, skin) => {
  expect(EmojiSupport.checkEmoji(message)).toBe(skin);
});
