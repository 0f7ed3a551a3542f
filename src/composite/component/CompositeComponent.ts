import { Container } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { QVLog } from '../../core/log/QVLog';
import { StringUtils } from '../../core/utils/StringUtils';
import type { INode } from '../../core/xml/INode';
import { XPath } from '../../core/xml/XPath';
import { ClientPermissions } from '../../data/ClientPermissions';
import { RootIdentifiers } from '../../data/dataRoots';
import { DataService } from '../../data/DataService';
import { DataCondition } from '../../display/binding/DataCondition';
import { DataSprite } from '../../display/binding/DataSprite';
import type { IDataRoot } from '../../display/binding/SimpleDataRootMixin';
import { RootContainer } from '../../display/objects/RootContainer';
import { RootGraphics } from '../../display/objects/RootGraphics';
import { QVStyleSheet } from '../../display/style/QVStyleSheet';
import { Themes } from '../../display/style/Themes';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { AutoSizeMixin } from '../../framework/components/autoSizing';
import type { TreeLayout } from '../../framework/layout/TreeLayout';
import { CompositeParams, type ParamSwitch } from '../params/CompositeParams';
import { mustacheNode } from '../params/templates';
import {
  CompositeElement,
  CompositeKeys as Keys,
  CompositeLocalVar,
  CompositeStructure,
  type ConstructionData,
} from '../params/vocabulary';
import { CompositeCollection } from './CompositeCollection';
import { CompositeContainer } from './CompositeContainer';
import { BASE_PARAMS, CLASS_PARAMS, nestedData, readElement } from './elementData';
import type { ElementOwner } from './ElementOwner';
import { LayoutSet } from './LayoutSet';
import { PRIMITIVES } from './primitives';
import { extractStyle } from './styles';

export type ElementView = RootContainer | RootGraphics;

const OWN_ROOT = RootIdentifiers.COMPONENT;
/** Placeholder for a nested component that isn't built yet, so that paths through it are recognised. */
const RESERVED_ROOT = 'резерв';
const { IMAGE, TEXT, EDITOR, CLASS, COLLECTION, COMPONENT } = CompositeElement;
const WITHOUT_ROOT: readonly string[] = [IMAGE, TEXT, EDITOR, CLASS, COLLECTION];

const section = (config: INode, name: string) => XPath.getChildren(XPath.node(config, name));

/**
 * Component that is built from a description, with its params, styles, elements and layouts. Only the builder
 * creates components.
 * Subclasses override `build`, `configurate` and `constructed`, which are called in this order. Errors in the
 * description are logged, and the component remains partly built.
 */
export class CompositeComponent extends AutoSizeMixin(DataSprite) implements ElementOwner {
  theme: string = Themes.COMMON;
  /** Named elements, nested components and collections. */
  readonly elements = new Map<string, object>();
  readonly containers = new Map<string, CompositeContainer>();

  protected _configured = false;
  protected _owner: CompositeComponent | undefined;
  protected readonly _styles = new Map<string, unknown>();
  private _component = '';
  /** The prefix for requesting styles from the owner. */
  private _style = '';
  private _params: CompositeParams | undefined;
  private readonly _layouts = new LayoutSet(this);
  /** Styles and elements that are destroyed with the component, even if they aren't display children. */
  private readonly _owned = new Set<unknown>();

  override containDataElements(): boolean {
    return true;
  }

  get lockChildren(): boolean {
    return true;
  }

  get lockInteraction(): boolean {
    return true;
  }

  override toString(): string {
    return `[${this._component}/#${this.name}]`;
  }

  override destructor(): void {
    if (this.destroyed) return;
    const published = this._params && this.getDataRoot(OWN_ROOT);
    this._configured = false;
    this.elements.clear();
    this._params?.destructor();
    super.clearDataRoots();
    super.destructor();
    for (const owned of this._owned) {
      if (!(owned instanceof Container && owned.destroyed))
        Interfaces.cast(owned, 'IDestructor')?.destructor();
    }
    for (const kept of [this._owned, this._styles, this.containers]) kept.clear();
    this._layouts.destructor();
    // Clear the data last, so that no element redraws itself without params.
    if (published) DataService.clearData(published);
  }

  construct(config: INode, data?: ConstructionData | null, owner?: CompositeComponent): void {
    const text = (key: string) => String(data?.[key] ?? '');
    this._component = XPath.string(config, Keys.ID);
    this._owner = owner;
    this.theme = text('theme') || Themes.COMMON;
    this.name = text('name') || `${this._component}#${RootContainer._componentId}`;
    this._style = String(data?.style ?? this.name);
    if (text('dataRoot')) this.setDataRoot(text('dataRoot'));
    super.setDataRoot(StringUtils.generateStringId({ prefix: this._component, indexDigits: 8 }), OWN_ROOT);
    if (this.attempt('prepare component data', () => this.prepare(config, data))) this.create(config);
  }

  protected prepare(config: INode, data?: ConstructionData | null): void {
    for (const format of section(config, CompositeStructure.FORMATS)) {
      if (QVStyleSheet.hasFormat(this.theme, this._component, XPath.string(format, Keys.ID))) continue;
      QVStyleSheet.register(this.theme, this._component, format);
    }
    for (const node of section(config, CompositeStructure.STYLES)) this.prepareStyle(node);
    for (const node of section(config, CompositeStructure.BUILD)) {
      const name = XPath.string(node, Keys.NAME);
      if (name && !WITHOUT_ROOT.includes(XPath.nodeName(node)))
        super.setDataRoot(RESERVED_ROOT, OWN_ROOT + name);
    }
    this._params = new CompositeParams(config, data, this._styles, this);
    DataService.setData(this.getDataRoot(OWN_ROOT), this._params);
  }

  protected create(config: INode): void {
    const built = this.attempt('build component elements', () => {
      for (const node of section(config, CompositeStructure.BUILD))
        if (!this.destroyed) this.buildElement(node);
      if (!this.destroyed) this.build();
    });
    if (!built || this.destroyed) return;
    const laidOut = this.attempt('init layout component', () => {
      const layout = XPath.node(config, CompositeStructure.LAYOUT);
      this._layouts.build(layout && mustacheNode(layout, Object.fromEntries(this._styles)));
      this._layouts.follow(this.isAutoSize);
    });
    if (!laidOut || this.destroyed) return;
    this.attempt('configurate component', () => {
      this._configured = true;
      this.configurate();
      this.redraw();
      this.constructed();
      this.params.addEvent(SimpleCall.CHANGE, this.eventListenerParamsChange, this);
      this.params.addEvent(SimpleCall.SWITCH, this.eventListenerParamsSwitch, this);
    });
  }

  /** Called when the elements exist, but not the layouts. */
  build(): void {}

  /** Called when the layouts exist, but nothing is drawn. */
  configurate(): void {}

  /** Called after the first drawing. Changes of params are only handled after this. */
  constructed(): void {}

  /**
   * The visibility condition of this component is part of the owner's description, so it needs the owner's
   * data roots.
   */
  override applyDataRoots(target: IDataRoot | null | undefined): void {
    if (this._owner && target instanceof DataCondition) this._owner.applyDataRoots(target);
    else super.applyDataRoots(target);
  }

  /** Does nothing, so that the component keeps its own data roots when its owner passes on others. */
  override clearDataRoots(): void {}

  override setDataRoot(value: string, identifier: string = RootIdentifiers.NETWORK): void {
    if (!identifier.startsWith(OWN_ROOT)) super.setDataRoot(value, identifier);
  }

  override drawDataRoot(value: string, identifier: string): void {
    super.drawDataRoot(value, identifier);
    this._params?.setDataRoot(value, identifier);
  }

  get component(): string {
    return this._component;
  }

  /** Available after the preparation. Has no values after the component is destroyed. */
  get params(): CompositeParams {
    return this._params!;
  }

  /** Returns the element with this name if it has the given class. */
  element<T>(name: string, type: abstract new (...args: any[]) => T): T | undefined {
    const element = this.elements.get(name);
    return element instanceof type ? element : undefined;
  }

  /** Returns the element with this name if it can be placed: an image, a shape, a text or a component. */
  view(name: string): ElementView | undefined {
    const element = this.elements.get(name);
    return element instanceof RootContainer || element instanceof RootGraphics ? element : undefined;
  }

  /** Returns a style. If the component has no such style, asks the owner for "<style>-<id>". */
  getStyle<T = unknown>(id: string): T | undefined {
    const own = this._styles.get(id) as T | undefined;
    return own || this._owner?.getStyle<T>(this._style ? `${this._style}-${id}` : id);
  }

  /** Creates the element for a node without adding it. `itemKey` is the name of the item in a collection. */
  createComponent(config: INode, itemKey?: string): object {
    const { params } = this;
    const kind = XPath.nodeName(config);
    const data = readElement(config, this, params);
    const primitive =
      kind === CLASS ? ObjectBuilder.createClass(String(data.expanded.new)) : PRIMITIVES.get(kind)?.(this);
    if (primitive) {
      // The element needs the data roots to recognise paths through nested components. Otherwise it would
      // treat them as plain text.
      if (this.isDataRootComponent(primitive)) this.applyDataRoots(primitive);
      params.watch(primitive, data.written, true, kind === CLASS ? CLASS_PARAMS : BASE_PARAMS, itemKey);
      return primitive;
    }
    let id = kind;
    if (kind === COMPONENT) {
      id = String(data.expanded.id);
      delete data.written.id;
      delete data.expanded.id;
    }
    const nested: CompositeComponent = ObjectBuilder.createComponent(
      id,
      nestedData(data, params, itemKey),
      this,
    );
    if (data.expanded.name) super.setDataRoot(nested.getDataRoot(OWN_ROOT), OWN_ROOT + nested.name);
    params.watch(nested, data.written, false, BASE_PARAMS, itemKey);
    return nested;
  }

  addComponent(component: object, name?: string, container?: string): void {
    this._owned.add(component);
    if (name) {
      this.elements.set(name, component);
      if (Interfaces.check(component, 'INamed')) component.name = name;
    }
    if (this.isDataRootComponent(component)) this.applyDataRoots(component);
    if (component instanceof Container)
      (container ? this.takeContainer(container) : this).addChild(component);
  }

  /** Removes and destroys an element. */
  removeComponent(component: object): void {
    this.params.unwatch(component);
    this._owned.delete(component);
    const name = Interfaces.cast(component, 'INamed')?.name ?? '';
    if (this.elements.get(name) === component) this.elements.delete(name);
    if (component instanceof Container) component.removeFromParent();
    Interfaces.cast(component, 'IDestructor')?.destructor();
  }

  invalidateComplexLabel(): void {
    for (const element of this._owned)
      Interfaces.cast(element, 'IComplexLabelContainer')?.invalidateComplexLabel();
  }

  eventListenerParamsSwitch(_type: string, _target: unknown, _data: ParamSwitch): void {}

  eventListenerParamsChange(_type: string, _target: unknown, keys: ReadonlySet<string>): void {
    if (keys.has(this._layouts.switcher)) this.drawLayout();
  }

  eventListenerResize(): void {
    this.drawLayout();
  }

  /** Returns the id of the layout to use, if there are several. */
  generateLayoutId(): string {
    const { switcher } = this._layouts;
    if (!switcher) {
      throw new Error(
        "[composite] A component with several layouts must say which one is current, or name the parameter that says so in '@switcher' of its layout node.",
      );
    }
    const id = String(this.params[switcher] ?? '');
    if (!id) throw new Error(`[composite] The parameter '${switcher}' chooses the layout, but it is empty.`);
    return id;
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    super.drawSize(horizontal, vertical);
    if (this._configured && (horizontal || vertical)) this.drawLayout();
  }

  override drawAutoSize(): void {
    if (!this._configured) return;
    this._layouts.follow(this.isAutoSize);
    this.drawLayout();
  }

  redraw(): void {
    if (this._configured) this.drawLayout();
  }

  drawLayout(): void {
    if (this._layouts.several) this._layouts.select(this.generateLayoutId());
    const { layout, isAutoSize } = this;
    if (!layout) return;
    layout.isAutoSize = isAutoSize;
    if (isAutoSize) {
      layout.minWidth = this._minWidth;
      layout.maxWidth = this._maxWidth;
      layout.minHeight = this._minHeight;
      layout.maxHeight = this._maxHeight;
    } else layout.setSize(this.width, this.height);
    layout.enabled = true;
    if (isAutoSize) this.takeOwnSize(layout.width || 0, layout.height || 0);
  }

  /** The current layout. */
  protected get layout(): TreeLayout | undefined {
    return this._layouts.current;
  }

  protected get hasLayouts(): boolean {
    return this._layouts.several;
  }

  /** Sets a measured size without another layout. Raises "resize" if the size has changed. */
  protected takeOwnSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    this.renderSize(width, height);
    this.callEvent(SimpleCall.RESIZE);
  }

  private prepareStyle(node: INode): void {
    const id = XPath.string(node, Keys.ID);
    const required = XPath.exists(node, Keys.REQUIRED);
    const value = required ? this.getStyle(id) : extractStyle(node, this.theme);
    if (required && value === undefined) throw new Error(`[composite] Missed required style='${id}'`);
    if (!required) this._owned.add(value);
    this._styles.set(id, value);
  }

  private buildElement(node: INode): void {
    const permissions = XPath.string(node, Keys.PERMISSIONS);
    if (permissions && !ClientPermissions.checkPermission(permissions, term => this.permissionChecker(term)))
      return;
    const element =
      XPath.nodeName(node) === COLLECTION ? new CompositeCollection(node, this) : this.createComponent(node);
    this.addComponent(element, XPath.string(node, Keys.NAME), XPath.string(node, Keys.CONTAINER));
  }

  /** Checks a term after "$" against the construction data. */
  private permissionChecker(term: string): boolean | undefined {
    return term.startsWith(CompositeLocalVar) ? Boolean(this.params.ownerData[term.slice(1)]) : undefined;
  }

  private takeContainer(name: string): CompositeContainer {
    let container = this.containers.get(name);
    if (!container) {
      this.containers.set(name, (container = new CompositeContainer()));
      container.name = name;
      this.addChild(container);
    }
    return container;
  }

  private attempt(stage: string, run: () => void): boolean {
    try {
      run();
      return true;
    } catch (error) {
      QVLog.error(`\n[composite] Fail to ${stage}:\n${StringUtils.extractError(error)}`, this);
      return false;
    }
  }
}

// The renderer uses `label` as name, but descriptions use it as a normal param.
Object.defineProperty(CompositeComponent.prototype, 'label', {
  value: '',
  writable: true,
  configurable: true,
});

Interfaces.mark(
  CompositeComponent,
  'IComponent',
  'IQVRender',
  'IQVThemeComponent',
  'IComplexElement',
  'IComplexLabelContainer',
);
