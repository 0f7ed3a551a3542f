/*
 * Checks which texts of the server are translated, and that a text from a player is not.
 */
import { expect, it } from 'vitest';
import { asTyped, translate, translateXml } from './translate';

// The last three rows cover the cases that stay in English: an unknown text, English itself and an
// unlisted language.
it.each([
  ['two pair, aces and sixes', 'es', 'doble pareja, ases y 6'],
  ['straight flush, king high', 'pt', 'straight flush até o rei'],
  ['flush, nine high', 'es', 'color al 9'],
  ['flush, queen high', 'es', 'color a la dama'],
  ['30 points', 'es', '30 puntos'],
  ['You can buy between 10 and 12.50 here.', 'pt', 'Aqui você pode comprar entre 10 e 12.50.'],
  ['three cheers', 'es', 'three cheers'],
  ['Points', 'en', 'Points'],
  ['Points', 'xx', 'Points'],
])('translates "%s" to "%s"', (english, language, expected) => {
  expect(translate(english, language)).toBe(expected);
});

// The card needs two UTF-16 units but gives one reference, 127137. An already escaped "<" stays as
// it is.
it.each([
  ['two', '&#116;wo'],
  ['... points', '&#46;.. points'],
  ['<', '&lt;'],
  ['🂡 two', '&#127137; two'],
])('does not translate "%s" if a player typed it', (text, expected) => {
  expect(translateXml(`<Chat>${asTyped(text)}</Chat>`, 'es')).toBe(`<Chat>${expected}</Chat>`);
});
