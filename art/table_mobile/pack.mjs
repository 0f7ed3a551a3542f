// The elements of a table, except for cards and chips.
import { pill } from '../kit/controls.mjs';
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
import { flash, tournament } from './tournament.mjs';

/**
 * Large pictures become single images, and the smaller ones share three atlases. Among the tables,
 * the name decides about lossless storage: only the entries with "Shine" in their names ask for
 * it, so renaming them in felt.mjs would change that. The atlases merge several records by
 * spreading them. If two records use the same key, the later one replaces the earlier without an
 * error, so a name in "tournament" would win over the same name in "seats".
 */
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
    image('windfallAnimationFlash', flash, { ratios: [1], lossless: true }),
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
    }),
  ],
};
