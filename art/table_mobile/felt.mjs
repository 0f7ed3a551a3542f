// The table: a leather rim around the felt, for portrait and landscape.
import { border, group, rect, text } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

/** The space for the shadow around the table. */
const MARGIN = 32;
const RIM = 20;

export const sizes = { Portrait: [616, 844], Landscape: [932, 484] };

/** In portrait, the table is wide and its ends are slightly flat. */
const RADIUS = 256;

/** The colours of the felt, from the bright middle to the dark edge. */
export const cloths = {
  emerald: ['#1f9a84', '#13705f', '#0a4743'],
  sapphire: ['#3a72c9', '#234b92', '#132a58'],
  ruby: ['#c0435b', '#8a2440', '#4b1226'],
  graphite: ['#56627e', '#343e55', '#1b2233'],
};

// A little noise prevents visible steps in the wide gradients.
const grain =
  '<filter id="grain" x="0" y="0" width="1" height="1"><feTurbulence type="fractalNoise" baseFrequency=".8" numOctaves="2"/>' +
  '<feColorMatrix values="0 0 0 0 1  0 0 0 0 1  0 0 0 0 1  .5 0 0 0 -.2"/></filter>';

function table([w, h], r, [light, middle, dark]) {
  const [x, y, cw, ch, cr] = [RIM, RIM, w - RIM * 2, h - RIM * 2, r - RIM];
  const clip = `<clipPath id="cloth">${rect(x, y, cw, ch, cr)}</clipPath>`;
  const body =
    rect(0, 0, w, h, r, { fill: 'linear(#323b52, #12161f)', filter: 'shadow(0 14 28 #000000a0)' }) +
    border(0, 0, w, h, r, 2, { stroke: 'linear(#ffffff38, #ffffff08 30%)' }) +
    border(7, 7, w - 14, h - 14, r - 7, 1.5, { stroke: '#00000038' }) +
    rect(x, y, cw, ch, cr, { fill: `radial(.5 .47 .66, ${light}, ${middle} 48%, ${dark})` }) +
    grain +
    clip +
    group(
      rect(x, y, cw, ch, 0, { filter: 'url(#grain)', opacity: 0.06 }) +
        border(x - 16, y - 16, cw + 32, ch + 32, cr + 16, 26, {
          stroke: '#000000',
          opacity: 0.55,
          filter: 'blur(14)',
        }),
      { 'clip-path': 'url(#cloth)' },
    ) +
    border(x, y, cw, ch, cr, 3, { stroke: 'linear(#f0cd7f, #a97f35)', opacity: 0.8 }) +
    border(x + 16, y + 16, cw - 32, ch - 32, cr - 16, 1.5, { stroke: '#ffffff12' });
  return draw(w + MARGIN * 2, h + MARGIN * 2, group(body, { transform: `translate(${MARGIN} ${MARGIN})` }));
}

const layer = ([w, h], body) => draw(w + MARGIN * 2, h + MARGIN * 2, body(w, h));

/**
 * Returns the pictures of the table by skin name, for both orientations. The light and the shine are drawn
 * above the table at a final table.
 */
export const tablesOf = (shapes, radius) =>
  Object.fromEntries(
    Object.entries(shapes).flatMap(([side, size]) => {
      const r = Math.min(size[0] / 2, size[1] / 2, radius);
      return [
        ...Object.entries(cloths).map(([name, cloth]) => [`skinTable_${name}${side}`, table(size, r, cloth)]),
        [
          `skinTableLight${side}`,
          layer(
            size,
            (w, h) =>
              border(MARGIN + 8, MARGIN + 8, w - 16, h - 16, r - 8, 5, {
                stroke: '$gold',
                filter: 'blur(5)',
              }) + border(MARGIN + 18, MARGIN + 18, w - 36, h - 36, r - 18, 3, { stroke: '#ffe7a8' }),
          ),
        ],
        [
          `skinTableShine${side}`,
          layer(size, (w, h) =>
            rect(MARGIN + RIM, MARGIN + RIM, w - RIM * 2, h - RIM * 2, r - RIM, {
              fill: 'radial(.5 .3 .6, #ffffff40, #ffffff00)',
            }),
          ),
        ],
      ];
    }),
  );

export const tables = tablesOf(sizes, RADIUS);

export const tableLogo = draw(
  260,
  32,
  text('TOVRA', 133, 25, 25, { anchor: 'middle', spacing: 0.35, fill: '#ffffff2e' }),
);

const carpet = (light, middle, dark) =>
  draw(180, 180, rect(0, 0, 180, 180, 0, { fill: `radial(.5 .42 .75, ${light}, ${middle} 55%, ${dark})` }));

export const floors = {
  night: ['#1a2643', '#0f1729', '#0a0f1c'],
  forest: ['#173a38', '#0d2226', '#081417'],
  wine: ['#3a1d34', '#211224', '#120a15'],
  walnut: ['#43301f', '#271b12', '#140e0a'],
};

/** The background around the table. It is stretched to the whole screen. */
export const carpets = Object.fromEntries(
  // The preview in the settings uses the landscape version.
  Object.entries(floors).flatMap(([name, colours]) =>
    ['', 'Landscape'].map(side => [`skinCarpet_${name}${side}`, carpet(...colours)]),
  ),
);
