// Widgets on the lobby's home page: news, jackpots and quick seats. Also levels and missions.
import { buttonStates, flat, pill } from '../kit/controls.mjs';
import { border, circle, group, icon, path, rect } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';
import { choices } from '../system_mobile/choices.mjs';
import { emblem, glow, prize, PRIZES, rays } from './prizes.mjs';

/**
 * The three states share one picture, so a press gives no visible response.
 */
const same = picture => buttonStates({ up: picture, down: picture, disabled: picture });
/**
 * The make function must return a list of [name, value] pairs, even for one pair, because flatMap
 * removes one level of nesting. A bare pair would fall apart into two loose values, and
 * Object.fromEntries would throw on the name. If two pairs have the same name, the last one wins.
 */
const each = (names, make) => Object.fromEntries(names.flatMap(make));
/**
 * The alpha of 00 makes this fully transparent. It fills skins that must exist but show nothing,
 * such as missionsBg.
 */
const nothing = flat('#ffffff00');

/**
 * Returns a frame that covers the corners of a picture. A mask cuts them roughly, and the frame smooths them
 * in the page's colour.
 */
const frame = (shade, { below = 0, cut = 8 } = {}) =>
  draw(
    64,
    64 + below,
    path(
      `M${cut} 0A${cut} ${cut} 0 0 0 0 ${cut}V${64 - cut}A${cut} ${cut} 0 0 0 ${cut} 64H${64 - cut}A${cut} ${cut} 0 0 0 64 ${64 - cut}V${cut}A${cut} ${cut} 0 0 0 ${64 - cut} 0zM20 0A20 20 0 0 0 0 20v24a20 20 0 0 0 20 20h24a20 20 0 0 0 20-20V20A20 20 0 0 0 44 0z`,
      { fill: '#101a2f', 'fill-rule': 'evenodd' },
    ) +
      rect(0, 0, 64, 64, 20, { fill: shade }) +
      border(0, 0, 64, 64, 20, 2, { stroke: '#ffffff1a' }),
    { slice: [24, 24, 24 + below, 24] },
  );

/**
 * The gradient is brightest at 55% and returns to the same dark colour at both ends. The slice of
 * 24 is larger than the corner radius of 20, so the corners are not stretched.
 */
const gilded = light =>
  draw(
    336,
    104,
    rect(0, 0, 336, 104, 20, { fill: `linear(90, #1d1c26, ${light} 55%, #1d1c26)` }) +
      border(0, 0, 336, 104, 20, 2, { stroke: '$gold@55' }),
    {
      slice: 24,
    },
  );

/**
 * The side becomes part of the icon name, so "left" gives caret-left-bold.
 */
function arrow(side) {
  // The icon is centred, as 25 + 30 + 25 gives 80, and the rest of the canvas stays transparent.
  const face = fill => draw(80, 80, icon(`ph:caret-${side}-bold`, 25, 25, 30, { fill }));
  return buttonStates({ up: face('$pale'), down: face('$gold'), disabled: face('$line') });
}

/**
 * These keys supply the names of three groups of skins: lobby icons, indicators and table plates.
 * The values are tones and must be keys of TONES in prizes.mjs. An unknown tone makes emblem throw
 * while the module loads.
 */
const BAD_BEATS = { GoldBadBeatJackpot: 'gold', SilverBadBeatJackpot: 'gray', BronzeBadBeatJackpot: 'coral' };
/**
 * Each entry holds an icon name without "-fill", which emblem adds, and a tone. Every entry gets a
 * lobby icon, but WindfallJackpot gets no indicator skins, because the list passed to indicator
 * leaves it out.
 */
const JACKPOTS = {
  ...each(Object.entries(BAD_BEATS), ([key, tone]) => [[key, ['crown', tone]]]),
  WindfallJackpot: ['sparkle', 'gold'],
  BountyJackpot: ['crosshair', 'gold'],
};

/**
 * The argument is one string with both colour stops. The top and bottom fades use the same two
 * stops in opposite order, so a change to one must be repeated in the other.
 */
const edge = colours => draw(8, 16, rect(0, 0, 8, 16, 0, { fill: `linear(${colours})` }));
/**
 * Returns five pairs for one jackpot, to be flattened by each. The key must exist in JACKPOTS,
 * which gives the icon and the tone. For BountyJackpot, the icon skin is
 * jackpotIndicatorIconBountyJackpot, with a gold crosshair of size 72.
 */
const indicator = key => [
  [
    `jackpotIndicator${key}`,
    buttonStates({ up: gilded('#3b2b12'), down: gilded('#54401c'), disabled: gilded('#3b2b12') }),
  ],
  [`jackpotIndicatorMultiply${key}`, flat('#ffffff')],
  [`jackpotIndicatorIcon${key}`, emblem(JACKPOTS[key][0], 72, JACKPOTS[key][1])],
  [`jackpotIndicatorFadeTop${key}`, edge('#2a221a80, #2a221a00')],
  [`jackpotIndicatorFadeBottom${key}`, edge('#2a221a00, #2a221a80')],
];

/** Returns the jackpot plate at a table, with a crown on the left. */
const tablePlate = tone =>
  draw(
    120,
    44,
    rect(0, 0, 120, 44, 22, { fill: '$ink@80' }) +
      border(0, 0, 120, 44, 22, 2, { stroke: '$gold@55' }) +
      group(emblem('crown', 30, tone).body, { transform: 'translate(12 7)' }),
    {
      slice: [46, 24],
    },
  );

/**
 * The wreath is open at the top and at the bottom, because the leaves of each half stand between
 * 28 and 113 degrees from the top.
 */
function wreath(fill) {
  // The transforms apply from right to left: a leaf is tilted by 55 degrees around its own centre,
  // moved to the top at (60, 8), then swung around the middle of the canvas. The steps of 17
  // degrees put the six leaves at 28, 45, 62, 79, 96 and 113 degrees.
  const leaves = side =>
    Array.from(
      { length: 6 },
      (_, i) =>
        `<ellipse rx="4.5" ry="9" fill="${fill}" transform="rotate(${side * (28 + i * 17)} 60 60) translate(60 8) rotate(${side * -55})"/>`,
    ).join('');
  // A side of -1 reverses both rotations, so the left half mirrors the right one.
  return draw(120, 120, leaves(1) + leaves(-1));
}

/**
 * The keys must match those of PRIZES, since the loop below runs over PRIZES. A kind that is added
 * there but not here would produce a skin called iconPrizeundefined. For tm, the two skins are
 * levelUpIcon_tm and iconPrizeTM.
 */
const NAMES = {
  money: 'Money',
  tm: 'TM',
  ticket: 'Ticket',
  randomprize: 'RandomPrize',
  cplevel: 'CpLevel',
  offlineprize: 'OfflinePrize',
};
const band = colours => draw(144, 28, rect(0, 0, 144, 28, 0, { fill: `linear(${colours})` }));
/**
 * The radius of 26 leaves 2 pixels around the circle, which is just enough for the outer half of a
 * stroke of width 4. A wider stroke would be cut off. Without the second argument nothing is
 * spread, and the badge has no stroke.
 */
const badge = (fill, more) => draw(56, 56, circle(28, 28, 26, { fill, ...more }));

/**
 * The picture levelUpMidLight joins the bodies of two other pictures on one canvas. The
 * coordinates in a body are already fixed, so glow, rays and the canvas must all have the size 460
 * to share a centre. In lobbyNewsGlow, picture 0 is the plain frame and picture 1 the lighter one,
 * so their order matters.
 */
export const home = {
  lobbyNewsBg: nothing,
  lobbyNewsButton: choices.dots,
  lobbyNewsGlow: numbered([frame('#ffffff00', { below: 5 }), frame('#ffffff1a', { below: 5 })]),
  quickSeatTile: buttonStates({
    up: frame('#ffffff00', { cut: 15 }),
    down: frame('#ffffff1a', { cut: 15 }),
    disabled: frame('#00000060', { cut: 15 }),
  }),
  quickSeatBack: buttonStates({
    up: flat('#00000059', { radius: 24 }),
    down: flat('#00000099', { radius: 24 }),
    disabled: nothing,
  }),
  quickSeatRule: draw(8, 2, rect(0, 0, 8, 2, 0, { fill: '$edge' })),

  lobbyJackpotBg: gilded('#3b2b12'),
  lobbyJackpotButtonPrev: arrow('left'),
  lobbyJackpotButtonNext: arrow('right'),
  ...each(Object.entries(JACKPOTS), ([key, [name, tone]]) => [
    [`lobbyJackpotIcon${key}`, emblem(name, 52, tone)],
  ]),
  ...each([...Object.keys(BAD_BEATS), 'BountyJackpot'], indicator),
  ...each(Object.entries(BAD_BEATS), ([key, tone]) => [[`skin${key}`, tablePlate(tone)]]),
  jackpotSymbolBg: flat('#00000040', { radius: 6 }),
  jackpotLights: flat('#ffffff10'),
  jackpotWin: same(flat('$ink2', { stroke: '$edge' })),
  jackpotBigWin: same(gilded('#3b2b12')),
  iconKnockedout: draw(132, 96, icon('ph:crosshair-bold', 18, 0, 96, { fill: '$coral@22' })),
  bgAvatarBounty: draw(84, 84, circle(42, 42, 42, { fill: '$panel2' })),
  borderAvatarBounty: draw(84, 84, circle(42, 42, 41, { fill: 'none', stroke: '$line', 'stroke-width': 2 })),
  wreathTopGray: wreath('$dim'),
  wreathTopGold: wreath('$gold'),
  jackpotGroundNick: pill(28, '$ink@90'),

  levelBarUsed: pill(16, '$deep', { stroke: '$edge' }),
  levelBarActive: pill(16, 'linear($gold, $gold2)'),
  levelBarHighlight: draw(64, 16, rect(0, 0, 64, 16, 8, { fill: 'linear(90, #ffffff00, #ffffffd0)' })),
  levelBarShine: pill(16, '#fff3d1'),
  levelBarValue: badge('linear(#ffe39a, $gold2)', { stroke: '$ink', 'stroke-width': 4 }),
  levelBarValueShine: badge('#ffffffb0'),
  levelUpBg: draw(90, 140, rect(0, 0, 90, 140, 0, { fill: 'radial(.5 .5 .75, #3d2277, $ink)' })),
  levelUpTopLight: band('$gold@30, $gold@0'),
  levelUpBottomLight: band('$gold@0, $gold@30'),
  levelUpMidLight: draw(460, 460, glow(460, '#f5c45140').body + rays(460).body),
  ...each(Object.keys(PRIZES), kind => [
    [`levelUpIcon_${kind}`, prize(kind, 200)],
    [`iconPrize${NAMES[kind]}`, prize(kind, 48)],
  ]),
  levelPrizeCell: nothing,

  missionsBg: nothing,
  missionsSeparator: draw(8, 3, rect(0, 0, 8, 2, 0, { fill: '$edge' })),
  missionsUsed: pill(16, '$deep', { stroke: '$edge' }),
  missionsActive: pill(16, 'linear($mint, $mint2)'),
};
