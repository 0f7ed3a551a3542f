/*
 * Writes fields of a GameStatus and checks twice, showing that reports follow the field order and
 * skip a value restored before the check.
 */
import { expect, it } from 'vitest';
import { GameStatus } from './GameStatus';

it('reports each field once a frame, and only if it has changed', () => {
  const status = new GameStatus();
  const told: string[] = [];
  status.addEvent('change', (_type, _status, field: string) => void told.push(field));
  status.seatsInGame.push(2);
  status.mySeat = 3;
  status.rake = 1;
  status.rake = 0;
  status.check();
  status.check();
  status.destructor();
  expect(told).toEqual(['mySeat', 'seatsInGame']);
});
