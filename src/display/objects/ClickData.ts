import type { BaseContainer } from '../renderer/base';

/** What listeners of pointer events are told. */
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
  /** Wheel turns only: positive when turned away from the user. */
  readonly delta?: number;
  /** In the owner's own coordinates. */
  readonly localX: number;
  readonly localY: number;
  /** On the drawing surface. */
  readonly windowX: number;
  readonly windowY: number;
  /** In scene units. */
  readonly stageX: number;
  readonly stageY: number;
  /** The objects under the pointer, from the root to the deepest. */
  readonly subTargets: readonly BaseContainer[];
  /** The deepest object hit. */
  readonly currentTarget: BaseContainer;
  /** Set when the event must be dropped. */
  readonly illegal: boolean;
  /** The event goes no further up the display tree. */
  stopPropagation(): void;
  preventDefault(): void;
}
