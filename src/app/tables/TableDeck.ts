import { gsap } from 'gsap';
import { Interfaces } from '../../core/events/Interfaces';
import { Delay } from '../../core/time/Delay';
import { GONE, letTapPass } from '../../display/input/letTapPass';
import { objectContained } from '../../display/objects/objectContained';
import { RenderManager } from '../../display/stage/RenderManager';
import { Resolution } from '../../display/stage/Resolution';
import type { Content } from '../../framework/components/Content';
import { NetworkServices } from '../../services/NetworkServices';
import type { HubTable } from '../../sessions/hub/connections';
import { awaitsMeUntil } from '../../sessions/table/questions';
import type { WaitingTable } from '../../sessions/table/WaitingTables';
import { swipePlaces } from './swipePlaces';
import type { PageTable, TableController } from './TableController';

/** Seconds. */
const LEAVE_TIME = 0.4;
const LEAVE_END_MS = 500;
const LEAVE_DROP = 50;
const LEAVE_SCALE = 0.6;
/** Who has little time left has to hurry: no more than this part of it goes by. */
const SEEN_PART = 1 / 5;
const LEAST_SEEN_MS = 200;
const LONGEST_SLIDE_MS = 3000;
const REST_LOOK_MS = 100;
/** What the player answers with is faint as long as it takes no touch. */
const ANSWERS = /^(buttonGame|(quickActions|interaction)$)/;
const FAINT = 0.35;
/** What he chooses with listens at once: the answer that follows must not go out without his choice. */
const LISTS =
  /^(selectionRow|slider|joinCount|entriesSelector|dealTypeButtonsBar|(rebuy|register)List|rebuy(2x)?Tab)$/;
const CHOICES = new RegExp(`^betSlider$|${LISTS.source}`);
/**
 * After a table has come unasked. `seen`: so long it takes to see that, once it stands still. `longest`: who still taps after so long,
 * or half of the time that is left, means what he sees. `pause`: so much longer he has to rest than between two taps.
 */
const COMING = { seen: 600, longest: 1000, pause: 0, parts: CHOICES };
/** What lay over it has gone by itself, such as a replay, and with it the buttons that the player was tapping. */
const UNCOVERED = { seen: GONE * 1000, longest: 2000, pause: 300, parts: LISTS };

const isTouching = (pause = 0) => performance.now() - pause < NetworkServices.waitingTables.busyUntil;

/**
 * The tables of the page in the hub's order, and where each stands. One that is not shown is not drawn. To build one takes so long
 * that the player would feel it: each is built when it comes into sight, or behind the one in front, one after another.
 */
export class TableDeck {
  readonly tables: PageTable[] = [];
  selectedIndex = 0;
  /** Between two indices during a swipe. */
  positions = 0;
  /** Off while the page is stopped. */
  touchable = false;
  /** Runs until the player can answer at a table that has been called. */
  private _called: Delay | undefined;
  /** A table has been called, and doesn't stand in front yet. */
  private _isComing = false;
  /** Until then one that came from under his finger, as the turn would have been lost, waits for that to rest. */
  private _restsBy = -Infinity;
  /** How the last one has come. */
  private _coming = COMING;
  private _leaving:
    { readonly game: TableController; readonly wait: Delay; tween?: gsap.core.Timeline } | undefined;

  private _restsUntil = -Infinity;

  constructor(
    private readonly _content: Content,
    private readonly _build: (table: PageTable) => void,
  ) {}

  get shown(): PageTable | undefined {
    return this.tables[this.selectedIndex];
  }

  /** A table is on its way out. */
  get removing(): boolean {
    return !!this._leaving;
  }

  /** The table at which something lies. */
  tableOf(object: unknown): PageTable | undefined {
    const part = Interfaces.cast(object, 'IDisplayObject');
    return this.tables.find(({ game }) => objectContained(part, game));
  }

  indexOf(network: unknown): number {
    return this.tables.findIndex(table => table.network === network);
  }

  /** The table that was shown stays the selected one. */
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

  build(network: unknown): void {
    const table = this.tables[this.indexOf(network)];
    if (table && !table.game.initialized) this._build(table);
  }

  /** The table that needs the player most goes first. Half of the time belongs to the one in front. */
  buildNext(waiting: readonly WaitingTable[]): void {
    const start = performance.now();
    if (start < this._restsUntil) return;
    const isMissing = (network: unknown) => this.tables[this.indexOf(network)]?.game.initialized === false;
    const next = [...waiting.map(({ table }) => table), ...this.tables.map(({ network }) => network)].find(
      isMissing,
    );
    if (!next) return;
    this.build(next);
    const end = performance.now();
    this._restsUntil = end + (end - start);
  }

  /** With a side (-1 or 1) the table sinks away while `next` slides in from there. */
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
    this.build(next.network);
    this.call();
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

  /**
   * A table comes unasked: a touch that was meant for the one before must not press a button of it. `uncovers`: it was there, and
   * something lay over it.
   */
  call(uncovers = false): void {
    this._isComing = true;
    this._coming = uncovers ? UNCOVERED : COMING;
    this._restsBy = isTouching(this._coming.pause) ? Infinity : -Infinity;
    letTapPass(this._content);
    this.ignoreTouches(LONGEST_SLIDE_MS);
    this.drawAnswers(FAINT);
  }

  /** The table stands in front. */
  show(index: number): void {
    this.selectedIndex = this.positions = index;
    // Touches that come too soon end here, too: they must not make the wait longer.
    if (this._isComing) {
      const { seen, longest, parts } = this._coming;
      const end = this.shown && awaitsMeUntil(this.shown.network);
      // The player may have come without being asked for anything there.
      const timeLeft = (end || Infinity) - performance.now();
      const time = gsap.utils.clamp(LEAST_SEEN_MS, seen, timeLeft * SEEN_PART);
      this._restsBy = Math.min(this._restsBy, performance.now() + Math.min(longest, timeLeft / 2));
      this.ignoreTouches(time);
      if (this.shown) letTapPass(this.shown.game, time / 1000, { parts });
    }
    this._isComing = false;
    this.drawPositions();
  }

  clear(): void {
    this.endRemoval();
    this._called?.destructor();
    this._called = undefined;
    while (this.tables.length) destroy(this.tables.pop()!.game);
    this.selectedIndex = this.positions = 0;
  }

  drawSizes(): void {
    for (const { game } of this.tables) game.setSize(this._content.width, this._content.height);
  }

  drawPositions(): void {
    if (!this.shown || this._leaving) return;
    const swipe = swipePlaces(this.tables.length, this.selectedIndex, this.positions);
    // A touch that was meant for the table that leaves must not press a button of the one that comes.
    const waits = !!this._called && (this._isComing || performance.now() < this._restsBy);
    let comes = false;
    for (let index = 0; index < this.tables.length; index++) {
      const { game, network } = this.tables[index]!;
      const selected = index === this.selectedIndex;
      const { visible } = game;
      if (selected || index === swipe?.second) this.build(network);
      game.visible = game.active = selected || index === swipe?.second;
      game.clickable = selected && this.touchable && !waits;
      if (game.visible) game.x = ((selected ? swipe?.selectedX : swipe?.secondX) ?? 0) * this._content.width;
      comes ||= game.visible && !visible;
    }
    // Its labels have waited; what is placed by them must not move under the player's eyes.
    if (comes) RenderManager.release();
  }

  private ignoreTouches(time: number): void {
    this._called?.destructor();
    this._called = Delay.wait(time, () => {
      if (isTouching(this._coming.pause) && performance.now() < this._restsBy)
        return this.ignoreTouches(REST_LOOK_MS);
      this._called = undefined;
      this.drawAnswers(1);
      this.drawPositions();
    });
  }

  private drawAnswers(alpha: number): void {
    for (const { game } of this.tables)
      for (const [name, element] of game.elements) if (ANSWERS.test(name)) element.alpha = alpha;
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
