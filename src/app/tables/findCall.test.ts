import { expect, it } from 'vitest';
import type { WaitingTable } from '../../sessions/table/WaitingTables';
import { findCall } from './findCall';

/** Each letter is a table, the most urgent first; a capital one is news. */
const wait = (tables: string) =>
  [...tables].map((name, end) => {
    const table = name.toLowerCase();
    return { table, end, isNews: name !== table } as unknown as WaitingTable;
  });

it.each([
  ['nothing waits', '', 'x', true, undefined],
  ['one waits elsewhere', 'A', 'x', true, 'a comes'],
  ['one waits that the player knows of', 'a', 'x', true, 'a calls'],
  ['another begins to wait, too', 'aB', 'x', true, 'a comes'],
  ['the player pays, or wants to stay', 'A', 'x', false, 'a calls'],
  ['the one in front has less time', 'xA', 'x', true, undefined],
  ['the one in front has more time', 'Ax', 'x', true, 'a calls'],
  ['nothing is in front', 'aB', undefined, false, 'a calls'],
])('when %s', (_what, waiting, front, isFree, what) => {
  const call = findCall(wait(waiting), front as never, isFree);
  expect(call && `${String(call.table)} ${call.comes ? 'comes' : 'calls'}`).toBe(what);
});
