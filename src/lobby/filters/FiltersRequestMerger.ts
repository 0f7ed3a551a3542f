/*
 * Holds the requests of several owners for one list and joins them when asked. Each owner has one
 * slot per kind, so setting a request again replaces its earlier one. The merged pseudo and local
 * maps are then compiled into a single test for rows, while the server request is handed out as an
 * element.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import {
  compileRequest,
  isComplexParamMatches,
  listMatches,
  uniteValues,
  type FilteredRow,
  type RequestMap,
  type RowTest,
} from './rowTest';

interface Requests {
  server: INode;
  local: RequestMap;
  pseudo: RequestMap;
}

/**
 * Values under the same name are split at `|`, united and joined again; a name found in one map
 * keeps its text. Undefined maps add nothing, and without any names the result is undefined rather
 * than an empty map.
 */
function mergeMaps(maps: Iterable<Readonly<RequestMap> | undefined>): RequestMap | undefined {
  const merged: RequestMap = {};
  for (const map of maps) {
    for (const [name, text] of Object.entries(map ?? {})) {
      const before = merged[name];
      merged[name] =
        before === undefined ? text : uniteValues([before.split('|'), text.split('|')]).join('|');
    }
  }
  return Object.keys(merged).length ? merged : undefined;
}

/**
 * A single element is returned as it is. Several give a new element from their merged attributes,
 * named after the first in the order in which the owners were added.
 */
function mergeElements(elements: readonly INode[]): INode | undefined {
  const [first] = elements;
  if (elements.length < 2) return first;
  return XPath.packData(
    XPath.nodeName(first),
    mergeMaps(elements.map(each => XPath.getAttributes(each))) ?? {},
  );
}

/** Merges the requests of all filters for one list, and creates the test for the rows of the list. */
export class FiltersRequestMerger {
  static readonly REQUEST_SERVER = 'server';
  static readonly REQUEST_LOCAL = 'local';
  static readonly REQUEST_PSEUDO = 'pseudo';

  static readonly isComplexParamMatches = isComplexParamMatches;
  static readonly filterNeverHide = listMatches;
  static readonly filterExclusion = (list: unknown, pattern?: string): boolean => !listMatches(list, pattern);
  /**
   * Compiles the request on each call. For many rows, `getFilterFunction` compiles once.
   */
  static readonly doFiltration = (
    row: FilteredRow,
    request: RequestMap | undefined,
    strict: boolean,
  ): boolean => compileRequest(request, strict)(row);

  /** True if local requests are used. Pseudo requests are always used. */
  localFiltrationEnabled = false;

  private readonly _requests: { [K in keyof Requests]: Map<string, Requests[K] | undefined> } = {
    server: new Map(),
    local: new Map(),
    pseudo: new Map(),
  };
  private readonly _isActive = new Map<string, boolean>();

  destructor(): void {
    for (const requests of Object.values(this._requests)) requests.clear();
  }

  setRequest<K extends keyof Requests>(owner: string, kind: K, request: Requests[K] | undefined): void {
    this._requests[kind].set(owner, request);
  }

  getRequest(kind: 'server'): INode | undefined;
  getRequest(kind: 'local' | 'pseudo'): RequestMap | undefined;
  getRequest(kind: keyof Requests): INode | RequestMap | undefined {
    if (kind !== 'server') return mergeMaps(this._requests[kind].values());
    // Owners without a request are dropped first, so they can't take the first place, which
    // supplies the name.
    return mergeElements([...this._requests.server.values()].filter(element => !!element));
  }

  setLocalActivity(owner: string, active: boolean): void {
    this._isActive.set(owner, active);
  }

  get localFiltrationIsActive(): boolean {
    return [...this._isActive.values()].includes(true);
  }

  /**
   * Returns the test for the current requests, or null if all rows pass. An invalid request is logged once,
   * and hides nothing.
   */
  getFilterFunction(): RowTest | null {
    const pseudo = this.getRequest('pseudo');
    const local = this.localFiltrationEnabled ? this.getRequest('local') : undefined;
    if (!pseudo && !local) return null;
    // Compiled once, outside the returned test. The test therefore keeps these requests, and a
    // later `setRequest` needs a new test to take effect.
    const [strictly, leniently] = [compileRequest(pseudo, true), compileRequest(local, false)];
    let told = false;
    return row => {
      try {
        return strictly(row) && leniently(row);
      } catch (error) {
        if (!told) QVLog.error(String(error), this);
        // The assignment also yields the result true, so the row passes. `told` belongs to this
        // one test, so a newly created test can log again.
        return (told = true);
      }
    };
  }

  toString(): string {
    return 'FiltersRequestMerger';
  }
}

Interfaces.mark(FiltersRequestMerger, 'IDestructor');
