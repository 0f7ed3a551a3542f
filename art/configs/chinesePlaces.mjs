// The positions of seats and rows at open-face tables, for two and three players and both orientations.
// Writes the rectangles of each seat, and the layout that reads them.
import { heightOf } from '../kit/cards.mjs';

const ROWS = { front: 3, middle: 5, back: 5 };

/**
 * Describes another player's seat. `seat` is the centre of the avatar, `centre` and `top` are the position of
 * the rows. `side` is -1 or 1 for seats at the left or right edge: their short row is at the outer side, and
 * the avatar is above the rest of that row. All other seats have the avatar next to the rows.
 */
const other = (seat, centre, top, side = 0) => ({ seat, centre, top, side });

const ORIENTATIONS = {
  PORTRAIT: {
    small: { width: 56, step: 59, pitch: 102 },
    own: {
      seat: [118, 500],
      centre: 360,
      top: 458,
      handTop: 876,
      dealer: [168, 478],
      ground: [0, 446, 720, 586],
    },
    others: {
      2: [other([118, 216], 360, 146)],
      3: [other([274, 62], 186, 154, -1), other([446, 62], 534, 154, 1)],
    },
    observed: other([118, 606], 360, 536),
  },
  LANDSCAPE: {
    small: { width: 52, step: 55, pitch: 98 },
    own: {
      seat: [408, 62],
      centre: 640,
      top: 36,
      handTop: 448,
      dealer: [457, 18],
      ground: [320, 0, 640, 712],
    },
    // In landscape, the player's own seat is further left if there is only one opponent.
    ownOfTwo: { seat: [328, 62], centre: 560, dealer: [377, 18], ground: [240, 0, 640, 712] },
    others: {
      2: [other([1010, 62], 1082, 162, 1)],
      3: [other([242, 62], 170, 162, -1), other([1040, 62], 1112, 162, 1)],
    },
    observed: other([408, 270], 640, 200),
  },
};

const LARGE = { width: 92, step: 98, pitch: 134 };
const DISCARD = { width: 46, pitch: 67 };

const rect = (id, [x, y, width = 0, height = 0]) =>
  `<rect id="${id}" x="${Math.round(x)}" y="${Math.round(y)}" width="${width}" height="${height}"/>`;

const spanOf = (count, { width, step }) => width + step * (count - 1);

function row(name, count, centre, top, cards) {
  const left = centre - spanOf(count, cards) / 2;
  return Array.from({ length: count }, (_, col) => [
    name + col,
    [left + cards.step * col, top, cards.width, heightOf(cards.width)],
  ]);
}

/** Returns the rectangles that every seat has. Labels are `labelTop` units below the top of their row. */
function common({ seat: [x, y], centre, top, side = 0 }, cards, labelTop, scores = 0) {
  const width = spanOf(5, cards);
  const centreOf = count => centre + (side * (width - spanOf(count, cards))) / 2;
  return [
    ['seat', [x, y]],
    ['note', [x - 60, y + 20]],
    ['badge', [x - 40, y - 34]],
    ['dead', [centre - width / 2 - 6, top - 6, width + 12, cards.pitch * 2 + heightOf(cards.width) + 12]],
    ...Object.entries(ROWS).flatMap(([name, count], index) => [
      ...row(name, count, centreOf(count), top + cards.pitch * index, cards),
      [
        `label${index}`,
        [centreOf(count) - (count === 5 ? scores / 2 : 0), top + cards.pitch * index + labelTop],
      ],
    ]),
  ];
}

function ownPlace(place) {
  const { centre, top, handTop, dealer, ground } = place;
  const [left, right] = [-1, 1].map(side => centre + (side * spanOf(5, LARGE)) / 2);
  const beside = [right - 46, top + 62];
  return [
    ...common(place, LARGE, 98),
    ...row('hand', 5, centre, handTop, LARGE),
    ...row('three', 3, centre, handTop, LARGE),
    ...[0, 1, 2, 3].map(index => [
      `discard${index}`,
      [left - 72, top + LARGE.pitch + DISCARD.pitch * index, DISCARD.width, heightOf(DISCARD.width)],
    ]),
    ...[0, 1, 2].flatMap(index => [
      [`button${index}`, [right + 8, top + 24 + LARGE.pitch * index, 80, 80]],
      [`score${index}`, [right + 4, top + 64 + LARGE.pitch * index]],
    ]),
    ['total', [centre - 48, handTop + 44]],
    ['clock', beside],
    ['chips', [centre + 100, handTop + 44]],
    ['dealer', dealer],
    ['ground', ground],
  ];
}

/** The width of the scores at the end of the line below a row. */
const SCORES = 78;

/**
 * Returns the rectangles of another player's seat. The names and scores of its rows share the lines below
 * them.
 */
function otherPlace(place, cards) {
  const { seat, centre, top, side } = place;
  const [x, y] = seat;
  const half = spanOf(5, cards) / 2;
  const height = heightOf(cards.width);
  const line = (cards.pitch - height) / 2;
  const free = side > 0 ? centre - half : centre + half - (side ? 2 : 1) * cards.step;
  return [
    ...common(place, cards, height + line - 13, SCORES),
    ['small', [x - 74, y + 26, 148, 42]],
    ...[0, 1, 2].map(index => [
      `score${index}`,
      [centre + half - (side > 0 && !index ? cards.step * 3 : 0), top + cards.pitch * index + height + line],
    ]),
    ['total', side ? [x + side * 80, y + 58] : [x - 54, y + 146]],
    ['clock', [free + cards.step, top + height / 2]],
    ['chips', [free + 24, top + height / 2 + 14]],
    ['dealer', [x + 50, y - 16]],
  ];
}

/**
 * Returns the positions of all seats: the player's own, the others, and the one that replaces the player's
 * own for viewers.
 */
function tableRects([name, { small, own, ownOfTwo, others, observed }], seats) {
  const places = [
    ownPlace({ ...own, ...(seats === 2 && ownOfTwo) }),
    ...[...others[seats], observed].map(place => otherPlace(place, small)),
  ];
  const written = places.map(
    (rects, index) => `<rect id="${index}">${rects.map(each => rect(...each)).join('')}</rect>`,
  );
  return `<rect id="${name}_OFC_PINEAPPLE_${seats}">${written.join('')}</rect>`;
}

/** Returns the order of the seats. The player's own seat is drawn last, on top of the others. */
function arrangement(seats) {
  const places = Array.from({ length: seats }, (_, index) => index);
  const { others, observed } = ORIENTATIONS.PORTRAIT;
  const sides = [...others[seats], observed].map(({ side }) => (side < 0 ? 'left' : 'right'));
  return `<tableSeats${seats} layoutSeats="${seats}" defaultSeat="0" seatPlaces="${places}" childIndexes="${[...places.slice(1), 0]}"
    chipsDirection="${places.map(() => 'right')}" scoresDirection="right,${sides.map(() => 'left')}" scoopDirection="right,${sides}"/>`;
}

const at = (id, target, inside = '') =>
  `<node box="tl"${target && ` target="${target}"`}><data id="${id}" path="@layoutId/@chinaIndex/#id" required="false"/>${inside}</node>`;

const each = (count, node) => Array.from({ length: count }, (_, index) => node(index)).join('');

/** A box "tl" without a size is a point. Its contents are positioned relative to this point. */
const seatLayout = `<layout id="ChineseSeat">
  ${at(
    'seat',
    '',
    `<node target="avatar|avatarDisabled|takeSeat" width="96" height="96"/>
    <node target="avatarEntity" width="92" height="92"/>
    <node target="throwableTargetBg" id="throwableAroundArea" align="t" pTop="-60" width="160" height="164"/>
    <node id="emojiAroundArea" width="120" height="120"/>
    <node target="timer" align="t" pTop="8" width="184" height="100"/>
    <node target="ballon" align="t" pTop="26" width="148" height="64"/>
    <node target="labelNick" box="as" align="tl" pTop="29" maxWidth="136" maxHeight="28"/>
    <node target="labelBalance" box="as" align="tl" pTop="55" width="132" height="31"/>
    <node id="gameStyleLeft" align="tl" pLeft="-62" pTop="-22" width="36" height="36"/>
    <node id="gameStyleRight" align="tl" pLeft="26" pTop="-50" width="36" height="36"/>
    <node enabler="this" target="gameStyleIcon" align="tl" pLeft="-44" pTop="-2" width="28" height="28"><data avatar="false"/></node>
    <node enabler="this" target="luckIcon" align="t" pTop="-62" width="32" height="32"><data avatar="true"/></node>
    <node enabler="this" target="luckIcon" align="t" pTop="-2" width="28" height="28"><data avatar="false"/></node>
    <node target="playerLevelEntity" align="tl" pLeft="-70" pTop="61" width="20" height="20"/>
    <node target="awardIcons.spots.0" align="tl" pLeft="59" pTop="71"/>`,
  )}
  ${at('note', '', '<node target="noteEntity" width="28" height="28"/>')}
  ${at('badge', '', '<node target="knockoutEntity" box="o"/>')}
  ${at('clock', '', '<node target="clocks.ring|clocks.seconds" width="80" height="80"/><node target="clocks.counter" box="as" minWidth="48" height="36"/>')}
  ${Object.entries(ROWS)
    .map(([name, count], index) => each(count, col => at(name + col, `cards.spots.rowHits.${index}.${col}`)))
    .join('')}
  ${each(5, col => at(`hand${col}`, `cards.spots.mainHits.${col}`))}
  ${each(3, col => at(`three${col}`, `cards.spots.threeCardHits.${col}`))}
  ${each(4, col => at(`discard${col}`, `cards.spots.discardHits.${col}`))}
  ${each(3, index => at(`button${index}`, `placement.buttons.${index}`))}
  ${each(3, index => at(`label${index}`, `results.combinations.${index}`))}
  ${each(3, index => at(`score${index}`, `results.rowScores.${index}`))}
  ${at('total', 'results.totalScore')}${at('small', 'cards.spots.smallCards')}${at('ground', 'cards.spots.ground')}${at('dead', 'crashHand')}${at('chips', 'chips')}
</layout>`;

const COUNTS = [2, 3];

export const chinesePlaces = `<config>
  <configs><tableLayout><OFC_PINEAPPLE>${COUNTS.map(arrangement).join('')}</OFC_PINEAPPLE></tableLayout></configs>
  <tablelayout>
    ${Object.entries(ORIENTATIONS)
      .flatMap(entry => COUNTS.map(seats => tableRects(entry, seats)))
      .join('')}
  </tablelayout>
  ${seatLayout}
</config>`;
