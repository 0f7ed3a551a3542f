// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { useControls } from '../../controls/testControls';
import { AnimatedContainer } from './AnimatedContainer';

const scene = useControls();

test('keeps its position, rotates and scales around its centre, and can be reset', () => {
  const box = scene.show(new AnimatedContainer(), { width: 100, height: 40 });
  // Adding 0 turns -0 into 0, because toEqual treats them as different.
  const at = (x: number, y: number) => {
    scene.stage.pass();
    const point = box.toGlobal({ x, y });
    return [Math.round(point.x) + 0, Math.round(point.y) + 0];
  };
  box.setPosition(10, 20);
  expect(at(0, 0)).toEqual([10, 20]);
  box.scale.set(2);
  box.rotation = Math.PI;
  // The centre stays at (10 + 50, 20 + 20). Doubled and turned by half a circle, the corner lies
  // 100 to the right of it and 40 below.
  expect([at(50, 20), at(0, 0)]).toEqual([
    [60, 40],
    [160, 80],
  ]);
  box.x = 30;
  box.setSize(200, 40);
  expect([at(100, 20), box.x, box.y]).toEqual([[130, 40], 30, 20]);

  box.alpha = 0.5;
  box.pivot = { x: 3, y: 4 };
  box.clear();
  expect([at(0, 0), at(10, 10), box.alpha]).toEqual([[0, 0], [10, 10], 1]);
  // The offset counts twice in the position and once in the inner pivot, so 5 remains.
  box.pivot.x = 5;
  expect(at(0, 0)).toEqual([5, 0]);
});
