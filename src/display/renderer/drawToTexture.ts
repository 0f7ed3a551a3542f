import { Texture, type Container } from 'pixi.js';
import type { StageRenderer } from './createRenderer';

/**
 * Draws a container into a texture. The container must be a render group.
 * Unlike the renderer's `render`, this also works while the scene is being prepared (in `onRender`). The
 * current render continues afterwards.
 * The overlay blend mode only works here, because it must read the pixels below. The screen doesn't allow
 * that.
 */
export function drawToTexture(renderer: StageRenderer, container: Container, target: Texture): void {
  const { renderTarget, backBuffer } = renderer;
  const outer = renderTarget.renderTarget ? renderTarget.getBindState() : undefined;
  container.updateLocalTransform();
  renderTarget.renderStart({ target, clear: true, clearColor: [0, 0, 0, 0] });
  backBuffer.useBackBuffer = true;
  try {
    const { renderGroup } = renderer as unknown as {
      renderGroup: { render(options: { container: Container }): void };
    };
    // Don't pass a transform, because the renderer can only store one.
    renderGroup.render({ container });
    renderTarget.finishRenderPass();
  } finally {
    backBuffer.useBackBuffer = false;
    const gone = outer?.target instanceof Texture && outer.target.destroyed;
    if (outer && !gone) renderTarget.renderStart(outer);
  }
}
