/**
 * Whether the page stands in a frame of another site that the build's `frameSites` don't name. Such a site could lay
 * it invisibly over its own buttons, and have the player's taps buy chips.
 */
export function isFramedByStranger(sites: readonly string[]): boolean {
  if (window === window.top) return false;
  // A browser that doesn't name the frames around the page still tells who led to it.
  const led = /^https?:\/\/[^/]+/.exec(document.referrer)?.[0] ?? '';
  const { ancestorOrigins = [led] } = location as Partial<Location>;
  return Array.from(ancestorOrigins).some(origin => origin !== location.origin && !sites.includes(origin));
}

/** Leads to the client in a window of its own. */
export function showWayOut(name: string): void {
  const href = location.origin + location.pathname;
  const link = Object.assign(document.createElement('a'), { href, target: '_blank', textContent: name });
  link.style.color = 'inherit';
  document.getElementById('launcher')?.remove();
  document.getElementById('errorMessage')?.replaceChildren(link);
}
