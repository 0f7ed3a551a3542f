// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventCaller } from '../../core/events/EventCaller';
import type { ClickData } from '../objects/ClickData';
import { ClampClickMixin, type ClampTarget } from './ClampClickMixin';

/** Has the same pointer states as composite buttons. */
class Button extends EventCaller implements ClampTarget {
  /**
   * Differs from "up", so the first update in `configurate` is already a change of state, at a
   * time when the mixin has no timer yet.
   */
  state = '';
  clampAction = 'menu';
  clampTime = 500;
  clicks = 0;
  private down = false;

  configurate(): void {
    this.updateState();
  }

  resetState(): void {
    this.down = false;
    this.updateState();
  }

  updateState(): void {
    this.state = this.down ? 'down' : 'up';
  }

  drawState(): void {}

  eventListenerParamsChange(): void {}

  eventListenerDown(_type: string, _target: unknown, data: ClickData): void {
    // Calls the override of the mixin. It lets a new press through because the mixin clears its
    // block before it calls this method.
    if (this.checkToStopInteraction(data)) return;
    this.down = true;
    this.updateState();
  }

  eventListenerUp(): void {
    this.resetState();
  }

  checkToStopInteraction(_data: ClickData): boolean {
    return false;
  }

  /**
   * Nothing here watches the properties, so the change is reported by hand with the name of the
   * changed key.
   */
  change(name: 'clampAction' | 'clampTime', value: unknown): void {
    (this as Record<string, unknown>)[name] = value;
    (this as ClampTarget).eventListenerParamsChange('change', null, new Set([name]));
  }
}

const data = {} as ClickData;
let button: InstanceType<ReturnType<typeof ClampClickMixin<typeof Button>>>;
let actions: string[];

const press = () => button.eventListenerDown('', null, data);
/**
 * The click check follows the release, so it passes only if the release has left the block of a
 * long press in place.
 */
const release = () => {
  button.eventListenerUp('', null, data);
  if (!button.checkToStopInteraction(data)) button.clicks++;
};

// The clock is faked before the button exists, so its timer can't pick up the real one.
beforeEach(() => {
  vi.useFakeTimers();
  actions = [];
  button = new (ClampClickMixin(Button))();
  button.configurate();
  button.addEvent('action', (_type, _target, { action }) => actions.push(action));
});

afterEach(() => {
  button.destructor();
  vi.useRealTimers();
});

test('a long press raises its action once and is not a click', () => {
  press();
  vi.advanceTimersByTime(499);
  expect(actions).toEqual([]);
  // Long enough for four more periods of 500 ms, so a repeating timer would show up as extra
  // actions.
  vi.advanceTimersByTime(2000);
  // The button is drawn as released although the pointer is still down.
  expect([actions, button.state]).toEqual([['menu'], 'up']);
  release();
  expect(button.clicks).toBe(0);
  // The next press lifts the block, so this short one counts as a click, and its release stops the
  // timer.
  press();
  release();
  vi.advanceTimersByTime(2000);
  expect([actions.length, button.clicks]).toEqual([1, 1]);
});

test('a new time restarts the delay, and a new action or the end of the press cancels it', () => {
  press();
  vi.advanceTimersByTime(400);
  // 400 ms of 500 have passed. The new 300 ms count from here, so nothing may happen during the
  // next 299.
  button.change('clampTime', 300);
  vi.advanceTimersByTime(299);
  expect(actions).toEqual([]);
  // Comes 1 ms before the action is due. The button stays down, but the timer doesn't start again
  // during this press.
  button.change('clampAction', 'other');
  vi.advanceTimersByTime(1000);
  release();
  press();
  // Ends the press without a release. The change from "down" to "up" alone has to stop the timer.
  button.resetState();
  vi.advanceTimersByTime(1000);
  expect(actions).toEqual([]);
});
