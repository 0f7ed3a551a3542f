/*
 * Turns renderer input and changes of the parent chain into named events for listeners.
 * Registering a listener attaches the renderer events its type needs; they all lead to one
 * handler, and removing the listener detaches those that no remaining type needs. The handler
 * filters the input, counts click series and starts the delay of a long press, whose state is kept
 * in the clamp fields. When an object joins or leaves the stage, its whole subtree is notified,
 * and each container swaps its two stage listeners on every notice, so additions and removals are
 * reported in turn.
 */
import type { Container } from 'pixi.js';
import { Interfaces, type EventCallback } from '../../core/events/Interfaces';
import { QVLog } from '../../core/log/QVLog';
import { Delay } from '../../core/time/Delay';
import { Resolution } from '../stage/Resolution';
import { ResolutionCall } from '../stage/ResolutionCall';
import { childByName } from './childByName';
import type { ClickData } from './ClickData';
import { DisplayUtils } from './DisplayUtils';
import { GroupController } from './GroupController';
import { MouseCall } from './MouseCall';
import { MouseNativeCall } from './MouseNativeCall';
import { MouseSupport, NATIVE_EVENTS, type NativePointerEvent } from './MouseSupport';
import type { DisplayListener } from './DisplayListener';
import { RootContainer } from './RootContainer';

/**
 * Merges the marker names into the shared interface, so that a successful Interfaces.check also
 * gives the element the members declared here. addElement relies on this to call
 * addElementToContainer without a cast.
 */
declare module '../../core/events/Interfaces' {
  interface Markers {
    ICrossContainer: InteractiveContainer;
    /** Gets the id of the build that created it. */
    IBuildIdDependent: { buildId: string };
    /** Controls how it is added to a container. */
    ICrossContent: {
      containedIn(container: Container): boolean;
      addElementToContainer(container: Container): unknown;
      addElementToContainerAt(container: Container, index: number): unknown;
    };
  }
}

/**
 * One renderer event can serve several types: pointerdown serves both "mouseDown" and the long
 * press, so needsNative must be asked before it is detached. The long press needs the releases
 * too, because they stop its delay.
 */
const CONTAINER_EVENTS: Record<string, readonly string[]> = {
  ...NATIVE_EVENTS,
  [MouseCall.CLAMP_CLICK]: [
    MouseNativeCall.POINTERDOWN,
    MouseNativeCall.POINTERUP,
    MouseNativeCall.POINTERUPOUTSIDE,
  ],
  [MouseCall.DOUBLE_CLICK]: [MouseNativeCall.POINTERTAP],
  [MouseCall.OUT]: [MouseNativeCall.POINTEROUT],
};

/**
 * The set drops the duplicates, so removeAllNativeEvents handles each renderer event once.
 */
const HEARD_EVENTS = new Set(Object.values(CONTAINER_EVENTS).flat());

/** Events that can also occur when an object moves below a resting pointer. */
const CURSOR_EVENTS: readonly string[] = [MouseCall.OVER, MouseCall.OUT, MouseCall.MOVE];

/**
 * In milliseconds and exclusive: a click 249 ms after the previous one continues the series, one
 * after 250 ms does not.
 */
const SERIES_TIME = 250;
const CLAMP_TIME = 500;
/**
 * Applies to each axis separately, so a move of 75 on both axes still counts as a long press.
 */
const CLAMP_DISTANCE = 75;

/** Returns the time of the input. On a busy page, the event arrives later than that. */
const timeOf = ({ nativeEvent }: NativePointerEvent): number =>
  (nativeEvent as Partial<Event> | undefined)?.timeStamp ?? performance.now();

type NativeListener = (...args: any[]) => void;

/**
 * Base class of all components. Contains elements, raises pointer events and tracks whether it is on the
 * stage.
 */
export class InteractiveContainer extends RootContainer {
  /**
   * Set this before groupControllers. The setter passes on the id of that moment, and a change of
   * this field alone moves no subscription.
   */
  buildId = '';
  private _groupControllers = '';
  /**
   * True while a long press is wanted. It decides whether a press starts the delay and whether
   * needsNative keeps the events for it.
   */
  private _clampActive = false;
  /**
   * Set only while the delay runs.
   */
  private _clampStart: { x: number; y: number } | undefined;
  private _clampDelay: Delay | undefined;
  /**
   * Zero means that no click is waiting for a successor. The same holds for the double click time
   * below.
   */
  private _lastClickTime = 0;
  private _lastDoubleClickTime = 0;
  /**
   * Data of the latest pointer event, including events that were then dropped as illegal or
   * blocked by the focus.
   */
  clickData: ClickData | undefined;

  constructor() {
    super();
    this.addListener(ResolutionCall.ADDED, this.eventListenerAddedToParent, this);
    this.addListener(ResolutionCall.REMOVED, this.eventListenerRemovedFromParent, this);
    // The listener for the removal from the stage is missing here on purpose: it is attached by
    // the first addition, so a removal is not reported without one.
    this.addListener(ResolutionCall.ADDED_TO_STAGE, this.eventListenerAddedToStage, this);
  }

  /** Also removes and destroys the children. */
  override destructor(): void {
    if (this.destroyed) return;
    // Goes through the setter, which unsubscribes the current controllers before the base class
    // tears the object down.
    this.groupControllers = '';
    super.destructor();
    this.removeListener(ResolutionCall.ADDED, this.eventListenerAddedToParent, this);
    this.removeListener(ResolutionCall.REMOVED, this.eventListenerRemovedFromParent, this);
    this.removeListener(ResolutionCall.ADDED_TO_STAGE, this.eventListenerAddedToStage, this);
    this.removeListener(ResolutionCall.REMOVED_FROM_STAGE, this.eventListenerRemovedFromStage, this);
    this.removeAllNativeEvents();
    // Each removal shortens the list, so the loop takes the first child until none is left.
    // Children that are not display objects of this library are detached but not destroyed.
    while (this.children.length) {
      const child = this.children[0]!;
      if (Interfaces.check(child, 'IDisplayObject') && !child.destroyed) child.destructor();
      this.removeChild(child);
    }
    this.clickData = undefined;
  }

  override toString(): string {
    return `[- ${this.toClassName()}: ${this.name} -]`;
  }

  /** The controllers that this object shares with others of its build: "Class.style(param,param)|…". */
  get groupControllers(): string {
    return this._groupControllers;
  }

  set groupControllers(value: string) {
    if (value === this._groupControllers) return;
    // Leaves the old controllers before joining the new ones. Assigning an equal string does
    // neither.
    GroupController.UNSUBSCRIBE(this, this._groupControllers, this.buildId);
    this._groupControllers = value;
    GroupController.SUBSCRIBE(this, value, this.buildId);
  }

  get numElements(): number {
    return this.children.length;
  }

  /**
   * Marked elements answer for themselves. For others only a direct child counts, not a deeper
   * descendant.
   */
  containElement(element: Container): boolean {
    if (Interfaces.check(element, 'ICrossContent')) return element.containedIn(this);
    return element.parent === this;
  }

  /**
   * A marked element decides itself how it is inserted; this container is only handed to it.
   */
  addElement(element: Container): void {
    if (Interfaces.check(element, 'ICrossContent')) element.addElementToContainer(this);
    else this.addChild(element);
  }

  addElementAt(element: Container, index: number): void {
    if (Interfaces.check(element, 'ICrossContent')) element.addElementToContainerAt(this, index);
    else this.addChildAt(element, index);
  }

  /**
   * Uses addChild, because addElement would lead straight back here for an object marked as
   * ICrossContent.
   */
  addElementToContainer(container: Container): void {
    container.addChild(this);
  }

  addElementToContainerAt(container: Container, index: number): void {
    container.addChildAt(this, index);
  }

  removeElement(element: Container): void {
    this.removeChild(element);
  }

  removeElementAt(index: number): void {
    this.removeChildAt(index);
  }

  removeElements(): void {
    this.removeChildren();
  }

  getElementIndex(element: Container): number {
    return this.getChildIndex(element);
  }

  setElementIndex(element: Container, index: number): void {
    this.setChildIndex(element, index);
  }

  getElementAt(index: number): Container {
    return this.getChildAt(index);
  }

  getElementByName(name: string): Container | null {
    return childByName(this, name);
  }

  /**
   * Asks for containment first, because Pixi's getChildIndex throws for an object that is not a
   * child.
   */
  getElementIndexInContainer(container: Pick<InteractiveContainer, 'containElement' | 'getElementIndex'>) {
    return container.containElement(this) ? container.getElementIndex(this) : -1;
  }

  override addEvent<Type extends string>(
    type: Type,
    callback: DisplayListener<Type>,
    context?: unknown,
    priority?: string,
  ): void {
    if (!this.destroyed) this.listenNatively(type);
    super.addEvent(type, callback, context, priority);
  }

  override removeEvent(type: string, callback: EventCallback, context?: unknown): void {
    // The callback must be gone before hasEvents is asked. The renderer events are released only
    // with the last listener of the type.
    super.removeEvent(type, callback, context);
    if (!this.hasEvents(type)) this.clearEvent(type);
  }

  override removeEvents(type?: string): void {
    super.removeEvents(type);
    this.clearEvent(type);
  }

  /** Stops listening to the renderer events that only this event needed. */
  clearEvent(type?: string): void {
    // For "added" and "removed" only the forwarding listener goes. eventListenerAddedToParent and
    // its counterpart hear the same renderer events and must stay, since the stage notices depend
    // on them.
    if (!type) this.removeAllNativeEvents();
    else if (type === ResolutionCall.ADDED) this.removeListener(type, this.eventListenerAdded, this);
    else if (type === ResolutionCall.REMOVED) this.removeListener(type, this.eventListenerRemoved, this);
    else if (type in CONTAINER_EVENTS) {
      // Also ends a running delay, so a press that has already begun raises nothing later.
      if (type === MouseCall.CLAMP_CLICK) this.clearClamp();
      for (const event of CONTAINER_EVENTS[type]!) {
        if (!this.needsNative(event, type)) this.removeListener(event, this.eventListenerMouse, this);
      }
      if (CURSOR_EVENTS.includes(type)) this.checkEventMode();
    }
  }

  removeAllNativeEvents(): void {
    this.clearClamp();
    this.removeListener(ResolutionCall.ADDED, this.eventListenerAdded, this);
    this.removeListener(ResolutionCall.REMOVED, this.eventListenerRemoved, this);
    for (const event of HEARD_EVENTS) this.removeListener(event, this.eventListenerMouse, this);
  }

  /**
   * Makes the renderer check a resting pointer in each frame, but only if there are listeners for cursor
   * events.
   */
  checkEventMode(): void {
    // Switches only between "static" and "dynamic". Any other mode, such as "passive" on an object
    // that is not clickable, is left alone.
    const tracking = CURSOR_EVENTS.some(type => this.hasEvents(type));
    if (this.eventMode === 'static' && tracking) this.eventMode = 'dynamic';
    else if (this.eventMode === 'dynamic' && !tracking) this.eventMode = 'static';
  }

  /** Disables the long press. */
  clearClamp(): void {
    this._clampActive = false;
    this.stopClampDelay();
  }

  /** Adds a listener only once. */
  override addListener(event: string | symbol, fn: NativeListener, context?: unknown): this {
    // The emitter would keep both entries and call the handler twice. Thanks to this, "mouseDown"
    // and the long press can both request pointerdown. A listener that is added again moves to the
    // end of the call order.
    super.removeListener(event, fn, context);
    return super.addListener(event, fn, context);
  }

  /**
   * Below a parent that is off the stage nothing happens yet. The notice comes once an ancestor is
   * added to the stage.
   */
  eventListenerAddedToParent(_parent: Container): void {
    if (this.isOnStage()) this.recursiveChildEmit(ResolutionCall.ADDED_TO_STAGE, this);
  }

  eventListenerRemovedFromParent(parent: Container): void {
    // The object has already lost its parent at this point, so the former parent is asked instead.
    if (this.isOnStage(parent)) this.recursiveChildEmit(ResolutionCall.REMOVED_FROM_STAGE, this);
  }

  /** Notifies all objects of a subtree, parents first, that they were added to the stage or removed. */
  recursiveChildEmit(type: string, target: Container): void {
    const { parent } = target;
    target.emit(type, type);
    // A listener may have moved the object. Its subtree was notified then.
    if (target.parent !== parent) return;
    // Counts down so that a listener may remove its own object without another being skipped. If
    // it removes several, the index can lie past the end, which the check of `child` covers.
    for (let i = target.children.length - 1; i >= 0; i--) {
      const child = target.children[i];
      if (child) this.recursiveChildEmit(type, child);
    }
  }

  /** Components override this to configure themselves. */
  eventListenerAddedToStage(_event?: unknown): void {
    // Swapping the listeners makes a repeated notice harmless. An override has to call this
    // method, or the later removal is not reported.
    this.removeListener(ResolutionCall.ADDED_TO_STAGE, this.eventListenerAddedToStage, this);
    this.addListener(ResolutionCall.REMOVED_FROM_STAGE, this.eventListenerRemovedFromStage, this);
    // Comes after the swap, so a listener that removes the object at once still gets the removal
    // reported.
    this.callEvent(ResolutionCall.ADDED_TO_STAGE);
  }

  eventListenerRemovedFromStage(_event?: unknown): void {
    this.removeListener(ResolutionCall.REMOVED_FROM_STAGE, this.eventListenerRemovedFromStage, this);
    this.addListener(ResolutionCall.ADDED_TO_STAGE, this.eventListenerAddedToStage, this);
    this.callEvent(ResolutionCall.REMOVED_FROM_STAGE);
  }

  isOnStage(object: Container = this): boolean {
    return DisplayUtils.objectContained(object, Resolution.stage);
  }

  eventListenerAdded(): void {
    this.callEvent(ResolutionCall.ADDED);
  }

  eventListenerRemoved(): void {
    this.callEvent(ResolutionCall.REMOVED);
  }

  eventListenerMouse(event: NativePointerEvent): void {
    const type = MouseSupport.getClickType(event);
    if (!type) return;
    // The press has ended, even if no listener receives the release.
    if (type === MouseCall.UP) this.stopClampDelay();
    // Only the main button counts. The click enters the series even if the focus blocks it below.
    const series = type === MouseCall.CLICK && !event.button ? this.countClick(timeOf(event)) : null;
    const data = (this.clickData = MouseSupport.getClickData(event, this, type, series));
    if (data.illegal) return;
    // Moves are not put to the focus at all.
    if (type !== MouseCall.MOVE && !Resolution.focus.canPropagate(type, data.currentTarget)) {
      QVLog.info(`[event] Propagation of '${type}' was stopped, because some target is focused.`, this);
      return;
    }
    this.callEvent(type, data);
    // Listeners of "mouseClick" have already received the same double or triple flag at this
    // point.
    if (series) {
      this.callEvent(MouseCall.DOUBLE_CLICK, MouseSupport.getClickData(event, this, type, series));
    }
    // Runs after the listeners, so one that drops the long press during "mouseDown" prevents the
    // delay. Illegal and blocked presses do not get here.
    if (this._clampActive && type === MouseCall.DOWN) this.startClampDelay();
  }

  /** The pointer may have moved during the press. Only its position at the end matters. */
  eventListenerClampClick(): void {
    // Must be read before stopClampDelay, which clears it.
    const start = this._clampStart;
    this.stopClampDelay();
    if (!start) return;
    const { stage } = Resolution;
    // The larger of the two axis distances: from (10, 10) to (80, 10) it is 70 and passes, to (90,
    // 10) it is 80 and fails.
    const distance = Math.max(Math.abs(stage.getMouseX() - start.x), Math.abs(stage.getMouseY() - start.y));
    if (distance <= CLAMP_DISTANCE) this.callEvent(MouseCall.CLAMP_CLICK);
  }

  private listenNatively(type: string): void {
    if (type === ResolutionCall.ADDED) this.addListener(type, this.eventListenerAdded, this);
    else if (type === ResolutionCall.REMOVED) this.addListener(type, this.eventListenerRemoved, this);
    else if (type in CONTAINER_EVENTS) {
      if (type === MouseCall.CLAMP_CLICK) this._clampActive = true;
      for (const event of CONTAINER_EVENTS[type]!) this.addListener(event, this.eventListenerMouse, this);
    }
  }

  /** Returns true if an event other than `except` needs this renderer event. */
  private needsNative(event: string, except: string): boolean {
    for (const type in CONTAINER_EVENTS) {
      if (type === except || !CONTAINER_EVENTS[type]!.includes(event)) continue;
      // The long press is judged by its flag, the other types by their listeners.
      if (type === MouseCall.CLAMP_CLICK ? this._clampActive : this.hasEvents(type)) return true;
    }
    return false;
  }

  /**
   * Clicks at 1000, 1100, 1200 and 1300 return null, DOUBLE, TRIPLE and DOUBLE. A double click
   * clears the click time, so the next quick click can only be a triple; a triple stores its own
   * time as a plain click, so the one after it is a double again.
   */
  private countClick(now: number): 'DOUBLE' | 'TRIPLE' | null {
    const recent = (time: number) => time > 0 && now - time < SERIES_TIME;
    const triple = recent(this._lastDoubleClickTime);
    const double = !triple && recent(this._lastClickTime);
    this._lastClickTime = double ? 0 : now;
    this._lastDoubleClickTime = double ? now : 0;
    if (triple) return 'TRIPLE';
    return double ? 'DOUBLE' : null;
  }

  private startClampDelay(): void {
    // A second press without a release in between replaces the first delay instead of running
    // beside it.
    this.stopClampDelay();
    this._clampStart = { x: Resolution.stage.getMouseX(), y: Resolution.stage.getMouseY() };
    this._clampDelay = Delay.wait(CLAMP_TIME, this.eventListenerClampClick, this);
  }

  private stopClampDelay(): void {
    this._clampDelay?.destructor();
    this._clampDelay = undefined;
    this._clampStart = undefined;
  }
}

// Interfaces leave nothing behind at run time, so the class is registered under these names for
// Interfaces.check.
Interfaces.mark(InteractiveContainer, 'ICrossContainer', 'IBuildIdDependent');
