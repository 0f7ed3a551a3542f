/*
 * Runs MoveReports on a real grid and arrangement, with fake timers and a small owner that
 * collects the requests. inTurn() deals the cards, and its move() changes the arrangement, starts
 * the report delay and advances the clock. The tests play the server through takeAnswer() and
 * check isUnderWay and the requests sent.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { Arrangement } from '../placement/Arrangement';
import { CardGrid, type GridCard } from '../placement/CardGrid';
import { MoveReports } from './MoveReports';

const FANTASY = 'ah kd qs 9c 2h 9d 9h 3c ks 5c 4d 2s 6s 3d';
const FIRST_STREET = FANTASY.slice(0, 14);
const cardsFrom = (values: string) => values.split(' ').map((value, at) => ({ id: at + 1, value }));
/** The server's words on where some of the cards lie; without a row, in the hand. */
const lying = (values: string, hand?: string) => ({
  move: cardsFrom(FANTASY)
    .filter(({ value }) => values.includes(value))
    .map(({ id, value: name }, place) => ({ id, name, ...(hand && { hand, place }) })),
});

beforeEach(() => void vi.useFakeTimers());

/** The player places all cards or takes them back, and the server says nothing by itself. */
function inTurn(values: string, timeLeft = 60_000) {
  const grid = new CardGrid<GridCard>();
  const arrangement = new Arrangement(grid);
  const sent: string[] = [];
  const reports = new MoveReports(grid, {
    timeLeft: () => timeLeft,
    renewButtons: () => {},
    report(cards) {
      if (cards) sent.push(cards);
      if (cards) reports.awaitAnswer();
    },
  });
  const draw = () => {
    grid.clear();
    grid.deal(cardsFrom(values), true);
    reports.begin();
    reports.correct();
  };
  const move = (wait = 400) => {
    // Calls alternate between placing the cards and taking them back, so each one leaves something
    // new to report.
    if (arrangement.isUntouched) arrangement.autoMove(true);
    else arrangement.undo();
    reports.setDelayBeforeSendMovedCards();
    vi.advanceTimersByTime(wait);
  };
  draw();
  return { reports, sent, draw, move };
}

it.each([
  ['as soon as the cards have lain still, while no hand can be dead', 60_000, 400],
  ['at once in the last half second of the time', 300, 0],
])('keeps nobody waiting: %s', (_when, timeLeft, wait) => {
  const { reports, sent, move } = inTurn(FIRST_STREET, timeLeft);
  // With 60000 ms left, the delay is min(400, 59500) = 400. With 300 ms left, it is max(300 - 500,
  // 0) = 0.
  move(0);
  expect(reports.isUnderWay).toBe(wait > 0);
  vi.advanceTimersByTime(wait);
  expect([sent.length, reports.isUnderWay]).toEqual([1, false]);
});

it('waits for the answer to the last report, and a second at most where that names another place', () => {
  const { reports, sent, move } = inTurn(FANTASY);
  const waitsAfter = (values: string, hand?: string) => {
    reports.takeAnswer(lying(values, hand));
    return reports.isUnderWay;
  };
  for (let times = 0; times < 3; times++) move();
  expect([waitsAfter(FANTASY, 'BACK'), waitsAfter(FANTASY), waitsAfter(FIRST_STREET, 'BACK')]).not.toContain(
    false,
  );
  // Answers add up: the back row is known from before, so MIDDLE leaves only the front row open,
  // and FRONT completes the match.
  expect([waitsAfter('9d 9h 3c ks 5c', 'MIDDLE'), waitsAfter('4d 2s 6s', 'FRONT')]).toEqual([true, false]);

  move();
  move();
  expect(waitsAfter(FANTASY, 'BACK')).toBe(true);
  vi.advanceTimersByTime(1000);
  expect([reports.isUnderWay, sent.length]).toEqual([false, 5]);
});

it('tells the server once of the cards on a table that was drawn from a state before the report', () => {
  const { reports, sent, draw, move } = inTurn(FIRST_STREET);
  move();
  // The cards are in the hand again while the last report has them placed, so correct() sends a
  // second request.
  draw();
  expect(sent[1]).toMatch(/^<MoveCards><Moves><Move id="1" name="Ah"\/>/);
  reports.takeAnswer(lying(FIRST_STREET, 'BACK'));
  // The second report already had the cards in the hand, so correct() finds no difference.
  draw();
  vi.advanceTimersByTime(2000);
  expect(sent).toHaveLength(2);
});
