// The built client at tables of the practice server, without draw calls.
import type { CDPSession } from 'playwright-core';
import { customTable } from '../practice/lobby/games';
import type { TableSettings } from '../practice/table/TableSettings';
import { runFirst } from '../tests/browser/drawing';
import { BUTTONS, holdHands, playTurn, tableOf, takeSeat } from '../tests/journeys/atTable';
import { play, type PlayOptions } from '../tests/journeys/driver/play';
import type { Player } from '../tests/journeys/driver/Player';
import { APPLICATION, atRest } from '../tests/journeys/logIn';
import { kept, withClass } from './kept';
import { NO_COMPILERS, type FigureRow } from './measure';
import { installMeters, type Frame } from './meters';

const SLOWED = 6;
const PLAY_MS = 60_000;
/**
 * The counts of hands after which repeat() measures: an early one as the base, and the last one.
 * VISITS works the same way.
 */
const HANDS = [50, 300] as const;
const VISITS = [2, 20] as const;

/**
 * Leaves one place for the measured player: for 6 seats, the keys are 1 to 5, each with a stack of
 * 50000.
 */
const housePlayers = (seats: number) =>
  Object.fromEntries(Array.from({ length: seats - 1 }, (_, index) => [index + 1, 500_00]));

const table = (index: number, seats: number, more: Partial<TableSettings> = {}) =>
  customTable({
    id: String(9001 + index),
    name: `Table ${index}`,
    seats,
    small: 10,
    big: 20,
    house: housePlayers(seats),
    ...more,
  });

/**
 * Plays in the built client with the meters installed, and returns what `act` returns. The
 * practice options are taken out of the others and merged, because spreading them with the rest
 * would replace the tables.
 */
async function measure<T>(
  tables: TableSettings[],
  act: (player: Player, devTools: CDPSession) => Promise<T>,
  { practice, ...options }: PlayOptions = {},
): Promise<T> {
  let found!: T;
  await play(
    async player => {
      await atRest(player, '#homeCash');
      found = await act(player, await player.page.context().newCDPSession(player.page));
    },
    {
      loggedIn: true,
      takesPictures: false,
      practice: { tables, times: { turn: 180_000 }, ...practice },
      before: ({ page }) => runFirst(page.context(), installMeters),
      ...options,
    },
  );
  return found;
}

/**
 * Opens a table by a message to the lobby, so that no table has to be found and tapped in the
 * list.
 */
function order(player: Player, name: string): void {
  const { id } = tableOf(player, name).settings;
  player.practice.switches.sendFrame(`<OpenTable id="${id}" mode="USD" type="SINGLE_TABLE"/>`, {
    place: 'lobby',
  });
}

async function openTable(player: Player, name: string): Promise<void> {
  order(player, name);
  await player.see(`#tableName ${name}`);
  await atRest(player, '#seatsBuilder');
}

/**
 * Empties the array in the page as well, so each call returns just the frames since the previous
 * one. Callers also use it to throw away the frames of their preparations.
 */
const takeFrames = ({ page }: Player): Promise<Frame[]> => page.evaluate(() => meters.frames.splice(0));

/** Returns the script time of each frame while the player calls at several tables with six seats. */
function playAt(count: number): Promise<number[]> {
  const tables = Array.from({ length: count }, (_, index) => table(index, 6));
  return measure(tables, async (player, devTools) => {
    // Hold the hands before any table opens, so that play starts at all tables together, after the
    // last seat is taken.
    const deals = tables.map(({ name }) => holdHands(player, name));
    for (const [index, { name }] of tables.entries()) {
      order(player, name);
      // One more mini table must appear for each order: at index 2, the wait ends when there are
      // three.
      await player.until('its mini table', async () => (await player.all('#miniTable')).length > index);
      await atRest(player, '#seatsBuilder');
      // Selects by position, so the tables must be opened one at a time in the order of `tables`.
      await player.page.evaluate(
        `${APPLICATION}.tablesSelector.select(${APPLICATION}.currentPage._deck.tables[${index}].network)`,
      );
      await player.see(`#tableName ${name}`);
      await takeSeat(player, 300);
    }
    for (const deal of deals) deal();
    const callFor = async (ms: number) => {
      // Looks for the button about once a second. It may be missing, because it is not always the
      // player's turn.
      for (const end = Date.now() + ms; Date.now() < end; await player.page.waitForTimeout(1000)) {
        const [button] = await player.all(BUTTONS.call);
        if (button) await player.tap({ x: button.box.x + 20, y: button.box.y + 20 });
      }
    };
    // Half a minute at full speed comes first. Its frames are dropped after the processor is
    // slowed, so the result holds slowed frames alone.
    await callFor(PLAY_MS / 2);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });
    await takeFrames(player);
    await callFor(PLAY_MS);
    // Ascending order, because the first figure picks its value by index.
    return (await takeFrames(player)).map(({ script }) => script).toSorted((a, b) => a - b);
  });
}

/** Measures a hand with nine players until its end. */
const showDown = () =>
  measure([table(0, 9, { scripts: [{ button: 0, moves: {} }] })], async player => {
    await openTable(player, 'Table 0');
    await takeSeat(player);
    await player.received('<NewHand');
    // Called when the first hand has begun, so that no second hand adds its frames to the
    // measurement.
    holdHands(player);
    for (const _street of ['pre-flop', 'flop', 'turn', 'river']) await playTurn(player, 'call');
    // Drop the frames up to the last call, so that the maximum below comes from the end of the
    // hand.
    await takeFrames(player);
    await player.received('<EndHand', 60_000);
    await player.gone('#totalPotLabel');
    const draws = Math.max(...(await takeFrames(player)).map(frame => frame.draws));
    return { draws, late: await player.page.evaluate(() => meters.sent[0]!.frames) };
  });

type InUse = Record<'textures' | 'heap', number>;

/**
 * Returns the objects and memory in use, without the stored hands and the chat, which are kept on purpose.
 */
async function inUse(player: Player, devTools: CDPSession): Promise<InUse> {
  await player.page.waitForTimeout(3000);
  await withClass(devTools, 'HistoryManager', history => history.setUserId(String(Math.random())));
  await withClass(devTools, 'PokerChatMessages', (_chat, logs) => logs.forEach(log => log.clearHands()));
  // Clear the console, because the browser keeps all messages.
  await devTools.send('Runtime.discardConsoleEntries');
  // The meters' own records grow with every frame and message, and would otherwise count as growth
  // of the heap.
  const textures = await player.page.evaluate(() => {
    meters.frames.length = meters.sent.length = 0;
    return meters.textures.size;
  });
  return { textures, heap: (await kept(devTools)).heap };
}

/** Repeats a step. Returns the objects and memory in use after the last time, and after the first few. */
async function repeat(
  [first, all]: readonly [number, number],
  step: (count: number) => Promise<unknown>,
  look: () => Promise<InUse>,
): Promise<InUse[]> {
  // The later measurement goes to the front: for [50, 300], the result is [after 300, after 50],
  // the order of value and base that growth() passes on. The two counts must differ, or there is
  // just one entry.
  const found: InUse[] = [];
  for (let count = 1; count <= all; count++) {
    await step(count);
    if (count === first || count === all) found.unshift(await look());
  }
  return found;
}

const manyHands = () =>
  measure(
    [table(0, 3)],
    async (player, devTools) => {
      await withClass(devTools, 'AppSettings', settings => settings.setRecord('animationSpeed', '10'));
      // Limit the log, so that it has its full length at the first measurement.
      await withClass(devTools, 'QVLog', log => log.setStoreLimit(250));
      // Holds the release of the next hand. Each hand replaces it, because one call of holdHands()
      // covers one release.
      let deal = holdHands(player);
      await openTable(player, 'Table 0');
      await takeSeat(player, 500);
      const hand = async (count: number) => {
        // Every tenth hand has a showdown. The others end before the player has to act.
        const moves = count % 10 ? { 1: 'fold', 2: 'fold' } : {};
        // The script must be there before deal() starts the hand. Hand 7 has the button at 1 and
        // two folds. Hands 10, 20 and 30 have it at 1, 2 and 0, and no prepared moves.
        tableOf(player).dealer.scripts.push({ button: count % 10 ? 1 : count % 3, moves });
        // Forget the messages of the previous hand, or its <EndHand would end the loop below at
        // once.
        player.wire.clear();
        deal();
        await player.received('<NewHand');
        // Hold the following hand while this one is still played, so that it cannot start before
        // its script is added.
        deal = holdHands(player);
        const over = () => player.wire.received('<EndHand').length > 0;
        // The wait ends either with the player's turn or with the end of the hand, so the end is
        // checked again before calling.
        while (!over()) {
          await player.until('the turn or the end', async () => over() || (await player.sees(BUTTONS.call)));
          if (!over()) await playTurn(player, 'call');
        }
        await player.gone('#totalPotLabel');
      };
      return repeat(HANDS, hand, () => inUse(player, devTools));
    },
    { practice: { instant: true }, flags: [NO_COMPILERS] },
  );

const manyVisits = () =>
  measure(
    [table(0, 6)],
    (player, devTools) => {
      // Ends at rest in the lobby, the state from which the next visit starts and in which the
      // memory is compared.
      const visit = async () => {
        await openTable(player, 'Table 0');
        await player.tap('#buttonMenu');
        await player.tap('#btnLeaveTable');
        await player.gone('#seatsBuilder');
        await atRest(player, '#homeCash');
      };
      return repeat(VISITS, visit, () => inUse(player, devTools));
    },
    { flags: [NO_COMPILERS] },
  );

/**
 * Keeps the promise and not its result, so that figures which ask before the run has ended share
 * it too. A failed run is kept as well, and fails each figure that uses it.
 */
const once = <T>(make: () => Promise<T>) => {
  let made: Promise<T> | undefined;
  return () => (made ??= make());
};
const [atFour, atNine] = [once(() => playAt(4)), once(showDown)];
/**
 * Needs at least one time: without a start value, reduce() throws on an empty array.
 */
const mean = (times: number[]) => times.reduce((sum, time) => sum + time) / times.length;

/**
 * Makes two rows from one run. `found` must therefore come from once(), or the hands or visits
 * would be repeated for each row.
 */
const growth = (what: string, [first, all]: readonly [number, number], found: () => Promise<InUse[]>) =>
  (['textures', 'heap'] as const).map((key): FigureRow => ({
    name: `${key === 'heap' ? 'heap without stored hands and chat' : key} after ${all} ${what}, against ${first}`,
    unit: key === 'heap' ? 'MB' : key,
    limit: 1.05,
    figures: async () => (await found()).map(one => one[key]) as [number, number],
  }));

export const figures: readonly FigureRow[] = [
  {
    name: `script of 95 in 100 frames at four tables, slowed ${SLOWED} times, against the time of a frame`,
    unit: 'ms',
    limit: 1,
    async figures() {
      // The times are sorted, so of 1000 frames this takes index 950, which 95 in 100 frames stay
      // below or equal. A frame lasts 16.7 ms at 60 frames per second.
      const times = await atFour();
      return [times[Math.floor(times.length * 0.95)]!, 16.7];
    },
  },
  {
    name: 'script of a frame at four tables, against one table',
    unit: 'ms',
    limit: 2,
    figures: async () => [mean(await atFour()), mean(await playAt(1))],
  },
  {
    name: 'most draw calls of a frame at a showdown of nine',
    unit: 'calls',
    limit: 1,
    figures: async () => [(await atNine()).draws, 30],
  },
  {
    name: 'frames begun between a tap on Call and its message',
    unit: 'frames',
    limit: 1,
    figures: async () => [(await atNine()).late, 0],
  },
  ...growth('hands', HANDS, once(manyHands)),
  ...growth('visits to a table', VISITS, once(manyVisits)),
];
