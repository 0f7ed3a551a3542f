/*
 * Checks how an action is copied from one component to the next and what happens when a part is
 * missing. Each pass puts the new component in front of `subTargets`, while `currentTarget`
 * remains the one that raised the action.
 */
import { expect, test } from 'vitest';
import { ActionSupport } from './ActionSupport';

test('an action records the components that it passes, without changing the original', () => {
  const [cell, list, dialog] = [{ id: 'cell' }, { id: 'list' }, { id: 'dialog' }];
  const first = { ...ActionSupport.createAction('open|7')!, message: 'hello' };
  const passed = ActionSupport.recallAction(
    ActionSupport.recallAction(ActionSupport.recallAction(first, cell), list),
    dialog,
    'close',
  );
  expect(passed).toEqual({
    action: 'close',
    message: 'hello',
    subTargets: [dialog, list, cell],
    currentTarget: cell,
  });
  expect(first).toEqual({ action: 'open|7', message: 'hello' });
  expect(ActionSupport.createAction('')).toBeUndefined();
});

test('a missing action or component returns undefined, even if the data has circular references', () => {
  // The error message contains the data as JSON, which would throw for this reference to itself.
  // Instances of classes are turned into plain text first.
  class Node {
    self = this;
  }
  expect(ActionSupport.recallAction(null, {})).toBeUndefined();
  expect(ActionSupport.recallAction({ action: 'a', subTargets: [new Node()] }, null)).toBeUndefined();
});
