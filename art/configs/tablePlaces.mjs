// Where the seats of a poker table stand, for every number from 2 to 10 and both orientations, in the units of the
// design box. This writes the rectangles that the layouts of resources/configs/move#poker read.

/** The centre of the avatar, the centre of the bet's lowest chip, and the centre of the dealer's button. */
const place = (seat, bet, dealer) => ({ seat, bet, dealer });

const UPRIGHT = {
  me: place([244, 898], [268, 724], [200, 730]),
  top: place([360, 84], [332, 226], [464, 176]),
  low: place([80, 630], [190, 672], [200, 612]),
  middle: place([80, 374], [190, 366], [184, 424]),
  high: place([80, 236], [190, 296], [200, 236]),
  corner: place([88, 186], [192, 272], [190, 216]),
  shoulder: place([262, 80], [244, 216], [360, 196]),
};

const WIDE = {
  me: place([550, 582], [522, 423], [700, 452]),
  top: place([550, 68], [664, 172], [444, 136]),
  low: place([270, 500], [262, 424], [382, 510]),
  middle: place([78, 312], [190, 330], [180, 384]),
  corner: place([160, 118], [250, 240], [196, 254]),
  shoulder: place([400, 68], [344, 196], [296, 152]),
  // Further out, to leave the middle to a seat at the top.
  outer: place([336, 68], [330, 214], [436, 176]),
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
      5: [UPRIGHT.low, UPRIGHT.corner],
      6: [UPRIGHT.low, UPRIGHT.high],
      7: [UPRIGHT.low, UPRIGHT.middle, place([180, 140], [240, 276], [290, 212])],
      8: [UPRIGHT.low, UPRIGHT.middle, UPRIGHT.corner],
      9: [UPRIGHT.low, UPRIGHT.middle, UPRIGHT.corner, UPRIGHT.shoulder],
      // The dial takes the lower right corner, so the tenth seat is on the left.
      10: [
        place([78, 666], [190, 664], [176, 722]),
        place([78, 494], [190, 604], [292, 602]),
        place([78, 322], [190, 350], [184, 406]),
        place([92, 150], [190, 284], [186, 228]),
        UPRIGHT.shoulder,
      ],
    },
    right: { 10: [UPRIGHT.low, UPRIGHT.middle, UPRIGHT.corner, UPRIGHT.shoulder] },
    // The middle of the board with its cards, of the label of the whole pot, and of the logo.
    middle: seats =>
      seats > 6
        ? { board: [360, 512], card: ['BoardTight', 80, 82], total: [360, 414], logo: [360, 318] }
        : { board: [360, 474], card: ['Normal', 92, 97], total: [360, 352], logo: [360, 284] },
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
      7: [WIDE.low, place([84, 260], [196, 300], [190, 358]), WIDE.outer],
      8: [WIDE.low, WIDE.middle, place([210, 96], [290, 226], [322, 164])],
      9: [WIDE.low, WIDE.middle, WIDE.corner, WIDE.shoulder],
      10: [WIDE.low, WIDE.middle, place([140, 128], [204, 246], [262, 180]), WIDE.outer],
    },
    right: {},
    middle: seats => ({
      board: [550, 328],
      card: ['Normal', 92, 97],
      total: [550, 235],
      logo: [550, seats % 2 ? 138 : 424],
    }),
  },
};

/** Clockwise from the player's own. */
function placesOf({ width, places, sides, right }, seats) {
  const flip = ([x, y]) => [width - x, y];
  const mirror = ({ seat, bet, dealer }) => place(flip(seat), flip(bet), flip(dealer));
  const others = right[seats] ?? sides[seats];
  const top = sides[seats].length + others.length + 1 < seats ? [places.top] : [];
  return [places.me, ...sides[seats], ...top, ...others.map(mirror).toReversed()];
}

const point = (id, [x, y], more = '') =>
  `<rect id="${id}" x="${Math.round(x)}" y="${Math.round(y)}" ${more}/>`;

/** Backs lie on the side of the table, marks on the other. */
function seatRects({ seat: [x, y], bet, dealer }, index, width) {
  const inward = x > width / 2 ? -1 : 1;
  const points = {
    seat: [x, y],
    backs: [x + inward * 44, y - 12],
    note: [x - inward * 60, y + 20],
    // The player's own cards cover the avatar.
    badge: index === 0 ? [x + 104, y + 34] : [x - inward * 40, y - 34],
    bet,
    dealer,
  };
  return `<rect id="${index}">${Object.entries(points)
    .map(([id, at]) => point(id, at))
    .join('')}</rect>`;
}

function tableRects([name, orientation], seats) {
  const { board, card, total, logo } = orientation.middle(seats);
  const [size, cardWidth, step] = card;
  const corner = [board[0] - (cardWidth + step * 4) / 2, board[1] - cardWidth * 0.7];
  return `<rect id="${name}_TEXAS_HOLDEM_${seats}">
    ${point('board', corner, `cardSize="${size}" padding="${step}"`)}${point('total', total)}${point('logo', logo)}
    ${placesOf(orientation, seats)
      .map((at, index) => seatRects(at, index, orientation.width))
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
