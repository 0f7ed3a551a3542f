import { gsap } from 'gsap';
import { EventCaller } from '../../core/events/EventCaller';
import { Interfaces } from '../../core/events/Interfaces';
import { SimpleCall } from '../../core/events/SimpleCall';
import type { ClickData } from '../../display/objects/ClickData';
import { MouseCall } from '../../display/objects/MouseCall';
import { Resolution } from '../../display/stage/Resolution';
import type { IListSelector, IPagedView } from './pagedViews';

/**
 * Keeps the position slightly before the next page, so that the view shows two pages until the switch ends.
 */
const HAIR = 0.0000000001;
const STEP = 1 - HAIR;
const EASE = 'power2.inOut';

/** Current press on the view. */
interface Press {
  readonly time: number;
  readonly x: number;
  previousX: number;
  dragging: boolean;
}

/** Switches the pages of a view with an animation, after a swipe or a selection in its selector. */
export class ListSwitcher extends EventCaller {
  /** A drag starts at this distance from the press, and this many milliseconds after it. */
  static readonly REACTION_DELTA = 21;
  static readonly REACTION_TIME = 140;
  /** If the press is shorter than this (in milliseconds), even a small swipe switches the page. */
  static readonly SWITCH_TIME = 300;
  static readonly SWITCH_DELTA = 0.24;
  /** Durations in seconds. `TIME_FOR_DELTA` is the time for a whole page. */
  static readonly TIME_EXTERNAL = 0.36;
  static readonly TIME_INTERNAL = 0.36;
  static readonly TIME_FOR_BACK = 0.14;
  static readonly TIME_FOR_DELTA = 0.42;
  static readonly SWITCH_TYPE_TIME = 'time';
  static readonly SWITCH_TYPE_DELTA = 'delta';
  static readonly SWITCH_TYPE_BACK = 'back';

  /** The fraction of a page that a slow drag must exceed to switch. */
  private readonly _switchDelta: number;
  private _positions = 0;
  private _selectedIndex = 0;
  private _selectedPosition = 0;
  private _press: Press | undefined;
  private _animations: gsap.core.Tween[] = [];

  /** While `locked` is true, presses are ignored. The owner sets it, and the switcher during an animation. */
  constructor(
    private readonly _fields: IPagedView,
    private readonly _selector: IListSelector,
    public locked = false,
    private readonly _loop = true,
    switchPercent = 0,
  ) {
    super();
    this._switchDelta = switchPercent / 100 || ListSwitcher.SWITCH_DELTA;
    _selector.addEvent(SimpleCall.ADDED, this.eventListenerAdded, this);
    _selector.addEvent(SimpleCall.REMOVED, this.eventListenerRemoved, this);
    this.eventListenerAdded();
  }

  override destructor(): void {
    this.killTween();
    this.detach();
    this._selector.removeEvent(SimpleCall.ADDED, this.eventListenerAdded, this);
    this._selector.removeEvent(SimpleCall.REMOVED, this.eventListenerRemoved, this);
    super.destructor();
  }

  killTween(): void {
    for (const tween of this._animations.splice(0)) tween.kill();
  }

  get selectedIndex(): number {
    return this._selectedIndex;
  }

  /** Shows a page immediately, without raising "select". */
  set selectedIndex(value: number) {
    this.killTween();
    this.showPage(value);
    if (this.locked) this.unlock();
  }

  /** True while the player presses the view. */
  get userActive(): boolean {
    return this._press !== undefined;
  }

  eventListenerAdded(): void {
    if (this._selector.size < 2) return;
    this._fields.dispatcher.addEvent(MouseCall.DOWN, this.eventListenerMouseDown, this);
    this._selector.addEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
  }

  eventListenerRemoved(): void {
    if (this._selector.size < 2) this.detach();
  }

  /** Shows the selected page. The animation always starts at the neighbour of that page. */
  eventListenerSelect(): void {
    this.lock();
    const page = this._selector.selectedIndex;
    this._fields.positions = this._positions = this._positions > page ? page + 1 : page - 1;
    this._selectedPosition = page + Math.sign(this._selectedIndex - page) * HAIR;
    this.switchExternal();
  }

  eventListenerMouseDown(_type: string, _target: unknown, { stageX, subTargets }: ClickData): void {
    if (this._selector.size < 2 || this.locked || this.excludedElementsToSwitch(subTargets)) return;
    this.killTween();
    this._press = { time: performance.now(), x: stageX, previousX: stageX, dragging: false };
    this.followStage('addEvent');
  }

  eventListenerMouseMove(_type: string, _target: unknown, { stageX }: ClickData): void {
    const press = this._press;
    if (this.locked) this.endPress();
    if (!press || this.locked || !this.reachable()) return;
    press.dragging ||=
      performance.now() - press.time > ListSwitcher.REACTION_TIME &&
      Math.abs(stageX - press.x) >= ListSwitcher.REACTION_DELTA;
    if (press.dragging) {
      const page = this._selectedIndex;
      const moved = this._positions + (press.previousX - stageX) / this._fields.width;
      this._positions = this.withinPages(Math.min(Math.max(moved, page - STEP), page + STEP));
      this._fields.positions = this._selector.positions = this._positions;
      Interfaces.cast(this._fields, 'IScrollController')?.startScrolling();
    }
    press.previousX = stageX;
  }

  eventListenerMouseUp(_type: string, _target: unknown, data: ClickData | null): void {
    const press = this._press;
    this.endPress();
    if (!press || this.locked) return;
    const swiped = press.x - (data?.stageX ?? press.previousX);
    const tap = !press.dragging && Math.abs(swiped) < ListSwitcher.REACTION_DELTA;
    const quick = !tap && performance.now() - press.time <= ListSwitcher.SWITCH_TIME;
    const moved = this._positions - this._selectedIndex;
    const far = Math.abs(moved) > this._switchDelta;
    // Do nothing after a tap.
    if (!moved && !quick) return;
    const step = quick || far ? ((moved || swiped) > 0 ? STEP : -STEP) : 0;
    this._selectedPosition = this.withinPages(this._selectedIndex + step);
    this.lock();
    if (far) this.switchInternal(ListSwitcher.SWITCH_TYPE_DELTA);
    else this.switchInternal(quick ? ListSwitcher.SWITCH_TYPE_TIME : ListSwitcher.SWITCH_TYPE_BACK);
  }

  eventListenerSwitched(): void {
    this.killTween();
    const { size } = this._selector;
    const reached = Math.round(this._selectedPosition) || 0;
    const page = reached >= size ? 0 : reached < 0 ? size - 1 : reached;
    const changed = page !== this._selectedIndex;
    this.showPage(page);
    this.unlock();
    if (changed) this.callEvent(SimpleCall.SELECT);
  }

  switchInternal(kind: string): void {
    const left =
      kind === ListSwitcher.SWITCH_TYPE_DELTA ? Math.abs(this._selectedPosition - this._positions) : 0;
    const slowTime = Math.max(ListSwitcher.TIME_FOR_DELTA * left, ListSwitcher.TIME_FOR_BACK);
    const quick = kind === ListSwitcher.SWITCH_TYPE_TIME;
    this.slide(
      [this._selector, this._fields],
      quick ? ListSwitcher.TIME_INTERNAL : slowTime,
      quick ? EASE : 'none',
    );
  }

  switchExternal(): void {
    this.slide([this._fields], ListSwitcher.TIME_EXTERNAL, EASE);
  }

  /** Returns true if the press is on a control inside the view that handles its own touches. */
  excludedElementsToSwitch(path: readonly object[]): boolean {
    const inside = path.slice(path.indexOf(this._fields.dispatcher) + 1);
    return inside.some(element => Interfaces.cast(element, 'IComplexElement')?.lockInteraction);
  }

  private slide(targets: readonly object[], duration: number, ease: string): void {
    this.killTween();
    const onComplete = () => this.eventListenerSwitched();
    const tween = gsap.to(targets, { positions: this._selectedPosition, duration, ease, onComplete });
    this._animations.push(tween);
    Resolution.registerAnimation(tween);
  }

  private showPage(page: number): void {
    this._selectedIndex = this._positions = page;
    for (const shown of [this._selector, this._fields]) {
      shown.selectedIndex = page;
      shown.positions = page;
    }
  }

  private withinPages(position: number): number {
    return this._loop ? position : Math.min(Math.max(position, 0), this._selector.size - 1);
  }

  /** Returns true if the view is on the stage and no parent blocks interaction. */
  private reachable(): boolean {
    for (let parent = this._fields.parent; parent; parent = parent.parent) {
      if (parent === Resolution.stage) return true;
      if (!parent.interactive) return false;
    }
    return false;
  }

  private lock(): void {
    this.locked = true;
    this.callEvent(SimpleCall.LOCK);
  }

  private unlock(): void {
    this.locked = false;
    this.callEvent(SimpleCall.UNLOCK);
  }

  private endPress(): void {
    if (!this._press) return;
    this._press = undefined;
    this.followStage('removeEvent');
    Interfaces.cast(this._fields, 'IScrollController')?.stopScrolling();
  }

  private followStage(method: 'addEvent' | 'removeEvent'): void {
    Resolution.stage[method](MouseCall.MOVE, this.eventListenerMouseMove, this);
    Resolution.stage[method](MouseCall.UP, this.eventListenerMouseUp, this);
    Resolution.stage[method](MouseCall.LEAVE, this.eventListenerMouseUp, this);
  }

  private detach(): void {
    this.endPress();
    this._fields.dispatcher.removeEvent(MouseCall.DOWN, this.eventListenerMouseDown, this);
    this._selector.removeEvent(SimpleCall.SELECT, this.eventListenerSelect, this);
  }
}

Interfaces.mark(ListSwitcher, 'IListSwitcher');
