// The positions of seats at poker tables, for 2 to 10 seats and both orientations. Writes the rectangles that
// the layouts in resources/configs/move#poker read.

/**
 * Describes a seat: the centres of the avatar, of the bet's lowest chip and of the dealer button. `win` is
 * the position of winnings if the name of the hand would cover them at the bet's position.
 */
const place = (seat, bet, dealer, win = bet) => ({ seat, bet, dealer, win });

const UPRIGHT = {
  me: place([244, 898], [300, 728], [412, 834]),
  // These names are next to the plate, because a hand has a name for each board.
  top: place([360, 84], [332, 234], [464, 176], [500, 140]),
  low: place([80, 630], [190, 672], [184, 612]),
  // With few seats, there is space for the name of the hand above the bet slider.
  lowOfFew: place([80, 606], [190, 672], [184, 612]),
  middle: place([80, 374], [190, 356], [184, 402]),
  high: place([80, 236], [190, 296], [200, 236]),
  corner: place([88, 186], [192, 292], [184, 226], [226, 250]),
  // These winnings must be below three names of hands.
  shoulder: place([262, 80], [224, 240], [316, 207], [224, 296]),
};

const WIDE = {
  me: place([550, 574], [522, 426], [718, 466]),
  top: place([550, 72], [664, 140], [444, 136]),
  low: place([270, 487], [312, 421], [378, 500], [215, 409]),
  middle: place([78, 312], [175, 338], [180, 386], [171, 348]),
  middleOfSeven: place([78, 260], [175, 300], [180, 358], [171, 300]),
  corner: place([160, 118], [216, 245], [262, 190], [312, 170]),
  // The winnings of the two sides are on separate lines between the plates.
  shoulder: place([394, 72], [300, 196], [300, 112], [490, 100]),
  // Further out, so that there is space for a seat at the top.
  outer: place([336, 72], [270, 195], [240, 130], [435, 100]),
};

/**
 * The seats on the left by number of seats, from the player's own upwards. The right side is a mirror image,
 * unless `right` has other seats. An even number adds a seat at the top.
 */
const ORIENTATIONS = {
  PORTRAIT: {
    width: 720,
    places: UPRIGHT,
    sides: {
      2: [],
      3: [UPRIGHT.high],
      4: [UPRIGHT.high],
      5: [UPRIGHT.lowOfFew, UPRIGHT.corner],
      6: [UPRIGHT.lowOfFew, UPRIGHT.high],
      7: [UPRIGHT.low, UPRIGHT.middle, place([250, 100], [222, 286], [300, 227], [222, 296])],
      8: [UPRIGHT.low, UPRIGHT.middle, UPRIGHT.corner],
      9: [UPRIGHT.low, UPRIGHT.middle, UPRIGHT.corner, UPRIGHT.shoulder],
      // The bet slider needs the lower right corner, so the tenth seat is on the left.
      10: [
        place([78, 651], [190, 672], [176, 722], [190, 680]),
        place([78, 488], [218, 604], [178, 617], [232, 634]),
        place([78, 322], [190, 356], [184, 402]),
        place([92, 166], [192, 292], [185, 226], [192, 326]),
        UPRIGHT.shoulder,
      ],
    },
    tops: { 8: place([360, 84], [332, 234], [464, 176], [332, 296]) },
    right: {
      10: [place([80, 630], [190, 672], [184, 722]), UPRIGHT.middle, UPRIGHT.corner, UPRIGHT.shoulder],
    },
    // The positions of the board, the total pot, the logo and the pot's lowest chip, with the cards of the
    // board.
    middle: seats => ({
      ...(seats > 6
        ? { board: [360, 512], card: ['BoardTight', 80, 82], total: [360, 414], logo: [360, 318] }
        : { board: [360, 474], card: ['Normal', 92, 97], total: [360, 366], logo: [360, 268] }),
      pot: [seats === 10 ? 384 : 336, 606],
      // Three boards have smaller cards and need more space below.
      three: { card: ['BoardTight', 80, 82], pot: [seats === 10 ? 384 : 336, seats > 6 ? 650 : 626] },
    }),
  },
  LANDSCAPE: {
    width: 1100,
    places: WIDE,
    sides: {
      2: [],
      3: [WIDE.corner],
      4: [WIDE.middle],
      5: [WIDE.middle, WIDE.outer],
      6: [WIDE.low, WIDE.corner],
      7: [WIDE.low, WIDE.middleOfSeven, WIDE.outer],
      8: [WIDE.low, WIDE.middle, place([210, 112], [214, 245], [312, 176], [171, 259])],
      9: [WIDE.low, WIDE.middle, { ...WIDE.corner, win: [171, 265] }, WIDE.shoulder],
      10: [
        WIDE.low,
        WIDE.middle,
        place([140, 128], [175, 268], [233, 157], [171, 275]),
        { ...WIDE.outer, dealer: [240, 118], win: [233, 215] },
      ],
    },
    right: {
      5: [WIDE.middle, { ...WIDE.outer, win: [435, 141] }],
      7: [WIDE.low, WIDE.middleOfSeven, { ...WIDE.outer, win: [435, 141] }],
      9: [WIDE.low, WIDE.middle, { ...WIDE.corner, win: [171, 265] }, { ...WIDE.shoulder, win: [490, 141] }],
    },
    // Between two neighbours, there is no space next to the plate.
    tops: { 10: place([550, 72], [562, 190], [646, 140], [590, 212]) },
    // With a seat at the top, the pot and its label share one line. With few seats, the label is in the
    // middle.
    middle: seats => ({
      board: [550, 328],
      card: ['Normal', 92, 97],
      three: { card: ['BoardTight', 80, 82] },
      ...(seats % 2
        ? { total: [550, 235], logo: [550, 128], pot: [510, 173] }
        : {
            total: [seats < 6 ? 550 : 472, 234],
            logo: [550, seats === 10 ? 414 : 184],
            pot: [seats < 6 ? 672 : 600, 240],
          }),
    }),
  },
};

/** Returns the seats clockwise, starting with the player's own. */
function placesOf({ width, places, sides, right, tops }, seats) {
  const flip = ([x, y]) => [width - x, y];
  const mirror = ({ seat, bet, dealer, win }) => place(...[seat, bet, dealer, win].map(flip));
  const others = right[seats] ?? sides[seats];
  const top = sides[seats].length + others.length + 1 < seats ? [tops?.[seats] ?? places.top] : [];
  return [places.me, ...sides[seats], ...top, ...others.map(mirror).toReversed()];
}

const point = (id, [x, y], more = '') =>
  `<rect id="${id}" x="${Math.round(x)}" y="${Math.round(y)}" ${more}/>`;

/** True if a neighbour's cards or the emoji button are at the position of the second name of the hand. */
const isCramped = ([x, y], places) =>
  (x < 100 && y > 640) ||
  places.some(({ seat }) => Math.abs(seat[0] - x) < 150 && seat[1] > y && seat[1] - y <= 200);

/** True if the plate of the seat above would touch this seat's shown cards. */
const isClose = ([x, y], places) =>
  places.some(({ seat }) => Math.abs(seat[0] - x) < 100 && seat[1] < y && y - seat[1] < 172);

/** Returns how far the plate may cover the shown cards. Their values must stay visible. */
function sink([x, y], width, places) {
  // The jackpot and, in landscape, the menu button are above the corner seats.
  const [reach, end, most] = width > 720 ? [165, 157, 24] : [100, 207, 32];
  const corner = Math.min(x, width - x) < reach ? Math.min(end - y, most) : 0;
  // In landscape, the winnings of the lowest seats are directly above them.
  const winnings = width > 720 && y > 400 ? 8 : 0;
  return Math.max(isClose([x, y], places) ? 14 : 0, corner, winnings);
}

const STACK_LINE = 54;

/**
 * Returns the rectangles of a seat. Card backs are on the inner side of the avatar, and icons on the outer
 * side.
 */
function seatRects({ seat: [x, y], bet, dealer, win }, index, width, places) {
  const inward = x > width / 2 ? -1 : 1;
  // In landscape, the screen ends below the first name of the player's own hand. The pot's label is directly
  // below the first name of the opposite hand. So all their names share one line.
  const isAcross = width > 720 && places.length < 10 && x === width / 2 && index > 0;
  const inRow = isAcross || (index === 0 && width > 720);
  // If there is no space below, a name replaces the stack, so that it still belongs to a visible seat. In
  // landscape, the boards are directly below the upper seats.
  const isAboveBoard = width > 720 && y < 100;
  const isLow = x < 100 && y > 600;
  // In landscape, the buttons are directly below the last seats.
  const isAboveButtons = width > 720 && index > 0 && y > 400;
  const below = isAcross ? 87 : isAboveBoard ? 81 : isAboveButtons ? 82 : 84;
  // Three boards start directly below this.
  const further = isAboveBoard ? 109 : 114;
  // With three seats at the top, their winnings are directly below them.
  const lines =
    isCramped([x, y], places) || (isAboveBoard && places.length > 9)
      ? [below, STACK_LINE, further]
      : [below, further, isAboveBoard || isLow ? STACK_LINE : 144];
  const words = line => [x, y + lines[inRow ? 0 : line]];
  // With many seats, names must not cover the board or the neighbours. Directly next to them, a name is only
  // as wide as the plate, but it may have a second line.
  const isBetween = width > 720 ? isAboveBoard && places.length === 9 && x > 550 : y > 350 && y < 480;
  const isLimited = index > 0 && places.length > (width > 720 ? 5 : 6);
  const room = most => (isLimited ? `width="${most}"` : '');
  const ownBadge = [x + (width > 720 ? -104 : 104), y + 34];
  const points = {
    seat: [[x, y]],
    backs: [[x + inward * 44, y - 12]],
    // The player's own cards must leave space for their chips below the board.
    shown: [[x, y + (index > 0 ? sink([x, y], width, places) : inRow ? 6 : 0)]],
    note: [[x - inward * 60, y + 20]],
    style: [[x - inward * 44, y - 4]],
    // Without an avatar, icons are on the plate.
    marks: [[x - inward * 16, y + 12]],
    // The player's own cards cover the avatar. There are buttons next to the plate: on the left in portrait,
    // on the right in landscape.
    badge: [index === 0 ? ownBadge : [x - inward * 40, y - 34]],
    badgeOnPlate: [index === 0 ? ownBadge : [x - inward * 44, y + 12]],
    words0: [words(0), isLimited && isBetween ? 'width="152" height="54"' : room(190)],
    words1: [words(1), room(152)],
    words2: [words(2), room(152)],
    bet: [bet],
    win: [win],
    dealer: [dealer],
  };
  return `<rect id="${index}">${Object.entries(points)
    .map(([id, [at, more]]) => point(id, at, more))
    .join('')}</rect>`;
}

function tableRects([name, orientation], seats) {
  const { board, card, total, logo, pot, three } = orientation.middle(seats);
  const boardPoint = (id, [size, width, step]) => {
    const corner = [board[0] - (width + step * 4) / 2, board[1] - width * 0.7];
    return point(id, corner, `cardSize="${size}" padding="${step}"`);
  };
  return `<rect id="${name}_TEXAS_HOLDEM_${seats}">
    ${boardPoint('board', card)}${boardPoint('boards3', three.card)}${three.pot ? point('pot3', three.pot) : ''}${point('total', total)}${point('logo', logo)}${point('pot', pot)}
    ${placesOf(orientation, seats)
      .map((at, index, all) => seatRects(at, index, orientation.width, all))
      .join('')}
  </rect>`;
}

/**
 * Returns the arrangement of the seats. Amounts are on the inner side of their chips. The player's own seat
 * is drawn last, on top of the others.
 */
function arrangement(seats) {
  const places = Array.from({ length: seats }, (_, index) => index);
  const sides = places.map(index => (index > seats / 2 ? 'left' : 'right'));
  return `<tableSeats${seats} layoutSeats="${seats}" defaultSeat="0" seatPlaces="${places}"
    childIndexes="${[...places.slice(1), 0]}" chipsDirection="${sides}"/>`;
}

const COUNTS = [2, 3, 4, 5, 6, 7, 8, 9, 10];

export const tablePlaces = `<config>
  <configs><tableLayout><TEXAS_HOLDEM>${COUNTS.map(arrangement).join('')}</TEXAS_HOLDEM></tableLayout></configs>
  <tablelayout>
    ${Object.entries(ORIENTATIONS)
      .flatMap(entry => COUNTS.map(seats => tableRects(entry, seats)))
      .join('')}
  </tablelayout>
</config>`;
