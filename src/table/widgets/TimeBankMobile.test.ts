// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { useControls } from '../../controls/testControls';
import { TimeBankMobile } from './TimeBankMobile';

const scene = useControls();

test('counts down the remaining time, and leaves no timer', () => {
  const bank = scene.show(new TimeBankMobile(), { skin: 'bank', label: 'Time' });
  const shown = vi.spyOn(bank, 'setTimeLabel');
  const idle = vi.getTimerCount();
  bank.startTimeBank(5000, 0, 0);
  // Restarts a running countdown. Of 30 seconds, the 10 between 1000 and 11,000 are already used,
  // so 20 are shown.
  bank.startTimeBank(30_000, 1000, 11_000);
  expect([shown.mock.lastCall, bank.active]).toEqual([[20], false]);
  scene.wait(18_500);
  // 1.5 seconds remain, and the label rounds them up to 2.
  expect(shown.mock.lastCall).toEqual([2]);
  scene.wait(2000);
  // The timer count is back at its initial value, so neither start left a timer behind.
  expect([shown.mock.lastCall, vi.getTimerCount()]).toEqual([[0], idle]);
});

test('is disabled at the end of a turn until the next turn offers it', () => {
  const bank = scene.show(new TimeBankMobile(), { skin: 'bank', label: 'Time' });
  // Switched on first, so that the result can only come from stop.
  bank.active = true;
  bank.stop();
  expect(bank.active).toBe(false);
});
