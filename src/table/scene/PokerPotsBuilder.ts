/*
 * Creates the chip stacks of the pots and places them by the nodes of a layout tree. All stacks
 * are created once, in configurate, and are also kept in one flat list, so that mode, clearing,
 * labels and totals reach them together. A change of the number of boards invalidates the size and
 * informs listeners, and drawLayout then picks the nodes for that number. On phones a turn of the
 * screen replaces the tree, while elsewhere a click sends an action to switch the display.
 */
import { AppInfo } from '../../core/environment/AppInfo';
import { Interfaces } from '../../core/events/Interfaces';
import { XPath } from '../../core/xml/XPath';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import { QVLog } from '../../core/log/QVLog';
import { BigMath } from '../../core/math/BigMath';
import { ActionSupport } from '../../display/objects/ActionSupport';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import { ResolutionCall } from '../../display/stage/ResolutionCall';
import { ObjectBuilder } from '../../framework/builder/ObjectBuilder';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';
import type { LayoutNode } from '../../framework/layout/LayoutNode';
import { TreeLayout } from '../../framework/layout/TreeLayout';
import type { ITableLayout } from '../contracts/markers';
import type { PotChipStack } from '../pieces/PotChipStack';

/**
 * Adds the name to the shared marker types, so that the call of Interfaces.mark at the end of the
 * file and casts elsewhere are type-checked.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    IPokerPotsBuilder: PokerPotsBuilder;
  }
}

export interface PotPair {
  readonly main: PotChipStack;
  readonly side: PotChipStack;
}

/**
 * Chip stacks of the pots: one pair for the whole table, and one pair for each board. Phones show all pots in
 * the first stack.
 */
export class PokerPotsBuilder extends ComplexQVComponent {
  static readonly MAX_BOARDS = 3;

  /** Class names of the chip stacks. */
  chipStackRenderer = '';
  mainPotRenderer = '';
  /** Hides the pots while the scale of the stage is below `switchScale`. */
  hidePots = false;
  switchScale = 0.82;
  /** Used by the layout, because the position of the pot depends on the number of seats. */
  gameLayoutId = '';
  /** Created when the builder is added to the stage. */
  single!: PotPair;
  /**
   * Index 0 holds the pair of board 1, because the loop that fills the array starts at board 1.
   */
  readonly several: PotPair[] = [];
  private readonly stacks: PotChipStack[] = [];
  private readonly stageEvents = new Subscriptions(this);
  private _boards = 1;
  /**
   * Mode and display are remembered because setMode may be called before the stacks exist.
   * createPair then applies them.
   */
  private mode = '';
  private display = '';

  override destructor(): void {
    // Resolution.stage isn't owned by this builder, so its listeners have to be removed here.
    this.stageEvents.clear();
    this.stacks.length = 0;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    // Board -1 marks the pair for the whole table. Only its main stack can have a renderer of its
    // own, and without one it uses the same class as the others.
    this.single = this.createPair(-1, this.mainPotRenderer || this.chipStackRenderer);
    for (let board = 1; board <= PokerPotsBuilder.MAX_BOARDS; board++)
      this.several.push(this.createPair(board));
    if (AppInfo.mobile)
      this.stageEvents.on(Resolution.stage, { [ResolutionCall.ORIENTATION]: this.updateLayout });
    else this.addEvent(MouseCall.CLICK, this.eventListenerClick, this);
    // Comes last because drawing the layout accesses `single` and `several`.
    this.updateLayout();
  }

  get action(): string {
    return 'PotsActions';
  }

  /**
   * Accepts and ignores assignments. With a getter alone, setting the property would throw an
   * error in strict mode.
   */
  set action(_value: string) {}

  get boards(): number {
    return this._boards;
  }

  set boards(value: number) {
    if (value === this._boards) return;
    this._boards = value;
    this.invalidateSize();
    // Sent after the new value is stored, because PokerLayout reads `boards` in its listener to
    // choose the size of the cards.
    this.callEvent(SimpleCall.ENABLER);
  }

  /** Enables layout nodes for this number of boards or less. */
  override isLayoutEnabled(node?: LayoutNode): boolean {
    // A node with boards="2" is enabled for two and three boards, but not for one. A node without
    // the attribute, or with 0, is left to the base class.
    const boards = XPath.number(node?.data, '@boards', 0);
    return boards ? this._boards >= boards : super.isLayoutEnabled(node);
  }

  setTableLayout({ gameId }: ITableLayout): void {
    // Has to be set before the redraw, since the layout uses it to find the position of the pot.
    this.gameLayoutId = gameId;
    this._layout?.redraw(true);
    this.drawLayout();
  }

  setMode(mode: string, display = ''): void {
    this.mode = mode;
    this.display = display;
    for (const stack of this.stacks) stack.setMode(mode, display);
  }

  clear(): void {
    for (const stack of this.stacks) stack.clear();
  }

  getTotal(): number {
    // Counts each stack whether it is visible or not.
    return BigMath.sum(0, 0, ...this.stacks.map(stack => stack.value));
  }

  updateLabelFormat(): void {
    for (const stack of this.stacks) stack.updateLabelFormat();
  }

  override drawLayout(): void {
    if (!this._layout) return;
    this._layout.setSize(this.width, this.height);
    // With two boards, the main pot looks for the node "main2", then "mainAside", and uses "main"
    // if neither exists. With one board it is placed at "main" in any case.
    const aside = [`main${this._boards}`, 'mainAside'].find(id => this._layout?.getLayoutNode(id));
    this.place(this.single.main, (this._boards > 1 && aside) || 'main');
    if (!AppInfo.mobile) {
      this.place(this.single.side, 'side');
      this.several.forEach(({ main, side }, board) => {
        // `board` counts from 0 here. With two boards, the pairs 0 and 1 go to "main-2x0" and
        // "main-2x1", and the main stack of the third is hidden. With one board, the main stacks
        // of all three pairs are hidden, because `single` is enough.
        main.visible = this._boards > 1 && this._boards > board;
        if (!main.visible) return;
        this.place(main, `main-${this._boards}x${board}`);
        this.place(side, `side-${this._boards}x${board}`);
      });
    }
    if (this.hidePots)
      for (const stack of this.stacks) stack.visible = Resolution.constrainScale >= this.switchScale;
  }

  private createPair(board: number, mainRenderer = this.chipStackRenderer): PotPair {
    const create = (renderer: string) => {
      const stack: PotChipStack = ObjectBuilder.createClass(renderer);
      stack.board = board;
      stack.setMode(this.mode, this.display);
      this.stacks.push(stack);
      return this.addChild(stack);
    };
    // The order of the two properties matters: the side stack is added first, so the main stack is
    // drawn above it.
    return { side: create(this.chipStackRenderer), main: create(mainRenderer) };
  }

  private place(stack: PotChipStack, id: string): void {
    const bounds = this._layout?.getLayoutNode(id)?.bounds;
    // Without a node, the error is logged and the stack keeps its last position.
    if (!bounds) return QVLog.error(`[poker] Cant find layout for board pot "${id}"`, this);
    // Phones can shift the pots vertically for each orientation, through a node such as
    // "portraitOffset". Only its y is used, and a missing node means no shift.
    const offset = AppInfo.mobile
      ? this._layout?.getLayoutNode(`${Resolution.orientation.toLowerCase()}Offset`)
      : undefined;
    stack.setPosition(bounds.x, bounds.y + (offset?.bounds.y ?? 0));
  }

  private updateLayout(): void {
    this.dropLayout();
    // On mobile devices the orientation is part of the tree's id, so a turned screen needs a new
    // tree and not just a redraw.
    this._layout = new TreeLayout(
      this.toClassName() + (AppInfo.mobile ? Resolution.orientation : ''),
      this,
      this.theme,
    );
    this.drawLayout();
  }

  private eventListenerClick(): void {
    this.callEvent(SimpleCall.ACTION, ActionSupport.createAction('switchStacksDisplay', this));
  }
}

// The table layout searches the elements for ILayoutDependent and calls setTableLayout on those
// that have it.
Interfaces.mark(
  PokerPotsBuilder,
  'IActionElement',
  'ICurrencyComponent',
  'ILayoutDependent',
  'IPokerPotsBuilder',
);
