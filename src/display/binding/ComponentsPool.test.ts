// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { RootContainer } from '../objects/RootContainer';
import { ComponentsPool } from './ComponentsPool';

// Class and name share one stack, so an object stored once can be fetched either way.
test('returns the last stored object unchanged, and creates a new one only for a class', () => {
  class Reel extends RootContainer {}
  expect(ComponentsPool.get('Reel')).toBeUndefined();
  const [first, second] = [ComponentsPool.get(Reel), ComponentsPool.get(Reel)];
  expect(first).toBeInstanceOf(Reel);
  expect(second).not.toBe(first);
  const parent = new RootContainer();
  parent.addChild(first, second);
  // Storing also detaches the object from its parent, which is why the parent ends up empty.
  ComponentsPool.store(first);
  ComponentsPool.store(second);
  expect(parent.children).toHaveLength(0);
  // The last one stored comes out first: `second` by name, then `first` by class.
  expect([ComponentsPool.get('Reel'), ComponentsPool.get(Reel)]).toEqual([second, first]);
});
