import type { BaseContainer } from '../renderer/base';

/** Data of pointer events. */
export interface ClickData {
  readonly altKey: boolean;
  readonly shiftKey: boolean;
  readonly ctrlKey: boolean;
  readonly commandKey: boolean;
  /** 0 is the primary button. */
  readonly button: number;
  readonly doubleClick: boolean;
  readonly tripleClick: boolean;
  readonly buttonDown: boolean;
  /** Only for wheel events. Positive if the wheel is turned away from the user. */
  readonly delta?: number;
  /** In the coordinates of the owner. */
  readonly localX: number;
  readonly localY: number;
  /** In the coordinates of the canvas. */
  readonly windowX: number;
  readonly windowY: number;
  /** In scene units. */
  readonly stageX: number;
  readonly stageY: number;
  /** The objects below the pointer, from the root to the deepest one. */
  readonly subTargets: readonly BaseContainer[];
  /** The deepest object below the pointer. */
  readonly currentTarget: BaseContainer;
  /** True if the event must be ignored. */
  readonly illegal: boolean;
  /** Stops the event from reaching the parents. */
  stopPropagation(): void;
  preventDefault(): void;
}
