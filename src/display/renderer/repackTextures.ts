import type { Container } from 'pixi.js';

/**
 * Sends everything in a container to the GPU again, with the current positions of all textures. Use it if
 * very many sprites must be updated. This is cheaper than a texture listener for each sprite.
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
