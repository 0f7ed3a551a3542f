interface TreeNode {
  readonly parent?: TreeNode | null;
}

/** Whether the object is the container or lies anywhere below it. */
export function objectContained(
  object: TreeNode | null | undefined,
  container: TreeNode | null | undefined,
): boolean {
  if (!container) return false;
  let current = object;
  while (current && current !== container) current = current.parent;
  return !!current;
}
