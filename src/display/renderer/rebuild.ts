import type { RenderGroup } from 'pixi.js';

/**
 * Makes the next renderer build the group again. The instructions of the previous renderer refer to its own
 * buffers, so changes would not be visible.
 */
export function rebuild(group: RenderGroup | null | undefined): void {
  if (!group) return;
  group.structureDidChange = true;
  if (group.isCachedAsTexture) group.textureNeedsUpdate = true;
  for (const child of group.renderGroupChildren) rebuild(child);
}

/**
 * Frees the buffers that a renderer keeps for a group, and all objects that they refer to. If the group is
 * drawn again, it is rebuilt.
 */
export function freeBuffers(group: RenderGroup | null | undefined): void {
  if (!group) return;
  group.instructionSet.destroy();
  group.structureDidChange = true;
}
