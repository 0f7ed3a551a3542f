// Elements that only tournament tables have: the reel of a windfall and the scrolls of the bounty jackpot.
import { border, centred, circle, rect } from '../kit/shapes.mjs';
import { draw, rig, sizes, skeleton } from '../kit/skins.mjs';

/** Returns a bright lamp. Its centre is at x, y. */
const lamp = (size, x, y) =>
  draw(
    size,
    size,
    circle(x, y, 17, { fill: '$gold@20' }) +
      circle(x, y, 12, { fill: '$gold@45' }) +
      circle(x, y, 7, { fill: '#fff6d8' }),
  );

const SOCKETS = [[28, 69], ...[100, 140, 180, 220, 260].map(x => [x, 87]), [332, 69]];

const frame =
  rect(0, 0, 360, 106, 40, { fill: 'linear(#8f3bb8, #b0356f)' }) +
  border(0, 0, 360, 106, 40, 4, { stroke: '$gold' }) +
  rect(52, 11, 259, 63, 16, { fill: 'linear(#060912, #1b2640, #060912)' }) +
  border(52, 11, 259, 63, 16, 3, { stroke: '$gold2' }) +
  SOCKETS.map(([x, y]) => circle(x, y, 6, { fill: '#f3d9a0' })).join('');

/** The light around the reel of a windfall. */
export const flash = draw(382, 220, rect(45, 45, 292, 130, 65, { fill: '#ffe9a8c0', filter: 'blur(20)' }));

/** Returns a scroll between two rods. The prize is placed into `slot`. */
function scroll(width, height, slot, words) {
  const [rod, roll] = [height + 16, words ? 20 : 12];
  const sheet =
    rect(0, 0, width, height, 6, { fill: 'linear(#fff3cf, #f0cf86)' }) +
    (words ? centred(words, 0, 10, width, 34, 24, { fill: '#8a4b12', spacing: 0.12 }) : '');
  const parts = {
    sheet: [width, height],
    left: [roll, rod, -width / 2],
    right: [roll, rod, width / 2],
    [slot]: words ? [235, 64, 0, -16, 'place'] : [100, 32, 0, 0, 'place'],
  };
  // Returns the keys of the scroll: how far it is open, and its size, by time.
  const moving = (...keys) => {
    const rolled = side => ({
      ...sizes(...keys.map(([time, , size]) => [time, size])),
      translate: keys.map(([time, open]) => ({ time, x: (side * (open - 1) * width) / 2, y: 0 })),
    });
    const spread = { scale: keys.map(([time, open, size]) => ({ time, x: open, y: size })) };
    return { bones: { sheet: spread, [slot]: spread, left: rolled(-1), right: rolled(1) } };
  };
  const opening = time =>
    moving([0, 0, 0], [0.2, 0, 1], [time, 0, 1], [time + 0.4, 1.06, 1], [time + 0.6, 1, 1], [1.4, 1, 1]);
  const bar = draw(roll, rod, rect(0, 0, roll, rod, roll / 2, { fill: 'linear($gold, $gold2)' }));
  return skeleton(
    2,
    2,
    { sheet: draw(width, height, sheet), left: bar, right: bar },
    rig(2, 2, parts, {
      appearance: opening(0.45),
      shortAppearance: opening(0.33),
      static: moving([0, 1, 1], [1, 1, 1]),
      disappearance: moving([0, 1, 1], [0.5, 1, 1], [0.8, 0, 1], [0.95, 0, 0]),
    }),
  );
}

export const tournament = {
  windfallAnimationFade: draw(8, 8, rect(0, 0, 8, 8, 0, { fill: '#03060d' }), { slice: 3 }),
  windfallAnimationBg: draw(360, 106, frame),
  windfallAnimationLampSmall: lamp(70, 35, 39),
  windfallAnimationLampLeft: lamp(76, 29, 18),
  windfallAnimationLampRight: lamp(76, 56, 18),
  tableWindfallTourneyJackpot: draw(171, 40, centred('JACKPOT', 0, 0, 171, 40, 40, { fill: '$gold' })),
  jackpotBountyMain: scroll(320, 140, 'PrizeText', 'JACKPOT'),
  jackpotBountySmall: scroll(94, 48, 'PrizeTextSmall'),
};
