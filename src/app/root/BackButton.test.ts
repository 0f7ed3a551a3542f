// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';
import { BackList } from '../../display/input/BackList';
import { Resolution } from '../../display/stage/Resolution';
import type { PokerMobilePage } from '../../shell/pages/PokerMobilePage';
import { BackButton } from './BackButton';

afterEach(() => void vi.restoreAllMocks());

test.each([
  ['three presses within a second leave', true, [0, 500, 999], 'back back exit'],
  ['three slower ones only go back', true, [0, 500, 1001], 'back back back'],
  ['with nowhere to go, the second press leaves', false, [0, 2999], 'back warn back exit'],
  ['a late second press warns again', false, [0, 3001], 'back warn back warn'],
])('%s', (_name, canGoBack, times, expected) => {
  vi.spyOn(Resolution, 'back', 'get').mockReturnValue(new BackList());
  const steps: string[] = [];
  const currentPage = { showLogoutWarning: () => void steps.push('warn') } as PokerMobilePage;
  const button = new BackButton(
    { currentPage },
    { backAction: () => (steps.push('back'), canGoBack), closeApplication: () => void steps.push('exit') },
  );
  for (const time of times) {
    vi.spyOn(performance, 'now').mockReturnValue(time);
    button.press();
  }
  expect(steps.join(' ')).toBe(expected);
});
