// @vitest-environment happy-dom
import { Container } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { QVLog } from '../../core/log/QVLog';
import { CanvasStage } from './CanvasStage';

test('if the device can not draw, the stage still works and logs errors', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const error = vi.spyOn(QVLog, 'error').mockReturnValue();
  // Creation ends at the first layer without a renderer, so only "main" exists, without a canvas.
  const stage = await CanvasStage.create(0, ['main', 'web']);
  expect(stage.valid).toBe(false);
  expect(error.mock.lastCall?.[0]).toBe("[window] Couldn't create renderer!");

  const element = new Container();
  // "web" was never created, so the lookup logs an error and falls back to the lowest layer. That
  // is where `containElement` finds the element.
  stage.addElement(element, 'web');
  expect(error.mock.lastCall?.[0]).toBe('[window] Request undefined stage layer..');
  expect(stage.containElement(element)).toBe(true);
  stage.setViewport(1280, 720, 1000, 562);
  // 1000 / 1280 = 0.78125 and 562 / 720 = 0.7806 both round to 0.781.
  expect([stage.scaleX, stage.scaleY]).toEqual([0.781, 0.781]);
  stage.requestRender();
  stage.requestRender('all');
  stage.fullscreenAvailable = true;
  expect(stage.getMouseX()).toBe(0);

  const listener = vi.fn();
  stage.addEvent('mouseOut', listener);
  stage.callEvent('mouseOut');
  expect(listener).not.toHaveBeenCalled();
  stage.addEvent('rActivity', listener);
  // The stage starts active, so this assignment changes nothing and raises no event. Only the next
  // one does.
  stage.active = true;
  stage.active = false;
  expect(listener).toHaveBeenCalledExactlyOnceWith('rActivity', stage, false);
  stage.destructor();
  expect(stage.hasEvents('rActivity')).toBe(false);
});
