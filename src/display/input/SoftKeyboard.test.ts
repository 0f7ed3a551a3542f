// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import type { CanvasStage } from '../stage/CanvasStage';
import { newSizingState } from '../stage/sizing';
import { SoftKeyboard } from './SoftKeyboard';

test.each([
  ['covered by the keyboard', 500, 400, -185],
  ['visible above it', 500, 700, 0],
  ['at the end of the scene', 830, 600, -244],
])('the stage rises for an input %s', (_name, top, visible, y) => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.stubGlobal('visualViewport', { height: visible, offsetTop: 0 });
  const stage = { y: 0, scaleY: 0.5 };
  const keyboard = new SoftKeyboard(stage as CanvasStage, { ...newSizingState(), currentHeight: 1688 });
  keyboard.show({ name: 'input', style: { top: `${top}px`, height: '40px' } });
  keyboard.lift('test');
  expect(stage.y).toBe(y);
});
