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

  /** Has everything drawn that waits. */
  pass(): void {
    this.callEvent(ResolutionCall.RENDER);
  }
}

/** A stage without a renderer, 800 by 600; call it before each test. */
export function useTestStage(): TestStage {
  const stage = new TestStage();
  vi.spyOn(Resolution, 'stage', 'get').mockReturnValue(stage as unknown as typeof Resolution.stage);
  // What an earlier test left undrawn would keep the new stage from being listened to.
  RenderManager.release();
  Object.assign(Resolution.workingArea, { width: 800, height: 600 });
  return stage;
}
