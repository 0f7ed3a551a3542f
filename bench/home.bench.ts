/*
 * Measures the drawing of the home part in the running client. One visit gives the highest number
 * of draws in a frame while the banners change and while the jackpot reels roll, and then the
 * number of banner moves behind an open table. The three rows share this visit through a stored
 * promise, and each divides its own number by a fixed bound.
 */
import { informationXml } from '../practice/promotions/jackpots';
import { runFirst } from '../tests/browser/drawing';
import { atTable, sitDown } from '../tests/journeys/atTable';
import { play } from '../tests/journeys/driver/play';
import type { Player } from '../tests/journeys/driver/Player';
import { APPLICATION, atRest } from '../tests/journeys/logIn';
import type { FigureRow } from './measure';
import { installMeters } from './meters';

const MOST_DRAWS = 30;
/** Long enough for several changes of the banners and jackpots, in milliseconds. */
const WATCH = 16_000;

/** Counts how often the widgets of the home page move their banners. */
const COUNT_MOVES = `
  globalThis.moves = 0;
  for (const [widget, name] of [[news, 'placeBanners'], [jackpots, 'showJackpot']]) {
    const move = widget[name];
    widget[name] = (...values) => (moves++, move.apply(widget, values));
  }`;

/**
 * Searches the children in depth and keeps the two widgets as globals. COUNT_MOVES uses these
 * globals, so this must run first.
 */
const FIND_WIDGETS = `{
  const find = (node, name) => node.name === name ? node : node.children.map(child => find(child, name)).find(Boolean);
  globalThis.news = find(${APPLICATION}, 'newsPanel');
  globalThis.jackpots = find(${APPLICATION}, 'jackpotBadBeat');
}`;

async function visit() {
  const found = { home: 0, reels: 0, moves: 0 };
  const walk = async (player: Player) => {
    const { page } = player;
    const mostDraws = async (milliseconds: number) => {
      // Without emptying the list, the maximum would include frames from before this call.
      await page.evaluate(() => void (meters.frames.length = 0));
      await page.waitForTimeout(milliseconds);
      return page.evaluate(() => Math.max(...meters.frames.map(({ draws }) => draws)));
    };
    await atRest(player, '#quickSeat_holdem');
    await page.evaluate(FIND_WIDGETS);
    found.home = await mostDraws(WATCH);
    player.practice.switches.sendFrame(informationXml('j3', { amount: 48_210 }), { place: 'lobby' });
    found.reels = await mostDraws(3000);
    await player.tap('#interaction #buttonClose');
    await player.gone('#jackpotChance');
    await sitDown(player);
    // The counting starts only at the table, so moves on the visible home page do not count.
    await page.evaluate(COUNT_MOVES);
    await page.waitForTimeout(WATCH);
    found.moves = await page.evaluate<number>('moves');
  };
  const before = ({ page }: Player) => runFirst(page.context(), installMeters);
  await play(walk, { ...atTable({ seats: 2, house: {} }), before, takesPictures: false });
  return found;
}

/**
 * Holds the promise and not the result, so rows that ask during a visit do not start a second one.
 */
let measured: ReturnType<typeof visit> | undefined;

const row = (
  name: string,
  unit: string,
  key: 'home' | 'reels' | 'moves',
  bound: number,
  limit: number,
): FigureRow => ({
  name,
  unit,
  limit,
  figures: async () => [(await (measured ??= visit()))[key], bound],
});

/**
 * With a bound of 30 and a limit of 1, 30 draws pass and 31 do not. The last row has the limit 0,
 * so a single move already gives 1 / 1 and fails.
 */
export const figures: readonly FigureRow[] = [
  row('home part, carousel and jackpots moving / what is allowed', 'draws', 'home', MOST_DRAWS, 1),
  row('home part under rolling reels / what is allowed', 'draws', 'reels', MOST_DRAWS, 1),
  row('moves of the home part behind a table / one', 'moves', 'moves', 1, 0),
];
