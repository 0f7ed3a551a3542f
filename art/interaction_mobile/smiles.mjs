// The twenty emojis with their picture, movement and sound.
import { around, between, burst, emoji, figure, hiss, run, swing } from './motion.mjs';

/**
 * Width of the face in layout units. `figure` divides it by the `shown` value of 0.5, so it takes
 * 112 / 0.5 = 224 units in the skeleton.
 */
const SIZE = 112;
/**
 * The end of the faces' size keys, in seconds. Keys that a row adds must lie between 0.35 and
 * about 2.5, because `sized` and `rest` append closing keys derived from this value and `eased`
 * expects rising times.
 */
const END = 2.8;
/**
 * The width of 36 is a default: a part with its own `size` is scaled from it, as the tears of
 * `laughing` are to 24.
 */
const prop = name => emoji(name, 36);
/**
 * Drawn once and shared by several rows. The names on the left must keep the order of the list on
 * the right.
 */
const [drop, heart, star, spark] = ['droplet', 'red-heart', 'star', 'sparkles'].map(prop);

/**
 * Returns size keys: the emoji appears quickly, makes its own movement from 0.35 s, and shrinks at the end.
 */
const sized = (own = '') => `0:0 .2:1.15 .35:1 ${own} ${END - 0.25}:1 ${END}:0`.replace('  ', ' ');
/**
 * Holds `value` until 0.35 s, plays the row's own keys and returns to `value` at 2.5 s, just
 * before `sized` starts to shrink the face at 2.55 s. For example, ".9:12 1.5:12 1.9:-6" becomes
 * "0:0 .35:0 .9:12 1.5:12 1.9:-6 2.5:0". A single value stands for both x and y, so the same keys
 * suit a move and a turn. `own` must not be empty: the double space left behind would be parsed as
 * a key without a value.
 */
const rest = (own, value = 0) => `0:${value} .35:${value} ${own} ${END - 0.3}:${value}`;

/**
 * The emojis by skeleton name: the picker's skin, the face, its movement, additional parts, and the notes.
 */
const SMILES = {
  slightlySmilingFace: [
    'SlightlySmilingFace',
    'slightly-smiling-face',
    { turn: rest('.9:12 1.5:12 1.9:-6') },
    {},
    run('marimba', 'C5 E5', 0.16),
  ],
  wink: [
    'Wink',
    'winking-face',
    { turn: rest('.6:-16 1.7:-16'), scale: '.6:1.06,.92 .8:1' },
    {
      glint: {
        picture: spark,
        size: 44,
        move: '0:46,34',
        scale: '0:0 .55:0 .75:1.3 1.4:1 1.7:0',
        turn: '0:0 1.7:60',
      },
    },
    [
      ['wood', 0, 900],
      ['bell', 0.55, 'E6', 0.6],
    ],
  ],
  smiley: [
    'Smiley',
    'grinning-face-with-big-eyes',
    {
      move: rest(swing(0.55, 1.95, 0.2, '0,22', '0,0')),
      scale: swing(0.55, 1.95, 0.2, '.95,1.06', '1.08,.92'),
    },
    {},
    run('marimba', 'C5 E5 G5 C6', 0.2, 0.1),
  ],
  laughing: [
    'Laughing',
    'grinning-squinting-face',
    { turn: rest(swing(0.5, 2.2, 0.1, 18, 6)), move: rest(swing(0.5, 2.2, 0.1, '0,6', '0,-2')) },
    burst('tear', drop, [20, 160, 30, 150], { at: 0.5, from: 44, reach: 74, fall: 40, gap: 0.35, size: 24 }),
    run('pluck', 'A5 G5 A5 G5 F5 E5 D5', 0.11, 0.2),
  ],
  smile: [
    'Smile',
    'grinning-face-with-smiling-eyes',
    { turn: rest(swing(0.6, 2.1, 0.3, 12, -12)) },
    burst('spark', spark, [40, 140, 90], { at: 0.4, from: 50, reach: 72, gap: 0.4, time: 0.9 }),
    run('marimba', 'G4 C5 E5', 0.1),
  ],
  blush: [
    'Blush',
    'smiling-face-with-smiling-eyes',
    { move: rest('.9:-8,-10 1.9:-8,-10'), turn: rest('.9:14 1.4:8 1.9:14'), scale: '.9:.9 1.9:.9' },
    burst('bloom', prop('cherry-blossom'), [35, 145, 70], {
      at: 0.7,
      from: 48,
      reach: 68,
      gap: 0.3,
      time: 1.1,
      size: 28,
    }),
    run('soft', 'E5 G5', 0.25, 0.1, 0.15),
  ],
  heartEyes: [
    'HeartEyes',
    'smiling-face-with-heart-eyes',
    { scale: '.6:1.18 .72:1 .84:1.14 1:1 1.4:1 1.52:1.18 1.64:1 1.76:1.14 1.92:1' },
    burst('heart', heart, [50, 130, 80, 20, 160], {
      at: 0.5,
      from: 40,
      reach: 78,
      fall: -20,
      gap: 0.25,
      time: 1,
    }),
    [...[0.55, 0.8, 1.5, 1.72].map(time => ['knock', time, 110]), ...run('bell', 'E5 A5', 0.12)],
  ],
  kiss: [
    'Kissing',
    'kissing-face',
    { scale: '.7:.9 .9:1.22 1.3:1', turn: rest('.7:10 .9:-10 1.8:-10') },
    {
      lips: {
        picture: emoji('kiss-mark', 56),
        move: '0:8,-24 .85:8,-24 2.2:56,44',
        scale: '0:.3 .85:.3 2.2:1.2',
        alpha: between(0.85, 2.3, 0.5),
      },
    },
    [hiss(0.7, 1200, 4200, 0.14), ['wood', 0.84, 1700], ['pluck', 0.9, 'C6', 0.5]],
  ],
  stuckOutTongue: [
    'StuckOutTongue',
    'face-with-tongue',
    { turn: rest(swing(0.5, 2.06, 0.13, 16, -16)), scale: '.6:1.15 2:1.15' },
    {},
    run('pluck', 'G5 E5 A5 G5 E5', 0.19, 0.2),
  ],
  smirk: [
    'Smirk',
    'smirking-face',
    { move: rest('1:14,0 1.3:14,6 1.45:14,0 1.6:14,6 1.75:14,0'), turn: rest('1:-10 2:-10') },
    {},
    [...run('pluck', 'D4 F4', 0.3, 0.2), ...run('pluck', 'G#4 G#4', 0.3, 1.25)],
  ],
  sunglasses: [
    'Sunglasses',
    'smiling-face-with-sunglasses',
    { move: rest(swing(0.6, 2.1, 0.25, '0,-7', '0,3')), turn: rest('.8:8 2.1:8') },
    { glint: { picture: spark, on: 'face', move: '0:-36,14 .8:-36,14 1.5:38,14', alpha: between(0.8, 1.7) } },
    [...run('pluck', 'E3 G3 A3 E3', 0.25, 0.1), ['bell', 1.2, 'B6', 0.25]],
  ],
  moustache: [
    'DisguisedFace',
    'disguised-face',
    { move: rest('.7:-20,0 1.1:-20,0 1.5:20,0 1.9:20,0'), turn: rest('.7:12 1.1:12 1.5:-12 1.9:-12') },
    {
      glass: {
        picture: emoji('magnifying-glass-tilted-left', 56),
        move: '0:-30,-20 1.1:-30,-20 1.5:52,-20',
        alpha: between(0.6, 2.3),
      },
    },
    run('pluck', 'C4 D#4 F#4 G4', 0.35, 0.2),
  ],
  openMouth: [
    'OpenMouth',
    'face-with-open-mouth',
    { scale: '.55:1.1,.85 .7:1.1,1.35 .9:1.2 2.1:1.2', move: rest('.55:0,-6 .7:0,18 .9:0,6') },
    {
      mark: {
        picture: emoji('red-exclamation-mark', 48),
        move: '0:62,44',
        turn: '0:-16',
        scale: '0:0 .65:0 .8:1.3 .95:1 2.2:1 2.4:0',
      },
    },
    [hiss(0.4, 500, 3000, 0.28), ['bell', 0.68, 'A5']],
  ],
  dead: [
    'DizzyFace',
    'dizzy-face',
    { turn: '0:0 .35:0 1.2:360 1.6:380 2:345 2.4:360' },
    Object.fromEntries(
      around(3).map((_, index) => [
        `star${index}`,
        {
          picture: star,
          size: 26,
          move: swing(index * 0.2, 2 + index * 0.2, 0.4, `-48,${50 + index * 6}`, `48,${62 - index * 6}`),
          alpha: between(0.5, 2.5),
        },
      ]),
    ),
    run('marimba', 'C6 A5 F#5 D#5 C5 A4', 0.12, 0.3),
  ],
  neutralFace: [
    'NeutralFace',
    'neutral-face',
    { scale: '1.4:1 1.48:1.03,.92 1.56:1' },
    {
      leaf: {
        picture: prop('leaf-fluttering-in-wind'),
        move: '0:-80,-20 .5:-80,-20 1.3:0,-48 2.3:80,-30',
        turn: '0:0 2.3:-300',
        alpha: between(0.5, 2.3, 0.4),
      },
    },
    [hiss(0.4, 500, 900, 1.5, 0.5), ['wood', 1.45, 500]],
  ],
  barringteeth: [
    'Grimacing',
    'grimacing-face',
    { move: rest(swing(0.45, 2.15, 0.05, '-3,0', '3,0')), scale: '.6:1.08,.94 2.1:1.08,.94' },
    {},
    Array.from({ length: 12 }, (_, index) => ['wood', 0.4 + index * 0.07, 1300 + (index % 2) * 250]),
  ],
  worried: [
    'Worried',
    'worried-face',
    { move: rest(swing(0.6, 2.1, 0.3, '-8,0', '8,0')) },
    {
      sweat: {
        picture: drop,
        on: 'face',
        size: 30,
        move: '0:38,40 .6:38,40 2.2:46,-6',
        alpha: between(0.6, 2.3),
      },
    },
    run('soft', 'B4 C5 B4 C5', 0.22, 0.2, 0.1),
  ],
  frowningFace: [
    'FrowningFace',
    'frowning-face',
    { move: rest('1.4:0,-14 2.2:0,-14'), scale: '1.4:1.04,.9 2.2:1.04,.9' },
    {
      cloud: {
        picture: emoji('cloud-with-rain', 68),
        move: swing(0, 2.4, 0.6, '-6,56', '6,56'),
        alpha: between(0.5, 2.5, 0.3),
      },
    },
    run('soft', 'D4 C#4 C4', 0.35, 0.2, 0.22),
  ],
  cry: [
    'Cry',
    'crying-face',
    { move: rest('.6:0,6 .7:0,-4 .8:0,5 1.2:0,-8 1.5:0,6 1.6:0,-4 1.7:0,5 2.1:0,-8') },
    burst('tear', drop, [170, 10, 165, 15, 175, 5], {
      at: 0.5,
      from: 26,
      reach: 52,
      fall: 64,
      gap: 0.24,
      size: 26,
    }),
    run('soft', 'A5 G5 E5 D5', 0.26, 0.3, 0.12),
  ],
  angry: [
    'Angry',
    'angry-face',
    { scale: '1.2:1.25 2.1:1.25', move: rest(swing(0.9, 2.1, 0.06, '-4,0', '4,1')) },
    {
      vein: {
        picture: prop('anger-symbol'),
        on: 'face',
        move: '0:36,38',
        scale: `0:0 .5:0 ${swing(0.7, 2.3, 0.2, 1.2, 0.85)}`,
      },
      steam: {
        picture: prop('dashing-away'),
        move: '0:56,0 1.1:56,0 2:92,16',
        alpha: between(1.1, 2.1, 0.5),
      },
      steamLeft: {
        picture: prop('dashing-away'),
        scale: '0:-1,1',
        move: '0:-56,0 1.1:-56,0 2:-92,16',
        alpha: between(1.1, 2.1, 0.5),
      },
    },
    [...run('knock', 'G2 G2 F2', 0.18, 0.3), hiss(1.1, 2500, 5000, 0.7, 0.6)],
  ],
};

/**
 * Pairs of skeleton name and row. The three exports below pick fields from a row by position, so a
 * new field belongs at its end.
 */
const smiles = Object.entries(SMILES);

/**
 * Keyed by the skin from the row, not by the skeleton name, and the two can differ: `dead` gives
 * `smileDizzyFace` and `moustache` gives `smileDisguisedFace`. The size of 76 matches the
 * `emoji_item` cell that the pack creates for them.
 */
export const smilePictures = Object.fromEntries(
  smiles.map(([, [skin, face]]) => [`smile${skin}`, emoji(face, 76)]),
);

/**
 * Keyed by the skeleton name. The main part must be called `face`, because props such as the sweat
 * of `worried` name it in `on` to move along with it. A prop with the same name would replace it.
 */
export const smileSkeletons = Object.fromEntries(
  smiles.map(([name, [, picture, motion, props]]) => {
    // `scale` comes after the spread so that it replaces the row's raw keys with the complete
    // ones. A row without a scale passes undefined, which selects the empty default of `sized`,
    // and the face still appears and shrinks. Turn and move are taken as they are, so rows wrap
    // those in `rest` themselves or write full keys, as `dead` does.
    const face = { picture: emoji(picture, SIZE), ...motion, scale: sized(motion.scale) };
    // Every smile has a single animation with one event, `start`, which `figure` turns into a
    // sound event because its name doesn't begin with "position=". With 0.5 as `shown`, sizes and
    // moves double in the skeleton: a jump of 22 becomes 44. Scales and turns are used unchanged.
    return [name, figure({ face, ...props }, { animation: [[0.02, 'start']] }, 0.5)];
  }),
);

/**
 * The id joins the skeleton name and the event name, so `wink` gives "sound-wink-start". Renaming
 * the `start` event above means renaming it here too. The notes are the fifth field of the row,
 * and all smiles share one loudness.
 */
export const smileSounds = Object.fromEntries(
  smiles.map(([name, row]) => [`sound-${name}-start`, { notes: row[4], loudness: 0.35 }]),
);
