// The bars of a screen, and the backgrounds of status icons.
import { flat } from '../kit/controls.mjs';
import { rect } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

/**
 * Builds the skins for two screen bars and for the rounded backgrounds of icons. In a bar, the
 * 2-unit edge line is drawn after the fill, because the fill would cover it otherwise.
 */
const bar = fill =>
  draw(8, 12, rect(0, 0, 8, 12, 0, { fill }) + rect(0, 0, 8, 2, 0, { fill: '$edge' }), {
    slice: [4, 2, 2, 2],
  });

export const frame = {
  actionBar: bar('$ink2'),
  footer: bar('#0a0f1c'),
  emblem: flat('$panel2', { radius: 26 }),
  emblemGold: flat('$goldTint', { radius: 26 }),
  emblemMint: flat('$mintTint', { radius: 26 }),
  emblemCoral: flat('$coralTint', { radius: 26 }),
  emblemSky: flat('$skyTint', { radius: 26 }),
};
