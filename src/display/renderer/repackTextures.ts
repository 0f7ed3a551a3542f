import type { Container } from 'pixi.js';

/**
 * Has everything below a container sent to the graphics processor anew, with the present places of all textures. For
 * the rare cases in which very many sprites have to follow: cheaper than each of them listening to its texture.
 */
export function repackTextures(container: Container): void {
  const { renderGroup } = container;
  if (!renderGroup) {
    for (const child of container.children) repackTextures(child);
    return;
  }
  renderGroup.structureDidChange = true;
  for (const { root } of renderGroup.renderGroupChildren) repackTextures(root);
}
