export type AddressParams = Readonly<Record<string, unknown>>;

/** Schemes that run code in the client's own page or open the player's own files. */
const UNSAFE_SCHEMES = ['javascript', 'vbscript', 'data', 'blob', 'filesystem', 'file'];

export class UrlUtils {
  /** Removes trailing slashes. If the text has spaces, removes all white space. */
  static cleanupUrl(value: string | null | undefined): string {
    if (!value) return '';
    const text = value.includes(' ') ? value.replace(/\s/g, '') : value;
    let end = text.length;
    while (text[end - 1] === '/') end--;
    return text.slice(0, end);
  }

  static getServiceUrl(host: string, service: string, params?: AddressParams | null): string {
    return UrlUtils.packParmsToUrl(host + service, params);
  }

  static getRedirectorUrl(host: string, page: string, params?: AddressParams | null): string {
    return UrlUtils.packParmsToUrl(`${host}/client-redirect?to=${encodeValue(page)}`, params);
  }

  static getNavigateUrl(host: string, relative: string): string {
    if (UrlUtils.isAbsoluteUrl(relative)) return relative;
    return host + (relative.startsWith('/') || host.endsWith('/') ? '' : '/') + relative;
  }

  static isAbsoluteUrl(url: string): boolean {
    return url.startsWith('http://') || url.startsWith('https://');
  }

  /**
   * True if an address is safe to open: it leads to a page, a part of the client or another application, and
   * runs no code here.
   */
  static isSafeUrl(url: string): boolean {
    // Browsers ignore white space and control characters in a scheme, too.
    // oxlint-disable-next-line no-control-regex
    const scheme = /^([a-z][a-z\d+.-]*):/i.exec(url.replace(/[\s\u0000-\u001f]/g, ''))?.[1];
    return scheme === undefined || !UNSAFE_SCHEMES.includes(scheme.toLowerCase());
  }

  /** Adds parameters to an address and replaces those that it already has. Skips empty values. */
  static packParmsToUrl(url: string, params?: AddressParams | null): string {
    if (!params) return url;
    const hash = url.indexOf('#');
    const fragment = hash < 0 ? '' : url.slice(hash);
    let address = hash < 0 ? url : url.slice(0, hash);
    let added = '';
    for (const [name, value] of Object.entries(params)) {
      if (!value) continue;
      const text = encodeValue(String(value));
      const known = new RegExp(`([?&]${escapePattern(name)}=)[^&\\s]*`);
      if (known.test(address)) address = address.replace(known, (_found, start: string) => start + text);
      else added += `&${name}=${text}`;
    }
    return address + (address.includes('?') ? added : `?${added.slice(1)}`) + fragment;
  }
}

/**
 * Encodes only characters that would end the value or add another one, because callers may have encoded the
 * rest.
 */
function encodeValue(text: string): string {
  // oxlint-disable-next-line no-control-regex
  return text.replace(/[&#\s\u0000-\u001f\u007f]/g, encodeURIComponent);
}

function escapePattern(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
}
