import { expect, it } from 'vitest';
import { holdServices } from '../../services/NetworkServices';
import { isPlaying } from './isPlaying';

const watched = { closed: false, opened: true, entryId: '', leaveUnheard: false, status: { mySeat: -1 } };

it.each<[string, object, boolean]>([
  ['only watches', {}, false],
  ['has a seat', { status: { mySeat: 0 } }, true],
  ['had a seat at a closed table', { closed: true, status: { mySeat: 0 } }, false],
  ['enters a tournament whose table is still opening', { opened: false, entryId: '2' }, true],
  ['watches a table that is still opening', { opened: false }, false],
  ['has left, but the server does not know', { closed: true, leaveUnheard: true }, true],
])('a player who %s', (_what, table, playing) => {
  const networks = {
    lobby: undefined,
    leaving: new Map<string, unknown>(),
    tables: [{ ...watched, ...table }],
  };
  holdServices({ networks } as never);
  expect(isPlaying()).toBe(playing);
  // The table is closed here, but its server has not been told yet.
  networks.leaving.set('7', {});
  expect(isPlaying()).toBe(true);
});
