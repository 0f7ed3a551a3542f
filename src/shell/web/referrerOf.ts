import { parseUrlParams } from '../../core/addresses/parseUrlParams';

/** Where a link says that it was found: a kind, or a kind, ":" and an id. */
export function referrerOf(link: string): string | undefined {
  if (!link.includes('?')) return undefined;
  const { uiReferrerType: type, uiReferrerId: id } = parseUrlParams(link.slice(link.lastIndexOf('?') + 1));
  return type === undefined ? undefined : [type, id ?? []].flat().join(':');
}
