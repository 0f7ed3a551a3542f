// Where the seats of a poker table stand, for every number from 2 to 10 and both orientations, in the units of the
// design box. This writes the rectangles that the layouts of resources/configs/move#poker read.

/**
 * The centre of the avatar, the centre of the bet's lowest chip, the centre of the dealer's button, and where winnings
 * lie if the name of the hand is in the bet's way.
 */
const place = (seat, bet, dealer, win = bet) => ({ seat, bet, dealer, win });

const UPRIGHT = {
  me: place([244, 898], [300, 728], [412, 834]),
  // Beside the plate, as a hand has a name for each board.
  top: place([360, 84], [332, 234], [464, 176], [500, 140]),
  low: place([80, 630], [190, 672], [184, 612]),
  // With few seats there is room to keep the name of the hand above the dial.
  lowOfFew: place([80, 606], [190, 672], [184, 612]),
  middle: place([80, 374], [190, 356], [184, 402]),
  high: place([80, 236], [190, 296], [200, 236]),
  corner: place([88, 186], [192, 292], [184, 226], [226, 250]),
  // Three names of hands end above its winnings.
  shoulder: place([262, 80], [224, 240], [316, 207], [224, 296]),
};

const WIDE = {
  me: place([550, 574], [522, 426], [718, 466]),
  top: place([550, 72], [664, 140], [444, 136]),
  low: place([270, 487], [312, 421], [378, 500], [215, 409]),
  middle: place([78, 312], [175, 338], [180, 386], [171, 348]),
  middleOfSeven: place([78, 260], [175, 300], [180, 358], [171, 300]),
  corner: place([160, 118], [216, 245], [262, 190], [312, 170]),
  // The winnings of both sides have lines of their own between the two plates.
  shoulder: place([394, 72], [300, 196], [300, 112], [490, 100]),
  // Further out, to leave the middle to a seat at the top.
  outer: place([336, 72], [270, 195], [240, 130], [435, 100]),
};

/**
 * By the number of seats: the places on the left from the player's own upwards. The right side mirrors them, unless
 * `right` names others; an even number has one more at the top.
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
      // The dial takes the lower right corner, so the tenth seat is on the left.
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
    // The middle of the board with its cards, of the label of the whole pot, of the logo, and of the pot's lowest chip.
    middle: seats => ({
      ...(seats > 6
        ? { board: [360, 512], card: ['BoardTight', 80, 82], total: [360, 414], logo: [360, 318] }
        : { board: [360, 474], card: ['Normal', 92, 97], total: [360, 366], logo: [360, 268] }),
      pot: [seats === 10 ? 384 : 336, 606],
      // Three boards are smaller, and reach further down.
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
    // Between two neighbours there is no room beside the plate.
    tops: { 10: place([550, 72], [562, 190], [646, 140], [590, 212]) },
    // A seat at the top leaves one line for the pot and its label. With few seats the label has the middle of it.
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

/** Clockwise from the player's own. */
function placesOf({ width, places, sides, right, tops }, seats) {
  const flip = ([x, y]) => [width - x, y];
  const mirror = ({ seat, bet, dealer, win }) => place(...[seat, bet, dealer, win].map(flip));
  const others = right[seats] ?? sides[seats];
  const top = sides[seats].length + others.length + 1 < seats ? [tops?.[seats] ?? places.top] : [];
  return [places.me, ...sides[seats], ...top, ...others.map(mirror).toReversed()];
}

const point = (id, [x, y], more = '') =>
  `<rect id="${id}" x="${Math.round(x)}" y="${Math.round(y)}" ${more}/>`;

/** Whether a neighbour's cards, or the smile button, lie where a second name of the hand would hang. */
const isCramped = ([x, y], places) =>
  (x < 100 && y > 640) ||
  places.some(({ seat }) => Math.abs(seat[0] - x) < 150 && seat[1] > y && seat[1] - y <= 200);

/** Whether the plate of a neighbour above ends where shown cards would begin. */
const isClose = ([x, y], places) =>
  places.some(({ seat }) => Math.abs(seat[0] - x) < 100 && seat[1] < y && y - seat[1] < 172);

/** How far shown cards sink behind their plate: as far as their values stay in sight. */
function sink([x, y], width, places) {
  // Over the corners hang the jackpot and, on its side, the button of the side menu.
  const [reach, end, most] = width > 720 ? [165, 157, 24] : [100, 207, 32];
  const corner = Math.min(x, width - x) < reach ? Math.min(end - y, most) : 0;
  // Right above the lowest seats of a table on its side lie their winnings.
  const winnings = width > 720 && y > 400 ? 8 : 0;
  return Math.max(isClose([x, y], places) ? 14 : 0, corner, winnings);
}

const STACK_LINE = 54;

/** Backs lie on the side of the table, marks on the other. */
function seatRects({ seat: [x, y], bet, dealer, win }, index, width, places) {
  const inward = x > width / 2 ? -1 : 1;
  // On its side the screen ends below the first name of the player's hand, and the pot's label lies right below the first
  // of the seat across: the others join its line.
  const isAcross = width > 720 && places.length < 10 && x === width / 2 && index > 0;
  const inRow = isAcross || (index === 0 && width > 720);
  // Without room below, a name takes the line of the stack, so that one still reads whose hand it is: a table on its side
  // has its boards right there.
  const isAboveBoard = width > 720 && y < 100;
  const isLow = x < 100 && y > 600;
  // Right below the last seats on its side are the buttons.
  const isAboveButtons = width > 720 && index > 0 && y > 400;
  const below = isAcross ? 87 : isAboveBoard ? 81 : isAboveButtons ? 82 : 84;
  // Three boards begin right there.
  const further = isAboveBoard ? 109 : 114;
  // With three seats at the top, their winnings lie right there.
  const lines =
    isCramped([x, y], places) || (isAboveBoard && places.length > 9)
      ? [below, STACK_LINE, further]
      : [below, further, isAboveBoard || isLow ? STACK_LINE : 144];
  const words = line => [x, y + lines[inRow ? 0 : line]];
  // Where many sit, a name keeps off the board and the neighbours. Right beside them it is no wider than the plate, and
  // may take a second line.
  const isBetween = width > 720 ? isAboveBoard && places.length === 9 && x > 550 : y > 350 && y < 480;
  const isLimited = index > 0 && places.length > (width > 720 ? 5 : 6);
  const room = most => (isLimited ? `width="${most}"` : '');
  const ownBadge = [x + (width > 720 ? -104 : 104), y + 34];
  const points = {
    seat: [[x, y]],
    backs: [[x + inward * 44, y - 12]],
    // The player's own cards leave his chips room below the board.
    shown: [[x, y + (index > 0 ? sink([x, y], width, places) : inRow ? 6 : 0)]],
    note: [[x - inward * 60, y + 20]],
    style: [[x - inward * 44, y - 4]],
    // Where no avatar is shown, marks stand on the plate.
    marks: [[x - inward * 16, y + 12]],
    // The player's own cards cover the avatar. Beside the plate are buttons: upright on the left, else on the right.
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

/** Amounts stand on the side of the chips that faces the middle. The player's own seat is drawn last. */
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
