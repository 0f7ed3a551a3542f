import type { RenderGroup } from 'pixi.js';

/**
 * Makes the next renderer that draws the group start anew: the instructions of another renderer point to that one's
 * buffers, so changes would be written where nobody looks.
 */
export function rebuild(group: RenderGroup | null | undefined): void {
  if (!group) return;
  group.structureDidChange = true;
  if (group.isCachedAsTexture) group.textureNeedsUpdate = true;
  for (const child of group.renderGroupChildren) rebuild(child);
}

/**
 * A renderer keeps the buffers of every group that it has drawn, and with them all that was in it. Should the group be
 * drawn once more, it starts anew.
 */
export function freeBuffers(group: RenderGroup | null | undefined): void {
  if (!group) return;
  group.instructionSet.destroy();
  group.structureDidChange = true;
}
