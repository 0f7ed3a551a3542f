/*
 * Combines the player's records in `LocalConfig` with the XML tree in `root`. `initConfig` sets
 * the tree and runs its upgrade steps over the records; before that, the getters find records and
 * defaults only. `LocalConfig.storageId` must be set earlier still, because a version change
 * deletes all stored keys that start with it. Changes made here stay pending in `LocalConfig`
 * until its timer or `save` writes them, but reads see them at once.
 */
import { QVLog } from '../log/QVLog';
import type { INode } from '../xml/INode';
import { XPath } from '../xml/XPath';
import { LocalConfig } from './LocalConfig';

/**
 * Holds JSON with the client version of the last start and of the one before. `LocalConfig` lists
 * the same name among the records that survive a version change.
 */
const CLIENT_VERSIONS = 'client/@versions';

/**
 * Texts that are not listed here are moved unchanged by an inverting step.
 */
const INVERTED: Readonly<Record<string, string>> = { true: 'false', false: 'true', '0': '1', '1': '0' };

/** The settings file. Null until it is loaded. */
let root: INode | null = null;

/**
 * Reads settings: first the player's own choice, then the settings file of the client, then the caller's
 * default. Both sources use the same path for a setting.
 */
export class AppSettings {
  static get status(): LocalConfig {
    return LocalConfig.instance;
  }

  /** Sets the settings file and updates the stored records to its version. */
  static initConfig(file: INode | null | undefined, clientVersion: string): void {
    // Read first, because a reset step below may remove this record and the end of the method
    // replaces it.
    const versions = readVersions();
    root = XPath.firstChildNode(file);
    const steps = XPath.node(root, 'localSettings');
    // Without this node the records stay untouched, but the new file is already in use.
    if (!steps) return;
    const store = AppSettings.status;
    // If the version differs, the setter deletes the old records, including the marks of applied
    // resets. The steps below then work on the few that were kept.
    store.version = XPath.string(steps, '@version');
    for (const step of XPath.list(steps, 'migrate')) migrate(step);
    for (const step of XPath.list(steps, 'resetGroup')) {
      const id = XPath.string(step, '@id');
      // The id is a name prefix. This deletes stored records at once but leaves pending ones, so a
      // record that `migrate` has just moved into the group survives.
      if (isNewStep(step, id)) store.removeRecords(id);
    }
    for (const step of XPath.list(steps, 'reset')) {
      const id = XPath.string(step, '@id');
      const from = XPath.string(step, '@from', null);
      // Checked before `isNewStep`, so that a step whose value doesn't match isn't marked as
      // applied. It can still take effect at a later start.
      if (from !== null && from !== store.getRecord(id)) continue;
      if (isNewStep(step, id)) store.removeRecord(id);
    }
    // These steps have no version mark and run at every start.
    for (const step of XPath.list(steps, 'remove')) store.removeRecord(XPath.string(step, '@id'));
    // Runs last, so that defaults also fill names that the steps above have emptied. An existing
    // record stays, even if its text is empty.
    for (const step of XPath.list(steps, 'save')) {
      const id = XPath.string(step, '@id');
      if (!store.hasRecord(id)) store.setRecord(id, XPath.string(step, '@value'));
    }
    // The version of the last start, even if it is the same. Starts with 2.1 and then 2.2 store
    // 2.1 as the previous one; the very first start stores its own version twice.
    const previous = versions?.current ?? clientVersion;
    store.setRecord(CLIENT_VERSIONS, JSON.stringify({ previous, current: clientVersion }));
    store.save();
  }

  static string(path: string): string;
  static string<D>(path: string, byDefault: D): string | D;
  static string(path: string, byDefault: unknown = ''): unknown {
    // An empty record is a choice too and hides the value of the file.
    return AppSettings.status.getRecord(path) ?? XPath.string(root, path, byDefault);
  }

  static number(path: string): number;
  static number<D>(path: string, byDefault: D): number | D;
  static number(path: string, byDefault: unknown = 0): unknown {
    const record = AppSettings.status.getRecord(path);
    // The default doesn't apply to a bad record: an empty one gives 0, and other text that is no
    // number gives `NaN`.
    return record === undefined ? XPath.number(root, path, byDefault) : Number(record);
  }

  static boolean(path: string): boolean;
  static boolean<D>(path: string, byDefault: D): boolean | D;
  static boolean(path: string, byDefault: unknown = false): unknown {
    const record = AppSettings.status.getRecord(path);
    // A record counts as true only if its text is exactly "true"; "yes" and "1" give false,
    // whatever the default is.
    return record === undefined ? XPath.boolean(root, path, byDefault) : record === 'true';
  }

  static array(path: string, separator?: string): string[] | undefined;
  static array<D>(path: string, separator: string, byDefault: D): string[] | D;
  static array(path: string, separator = '|', byDefault?: unknown): unknown {
    const record = AppSettings.status.getRecord(path);
    if (record !== undefined) return record.split(separator);
    const text = XPath.string(root, path);
    return text ? text.split(separator) : byDefault;
  }

  static exists(path: string): boolean {
    return AppSettings.status.hasRecord(path) || XPath.exists(root, path);
  }

  /** Returns a node of the settings file. Ignores the player's records. */
  static node(path: string): INode | null {
    return XPath.node(root, path);
  }

  static list(path: string): INode[] {
    return XPath.list(root, path) as INode[];
  }

  /** Returns the text of the settings file. Ignores the player's records. */
  static getSetting(path: string): string {
    return XPath.string(root, path);
  }

  /** Returns all settings whose names start with a text. The player's records override the settings file. */
  static getRecords(start: string): Record<string, string> {
    const records = AppSettings.status.getRecords(start);
    for (const [name, nodes] of Object.entries(XPath.startedWithKey(root, start))) {
      if (nodes.length > 1) {
        const text = `${name} node is duplicated [${nodes.length}]`;
        QVLog.warn(`[data] In 'settingi.xml' ${text}`, AppSettings);
      }
      // Checks own properties, so that a setting named like an inherited one, such as
      // "constructor", isn't skipped. Of duplicated nodes, the first one counts.
      if (!Object.hasOwn(records, name)) records[name] = XPath.string(nodes[0]);
    }
    return records;
  }

  static setRecord(name: string, value: string | number | boolean | null | undefined): void {
    AppSettings.status.setRecord(name, value);
  }

  static removeRecord(name: string): void {
    AppSettings.status.removeRecord(name);
  }

  static removeRecords(start: string, exceptions?: readonly string[], anywhere?: boolean): boolean {
    return AppSettings.status.removeRecords(start, exceptions, anywhere);
  }

  static save(): void {
    AppSettings.status.save();
  }

  /** Removes each record that has the given value. Upper and lower case are the same. */
  static hardReset(settings: readonly (readonly [name: string, value: string])[]): void {
    for (const [name, value] of settings) {
      const record = AppSettings.status.getRecord(name);
      // A missing record gives undefined here, which equals no text, so nothing is removed.
      if (record?.toLowerCase() === value.toLowerCase()) AppSettings.removeRecord(name);
    }
  }

  static toRecordsString(): string {
    return AppSettings.status.toRecordsString();
  }

  static toString(): string {
    return '[- AppSettings -]';
  }
}

function readVersions(): { current?: string } | null {
  try {
    // A missing record is parsed as the text "null", so it gives null without an exception. The
    // catch is for text that is no JSON.
    return JSON.parse(AppSettings.status.getRecord(CLIENT_VERSIONS, 'null')) as { current?: string } | null;
  } catch {
    return null;
  }
}

function migrate(step: INode): void {
  const store = AppSettings.status;
  const from = XPath.string(step, '@from');
  const to = XPath.string(step, '@to');
  // An empty name, a missing record and an empty record all end the step, and the old record
  // stays.
  const text = from && to && store.getRecord(from);
  if (!text) return;
  store.removeRecord(from);
  // Replaces an existing record of the new name. Removing comes first, so that if both names are
  // equal, this call cancels the deletion.
  store.setRecord(to, XPath.boolean(step, '@invert') ? (INVERTED[text] ?? text) : text);
}

/** True if this version of a reset hasn't been applied yet. Marks it as applied. */
function isNewStep(step: INode, id: string): boolean {
  const store = AppSettings.status;
  const name = `version|${id}`;
  const applied = store.getRecord(name);
  // With mark 3, a step of version 3 is skipped and one of version 4 runs. The negated comparison
  // also treats a mark that is no number as applied, since comparing `NaN` gives false.
  if (applied !== undefined && !(Number(applied) < XPath.number(step, '@version'))) return false;
  // The mark is set before the reset itself, so the caller must do the reset whenever this returns
  // true.
  store.setRecord(name, XPath.string(step, '@version'));
  return true;
}
