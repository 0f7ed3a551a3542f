// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { MobileCard } from '../../controls/cards/MobileCard';
import { useTestStage } from '../../framework/components/testStage';
import { ChineseSeatMobile } from './ChineseSeatMobile';

const CARDS = 'ah kd qs 9c 2h'.split(' ').map((value, at) => ({ id: at + 1, value }));

beforeEach(() => {
  vi.useFakeTimers();
  useTestStage();
  // There are no card pictures.
  vi.spyOn(MobileCard.prototype, 'redraw').mockReturnValue();
});

/** The player's seat in their turn. All its reports go out, and nobody answers them. */
function inTurn() {
  const seat = new ChineseSeatMobile();
  const reports: unknown[] = [];
  const shown = { ready: false };
  seat.addEvent('action', (_type, _seat, { action, cards }) => {
    if (action === 'moveCards') reports.push(cards);
    if (cards) seat.awaitAnswer();
    shown.ready = seat.canReady;
  });
  seat.mainSeat = true;
  seat.placeCards(CARDS, 1);
  seat.placeCardsActive = true;
  return { seat, reports, shown };
}

it('reports cards that have lain still for 400 ms, and only if they lie elsewhere', () => {
  const { seat, reports } = inTurn();
  seat.seatAction('Move');
  vi.advanceTimersByTime(399);
  seat.seatAction('Move');
  seat.seatAction('Move');
  vi.advanceTimersByTime(399);
  expect(reports).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(reports).toEqual([expect.stringMatching(/^<MoveCards><Moves><Move id="1" name="Ah" hand="BACK"/)]);
  seat['setDelayBeforeSendMovedCards']();
  vi.advanceTimersByTime(400);
  expect(reports[1]).toBeNull();
});

it.each([
  ['the server has answered', 0, (seat: ChineseSeatMobile) => seat.endWait()],
  ['a second has passed without an answer', 1000, () => {}],
])('lets the player be ready when %s', (_when, time, answer) => {
  const { seat, shown } = inTurn();
  seat.seatAction('Move');
  vi.advanceTimersByTime(400);
  expect(shown.ready).toBe(false);
  answer(seat);
  vi.advanceTimersByTime(time);
  expect(shown.ready).toBe(true);
});
