import { expect, test } from 'vitest';
import { ActionSupport } from './ActionSupport';

test('an action remembers its way up and stays as it was', () => {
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

test('a missing record or component gives nothing, also when the record holds objects in circles', () => {
  class Node {
    self = this;
  }
  expect(ActionSupport.recallAction(null, {})).toBeUndefined();
  expect(ActionSupport.recallAction({ action: 'a', subTargets: [new Node()] }, null)).toBeUndefined();
});
