import { RenderGroupSystem, type Renderer, type RenderGroup } from 'pixi.js';

/** Private members of the renderer's system. */
interface GroupSystemHooks {
  _updateRenderGroups(group: RenderGroup): void;
}

const MOST_CHANGES = 2000;
/**
 * Count only on some calls, because counting takes time. A prime number, so that each hidden group is counted
 * sooner or later.
 */
const CALLS_BETWEEN_COUNTS = 61;

const Base = RenderGroupSystem as unknown as new (renderer: Renderer) => GroupSystemHooks;

/**
 * Skips hidden render groups, so that they cost no time. Their changes are applied when they are shown again.
 */
export class StageGroupSystem extends Base {
  static readonly extension = RenderGroupSystem.extension;
  private _calls = 0;

  override _updateRenderGroups(group: RenderGroup): void {
    if (!group.renderGroupParent || group.root.globalDisplayStatus === 7) super._updateRenderGroups(group);
    else if (++this._calls % CALLS_BETWEEN_COUNTS === 0) rest(group);
  }
}

/**
 * Clears the lists of changes of a hidden group if they get too long. Otherwise they would grow and keep
 * destroyed objects in memory. The group is then rebuilt when it is shown.
 */
function rest(group: RenderGroup): void {
  const { childrenToUpdate, childrenRenderablesToUpdate: views } = group;
  let changes = views.index;
  for (const depth in childrenToUpdate) changes += childrenToUpdate[depth]!.index;
  if (changes > MOST_CHANGES) {
    for (const depth in childrenToUpdate) empty(childrenToUpdate[depth]!);
    empty(views);
    group.structureDidChange = true;
    for (const child of group.root.children) {
      child.didChange = true;
      group.onChildUpdate(child);
    }
  }
  for (const inner of group.renderGroupChildren) rest(inner);
}

function empty(changes: { list: unknown[]; index: number }): void {
  changes.list.length = changes.index = 0;
}
