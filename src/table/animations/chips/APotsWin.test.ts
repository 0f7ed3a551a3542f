// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Resolution } from '../../../display/stage/Resolution';
import type { TableChipElements } from '../../scene/TableChipElements';
import { APotsWin } from './APotsWin';

beforeEach(() => {
  vi.useFakeTimers();
  // The errors thrown below are expected, so they are kept out of the test output.
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(Resolution, 'constrainScale', 'get').mockReturnValue(1);
});
afterEach(() => void vi.useRealTimers());

// A failed highlight doesn't prevent the regular report, while a failed payment ends with
// `failed`. Either way there is exactly one event.
it.each([
  ['highlighted', 'cards', 'action'],
  ['paid', 'win', 'failed'],
])('the table continues if a winner can not be %s', (_what, part, end) => {
  // The getter throws as soon as the step under test reads its part: `showWinner` reads `cards`,
  // and `route` reads `win`.
  const seat = Object.defineProperty({ cards: { cards: [] } }, part, {
    get: () => {
      throw new Error('No such seat');
    },
  });
  const elements = { seats: [seat], dealerCards: { cards: [], boards: 1 }, audioPlayer: { play: () => {} } };
  const [wins, told] = [new APotsWin(), vi.fn<(type: string) => void>()];
  wins.init({ ...elements, container: {} } as unknown as TableChipElements);
  for (const type of ['action', 'failed']) wins.addEvent(type, () => told(type));
  wins.distribute({ winners: [{ seat: 0, amount: 5 }] });
  // Long enough for the delayed start of both steps and for the hold after the payment.
  vi.advanceTimersByTime(10_000);
  expect(told.mock.calls.flat()).toEqual([end]);
});
