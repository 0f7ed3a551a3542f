/*
 * Checks in which order a resource reports its result and what remains of it after destruction.
 * The tests settle a `StaticResource` by hand and compare the events that `listen` has recorded.
 */
import { expect, test } from 'vitest';
import { AnimatedResource } from '../images/AnimatedResource';
import { LottieResource } from '../images/LottieResource';
import { AbstractAsynchronousResource } from './AbstractAsynchronousResource';

class StaticResource extends AbstractAsynchronousResource {
  /**
   * Opens the protected methods, so that a test decides when and how the resource settles.
   */
  finish = () => this.validateComplete();
  fail = () => this.validateFailed('No luck');
}

function listen(resource: AbstractAsynchronousResource): unknown[] {
  const heard: unknown[] = [];
  resource.addEvent('valid', (_type, _target, valid) => heard.push(valid));
  resource.addEvent('destroying', type => heard.push(type));
  return heard;
}

test('callers that wait get the result after the listeners', async () => {
  const resource = new StaticResource('a');
  const heard = listen(resource);
  const waiters = ['first', 'second'].map(name => resource.validate().then(valid => heard.push(name, valid)));
  resource.finish();
  await Promise.all(waiters);
  // The listener comes first, because promise callbacks run only after the current code. The
  // waiters are expected in reverse order, the last one first.
  expect(heard).toEqual([true, 'second', true, 'first', true]);
  expect(await resource.validate()).toBe(true);

  const failing = new StaticResource('b');
  const answer = failing.validate();
  failing.fail();
  expect([await answer, failing.valid]).toEqual([false, false]);
});

test('a valid static resource cannot be destroyed, but others can', async () => {
  const shared = new StaticResource('a');
  shared.finish();
  const heard = listen(shared);
  shared.destructor();
  // No event was sent, and the resource is still usable.
  expect([heard, shared.valid, shared.destroyed]).toEqual([[], true, false]);

  const pending = new StaticResource('b');
  const pendingHeard = listen(pending);
  const answer = pending.validate();
  pending.destructor();
  // A resource that is still pending also tells its listeners that it won't become valid.
  expect(pendingHeard).toEqual(['destroying', false]);
  expect([await answer, await pending.validate()]).toEqual([false, false]);
  // A result that arrives after destruction must not revive the resource.
  pending.finish();
  expect(pending.valid).toBe(false);

  const own = new LottieResource('c');
  own.source = { w: 10, h: 20, fr: 30 };
  const ownHeard = listen(own);
  // The size stays 20 × 40 in the second call, although that one passes 1 instead of 2.
  expect([own.valid, own.getCoreSize(2), own.getCoreSize(1)]).toMatchObject([
    true,
    { width: 20, height: 40 },
    { width: 20, height: 40 },
  ]);
  own.destructor();
  // It was valid before, so no `false` follows.
  expect(ownHeard).toEqual(['destroying']);
});

test('the same source is decoded once', () => {
  let decoded = 0;
  class Counted extends AnimatedResource {
    protected override async initFrames(): Promise<void> {
      decoded++;
    }
  }
  const resource = new Counted('a');
  const source = {};
  resource.source = source;
  resource.source = source;
  // Assigning the same object again must not start `initFrames` a second time.
  expect(decoded).toBe(1);
});
