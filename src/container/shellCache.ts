/** Files that the build creates. Other files on the server may be pages of the player's account. */
const OWN_FILE =
  /^(?:index\.html?|page\.(?:css|js)|launcher\.js|app\.js|manifest\.json|(?:assets|fonts|icons|resources)\/.+)?$/;
/**
 * True for the storage, which contains players' pictures. Opened as a page, a picture could run scripts in
 * the client's name.
 */
const isStorage = (address: string) =>
  // Decode the path, because servers accept escaped characters, too.
  new URL(address).pathname.replace(/%[2-7][\da-f]/gi, decodeURIComponent).includes('/storage/');

/** True if an address belongs to a file of the client in this folder. */
function isOwnFile(address: string, folder: string): boolean {
  return address.startsWith(folder) && OWN_FILE.test(address.slice(folder.length).replace(/[?#].*/s, ''));
}

/** True if an answer may be stored for offline use. */
function isKept({ method }: Request, { status, headers }: Response): boolean {
  // An error page must not replace a file. Opaque answers have the status 0.
  return method === 'GET' && status === 200 && !/no-store/i.test(headers.get('Cache-Control') ?? '');
}

/** Loads files from the network. Without a network, the client's own files come from the cache. */
export class ShellCache {
  constructor(
    private readonly _name: string,
    private readonly _caches: CacheStorage,
    private readonly _fetch: (request: Request) => Promise<Response>,
    /** Folder of the client. */
    private readonly _folder: string,
  ) {}

  /** Stores files. A file that can't be loaded now is stored when a page requests it. */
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

  /** Deletes the caches of other versions, but not those of other applications on the same origin. */
  async removeOthers(prefix: string): Promise<void> {
    for (const name of await this._caches.keys()) {
      if (name === this._name || !name.startsWith(prefix)) continue;
      console.log(`Deleting cache ${name}`);
      void this._caches.delete(name);
    }
  }

  async networkFirst(request: Request): Promise<Response> {
    if (request.mode === 'navigate' && isStorage(request.url)) return Response.error();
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

  private async find(request: Request): Promise<Response | undefined> {
    try {
      // The worker and the page request the same file with different headers.
      return await this._caches.match(request, { ignoreVary: true });
    } catch (error) {
      console.log(`Cache response error: ${String((error as Error).message)}`);
      return undefined;
    }
  }
}
