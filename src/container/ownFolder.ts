/**
 * Returns the container's folder from a page parameter, but only if this page is inside that folder. Scripts
 * are loaded from there, so a link must not be able to set another folder.
 */
export function ownFolder(root: unknown): string | undefined {
  if (typeof root !== 'string' || !root) return undefined;
  const own = new URL('..', location.href).href;
  try {
    return new URL(root.replace(/\/?$/, '/'), location.href).href === own ? own : undefined;
  } catch {
    return undefined;
  }
}
