/*
 * Keeps one configuration per theme in a module-wide map and reads typed values from its XML node
 * through `XPath`. `init` must have run for a theme, or for the default one, before `instance` can
 * return an object.
 */
import { Interfaces } from '../events/Interfaces';
import type { INode } from '../xml/INode';
import { XPath } from '../xml/XPath';

const instances = new Map<string, AppConfig>();

/** The "configs" node of a theme's configuration, with typed access by path. */
export class AppConfig {
  static readonly DEFAULT_THEME = 'com';

  constructor(private _source: INode | null) {}

  static init(theme: string, source: INode | null): void {
    // Callers may still hold the replaced object. Clearing its source makes their later reads run
    // against null instead of the old node.
    instances.get(theme)?.destructor();
    instances.set(theme, new AppConfig(source));
  }

  /** Returns the configuration of a theme, or the common one if the theme has none. */
  static instance(theme: string = AppConfig.DEFAULT_THEME): AppConfig | undefined {
    // Undefined if neither this theme nor the default one has been initialised.
    return instances.get(theme) ?? instances.get(AppConfig.DEFAULT_THEME);
  }

  static toString(): string {
    return '[- AppConfig -]';
  }

  destructor(): void {
    this._source = null;
  }

  get source(): INode | null {
    return this._source;
  }

  exists(path: string): boolean {
    return XPath.exists(this._source, path);
  }

  string(path: string, byDefault = ''): string {
    return XPath.string(this._source, path, byDefault);
  }

  number(path: string, byDefault = 0): number {
    return XPath.number(this._source, path, byDefault);
  }

  boolean(path: string, byDefault = false): boolean {
    return XPath.boolean(this._source, path, byDefault);
  }

  array(path: string, separator?: string): string[] | undefined;
  array<D>(path: string, separator: string, byDefault: D): string[] | D;
  array(path: string, separator = '|', byDefault?: unknown): unknown {
    const text = this.string(path);
    // Empty text counts as missing and gives the default, not an array with one empty text. "a|b"
    // gives two items.
    return text ? text.split(separator) : byDefault;
  }

  node(path: string): INode | null {
    return XPath.node(this._source, path);
  }

  list(path: string): INode[] {
    return XPath.list(this._source, path) as INode[];
  }
}

Interfaces.mark(AppConfig, 'IDestructor');
