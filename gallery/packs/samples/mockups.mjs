// The pictures for the gallery's mock-ups of a lobby.
import { card } from '../../../art/kit/cards.mjs';
import { pill } from '../../../art/kit/controls.mjs';
import { border, circle, group, icon, path, rect } from '../../../art/kit/shapes.mjs';
import { draw, numbered } from '../../../art/kit/skins.mjs';

/** The stripe at the left of a row, whose colour shows the kind of game. */
const marks = ['$mint', '$sky', '$gold', '$coral', '#9a7bf0', '$dim'];
/**
 * The radius of 3.5 is half the width, which makes the ends round. They lie outside the cuts at 8
 * and 16, so the part between the cuts is straight.
 */
const mark = fill => draw(7, 24, rect(0, 0, 7, 24, 3.5, { fill }), { slice: { y: [8, 16] } });

/** A banner with a wide gradient and a picture on its right side. */
const banner = colours =>
  draw(
    336,
    116,
    rect(0, 0, 336, 116, 28, { fill: `linear(120, ${colours.join(', ')})` }) +
      border(0, 0, 336, 116, 28, 2, { stroke: '#ffffff1f' }),
    { slice: [30, 30, 30, 30] },
  );
/**
 * The transform works from right to left: the body turns around its own centre first and is then
 * moved. The centre assumes a height of 1.4 times the width, so a card 110 wide turns around (55,
 * 77).
 */
const tilted = (body, x, y, angle, w) =>
  group(group(body, { filter: 'shadow(0 5 12 #00000090)' }), {
    transform: `translate(${x} ${y}) rotate(${angle} ${w / 2} ${w * 0.7})`,
  });
const aces = draw(
  236,
  206,
  tilted(card('A', 'h', 110), 30, 22, -12, 110) + tilted(card('A', 's', 110), 102, 28, 9, 110),
);
/**
 * The glow fades to the same gold with no opacity, so it has no visible edge. The icon starts at
 * 33 and is 140 wide, which puts its middle at 103, the centre of the circle.
 */
const cup = draw(
  206,
  206,
  circle(103, 103, 84, { fill: 'radial(.5 .5 .5, #f5c45166, #f5c45100)' }) +
    icon('ph:trophy-fill', 33, 33, 140, { fill: 'linear(#ffe39a, #d99a2b)' }),
);
const head = 'M52 58a20 20 0 1 0 0-40a20 20 0 0 0 0 40ZM14 104c2-24 17-38 38-38s36 14 38 38Z';

/**
 * The keys become the skin names of the 'Mockups' atlas. The pictures of rowMark follow the order
 * of the colours in marks, so a new colour belongs at the end if the existing numbers are to stay.
 */
export const mockups = {
  rowMark: numbered(marks.map(mark)),

  bannerViolet: banner(['#4a2a8a', '#b1416f 60%', '#f39a4a']),
  bannerMint: banner(['#0d5650', '#1b9e82 60%', '#8fdc8a']),
  bannerSky: banner(['#1b2f6b', '#2f6fd6 60%', '#6fd0e8']),
  bannerArtAces: aces,
  bannerArtCup: cup,
  bannerButton: pill(48, '#00000055'),

  avatarEmpty: draw(
    104,
    104,
    '<clipPath id="disc"><circle cx="52" cy="52" r="52"/></clipPath>' +
      group(rect(0, 0, 104, 104, 0, { fill: 'linear(#3b4f7d, #22304f)' }) + path(head, { fill: '#8fa3cf' }), {
        'clip-path': 'url(#disc)',
      }),
  ),
  avatarBorder: draw(92, 92, circle(46, 46, 44, { fill: 'none', stroke: '$gold', 'stroke-width': 4 })),
};
