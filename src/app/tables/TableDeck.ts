import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { Delay } from '../../core/time/Delay';
import { RenderManager } from '../../display/stage/RenderManager';
import { Resolution } from '../../display/stage/Resolution';
import type { Content } from '../../framework/components/Content';
import type { HubTable } from '../../sessions/hub/connections';
import { swipePlaces } from './swipePlaces';
import type { PageTable, TableController } from './TableController';

/** Seconds. */
const LEAVE_TIME = 0.4;
const LEAVE_END_MS = 500;
const LEAVE_DROP = 50;
const LEAVE_SCALE = 0.6;
/** How long a table that has come by itself ignores touches: the player may be tapping at the one before. */
const IGNORE_TOUCHES_MS = 450;

/** The tables of the page in the hub's order, and where each stands. A table that is not shown is not drawn. */
export class TableDeck {
  readonly tables: PageTable[] = [];
  selectedIndex = 0;
  /** Between two indices during a swipe. */
  positions = 0;
  /** Off while the page is stopped. */
  touchable = false;
  /** True from the moment at which a table begins to come by itself until it takes touches. */
  private _comesByItself = false;
  private _ignoring: Delay | undefined;
  private _leaving:
    { readonly game: TableController; readonly wait: Delay; tween?: gsap.core.Timeline } | undefined;

  constructor(
    private readonly _content: Content,
    private readonly _build: (table: PageTable) => void,
  ) {}

  get shown(): PageTable | undefined {
    return this.tables[this.selectedIndex];
  }

  /** True while a removed table is still on its way out. */
  get removing(): boolean {
    return !!this._leaving;
  }

  indexOf(network: unknown): number {
    return this.tables.findIndex(table => table.network === network);
  }

  /** Adds a table. The one that was shown stays the selected one. */
  add(table: PageTable, order: readonly HubTable[]): void {
    const { shown, tables } = this;
    // It moves as a whole, and costs nothing while another one is shown.
    table.game.enableRenderGroup();
    tables.push(table);
    tables.sort((a, b) => order.indexOf(a.network) - order.indexOf(b.network));
    const first = this._leaving ? 1 : 0;
    tables.forEach(({ game }, index) => this._content.setChildIndex(game, first + index));
    this.keepSelected(shown);
  }

  /** Builds one of the tables that nobody has looked at yet: that takes so long that it would stop a slide. */
  buildNext(): void {
    const next = this.tables.find(({ game }) => !game.initialized);
    if (next && this.positions === this.selectedIndex) this._build(next);
  }

  /** Removes a table. With a side (-1 or 1) it sinks away while `next` slides in from there. */
  remove(table: PageTable, next: PageTable | undefined, side: number, done: () => void): void {
    const { game } = table;
    const { width, height } = this._content;
    this.tables.splice(this.tables.indexOf(table), 1);
    this.keepSelected(next);
    this._content.setChildIndex(game, 0);
    game.clickable = false;
    const animated = side !== 0 && !!next;
    // Never at once: it is the controller itself that asks to be removed.
    const wait = Delay.wait(animated ? LEAVE_END_MS : 1, () => {
      this.endRemoval();
      done();
    });
    this._leaving = { game, wait };
    if (!animated) return;
    this.buildOnce(next);
    this.ignoreTouches();
    Object.assign(next.game, { visible: true, x: side * width });
    game.pivot.set(width / 2, height / 2);
    game.setPosition(width / 2, height / 2);
    const sinking = { duration: LEAVE_TIME, ease: 'power2.in' };
    this._leaving.tween = gsap
      .timeline()
      .to(next.game, { x: 0, duration: LEAVE_TIME, ease: 'power2.inOut' }, 0)
      .to(game, { alpha: 0, y: height / 2 + LEAVE_DROP, ...sinking }, 0)
      .to(game.scale, { x: LEAVE_SCALE, y: LEAVE_SCALE, ...sinking }, 0);
    Resolution.registerAnimation(this._leaving.tween);
  }

  /** Makes the table that now comes by itself ignore touches, until it has stood in front for a moment. */
  ignoreTouches(): void {
    this._ignoring?.destructor();
    this._ignoring = undefined;
    this._comesByItself = true;
  }

  /** Puts a table in front: a slide has ended, or there was none. */
  show(index: number): void {
    this.selectedIndex = this.positions = index;
    if (this._comesByItself)
      this._ignoring ??= Delay.wait(IGNORE_TOUCHES_MS, () => {
        this._ignoring = undefined;
        this._comesByItself = false;
        this.drawPositions();
      });
    this.drawPositions();
  }

  clear(): void {
    this.endRemoval();
    this._ignoring?.destructor();
    this._ignoring = undefined;
    this._comesByItself = false;
    while (this.tables.length) destroy(this.tables.pop()!.game);
    this.selectedIndex = this.positions = 0;
  }

  drawSizes(): void {
    for (const { game } of this.tables) game.setSize(this._content.width, this._content.height);
  }

  drawPositions(): void {
    if (!this.shown || this._leaving) return;
    const swipe = swipePlaces(this.tables.length, this.selectedIndex, this.positions);
    let comes = false;
    for (let index = 0; index < this.tables.length; index++) {
      const table = this.tables[index]!;
      const { game } = table;
      const selected = index === this.selectedIndex;
      const { visible } = game;
      if (selected || index === swipe?.second) this.buildOnce(table);
      game.visible = game.active = selected || index === swipe?.second;
      game.clickable = selected && this.touchable && !this._comesByItself;
      if (game.visible) game.x = ((selected ? swipe?.selectedX : swipe?.secondX) ?? 0) * this._content.width;
      comes ||= game.visible && !visible;
    }
    // Its labels have waited; what is placed by them must not move under the player's eyes.
    if (comes) RenderManager.release();
  }

  private buildOnce(table: PageTable): void {
    if (!table.game.initialized) this._build(table);
  }

  private keepSelected(table: PageTable | undefined): void {
    this.selectedIndex = this.positions = table ? this.tables.indexOf(table) : 0;
  }

  private endRemoval(): void {
    const leaving = this._leaving;
    if (!leaving) return;
    this._leaving = undefined;
    leaving.wait.destructor();
    leaving.tween?.kill();
    destroy(leaving.game);
  }
}

function destroy(game: TableController): void {
  const bridge = game.external;
  game.visible = false;
  game.parent?.removeChild(game);
  game.destructor();
  Interfaces.cast(bridge, 'IDestructor')?.destructor();
}
