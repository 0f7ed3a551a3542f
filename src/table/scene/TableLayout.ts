import type { Container } from 'pixi.js';
import { AppInfo } from '../../core/environment/AppInfo';
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { XPath } from '../../core/xml/XPath';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { VarService } from '../../display/style/VarService';
import type { BuilderQVComponent } from '../../framework/components/BuilderQVComponent';
import type { LayoutNode } from '../../framework/layout/LayoutNode';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import { LayoutPositions } from '../contracts/LayoutPositions';
import type { GameDetails, GameStatus } from '../contracts/tableInfo';
import { DealerChipControl } from './DealerChipControl';
import { findGame, meetsConditions } from './layoutRules';
import { PokerSeatsBuilder } from './PokerSeatsBuilder';

/**
 * The parts of the table's controller that the layout uses. The controller also provides `gameLayoutId` for
 * layout boxes.
 */
export type TableOwner = BuilderQVComponent & {
  readonly net: { readonly details: GameDetails; readonly status: GameStatus } | null | undefined;
  setComplexInfoData(key: string, value: unknown): void;
};

/** Below this scale of the stage, the table hides optional elements. */
const MINIMAL_SCALE = 0.77;
const VAR_BOUNDS_TOP = 'TableBoundsTop';

/** Arranges the seats of a table and updates the positions of all elements when the stage changes. */
export abstract class TableLayout extends EventCaller {
  readonly positions = new LayoutPositions();
  private _gameId = '';
  private arranged = '';
  private _layout: TreeLayout | undefined;
  private _width = 0;
  private _height = 0;
  private minimal = false;
  private readonly listeners = new Subscriptions(this);

  constructor(protected readonly owner: TableOwner) {
    super();
    if (!VarService.instance.hasVar(this.topVar)) VarService.instance.setVar(this.topVar, '0');
  }

  abstract getLayoutId(): string;

  override destructor(): void {
    this.listeners.clear();
    this._layout?.destructor();
    this._layout = undefined;
    super.destructor();
  }

  override toString(): string {
    return `[- TableLayout -] ${this.owner.toString()}`;
  }

  /** Prefix of the table's rectangles in the layout: the game and the number of positions. */
  get gameId(): string {
    return this._gameId;
  }

  /** True if the player has come to a kind of table that needs another arrangement. */
  get outdated(): boolean {
    return this.arranged !== this.arrangement;
  }

  get layout(): TreeLayout | undefined {
    return this._layout;
  }

  get width(): number {
    return this._width;
  }

  get height(): number {
    return this._height;
  }

  create(): void {
    this.updateTableLayout();
    this.updateTreeLayout();
    this.updateLayoutDependents(this.owner);
    if (AppInfo.mobile) return;
    this.listeners.on(Resolution.stage, { [ResolutionCall.RESIZE_STOP]: this.eventListenerResize });
    this.eventListenerResize();
  }

  /** Updates the layout after a change of the table's details. */
  rebuild(): void {
    this.updateTableLayout();
    this._layout?.redraw(true);
    this.updateLayoutDependents(this.owner);
  }

  updateTableLayout(): void {
    const details = this.owner.net?.details;
    this.arranged = this.arrangement;
    const { node, names } = findGame(this.owner.config?.node('tableLayout') ?? {}, details?.layoutType ?? '');
    this.positions.parse(XPath.node(node, `tableSeats${details?.seatsTotal}`));
    const source = TreeLayout.getSource(this.owner.theme);
    const ids = names.map(name => `${name}_${this.positions.tableSeats}`);
    const isDrawn = (id: string) =>
      source?.hasRect(id) || source?.hasRect(`${Resolution.orientation.toUpperCase()}_${id}`);
    this._gameId = ids.find(isDrawn) ?? ids.at(-1)!;
  }

  updateTreeLayout(): void {
    this._layout?.destructor();
    this._layout = new TreeLayout(this.treeId, this.owner, this.owner.theme);
  }

  updateLayoutDependents(element: Container): void {
    Interfaces.cast(element, 'ILayoutDependent')?.setTableLayout(this);
    if (
      !Interfaces.cast(element, 'ICrossContainer') ||
      Interfaces.cast(element, 'IComplexElement')?.lockChildren
    )
      return;
    for (const child of element.children) {
      if (Interfaces.cast(child, 'INamed')?.name) this.updateLayoutDependents(child);
    }
  }

  /** Returns true if a layout node applies. Such a node may also show and hide elements. */
  isLayoutEnabled(node?: Pick<LayoutNode, 'data'>): boolean {
    if (!node?.data) return true;
    const { details, status } = this.owner.net ?? {};
    const facts = {
      tournament: Boolean(details?.isTournament),
      bbjAndStraddle: Boolean(details?.jackpot && details.straddle),
      isMe: (status?.mySeat ?? -1) > -1,
    };
    if (!meetsConditions(node.data, facts, Resolution.constrainScale)) return false;
    for (const order of XPath.list(node.data, 'setVisible')) {
      const target = Interfaces.cast(this.getTarget(XPath.string(order, '@child')), 'IVisible');
      if (target) target.visible = XPath.string(order, '@visible') === 'true';
    }
    return true;
  }

  /**
   * Follows a path from the controller, separated by dots: "#name" is a named element, "@name" a child, and
   * "name" a property.
   */
  getTarget(path: string): unknown {
    let found: unknown = this.owner;
    for (const step of (path.startsWith('{') ? path.slice(1, -1) : path).split('.')) {
      const holder = Object(found) as Partial<BuilderQVComponent>;
      if (step.startsWith('#')) found = holder.elements?.get(step.slice(1));
      else if (step.startsWith('@')) found = holder.getElementByName?.(step.slice(1));
      else found = Reflect.get(holder, step);
      if (found == null) return QVLog.warn(`Couldn't get object '${path}', (${step})`, this);
    }
    return found;
  }

  setSize(width: number, height: number): void {
    if (width === this._width && height === this._height) return;
    if (!AppInfo.mobile || (this._width && this._height)) {
      QVLog.info(`Resize from[ ${this._width}, ${this._height} ] to[ ${width}, ${height} ]`, this);
    }
    this._width = width;
    this._height = height;
    // A rotated screen sends the event before it has its new size.
    if (this._layout && this._layout.id !== this.treeId) this.updateTreeLayout();
    this.drawLayout();
  }

  drawLayout(): void {
    const { owner } = this;
    owner.setSize(this._width, this._height);
    const minimal = Resolution.constrainScale < MINIMAL_SCALE;
    if (minimal !== this.minimal) owner.setComplexInfoData('minimal', (this.minimal = minimal));
    this._layout?.setSize(this._width, this._height);
    const content = Interfaces.cast(owner.elements.get('tableContent'), 'ITableContent');
    if (content) VarService.instance.setVar(this.topVar, String(-Math.round(content.tableBounds.y)));
    owner.element('dealerChipControl', DealerChipControl)?.refreshPosition();
    owner.element('seatsBuilder', PokerSeatsBuilder)?.refreshOrientation();
  }

  /** Phones and tablets have separate layouts for portrait and landscape. */
  private get treeId(): string {
    return this.getLayoutId() + (AppInfo.mobile ? Resolution.orientation : '');
  }

  private get arrangement(): string {
    const { layoutType, seatsTotal } = this.owner.net?.details ?? {};
    return `${layoutType} ${seatsTotal}`;
  }

  /** Layout variable with the free space above the table. */
  private get topVar(): string {
    return `${VarService.KEY_CONFIG}.${this.owner.theme}.${VAR_BOUNDS_TOP}`;
  }

  private eventListenerResize(): void {
    this.setSize(Resolution.width, Resolution.height);
  }
}

Interfaces.mark(TableLayout, 'IFastResize', 'ITableLayout', 'ILayoutEnabler');
