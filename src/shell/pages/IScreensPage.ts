/*
 * Contract between a page and its screens, made of types alone, so that it adds no import at
 * runtime.
 */
import type { InteractionNode } from '../../dialogs/layer/InteractionNode';
import type { IApplication } from './IApplication';
import type { ViewParams } from './SwitchRequest';

/** A page, as its screens see it. Screens refer to each other by id. */
export interface IScreensPage {
  readonly application: IApplication;
  /**
   * Fallback for a screen that has no dialog layer of its own.
   */
  readonly interaction: InteractionNode | undefined;
  readonly elements: ReadonlyMap<string, unknown>;
  readonly size: number;
  readonly switching: boolean;
  hasScreen(id: string): boolean;
  add(id: string, params?: ViewParams): void;
  addEmpty(id: string, params?: ViewParams): void;
  swap(id: string, params?: ViewParams): void;
  back(params?: ViewParams): boolean;
  backTo(id: string): boolean;
  /**
   * `waiter` and `reason` may be omitted here, unlike in `IApplication.setWaiting`.
   */
  setWaiting(id: string, lock: boolean, waiter?: boolean, reason?: string): void;
}
