interface TreeNode {
  readonly parent?: TreeNode | null;
}

/** Whether one of the object's ancestors is the stage. */
export function isOnStage(object: TreeNode, stage: object | undefined): boolean {
  if (!stage) return false;
  for (let parent = object.parent; parent; parent = parent.parent) if (parent === stage) return true;
  return false;
}
