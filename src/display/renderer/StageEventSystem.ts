import {
  EventBoundary,
  EventsTicker,
  EventSystem,
  type Container,
  type FederatedEvent,
  type FederatedWheelEvent,
  type Renderer,
} from 'pixi.js';
import { Interfaces } from '../../core/events/Interfaces';
import { letsTapPass } from '../input/letTapPass';
import { MouseCall } from '../objects/MouseCall';

/** Private members of the renderer's event system. */
interface EventSystemHooks extends Pick<
  EventSystem,
  | 'supportsTouchEvents'
  | 'autoPreventDefault'
  | 'domElement'
  | 'resolution'
  | 'pointer'
  | 'rootBoundary'
  | 'setTargetElement'
> {
  readonly _eventsAdded: boolean;
  setCursor(mode: string): void;
  _onPointerDown(event: Event): void;
  _onPointerMove(event: Event): void;
  _onPointerUp(event: Event): void;
  _onPointerOverOut(event: Event): void;
  _normalizeToPointerData(event: Event): PointerEvent[];
  normalizeWheelEvent(event: WheelEvent): FederatedWheelEvent;
  _addEvents(): void;
  _removeEvents(): void;
}

/** The objects below the pointer, starting with the root. */
interface PointerTracking {
  readonly rootTarget: Container;
  trackingData(pointer: number): { overTargets: Container[] | null };
}

/** Finds the object below the pointer. If an object currently ignores taps, its parent gets the tap. */
class StageEventBoundary extends EventBoundary {
  private _pressBegan = 0;
  private _isTap = false;

  override mapEvent(event: FederatedEvent<UIEvent>): void {
    const { type } = event;
    if (type === 'pointerdown') this._pressBegan = performance.now();
    // Only taps are redirected. If moves were redirected, a button under a resting mouse would lose its
    // highlight.
    this._isTap = type === 'pointerdown' || type === 'pointerup';
    super.mapEvent(event);
    this._isTap = false;
  }

  override hitTest(x: number, y: number): Container {
    let hit = super.hitTest(x, y);
    if (!this._isTap) return hit;
    // Use the start of the press, because the object may have changed during the press.
    for (let object: Container | null = hit; object; object = object.parent)
      if (object.parent && letsTapPass(object, this._pressBegan)) hit = object.parent;
    return hit;
  }
}

/** The smallest wheel movement that scrolls. Smaller ones would be rounded down to 0. */
const WHEEL_STEP = 20;
const WEAK_TURN = 10;

const Base = EventSystem as unknown as new (renderer: Renderer) => EventSystemHooks;

/**
 * Event system for several renderers on one page. Each renderer only handles events inside its own element.
 * Touches are read from touch events. Their pointer events are ignored, because otherwise each press would
 * count twice.
 */
export class StageEventSystem extends Base {
  static readonly extension = EventSystem.extension;

  private _pen = false;
  /** The sum of small wheel movements. */
  private _turned = 0;

  override readonly rootBoundary = new StageEventBoundary();

  /** Makes this renderer the one that tracks a resting pointer. */
  trackRestingPointer(): void {
    const { domElement } = this;
    EventsTicker.init(this as unknown as EventSystem);
    EventsTicker.domElement = domElement;
    EventsTicker.addTickerListener();
  }

  override _onPointerDown(event: Event): void {
    if (this.accepts(event)) super._onPointerDown(event);
  }

  override _onPointerOverOut(event: Event): void {
    if (this.accepts(event)) super._onPointerOverOut(event);
  }

  override _onPointerMove(event: Event): void {
    // For a resting pointer, the renderer repeats the last move on the document.
    const repeated = event.target === document && EventsTicker.events === (this as unknown);
    if (repeated) {
      // The repeated event would otherwise always report the primary button.
      Object.defineProperties(event, { buttons: { value: this.pointer.buttons }, which: { value: 0 } });
    }
    if (repeated || this.isInside(event)) super._onPointerMove(event);
  }

  override _onPointerUp(event: Event): void {
    if (!this.accepts(event)) return;
    this.morfOriginEvent(event);
    super._onPointerUp(event);
  }

  /** Shows a hand over clickable objects, unless the object below the pointer sets another cursor. */
  override setCursor(mode: string): void {
    const { rootTarget, trackingData } = this.rootBoundary as unknown as PointerTracking;
    const { overTargets } = trackingData.call(this.rootBoundary, this.pointer.pointerId);
    const isHeard = (type: string) =>
      overTargets?.some(
        object => object !== rootTarget && Interfaces.cast(object, 'IEventCaller')?.hasEvents(type),
      );
    super.setCursor(mode || (isHeard(MouseCall.CLICK) ? 'pointer' : ''));
    // Continue to track a resting pointer over an object with a hover state. Otherwise the object wouldn't
    // notice when something covers it.
    if (isHeard(MouseCall.OUT)) EventsTicker.pauseUpdate = false;
  }

  /**
   * The renderer creates pointer data for touches without the original event. Adds the properties that
   * listeners need.
   */
  override _normalizeToPointerData(event: Event): PointerEvent[] {
    const pointers = super._normalizeToPointerData(event);
    for (const pointer of pointers) {
      if ((pointer as Event) === event) continue;
      Object.assign(pointer, {
        timeStamp: event.timeStamp,
        preventDefault: () => event.cancelable && event.preventDefault(),
        stopPropagation: () => event.stopPropagation(),
      });
    }
    return pointers;
  }

  /** Slow scrolling on a touchpad consists of many small movements. Adds them up until they count. */
  override normalizeWheelEvent(native: WheelEvent): FederatedWheelEvent {
    const event = super.normalizeWheelEvent(native);
    const { deltaY } = event;
    const weak = Math.abs(deltaY) <= WEAK_TURN;
    if (!weak || deltaY * this._turned < 0) this._turned = 0;
    if (!weak) return event;
    this._turned += deltaY;
    event.deltaY = Math.trunc(this._turned / WHEEL_STEP) * WHEEL_STEP;
    this._turned -= event.deltaY;
    return event;
  }

  /** A release on a child of the target element counts as a release on the target element. */
  morfOriginEvent(event: Event): void {
    const target = this.domElement;
    if (event.target === target || !this.isInside(event)) return;
    const path = event.composedPath().slice(1);
    Object.defineProperties(event, {
      target: { value: target, configurable: true },
      composedPath: { value: () => path, configurable: true },
    });
  }

  override _addEvents(): void {
    const added = this._eventsAdded;
    super._addEvents();
    if (added || !this._eventsAdded || !this.supportsTouchEvents) return;
    const { domElement } = this;
    domElement.addEventListener('touchstart', this._onPointerDown, { capture: true, passive: false });
    domElement.addEventListener('touchend', this._onPointerUp, { capture: true, passive: false });
    domElement.addEventListener('touchmove', this._onPointerMove, { capture: true, passive: false });
  }

  override _removeEvents(): void {
    const { domElement } = this;
    if (this._eventsAdded && domElement) {
      domElement.removeEventListener('touchstart', this._onPointerDown, true);
      domElement.removeEventListener('touchend', this._onPointerUp, true);
      domElement.removeEventListener('touchmove', this._onPointerMove, true);
    }
    super._removeEvents();
  }

  /**
   * Some pens raise touch events in addition to pointer events, so their touch events are ignored. Pens on
   * computers only raise pointer events.
   */
  private accepts(event: Event): boolean {
    const { type, pointerType } = event as PointerEvent;
    if (type === 'pointerdown') this._pen = pointerType === 'pen';
    const repeated = type.startsWith('touch')
      ? this._pen
      : this.supportsTouchEvents && pointerType === 'touch';
    return !repeated && this.isInside(event);
  }

  private isInside(event: Event): boolean {
    return event.target instanceof Node && this.domElement?.contains(event.target);
  }
}
