// Items that fly from seat to seat, and the arrow that aims them. They are drawn flying to the right, and the
// client mirrors them if necessary.
import { circle, group, path, rect } from '../kit/shapes.mjs';
import { draw, skeleton } from '../kit/skins.mjs';
import { around, between, burst, emoji, figure, hiss, run, swing } from './motion.mjs';

/**
 * Width at which the items are drawn. Some parts set a smaller or larger `size` of their own, such
 * as 68 for the tomato.
 */
const SIZE = 88;
/** The times at which the item leaves the thrower and arrives, in seconds. */
const [OFF, HIT] = [0.3, 0.95];
/**
 * Both names begin with "position=", so `figure` registers them without audio. The flight between
 * them lasts 0.65 s.
 */
const FLIGHT = [
  [OFF, 'position=from'],
  [HIT, 'position=to'],
];
/**
 * The opening keys of a scale. Further keys are appended after a space and must be later than 0.3
 * s, as those of the tomato are.
 */
const APPEARS = `0:0 .18:1.15 ${OFF}:1`;

/**
 * Drawn on a grid of 100 units and scaled by `size / 100`, so the picker's bat of 80 and the
 * flying one of 88 have the same shape. The transforms act from right to left: the bat's middle
 * moves to the origin, is stretched and turned there, and then moves to the centre of the picture.
 */
const bat = size =>
  draw(
    size,
    size,
    group(
      path('M44 4Q50 -3 56 4L57 34Q53 62 52.500 90H47.500Q47 62 43 34Z', {
        fill: 'linear(#f3c98b, #c98a45)',
      }) +
        rect(46.5, 70, 7, 22, 2, { fill: '$suitRed' }) +
        rect(44, 91, 12, 6, 3, { fill: '#a86d32' }),
      { transform: `scale(${size / 100}) translate(50 50) rotate(40) scale(1.5 1.2) translate(-50 -49)` },
    ),
  );

const dot = (fill, size = 14) => draw(size, size, circle(size / 2, size / 2, size / 2 - 1, { fill }));
/**
 * The outer edge lies at 44 + 2.5 = 46.5, inside the half width of 48, so the stroke isn't cut
 * off.
 */
const ring = stroke => draw(96, 96, circle(48, 48, 44, { fill: 'none', stroke, 'stroke-width': 5 }));
const [star, bang] = [emoji('star', 30), emoji('collision', 96)];
/**
 * Stays at zero size until `at`, bursts to 1.3 within 0.08 s and keeps growing slightly while it
 * fades. `at` must be above 0, or the first two keys would coincide.
 */
const flash = at => ({
  picture: bang,
  scale: `0:0 ${at}:0 ${at + 0.08}:1.3 ${at + 0.35}:1.4`,
  alpha: between(at, at + 0.35),
});
/**
 * `size` is a multiple of the ring's 96 units. Fading takes 0.45 of the 0.6 s, so a wave at 0.95
 * fades from 1.1 to 1.55 while it still grows.
 */
const wave = (stroke, at, size) => ({
  picture: ring(stroke),
  scale: `0:0 ${at}:0 ${at + 0.6}:${size}`,
  alpha: between(at, at + 0.6, 0.45),
});

/**
 * Nine arms stand 40 degrees apart, starting at 10. `index % 3` moves their outer ends inwards by
 * 0, 9 or 18, which makes the edge uneven. The middle circle is drawn after the arms and covers
 * their inner ends.
 */
const splat = draw(
  120,
  120,
  around(9, 10)
    .map((angle, index) =>
      group(
        rect(54, 8 + (index % 3) * 9, 13, 52, 7, { fill: '#d92b22' }) +
          circle(60.5, 13 + (index % 3) * 9, 9, { fill: '#d92b22' }),
        { transform: `rotate(${angle} 60 60)` },
      ),
    )
    .join('') +
    circle(60, 60, 33, { fill: '#d92b22' }) +
    circle(57, 57, 22, { fill: '#f4533f' }) +
    around(5, 20)
      .map(angle => rect(58, 43, 4, 8, 2, { fill: '#ffe0a3', transform: `rotate(${angle} 58 58)` }))
      .join(''),
);

/**
 * The given events come before the flight, which keeps the list in order of time. The default
 * `start` plays a sound; the tomato's shadow passes an empty list, as `tomatoMain` already plays
 * the sounds of that throw.
 */
const flying = (parts, events = [[0.02, 'start']]) => figure(parts, { right: [...events, ...FLIGHT] }, 0.42);
/**
 * `length` becomes part of the event name and so selects the sound: "middle" leads to
 * "sound-tomatoMain-start-middle", although the animation that uses it is called `right-medium`.
 * Arrival and `hit` share the time 0.95.
 */
const tomatoEvents = length => [[0.02, `start-${length}`], ...FLIGHT, [HIT, 'hit']];
/**
 * `reach` is also the first angle, so rings with different reaches are turned against each other:
 * 12 sparks with reach 104 start at 104 degrees, then 134 and so on.
 */
const sparks = (name, fill, count, reach, at) =>
  burst(name, dot(fill), around(count, reach), { at, reach, fall: 26, time: 1.1 });

/**
 * The names here are also the first part of the sound ids in `throwSounds`. Effects are timed
 * against HIT and must follow it if it changes, but many later keys are plain numbers, such as
 * 1.25 for the first blow of the bat. The two beer mugs are a pair: from 1.15 s their x values and
 * turns mirror each other, with the closest point at 1.3 s.
 */
export const throwSkeletons = {
  tomatoMain: figure(
    {
      splat: {
        picture: splat,
        scale: `0:0 ${HIT}:0 1.05:1.15 1.15:1 2.9:.95,1.15`,
        move: '0:0 1.4:0 2.9:0,-22',
        alpha: between(HIT, 2.9, 0.6),
      },
      tomato: {
        picture: emoji('tomato', SIZE),
        size: 68,
        scale: `${APPEARS} .6:1.25 ${HIT}:1 1:1.4,.5`,
        turn: `0:0 ${OFF}:20 ${HIT}:-360`,
        alpha: `0:1 ${HIT}:1 1.01:0`,
      },
      ...burst('juice', dot('#f4533f'), around(7, 15), { at: HIT, reach: 74, fall: 46 }),
    },
    {
      'right-long': tomatoEvents('long'),
      'right-medium': tomatoEvents('middle'),
      'right-short': tomatoEvents('short'),
    },
    0.42,
  ),
  tomatoShadow: flying(
    {
      shadow: {
        picture: dot('#00000048', 48),
        move: '0:0,-34',
        scale: `0:0 ${OFF}:1,.4 .6:.7,.28 ${HIT}:1,.4`,
        alpha: `0:1 .8:1 ${HIT}:0`,
      },
    },
    [],
  ),
  axe: flying({
    flash: flash(HIT),
    axe: {
      picture: emoji('axe', SIZE),
      scale: `0:0 .18:-1.15,1.15 ${OFF}:-1,1`,
      move: `0:0 ${OFF}:0 ${HIT}:-22,14`,
      turn: `0:0 ${OFF}:50 ${HIT}:-740 ${swing(1.02, 1.44, 0.07, -728, -748)} 1.6:-740`,
      alpha: '0:1 2.2:1 2.5:0',
    },
    ...burst('chip', dot('$gold', 10), [20, 70, 120, -30], { at: HIT, reach: 64, fall: 40 }),
  }),
  baseball_bat: flying({
    flash: flash(1.25),
    flashAgain: flash(1.7),
    bat: {
      picture: bat(SIZE),
      size: 108,
      scale: APPEARS,
      move: `0:0 ${HIT}:-44,30 1.15:-56,44 1.25:-30,24 1.55:-56,44 1.7:-30,24`,
      turn: `0:0 ${HIT}:40 1.15:75 1.25:-45 1.55:75 1.7:-45 2.1:-20`,
      alpha: '0:1 2.1:1 2.4:0',
    },
    ...burst('star', star, [30, 90, 150, 60, 120], { at: 1.25, reach: 70, gap: 0.13, time: 0.9 }),
  }),
  thumb_up: flying({
    wave: wave('$gold', HIT, 1.8),
    thumb: {
      picture: emoji('thumbs-up', SIZE),
      scale: `0:0 .18:.9 ${OFF}:.7 ${HIT}:.8 1.1:1.3 1.3:1 1.5:1.2 1.7:1 2.3:1 2.55:0`,
      turn: `0:0 ${HIT}:-25 1.1:12 1.3:-6 1.5:10 1.7:0`,
    },
    ...burst('star', star, around(6, 30), { at: 1.05, from: 30, reach: 78, time: 1, size: 22 }),
  }),
  beerMain: flying({
    mug: {
      picture: emoji('beer-mug', SIZE),
      scale: `0:0 .18:-1.1,1.1 ${OFF}:-1,1`,
      move: `0:0 ${HIT}:-50,0 1.15:-62,4 1.3:-30,8 1.6:-44,0`,
      turn: `0:0 ${HIT}:8 1.15:16 1.3:-16 1.6:0 2.2:30`,
      alpha: '0:1 2.3:1 2.6:0',
    },
    ...burst('foam', dot('#fff8e6', 18), [60, 80, 100, 120, 90], {
      at: 1.3,
      from: 30,
      reach: 78,
      fall: 50,
      gap: 0.03,
    }),
  }),
  // The second mug, which waits at the target until the first one arrives.
  beerStatic: figure(
    {
      mug: {
        picture: emoji('beer-mug', SIZE),
        scale: '0:0 .7:0 .9:1',
        move: '0:50,0 1.15:62,4 1.3:30,8 1.6:44,0',
        turn: '0:0 1.15:-16 1.3:16 1.6:0 2.2:-30',
        alpha: '0:1 2.3:1 2.6:0',
      },
    },
    { right: [[0, 'position=to']] },
    0.42,
  ),
  fireworkMain: flying({
    wave: wave('$text', HIT, 2.2),
    rocket: {
      picture: emoji('firecracker', SIZE),
      size: 64,
      scale: `0:0 .25:0 .4:1`,
      turn: `0:0 ${OFF}:0 ${HIT}:-540`,
      alpha: `0:1 ${HIT}:1 1:0`,
    },
    flash: flash(HIT),
    ...sparks('gold', '$gold', 12, 104, HIT),
    ...sparks('coral', '$coral', 9, 70, 1.15),
    ...sparks('sky', '$sky', 9, 90, 1.4),
  }),
  // The party popper, which stays with the thrower.
  fireworkClapper: figure(
    {
      popper: {
        picture: emoji('party-popper', SIZE),
        scale: `0:0 .15:1 .27:.85,1.1 .35:1.2,.9 .5:1 1:1 1.2:0`,
        move: `0:0 ${OFF}:0 .38:-12,-12 .7:0`,
      },
    },
    { right: [] },
    0.42,
  ),
};

/**
 * Starts when the item leaves and ends when it arrives. `to` is the value at which the slide ends;
 * the shorter the tomato's throw, the lower it is.
 */
const whoosh = (to = 3000) => hiss(OFF, 500, to, HIT - OFF, 0.5);

/**
 * Each key is a skeleton name and an event name, joined by a hyphen. Times count from the event,
 * and `start` comes at 0.02 s: the bat's knocks at 1.23 and 1.68 therefore meet its flashes at
 * 1.25 and 1.7. The notes of the tomato's `hit` begin at 0, because that event already lies at the
 * arrival.
 */
export const throwSounds = Object.fromEntries(
  Object.entries({
    'tomatoMain-start-long': [whoosh(3600)],
    'tomatoMain-start-middle': [whoosh(2600)],
    'tomatoMain-start-short': [whoosh(1600)],
    'tomatoMain-hit': [['knock', 0, 130], hiss(0, 2200, 350, 0.25), hiss(0.12, 900, 400, 0.2, 0.4)],
    'axe-start': [
      ...[0.3, 0.5, 0.7].map(time => hiss(time, 700, 2000, 0.18, 0.5)),
      ['knock', HIT, 150],
      ['wood', HIT, 420],
      ['pluck', 1, 'E3', 0.5],
    ],
    'baseball_bat-start': [
      whoosh(),
      ...[1.23, 1.68].flatMap(time => [
        ['wood', time, 520],
        ['knock', time, 170],
      ]),
      ...run('marimba', 'E6 C6 E6', 0.1, 1.85),
    ],
    'thumb_up-start': [whoosh(), ...run('bell', 'C5 G5 C6', 0.1, HIT)],
    'beerMain-start': [
      whoosh(1400),
      ['chip', 1.28, 2100],
      ['bell', 1.28, 'G6', 0.6],
      hiss(1.35, 5000, 6500, 0.7, 0.2),
    ],
    'fireworkMain-start': [
      ['knock', 0.28, 260],
      hiss(OFF, 1500, 5500, 0.6, 0.5),
      ['knock', HIT, 70],
      hiss(HIT, 1800, 300, 0.5),
      ...around(10).map((_, index) => ['chip', 1.15 + index * 0.07, 2600 + (index % 3) * 500, 0.3]),
    ],
  }).map(([name, notes]) => [`sound-${name}`, { notes, loudness: 0.45 }]),
);

// The arrow

const DOTS = Array.from({ length: 20 }, (_, index) => `dot${index}`);
/**
 * Used for the bone, as the parent of `tip` and in the animation, so all three must have the same
 * name.
 */
const CURSOR = '003_Bone_For_MoveCursor';
/**
 * How far the curve's two inner control points stand off from `foot` and `tip`, along the y axis
 * of those bones.
 */
const BOW = 70;

/**
 * The client moves the cursor and turns "foot" and "tip" towards it. The dots are on the curve between them.
 */
const bones = [
  { name: 'root' },
  { name: 'base', parent: 'root', y: 250 },
  { name: CURSOR, parent: 'base' },
  { name: 'foot', parent: 'root' },
  { name: 'tip', parent: CURSOR },
  ...DOTS.map(name => ({ name, parent: 'root' })),
];
/**
 * Positions in `bones`, counted from 0. The weighted points below refer to bones by number, so
 * inserting or moving a bone before these two would bind the curve to the wrong ones.
 */
const [FOOT, TIP] = [3, 4];
/**
 * A weighted point: the number of bones, then for each its index, x, y and weight.
 */
const foot = [1, FOOT, 0, 0, 1];
/**
 * The offset ends the curve near the middle of the arrowhead, whose picture is shifted by -14 and
 * 5 on the same bone.
 */
const tip = [1, TIP, -26, 9, 1];
/**
 * Mixes both bones with weights that add up to 1. With `foot` at x = 0 and `tip` at x = 300, both
 * unturned, a share of 1/3 gives x = 100 and y = 70.
 */
const bow = share => [2, FOOT, 0, BOW, 1 - share, TIP, 0, BOW, share];
/**
 * Six points form one open curve: its ends are the second and fifth, and the outermost two are
 * unused handles. Twelve numbers are read as plain x and y pairs; a longer list, as for `bow`, is
 * read as weighted points.
 */
const line = vertices => ({ type: 'path', vertexCount: 6, lengths: [100, 200], vertices });
/**
 * The keys are the names of slots and attachments alike. A slot whose name is also a bone hangs on
 * that bone, the others on `root`. Their order is the drawing order, so the arrowhead covers the
 * dots. All dots share one picture through `path`.
 */
const attachments = {
  level: line([-30, 0, 0, 0, 30, 0, 70, 0, 100, 0, 130, 0]),
  bow: line([foot, foot, bow(1 / 3), bow(2 / 3), tip, tip].flat()),
  ...Object.fromEntries(DOTS.map(name => [name, { path: 'dot', width: 13, height: 13 }])),
  tip: { width: 48, height: 48, x: -14, y: 5, rotation: -20 },
};
const along = { type: 'path', spacingMode: 'Percent' };

/**
 * The dots are spaced 1/20 of the curve apart, and the animation moves them by exactly that in 0.3
 * s. Each dot ends where the next one began, so the loop shows no jump; a fixed number in place of
 * `DOTS.length` would break this when the count changes. The constraint on `level` has zero x and
 * y mixes, so it leaves the positions of `foot` and `tip` alone.
 */
export const throwPath = skeleton(
  2,
  2,
  {
    dot: dot('$gold', 13),
    tip: draw(
      48,
      48,
      path('M5 5L45 24L5 43L12 24Z', {
        fill: '$gold',
        stroke: '$gold',
        'stroke-width': 4,
        'stroke-linejoin': 'round',
      }),
    ),
  },
  {
    skeleton: { spine: '4.3.00' },
    bones,
    slots: Object.keys(attachments).map(name => ({
      name,
      bone: bones.some(bone => bone.name === name) ? name : 'root',
      attachment: name,
    })),
    constraints: [
      {
        ...along,
        name: 'Path_For_DeformRainbow',
        slot: 'level',
        bones: ['foot', 'tip'],
        position: 0.4,
        spacing: 0.1,
        mixX: 0,
        mixY: 0,
      },
      { ...along, name: 'dots', slot: 'bow', bones: DOTS, spacing: 1 / DOTS.length },
    ],
    skins: [
      {
        name: 'default',
        attachments: Object.fromEntries(
          Object.entries(attachments).map(([name, one]) => [name, { [name]: one }]),
        ),
      },
    ],
    animations: {
      '003_MoveShine': {
        // This key makes the cursor follow its setup position.
        bones: { [CURSOR]: { translate: [{}] } },
        path: { dots: { position: [{ value: 0 }, { time: 0.3, value: 1 / DOTS.length }] } },
      },
    },
  },
);

/**
 * The width of 80 matches the `throwable_item` cell in the pack. The bat comes from the drawing
 * above instead of an emoji, so the picker shows the same bat that flies.
 */
export const throwPictures = {
  throwableItemTomato: emoji('tomato', 80),
  throwableItemBaseballBat: bat(80),
  throwableItemAxe: emoji('axe', 80),
  throwableItemThumbUp: emoji('thumbs-up', 80),
  throwableItemFirework: emoji('firecracker', 80),
  throwableItemBeer: emoji('beer-mug', 80),
};
