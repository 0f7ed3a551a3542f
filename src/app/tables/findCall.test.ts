import { expect, it, vi } from 'vitest';
import type { WaitingTable } from '../../sessions/table/WaitingTables';
import { findCall } from './findCall';

/** Each letter is a table, the most urgent first; a capital one is news. After a dot there is hardly any time left. */
const wait = (tables: string) =>
  [...tables.matchAll(/(\.?)(\w)/g)].map(([, late, name = '']) => {
    const table = name.toLowerCase();
    return { table, end: late ? 1000 : 9000, isNews: name !== table } as unknown as WaitingTable;
  });

it.each([
  ['nothing waits', '', 'x', true, undefined],
  ['one waits elsewhere', 'A', 'x', true, 'a comes'],
  ['one waits that the player knows of', 'a', 'x', true, 'a calls'],
  ['another begins to wait, too', 'aB', 'x', true, 'a comes'],
  ['the player pays, or wants to stay', 'A', 'x', false, 'a calls'],
  ['the one in front has less time', 'xA', 'x', true, undefined],
  ['the one in front has more time', 'Ax', 'x', true, 'a calls'],
  ['it is too late for one', '.aB', 'x', true, 'b comes'],
  ['it is almost too late for the one in front', '.xA', 'x', true, undefined],
  ['nothing is in front', 'aB', undefined, false, 'a calls'],
])('when %s', (_what, waiting, front, isFree, what) => {
  vi.spyOn(performance, 'now').mockReturnValue(0);
  const call = findCall(wait(waiting), front as never, isFree);
  expect(call && `${String(call.table)} ${call.comes ? 'comes' : 'calls'}`).toBe(what);
});
