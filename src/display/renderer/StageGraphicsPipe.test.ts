// @vitest-environment happy-dom
import {
  DefaultBatcher,
  Graphics,
  GraphicsContextSystem,
  type BatchableElement,
  type Renderer,
} from 'pixi.js';
import { expect, test } from 'vitest';
import { StageGraphicsPipe } from './StageGraphicsPipe';

test('a drawing that moves or changes while it is hidden is drawn completely afterwards', () => {
  const drawn: unknown[] = [];
  const batcher = new DefaultBatcher({ maxTextures: 16 });
  const renderer = {
    uid: 0,
    gc: { now: 0, addResourceHash() {} },
    runners: { contextChange: { add() {} } },
    renderPipes: {
      batch: {
        addToBatch(batch: BatchableElement) {
          // The real batcher links itself to the element. updateRenderable later checks the
          // geometry of that batcher.
          batcher.add(batch);
          drawn.push(batch);
        },
      },
    },
  } as unknown as Renderer & { graphicsContext: GraphicsContextSystem };
  renderer.graphicsContext = new GraphicsContextSystem(renderer);
  const pipe = new StageGraphicsPipe(renderer, {} as never);
  const figures = (graphics: Graphics) => {
    drawn.length = 0;
    pipe.addRenderable(graphics, {} as never);
    graphics.didViewUpdate = false;
    return drawn.length;
  };
  /** Moves the drawing like a render group does. */
  const move = (graphics: Graphics) => {
    pipe.updateRenderable(graphics);
    // The flag is cleared before the drawing is added, so only _unseen still knows about the
    // change.
    graphics.didViewUpdate = false;
  };

  const mask = new Graphics().rect(0, 0, 9, 9).fill(0);
  move(mask);
  // The mask had no GPU data when it moved, so the renderer's own update was skipped.
  // addRenderable sets the flag again, and the rectangle is built.
  expect(figures(mask)).toBe(1);
  mask.rect(9, 9, 9, 9).fill(0);
  move(mask);
  expect(figures(mask)).toBe(2);

  // The group of the drawing no longer exists. The drawing moves in another group before it is drawn there.
  batcher.destroy();
  // A destroyed batcher has no geometry, so updateRenderable must not pass the move on to the
  // renderer.
  expect(() => move(mask)).not.toThrow();
});
