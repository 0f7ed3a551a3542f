import { RenderGroupSystem, type Renderer, type RenderGroup } from 'pixi.js';

/** What the renderer's system keeps to itself. */
interface GroupSystemHooks {
  _updateRenderGroups(group: RenderGroup): void;
}

const MOST_CHANGES = 2000;
/** Counting takes time, too. A prime, so that every hidden group has its turn. */
const CALLS_BETWEEN_COUNTS = 61;

const Base = RenderGroupSystem as unknown as new (renderer: Renderer) => GroupSystemHooks;

/** A render group that is not shown costs nothing: what changes in it waits until it is. */
export class StageGroupSystem extends Base {
  static readonly extension = RenderGroupSystem.extension;
  private _calls = 0;

  override _updateRenderGroups(group: RenderGroup): void {
    if (!group.renderGroupParent || group.root.globalDisplayStatus === 7) super._updateRenderGroups(group);
    else if (++this._calls % CALLS_BETWEEN_COUNTS === 0) rest(group);
  }
}

/** While nobody looks, a group's lists of changes would grow and hold what is long gone: then it starts anew. */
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
