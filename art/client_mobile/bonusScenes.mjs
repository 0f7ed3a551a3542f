// The four animations in which players see their bonuses and pick a random prize. Positions start at the
// upper left corner, with y downwards. Each animation has a version for both orientations.
import { buttonStates, faces, flat, raisedButton } from '../kit/controls.mjs';
import { border, circle, icon, rect, suit } from '../kit/shapes.mjs';
import { draw, skeleton } from '../kit/skins.mjs';
import { emblem, glow, prize, rays } from './prizes.mjs';

/**
 * This is the portrait size, and build() declares it for every skeleton. Landscape animations use
 * positions outside it, such as x = 1000, so don't take it as a limit.
 */
const [WIDTH, HEIGHT] = [722, 1146];
const SIDES = ['Portrait', 'Landscape'];
const times = (count, make) => Array.from({ length: count }, (_, index) => make(index));
/**
 * Later records win where names are equal. Without records, the result is an empty object.
 */
const merged = records => Object.assign({}, ...records);

/**
 * Builds a skeleton. `slots` are `{ name, bone, size: [w, h], at, pictures }` in drawing order. A slot
 * without pictures is the position of a text, or a touch area if it has `box`. `animate(side)` returns
 * animations by name, made with `animation`.
 */
function build(pictures, slots, animate) {
  // Text positions need some picture for their attachment, so they borrow the first one and make
  // it fully transparent.
  const [anyPicture] = Object.keys(pictures);
  // Returns the attachments of one slot by name. Several pictures get the same place, so that a
  // slot can switch between them. A touch area is centred on its bone and ignores `at`.
  const attachments = ({ name, size: [width, height], at: [x, y] = [0, 0], pictures: own, box }) => {
    const [w, h] = [width / 2, height / 2];
    if (box)
      return { [name]: { type: 'boundingbox', vertexCount: 4, vertices: [-w, -h, w, -h, w, h, -w, h] } };
    // In the skeleton y points upwards, so y changes its sign here. animation() does the same for
    // the positions of bones.
    const place = { width, height, x, y: -y };
    return own
      ? merged(own.map(each => ({ [each]: place })))
      : { [name]: { ...place, path: anyPicture, color: 'ffffff00' } };
  };
  const animations = merged(
    SIDES.flatMap(side =>
      Object.entries(animate(side)).map(([name, keys]) => ({ [`${side}/${name}`]: keys })),
    ),
  );
  // Slots that name the same bone move together, and the set keeps that bone from being listed
  // twice. A slot without `bone` gets one with its own name.
  const bones = new Set(slots.map(({ name, bone = name }) => bone));
  // A slot starts with its first picture, or with the placeholder that has its name. Events are
  // collected from all animations, because Spine needs each one declared in the skeleton before an
  // animation can use it.
  return skeleton(WIDTH, HEIGHT, pictures, {
    skeleton: { spine: '4.3.00', x: 0, y: -HEIGHT, width: WIDTH, height: HEIGHT },
    bones: [{ name: 'root' }, ...[...bones].map(name => ({ name, parent: 'root' }))],
    slots: slots.map(({ name, bone = name, pictures: own }) => ({
      name,
      bone,
      attachment: own?.[0] ?? name,
    })),
    skins: [
      { name: 'default', attachments: merged(slots.map(slot => ({ [slot.name]: attachments(slot) }))) },
    ],
    events: merged(
      Object.values(animations).flatMap(({ events = [] }) => events.map(({ name }) => ({ [name]: {} }))),
    ),
    animations,
  });
}

/**
 * Returns keys with smooth starts and ends. `keys` are `[time, …values]`, or a single list of constant
 * values.
 */
function eased(keys, fields) {
  // A plain list such as [361, 130] becomes a single key at time 0. Lists of keys must be in order
  // of time.
  const given = Array.isArray(keys[0]) ? keys : [[0, ...keys]];
  // Repeat the first key at time 0. Otherwise, the bone would be at the origin until then.
  const list = given[0][0] ? [[0, ...given[0].slice(1)], ...given] : given;
  return list.map(([time, ...values], index) => {
    // The last key has no successor, so `end` is undefined there. Its curve is then meaningless
    // and is left out of the result.
    const [end, ...next] = list[index + 1] ?? [];
    // Each field gets two Bézier control points as time and value. The first keeps the current
    // value and the second already has the next one, which makes both ends flat. From 2.2 to 2.7,
    // their times are 2.375 and 2.45.
    const curve = values.flatMap((value, at) => [
      time + (end - time) * 0.35,
      value,
      end - (end - time) * 0.5,
      next[at],
    ]);
    return {
      time,
      ...merged(fields.map((field, at) => ({ [field]: values[at] }))),
      ...(end !== undefined && { curve }),
    };
  });
}

/**
 * Changes the values but not the times. Constant lists have no time, so they go to `change` as a
 * whole.
 */
const mapKeys = (keys, change) =>
  Array.isArray(keys[0]) ? keys.map(([time, ...values]) => [time, ...change(...values)]) : change(...keys);

/**
 * Returns an animation. Bones have `at`, `size` (one or two factors) and `turn`. Slots have an opacity or
 * keys for it. Events have a time.
 */
function animation(length, bones, opacities = {}, events = {}, colours = {}) {
  // `size` only has an effect together with `at`. A bone with only `turn` gets no keys for
  // position or size, so such an animation doesn't set them. Turns have no curve and run at
  // constant speed.
  const bone = ({ at, size = [1], turn }) => ({
    ...(at && {
      translate: eased(
        mapKeys(at, (x, y) => [x, -y]),
        ['x', 'y'],
      ),
      scale: eased(
        mapKeys(size, (x, y = x) => [x, y]),
        ['x', 'y'],
      ),
    }),
    ...(turn && { rotate: turn.map(([time, value]) => ({ time, value })) }),
  });
  // A single number becomes one key at time 0. Opacity goes from 0 to 1 and is written as two hex
  // digits after the colour: 0.5 gives 80. Values outside that range would break the colour.
  const slot = (keys, colour = 'ffffff') => ({
    rgba: (Array.isArray(keys) ? keys : [[0, keys]]).map(([time, alpha]) => ({
      time,
      color:
        colour +
        Math.round(alpha * 255)
          .toString(16)
          .padStart(2, '0'),
    })),
  });
  const timed = Object.entries(events).map(([name, time]) => ({ name, time }));
  // An animation lasts until its last key, so the key on the root, which turns nothing, sets the
  // length. Without it, an animation with constant values would have no duration. Events are
  // sorted because callers may list them in any order.
  return {
    bones: {
      root: { rotate: [{ time: length, value: 0 }] },
      ...merged(Object.entries(bones).map(([name, keys]) => ({ [name]: bone(keys) }))),
    },
    slots: merged(Object.entries(opacities).map(([name, keys]) => ({ [name]: slot(keys, colours[name]) }))),
    ...(timed.length && { events: timed.toSorted((a, b) => a.time - b.time) }),
  };
}

/**
 * The second key keeps the size at 0 until the start, and its extra 0.001 keeps the two times
 * apart if `time` is 0. popIn(0.7) is hidden until 0.701, reaches 1.12 at 1.0 and rests at 1 from
 * 1.2.
 */
const popIn = (time, size = 1) => [
  [0, 0],
  [time + 0.001, 0],
  [time + 0.3, size * 1.12],
  [time + 0.5, size],
];
/**
 * The size before `time` needs no key here, because eased() repeats the first one at 0.
 * popOut(2.1, 0.6) stays at 0.6 until 2.1, grows to 0.66 and is gone at 2.55.
 */
const popOut = (time, size = 1) => [
  [time, size],
  [time + 0.15, size * 1.1],
  [time + 0.45, 0],
];
/**
 * The last key equals the first, so the animation can repeat without a jump.
 */
const breathe = (length, size = 1) => [
  [0, size],
  [length / 2, size * 1.05],
  [length, size],
];

// Background

const SPARKS = times(14, i => ({
  name: `spark${i}`,
  x: ((i * 37 + 8) % 92) / 100 + 0.04,
  y: ((i * 61 + 5) % 90) / 100 + 0.04,
  size: 0.45 + (i % 4) * 0.2,
}));

/**
 * All sparks share one picture and differ only in position, size and timing, which come from their
 * index. The night is drawn first and lies behind them.
 */
const background = build(
  {
    night: draw(90, 140, rect(0, 0, 90, 140, 0, { fill: 'radial(.5 .42 .75, #3d2277, $ink)' })),
    spark: draw(36, 36, icon('ph:star-four-fill', 0, 0, 36, { fill: '#ffe9ad55' })),
  },
  [
    { name: 'night', size: [100, 100], pictures: ['night'] },
    ...SPARKS.map(({ name }) => ({ name, size: [36, 36], pictures: ['spark'] })),
  ],
  side => {
    const [w, h] = side === 'Portrait' ? [WIDTH, HEIGHT] : [1114, WIDTH];
    // The night is 100 units large but is divided by 98, so it reaches about 1% past each edge and
    // leaves no gap. In portrait, it is about 737 units wide for a screen of 722.
    const scene = (length, night, twinkle) =>
      animation(
        length,
        {
          night: { at: [w / 2, h / 2], size: [w / 98, h / 98] },
          ...merged(
            SPARKS.map(({ name, x, y, size }, i) => ({
              [name]: { at: [x * w, y * h], size: twinkle(i, size) },
            })),
          ),
        },
        { night },
      );
    // `idle` starts with the sizes that `appear` ends with. If you add sparks, check the lengths:
    // the last of the 14 is complete at 3.5 of 4.2 in `appear`, and at 9.1 of 10 in `idle`.
    return {
      appear: scene(
        4.2,
        [
          [0, 0],
          [0.6, 1],
        ],
        (i, size) => popIn(0.4 + i * 0.2, size),
      ),
      idle: scene(10, 1, (i, size) => [
        [0, size],
        [1 + i * 0.5, size],
        [1.7 + i * 0.5, 0.1],
        [2.6 + i * 0.5, size],
      ]),
      // Keep this short, because the screen is empty and the player is waiting.
      disappear: scene(
        0.5,
        [
          [0, 1],
          [0.5, 0],
        ],
        (_i, size) => popOut(0, size),
      ),
    };
  },
);

// Reveal of the prizes

const REVEAL = {
  Portrait: { badge: [361, 130], size: 1, text: [361, 270], prize: [361, 490], row: [361, 790] },
  // In landscape, the client shows this 163 units further left. The stack grows in both directions from its
  // first position, next to the prize.
  Landscape: { badge: [500, 76], size: 0.6, text: [740, 76], prize: [450, 400], row: [1000, 400] },
};

/**
 * The halo and the badge share a bone, so they grow together. The three badge pictures are
 * alternatives in one slot: it starts with the first, and the animations here don't switch it.
 */
const main = build(
  {
    halo: glow(160, '#f5c45166'),
    got_reward: emblem('confetti', 150),
    instant_prize: emblem('lightning', 150),
    final_prizes: emblem('crown', 150),
  },
  [
    { name: 'halo', bone: 'badge', size: [340, 340], pictures: ['halo'] },
    {
      name: 'Final_Prizes',
      bone: 'badge',
      size: [150, 150],
      pictures: ['got_reward', 'instant_prize', 'final_prizes'],
    },
    { name: 'text', size: [540, 130] },
  ],
  side => {
    const { badge: place, size, text: line } = REVEAL[side];
    const scene = (length, badge, text, events) =>
      animation(length, { badge: { at: place, size: badge }, text: { at: line, size: text } }, {}, events);
    // The badge ends `appear` at `size`, breathes around it and shrinks from it, so the three
    // animations join without a jump. Use the same `size` in all of them. The text always has size
    // 1.
    return {
      appear: scene(2.57, popIn(0.3, size), popIn(0.7), { showBonus: 2.23 }),
      idle: scene(2.77, breathe(2.77, size), [1]),
      disappear: scene(2.6, popOut(2.1, size), popOut(1.9), { hidePrizes: 1.73, hide: 2.3 }),
    };
  },
);

/**
 * The keys become names of slots and animations, such as showPrizeCash, and the values select the
 * picture in prize().
 */
const KINDS = {
  Cash: 'money',
  TM: 'tm',
  Ticket: 'ticket',
  Random: 'randomprize',
  Level: 'cplevel',
  Offline: 'offlineprize',
};
const kinds = Object.keys(KINDS);
const plate = (w, h, fill, stroke) => rect(0, 0, w, h, 22, { fill }) + border(0, 0, w, h, 22, 3, { stroke });

/** Shows each prize large, and then moves it to the stack as a row. */
const prizeCard = build(
  {
    rays: rays(400),
    row: draw(500, 116, plate(500, 116, 'linear(#2a3a63, #1b2640)', '$gold@60')),
    ...merged(kinds.map(kind => ({ [kind]: prize(KINDS[kind], 220) }))),
  },
  [
    { name: 'rays', size: [560, 560], pictures: ['rays'] },
    ...kinds.map(kind => ({ name: kind, bone: 'prize', size: [220, 220], pictures: [kind] })),
    { name: 'text', bone: 'prize', size: [540, 130], at: [0, 170] },
    { name: 'row', size: [500, 116], pictures: ['row'] },
    ...kinds.map(kind => ({
      name: `small${kind}`,
      bone: 'row',
      size: [84, 84],
      at: [-188, 0],
      pictures: [kind],
    })),
    { name: 'textSmall', bone: 'row', size: [350, 100], at: [52, 0] },
  ],
  side => {
    const { prize: large, row } = REVEAL[side];
    const shown = [...popIn(0), [2.2, 1.06], [2.7, 0]];
    // The large prize stays in place until 2.2, and then shrinks on its way to the row until 2.7.
    // The row already pops in at 2.5, so the two overlap and the prize seems to turn into it.
    const bones = {
      rays: {
        at: large,
        size: shown,
        turn: [
          [0, 0],
          [2.7, -70],
        ],
      },
      prize: {
        at: [
          [2.2, ...large],
          [2.7, ...row],
        ],
        size: shown,
      },
      row: { at: row, size: popIn(2.5) },
    };
    // All kinds lie on top of each other on the same bones. Every animation must therefore set the
    // opacity of each kind, both large and small, so that only one is visible.
    const only = kind =>
      merged(kinds.map(each => ({ [each]: Number(each === kind), [`small${each}`]: Number(each === kind) })));
    const events = { moveAllShown: 2.23, startHide: 2.5, showBonus: 2.77 };
    return merged(kinds.map(kind => ({ [`showPrize${kind}`]: animation(3.8, bones, only(kind), events) })));
  },
);

// Choice of a random prize

const ICONS = { offline: 'offlineprize', rm: 'money', tm: 'tm', ticket: 'ticket', up: 'cplevel' };
/**
 * The order is that of ICONS. The pictures below pair these names with the values of ICONS by
 * index.
 */
const iconNames = Object.keys(ICONS).map(name => `card_${name}_onlyIcon`);
const CARD = [196, 252];
const PICK = {
  Portrait: {
    text: [361, 110],
    prize: [361, 190],
    middle: [361, 590],
    button: [361, 980],
    size: 1,
    large: 1.9,
    // Three columns and three rows. Card 4, in the middle, is at (361, 612).
    place: i => [145 + (i % 3) * 216, 340 + Math.floor(i / 3) * 272],
  },
  Landscape: {
    text: [557, 70],
    prize: [800, 280],
    middle: [300, 361],
    button: [800, 480],
    size: 0.95,
    large: 1.9,
    // Five cards above and four below. The lower row starts 103 units further right, which is half
    // a step, so its cards are centred below the gaps.
    place: i => (i < 5 ? [145 + i * 206, 260] : [248 + (i - 5) * 206, 520]),
  },
};
const cards = make => merged(times(9, make));

/**
 * The corner suits have the same margin of 24 on all sides: 196 - 24 - 22 = 150 for x, and 252 -
 * 24 - 22 = 206 for y. Change these offsets together with CARD.
 */
const back = draw(
  ...CARD,
  plate(...CARD, 'linear(#5433a3, #2f1a5e)', '$gold') +
    border(12, 12, 172, 228, 13, 2, { stroke: '$gold@35' }) +
    circle(98, 126, 54, { fill: '#00000033', stroke: '$gold@50', 'stroke-width': 2 }) +
    icon('ph:question-mark-bold', 62, 90, 72, { fill: 'linear(#ffe39a, #d99a2b)' }) +
    [...'shdc']
      .map((name, i) =>
        suit(name, 24 + (i % 2) * 126, 24 + Math.floor(i / 2) * 182, 22, { fill: '$gold@50' }),
      )
      .join(''),
);

/**
 * Within a card, the back comes after the face, icons and text, so that it hides them while it is
 * opaque. The coloured icon covers the grey one at the same position, and the grey one shows when
 * `shine` is 0. Later cards are drawn over earlier ones.
 */
const random = build(
  {
    back,
    face: draw(...CARD, plate(...CARD, 'linear(#2a3a63, #172038)', '#55668a')),
    rim: draw(...CARD, border(0, 0, ...CARD, 22, 5, { stroke: '#ffffff' })),
    rays: rays(400),
    ...merged(
      Object.values(ICONS).map((kind, i) => ({
        [iconNames[i]]: prize(kind, 180),
        [`${iconNames[i]}_gray`]: prize(kind, 112, 'gray'),
      })),
    ),
  },
  [
    { name: 'rays', size: [900, 900], pictures: ['rays'] },
    ...times(9, i =>
      [
        { name: `face_${i}`, size: CARD, pictures: ['face'] },
        { name: `rim_${i}`, size: CARD, pictures: ['rim'] },
        {
          name: `Card_icon_${i}`,
          size: [112, 112],
          at: [0, -46],
          pictures: iconNames.map(name => `${name}_gray`),
        },
        { name: `Card_icon_shine_${i}`, size: [112, 112], at: [0, -46], pictures: iconNames },
        { name: `textCard_${i}`, size: [172, 100], at: [0, 64] },
        { name: `back_${i}`, size: CARD, pictures: ['back'] },
        { name: `bounds_${i}`, size: CARD, box: true },
      ].map(slot => ({ ...slot, bone: `card${i}` })),
    ).flat(),
    ...SIDES.flatMap(side => [
      { name: `text${side}`, size: [680, 110] },
      { name: `textPrize${side}`, size: [side === 'Portrait' ? 660 : 540, 260] },
    ]),
    { name: 'buttonBg', bone: 'button', size: [400, 96] },
    { name: 'buttonBounds', bone: 'button', size: [440, 136], box: true },
  ],
  side => {
    const { text, prize: result, middle, button, size, large, place } = PICK[side];
    // The cards gather here for the shuffle. In landscape no card has this position: it is the
    // middle between the two rows, at half of the width of 1114.
    const centre = side === 'Portrait' ? place(4) : [557, 390];
    // Both orientations have their own text slots in the same skeleton, so each animation must
    // shrink those of the other one to 0.
    const other = SIDES.find(each => each !== side);
    // The width shrinks to 0 and grows again, which looks like a card turning over. The narrowest
    // moment is at time + 0.2.
    const flip = time => [
      [time, size, size],
      [time + 0.2, 0, size * 1.06],
      [time + 0.4, size, size],
    ];
    // Switches the back within a millisecond at time + 0.2, exactly when flip() has made the card
    // invisibly thin. Give both the same time, or the change will be visible.
    const swap = (time, from) => [
      [0, from],
      [time + 0.199, from],
      [time + 0.2, 1 - from],
    ];
    const both = keys => keys.map(([time, factor]) => [time, factor, factor]);
    /**
     * Returns an animation. `header` and `won` are the sizes of the header and of the prize with its parts.
     * `card` returns a card's bone and the opacity of its back, colour and rim.
     */
    const scene = (length, header, won, card, events) =>
      animation(
        length,
        {
          [`text${side}`]: { at: text, size: header },
          [`textPrize${side}`]: { at: result, size: won },
          [`text${other}`]: { at: text, size: [0] },
          [`textPrize${other}`]: { at: result, size: [0] },
          rays: { at: middle, size: won },
          button: { at: button, size: won },
          ...cards(i => ({ [`card${i}`]: card(i).bone })),
        },
        cards(i => ({
          [`back_${i}`]: card(i).back ?? 0,
          [`Card_icon_shine_${i}`]: card(i).shine ?? 1,
          [`rim_${i}`]: card(i).rim ?? 0,
        })),
        events,
        cards(i => ({ [`rim_${i}`]: '29dca0' })),
      );
    // Returns four keys from 4.1 to 5.0. Cards move out on even turns and return to the centre on
    // odd ones, with odd indexes to the right. Card 3 goes 128 units right and 8 up.
    const shuffle = i =>
      times(4, turn => [
        4.1 + turn * 0.3,
        centre[0] + (turn % 2 ? 0 : (i % 2 ? 1 : -1) * (110 + i * 6)),
        centre[1] + (turn % 2 ? 0 : (i - 4) * 8),
      ]);
    // Shows the chosen card with its rim in the middle and shrinks the others to nothing. It has
    // to match the last state of `choose_`, which the next two animations continue.
    const alone = (chosen, keys) => i =>
      i === chosen ? { bone: { at: middle, size: keys }, rim: 1 } : { bone: { at: place(i), size: [0] } };
    // In `appear`, the steps must not overlap: the last card has popped in at 1.34, all turn over
    // at 2.8, gather by 3.8, shuffle until 5.0 and are back by 6.21. `rotation` has only turns,
    // one full circle in 24 seconds, so it leaves the size and position of the rays to other
    // animations.
    return {
      appear: scene(6.67, popIn(0.2), [0], i => ({
        bone: {
          at: [
            [3.3, ...place(i)],
            [3.8, ...centre],
            ...shuffle(i),
            [5.2 + i * 0.07, ...centre],
            [5.65 + i * 0.07, ...place(i)],
          ],
          size: [...both(popIn(0.2 + i * 0.08, size)), ...flip(2.8)],
        },
        back: swap(2.8, 0),
      })),
      idle: scene(6.67, [1], [0], i => ({
        bone: {
          at: place(i),
          size: [
            [0, size],
            [1 + i * 0.15, size],
            [1.25 + i * 0.15, size * 1.05],
            [1.6 + i * 0.15, size],
          ],
        },
        back: 1,
      })),
      ...cards(chosen => ({
        [`choose_${chosen}`]: scene(
          4,
          popOut(0),
          popIn(2.8),
          i =>
            i === chosen
              ? {
                  bone: {
                    at: [
                      [2.4, ...place(i)],
                      [3, ...middle],
                    ],
                    size: [...flip(0.1), [2.4, size, size], [3, large, large]],
                  },
                  back: swap(0.1, 1),
                  rim: 1,
                }
              : {
                  bone: { at: place(i), size: [...flip(0.8), [2.2, size, size], [2.5, 0, 0]] },
                  back: swap(0.8, 1),
                  shine: 0,
                },
          { startRotation: 2.7, showCollectButton: 3.3 },
        ),
        [`idleTake_${chosen}`]: scene(5.6, [0], [1], alone(chosen, breathe(5.6, large))),
        [`disappear_${chosen}`]: scene(0.7, [0], popOut(0), alone(chosen, popOut(0.2, large)), {
          removeBg: 0.4,
        }),
      })),
      rotation: animation(24, { rays: { turn: times(5, i => [i * 6, -90 * i]) } }),
    };
  },
);

const skip = (fill, stroke) => flat(fill, { radius: 24, height: 80, stroke });
const forward = draw(36, 36, icon('ph:fast-forward-fill', 0, 0, 36));
/**
 * A strip of 8 × 64 that goes from transparent to 70% ink at the bottom. Both orientations use the
 * same picture.
 */
const fade = draw(8, 64, rect(0, 0, 8, 64, 0, { fill: 'linear($ink@0, $ink@70)' }));

export const bonusScenes = {
  animationBonusesBg: background,
  animationBonusesMain: main,
  animationBonusesPrize: prizeCard,
  animationBonusesMainRandom: random,
  animationBonusesSkip: buttonStates({
    up: skip('$panel', '$line'),
    down: skip('$line', '$line'),
    disabled: skip('$panel', '$edge'),
  }),
  animationBonusesSkipIcon: buttonStates({ up: forward, down: forward, disabled: forward }),
  animationBonusesButtonGet: raisedButton(faces.primary),
  animationBonusesFadePortrait: fade,
  animationBonusesFadeLandscape: fade,
};
