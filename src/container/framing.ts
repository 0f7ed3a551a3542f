/**
 * True if the page is in a frame of another site that is not listed in `frameSites`. Such a site could put
 * the invisible client over its own buttons, so that the player's taps buy chips.
 */
export function isFramedByStranger(sites: readonly string[]): boolean {
  if (window === window.top) return false;
  // Some browsers don't list the frames around a page. Then use the referrer.
  const led = /^https?:\/\/[^/]+/.exec(document.referrer)?.[0] ?? '';
  const { ancestorOrigins = [led] } = location as Partial<Location>;
  return Array.from(ancestorOrigins).some(origin => origin !== location.origin && !sites.includes(origin));
}

/** Shows a link that opens the client in its own window. */
export function showWayOut(name: string): void {
  const href = location.origin + location.pathname;
  const link = Object.assign(document.createElement('a'), { href, target: '_blank', textContent: name });
  link.style.color = 'inherit';
  document.getElementById('launcher')?.remove();
  document.getElementById('errorMessage')?.replaceChildren(link);
}
