interface TreeNode {
  readonly parent?: TreeNode | null;
}

/** Returns true if the object is the container or one of its descendants. */
export function objectContained(
  object: TreeNode | null | undefined,
  container: TreeNode | null | undefined,
): boolean {
  if (!container) return false;
  let current = object;
  while (current && current !== container) current = current.parent;
  return !!current;
}
