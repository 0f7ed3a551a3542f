/*
 * Switches between two vertically stacked areas by moving one number, currentShift, from which the
 * positions of both follow. A pull past the end of the home part, or a drag or click on its strip,
 * leads to switchTo, which animates, and then to arrive, which fixes the final position and
 * attaches the listeners for the new state. Pulls and drags that are too short slide back.
 * Listeners are grouped by lifetime: the whole life, resting in one state, or one press. While
 * _switch is set, the component counts as being in neither resting position.
 */
import { gsap } from 'gsap';
import { StickyScrollerMobile } from '../../controls/scrolling/StickyScrollerMobile';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import { Subscriptions } from '../../core/events/Subscriptions';
import type { BackTarget } from '../../display/input/BackList';
import type { ClickData } from '../../display/objects/ClickData';
import { MaskSkin } from '../../display/objects/MaskSkin';
import { MouseCall } from '../../display/objects/MouseCall';
import type { RootContainer } from '../../display/objects/RootContainer';
import { Resolution } from '../../display/stage/Resolution';
import { ComplexQVComponent } from '../../framework/components/ComplexQVComponent';

export type HijackState = 'home' | 'tables';

/**
 * Searches direct children only, and gives undefined if the parent or the child is missing.
 */
const childOf = (parent: RootContainer | null | undefined, name: string) =>
  parent?.children.find((child): child is RootContainer => child.name === name);

/**
 * Contains the home part, which scrolls, and the list below it. If the player pulls the home part past its
 * end, it slides away. Only its last strip stays visible, and leads back. Raises "STATE" when a switch
 * begins, and "start" and "stop" for scrolling.
 */
export class HijackScrollContainer extends ComplexQVComponent implements BackTarget {
  static readonly HIJACK_DURATION = 0.5;
  static readonly REFUSE_DURATION = 0.2;
  /** Distance that the strip must be dragged before the home part moves, in pixels. */
  static readonly BACK_REACTION = 30;

  readonly temporary = false;

  private readonly _whileAlive = new Subscriptions(this);
  private readonly _whileResting = new Subscriptions(this);
  private readonly _whilePressed = new Subscriptions(this);
  private _state: HijackState = 'home';
  /**
   * Kept unrounded for the tweens and the thresholds. Only the positions on screen are rounded.
   */
  private _currentShift = 0;
  private _switch: gsap.core.Timeline | undefined;
  private _scrolling = false;
  private _pressed = false;
  private _scroller: StickyScrollerMobile | undefined;
  private _tables: RootContainer | undefined;
  private _areaMask: MaskSkin | undefined;

  override get lockChildren(): boolean {
    return false;
  }

  override get lockInteraction(): boolean {
    return false;
  }

  override destructor(): void {
    this._switch?.kill();
    // Sliding back after a short pull is a tween of its own, outside _switch, so it needs this
    // second stop.
    gsap.killTweensOf(this);
    for (const listeners of [this._whileAlive, this._whileResting, this._whilePressed]) listeners.clear();
    this._scroller = this._tables = this._areaMask = undefined;
    super.destructor();
  }

  override configurate(): void {
    super.configurate();
    // The scroller is required, but the list, the hint and the tab bars may be absent, and the
    // code that uses them allows for that.
    const scroller = childOf(this, 'lobbyScrollContainerScroller');
    if (!(scroller instanceof StickyScrollerMobile)) throw new Error('The home part needs its scroller');
    this._scroller = scroller;
    this._tables = childOf(this, 'hiddenContent');
    scroller.controller = this;
    this.mask = this._areaMask = this.addChild(new MaskSkin('rect'));
    this._whileAlive.on(this.hint, { [MouseCall.CLICK]: this.eventListenerHintClick });
    // When the content changes its height, its end moves, and the layout must scroll there again
    // while the list is shown.
    this._whileAlive.on(scroller.content, { [SimpleCall.RESIZE]: this.drawLayout });
    // Also sets up the initial state: it applies the resting position and attaches the first
    // listeners.
    this.arrive();
  }

  get state(): HijackState {
    return this._state;
  }

  get scroller(): StickyScrollerMobile | undefined {
    return this._scroller;
  }

  /** Vertical position of the home part: 0 when it is visible, negative when it has moved up. */
  get currentShift(): number {
    return this._currentShift;
  }

  set currentShift(value: number) {
    this._currentShift = value;
    if (this._scroller) this._scroller.y = Math.round(value);
    if (!this._tables) return;
    // The list begins where the home part ends. With a height of 800 and a shift of -760, the home
    // part is at -760 and the list at 40.
    this._tables.y = Math.round(this.height + value);
    // Don't draw the list while it is outside the screen.
    this._tables.visible = value < 0;
  }

  scrollToTables(): void {
    if (this._state === 'home') this.switchTo('tables', 1);
  }

  /** Returns to the home part. The back gesture also calls this. */
  back(): void {
    if (this._state === 'tables') this.switchTo('home', 1);
  }

  setOrientation(value: string): void {
    if (this._scroller) this._scroller.sticky = value === 'Landscape';
  }

  startScrolling(): void {
    this.callEvent(SimpleCall.START);
    // The content takes no clicks while it scrolls, so that a scrolling gesture does not activate
    // something in it.
    this.homeClickable = false;
    this.quickSeats?.startScrolling();
    this._scrolling = true;
  }

  /** The mouse wheel scrolls disabled areas, too. At the list, keep the strip visible. */
  updateScrolling(): void {
    const scroller = this._scroller;
    if (!scroller || !this.atList) return;
    const end = scroller.getMaxVPosition();
    // A difference of up to one pixel is tolerated before the position is put back to the end.
    if (scroller.vPosition - end > 1) scroller.vPosition = end;
  }

  stopScrolling(): void {
    // If a switch is running, clicks stay off until it has arrived.
    this.homeClickable = !this._switch;
    this.quickSeats?.stopScrolling();
    this._scrolling = false;
    this.callEvent(SimpleCall.STOP);
  }

  isScrollingNow(): boolean {
    return this._scrolling;
  }

  interruptScrolling(): void {
    this._scroller?.stopScrolling();
  }

  override drawLayout(): void {
    const scroller = this._scroller;
    this._areaMask?.setSize(this.width, Math.max(0, this.height - 1));
    const { atList } = this;
    // Only at the list is the shift recalculated, because it depends on the height there. In the
    // home state or during a switch the current value stays, so a layout does not disturb a pull
    // or an animation.
    this.currentShift = atList ? this.restingShift : this._currentShift;
    if (atList && scroller) scroller.vPosition = scroller.getMaxVPosition();
  }

  private get atList(): boolean {
    return this._state === 'tables' && !this._switch;
  }

  private inHome(name: string): RootContainer | undefined {
    return childOf(this._scroller?.content, name) ?? childOf(this._scroller, name);
  }

  private get hint(): RootContainer | undefined {
    return this.inHome('scrollHintButton');
  }

  private get quickSeats() {
    return Interfaces.cast(this.inHome('quickseatList'), 'IScrollController');
  }

  private get restingShift(): number {
    // With a height of 800 and a hint 40 high, the list rests at -760, which leaves 40 pixels of
    // the home part visible. Without a hint it moves out completely.
    return this._state === 'home' ? 0 : (this.hint?.height ?? 0) - this.height;
  }

  private set homeClickable(value: boolean) {
    if (this._scroller?.content) this._scroller.content.clickable = value;
  }

  private set tabsVisible(value: boolean) {
    for (const name of ['listTabsBar', 'listTabsBarBackground']) {
      const element = childOf(this, name);
      if (element) element.visible = value;
    }
  }

  /** `share` is the part of the distance that is left. */
  private switchTo(state: HijackState, share: number): void {
    const scroller = this._scroller;
    if (!scroller) return;
    const toTables = state === 'tables';
    // A running switch or slide back would compete for currentShift, so both are stopped before
    // the new one starts.
    this._switch?.kill();
    gsap.killTweensOf(this);
    this._whileResting.clear();
    this._whilePressed.clear();
    // Must be set before restingShift is read below, because that chooses its target by the state.
    this._state = state;
    this.homeClickable = false;
    scroller.clickable = !toTables;
    this.tabsVisible = !toTables;
    // A shorter remaining way takes less time: a share of 0.625 gives 0.3125 seconds. The lower
    // limit covers a pull longer than the whole height, where the share would be negative.
    const duration = HijackScrollContainer.HIJACK_DURATION * Math.max(0, share);
    const slide = (this._switch = gsap.timeline({ defaults: { duration }, onComplete: () => this.arrive() }));
    slide.to(this, { currentShift: this.restingShift }, 0);
    // The home part returns scrolled to its start, unless a finger has pulled a part of it into view.
    if (toTables || share === 1)
      slide.to(scroller, { vPosition: toTables ? scroller.getMaxVPosition() : 0 }, 0);
    const arrow = this.inHome('scrollHintArrowContainer');
    if (arrow) slide.to(arrow, { rotation: toTables ? Math.PI : 0 }, 0);
    this.callEvent(SimpleCall.STATE, state);
  }

  private arrive(): void {
    const scroller = this._scroller;
    if (!scroller) return;
    // Cleared first, because drawLayout and stopScrolling treat a set _switch as a switch that is
    // still running.
    this._switch = undefined;
    scroller.clickable = true;
    // At the list the scroller is disabled but stays clickable, so its strip can still receive
    // presses.
    scroller.enabled = this._state === 'home';
    scroller.stopScrolling();
    // The screen may have been rotated during the animation.
    this._currentShift = this.restingShift;
    // In the home state the layout applies the stored shift as it is, so the line above has to
    // correct it first.
    this.drawLayout();
    if (this._state === 'tables')
      this._whileResting.on(this.hint, { [MouseCall.DOWN]: this.eventListenerHintDown });
    else {
      this._whileResting.on(scroller, {
        [SimpleCall.OVERSCROLL]: this.eventListenerOverscroll,
        // The press itself moves nothing. It marks the pointer as down, which the overscroll
        // listener requires, and decides at the release.
        [MouseCall.DOWN]: () => this.onRelease(this.endPull),
      });
    }
  }

  private onRelease(end: () => void): void {
    const release = () => {
      // Ends the press before the callback runs, so that a release and a leave of the stage cannot
      // both trigger it.
      this._whilePressed.clear();
      end.call(this);
    };
    // The order matters: clearing runs the cleanup of an earlier press, which resets _pressed, so
    // the flag is set only afterwards.
    this._whilePressed.clear();
    this._pressed = true;
    this._whilePressed.add(() => (this._pressed = false));
    this._whilePressed.on(Resolution.stage, { [MouseCall.UP]: release, [MouseCall.LEAVE]: release });
  }

  private slideBack(): void {
    gsap.to(this, {
      currentShift: this.restingShift,
      duration: HijackScrollContainer.REFUSE_DURATION,
      overwrite: true,
    });
  }

  private eventListenerOverscroll(_type: string, _scroller: unknown, pull: number): void {
    // Ignore the mouse wheel, because no release of a button follows it.
    if (pull >= 0 || !this._pressed) return;
    this.currentShift = pull;
    this.tabsVisible = false;
  }

  private endPull(): void {
    const { height, _currentShift: shift } = this;
    // More than a quarter of the height is enough. With a height of 800, a shift of -300 passes
    // the limit of 200 and leaves a share of 500 / 800 = 0.625.
    if (-shift > height / 4) return this.switchTo('tables', (shift + height) / height);
    if (!shift) return;
    this.interruptScrolling();
    this.slideBack();
    this.tabsVisible = true;
  }

  private eventListenerHintDown(_type: string, _hint: unknown, { stageY: start }: ClickData): void {
    // Comes before the move listener is added, because onRelease clears the group that holds it.
    this.onRelease(this.endDrag);
    this._whilePressed.on(Resolution.stage, {
      [MouseCall.MOVE]: (_move, _stage, { stageY }: ClickData) => {
        // With a rest at -760, a drag from 20 to 150 counts as 130 - 30 = 100 and gives a shift of
        // -660. The limit of 0 keeps the home part from moving below its normal place.
        const way = stageY - start - HijackScrollContainer.BACK_REACTION;
        if (way > 0) this.currentShift = Math.min(0, this.restingShift + way);
      },
    });
  }

  private endDrag(): void {
    const { height, _currentShift: shift } = this;
    // With a height of 800, a shift of -560 shows 240 pixels, more than the limit of 200, so the
    // switch goes on with a share of 0.7. This share is below 1, which keeps the scroll position
    // the finger has uncovered.
    if (shift + height > height / 4) this.switchTo('home', 1 - (shift + height) / height);
    else if (shift !== this.restingShift) this.slideBack();
  }

  private eventListenerHintClick(): void {
    // A click that ends a drag finds the home part away from its rest and is ignored, so endDrag
    // alone decides.
    if (this.atList && this._currentShift === this.restingShift) this.switchTo('home', 1);
  }
}

Interfaces.mark(HijackScrollContainer, 'IScrollController', 'IOrientationDependent');
