// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { GameTypes } from '../../net/vocabulary/tables/GameTypes';
import { handsTexts, stackText } from './hudTexts';
import { coveredPolygon } from './MaskProgress';
import { NoteDraft } from './NoteDraft';
import { animatedPlan, staticPlan, type Line } from './styleLayout';
import { SwipeAway } from './SwipeAway';

// Replaces only the money format, so the expected stacks don't depend on how currencies are
// written. The other texts stay real.
vi.mock('../../wording/texts', async original => ({
  ...(await original<object>()),
  money: (amount: number) => `$${amount}`,
}));

const world = useControls();

describe('a note', () => {
  it('is not saved only because it was shortened, and keeps its full text if only the colour changes', () => {
    const [draft, cdate] = [new NoteDraft(), 'x'.repeat(600)];
    const { text = '' } = draft.receive({ cdate });
    // Without a mark, receive() yields the id for no colour, so 8 must be that id for send() to
    // find no change.
    expect([text.length, draft.send({ text, color: 8 })]).toEqual([500, undefined]);
    expect(draft.send({ text, color: 2 })).toEqual({ mark: '2', cdate });
  });

  it('is sent until the server confirms it, and is only updated with other texts', () => {
    const [draft, half] = [new NoteDraft(), { text: 'half', color: 8 }];
    const sent = { mark: '8', cdate: 'half' };
    // The second call returns the note again, because the stored version is still empty. Once the
    // server confirms it, nothing is left to update or send.
    expect([draft.send(half), draft.send(half)]).toEqual([sent, sent]);
    expect([draft.receive(sent), draft.send(half)]).toEqual([{}, undefined]);
    expect(draft.receive({ cdate: 'a &lt; b', mark: '0' })).toEqual({ text: 'a < b', color: 0 });
  });

  it('is sent again if the player undoes a change that was already sent', () => {
    const draft = new NoteDraft();
    draft.send({ text: 'oops', color: 8 });
    // The empty text equals the stored note again, but not the last one sent. Without that second
    // comparison, the server would keep "oops".
    expect(draft.send({ text: '', color: 8 })).toEqual({ mark: '8', cdate: '' });
  });
});

// A missing count of raked hands leaves out the slash, while a count of 0 is shown. With 0 hands,
// a dash takes their place.
it.each([
  [{ HANDS: 40, RAKED_HANDS: 12 }, '12/40'],
  [{ HANDS: 0, RAKED_HANDS: 3 }, '3/-'],
  [{ HANDS: 7, RAKED_HANDS: 0 }, '0/7'],
  [{ HANDS: 7 }, '7'],
])('shows the hands of %o', (stats, text) => expect(handsTexts(stats)[1]).toBe(text));

// The first case shows the cap and, in brackets, the rest: 100.3 - 40.1 = 60.2. A cap of 0 in the
// details shows the whole stack, although the chips have a cap of 40.
it.each([
  [{ stackSize: 100.3, cap: 40.1 }, { cap: 50 }, '$40.1($60.2)'],
  [{ stackSize: 100, cap: 40 }, { cap: 0 }, '$100'],
  [{ bet: 5 }, { gameType: GameTypes.CHINESE_GAMES[0]! }, '$5'],
  [{ stackSize: 9, cap: 4 }, { gameType: GameTypes.CHINESE_GAMES[0]!, isTournament: true }, '$4'],
])('shows the stack of %o at %o', (chips, details, text) => {
  expect(stackText(chips, { mode: 'USD' }, details)).toBe(text);
});

// The area is 100 by 100, so rings start at the centre (50, 50) and reach 50 * 1.1 = 55 from it. A
// quarter to the right goes from the top (50, -5) through (89, 11) to (105, 50). The vertical bar
// with side "left" covers the lowest 25, and the unknown side "top" covers nothing.
it.each([
  ['round', '', 'right', 0.25, [50, 50, 50, -5, 89, 11, 105, 50]],
  ['round', '0', 'left', 0.125, [50, 50, 105, 50, 89, 11]],
  ['square', 'vertical', 'left', 0.25, [0, 75, 100, 75, 100, 100, 0, 100]],
  ['square', '', 'top', 0.5, []],
  ['round', '', '', 0, []],
])(
  'the mask for a %s bar with direction "%s" and side %s at %d',
  (type, direction, side, progress, corners) => {
    expect(coveredPolygon({ type, direction, side, progress }, 100, 100).map(Math.round)).toEqual(corners);
  },
);

it('shows the descriptions outside the block, whose size does not change', () => {
  const lines = (['row', 'title', 'description', 'row'] as const).map((kind): Line => ({
    kind,
    measure: () => ({ width: 100, height: 20 }),
  }));
  const padding = { top: 5, bottom: 5, left: 10, right: 10, gap: 2 };
  const metrics = {
    padding,
    descriptionGap: 4,
    buttonBottom: 20,
    buttonWidth: 30,
    minWidth: 0,
    maxWidth: 300,
    minHeight: 0,
  };
  const size = { width: 152, height: 52 };
  // While closed, only the two rows count: 5 + 20 + 2 + 20 + 5 = 52. The title and description
  // wait at 27, the place of the second row.
  expect(animatedPlan(lines, metrics, false, true)).toEqual({
    ...size,
    top: 0,
    groundHeight: 52,
    tops: [5, 27, 27, 27],
  });
  // Open, the ground grows upwards: -44 + 96 = 52, so the lower edge stays. The tops move by the
  // same 44, for example 5 - 44 = -39.
  expect(animatedPlan(lines, metrics, true, true)).toEqual({
    ...size,
    top: -44,
    groundHeight: 96,
    tops: [-39, -17, 5, 29],
  });
  expect(animatedPlan(lines, metrics, true, false).tops).toEqual([5, 27, 49, 73]);
  expect(staticPlan(lines, metrics).height).toBe(96);
});

// The columns are the wait before the first move, the pointer positions, the panel's y after them,
// and the result. In the drags, the move to 30 only starts the drag, so 120 gives an offset of 90
// and 140 gives 110, on either side of the limit of 100. The flick never moves the panel, but its
// travel of 30 is enough to throw it.
it.each([
  ['a flick', 100, [30], 100, 'thrown'],
  ['a tap', 100, [10], 100, 'returned'],
  ['a short drag', 300, [30, 120], 190, 'returned'],
  ['a long drag', 300, [30, 140], 210, 'thrown'],
])('%s on the panel', (_name, age, moves, y, end) => {
  const [sheet, ends] = [{ y: 100, alpha: 1, height: 400 }, [] as string[]];
  const swipe = new SwipeAway(
    sheet,
    () => ends.push('thrown'),
    () => ends.push('returned'),
  );
  swipe.begin({ stageY: 0 } as ClickData);
  world.wait(age);
  for (const stageY of moves) world.stage.callEvent(MouseCall.MOVE, { stageY });
  expect(sheet.y).toBe(y);
  world.stage.callEvent(MouseCall.UP, { stageY: moves.at(-1) });
  // Longer than the 200 ms of the way back, so the callback at its end has run.
  world.wait(250);
  expect(ends).toEqual([end]);
  if (end === 'returned') expect(sheet).toMatchObject({ y: 100, alpha: 1 });
});
