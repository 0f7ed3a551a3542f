// The lobby: header, tiles of the home page, rows of the lists, and filters.
import { card } from '../kit/cards.mjs';
import { buttonStates, flat } from '../kit/controls.mjs';
import { border, circle, group, icon, path, rect, text } from '../kit/shapes.mjs';
import { draw, numbered } from '../kit/skins.mjs';
import { choices } from '../system_mobile/choices.mjs';

/**
 * Calls make with 0 up to count - 1. A count of 0 gives an empty list.
 */
const times = (count, make) => Array.from({ length: count }, (_, index) => make(index));
const same = picture => buttonStates({ up: picture, down: picture, disabled: picture });
const picture = (name, size, fill) => draw(size, size, icon(`ph:${name}`, 0, 0, size, { fill }));
const shadowed = body => group(body, { filter: 'shadow(0 5 10 #00000080)' });

/**
 * The disabled state looks like the normal one. All states get the same options, so the outline
 * and the corners do not change on a press.
 */
const surface = (up, down, options) =>
  buttonStates({ up: flat(up, options), down: flat(down, options), disabled: flat(up, options) });
/**
 * Both lobbyCard and filterSwitch use this object, so a change here affects the two of them.
 */
const rowCard = surface('linear(#1d2946, #172038)', 'linear(#24325a, #1c2747)', {
  stroke: '$edge',
  height: 112,
});

/**
 * Here x and y are the centre of the card. Read from right to left, the transform moves the card's
 * middle to the origin, turns it there, then puts it in place. The 0.7 is half of a height of 1.4
 * widths, so a card of width 80 is moved by -40 and -56. The string "Js" splits into J and s, so a
 * rank must be a single character: "10h" would give rank 1 and suit 0.
 */
export const playingCard = ([rank, suit], x, y, w, turn) =>
  group(shadowed(card(rank, suit, w)), {
    transform: `translate(${x} ${y}) rotate(${turn}) translate(${-w / 2} ${-w * 0.7})`,
  });

/**
 * The cards are separated by single spaces, and x and y are the middle of the row. Later cards
 * cover earlier ones.
 */
export const fan = (cards, x, y, w, step, turn) =>
  cards
    .split(' ')
    .map((each, index, { length }) => {
      // The distance from the middle of the row, counted in cards. Four cards give -1.5, -0.5, 0.5
      // and 1.5, and a single card gives 0, so it stands upright.
      const off = index - (length - 1) / 2;
      // The square makes the outer cards sink more than the inner ones, which forms the arc. For
      // four cards of width 48, the outer ones drop by 2.25 * 48 * 0.04 = 4.32 pixels and the
      // inner ones by 0.48. With a turn of 11, the outer cards lean by 16.5 degrees.
      return playingCard(each, x + off * step, y + off * off * w * 0.04, w, off * turn);
    })
    .join('');

/**
 * There is no cx, so the ellipse is centred on x 0, and the callers move the whole group. The last
 * argument is a string of raw attributes, not an object as in the other shapes.
 */
const oval = (y, rx, ry, more) => `<ellipse cy="${y}" rx="${rx}" ry="${ry}" ${more}/>`;
/**
 * Returns how far the front edge of the chip's top face lies below its centre at a given x, from
 * the equation of an ellipse with radii 38 and 15. Beyond -38 or 38 the result is NaN, which would
 * break the path.
 */
const rim = x => 15 * Math.sqrt(1 - (x / 38) ** 2);
/**
 * The side wall is 9 high and follows the front half of the ellipse. Its upper edge is a straight
 * line, which the top face must cover. The radii 38 and 15 must stay the same here, in rim and in
 * the top face.
 */
const SIDE = 'M-38 0v9a38 15 0 0 0 76 0v-9z';

/**
 * The chip is drawn around its own origin, with the centre of the top face at (0, 0).
 */
function chip(index, colour) {
  // Odd chips have three stripes and even chips two, so the stripes of neighbours do not line up.
  // Each stripe is 9 wide and follows the rim with straight edges. The one at -30 starts at a
  // depth of 9.2 and reaches 12.5 at -21.
  const stripes = (index % 2 ? [-30, -5, 21] : [-19, 9]).map(at =>
    path(`M${at} ${rim(at)}L${at + 9} ${rim(at + 9)}v9L${at} ${rim(at) + 9}z`, { fill: '#dfe5f2' }),
  );
  // The dashes go evenly round the ring: its circumference is about 145.5, and six times 9 + 15.2
  // is 145.2. If the radii change, the dash lengths must change too, or a broken dash appears
  // where the ring closes.
  const top =
    oval(0, 38, 15, `fill="${colour}"`) +
    oval(0, 32, 12, 'fill="none" stroke="#fff" stroke-width="4" stroke-dasharray="9 15.2"') +
    oval(0, 20, 7, 'fill="#ffffff44"');
  // The order matters. The second copy of the wall darkens the colour by a third, the stripes come
  // after it so that they stay bright, and the top face comes last to hide the straight upper edge
  // of the wall.
  const body = path(SIDE, { fill: colour }) + path(SIDE, { fill: '#00000055' }) + stripes.join('') + top;
  // Each chip is 11 higher than the one below, and the wall is 9 high, so a thin edge of the lower
  // chip's face stays visible. The remainder shifts the chips sideways by -1, 0 and 1 in turn,
  // which makes the pile look uneven.
  return group(body, { transform: `translate(${(index % 3) - 1} ${-index * 11})` });
}

export const [RED, BLUE, YELLOW] = ['#d8434f', '#2f6fd6', '#e0a530'];
/**
 * The position is that of the lowest chip, and the stack grows upwards from it. With 7 chips at y
 * 104, the highest face is centred at 104 - 66 = 38. Chips are drawn from the bottom up, so each
 * covers the one below. The scale changes the size but not the position.
 */
export const stack = (x, y, count, colour, scale = 1) =>
  group(oval(12, 44, 17, 'fill="#00000055"') + times(count, index => chip(index, colour)).join(''), {
    transform: `translate(${x} ${y}) scale(${scale})`,
  });
export const golden = (name, x, y, size) =>
  shadowed(icon(`ph:${name}`, x, y, size, { fill: 'linear(#ffe39a, #d99a2b)' }));
export const glint = (x, y, size) => icon('ph:star-four-fill', x, y, size, { fill: '#ffe9ad' });

/** Returns a picture for the lower right corner of a banner. Its corner has the same rounding. */
const art = (w, h, ...parts) =>
  draw(
    w,
    h,
    `<clipPath id="corner">${rect(-40, -40, w + 40, h + 40, 20)}</clipPath>` +
      group(
        times(3, ring => circle(w - 70, h - 30, 50 + ring * 38, { fill: '#ffffff0a' })).join('') +
          parts.join(''),
        { 'clip-path': 'url(#corner)' },
      ),
  );

/**
 * The light colour must be written as # and six digits, because 00 is appended to make its
 * transparent end. A palette name such as $gold would not work here.
 */
function banner(dark, light) {
  // The shade lies over both backgrounds but under the border, so a press lightens the surface and
  // leaves the border as it is.
  const face = shade =>
    draw(
      328,
      160,
      rect(0, 0, 328, 160, 20, { fill: dark }) +
        rect(0, 0, 328, 160, 20, { fill: `radial(.9 1 1, ${light}, ${light}00)` }) +
        rect(0, 0, 328, 160, 20, { fill: shade }) +
        border(0, 0, 328, 160, 20, 2, { stroke: '#ffffff1a' }),
      { slice: [22, 22, 22, 22] },
    );
  return buttonStates({ up: face('#ffffff00'), down: face('#ffffff1a'), disabled: face('#00000060') });
}

/**
 * The fan is centred at x 75 of a canvas 150 wide. Hands with more cards need a smaller step: four
 * cards with step 22 reach 33 + 24 = 57 to each side before they are turned.
 */
const hand = (cards, step) => same(draw(150, 100, fan(cards, 75, 46, 48, step, 11)));

/**
 * The parameter mark is a finished drawing and hides the function of the same name inside this
 * body. The first shape is the shadow, the same pill placed 3 lower, so the canvas must be higher
 * than the 60 of the pill.
 */
const seats = (fill, stroke, mark = '') =>
  same(
    draw(
      96,
      64,
      rect(0, 3, 96, 60, 30, { fill: '#00000055' }) +
        rect(0, 0, 96, 60, 30, { fill }) +
        border(0, 0, 96, 60, 30, 3, { stroke }) +
        mark,
    ),
  );
/**
 * The offsets centre the icon on the pill of seats: 33 + 30 + 33 is 96, and 15 + 30 + 15 is 60.
 */
const mark = (name, fill) => icon(`ph:${name}`, 33, 15, 30, { fill });

/**
 * The first colour is for the plate behind the status and the second for its progress bar. Each
 * key is used in two skin names, such as statusPaused and statusBarPaused.
 */
const STATUS_COLOURS = {
  Announced: ['$skyTint', '$sky'],
  Registering: ['$mintTint', '$mint'],
  LateRegistration: ['$goldTint', '$gold'],
  Progress: ['$panel2', '$pale'],
  Paused: ['$skyTint', '$sky'],
  Completed: ['$panel2', '$dim'],
  Canceled: ['$panel2', '$dim'],
  Bubble: ['$coralTint', '$coral'],
  InPrizes: ['$goldTint', '$gold'],
};
/**
 * Ten steps need eleven pictures, because both the empty and the full bar are included.
 */
const BAR_STATES = 10;
/**
 * The canvas stays 128 wide in every state and only the bar grows, so the pictures line up when
 * they are swapped. State 3 is 38.4 wide, and state 0 has no width and looks empty.
 */
const statuses = Object.entries(STATUS_COLOURS).flatMap(([name, [plate, fill]]) => [
  [`status${name}`, flat(plate, { radius: 12, height: 32 })],
  [
    `statusBar${name}`,
    numbered(
      times(BAR_STATES + 1, state => draw(128, 5, rect(0, 0, (128 * state) / BAR_STATES, 5, 2.5, { fill }))),
    ),
  ],
]);

/**
 * The module tournament.mjs takes the first picture of homePlum for its bonus, so changes to that
 * banner show there too. In lobbyPeek, both shapes reach below the canvas of 64, so just the upper
 * corners look round, and the offset of 2 between them leaves a thin line along the top.
 */
export const lobby = {
  lobbyLogo: draw(160, 48, text('TOVRA', 0, 38, 40, { spacing: 0.16 })),
  lobbyBalance: surface('$panel', '$line', { radius: 24 }),
  lobbyBalanceIcon: buttonStates({
    up: picture('eye-fill', 32, '$dim'),
    down: picture('eye-fill', 32, '$text'),
    disabled: picture('eye-fill', 32, '$line'),
    selected: picture('eye-slash-fill', 32, '$dim'),
    selectedDown: picture('eye-slash-fill', 32, '$text'),
  }),
  lobbySide: draw(
    12,
    8,
    rect(0, 0, 12, 8, 0, { fill: '#0a0f1c' }) + rect(10, 0, 2, 8, 0, { fill: '$edge' }),
    { slice: [2, 4, 2, 4] },
  ),
  lobbyCard: rowCard,
  lobbyPeek: draw(
    72,
    64,
    rect(0, 0, 72, 100, 28, { fill: '$line' }) + rect(0, 2, 72, 100, 28, { fill: '$panel' }),
    { slice: { x: [30, 42], y: [32, 60] } },
  ),
  lobbyHint: same(flat('#ffffff00')),
  lobbyHintArrow: draw(
    112,
    40,
    rect(0, 0, 112, 40, 20, { fill: '$panel' }) + icon('ph:caret-down-bold', 42, 6, 28, { fill: '$dim' }),
  ),

  homeEmerald: banner('#0a3a3a', '#1fa98c'),
  homeOcean: banner('#122655', '#2f7be0'),
  homeAmber: banner('#43220f', '#d9822b'),
  homePlum: banner('#2f1a5e', '#c2457a'),
  homeCash: same(art(250, 162, fan('As Kh', 156, 92, 76, 56, 18), stack(50, 128, 4, RED, 0.8))),
  homeTournaments: same(
    art(
      250,
      162,
      golden('trophy-fill', 84, 16, 140),
      stack(66, 136, 3, RED, 0.8),
      glint(50, 40, 24),
      glint(222, 10, 18),
    ),
  ),
  homeSitAndGo: same(
    art(250, 162, playingCard('Js', 96, 92, 80, -14), golden('timer-fill', 108, 22, 128), glint(16, 90, 22)),
  ),
  homeChips: same(
    art(
      250,
      160,
      stack(190, 104, 7, YELLOW),
      stack(114, 112, 4, BLUE),
      stack(166, 126, 2, RED),
      glint(94, 20, 24),
    ),
  ),
  homeHoldem: hand('Ah As', 30),
  homeOmaha: hand('Kc Kd Qs Jh', 22),
  homeShortDeck: hand('6s 9h', 30),
  homeDraw: hand('7s 7h 7d', 25),

  tableOval0: seats('linear(#13705f, $felt2)', '$mint2'),
  tableOval1: seats('$panel2', '#55668a'),
  tableOval2: seats('$goldTint', '$gold2', mark('lightning-fill', '$gold')),
  tableOval3: seats('$skyTint', '#3f7fd0', mark('stack-fill', '$sky')),
  /** The client tints this with the operator's colour for the row. */
  tileRim: same(flat('#ffffff12', { stroke: '#ffffffb0' })),
  ...Object.fromEntries(statuses),

  filterForward: same(picture('caret-right-bold', 28, '$dim')),
  filterReset: same(picture('arrow-counter-clockwise-bold', 32, '$text')),
  filterSwitch: rowCard,
  filterSwitchOff: choices.switchOff,
  filterSwitchOn: choices.switchOn,
  filterSwitchThumb: choices.switchThumb,
  filterValue: surface('#ffffff00', '#ffffff14', { radius: 14 }),
};
