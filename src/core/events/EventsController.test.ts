/*
 * Pins down the order, identity and removal of listeners in `EventsController`, and the
 * inheritance of markers in `Interfaces`. Most tests register named listeners from `heard`, raise
 * an event and compare the recorded names. Where a test has several steps, `calls.splice(0)`
 * returns the names so far and empties the array, so that the next step starts from nothing.
 */
import { describe, expect, it } from 'vitest';
import { EventCaller } from './EventCaller';
import { EventsController } from './EventsController';
import { Interfaces } from './Interfaces';

const heard = () => {
  // Each call of `as` makes a new function, even for the same name. A test that removes or repeats
  // a listener must therefore keep the reference.
  const calls: string[] = [];
  return { calls, as: (name: string) => () => void calls.push(name) };
};

describe('EventsController', () => {
  it('calls the first-call listener, then the normal ones in order, then the last-call listener', () => {
    const { calls, as } = heard();
    const events = new EventsController();
    // Added before the others but expected at the end, which shows that the priority counts and
    // not the order of adding.
    events.addEvent('x', as('L'), null, 'lastCall');
    for (const name of ['A', 'B', 'C']) events.addEvent('x', as(name));
    events.addEvent('x', as('replaced'), null, 'firstCall');
    // Takes the single first-call slot from the listener above, so "replaced" must not show up in
    // the result.
    events.addEvent('x', as('F'), null, 'firstCall');
    events.callEvent('x', events);
    expect(calls.join('')).toBe('FABCL');
  });

  it('passes the type, the target and null for missing data, with the context as "this"', () => {
    const got: unknown[] = [];
    const context = {};
    const caller = new EventCaller();
    // A normal function, because an arrow function would ignore the context that the call passes
    // as "this".
    caller.addEvent(
      'change',
      function (...args) {
        got.push(this, ...args);
      },
      context,
    );
    caller.callEvent('change#once');
    expect(got).toEqual([context, 'change', caller, null]);
    expect(caller.hasEvents('change')).toBe(false);
  });

  it('keeps one record for each callback and context, and removes by callback, context or tag', () => {
    const { calls, as } = heard();
    const events = new EventsController();
    const [a, b] = [as('a'), as('b')];
    const [one, two] = [{}, {}];
    // The third round repeats the first callback and context, so two records remain and "a" is
    // heard twice.
    for (const context of [one, two, one]) events.addEvent('x', a, context);
    events.callEvent('x');
    expect(calls.splice(0)).toEqual(['a', 'a']);
    events.removeEvent('x', a, two);
    // Without a context the callback alone decides, so this finds the record that was added with
    // `one`.
    events.removeEvent('x', a);
    expect(events.hasEvents('x')).toBe(false);
    events.addEvent('x', a, 'tag');
    // `b` was never added. The tag alone matches, and the record of `a` goes.
    events.removeEvent('x', b, 'tag');
    expect(events.hasEvents('x')).toBe(false);
  });

  it('calls the listeners of the start, even if listeners are added or removed during the call', () => {
    const { calls, as } = heard();
    const events = new EventsController();
    const late = as('late');
    const added = as('added');
    events.addEvent('x', () => {
      // The running call keeps its old list, because the change is made on a copy. So "late" is
      // still heard in the first call, and "added" only in the second.
      events.removeEvent('x', late);
      events.addEvent('x', added);
    });
    events.addEvent('x', late);
    events.callEvent('x');
    expect(calls.splice(0)).toEqual(['late']);
    events.callEvent('x');
    expect(calls).toEqual(['added']);
  });

  it('removes every listener that a #once call reaches, even one that is registered twice', () => {
    const { calls, as } = heard();
    const events = new EventsController();
    const both = as('both');
    const again = () => {
      calls.push('again');
      // The record is dropped before its callback runs, so adding it again here creates a new one
      // that outlives the call.
      events.addEvent('x', again);
    };
    events.addEvent('x', both, null, 'firstCall');
    // Same callback in the first slot and in the list. Dropping the list record empties the slot
    // first and needs a second pass, yet both are called, since the call took them beforehand.
    events.addEvent('x', both);
    events.callEvent('x#once');
    expect(calls.splice(0)).toEqual(['both', 'both']);
    expect(events.hasEvents('x')).toBe(false);
    events.addEvent('x', again);
    events.callEvent('x#once');
    expect(calls).toEqual(['again']);
    expect(events.hasEvents('x')).toBe(true);
  });

  it('refuses an empty type, and ignores everything once it is destroyed', () => {
    const events = new EventsController();
    expect(() => events.addEvent('', () => 0)).toThrow('An event needs a type!');
    events.addEvent('x', () => 0, null, 'firstCall');
    events.destructor();
    // Does not throw, because the check for a destroyed object comes before the check of the type.
    events.addEvent('', () => 0);
    events.addEvent('x', () => 0);
    expect(events.hasEvents('x')).toBe(false);
  });

  it('gets its name from its class and its number', () => {
    class Lobby_2 extends EventCaller {}
    const [first, second] = [new Lobby_2(), new Lobby_2()];
    expect(String(first)).toBe('[- Lobby -]');
    // The counter is shared by all controllers of the module, so the test reads the first number
    // instead of expecting a fixed one.
    const [, number] = /^Lobby#E(\d+)$/.exec(first.name)!;
    expect(second.name).toBe(`Lobby#E${Number(number) + 1}`);
  });
});

describe('Interfaces', () => {
  it('finds the markers of a class and its bases, except those that it removes', () => {
    class Silent extends EventsController {}
    // Puts false on the prototype of `Silent`, which hides the inherited true and leaves the base
    // class unchanged.
    Interfaces.unmark(Silent, 'IDestructor');
    const silent = new Silent();
    expect(Interfaces.check(silent, 'IEventCaller')).toBe(true);
    expect(Interfaces.check(silent, 'IDestructor')).toBe(false);
    expect(Interfaces.cast({}, 'INamed')).toBeNull();
    expect(Interfaces.check(null, 'INamed')).toBe(false);
  });
});
