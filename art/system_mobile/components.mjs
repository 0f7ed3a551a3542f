// Skins that only composite components use: list states, a simple switch and a rail.
import { flat, pill } from '../kit/controls.mjs';
import { circle, icon, rect } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

/** Returns an icon on a square in its own colour. */
const emblem = (name, colour, tint, size = 112) =>
  draw(
    size,
    size,
    rect(0, 0, size, size, size * 0.28, { fill: tint }) +
      icon(`ph:${name}`, size * 0.2, size * 0.2, size * 0.6, { fill: colour }),
  );

export const components = {
  emblemFilter: emblem('funnel-fill', '$dim', '$panel2'),
  emblemEmpty: emblem('tray-fill', '$dim', '$panel2'),
  emblemFailed: emblem('wifi-slash-bold', '$coral', '#3f1d26'),
  bone: pill(60, '$panel2'),
  rowChosen: flat('#103538', { stroke: '$mint', height: 112 }),

  trackOff: pill(52, '$deep', { stroke: '$line' }),
  trackOn: pill(52, 'linear($mint, $mint2)'),
  railTrack: pill(12, '$line'),
  railLine: pill(12, 'linear($gold, $gold2)'),
  railThumb: draw(
    80,
    84,
    circle(40, 36, 28, { fill: 'linear(#ffffff, #dfe5f2)', filter: 'shadow(0 4 7 #000a)' }),
    { bounds: { t: 8, r: 12, b: 20, l: 12 } },
  ),
};
