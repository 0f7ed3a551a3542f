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

/** What the renderer must tell for each event that containers and the stage raise alike. */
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

/** Touches that have just ended are no longer among the current ones. */
const ENDING = new Set<string>([MouseCall.OUT, MouseCall.UP, MouseCall.CLICK]);

const PRESSES = new Set<string>([MouseCall.DOWN, MouseCall.CLICK]);

const WHEEL_STEP = 20;

const local = new Point();

/** Turns the renderer's pointer events into the system's. */
export class MouseSupport {
  static getClickType(event: { type: string }): string | undefined {
    const type = CALL_TYPES[event.type];
    if (!type) QVLog.error(`Unknown mouse event type '${event.type}'`, MouseSupport);
    return type;
  }

  /** Whether a container can raise the event. */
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
    // Halves go up, so that -1.5 is -1.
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
      // A touchpad's swipe begins and ends with turns of nothing, which are no turns down.
      illegal:
        delta === 0 ||
        (PRESSES.has(type) && isSecondary(event, owner)) ||
        (type === MouseCall.OUT && staysInside(event, owner)) ||
        (type === MouseCall.MOVE && stageX === 0 && stageY === 0),
      stopPropagation() {
        // The renderer takes its own event up the display tree, whatever becomes of the page's.
        event.stopPropagation();
        native.stopPropagation?.();
      },
      preventDefault: () => native.preventDefault?.(),
    };
  }
}

/** Who presses another button wants the browser's menu; only the stage hears of it, and what closes at any press. */
function isSecondary({ button }: NativePointerEvent, owner: BaseContainer): boolean {
  return button > 0 && owner !== Resolution.stage;
}

/** Whether the pointer only moved on to another object of the owner's subtree. */
function staysInside(event: NativePointerEvent, owner: BaseContainer): boolean {
  const top = event.manager.hitTest(event.global.x, event.global.y);
  return DisplayUtils.objectContained(top, owner);
}
