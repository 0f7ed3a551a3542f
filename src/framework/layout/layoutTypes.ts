import type { EventCallback, IEventCaller } from '../../core/events/Interfaces';
import type { INode } from '../../core/xml/INode';

/** Ways in which a node arranges its children. */
export type ContainerKey = 'simple' | 'h' | 'v' | 'grid' | 'mason' | 'hc' | 'vc';

/** Sources of a node's size. */
export type BoxKey = 'simple' | 'cs' | 'o' | 'as' | 's' | 'tl';

/** Cases in which a container updates a child although the child's rectangle is the same. */
export type RedrawPolicy = 'alwaysChildren' | 'alwaysInParent' | 'resized';

/**
 * Element that a node can place. `setSize` and `setPosition` are used if the element has the markers for
 * them.
 */
export interface LayoutTarget {
  width: number;
  height: number;
  x: number;
  y: number;
  pivot?: unknown;
  name?: string;
}

/** Enables or disables the nodes that name it. Raises "enabler" when its state may have changed. */
export interface LayoutEnabler {
  name?: string;
  isLayoutEnabled(layout?: unknown): boolean;
  addEvent(type: string, callback: EventCallback, context?: unknown): void;
  removeEvent(type: string, callback: EventCallback, context?: unknown): void;
}

/** Converts a number with a unit. */
export type LengthConverter = (value: number, unit: string) => number;

/** Layout that owns the nodes, as they see it. */
export interface LayoutRoot {
  readonly isAutoSize: boolean;
  readonly enabled: boolean;
  readonly theme: string;
  readonly context: unknown;
  readonly sources: { getRect(path: string): INode | null } | undefined;
  readonly width: number;
  readonly height: number;
  getTarget(path: string): unknown;
  getSpecialValue(unit: string, converter: LengthConverter): number;
  /** Runs an update now, or after the running one. */
  place(placing: () => void): void;
  /** Measures the whole tree again. */
  measure(): void;
}

type Listened = Pick<IEventCaller, 'addEvent' | 'removeEvent'>;

/** Item of a collection that a layout places. */
export interface CollectionItem extends Listened {
  readonly width: number;
  readonly height: number;
  setPosition(x: number, y: number): void;
  redraw(): void;
}

/** Element that can take its size from its content. A limit of 0 means no limit. */
export interface AutoSized {
  isAutoSize: boolean;
  minWidth: number;
  minHeight: number;
  maxWidth: number;
  maxHeight: number;
}

declare module '../../core/events/Interfaces' {
  interface Markers {
    IAutoSize: AutoSized;
    /** Raises "change" when its items change. Items may be missing. */
    ICollection: Listened & { readonly items: readonly (CollectionItem | null | undefined)[] };
    /** Has its own scale for "sp" lengths. */
    IScaleDependent: { getScale(): number };
    /** Draws waiting changes immediately. */
    IQVRender: { redraw(): void };
  }
}
