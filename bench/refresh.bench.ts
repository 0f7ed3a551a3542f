// A long list in the built client's lobby, without draw calls.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { customTable } from '../practice/lobby/games';
import { runFirst } from '../tests/browser/drawing';
import { play } from '../tests/journeys/driver/play';
import { APPLICATION } from '../tests/journeys/logIn';
import { root } from '../tools/install.mjs';
import type { FigureRow } from './measure';
import { installMeters } from './meters';

/**
 * The count must not share a factor with 7919, or the names in refresh() would repeat.
 */
const TABLES = 2000;

/** Runs in the page. Returns the best time for the list and for the other parser. */
async function race(awaited: { generate(): string }): Promise<[number, number]> {
  const frames = async (count: number) => {
    while (count--) await new Promise(requestAnimationFrame);
  };
  const parser = new (Reflect.get(globalThis, 'XMLParser').default)({ ignoreAttributes: false });
  const list = meters.received.get('SingleTables')!;
  const best: [number, number] = [Infinity, Infinity];
  // The count of rounds must stay even: round 19 is odd, so it puts "Table" back, and refresh()
  // can compare the rows before and after.
  for (let round = 0; round < 20; round++) {
    // Change every name, so that every cell is drawn again. The last round restores the first names.
    const word = round % 2 ? 'Table' : 'Fable';
    // Each round starts from the same recorded text. The first pattern has no global flag, so it
    // replaces just the first id, with one newly generated by the request object that refresh()
    // passes in.
    const text = list.text
      .replace(/ id="\d+/, ` id="${awaited.generate()}`)
      .replaceAll('name="Table', `name="${word}`);
    // Empty the array, so that the sum below covers this message alone.
    meters.frames.length = 0;
    list.socket.dispatchEvent(new MessageEvent('message', { data: text }));
    await frames(10);
    // Without this check, a message that the client ignored would count as a very fast round.
    if (!probe.look().some(seen => seen.text?.startsWith(`${word} `)))
      throw new Error('The list is not drawn');
    best[0] = Math.min(
      best[0],
      meters.frames.reduce((sum, { script }) => sum + script, 0),
    );
    const start = performance.now();
    parser.parse(text);
    best[1] = Math.min(best[1], performance.now() - start);
    await new Promise(later => setTimeout(later));
    await frames(2);
  }
  return best;
}

async function refresh(): Promise<[number, number]> {
  // Gives each table a different number in mixed order: ids 1, 2 and 3 become Table 0, Table 1919
  // and Table 1838.
  const tables = Array.from({ length: TABLES }, (_, id) =>
    customTable({ id: String(id + 1), name: `Table ${(id * 7919) % TABLES}` }),
  );
  let times!: [number, number];
  await play(
    async player => {
      // Must run before race(), which reads the global XMLParser.
      await player.page.evaluate(
        readFileSync(join(root, 'node_modules/fast-xml-parser/lib/fxparser.min.js'), 'utf8'),
      );
      await player.tap('#homeCash');
      await player.see('#mainGrid #stakes');
      for (let count = 0; count < 3; count++) await player.drag({ x: 180, y: 480 }, { dy: -500 });
      await player.page.waitForTimeout(2000);
      // Sorting makes the result independent of the order in which the elements are found.
      const rows = async () =>
        JSON.stringify(
          (await player.all('#mainGrid #title')).map(({ text, box }) => `${box.y} ${text}`).toSorted(),
        );
      const before = await rows();
      // A handle instead of a copy, so that race() can call generate() on the page's own object.
      const awaited = await player.page.evaluateHandle<{ generate(): string }>(
        `${APPLICATION}.currentPage._network.requests.mainTablesListId`,
      );
      times = await awaited.evaluate(race);
      if (before !== (await rows())) throw new Error('The list has moved');
    },
    { loggedIn: true, practice: { tables }, before: ({ page }) => runFirst(page.context(), installMeters) },
  );
  return times;
}

export const figures: readonly FigureRow[] = [
  {
    name: '2,000 tables from text to drawn, against fast-xml-parser for the text alone',
    unit: 'ms',
    limit: 3,
    figures: refresh,
  },
];
