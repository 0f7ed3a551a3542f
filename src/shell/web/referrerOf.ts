import { parseUrlParams } from '../../core/addresses/parseUrlParams';

/** Returns the source of a link: a type, or a type, ":" and an id. */
export function referrerOf(link: string): string | undefined {
  if (!link.includes('?')) return undefined;
  const { uiReferrerType: type, uiReferrerId: id } = parseUrlParams(link.slice(link.lastIndexOf('?') + 1));
  return type === undefined ? undefined : [type, id ?? []].flat().join(':');
}
