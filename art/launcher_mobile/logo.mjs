// The logo: the name below two cards, an ace and a king.
import { card } from '../kit/cards.mjs';
import { group, text } from '../kit/shapes.mjs';
import { draw } from '../kit/skins.mjs';

export const wordmark = draw(
  360,
  84,
  text('TOVRA', 183, 72, 84, { anchor: 'middle', spacing: 0.16, fill: 'linear(#ffffff, #dfe6f5)' }),
);

const tilted = (body, x, y, angle) =>
  group(group(body, { filter: 'shadow(0 6 16 #0009)' }), {
    transform: `translate(${x} ${y}) rotate(${angle} 85 119)`,
  });

export const fan = draw(
  420,
  330,
  tilted(card('A', 's', 170), 46, 44, -14) + tilted(card('K', 'h', 170), 202, 44, 12),
);
