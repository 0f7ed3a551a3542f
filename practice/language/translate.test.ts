import { expect, it } from 'vitest';
import { translate } from './translate';

it.each([
  ['two pairs, aces and sixes', 'es', 'dobles de ases y seises'],
  ['straight flush, king high', 'pt', 'straight flush, rei alto'],
  ['30 points', 'es', '30 puntos'],
  ['three cheers', 'es', 'three cheers'],
  ['Points', 'en', 'Points'],
  ['Points', 'xx', 'Points'],
])('%s in %s', (english, language, expected) => {
  expect(translate(english, language)).toBe(expected);
});
