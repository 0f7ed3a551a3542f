/*
 * Checks where two tables stand during a swipe and which tables hear a broadcast. The swipe cases
 * call a pure function with count, selected index and position; the broadcast cases build two
 * bridges on one shared set of handlers and count what each hears.
 */
import { describe, expect, it, vi } from 'vitest';
import { BridgeHandlers } from './BridgeHandlers';
import { ExternalMobile } from './ExternalMobile';
import { swipePlaces } from './swipePlaces';

describe('the positions of two tables during a swipe', () => {
  // For position -0.25 the fraction is 0.75, so the selected table stands at 1 - 0.75 = 0.25 and
  // the last one at -0.75.
  it.each([
    ['without a swipe', 3, 1, 1, undefined],
    ['with a single table', 1, 0, 0.25, undefined],
    ['to the next table', 3, 0, 0.25, { second: 1, selectedX: -0.25, secondX: 0.75 }],
    ['to the previous table', 3, 2, 1.75, { second: 1, selectedX: 0.25, secondX: -0.75 }],
    ['past the last table', 3, 2, 2.25, { second: 0, selectedX: -0.25, secondX: 0.75 }],
    ['past the first table', 3, 0, -0.25, { second: 2, selectedX: 0.25, secondX: -0.75 }],
    ['to a distant table, from its neighbour', 4, 0, 2.5, { second: 3, selectedX: -0.5, secondX: 0.5 }],
    ['before that slide starts', 4, 3, 1, undefined],
  ])('%s', (_name, count, selected, position, places) => {
    expect(swipePlaces(count, selected, position)).toEqual(places);
  });
});

describe('a broadcast', () => {
  function twoTables() {
    const handlers = new BridgeHandlers();
    const tables = [0, 1].map(() => ({ bridge: new ExternalMobile(handlers, () => {}), heard: vi.fn() }));
    // The loop runs over both tables twice, yet the expected counts are 1: a repeated registration
    // must not double the calls.
    for (const { bridge, heard } of [...tables, ...tables]) bridge.addHandler('broadcast', heard);
    return { handlers, tables, counts: () => tables.map(({ heard }) => heard.mock.calls.length) };
  }

  it.each([
    ['mutePlayer|7|true', [1, 1]],
    ['dialogSettingsOpened', [0, 1]],
    ['dialogBonusesOpened', [0, 1]],
  ])('of %s reaches the sender and the other table %j times', (text, times) => {
    const { handlers, tables, counts } = twoTables();
    handlers.broadcast(text, tables[0]!.bridge);
    expect(counts()).toEqual(times);
    expect(tables[1]!.heard).toHaveBeenCalledWith(text);
  });

  it('does not reach a table that it has closed', () => {
    const { handlers, tables, counts } = twoTables();
    // The first listener closes the second table in the middle of the broadcast, so a removal must
    // take effect while the broadcast runs.
    tables[0]!.heard.mockImplementation(() => tables[1]!.bridge.destructor());
    handlers.broadcast('rematch|1', undefined);
    expect(counts()).toEqual([1, 0]);
  });
});
