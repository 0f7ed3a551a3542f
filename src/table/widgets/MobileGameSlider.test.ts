// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { Button } from '../../controls/buttons/Button';
import { tap, trace, useControls } from '../../controls/testControls';
import { MouseCall } from '../../display/objects/MouseCall';
import { Background } from '../../framework/components/Background';
import { GameDetails } from '../../sessions/table/state/GameDetails';
import { attract, spreadStops } from './arcScale';
import { MobileGameSlider } from './MobileGameSlider';

/**
 * The arc is the left part of the circle: the minimum lies low, at a height of about 287, and the
 * maximum high, at about 113.
 */
const scene = useControls(`
  <control class="MobileGameSlider" style="dial"><defaultSize width="200" height="400"/></control>
  <control class="CircleSliderRail" style="dialSlider" minAngle="120" maxAngle="240" circleRadius="100">
    <centerPosition x="200" y="200"/><fastbetSize width="30" height="30"/>
  </control>`);

/**
 * The slider gets its default size, so the content isn't scaled. The default pot of 12 makes the
 * quick bets 6, 8, 9 and 12, all within 2 to 100, so 8 is left out.
 */
function dial(amounts: Partial<MobileGameSlider> = {}, facts: Partial<GameDetails> = {}) {
  const slider = scene.show(new MobileGameSlider(), { style: 'dial', skin: 'dial', action: 'bet' });
  slider.setSize(200, 400);
  slider.show();
  slider.setGameInfo(Object.assign(new GameDetails(), facts));
  return Object.assign(
    slider,
    { minimum: 2, maximum: 100, value: 2, totalPot: 12, snapInterval: '2' },
    amounts,
  );
}

/**
 * Keeps the order in which the buttons were added. With the default amounts, index 1 is half the
 * pot and index 4 the maximum.
 */
const stopsOf = ({ rail }: MobileGameSlider) =>
  rail.children.filter((child): child is Button => child instanceof Button && child.visible);

// In the second row, 6 and 12 equal the limits and disappear, which leaves space for 2/3. In the
// third, 9 stays because it is the end of the forbidden interval. In the last, the whole pot gives
// 17 + 2 = 19, which equals the maximum.
test.each<[Partial<MobileGameSlider>, string]>([
  [{}, 'min pot|0.5 pot|0.75 pot|1 max'],
  [{ minimum: 6, maximum: 12 }, 'min pot|0.666666666 pot|0.75 max'],
  [{ forbidden: [[2, 9]] }, 'min pot|0.75 pot|1 max'],
  [{ totalPot: 0 }, 'min max'],
  [{ minimum: 10, maximum: 19, totalPot: 17, myBet: 2 }, 'min pot|0.5 pot|0.666666666 pot|0.75 max'],
])('stops for %j', (amounts, actions) => {
  expect(
    stopsOf(dial(amounts))
      .map(stop => stop.action)
      .join(' '),
  ).toBe(actions);
});

// The angle 130 is halfway between the stops 2 and 6 and gives 4. The last section isn't linear:
// 210 is halfway between 12 and 100 but gives 23, not 56.
test.each([
  [120, 2],
  [130, 4],
  [160, 9],
  [210, 23],
  [240, 100],
])('the angle %i corresponds to the amount %i', (angle, amount) => {
  const { rail } = dial();
  expect([rail.getValueByAngle(angle), rail.getAngleByValue(amount)]).toEqual([amount, angle]);
});

test('positions below the circle give the minimum, and only those above it the maximum', () => {
  const { rail } = dial();
  expect([399, 200, 1].map(y => rail.getAngleByClick(0, y))).toEqual([120, 180, 240]);
});

// The maximum pulls from 11 degrees away but not from 13, while the stop at 140 already lets go at
// 3.
test('higher stops attract the thumb more, and the minimum does not attract it', () => {
  const stops = spreadStops([2, 6, 9, 12, 100], { x: 0, y: 0, radius: 1, minAngle: 120, maxAngle: 240 });
  expect([121, 141, 143, 175, 229, 227].map(angle => attract(stops, angle))).toEqual([
    121, 140, 143, 180, 240, 227,
  ]);
});

// Rounding would turn an amount just above 2.004 into 2, below the minimum. The maximum keeps its
// third decimal, also when selected as a quick bet.
test('rounding never leaves the range', () => {
  const slider = dial({ minimum: 2.004, maximum: 10.555, value: 5, totalPot: 0 });
  expect([120, 120.1, 239.999, 240].map(angle => slider.rail.getValueByAngle(angle))).toEqual([
    2.004, 2.004, 10.55, 10.555,
  ]);
  tap(stopsOf(slider).at(-1)!);
  scene.wait(200);
  expect(slider.value).toBe(10.555);
});

// The second quick bet is still moving when the slider is hidden, so neither its amount nor its
// event arrives.
test('a quick bet changes the amount when the thumb arrives, unless the turn is over', () => {
  const slider = dial();
  const heard = trace(slider, 'action');
  tap(stopsOf(slider)[1]!);
  scene.wait(200);
  tap(stopsOf(slider)[4]!);
  slider.hide();
  scene.wait(200);
  expect([slider.value, heard]).toEqual([6, ['action:bet_change']]);
});

// The press on the arc is not a quick bet, so arrive leaves it to finish by itself, with 12. The
// maximum is then set at once, and neither the second call nor the wait raises another event.
test('betting before the thumb arrives uses the selected quick bet, but no amount that was never shown', () => {
  const slider = dial();
  const heard = trace(slider, 'action');
  const arc = slider.rail.children.find(child => child instanceof Background)!;
  arc.callEvent(MouseCall.DOWN, { localX: 0, localY: 200 });
  slider.arrive();
  expect([slider.value, heard]).toEqual([2, []]);
  scene.wait(200);
  expect(slider.value).toBe(12);
  tap(stopsOf(slider)[4]!);
  slider.arrive();
  slider.arrive();
  expect([slider.value, heard.length]).toEqual([100, 2]);
  scene.wait(200);
  expect(heard.length).toBe(2);
});

// The first row needs a decimal sum, because 0.1 + 0.2 is not exactly 0.3 in floating point. At
// 99, a step of 2 stops at 100. Only with buttonBlind does a step that changes nothing raise
// "change".
test.each<[Partial<MobileGameSlider>, Partial<GameDetails>, number, number, number]>([
  [{ minimum: 0.1, value: 0.1, snapInterval: '0.2' }, {}, 1, 0.3, 1],
  [{ value: 99 }, {}, 1, 100, 1],
  [{}, {}, -1, 2, 0],
  [{}, { buttonBlind: true }, -1, 2, 1],
  [{ forbidden: [[2, 20]] }, {}, 1, 20, 1],
  [{ forbidden: [[2, 20]], value: 20 }, {}, -1, 2, 1],
  [{ snapInterval: '2.5' }, { isTournament: true }, 1, 5, 1],
])('from %j at %j, the step %i changes the amount to %d', (amounts, facts, direction, amount, changes) => {
  const slider = dial(amounts, facts);
  const heard = trace(slider, 'change');
  tap(direction < 0 ? slider.buttonLess : slider.buttonMore);
  expect([slider.value, heard.length]).toEqual([amount, changes]);
});
