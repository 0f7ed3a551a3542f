/*
 * Runs findCall over a table of small scenes, each written as a string that `wait` turns into
 * waiting tables. The clock stands at 0, so a table's end is also its time left, and the result is
 * boiled down to a letter with "comes" or "calls".
 */
import { expect, it, vi } from 'vitest';
import type { WaitingTable } from '../../sessions/table/WaitingTables';
import { findCall } from './findCall';

/**
 * Each letter is a table, turns before questions and the most urgent first; a capital one is news. Dots say how little time it has
 * left, "?" a question.
 */
const wait = (tables: string) =>
  [...tables.matchAll(/(\.*)(\w)(\??)/g)].map(([, late = '', name = '', asks]) => {
    // Plain strings can stand for tables, as findCall only compares them with `===`.
    const table = name.toLowerCase();
    // No dot leaves 9000 ms, one 5000, two 1000; a third would give undefined.
    const end = [9000, 5000, 1000][late.length];
    return {
      table,
      end,
      due: end,
      isLeft: false,
      isTurn: !asks,
      isNews: name !== table,
    } as unknown as WaitingTable;
  });

// Columns are scene, waiting tables, front, `within` and outcome. With `within` 0 no table comes
// by itself; with Infinity news alone decides. In 'a.B?' at 6000, only b (5000) is late, and it is
// news, so b comes before a (9000).
it.each([
  ['nothing waits', '', 'x', Infinity, undefined],
  ['one waits elsewhere', 'A', 'x', Infinity, 'a comes'],
  ['one waits that the player knows of', 'a', 'x', Infinity, 'a calls'],
  ['another begins to wait, too', 'aB', 'x', Infinity, 'a comes'],
  ['the player wants to stay, or has a turn', '..A.B', 'x', 0, 'b calls'],
  ['the player pays', 'A', 'x', 6000, 'a calls'],
  ['the player pays, and there is little time left', '.A', 'x', 6000, 'a comes'],
  ['the player pays, and has chosen to do so', '.aB', 'x', 6000, 'a calls'],
  ['the one in front has less time', '.xA', 'x', 6000, undefined],
  ['the one in front only asks something until then', 'A.x?', 'x', 6000, 'a calls'],
  ['it asks, and there is little time left elsewhere', '.A.x?', 'x', 6000, 'a comes'],
  ['he is asked there, another asks a little later, and a turn has time', 'a.x?.B?', 'x', 6000, 'a calls'],
  ['the player pays, a question is nearly over, and a turn has time', 'a.B?', 'x', 6000, 'b comes'],
  ['both only ask something', '.x?A?', 'x', 6000, undefined],
  ['a question that he has left is over before a new one', '.a?B?', 'x', Infinity, 'b comes'],
  ['a question elsewhere is over before his turn', 'x.A?', 'x', 0, 'a calls'],
  ['it is too late for one', '..aB', 'x', Infinity, 'b comes'],
  ['it is almost too late for the one in front', '..x.A', 'x', 6000, undefined],
  ['nothing is in front', 'aB', undefined, 0, 'a calls'],
])('when %s', (_what, waiting, front, within, what) => {
  vi.spyOn(performance, 'now').mockReturnValue(0);
  // Without a call this stays undefined, which the rows expect as such.
  const call = findCall(wait(waiting), front as never, within);
  expect(call && `${String(call.table)} ${call.comes ? 'comes' : 'calls'}`).toBe(what);
});
