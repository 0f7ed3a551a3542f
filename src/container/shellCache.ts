/** What the build makes. Anything else that the server has beside it may be a page of the player's account. */
const OWN_FILE =
  /^(?:index\.html?|page\.(?:css|js)|launcher\.js|app\.js|manifest\.json|(?:assets|fonts|icons|resources)\/.+)?$/;
const BUNDLE = 'app.js';
/** What never changes under its address. */
const LASTING = /^(?:assets\/|resources\/.*[?&]version=[\da-f]{12}$)/;
/** Players' pictures lie there. One opened as a page could run scripts, in the client's name. */
const isStorage = (address: string) =>
  // Servers also find what is written with escapes.
  new URL(address).pathname.replace(/%[2-7][\da-f]/gi, decodeURIComponent).includes('/storage/');

/** Whether an address is that of a file of the client, which lies in this folder. */
export function isOwnFile(address: string, folder: string): boolean {
  return address.startsWith(folder) && OWN_FILE.test(address.slice(folder.length).replace(/[?#].*/s, ''));
}

/** Whether an answer may be kept for the time without a network. */
function isKept({ method }: Request, { status, headers }: Response): boolean {
  // An error page must not replace the file; opaque answers have no status.
  return method === 'GET' && status === 200 && !/no-store/i.test(headers.get('Cache-Control') ?? '');
}

/** Answers from the network; the client's own files also while there is none. */
export class ShellCache {
  constructor(
    private readonly _name: string,
    private readonly _caches: CacheStorage,
    private readonly _fetch: (request: Request) => Promise<Response>,
    /** Where the client lies. */
    private readonly _folder: string,
  ) {}

  /** An address that can't be fetched now is stored when a page asks for it. */
  async fill(addresses: readonly string[]): Promise<void> {
    const cache = await this._caches.open(this._name);
    console.log('Add cache');
    for (const address of addresses) {
      try {
        await cache.add(address);
      } catch (error) {
        console.log(`Error with cache add: ${address}`, error);
      }
    }
  }

  /**
   * Other programs of the origin keep theirs. The last one with a client stays for another version: until this worker took
   * over, the one before served the new page, too, and what that has loaded lies there.
   */
  async removeOthers(prefix: string): Promise<void> {
    const names = await this._caches.keys();
    const older = names.filter(name => name !== this._name && name.startsWith(prefix));
    let last: string | undefined;
    for (const name of older.toReversed()) {
      if (!last && (await this.hasClient(name))) last = name;
      else {
        console.log(`Deleting cache ${name}`);
        void this._caches.delete(name);
      }
    }
    if (last) await this.removeForeign(last);
    await this.removeForeign(this._name);
  }

  /** A worker that comes with a push message, and not with a page, has stored no more than its shell. */
  private async hasClient(name: string): Promise<boolean> {
    const files = await (await this._caches.open(name)).keys();
    return files.some(({ url }) => url.startsWith(`${this._folder}${BUNDLE}`));
  }

  /** Older workers also stored pages of the account; one of them may have had this version's number. */
  private async removeForeign(name: string): Promise<void> {
    const cache = await this._caches.open(name);
    for (const request of await cache.keys())
      if (!isOwnFile(request.url, this._folder)) void cache.delete(request);
  }

  async networkFirst(request: Request): Promise<Response> {
    if (request.mode === 'navigate' && isStorage(request.url)) return Response.error();
    if (globalThis.navigator?.onLine === false && this.isLasting(request)) {
      // Each file that is asked for in vain leaves an error in the console, and there are hundreds.
      const stored = await this.find(request);
      if (stored) return stored;
    }
    try {
      const response = await this._fetch(request);
      void this.cache(request, response);
      return response;
    } catch {
      return (await this.find(request)) ?? Response.error();
    }
  }

  async cache(request: Request, response: Response): Promise<void> {
    if (!isOwnFile(request.url, this._folder) || !isKept(request, response)) return;
    try {
      const copy = response.clone();
      await (await this._caches.open(this._name)).put(request, copy);
    } catch (error) {
      console.log(`PWA cache error: ${String((error as Error).message)}`);
    }
  }

  private isLasting({ url }: Request): boolean {
    return url.startsWith(this._folder) && LASTING.test(url.slice(this._folder.length));
  }

  private async find(request: Request): Promise<Response | undefined> {
    try {
      // The worker and the page ask for one file with different headers.
      const options = { ignoreVary: true };
      const cache = await this._caches.open(this._name);
      // A new page without its client would not start, where the last one still does.
      const own = request.mode !== 'navigate' || (await this.hasClient(this._name));
      return (own && (await cache.match(request, options))) || (await this._caches.match(request, options));
    } catch (error) {
      console.log(`Cache response error: ${String((error as Error).message)}`);
      return undefined;
    }
  }
}
