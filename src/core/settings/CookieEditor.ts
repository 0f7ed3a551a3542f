/** The page's cookies, through which the client and the operator's web pages share the language. */
export class CookieEditor {
  /** Nothing for a value that can't be decoded: anybody on the domain may have written it. */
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
