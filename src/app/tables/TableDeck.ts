import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { Delay } from '../../core/time/Delay';
import { RenderManager } from '../../display/stage/RenderManager';
import { Resolution } from '../../display/stage/Resolution';
import type { Content } from '../../framework/components/Content';
import type { HubTable } from '../../sessions/hub/connections';
import { swipePlaces } from './swipePlaces';
import type { PageTable, TableController } from './TableController';

/** In seconds. */
const LEAVE_TIME = 0.4;
const LEAVE_END_MS = 500;
const LEAVE_DROP = 50;
const LEAVE_SCALE = 0.6;
/**
 * A table that comes to the front automatically ignores touches for this time: the player may still be tapping at the
 * previous one.
 */
const IGNORE_TOUCHES_MS = 450;

/** The tables of the page, in the hub's order, and their positions. Hidden tables are not drawn. */
export class TableDeck {
  readonly tables: PageTable[] = [];
  selectedIndex = 0;
  /** The index of the table in front. During a swipe, it is between two indices. */
  positions = 0;
  /** False while the page is stopped. */
  touchable = false;
  /** True while a table that comes to the front automatically ignores touches. */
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

  /** True while a removed table is still fading out. */
  get removing(): boolean {
    return !!this._leaving;
  }

  indexOf(network: unknown): number {
    return this.tables.findIndex(table => table.network === network);
  }

  /** Adds a table. The selected table stays selected. */
  add(table: PageTable, order: readonly HubTable[]): void {
    const { shown, tables } = this;
    // A table moves as a whole, and costs no time while another one is shown.
    table.game.enableRenderGroup();
    tables.push(table);
    tables.sort((a, b) => order.indexOf(a.network) - order.indexOf(b.network));
    const first = this._leaving ? 1 : 0;
    tables.forEach(({ game }, index) => this._content.setChildIndex(game, first + index));
    this.keepSelected(shown);
  }

  /**
   * Builds the next table that hasn't been shown yet. It never does so during a slide, because the slide would
   * stutter.
   */
  buildNext(): void {
    const next = this.tables.find(({ game }) => !game.initialized);
    if (next && this.positions === this.selectedIndex) this._build(next);
  }

  /** Removes a table. With a side (-1 or 1), it fades out while `next` slides in from that side. */
  remove(table: PageTable, next: PageTable | undefined, side: number, done: () => void): void {
    const { game } = table;
    const { width, height } = this._content;
    this.tables.splice(this.tables.indexOf(table), 1);
    this.keepSelected(next);
    this._content.setChildIndex(game, 0);
    game.clickable = false;
    const animated = side !== 0 && !!next;
    // Never remove it immediately: the controller itself has asked for the removal.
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

  /** Makes the next table in front ignore touches for a moment. */
  ignoreTouches(): void {
    this._ignoring?.destructor();
    this._ignoring = undefined;
    this._comesByItself = true;
  }

  /** Puts a table in front, at the end of a slide or without one. */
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
    // The labels of a hidden table are out of date. Update them now, so that nothing moves while the player looks at
    // it.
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
