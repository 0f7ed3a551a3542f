// The card backs that players can choose.
import { heightOf } from '../kit/cards.mjs';
import { border, circle, group, path, rect, suit } from '../kit/shapes.mjs';

/** Returns a card back: a white frame around a pattern of 100 × 140 units. */
const back = (w, fill, pattern) => {
  // The frame takes 5.5% of the width on each side. For w = 184, edge is 10.12, which leaves
  // 163.76 pixels for the 100 units of the pattern, so scale is 1.6376.
  const [h, edge] = [heightOf(w), w * 0.055];
  const scale = (w - edge * 2) / 100;
  // The clip lies inside the scaled group, so its height is converted to pattern units. A card of
  // 1.4 times its width gives 144.9 units, which the fill of 145 below still covers.
  const clip = `<clipPath id="field"><rect width="100" height="${(h - edge * 2) / scale}" rx="5.5"/></clipPath>`;
  const field = rect(0, 0, 100, 145, 0, { fill }) + pattern;
  return (
    rect(0, 0, w, h, w * 0.1, { fill: 'linear(#ffffff, #eef1f7)' }) +
    border(0, 0, w, h, w * 0.1, Math.max(1, w / 140), { stroke: '#10182b33' }) +
    clip +
    group(group(field, { 'clip-path': 'url(#field)' }), {
      transform: `translate(${edge} ${edge}) scale(${scale})`,
    })
  );
};

const range = (count, make) => Array.from({ length: count }, (_, index) => make(index)).join('');

/**
 * Each stripe rises 150 units while it goes 150 to the right. It may start or end outside the
 * field, because back() clips the pattern.
 */
const weave = range(34, i =>
  path(`M${i * 10 - 150} 150L${i * 10} 0`, { stroke: '#ffffff1c', 'stroke-width': 4 }),
);

const lattice =
  range(30, i =>
    path(`M${i * 12 - 150} 150L${i * 12} 0M${i * 12} 150L${i * 12 - 150} 0`, {
      stroke: '#ffffff30',
      'stroke-width': 1.2,
    }),
  ) + rect(5, 5, 90, 130, 4, { fill: 'none', stroke: '#ffffff66', 'stroke-width': 1.4 });

const suitsPattern = range(8, row =>
  range(6, column => {
    // Modulo 4, a step of 3 is one step back: row 0 reads s, d, c, h, s, d and row 1 starts with
    // h.
    const kind = ['s', 'h', 'c', 'd'][(row + column * 3) % 4];
    return suit(kind, column * 20 - (row % 2) * 10, row * 18.4 - 1, 12, { fill: '#ffffff2e' });
  }),
);

const rays =
  range(24, i => {
    // Each wedge fills the first half of its 15° step. The radius of 120 reaches past the corners
    // of the field.
    const [a, b] = [(i * Math.PI) / 12, ((i + 0.5) * Math.PI) / 12];
    const at = angle => `${50 + 120 * Math.cos(angle)} ${70 + 120 * Math.sin(angle)}`;
    return path(`M50 70L${at(a)}L${at(b)}Z`, { fill: '#ffffff16' });
  }) + circle(50, 70, 22, { fill: '#0000002e', stroke: '#ffffff80', 'stroke-width': 1.6 });

const mark = fill => suit('s', 36, 55, 28, { fill });

export const backs = {
  navy: w => back(w, 'linear(#35569b, #27417a)', weave),
  mint: w =>
    back(
      w,
      'linear(#1f9a84, #0d5650)',
      lattice + circle(50, 68, 19, { fill: '#0d5650' }) + mark('#ffffffb3'),
    ),
  coral: w => back(w, 'linear(#e0536a, #a32a4c)', suitsPattern),
  gold: w => back(w, 'linear(#3a3046, #1c1830)', rays + mark('$gold')),
};
