/*
 * Turns the moves of two fingers into pinch events. A pointer that goes down is stored by its id,
 * its moves update the stored position, and the events in ENDS remove it again. With exactly two
 * stored pointers, moveFinger compares their distance with the first one measured and raises the
 * event with a Pinch. Meanwhile, plain moves are held back from the base class.
 */
import type { FederatedPointerEvent } from 'pixi.js';
import { HitArea } from '../../display/objects/HitArea';
import { InteractiveContainer } from '../../display/objects/InteractiveContainer';
import { MouseCall } from '../../display/objects/MouseCall';
import { MouseNativeCall } from '../../display/objects/MouseNativeCall';
import type { NativePointerEvent } from '../../display/objects/MouseSupport';

export interface Pinch {
  /** Distance between the fingers, divided by the distance at the start. */
  readonly delta: number;
  /** Position of the point between the fingers. */
  readonly windowX: number;
  readonly windowY: number;
}

const ENDS = [MouseNativeCall.POINTERUP, MouseNativeCall.POINTERUPOUTSIDE, MouseNativeCall.POINTEROUT];

/**
 * Transparent surface for gestures. While two fingers move on it, it raises "mousePinch" instead of
 * "mouseMove".
 */
export class Zoomer extends InteractiveContainer {
  private readonly _fingers = new Map<number, { x: number; y: number }>();
  private _initialDiff = 0;
  private _prevDiff = 0;

  constructor() {
    super();
    this.clickable = true;
    this.addListener(MouseNativeCall.POINTERDOWN, this.startFinger, this);
    this.addListener(MouseNativeCall.POINTERMOVE, this.moveFinger, this);
    for (const type of ENDS) this.addListener(type, this.endFinger, this);
  }

  override drawSize(horizontal: boolean, vertical: boolean): void {
    this.hitArea = new HitArea(0, 0, this.width, this.height, true);
    super.drawSize(horizontal, vertical);
  }

  override eventListenerMouse(event: NativePointerEvent): void {
    if (event.type !== MouseNativeCall.POINTERMOVE || this._fingers.size < 2) super.eventListenerMouse(event);
  }

  private startFinger({ pointerId, global: { x, y } }: FederatedPointerEvent): void {
    this._fingers.set(pointerId, { x, y });
  }

  private moveFinger(event: FederatedPointerEvent): void {
    if (!this._fingers.has(event.pointerId)) return;
    this.startFinger(event);
    const [one, other, third] = this._fingers.values();
    // With a third finger down nothing is measured, and the distances stay as they are until a
    // finger ends.
    if (!one || !other || third) return;
    const before = this._prevDiff;
    const distance = (this._prevDiff = Math.hypot(one.x - other.x, one.y - other.y));
    // The first measured move of a pair only records the distance. If fingers at x 0 and 100 on
    // one line then stand at 0 and 150, delta is 150 / 100 = 1.5 and windowX is 75. A distance of
    // 0 counts as not measured, so it is not used as a divisor.
    this._initialDiff ||= distance;
    if (!before) return;
    event.stopPropagation();
    if (distance === before) return;
    const between = { windowX: (one.x + other.x) / 2, windowY: (one.y + other.y) / 2 };
    this.callEvent(MouseCall.PINCH, { delta: distance / this._initialDiff, ...between } satisfies Pinch);
  }

  private endFinger({ pointerId }: FederatedPointerEvent): void {
    this._fingers.delete(pointerId);
    // A remaining finger keeps its position, but the next pair measures a new reference distance.
    this._initialDiff = this._prevDiff = 0;
  }
}
