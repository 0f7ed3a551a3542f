export type UrlParams = Record<string, string | string[]>;

/** Value of a name without "=", so that the name counts as set. */
const SET = 'true';

/** Reads pairs joined by "&". A repeated name gets a list of its values. */
export function parseUrlParams(text: string): UrlParams {
  const params: UrlParams = Object.create(null);
  for (const pair of text.split('&')) {
    if (!pair) continue;
    const [name = '', raw] = pair.split('=');
    const value = raw === undefined ? SET : decode(raw);
    const known = params[name];
    if (known === undefined) params[name] = value;
    else if (Array.isArray(known)) known.push(value);
    else params[name] = [known, value];
  }
  return params;
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
