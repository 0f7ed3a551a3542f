/**
 * The container's folder that a page parameter names, if it is the one in which this page's own folder lies. Scripts
 * are loaded from there, and a link must not be able to choose them.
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
