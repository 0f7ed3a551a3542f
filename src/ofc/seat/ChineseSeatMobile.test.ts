// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { MobileCard } from '../../controls/cards/MobileCard';
import { useTestStage } from '../../framework/components/testStage';
import { ChineseSeatMobile } from './ChineseSeatMobile';

/**
 * The ids run from 1 to 5 in this order, so "ah" has the id 1 that the expected report names.
 */
const CARDS = 'ah kd qs 9c 2h'.split(' ').map((value, at) => ({ id: at + 1, value }));

beforeEach(() => {
  vi.useFakeTimers();
  useTestStage();
  // The test has no card images.
  vi.spyOn(MobileCard.prototype, 'redraw').mockReturnValue();
});

/** Returns the player's seat during a turn. Reports are sent, but never answered. */
function inTurn() {
  const seat = new ChineseSeatMobile();
  const reports: unknown[] = [];
  const shown = { ready: false };
  // Plays the part of the table: it collects reports, starts the wait for an answer when a report
  // has content, and reads canReady at each action, as a button would.
  seat.addEvent('action', (_type, _seat, { action, cards }) => {
    if (action === 'moveCards') reports.push(cards);
    if (cards) seat.awaitAnswer();
    shown.ready = seat.canReady;
  });
  seat.mainSeat = true;
  seat.placeCards(CARDS, 1);
  // Without this, seatAction returns before it moves a card.
  seat.placeCardsActive = true;
  return { seat, reports, shown };
}

it('reports cards 400 ms after the last move, and only if their positions have changed', () => {
  const { seat, reports } = inTurn();
  seat.seatAction('Move');
  vi.advanceTimersByTime(399);
  // This move comes 1 ms before the report is due and restarts the 400 ms.
  seat.seatAction('Move');
  seat.seatAction('Move');
  vi.advanceTimersByTime(399);
  expect(reports).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(reports).toEqual([expect.stringMatching(/^<MoveCards><Moves><Move id="1" name="Ah" hand="BACK"/)]);
  // Starts the delay without moving a card, so the second report has nothing to tell and is null.
  seat['setDelayBeforeSendMovedCards']();
  vi.advanceTimersByTime(400);
  expect(reports[1]).toBeNull();
});

it.each([
  ['the server has answered', 0, (seat: ChineseSeatMobile) => seat.endWait()],
  ['there was no answer for one second', 1000, () => {}],
])('"Ready" is enabled after %s', (_when, time, answer) => {
  const { seat, shown } = inTurn();
  seat.seatAction('Move');
  // Sends the report, after which the seat waits for the answer.
  vi.advanceTimersByTime(400);
  expect(shown.ready).toBe(false);
  answer(seat);
  // With an answer, no time needs to pass. Without one, the full second does.
  vi.advanceTimersByTime(time);
  expect(shown.ready).toBe(true);
});
