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

/** What the renderer's event system keeps to itself. */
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

/** What lies under the pointer, the root first. */
interface PointerTracking {
  readonly rootTarget: Container;
  trackingData(pointer: number): { overTargets: Container[] | null };
}

/** Finds what lies under the pointer. A tap on what ignores it goes to the parent. */
class StageEventBoundary extends EventBoundary {
  private _pressBegan = 0;
  private _isTap = false;

  override mapEvent(event: FederatedEvent<UIEvent>): void {
    const { type } = event;
    if (type === 'pointerdown') this._pressBegan = performance.now();
    // A button under a resting mouse keeps its highlight: moves are not ignored.
    this._isTap = type === 'pointerdown' || type === 'pointerup';
    super.mapEvent(event);
    this._isTap = false;
  }

  override hitTest(x: number, y: number): Container {
    let hit = super.hitTest(x, y);
    if (!this._isTap) return hit;
    // The start of the press counts: the target may have changed while the finger was down.
    for (let object: Container | null = hit; object; object = object.parent)
      if (object.parent && letsTapPass(object, this._pressBegan)) hit = object.parent;
    return hit;
  }
}

/** The least turn of the wheel that moves anything, and what alone would be rounded down to nothing. */
const WHEEL_STEP = 20;
const WEAK_TURN = 10;

const Base = EventSystem as unknown as new (renderer: Renderer) => EventSystemHooks;

/**
 * Several renderers listen at once here, so each takes only what happens inside its own element. Touches come from
 * touch events; their pointer events would press and release everything twice.
 */
export class StageEventSystem extends Base {
  static readonly extension = EventSystem.extension;

  private _pen = false;
  /** What weak turns of the wheel have added up to. */
  private _turned = 0;

  override readonly rootBoundary = new StageEventBoundary();

  /** Lets the objects that follow a resting pointer follow the one of this renderer. */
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
    // The renderer repeats the last move of a resting pointer on the document itself.
    const repeated = event.target === document && EventsTicker.events === (this as unknown);
    if (repeated) {
      // Made up, it would always tell of the primary button.
      Object.defineProperties(event, { buttons: { value: this.pointer.buttons }, which: { value: 0 } });
    }
    if (repeated || this.isInside(event)) super._onPointerMove(event);
  }

  override _onPointerUp(event: Event): void {
    if (!this.accepts(event)) return;
    this.morfOriginEvent(event);
    super._onPointerUp(event);
  }

  /** A hand over what can be pressed, where what lies under the pointer asks for no other sign. */
  override setCursor(mode: string): void {
    const { rootTarget, trackingData } = this.rootBoundary as unknown as PointerTracking;
    const { overTargets } = trackingData.call(this.rootBoundary, this.pointer.pointerId);
    const isHeard = (type: string) =>
      overTargets?.some(
        object => object !== rootTarget && Interfaces.cast(object, 'IEventCaller')?.hasEvents(type),
      );
    super.setCursor(mode || (isHeard(MouseCall.CLICK) ? 'pointer' : ''));
    // What is lit hears it, too, when something comes between it and a resting pointer.
    if (isHeard(MouseCall.OUT)) EventsTicker.pauseUpdate = false;
  }

  /** The renderer hands touches on without their event: give them what listeners ask of one. */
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

  /** A touchpad's slow scrolling comes in turns that are each too weak to count: here they count together. */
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

  /** A release over an element inside the target element counts as one on the target element. */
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

  /** Some pens raise touch events besides their own; those of a computer don't, so there theirs must count. */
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
