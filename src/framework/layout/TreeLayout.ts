import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Pixel } from '../../core/geometry/Pixel';
import { QVLog } from '../../core/log/QVLog';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { Themes } from '../../display/style/Themes';
import { VarService } from '../../display/style/VarService';
import { LayoutConstants } from './LayoutConstants';
import { LayoutNode } from './LayoutNode';
import { LayoutSource } from './LayoutSource';
import type { LayoutRoot, LengthConverter } from './layoutTypes';
import { TreeCalculator } from './TreeCalculator';

const CALC_OPERATOR = '#calc';
/** Maximum number of updates in one run. Sizes that depend on each other need far fewer. */
const MOST_PLACINGS = 1000;

/** Values that lengths can name, in addition to the layout variables. */
const SPECIAL: Readonly<Record<string, (layout: TreeLayout) => number>> = {
  '#coreWidth': layout => layout.coreWidth,
  '#coreHeight': layout => layout.coreHeight,
  '#rDefaultWidth': () => Resolution.defaultWidth,
  '#rDefaultHeight': () => Resolution.defaultHeight,
};

const isDigit = (character: string | undefined) => character !== undefined && /\d/.test(character);

/** Returns an entry of a map in an object, for one step of a path. */
const entryOf = (object: unknown, map: string, name: string): unknown => {
  const entries = (object as Record<string, Map<string, unknown> | Record<string, unknown> | undefined>)[map];
  if (entries instanceof Map) return entries.get(name);
  return entries && Object.hasOwn(entries, name) ? (entries as Record<string, unknown>)[name] : undefined;
};

/**
 * Lays out the elements of a component with a layout of its theme. Raises "resize" when it has measured a new
 * size.
 */
export class TreeLayout extends EventCaller implements LayoutRoot {
  /** Layout variables that the application sets: edges of the usable screen, in stage units. */
  static readonly VAR_SCREEN_TOP = 'ScreenTop';
  static readonly VAR_SCREEN_LEFT = 'ScreenLeft';
  static readonly VAR_SCREEN_RIGHT = 'ScreenRight';
  static readonly VAR_SCREEN_BOTTOM = 'ScreenBottom';
  /** Free space for the gesture that leaves full screen. */
  static readonly VAR_FS_LEAVE_TOP = 'FSLeaveTop';
  static readonly VAR_FS_LEAVE_BOTTOM = 'FSLeaveBottom';

  readonly id: string | undefined;
  readonly theme: string;
  /** NaN until the layout gets a size or has measured itself. */
  width = NaN;
  height = NaN;
  /** Last size that the component gave. */
  coreWidth = 0;
  coreHeight = 0;
  context: unknown;
  sources: LayoutSource | undefined;

  private node: LayoutNode | undefined;
  private _enabled: boolean;
  private _isAutoSize = false;
  /** The running update, followed by the updates that wait for it. */
  private readonly placings: (() => void)[] = [];
  private readonly limits = { minWidth: 0, maxWidth: 0, minHeight: 0, maxHeight: 0 };

  /** `source` is a layout id or a layout element. */
  constructor(
    source: string | INode | null | undefined,
    context: unknown,
    theme: string = Themes.COMMON,
    enabled = true,
  ) {
    super();
    this.sources = TreeLayout.getSource(theme);
    const config = typeof source === 'string' ? this.sources?.getConfig(source) : source;
    if (!config) {
      throw new Error(`No configuration for TreeLayout <s:${String(source)}, t:${theme}>`);
    }
    this.id = XPath.string(config, '@id') || undefined;
    this.theme = theme;
    this._enabled = enabled;
    this.context = context;
    this.node = LayoutConstants.createLayoutNode();
    try {
      this.node.setConfig(config, undefined, this);
    } catch (error) {
      // The nodes built so far already listen to elements and variables, so remove them.
      this.destructor();
      throw error;
    }
  }

  static init(theme: string, layouts: readonly INode[], tableLayout?: INode | null): void {
    LayoutSource.all.get(theme)?.destructor();
    LayoutSource.all.set(theme, new LayoutSource(theme, layouts, tableLayout));
  }

  static getSource(theme?: string): LayoutSource | undefined {
    return LayoutSource.find(theme);
  }

  static hasIdInSource(id: string, theme?: string): boolean {
    return TreeLayout.getSource(theme)?.hasConfig(id) ?? false;
  }

  override destructor(): void {
    if (!this.node) return;
    LayoutConstants.destructLayoutNode(this.node);
    this.node = undefined;
    this.context = this.sources = undefined;
    super.destructor();
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    if (value === this._enabled) return;
    this._enabled = value;
    this.redraw(true);
  }

  /** True if the layout takes the size of its content. */
  get isAutoSize(): boolean {
    return this._isAutoSize;
  }

  set isAutoSize(value: boolean) {
    if (value === this._isAutoSize) return;
    this._isAutoSize = value;
    this.redraw();
  }

  get minWidth(): number {
    return this.limits.minWidth;
  }

  set minWidth(value: number) {
    this.setLimit('minWidth', value);
  }

  get maxWidth(): number {
    return this.limits.maxWidth;
  }

  set maxWidth(value: number) {
    this.setLimit('maxWidth', value);
  }

  get minHeight(): number {
    return this.limits.minHeight;
  }

  set minHeight(value: number) {
    this.setLimit('minHeight', value);
  }

  get maxHeight(): number {
    return this.limits.maxHeight;
  }

  set maxHeight(value: number) {
    this.setLimit('maxHeight', value);
  }

  setSize(width: number, height: number): void {
    if (!this.node || (width === this.width && height === this.height)) return;
    this.width = this.coreWidth = width;
    this.height = this.coreHeight = height;
    this.redraw();
  }

  /** Sets a measured size. */
  setOwnSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    this.width = width;
    this.height = height;
    this.callEvent(SimpleCall.RESIZE);
  }

  /**
   * Runs an update, or queues it if another one is running. Otherwise the running update would overwrite
   * newer positions with old ones.
   */
  place(placing: () => void): void {
    const { placings } = this;
    if (placings.push(placing) > 1) return;
    try {
      for (const next of placings) {
        if (placings.length > MOST_PLACINGS) throw new Error(`The sizes never settle: ${String(this)}`);
        next();
      }
    } finally {
      placings.length = 0;
    }
  }

  /** Lays out the elements. With `force`, updates them even if nothing changed. */
  redraw(force = false): void {
    this.place(() => this.redrawNow(force));
  }

  /**
   * Measures the layout. Starts with the size from the component, because from the last measured size it
   * could only grow.
   */
  measure(): void {
    const { box } = this.node!;
    // Elements may change before the component has asked for a layout.
    if (Number.isNaN(box.x)) return;
    if (box.isAutoSize) box.setSize(0, 0);
    else box.setSize(this.coreWidth, this.coreHeight);
    box.prepare();
    // Elements that fill the content get their size only now.
    box.redraw();
    this.setOwnSize(box.width, box.height);
  }

  /** Lays out the children of the root again. */
  refresh(): void {
    this.node?.container?.redraw();
  }

  /** Returns the first node with this id. Without an id, returns the root. */
  getLayoutNode(id = ''): LayoutNode | undefined {
    return id ? this.node?.getLayoutNode(id) : this.node;
  }

  /**
   * Finds a target by a dotted path from the context. "#" means a named element, ">" an element group, "@" a
   * display child.
   */
  getTarget(path: string): unknown {
    let found = this.context;
    if (!path || path === 'this') return found;
    for (const step of path.split('.')) {
      if (found === undefined || found === null) return undefined;
      const name = step.slice(1);
      if (step.startsWith('#')) {
        found = entryOf(found, 'elements', name);
      } else if (step.startsWith('>')) {
        found = entryOf(found, 'containers', name);
      } else if (step.startsWith('@')) {
        if (!Interfaces.check(found, 'ICrossContainer')) {
          throw new Error('Context must implements ICrossContainer');
        }
        found = found.getElementByName(name);
      } else {
        found = (found as Record<string, unknown>)[step];
      }
    }
    return found;
  }

  /** Returns the value of a length whose unit starts with "#". */
  getSpecialValue(unit: string, converter: LengthConverter): number {
    const special = SPECIAL[unit];
    if (special) return special(this);
    if (unit.startsWith(CALC_OPERATOR)) {
      const expression = unit.replaceAll(CALC_OPERATOR, '').replace(/\s/g, '');
      return TreeCalculator.calculate(expression, operand => this.convertFunction(operand, converter));
    }
    const name = /^#~?(-?)(.*)$/.exec(unit);
    if (!name) throw new Error(`Unknown special value: ${unit}`);
    const value = this.convertFunction(name[2]!, converter);
    return name[1] ? -value : value;
  }

  /** Returns the value of a number, a length or a layout variable. */
  convertFunction(operand: string, converter: LengthConverter): number {
    if (!isDigit(operand[0])) {
      const text = this.readVar(operand);
      if (!text) return 0;
      const pixel = new Pixel(text);
      return converter(pixel.value, pixel.valueMeasure);
    }
    if (isDigit(operand.at(-1))) return Number(operand);
    const number = /^[\d.]+/.exec(operand)![0];
    return converter(Number(number), operand.slice(number.length));
  }

  getDebug(): LayoutNode | undefined {
    return this.node;
  }

  override toString(): string {
    return `[TreeLayout id(${this.id}), size(${this.width}x${this.height})]`;
  }

  private redrawNow(force: boolean): void {
    if (!this._enabled || !this.node) return;
    const { box } = this.node;
    if (force) this.node.invalidate();
    box.setRelative(0, 0);
    box.setPosition(0, 0);
    Object.assign(box, this.limits);
    box.isAutoSize = this._isAutoSize;
    if (box.isMeasured) {
      this.measure();
    } else if (!Number.isNaN(this.width)) {
      box.setSize(this.width, this.height);
      box.redraw();
    }
  }

  private setLimit(name: keyof TreeLayout['limits'], value: number): void {
    if (value === this.limits[name]) return;
    this.limits[name] = value;
    this.redraw();
  }

  /**
   * Reads a variable: first from the theme's constants, then from the common ones, then from those of the
   * application.
   */
  private readVar(name: string): string {
    const vars = VarService.instance;
    const keys = [
      `${VarService.KEY_CONFIG}.${this.theme}.${name}`,
      `${VarService.KEY_CONFIG}.${Themes.COMMON}.${name}`,
      name,
    ];
    const key = keys.find(key => vars.hasVar(key));
    if (!key) QVLog.warn(`Missing layout var '${this.theme}.${name}'`, this);
    return key ? vars.getVar(key) : '';
  }
}

Interfaces.mark(TreeLayout, 'IFastResize');
