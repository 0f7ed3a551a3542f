export interface ChangeSet<T> {
  changed: boolean;
  added?: T[];
  removed?: T[];
  modify?: { keys: string[]; current: T; previous: T }[];
  /** Copy of the list before items were added or removed. */
  previous?: T[];
}

const kindOf = (value: unknown) => (value === null ? 'null' : Array.isArray(value) ? 'list' : typeof value);

/**
 * Returns the paths of all differences between two records, for example "content/imageUrl". Lists differ only
 * if their length does.
 */
function extractChanges(previous: object, current: object, prefix = ''): string[] {
  const changed = Object.entries(current).flatMap(([name, value]) => {
    const before = Reflect.get(previous, name);
    const kind = kindOf(value);
    if (!(name in previous) || kind !== kindOf(before)) return prefix + name;
    if (kind === 'object') return extractChanges(before, value, `${prefix}${name}/`);
    return (kind === 'list' ? value.length === before.length : Object.is(value, before)) ? [] : prefix + name;
  });
  return [...changed, ...Object.keys(previous).flatMap(name => (name in current ? [] : prefix + name))];
}

function applyDataSetChanges<T>(list: T[], { removed = [], added = [], modify = [] }: ChangeSet<T>): void {
  const kept = [...list.filter(item => !removed.includes(item)), ...added];
  list.splice(
    0,
    list.length,
    ...kept.map(item => modify.find(({ previous }) => previous === item)?.current ?? item),
  );
}

/** Compares records, and applies changes to lists. */
export const DataUtils = { extractChanges, applyDataSetChanges };
