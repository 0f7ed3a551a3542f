// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import type { CanvasStage } from '../stage/CanvasStage';
import { newSizingState } from '../stage/sizing';
import { SoftKeyboard } from './SoftKeyboard';

/**
 * The stage is a stub with just the fields and events that `SoftKeyboard` uses. Its scale limits
 * the bottom of an input to 1688 * 0.5 = 844 page pixels.
 */
function openKeyboard(top: number, visible: number) {
  vi.spyOn(console, 'log').mockReturnValue();
  const visualViewport = Object.assign(new EventTarget(), { height: visible, offsetTop: 0 });
  vi.stubGlobal('visualViewport', visualViewport);
  const stage = Object.assign(new EventCaller(), { y: 0, scaleY: 0.5 });
  const keyboard = new SoftKeyboard(stage as unknown as CanvasStage, {
    ...newSizingState(),
    currentHeight: 1688,
  });
  keyboard.show({ name: 'input', style: { top: `${top}px`, height: '40px' } });
  keyboard.lift('test');
  return { stage, keyboard, visualViewport };
}

// The first input ends at 500 + 40 + 45 = 585, so the stage moves by 400 - 585 = -185. With 700
// visible pixels the difference is positive and is cut to 0. The third input would end at 915, is
// limited to 844 and gives 600 - 844 = -244.
test.each([
  ['covered by the keyboard', 500, 400, -185],
  ['visible above it', 500, 700, 0],
  ['at the end of the scene', 830, 600, -244],
])('the stage rises for an input %s', (_name, top, visible, y) => {
  expect(openKeyboard(top, visible).stage.y).toBe(y);
});

test('the stage moves down only after the end of the press that closes the keyboard', () => {
  const { stage, keyboard, visualViewport } = openKeyboard(500, 400);
  stage.callEvent('mouseDown');
  expect([keyboard.hide(), keyboard.closing]).toEqual([false, true]);
  visualViewport.height = 844;
  // While `closing` is true, `lift` returns early and the stage keeps its position. Only the
  // second `hide`, after the release, forgets the input.
  keyboard.lift('the keyboard slides away');
  expect(stage.y).toBe(-185);
  stage.callEvent('mouseUp');
  expect([keyboard.hide(), keyboard.closing]).toEqual([true, false]);
  keyboard.lift('resize');
  expect(stage.y).toBe(0);
});
