import { Texture, type Container } from 'pixi.js';
import type { StageRenderer } from './createRenderer';

/**
 * Draws a container, which must be a render group, into a texture. Unlike the renderer's own `render` this may run
 * while the scene is being prepared for drawing (in `onRender`): the render under way goes on where it was.
 * Only here is the overlay blend mode drawn as such: it reads what lies below, which the screen doesn't allow.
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
    // Without a transform of its own: the renderer keeps only one of them aside.
    renderGroup.render({ container });
    renderTarget.finishRenderPass();
  } finally {
    backBuffer.useBackBuffer = false;
    const gone = outer?.target instanceof Texture && outer.target.destroyed;
    if (outer && !gone) renderTarget.renderStart(outer);
  }
}
