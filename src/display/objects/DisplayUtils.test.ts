// @vitest-environment happy-dom
import { Container, Point } from 'pixi.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Resolution } from '../stage/Resolution';
import { DisplayUtils } from './DisplayUtils';
import { RootContainer } from './RootContainer';
import { RootSprite } from './RootSprite';
import { SimpleShape } from './SimpleShape';

/**
 * Stands in for the real stage through the mocked getter, so that `isOnStage` and `isOnVisible`
 * have a root to compare with.
 */
const stage = Object.assign(new Container(), { scaleX: 1, scaleY: 1 });
const layer = stage.addChild(new Container());

beforeEach(() => {
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as unknown as typeof Resolution.stage);
});
afterEach(() => vi.restoreAllMocks());

// An empty text and null give the default, here 3. A number is returned unchanged.
test.each([
  ['#FFFFFF', 16777215],
  ['0xff', 255],
  [7, 7],
  ['', 3],
  [null, 3],
])('the colour %s is %s', (value, color) => {
  expect(DisplayUtils.extractColor(value, 3)).toBe(color);
});

test('calculates positions and visibility through all parents', () => {
  const [outer, inner, shape] = [new RootContainer(), new RootContainer(), new SimpleShape()];
  outer.setPosition(30, 40);
  outer.scale.set(2);
  inner.setPosition(5, 5);
  shape.setSize(10, 10);
  inner.addChild(shape);
  outer.addChild(inner);
  // Visibility doesn't need a stage: the walk through the parents simply ends at the top.
  expect([DisplayUtils.isOnVisible(shape), DisplayUtils.isOnStage(shape)]).toEqual([true, false]);
  layer.addChild(outer);
  expect(DisplayUtils.isOnStage(shape)).toBe(true);
  // The shape begins at 5 in `outer`, so on the canvas it begins at 30 + 2 * 5 = 40 and 40 + 2 * 5
  // = 50. The point 41, 51 is inside, and 39, 51 is left of it.
  expect(DisplayUtils.pointContained(new Point(41, 51), outer)).toBe(true);
  expect(DisplayUtils.pointContained(new Point(39, 51), outer)).toBe(false);
  // Only the offset of `inner` is added, because the loop stops at `outer`, the direct child of
  // `layer`: 1 + 5 = 6, and 1.4 + 5 = 6.4 is rounded to 6.
  expect(DisplayUtils.toContainerPoint({ x: 1, y: 1.4 }, inner, layer)).toMatchObject({ x: 6, y: 6 });
  expect(DisplayUtils.toContainerPoint({ x: 1, y: 1 }, inner, new Container())).toBeUndefined();
  // The canvas position is 30 + 2 * 6 = 42 and 40 + 2 * 6 = 52. Divided by the scale of 2, this
  // gives 21 and 26.
  expect(DisplayUtils.getScaledPosition(inner, { x: 1, y: 1 })).toMatchObject({ x: 21, y: 26 });
  const image = new RootSprite();
  image.setSize(10, 10);
  expect(DisplayUtils.pointContained(new Point(5, 5), image)).toBe(false);
  outer.visible = false;
  expect([DisplayUtils.isOnVisible(shape), DisplayUtils.pointContained(new Point(41, 51), outer)]).toEqual([
    false,
    false,
  ]);
});
