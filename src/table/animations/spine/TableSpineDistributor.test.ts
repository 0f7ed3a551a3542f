// @vitest-environment happy-dom
import { Container, Rectangle } from 'pixi.js';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { SkinsManager } from '../../../assets/skins/SkinsManager';
import { QVLog } from '../../../core/log/QVLog';
import { SpineAnimator } from '../../../display/stage/SpineAnimator';
import { useTestStage } from '../../../framework/components/testStage';
import { SpineUnit } from '../SpineUnit';
import { type PackageConfig, SpineAnimationProcessor } from './SpineAnimationProcessor';
import { TableSpineDistributor } from './TableSpineDistributor';

/**
 * Replaces prepareConfig() after construction. This works because the processor does not call it
 * before the next microtask.
 */
class Layer extends TableSpineDistributor {
  override distribute(id: string, config: PackageConfig): void {
    const processor = Object.assign(new SpineAnimationProcessor(this), { prepareConfig: () => config });
    this.addAnimation(processor);
    super.distribute(id, config);
  }
}

/**
 * Scales differ between the axes, so swapped values would show. The angles give exact results: 90
 * is π/2 and 180 is π.
 */
const pose = { x: 10, y: -20, scaleX: 2, scaleY: 3, rotation: 90, shearX: 180, shearY: 0 };

beforeEach(() => {
  vi.useFakeTimers();
  useTestStage();
  vi.spyOn(SkinsManager, 'getSkin').mockReturnValue(undefined);
  // Only 'quake' exists as a bone, so 'lost' takes the path for a missing one.
  vi.spyOn(SpineUnit.prototype, 'getBone').mockImplementation(
    name => (name === 'quake' ? { pose } : undefined) as never,
  );
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(QVLog, level).mockReturnValue();
});
afterEach(() => void vi.useRealTimers().restoreAllMocks());

it('areas of a table move with their bones until the skeleton ends, and missing ones are skipped', async () => {
  const [layer, table, seats, done] = [new Layer(), new Container(), new Container(), vi.fn()];
  // 'controlsArea' is a valid name but has no element here, while 'ceiling' is not a valid name at
  // all. Both must be skipped without stopping the later tracks.
  layer.setElements(new Map(Object.entries({ tableArea: table, seatsArea: seats })));
  layer.addEvent('action', done);
  const trackBones = [
    { bone: 'quake', target: 'controlsArea' },
    { bone: 'quake', target: 'ceiling' },
    { bone: 'lost', target: 'seatsArea' },
    { bone: 'quake', target: 'tableArea' },
  ];
  layer.distribute('bomb', { name: 'main', trackBones });
  // Advancing by 0 ms lets the queued microtasks of the preparation finish.
  await vi.advanceTimersByTimeAsync(0);
  SpineAnimator.instance.callEvent('update');
  // The seats stay at 0 although their area exists, because their bone does not.
  expect([table.x, table.y, table.scale.x, table.scale.y, seats.x]).toEqual([10, -20, 2, 3, 0]);
  expect([table.rotation, table.skew.x, table.skew.y]).toEqual([Math.PI / 2, Math.PI, 0]);
  (layer.children[0] as SpineUnit).callEvent('complete');
  // A listener left behind would move the table back to 10 here.
  SpineAnimator.instance.callEvent('update');
  expect([table.x, table.scale.x, done.mock.calls.map(call => call[2])]).toEqual([0, 1, ['bomb']]);
});

it("returns the area of a seat at the seat's position", () => {
  const layer = new Layer();
  // Bounds are relative to the seat: 100 + 1 and 200 + 2 give the corner (101, 202).
  const seat = { x: 100, y: 200, throwableAroundArea: { bounds: { x: 1, y: 2, width: 30, height: 40 } } };
  layer.setElements(new Map([['seatsBuilder', { active: [undefined, seat] }]]));
  // Seat 0 is empty, and the id without a number gives no valid index, so both return undefined.
  expect(['seatArea1', 'seatArea0', 'seatArea'].map(id => layer.getSpecificTarget(id))).toEqual([
    new Rectangle(101, 202, 30, 40),
    undefined,
    undefined,
  ]);
});
