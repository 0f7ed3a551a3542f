import { expect, test } from 'vitest';
import { tablePlaces } from '../art/configs/tablePlaces.mjs';

type Point = [x: number, y: number];
type Box = [left: number, top: number, right: number, bottom: number];

/**
 * The largest area that each element can cover, relative to its position. Based on the table's styles and
 * layouts.
 */
const SIZES = {
  avatar: [-42, -46, 42, 26],
  plate: [-74, 26, 74, 90],
  backs: [-30, -28, 30, 28],
  style: [-18, -18, 18, 18],
  luck: [-16, -62, 16, -30],
  shown: [-74, -61, 74, 26],
  words: [-76, 87, 76, 108],
  longWords: [-100, 87, 100, 114],
  secondWords: [-52, 3, 52, 24],
  ownCards: [-114, -137, 114, 26],
  ownPlate: [-98, 26, 98, 90],
  dealer: [-18, -18, 18, 18],
  chips: [-20, -28, 20, 20],
  bet: [20, -15, 134, 15],
  win: [20, -17, 142, 17],
  pot: [20, -14, 142, 14],
  total: [-100, -22, 100, 22],
  /** The cap, which is an additional line on landscape tables. */
  cap: [-90, -45, 90, -22],
  shortCap: [-70, -45, 70, -22],
} satisfies Record<string, Box>;

const pointsIn = (xml: string): Record<string, Point> =>
  Object.fromEntries(
    [...xml.matchAll(/id="(\w+)" x="(\d+)" y="(\d+)"/g)].map(([, id, x, y]) => [id, [Number(x), Number(y)]]),
  );

function box(size: keyof typeof SIZES, [x, y]: Point = [NaN, NaN], leftwards = false): Box {
  const [left, top, right, bottom] = SIZES[size];
  return [x + (leftwards ? -right : left), y + top, x + (leftwards ? -left : right), y + bottom];
}

/** Moves a box into the table, as the client does with the names of hands. */
function within(width: number, [left, top, right, bottom]: Box): Box {
  const shift = Math.max(0, -left) - Math.max(0, right - width);
  return [left + shift, top, right + shift, bottom];
}

/** True if two boxes overlap. Small overlaps are allowed, because all elements have rounded corners. */
const meet = (a: Box, b: Box) =>
  Math.min(a[2], b[2]) - Math.max(a[0], b[0]) > 3 && Math.min(a[3], b[3]) - Math.max(a[1], b[1]) > 3;

function clashes(things: Record<string, Box[]>): string[] {
  const all = Object.entries(things);
  return all.flatMap(([name, boxes], at) =>
    all
      .slice(at + 1)
      .filter(([, others]) => boxes.some(one => others.some(other => meet(one, other))))
      .map(([other]) => `${name} / ${other}`),
  );
}

const tables = tablePlaces.split(/<rect id="(?=PORTRAIT|LANDSCAPE)/).slice(1);

test.each(tables.map(xml => [xml.slice(0, xml.indexOf('"')), xml]))('nothing overlaps at %s', (id, xml) => {
  const [middle = '', ...rest] = xml.split(/<rect id="\d">/);
  const [{ board, total, pot }, places] = [pointsIn(middle), rest.map(pointsIn)];
  const [x = 0, y = 0] = board ?? [];
  const step = Number(/padding="(\d+)"/.exec(middle)?.[1]);
  const always: Record<string, Box[]> = {
    board: [[x, y, x + step * 5 - 5, y + step * 1.35]],
    total: [box('total', total)],
  };
  // Winning cards are raised.
  const lifted: Record<string, Box[]> = { board: [[x, y - 8, x + step * 5 - 5, y + step * 1.35]] };
  // With ten players, long bets leave less space for the cap.
  if (id.startsWith('LANDSCAPE')) always['cap'] = [box(places.length < 10 ? 'cap' : 'shortCap', total)];
  // The lower board may cover the upper one, except for its card values.
  const boards: Record<string, Box[]> = { 'two boards': [[x + 4, y - 34, x + step * 5 - 9, y + 90]] };
  const chips = (kind: 'bet' | 'win', index: number) => [
    box('chips', places[index]![kind]),
    box(kind, places[index]![kind], index > places.length / 2),
  ];
  const betting: Record<string, Box[]> = { pot: [box('chips', pot), box('pot', pot)] };
  const showDown: Record<string, Box[]> = {};
  places.forEach(({ seat, shown, backs, dealer }, index) => {
    const own = [box('ownCards', shown), box('ownPlate', seat)];
    always[`dealer ${index}`] = [box('dealer', dealer)];
    betting[`seat ${index}`] = index
      ? [box('avatar', seat), box('luck', seat), box('plate', seat), box('backs', backs)]
      : own;
    betting[`bet ${index}`] = chips('bet', index);
    showDown[`seat ${index}`] = index ? [box('shown', shown), box('plate', seat)] : own;
    showDown[`words ${index}`] = [box('words', seat)];
  });
  const wins = places.flatMap(({ seat, words1 }, index) => {
    const words = within(id.startsWith('PORTRAIT') ? 720 : 1100, box('longWords', seat));
    const win = { [`win ${index}`]: chips('win', index) };
    return [
      clashes({ ...always, ...lifted, ...showDown, ...win }),
      clashes({ 'long words': [words], ...win }),
      clashes({ ...boards, ...win }),
      clashes({ 'second words': [box('secondWords', words1)], ...win }),
    ].flat();
  });
  // The longest names of hands, if their width is not limited.
  const names = places.flatMap(({ words0: [x, y] = [0, 0] }, index) => {
    const [, width = 254, height = 28] =
      /"words0"[^>]* width="(\d+)"(?: height="(\d+)")?/.exec(rest[index]!) ?? [];
    const half = Number(width) / 2;
    const name = within(id.startsWith('PORTRAIT') ? 720 : 1100, [x - half, y, x + half, y + Number(height)]);
    const others = { ...showDown, [`seat ${index}`]: [], [`words ${index}`]: [] };
    return clashes({ board: always['board']!, ...others, [`name ${index}`]: [name] });
  });
  const seconds = places.flatMap(({ words0, words1 }, index) => {
    // On the same line, the names adjust to each other.
    if (words0?.[1] === words1?.[1]) return [];
    return clashes({
      ...showDown,
      [`seat ${index}`]: [],
      [`second words ${index}`]: [box('secondWords', words1)],
    });
  });
  const lines = places.flatMap(({ words0, words1, words2 }, index) => {
    const [first = 0, second = 0, third = 0] = [words0, words1, words2]
      .map(at => at?.[1] ?? 0)
      .toSorted((a, b) => a - b);
    const isFree = second - first >= 27 && third - second >= 27;
    return isFree || first === third ? [] : [`names of hands at ${index}`];
  });
  // The icon for the playing style must be visible while the player has cards.
  const styles = places
    .slice(1)
    .flatMap(({ backs, style }) => clashes({ backs: [box('backs', backs)], style: [box('style', style)] }));
  // The jackpot is in the corner, and it must not cover a winner's cards.
  const jackpot: Box = id.startsWith('PORTRAIT') ? [8, 86, 172, 126] : [100, 4, 264, 44];
  const winners = places
    .slice(1)
    .flatMap(({ shown: [x, y] = [0, 0] }, index) =>
      clashes({ jackpot: [jackpot], [`winner ${index + 1}`]: [box('shown', [x, y - 8])] }),
    );
  const all = [
    ...clashes({ ...always, ...betting }),
    ...wins,
    ...names,
    ...seconds,
    ...lines,
    ...styles,
    ...winners,
  ];
  expect([...new Set(all)]).toEqual([]);
});
