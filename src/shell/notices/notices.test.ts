/*
 * Checks the order, swiping and stacking of notices and the brightness of the busy ring, mostly
 * with tables of inputs and expected results.
 */
import { expect, test } from 'vitest';
import { sortNotifications } from './noticeOrder';
import { NoticeSwipe } from './NoticeSwipe';
import { countFitting, stackUpwards } from './noticePlaces';
import { segmentAlpha } from './waitingRing';

test('notices are sorted by priority, then countdowns that end soonest, then the newest', () => {
  const notice = (name: string, priority: number, totalTime: number, shownIn: number) => ({
    name,
    priority,
    totalTime,
    currentTime: Math.max(totalTime, 0),
    shownIn,
  });
  // 'high' comes first although it has no countdown. The totals -2 and -1 both mean no countdown,
  // so `shownIn` puts 'new' (5) before 'old' (1).
  const notices = [
    notice('old', 1, -2, 1),
    notice('long', 1, 9000, 2),
    notice('new', 1, -1, 5),
    notice('high', 2, -2, 0),
    notice('soon', 1, 10, 3),
  ];
  expect(notices.toSorted(sortNotifications).map(({ name }) => name)).toEqual([
    'high',
    'soon',
    'long',
    'new',
    'old',
  ]);
});

// The last two rows make the same movement, and only `canCancel` turns the result from cancel to
// apply.
test.each([
  ['a tap', true, [], [105, 100], { choice: 'apply' }],
  ['a flick', true, [], [85, 190], { choice: 'cancel', offset: 60 }],
  ['a flick on a notice that must stay', false, [], [85, 100], {}],
  ['a short swipe', true, [130, 180], [180, 400], { offset: 0 }],
  ['a long swipe', true, [130, 210], [210, 400], { choice: 'cancel', offset: -60 }],
  ['a swipe on a notice that must stay', false, [130, 210], [210, 400], { choice: 'apply' }],
])('%s', (_name, canCancel, moves, [x, time], end) => {
  const swipe = new NoticeSwipe(100, 0, true, canCancel);
  for (const to of moves) swipe.move(to, 300);
  expect(swipe.release(x!, time!)).toEqual(end);
});

test.each([
  [0, 1, 1],
  [Math.PI / 10, 0.99, 0.75],
  [-Math.PI / 24, 0.75, 0.75],
  [-Math.PI / 12, 0, 0],
  [Math.PI, 0, 0],
])('brightness of a segment that is %d behind the head of the busy ring', (behind, base, highlight) => {
  // The three extra turns check that the angle wraps. At π/10 behind, the base gives 1 - 0.1² =
  // 0.99 and the highlight 1 - 0.5² = 0.75.
  const angle = 6 * Math.PI + 6 + behind;
  expect(segmentAlpha(angle, 6, 'base')).toBeCloseTo(base);
  expect(segmentAlpha(angle, 6, 'highlight')).toBeCloseTo(highlight);
});

test('the toasts of a table stack upwards, and only as many as fit are shown', () => {
  const room = { top: 10, bottom: 10, gap: 10, height: 600 };
  // The floor starts at 500 - 20 + 10 = 490, and 490 - (50 + 10) = 430.
  expect(stackUpwards([50, 60, 70], { ...room, bottom: 20, height: 500 })).toEqual([430, 360, 280]);
  // Without notices, 600 / 130 rounds down to 4. For two of 250, 540 is used and the 60 left can't
  // hold another 100.
  const counts = [[], [100], [250, 250], [300, 300, 50]].map(heights => countFitting(heights, room, 100));
  expect(counts).toEqual([4, 2, 2, 1]);
});
