/*
 * Checks the life of shared controllers through the static map: which keys are created, which
 * parameters arrive, and when a controller is dropped. `GCTabs` records the parameters of each
 * `setElement` call, and the filled registry knows only this class. The map is kept between the
 * tests, so they use different build ids.
 */
import { afterEach, expect, test, vi } from 'vitest';

// An empty object is enough, because no test calls `updateConfigurator`.
vi.mock('../style/ControlsConfigurator', () => ({ ControlsConfigurator: {} }));

const { classRegistry } = await import('./classRegistry');
const { GroupController } = await import('./GroupController');

const roles: unknown[] = [];

class GCTabs extends GroupController<object> {
  override setElement(element: object, params?: readonly string[]): void {
    super.setElement(element, params);
    roles.push(params);
  }
}

classRegistry.fill({
  getClass(name) {
    if (name !== 'GCTabs') throw new Error(name);
    return GCTabs;
  },
});

afterEach(() => void roles.splice(0));

test('elements of one build with the same class and style share a controller until all have left', () => {
  const [a, b] = [{}, {}];
  // Only the first pair of brackets supplies parameters, and they are trimmed. All brackets are
  // removed from the key, so the next line finds the same controller.
  GroupController.SUBSCRIBE(a, 'GCTabs.main(tab, first )(ignored)', 'B1');
  GroupController.SUBSCRIBE(a, 'GCTabs.main', 'B1');
  GroupController.SUBSCRIBE(b, 'GCTabs.main|GCTabs', 'B1');
  GroupController.SUBSCRIBE(b, 'GCTabs.main', 'B2');
  expect([...GroupController.CONTROLLERS.keys()]).toEqual(['GCTabs.main.B1', 'GCTabs.B1', 'GCTabs.main.B2']);
  expect(roles[0]).toEqual(['tab', 'first']);

  // `a` was subscribed twice but is stored once, so one call removes it. `b` keeps the controller
  // alive.
  GroupController.UNSUBSCRIBE(a, 'GCTabs.main(tab)', 'B1');
  expect(GroupController.CONTROLLERS.has('GCTabs.main.B1')).toBe(true);
  // `GCGone` has no controller, which only logs a warning.
  GroupController.UNSUBSCRIBE(b, 'GCTabs.main|GCTabs|GCGone', 'B1');
  expect([...GroupController.CONTROLLERS.keys()]).toEqual(['GCTabs.main.B2']);
});

test('an unknown class throws an error, but the entries before it are subscribed', () => {
  expect(() => GroupController.SUBSCRIBE({}, 'GCTabs.x|GCNone', 'B3')).toThrow('GCNone');
  expect(GroupController.CONTROLLERS.has('GCTabs.x.B3')).toBe(true);
});
