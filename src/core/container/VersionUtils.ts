import { UrlUtils } from '../addresses/UrlUtils';
import { ContainerConsole } from './ContainerConsole';

/** Version as whole numbers with dots between them. `current` is used first, then `version`. */
export interface VersionRecord {
  readonly current?: string | null | undefined;
  readonly version?: string | null | undefined;
}

const partsOf = (record?: VersionRecord | null) =>
  (record?.current || record?.version)?.split('.').map(Number);

/** Compares and loads version records, for the client and for its container. */
export class VersionUtils {
  static readonly UNDEFINED_VERSION: VersionRecord = {};

  /**
   * True if the update is newer. If the versions have different lengths, only their first or last parts are
   * compared.
   */
  static compare(current?: VersionRecord | null, update?: VersionRecord | null): boolean {
    const own = partsOf(current);
    const offered = partsOf(update);
    if (!own || !offered) return false;
    const alike = own.length === offered.length;
    const at = alike
      ? own.findIndex((part, index) => part !== offered[index])
      : own[0] === offered[0]
        ? -1
        : 0;
    return offered.at(at)! > own.at(at)!;
  }

  /**
   * Opens the store page that the update names for this kind of container. Returns false if there is none.
   */
  static processExternal(clientType: string, update: object | null | undefined): boolean {
    const address: unknown = update && Reflect.get(update, `external-${clientType}`);
    if (typeof address !== 'string' || !address || !UrlUtils.isSafeUrl(address)) return false;
    ContainerConsole.info(`Navigate to external url ${address}`, this);
    location.href = address;
    return true;
  }

  /**
   * Loads a version record and never rejects. A server error gives `UNDEFINED_VERSION`, every other failure
   * gives undefined.
   */
  static async load(address: string, timeout = 1000): Promise<VersionRecord | undefined> {
    ContainerConsole.info(`Load version info from ${address}`, this);
    const request = new AbortController();
    const timer = setTimeout(() => {
      ContainerConsole.error('Fetch timeout', this);
      request.abort();
    }, timeout);
    try {
      ContainerConsole.error('Get update version', this);
      const answer = await fetch(address, { signal: request.signal });
      ContainerConsole.error('Update version reserved', this);
      clearTimeout(timer);
      if (answer.ok) return (await answer.json()) as VersionRecord;
      const troubled = answer.status >= 500 && answer.status <= 599;
      ContainerConsole.info(
        `Version ${troubled ? 'undefined' : 'load failed'}, status '${answer.status}'`,
        this,
      );
      return troubled ? this.UNDEFINED_VERSION : undefined;
    } catch (error) {
      clearTimeout(timer);
      ContainerConsole.error(`Version critical catch: ${String(error)}`, this);
      return undefined;
    }
  }

  /**
   * Reads a record from the container's own files, which `fetch` can't reach. Rejects with the HTTP status.
   */
  static local(address: string): Promise<VersionRecord> {
    ContainerConsole.info(`Load local version info from ${address}`, this);
    return new Promise((resolve, reject) => {
      const request = new XMLHttpRequest();
      request.open('GET', address);
      request.withCredentials = true;
      request.responseType = 'json';
      request.addEventListener('loadend', () =>
        request.status === 200 ? resolve(request.response as VersionRecord) : reject(request.status),
      );
      request.send();
    });
  }
}
