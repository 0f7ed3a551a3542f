/*
 * Turns a tree of layout markup into pooled nodes and keeps them up to date. `setConfig` resolves
 * targets and enablers through the root, takes the box, container and child nodes from
 * `LayoutConstants`, and subscribes to changes; `clear` undoes this so that the node can be
 * reused. Enabler events, variable events and direct calls end in `redrawInParent`, which hands
 * the work to `root.place`. From there, `redrawNow` climbs only as far as the change can spread. A
 * node has no box before `setConfig` or after `clear`.
 */
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { PixelPadding } from '../../core/geometry/PixelPadding';
import { PixelPoint } from '../../core/geometry/PixelPoint';
import { PixelSize } from '../../core/geometry/PixelSize';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { VarService } from '../../display/style/VarService';
import type { BaseBox } from './boxes/BaseBox';
import type { BaseContainer } from './containers/BaseContainer';
import { BoxAlign } from './BoxAlign';
import { EmptyLayoutElement } from './boxes/EmptyLayoutElement';
import { LayoutBounds } from './LayoutBounds';
import { LayoutConstants } from './LayoutConstants';
import type { LayoutEnabler, LayoutRoot, LayoutTarget } from './layoutTypes';

const SIDES = ['top', 'left', 'right', 'bottom', 'gap'] as const;

/** Attribute names of the paddings ("p") or margins ("m") for each side: "pTop", "minPTop", "maxPTop". */
const sideAttributes = (letter: string) =>
  SIDES.map(side => {
    const name = StringUtils.upperFirst(side);
    const Letter = letter.toUpperCase();
    return { side, value: letter + name, min: `min${Letter}${name}`, max: `max${Letter}${name}` };
  });

/**
 * The slice drops "gap", which therefore has to stay last in `SIDES`: only margins read a gap.
 */
const PADDINGS = sideAttributes('p').slice(0, 4);
const MARGINS = sideAttributes('m');

const withoutBraces = (paths: string) => (paths.startsWith('{') ? paths.slice(1, -1) : paths);

/** Element that enables the node or, if negated, disables it. */
interface Switch {
  readonly element: LayoutEnabler;
  readonly isNegated: boolean;
}

let count = 0;

/** Element of a layout. Its box is its own rectangle. If it has children, its container arranges them. */
export class LayoutNode {
  readonly size = new PixelSize();
  /** Free space around the node, added by its parent. */
  readonly padding = new PixelPadding();
  /** Free space inside the node, kept by its own container. */
  readonly margin = new PixelPadding();
  readonly align = new BoxAlign();
  readonly children: LayoutNode[] = [];
  readonly targets: LayoutTarget[] = [];
  pivot: PixelPoint | undefined;
  data: INode | null = null;
  id: string;
  ignore = '';
  relative = false;
  root: LayoutRoot | undefined;
  parent: LayoutNode | undefined;
  container: BaseContainer | undefined;
  private _box: BaseBox | undefined;
  private _enabled = true;
  private readonly enablers: Switch[] = [];
  private isAnyEnough = false;
  private listenedVars: readonly string[] | undefined;
  private readonly _bounds = new LayoutBounds();
  private readonly generatedName = StringUtils.generateStringId({
    prefix: 'LAYOUT',
    indexDigits: 5,
    index: ++count,
  });

  constructor() {
    this.id = this.generatedName;
  }

  /**
   * Searches depth first, starting with the node itself, so for duplicate ids the first one in
   * markup order wins.
   */
  static findLayoutNode(id: string, start: LayoutNode): LayoutNode | undefined {
    if (start.id === id) return start;
    for (const child of start.children) {
      const found = LayoutNode.findLayoutNode(id, child);
      if (found) return found;
    }
    return undefined;
  }

  /** Builds the node and its children. */
  setConfig(element: INode, parent: LayoutNode | undefined, root: LayoutRoot): void {
    // A node may be configured again while in use, so its old listeners, children, box and
    // container are released first.
    this.clear();
    this.root = root;
    this.parent = parent;
    if (typeof element !== 'object' || !element) {
      QVLog.error('Error - Layout contains an empty <layout/> node', this);
      element = {};
    }
    const read = (name: string, byDefault?: string) => this.stringData(element, name, byDefault);

    this.id = read('id', this.generatedName);
    this.relative = read('relative') === 'true';
    this._enabled = read('enabled', 'true') === 'true';
    this.ignore = read('ignore');
    this.readSides(element, this.padding, PADDINGS, read('padding'), read('minPadding'), read('maxPadding'));
    this.readSides(element, this.margin, MARGINS, read('margin'), read('minMargin'), read('maxMargin'));
    const pivotX = read('pivotX', read('pivot'));
    const pivotY = read('pivotY', read('pivot'));
    if (pivotX || pivotY) this.pivot = new PixelPoint(pivotX, pivotY);
    for (const side of ['width', 'height'] as const) {
      const name = StringUtils.upperFirst(side);
      this.size[side].setValue(read(side));
      this.size[side].setMin(read(`min${name}`));
      this.size[side].setMax(read(`max${name}`));
    }
    this.align.apply(read('align'));

    this.readTargets(read('target'));
    // Needs the targets read above. Only the first one found decides, and a collection gets a
    // container even without children in the markup.
    const isCollection = Interfaces.check(this.targets[0], 'ICollection');
    const isAutoSize = root.isAutoSize || isCollection;
    this.readEnablers(read('enabler'));
    const vars = read('listenVars');
    if (vars) {
      this.listenedVars = vars.split('|');
      VarService.instance.addEvent(SimpleCall.CHANGE, this.eventListenerVar, this);
    }

    const elements = XPath.getChildren(element);
    // A "data" child belongs to this node and is no node of its own, so the loop below skips it.
    // It still counts in `elements.length`, so a node with nothing else inside gets a container,
    // too.
    this.data = elements.find(child => XPath.nodeName(child) === 'data') ?? null;
    if (elements.length || isCollection) {
      this.container = LayoutConstants.createLayoutContainer(read('type', 'simple'));
    }
    this._box = LayoutConstants.createLayoutBox(read('box', 'simple'));
    for (const child of elements) {
      if (XPath.nodeName(child) === 'data') continue;
      const node = LayoutConstants.createLayoutNode();
      // Added before it is configured, so that `clear` also returns a child whose setup threw an
      // error.
      this.children.push(node);
      node.setConfig(child, this, root);
    }
    if (this.container) this.container.owner = this;
    this._box.owner = this;
    this._box.isAutoSize = isAutoSize;
  }

  /**
   * Puts the node back into its unconfigured state, since the pool hands it out again as it is.
   * The listeners have to be removed here: otherwise the variable service and the enablers would
   * keep calling a pooled node.
   */
  clear(): void {
    if (this.listenedVars) {
      VarService.instance.removeEvent(SimpleCall.CHANGE, this.eventListenerVar, this);
      this.listenedVars = undefined;
    }
    this._bounds.setTo(0, 0, 0, 0);
    this.root = this.parent = undefined;
    this.data = null;
    this.id = this.generatedName;
    this.size.clear();
    this.padding.clear();
    this.margin.clear();
    this.align.clear();
    this.pivot = undefined;
    while (this.enablers.length) {
      this.enablers.pop()!.element.removeEvent(SimpleCall.ENABLER, this.eventListenerEnabler, this);
    }
    this.isAnyEnough = this.relative = false;
    this._enabled = true;
    this.ignore = '';
    this.targets.length = 0;
    while (this.children.length) LayoutConstants.destructLayoutNode(this.children.pop()!);
    if (this._box) LayoutConstants.destructLayoutBox(this._box);
    this._box = undefined;
    if (this.container) LayoutConstants.destructLayoutContainer(this.container);
    this.container = undefined;
  }

  get box(): BaseBox {
    return this._box!;
  }

  /** Rectangle in the coordinates of the targets. Every read returns the same object. */
  get bounds(): LayoutBounds {
    const { box } = this;
    // The sum is taken before `||`, so NaN, for example from an undefined coordinate, becomes 0.
    this._bounds.setTo(
      box.relativeX + box.x || 0,
      box.relativeY + box.y || 0,
      box.width || 0,
      box.height || 0,
      box.rotation,
    );
    return this._bounds;
  }

  get enabled(): boolean {
    return this._enabled;
  }

  set enabled(value: boolean) {
    if (value === this._enabled) return;
    this._enabled = value;
    this.eventListenerEnabler();
  }

  /** True if the node takes part in the layout of its parent. */
  get isActive(): boolean {
    return this._enabled && (!this.enablers.length || this.validateEnablers());
  }

  /**
   * Combines the enablers by the separator found in the markup: "a|b" needs one that allows the
   * node, "a&b" needs both. For "!a&b", `a` has to be off and `b` on.
   */
  validateEnablers(): boolean {
    return this.isAnyEnough
      ? this.enablers.some(this.isAllowedBy, this)
      : this.enablers.every(this.isAllowedBy, this);
  }

  private isAllowedBy({ element, isNegated }: Switch): boolean {
    return element.isLayoutEnabled(this) !== isNegated;
  }

  /**
   * True if the node and all its ancestors take part. With `isOwnStateCounted` false, only the ancestors
   * count.
   */
  enabledInTreeLayout(isOwnStateCounted = true): boolean {
    if (isOwnStateCounted && !this.isActive) return false;
    // A pooled node has no root and so counts as switched off.
    if (!this.root?.enabled) return false;
    for (let node = this.parent; node; node = node.parent) if (!node.isActive) return false;
    return true;
  }

  invalidate(): void {
    this.container?.invalidate();
    this.box.invalidate();
    for (const child of this.children) child.invalidate();
  }

  redraw(): void {
    this.box.invalidate();
    this.box.redraw();
  }

  /** Updates the layout of the node and its ancestors after its size changed on the given axes. */
  redrawInParent(horizontal = true, vertical = true): void {
    if (!horizontal && !vertical) return;
    const { root } = this;
    // The node may be back in the pool by then.
    root!.place(() => this.root === root && this.redrawNow(horizontal, vertical));
  }

  /**
   * Chooses the smallest area to update. A parent with a fixed size absorbs the change, so only
   * its container runs again. If the parent is measured but the grandparent is fixed, the
   * grandparent's container runs with the parent's box as the changed one. If the measured chain
   * reaches the top, the root measures again. A top node with a fixed size updates only its own
   * container.
   */
  private redrawNow(horizontal: boolean, vertical: boolean): void {
    const { parent, root, box } = this;
    this.invalidate();
    if (parent && !parent.box.isMeasured) {
      parent.container!.redraw(horizontal, vertical, box);
      return;
    }
    // Ancestors with the size of their content change, too. Find the first one with a fixed size.
    let measured: LayoutNode | undefined = box.isMeasured ? this : undefined;
    let ancestor = parent;
    // After the loop, `measured` is the highest node in the unbroken chain of measured ones. It is
    // set whenever `ancestor` is, because a fixed parent has already returned above.
    for (; ancestor?.box.isMeasured; ancestor = ancestor.parent) {
      measured = ancestor;
      // An ancestor with the size of its target may keep its rectangle, so force its container to update.
      ancestor.container!.invalidate();
    }
    // Both axes are updated here, whatever the caller passed.
    if (ancestor) ancestor.container!.redraw(true, true, measured!.box);
    else if (measured) root!.measure();
    else this.container?.redraw(horizontal, vertical);
  }

  /** The same, but does nothing if the node takes no part. */
  relayout(horizontal = true, vertical = true): void {
    if (this.enabledInTreeLayout()) this.redrawInParent(horizontal, vertical);
  }

  getLayoutNode(id: string): LayoutNode | undefined {
    return LayoutNode.findLayoutNode(id, this);
  }

  stringData(element: INode, name: string, byDefault = ''): string {
    // A missing, a null and an empty attribute all give the default, so markup can't replace a
    // default with an empty text.
    const value = element.$?.[name];
    return value === undefined || value === null || value === '' ? byDefault : String(value);
  }

  eventListenerVar(_type: string, _sender: unknown, key: string): void {
    // Another listener of the same change may have returned the node to the pool.
    if (!this.root || !this.listenedVars) return;
    // Configured variables of the root's theme may be listed by their short name. Other keys have
    // to match in full.
    const name = key.replace(`${VarService.KEY_CONFIG}.${this.root.theme}.`, '');
    if (this.listenedVars.includes(key) || this.listenedVars.includes(name)) this.relayout();
  }

  eventListenerEnabler(): void {
    // Asks only about the ancestors: a node that has just been switched off must still get its
    // parent to lay out again.
    if (!this.enabledInTreeLayout(false)) return;
    if (this.isActive) this.invalidate();
    this.redrawInParent();
  }

  toString(): string {
    const { _box: box, container, id, relative, enabled } = this;
    const numbers = box && [box.x, box.y, box.width, box.height].map(Math.round).join(' ');
    return (
      `[LayoutNode box:${box?.type} ${numbers} align:${this.align.toString()} ` +
      `container:${container?.type} children:${this.children.length} ` +
      `id:${id} relative:${relative} enabled:${enabled} active:${this.isActive}]`
    );
  }

  /**
   * The shared value is the default of each side: padding="10" with pLeft="4" gives 4 on the left
   * and 10 on the other three sides. Minimum and maximum fall back in the same way.
   */
  private readSides(
    element: INode,
    sides: PixelPadding,
    attributes: typeof MARGINS,
    value: string,
    min: string,
    max: string,
  ): void {
    for (const names of attributes) {
      const pixel = sides[names.side];
      pixel.setValue(this.stringData(element, names.value, value));
      pixel.setMin(this.stringData(element, names.min, min));
      pixel.setMax(this.stringData(element, names.max, max));
    }
  }

  private readTargets(paths: string): void {
    if (!paths) return;
    for (const path of withoutBraces(paths).split('|')) {
      const target = this.root!.getTarget(path) as LayoutTarget | null | undefined;
      // Paths without a result are left out, so `targets[0]` is the first target that exists, not
      // the first in the text.
      if (!target) continue;
      this.targets.push(target);
      this.nameAfter('t', target.name);
    }
  }

  private readEnablers(paths: string): void {
    if (!paths) return;
    const list = withoutBraces(paths);
    // One list uses one kind of separator. A single "|" anywhere makes the whole list an "or"
    // list.
    this.isAnyEnough = list.includes('|');
    for (const path of list.split(this.isAnyEnough ? '|' : '&')) {
      const isNegated = path.startsWith('!');
      const found = this.root!.getTarget(isNegated ? path.slice(1) : path) as
        LayoutEnabler | null | undefined;
      const element = found ?? new EmptyLayoutElement();
      element.addEvent(SimpleCall.ENABLER, this.eventListenerEnabler, this);
      this.enablers.push({ element, isNegated });
      this.nameAfter('e', element.name);
    }
  }

  /** Adds the name of the node's target or enabler to a generated id, so that the log is easier to read. */
  private nameAfter(mark: string, name: string | undefined): void {
    // Only the first name is added, because the id then differs from the generated one. An id from
    // the markup stays as it is.
    if (name && this.id === this.generatedName) this.id += `-${mark}:${name}`;
  }
}

// Runs while the module loads, so this module has to be loaded before the first `createLayoutNode`
// call on an empty pool.
LayoutConstants.nodeClass = LayoutNode;
