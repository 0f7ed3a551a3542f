/*
 * Checks how several visibility sources combine into one value and when a change is raised.
 */
import { expect, test } from 'vitest';
import { VisibilityController } from './VisibilityController';

test('is visible while all sources are visible, and reports only changes', () => {
  const visibility = new VisibilityController();
  const changes: boolean[] = [];
  visibility.addEvent('change', (_type, _target, value) => changes.push(value));
  visibility.process('core', true);
  visibility.process('data', false);
  visibility.process('core', false);
  // "data" still hides the object, so this raises nothing.
  visibility.process('core', true);
  expect([visibility.value, visibility.check('data'), visibility.check('game')]).toEqual([
    false,
    false,
    true,
  ]);
  // Removing the last hidden source raises true. The second call changes nothing.
  visibility.disable('data');
  visibility.disable('data');
  visibility.process('state', true);
  expect(changes).toEqual([false, true]);
});
