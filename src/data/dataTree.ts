import { Interfaces } from '../core/events/Interfaces';
import { QVLog } from '../core/log/QVLog';
import { XPath } from '../core/xml/XPath';
import { DataRootGlobal, DataServiceSeparator } from './dataRoots';
import type { GlobalDataBinding } from './GlobalDataBinding';

// Storage of the data tree, without its watchers.

type Container = Record<string, unknown>;

/** Has no prototype, so that names from outside can't reach anything but members. */
const newMap = (): Container => Object.create(null) as Container;

const storage = newMap();

/** Set while this window uses the global data of another window. */
export const globalData: { binding: GlobalDataBinding | undefined } = { binding: undefined };

const PREFIX_GLOBAL = DataRootGlobal + DataServiceSeparator;

export const isGlobal = (path: string): boolean => path === DataRootGlobal || path.startsWith(PREFIX_GLOBAL);

/** Returns the binding for a global path if another window owns the global data. */
export function foreignBinding(path: string): GlobalDataBinding | undefined {
  const { binding } = globalData;
  return binding && !binding.main && isGlobal(path) ? binding : undefined;
}

export function readData(path: string, segments: readonly string[] = path.split('.')): unknown {
  const binding = foreignBinding(path);
  return binding ? binding.getData(path) : extractDataFrom(storage, segments);
}

/** Stores a value. Creates missing maps on the path. */
export function putData(path: string, value: unknown): void {
  const segments = path.split(DataServiceSeparator);
  const last = segments.pop()!;
  let container = storage;
  for (const [index, segment] of segments.entries()) {
    let member = memberOf(container, segment);
    if (member === undefined) setMember(container, segment, (member = newMap()));
    if (!isContainer(member)) {
      const walked = segments.slice(0, index + 1).join(DataServiceSeparator);
      QVLog.error(`[data] Data integrity violations '${walked}'! path='${path}'`, '[DataService]');
      return;
    }
    container = member;
  }
  setMember(container, last, value);
}

/** Removes a member and returns its value. */
export function removeData(path: string): unknown {
  const segments = path.split(DataServiceSeparator);
  const last = segments.pop()!;
  const container = extractDataFrom(storage, segments);
  if (!isContainer(container)) return undefined;
  const value = memberOf(container, last);
  if (value !== undefined) delete container[last];
  return value;
}

function extractDataFrom(value: unknown, segments: readonly string[]): unknown {
  for (const segment of segments) {
    if (segment[1] === '#') return readXml(value, segment[0]!, segment.slice(2));
    if (typeof value !== 'object' || value === null) return undefined;
    value = memberOf(value as Container, segment);
  }
  return value;
}

/** Reads an XML value. The letter before "#" sets the type, as in "s#client/@locale". */
function readXml(value: any, type: string, path: string): unknown {
  switch (type) {
    case 'l':
      return XPath.list(value, path);
    case 'n':
      return XPath.node(value, path);
    case 's':
      return XPath.string(value, path);
    case 'd':
      return XPath.number(value, path);
    case 'b':
      return XPath.boolean(value, path);
  }
  QVLog.error('[data] An unknown INode access type is being used', '[DataService]');
  return undefined;
}

function memberOf(container: Container, name: string): unknown {
  if (name === '__proto__' && !Object.hasOwn(container, name)) return undefined;
  const value = container[name];
  return typeof value === 'function' ? undefined : value;
}

function setMember(container: Container, name: string, value: unknown): void {
  if (name !== '__proto__') container[name] = value;
  else
    Object.defineProperty(container, name, { value, writable: true, enumerable: true, configurable: true });
}

function isContainer(value: unknown): value is Container {
  if (typeof value !== 'object' || value === null || value instanceof Date) return false;
  return !Interfaces.check(value, 'IComplexData');
}
