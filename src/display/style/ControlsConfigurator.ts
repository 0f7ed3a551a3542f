import { Pixel } from '../../core/geometry/Pixel';
import type { PixelPadding } from '../../core/geometry/PixelPadding';
import type { PixelPoint } from '../../core/geometry/PixelPoint';
import type { PixelSize } from '../../core/geometry/PixelSize';
import type { ShapeStyle } from '../../core/geometry/ShapeStyle';
import { ObjectUtils } from '../../core/utils/ObjectUtils';
import { childLists, entryText, isBare, type INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import type { OverEffectStyle } from '../animation/OverEffectStyle';
import type { PopoutStyle } from '../animation/PopoutStyle';
import type { ImageConfig } from './ImageConfig';
import { fillConstants } from './styleConstants';
import * as values from './styleValues';
import { Themes } from './Themes';

/** Colours by name. The table of the common theme is under "com". */
export interface ColorTable {
  readonly [name: string]: string | ColorTable;
}

const isPath = (key: string) => /[/@*]/.test(key);

const names = (text: string) => text.split('|').map(name => name.trim());

/**
 * Style of the controls with the same class, style name and theme. Reads typed values by key.
 * Each value is parsed once and shared by all components, so never change a returned object.
 */
export class ControlsConfigurator {
  static readonly ALL = 'all';
  static readonly DEFAULT_STORE_VALUE = 'defaultStoreValue';

  /** By theme, class name and style name. */
  private static readonly _configurators = new Map<string, Map<string, Map<string, ControlsConfigurator>>>();
  private static readonly _empty = new ControlsConfigurator({}, {});

  private readonly _store = new Map<string, unknown>();

  static readonly fillConstants = fillConstants;
  static readonly boolean = (text: string) => text === 'true';
  static readonly pixel = values.parsePixel;
  static readonly assignPixel = values.assignPixel;
  static readonly point = values.parsePoint;
  static readonly size = values.parseSize;
  static readonly padding = values.parsePadding;
  static readonly shape = values.parseShape;
  static readonly over = values.parseOver;
  static readonly popout = values.parsePopout;
  static readonly imageConfig = values.parseImageConfig;

  constructor(
    private readonly _config: INode,
    private readonly _colors: ColorTable,
  ) {}

  /** Replaces the control styles of a theme. */
  static initialize(theme: string, styles: INode, colors: ColorTable): void {
    const classes = new Map<string, Map<string, ControlsConfigurator>>();
    ControlsConfigurator._configurators.set(theme, classes);
    for (const control of XPath.list(styles, 'control')) {
      fillConstants(control, theme);
      const styleNames = names(XPath.string(control, '@style') || ControlsConfigurator.ALL);
      for (const qualified of names(XPath.string(control, '@class'))) {
        const className = qualified.split('::').at(-1)!;
        let configurators = classes.get(className);
        if (!configurators) classes.set(className, (configurators = new Map()));
        for (const style of styleNames) configurators.set(style, new ControlsConfigurator(control, colors));
      }
    }
  }

  static link(className: string, style?: string | null, theme = ''): ControlsConfigurator {
    return (
      ControlsConfigurator.getConfiguratorFromCache(className, style, theme) ?? ControlsConfigurator._empty
    );
  }

  static exist(className: string, style?: string | null, theme = ''): boolean {
    return Boolean(ControlsConfigurator.getConfiguratorFromCache(className, style, theme));
  }

  /**
   * Finds a style. The style name has priority over the theme. A named style of the common theme is therefore
   * used before the default style of the theme.
   */
  static getConfiguratorFromCache(
    className: string,
    style?: string | null,
    theme = '',
  ): ControlsConfigurator | undefined {
    const { ALL, _configurators } = ControlsConfigurator;
    const own = _configurators.get(theme)?.get(className);
    const common = _configurators.get(Themes.COMMON)?.get(className);
    const name = !style || style === 'null' ? ALL : style;
    return own?.get(name) ?? common?.get(name) ?? own?.get(ALL) ?? common?.get(ALL);
  }

  static toString(): string {
    return '[ControlsConfigurator]';
  }

  toString(): string {
    return '[ControlsConfigurator]';
  }

  // Plain values: the text of a child element, or of an attribute if there is no such element

  boolean(key: string, byDefault = false): boolean {
    return this.extractText(key, byDefault, ControlsConfigurator.boolean);
  }

  number(key: string, byDefault = 0): number {
    return this.extractText(key, byDefault, Number);
  }

  string(key: string, byDefault = ''): string {
    return this.extractText(key, byDefault, text => text);
  }

  /**
   * Returns a colour text. If the text is a name in the colour table of the theme or of the common theme,
   * returns that colour.
   */
  color(key: string, byDefault = ''): string {
    const text = this.string(key, byDefault);
    const common = this._colors[Themes.COMMON];
    const found = this._colors[text] ?? (typeof common === 'object' ? common[text] : undefined);
    return typeof found === 'string' ? found : text;
  }

  shape(key: string): ShapeStyle | undefined;
  shape<D>(key: string, byDefault: D): ShapeStyle | D;
  shape(key: string, byDefault?: unknown): unknown {
    return this.extractText(key, byDefault, values.parseShape);
  }

  pixel(key: string): Pixel | undefined;
  pixel<D>(key: string, byDefault: D): Pixel | D;
  pixel(key: string, byDefault?: unknown): unknown {
    const stored = this._store.get(key);
    if (stored === ControlsConfigurator.DEFAULT_STORE_VALUE) return byDefault;
    if (stored instanceof Pixel) return stored;
    const element = isPath(key) ? null : XPath.node(this._config, key);
    if (!element && !this.exist(key)) return this.markAbsent(key, byDefault);
    const hasValue = XPath.exists(element, '@value');
    const pixel = values.parsePixel(hasValue ? element! : this.getAttribute(key));
    this._store.set(key, pixel);
    return pixel;
  }

  // Values from a child element

  size(key: string): PixelSize | undefined;
  size<D>(key: string, byDefault: D): PixelSize | D;
  size(key: string, byDefault?: unknown): unknown {
    return this.extractElement(key, byDefault, values.parseSize);
  }

  point(key: string): PixelPoint | undefined;
  point<D>(key: string, byDefault: D): PixelPoint | D;
  point(key: string, byDefault?: unknown): unknown {
    return this.extractElement(key, byDefault, values.parsePoint);
  }

  padding(key: string): PixelPadding | undefined;
  padding<D>(key: string, byDefault: D): PixelPadding | D;
  padding(key: string, byDefault?: unknown): unknown {
    return this.extractElement(key, byDefault, values.parsePadding);
  }

  over(key: string): OverEffectStyle | undefined;
  over<D>(key: string, byDefault: D): OverEffectStyle | D;
  over(key: string, byDefault?: unknown): unknown {
    return this.extractElement(key, byDefault, values.parseOver);
  }

  popout(key: string): PopoutStyle | undefined;
  popout<D>(key: string, byDefault: D): PopoutStyle | D;
  popout(key: string, byDefault?: unknown): unknown {
    return this.extractElement(key, byDefault, values.parsePopout);
  }

  imageConfig(key: string): ImageConfig | undefined;
  imageConfig<D>(key: string, byDefault: D): ImageConfig | D;
  imageConfig(key: string, byDefault?: unknown): unknown {
    return this.extractElement(key, byDefault, values.parseImageConfig);
  }

  // Lists, objects and nodes

  /** Returns the values of an attribute, separated by "|", or of repeated child elements. */
  array(key: string): string[] | undefined;
  array<D>(key: string, byDefault: D): string[] | D;
  array(key: string, byDefault?: unknown): unknown {
    const stored = this._store.get(key);
    if (stored === ControlsConfigurator.DEFAULT_STORE_VALUE) return byDefault;
    if (Array.isArray(stored)) return stored;
    if (!this.getAttribute(key)) return this.markAbsent(key, byDefault);
    const elements = isPath(key) ? [] : XPath.list(this._config, key);
    const text = elements.length
      ? elements.map(item => XPath.string(item)).join('|')
      : this.getAttribute(key);
    const list = text.split('|');
    this._store.set(key, list);
    return list;
  }

  /** Like `array`, but converts each value. This is done only once. */
  typedArray<T = string>(key: string): T[] | undefined;
  typedArray<T, D>(key: string, byDefault: D, convert?: (text: string) => T): T[] | D;
  typedArray(key: string, byDefault?: unknown, convert?: (text: string) => unknown): unknown {
    const list: unknown[] | undefined = this.array(key);
    if (!list) return byDefault;
    if (!convert || list.some(item => typeof item !== 'string')) return list;
    for (let i = 0; i < list.length; i++) list[i] = convert(list[i] as string);
    return list;
  }

  /** Returns the child elements of a node as a plain object. Texts with numbers are converted. */
  object(path: string): Record<string, unknown> | undefined;
  object<D>(path: string, byDefault: D): Record<string, unknown> | D;
  object(path: string, byDefault?: unknown): unknown {
    const stored = this._store.get(path);
    if (stored !== undefined && stored !== ControlsConfigurator.DEFAULT_STORE_VALUE) return stored;
    const node = XPath.node(this._config, path);
    if (!node) return byDefault;
    const record: Record<string, unknown> = {};
    for (const [name, list] of childLists(node)) {
      const items = list.map(item => (isBare(item) ? entryText(item) : ObjectUtils.deepCloneObject(item)));
      const value = items.length === 1 ? items[0] : items;
      const isNumber = typeof value === 'string' && value.trim() && !Number.isNaN(Number(value));
      record[name] = isNumber ? Number(value) : value;
    }
    this._store.set(path, record);
    return record;
  }

  node(path: string): INode | undefined;
  node<D>(path: string, byDefault: D): INode | D;
  node(path: string, byDefault?: unknown): unknown {
    return XPath.node(this._config, path) ?? byDefault;
  }

  list(path: string): INode[] {
    return XPath.list(this._config, path);
  }

  /** Returns true if there is a child element or an attribute with this name. */
  exist(key: string): boolean {
    return XPath.exists(this._config, key) || (!isPath(key) && XPath.exists(this._config, `@${key}`));
  }

  getAttribute(key: string): string {
    return XPath.string(this._config, key) || (isPath(key) ? '' : XPath.string(this._config, `@${key}`));
  }

  /** Returns a value that a component has stored. All components with the same style share it. */
  fromStore<T = unknown>(key: string): T | undefined {
    return this._store.get(key) as T | undefined;
  }

  toStore(key: string, value: unknown): void {
    // Don't store values in the empty style, because all classes without a style share it.
    if (this !== ControlsConfigurator._empty) this._store.set(key, value);
  }

  private extractText<T, D>(key: string, byDefault: D, parse: (text: string) => T): T | D {
    return this.extract(key, byDefault, () => (this.exist(key) ? parse(this.getAttribute(key)) : undefined));
  }

  private extractElement<T, D>(key: string, byDefault: D, parse: (node: INode) => T): T | D {
    return this.extract(key, byDefault, () => {
      const [element] = XPath.list(this._config, key);
      return element && parse(element);
    });
  }

  private extract<T, D>(key: string, byDefault: D, read: () => T | undefined): T | D {
    const stored = this._store.get(key);
    if (stored === ControlsConfigurator.DEFAULT_STORE_VALUE) return byDefault;
    if (stored !== undefined) return stored as T;
    const value = read();
    if (value === undefined) return this.markAbsent(key, byDefault);
    this._store.set(key, value);
    return value;
  }

  private markAbsent<D>(key: string, byDefault: D): D {
    this._store.set(key, ControlsConfigurator.DEFAULT_STORE_VALUE);
    return byDefault;
  }
}
