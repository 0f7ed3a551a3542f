const STORED_KINDS = new Set(['document', 'script', 'image', 'style', 'font']);
const STORED_PARTS = ['.json', '.wav', '.fnt', '.ogg', '.m4a', '.xml', '.zip'];
/** Whatever their kind. */
const PACK_FILE = /^[^?]*\/resources\//;
/** Opens a page of the player's account. */
const ONE_TIME_CODE = /[?&]otp=/;

type StoredRequest = Pick<Request, 'method' | 'destination' | 'url'>;

/** Whether an answer is kept for the time without a network. */
export function isStored(request: StoredRequest, response: Pick<Response, 'status'>): boolean {
  // An error page must not replace the file; opaque answers have no status.
  if (response.status !== 200 || request.method !== 'GET') return false;
  if (ONE_TIME_CODE.test(request.url)) return false;
  if (PACK_FILE.test(request.url)) return true;
  return STORED_KINDS.has(request.destination) || STORED_PARTS.some(part => request.url.includes(part));
}

/** Answers from the network; what it answered before serves while there is none. */
export class ShellCache {
  constructor(
    private readonly _name: string,
    private readonly _caches: CacheStorage,
    private readonly _fetch: (request: Request) => Promise<Response>,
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

  /** Other programs of the origin keep theirs. */
  async removeOthers(prefix: string): Promise<void> {
    for (const name of await this._caches.keys()) {
      if (name === this._name || !name.startsWith(prefix)) continue;
      console.log(`Deleting cache ${name}`);
      void this._caches.delete(name);
    }
  }

  async networkFirst(request: Request): Promise<Response> {
    try {
      const response = await this._fetch(request);
      if (request.url.startsWith('http')) void this.cache(request, response);
      return response;
    } catch {
      return (await this.find(request)) ?? Response.error();
    }
  }

  async cache(request: Request, response: Response): Promise<void> {
    if (!isStored(request, response)) return;
    try {
      const copy = response.clone();
      await (await this._caches.open(this._name)).put(request, copy);
    } catch (error) {
      console.log(`PWA cache error: ${String((error as Error).message)}`);
    }
  }

  private async find(request: Request): Promise<Response | undefined> {
    try {
      // The worker and the page ask for one file with different headers.
      return await this._caches.match(request, { ignoreVary: true });
    } catch (error) {
      console.log(`Cache response error: ${String((error as Error).message)}`);
      return undefined;
    }
  }
}
