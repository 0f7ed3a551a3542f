// What lies and stands on a table, besides cards and chips.
import { buttonStates, flat, pill } from '../kit/controls.mjs';
import { atlas, image } from '../kit/packs.mjs';
import { border, rect } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';
import { actions, dialGround } from './actions.mjs';
import { corners } from './corners.mjs';
import { carpets, tableLogo, tables } from './felt.mjs';
import { flags } from './flags.mjs';
import { looks, panels } from './panels.mjs';
import { seats } from './seats.mjs';
import { jackpotImage, shows } from './shows.mjs';
import { tournament } from './tournament.mjs';

/** A place that something may be put on: dashes keep their length only in a picture that does not stretch. */
const dashed = stroke =>
  draw(
    95,
    95,
    rect(0, 0, 95, 95, 16, { fill: '#0b112033' }) +
      border(0, 0, 95, 95, 16, 3, { stroke, 'stroke-dasharray': '9.2 7' }),
  );

export default {
  com: [
    ...Object.entries(tables).map(([name, picture]) =>
      image(name, picture, { ratios: [1.5], lossless: name.includes('Shine') }),
    ),
    ...Object.entries(carpets).map(([name, picture]) =>
      image(name, picture, { ratios: [1], lossless: true }),
    ),
    image('dialRailBg', dialGround, { lossless: true }),
    image('badBeatJackpotImage', jackpotImage, { lossless: true }),
    atlas('Flags', flags),
    atlas('TablePanels', { ...panels, ...looks }),
    atlas('Table', {
      skinLogo: tableLogo,

      ...seats,
      ...corners,
      ...actions,
      ...shows,
      ...tournament,

      potBg: pill(46, '#0b1120c4'),
      boardSlot: draw(
        92,
        129,
        rect(0, 0, 92, 129, 9, { fill: '#00000018' }) + border(0, 0, 92, 129, 9, 2, { stroke: '#ffffff24' }),
      ),
      tableBar: draw(
        4,
        124,
        rect(0, 0, 4, 124, 0, { fill: '#0a0f1cd0' }) + rect(0, 122, 4, 2, 0, { fill: '#22304f' }),
        {
          slice: { x: [1, 3], y: [4, 118] },
        },
      ),
      tableAdd: buttonStates({
        up: dashed('#34466d'),
        down: dashed('$mint'),
        disabled: dashed('#34466d80'),
      }),
      tableTab: buttonStates({
        up: flat('linear(#28457c, #1b2f57)', { stroke: '#2c3c60', width: 3, radius: 16, height: 95 }),
        down: flat('#1b2f57', { stroke: '#2c3c60', width: 3, radius: 16, height: 95 }),
        disabled: flat('#1b2f5780', { stroke: '#2c3c6080', width: 3, radius: 16, height: 95 }),
        selected: flat('linear(#16806f, #0d5650)', { stroke: '$gold', width: 3, radius: 16, height: 95 }),
        selectedDown: flat('#0d5650', { stroke: '$gold', width: 3, radius: 16, height: 95 }),
        selectedDisabled: flat('#0d565080', { stroke: '$gold@50', width: 3, radius: 16, height: 95 }),
      }),
    }),
  ],
};
