import type { Container, PointData } from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { ArrayCollection } from '../../core/lists/ArrayCollection';
import { AppConfig } from '../../core/settings/AppConfig';
import { DisplayUtils } from '../../display/objects/DisplayUtils';
import type { BaseContainer } from '../../display/renderer/base';
import { passTheme, restoreChildren, storeChildren } from './passDown';
import { RedrawnSprite } from './RedrawnSprite';

/** Part of the names of skin objects. They are not elements. */
const SKIN_MARK = 'instance';

/**
 * Base of components that are created from a build: pages, screens and dialogs. In `configurate`, a subclass
 * lets the builder create its children, calls `walkChildren` to find them by name, and creates `_layout`.
 */
export class BuilderQVComponent extends RedrawnSprite {
  /** Empty list for clearing other lists. Never add items to it. */
  static readonly EMPTY_PROVIDER = new ArrayCollection<any>();
  private static _count = 0;

  protected readonly _elements = new Map<string, BaseContainer>();
  protected _theme = '';
  constructor() {
    super();
    const count = String(++BuilderQVComponent._count).padStart(5, '0');
    this.name = `${this.coreName}-I${count.slice(-5)}`;
  }

  /** Start of the generated name. */
  get coreName(): string {
    return 'BQVC';
  }

  override containDataElements(): boolean {
    return true;
  }

  override destructor(): void {
    if (this.destroyed) return;
    super.destructor();
    this._elements.clear();
  }

  get config(): AppConfig | undefined {
    return AppConfig.instance(this._theme);
  }

  /** Named elements of the whole tree, without the inner parts of controls. */
  get elements(): ReadonlyMap<string, BaseContainer> {
    return this._elements;
  }

  /** Returns the element with this name, if it exists and has this class. */
  element<T>(name: string, type: abstract new (...args: any[]) => T): T | undefined {
    const element = this._elements.get(name);
    return element instanceof type ? element : undefined;
  }

  walkChildren(): void {
    this._elements.clear();
    this.initElements(this);
    this.callEvent(SimpleCall.REFRESH);
  }

  initElements(container: Container): void {
    for (const child of container.children) {
      if (!Interfaces.check(child, 'IDisplayObject') || child.name.includes(SKIN_MARK)) continue;
      if (this._elements.has(child.name)) {
        throw new Error(`${this} The build has more than one element named '${child.name}'!`);
      }
      this._elements.set(child.name, child);
      const locked = Interfaces.cast(child, 'IComplexElement')?.lockChildren;
      if (!locked && Interfaces.check(child, 'ICrossContainer')) this.initElements(child);
    }
  }

  positionGlobalToLocal(point: PointData): PointData {
    return this.toLocal(point);
  }

  positionLocalToGlobal(point: PointData): PointData {
    return DisplayUtils.getScaledPosition(this, point);
  }

  override setSize(width: number, height: number): void {
    if (width === this._width && height === this._height) return;
    super.setSize(width, height);
    this.invalidateSize();
  }

  invalidateComplexLabel(): void {
    for (const element of this._elements.values()) {
      Interfaces.cast(element, 'IComplexLabelContainer')?.invalidateComplexLabel();
    }
  }

  get theme(): string {
    return this._theme;
  }

  set theme(value: string) {
    if (value === this._theme) return;
    this._theme = value;
    passTheme(this, value);
  }

  store(): void {
    storeChildren(this);
  }

  restore(): void {
    restoreChildren(this);
  }

  override addChild<U extends BaseContainer[]>(...children: U): U[0] {
    children.forEach(this.giveTheme, this);
    return super.addChild(...children);
  }

  override addChildAt<U extends BaseContainer>(child: U, index: number): U {
    this.giveTheme(child);
    return super.addChildAt(child, index);
  }

  containedIn(container: Container): boolean {
    return this.parent === container;
  }

  getIndexIn(container: Container): number {
    return container.getChildIndex(this);
  }

  setIndexIn(container: Container, index: number): void {
    container.setChildIndex(this, index);
  }

  private giveTheme(child: unknown): void {
    if (Interfaces.check(child, 'IQVThemeComponent')) child.theme = this._theme;
  }
}

Interfaces.mark(
  BuilderQVComponent,
  'ICrossContent',
  'IQVThemeComponent',
  'IStoreComponent',
  'IComplexLabelContainer',
  'IQVRender',
);
