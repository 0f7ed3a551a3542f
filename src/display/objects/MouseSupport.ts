import { Point, type FederatedPointerEvent, type FederatedWheelEvent } from 'pixi.js';
import { QVLog } from '../../core/log/QVLog';
import { MathQV } from '../../core/utils/MathQV';
import type { BaseContainer } from '../renderer/base';
import { Resolution } from '../stage/Resolution';
import type { ClickData } from './ClickData';
import { DisplayUtils } from './DisplayUtils';
import { MouseCall } from './MouseCall';
import { MouseNativeCall } from './MouseNativeCall';

export type NativePointerEvent = FederatedPointerEvent | FederatedWheelEvent;

const CALL_TYPES: Record<string, string> = {
  [MouseNativeCall.CLICK]: MouseCall.CLICK,
  [MouseNativeCall.POINTERTAP]: MouseCall.CLICK,
  [MouseNativeCall.POINTERDOWN]: MouseCall.DOWN,
  [MouseNativeCall.POINTERUP]: MouseCall.UP,
  [MouseNativeCall.POINTERUPOUTSIDE]: MouseCall.UP,
  [MouseNativeCall.POINTEROVER]: MouseCall.OVER,
  [MouseNativeCall.POINTEROUT]: MouseCall.OUT,
  [MouseNativeCall.POINTERMOVE]: MouseCall.MOVE,
  [MouseNativeCall.POINTERLEAVE]: MouseCall.LEAVE,
  [MouseNativeCall.MOUSEWHEEL]: MouseCall.WHEEL,
};

/** The renderer events for each event that both containers and the stage raise. */
export const NATIVE_EVENTS: Record<string, readonly string[]> = {
  [MouseCall.CLICK]: [MouseNativeCall.POINTERTAP],
  [MouseCall.WHEEL]: [MouseNativeCall.MOUSEWHEEL],
  [MouseCall.DOWN]: [MouseNativeCall.POINTERDOWN],
  [MouseCall.UP]: [MouseNativeCall.POINTERUP, MouseNativeCall.POINTERUPOUTSIDE],
  [MouseCall.OVER]: [MouseNativeCall.POINTEROVER],
  [MouseCall.MOVE]: [MouseNativeCall.POINTERMOVE],
};

const SUPPORTED = new Set<string>([
  MouseCall.DOWN,
  MouseCall.UP,
  MouseCall.OVER,
  MouseCall.OUT,
  MouseCall.CLICK,
  MouseCall.WHEEL,
  MouseCall.MOVE,
  MouseCall.DOUBLE_CLICK,
  MouseCall.CLAMP_CLICK,
]);

/** When these events arrive, the list of current touches no longer contains the touch. */
const ENDING = new Set<string>([MouseCall.OUT, MouseCall.UP, MouseCall.CLICK]);

const PRESSES = new Set<string>([MouseCall.DOWN, MouseCall.CLICK]);

const WHEEL_STEP = 20;

const local = new Point();

/** Converts the renderer's pointer events. */
export class MouseSupport {
  static getClickType(event: { type: string }): string | undefined {
    const type = CALL_TYPES[event.type];
    if (!type) QVLog.error(`Unknown mouse event type '${event.type}'`, MouseSupport);
    return type;
  }

  /** Returns true if containers can raise the event. */
  static isEventSupported(type: string): boolean {
    return SUPPORTED.has(type);
  }

  static getClickData(
    event: NativePointerEvent,
    owner: BaseContainer,
    type: string,
    double?: 'DOUBLE' | 'TRIPLE' | null,
  ): ClickData {
    const native = event.nativeEvent as PointerEvent & Partial<TouchEvent>;
    const touch = (ENDING.has(type) ? native.changedTouches : native.touches)?.[0];
    const windowX = touch?.clientX ?? event.global.x;
    const windowY = touch?.clientY ?? event.global.y;
    const stage = Resolution.stage;
    const stageX = MathQV.round(windowX / stage.scaleX - stage.x, 2);
    const stageY = MathQV.round(windowY / stage.scaleY - stage.y, 2);
    event.getLocalPosition(owner, local);
    // `Math.round` rounds halves up, so -1.5 becomes -1.
    const delta = type === MouseCall.WHEEL && Math.round(-(event as FederatedWheelEvent).deltaY / WHEEL_STEP);
    return {
      altKey: event.altKey,
      shiftKey: event.shiftKey,
      ctrlKey: event.ctrlKey,
      commandKey: event.metaKey,
      button: event.button,
      doubleClick: double === 'DOUBLE',
      tripleClick: double === 'TRIPLE',
      buttonDown: event.buttons === 1 || native.which === 1 || native.type === 'touchmove',
      ...(delta !== false && { delta }),
      localX: local.x,
      localY: local.y,
      windowX,
      windowY,
      stageX,
      stageY,
      subTargets: event.composedPath() as BaseContainer[],
      currentTarget: event.target as BaseContainer,
      // The swipe of a touchpad begins and ends with events without a distance. They must not count as
      // scrolling down.
      illegal:
        delta === 0 ||
        (PRESSES.has(type) && isSecondary(event, owner)) ||
        (type === MouseCall.OUT && staysInside(event, owner)) ||
        (type === MouseCall.MOVE && stageX === 0 && stageY === 0),
      stopPropagation() {
        // The renderer passes its own event on to the parents, regardless of the page's event.
        event.stopPropagation();
        native.stopPropagation?.();
      },
      preventDefault: () => native.preventDefault?.(),
    };
  }
}

/**
 * Returns true for other mouse buttons, which open the browser's menu. Only the stage handles them, for
 * elements that any press closes.
 */
function isSecondary({ button }: NativePointerEvent, owner: BaseContainer): boolean {
  return button > 0 && owner !== Resolution.stage;
}

/** Returns true if the pointer only moved to another object inside the owner. */
function staysInside(event: NativePointerEvent, owner: BaseContainer): boolean {
  const top = event.manager.hitTest(event.global.x, event.global.y);
  return DisplayUtils.objectContained(top, owner);
}
