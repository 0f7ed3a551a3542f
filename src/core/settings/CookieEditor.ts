/** Reads the page's cookies. The client and the operator's web pages share the language in one. */
export class CookieEditor {
  /** Returns undefined if the value can't be decoded, because any page on the domain may have written it. */
  static getCookie(name: string): string | undefined {
    const cookie = document.cookie.split('; ').find(text => text.startsWith(`${name}=`));
    try {
      return cookie && decodeURIComponent(cookie.slice(name.length + 1));
    } catch {
      return undefined;
    }
  }

  static setCookie(name: string, value: string): void {
    document.cookie = `${name}=${value}`;
  }
}
