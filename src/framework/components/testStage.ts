import { vi } from 'vitest';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { RenderManager } from '../../display/stage/RenderManager';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';

class TestStage extends InteractiveContainer {
  readonly devicePixelRatio = 1;
  mouse = { x: 0, y: 0 };

  getMouseX(): number {
    return this.mouse.x;
  }

  getMouseY(): number {
    return this.mouse.y;
  }

  /** Draws all waiting changes. */
  pass(): void {
    this.callEvent(ResolutionCall.RENDER);
  }
}

/** Creates a stage without a renderer, 800 by 600. Call it before each test. */
export function useTestStage(): TestStage {
  const stage = new TestStage();
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as unknown as typeof Resolution.stage);
  // Changes left over from an earlier test would prevent the manager from listening to the new stage.
  RenderManager.release();
  Object.assign(Resolution.workingArea, { width: 800, height: 600 });
  return stage;
}
