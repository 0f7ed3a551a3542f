// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { ComplexFormat } from '../../format/ComplexFormat';
import { Lang } from '../../format/locale/Lang';
import { Button } from '../buttons/Button';
import { useControls } from '../testControls';
import { ButtonTimer } from './ButtonTimer';
import { ProgressBar } from './ProgressBar';

const kit = useControls('<control class="ButtonTimer"><padding left="10" right="10" top="70"/></control>');

// In the vertical case the bar fills from the bottom: 0.3 of the height 10 gives a mask of 3 that
// starts at y 7. A value of 7 without a type and a maximum of 0 both expect a hidden fill.
test.each([
  [{}, [0, 200, 10]],
  [{ value: 0.25, type: 'inc' }, [0, 50, 10]],
  [{ value: 0.3, type: 'inc', direction: 'vertical' }, [7, 200, 3]],
  [{ value: 7 }, undefined],
  [{ maximum: 0, type: 'inc' }, undefined],
])('a bar with %o shows %o of its fill', (properties, shown) => {
  const [mask, , fill] = kit.show(new ProgressBar(), {
    skin: 'p',
    width: 200,
    height: 10,
    ...properties,
  }).children;
  expect(fill!.visible ? [mask!.y, mask!.width, mask!.height] : undefined).toEqual(shown);
});

test('a button timer counts down inside its button, switches to the time bank, and moves to another button', () => {
  // Both mocks make the labels predictable: the unit becomes "s" and a number its plain string.
  vi.spyOn(Lang, 'lang').mockReturnValue('s');
  vi.spyOn(ComplexFormat, 'getLabel').mockImplementation(String);
  const [call, fold] = ['Call<br/>10', 'Fold'].map(label =>
    kit.show(new Button(), { skin: 'b', width: 220, height: 80, label }),
  );
  const timer = kit.show(new ButtonTimer(), { skin: 't' });
  // The offset of 5000 cancels the start time that lies 5000 ahead. After 2000 of the 4000
  // milliseconds the label shows 2s, and the fill is half of 220 - 10 - 10 = 200 pixels wide.
  const turn = { startTime: performance.now() + 5000, delay: 4000, runtimeOffset: 5000, bank: false };
  timer.setButton(call);
  timer.setDelay(turn);
  kit.wait(2000);
  const bar = call!.children[0]!.children[1] as ProgressBar;
  expect([call!.label, bar.y, bar.children[0]!.width]).toEqual([
    '{size|Call|-1}{size|<br/>10<br/>2s|-8}',
    70,
    100,
  ]);
  timer.setDelay({ ...turn, bank: true });
  expect([call!.skin, bar.skin]).toEqual(['bTimebank', 'tTimebank']);
  timer.setButton(fold);
  timer.setDelay(turn);
  kit.wait(3000);
  // After 5000 milliseconds the delay is over, so the label stays at 0s and no timer is pending.
  expect([call!.skin, fold!.label, vi.getTimerCount()]).toEqual(['b', '{size|Fold<br/>|-7}0s', 0]);
});
