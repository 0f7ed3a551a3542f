/*
 * Checks which layers and frames CardFace composes for plain cards, jokers, "seka" values and
 * unknown values, using a small inline configuration.
 */
import { expect, test } from 'vitest';
import { XPath } from '../../core/xml/XPath';
import { ControlsConfigurator } from '../../display/style/ControlsConfigurator';
import { CardFace } from './CardFace';

const CONFIG = `<control>
  <values map="2|9|a"><Kind/></values>
  <colors map="s|h|c|cc"><Base>0|0|0|1</Base><Kind/><Star>7|7|7|7</Star></colors>
  <defined><joker0 Base="4" Face="0"/><jokerValue Base="5"/><seka Base="6"/></defined>
  <sizes><M width="50" height="70"><Kind/><Face/><Star on="joker"/></M></sizes>
</control>`;

const face = new CardFace(new ControlsConfigurator(XPath.XMLStringToJSON(CONFIG, true)!, {}), 'Plain');

// "a" has index 2 and "c" index 2, or 3 with four colours through "cc", which gives Kind 2x2 or
// 3x2. There is no "hc", so "2h" keeps index 1.
test.each([
  ['ac', false, 'Base 0, Kind 2x2'],
  ['ac', true, 'Base 1, Kind 3x2'],
  ['2h', true, 'Base 0, Kind 1x0'],
  ['joker0', false, 'Base 4, Face 0'],
  ['joker1as', false, 'Base 5, Kind 0x2, Star 7'],
  ['seka9c', false, 'Base 6, Kind 2x1'],
  ['zz', false, ''],
])('"%s" (four colours: %s) is made of %s', (value, fourColored, layers) => {
  const made = face.compose('M', value, fourColored).map(([{ name }, state]) => `${name} ${state}`);
  expect(made.join(', ')).toBe(layers);
});
