import type { EventCallback, IEventCaller } from '../../core/events/Interfaces';
import type { INode } from '../../core/xml/INode';

/** How a node arranges its children. */
export type ContainerKey = 'simple' | 'h' | 'v' | 'grid' | 'mason' | 'hc' | 'vc';

/** Where the size of a node comes from. */
export type BoxKey = 'simple' | 'cs' | 'o' | 'as' | 's' | 'tl';

/** When a container lays a child out again although its own rectangle stayed the same. */
export type RedrawPolicy = 'alwaysChildren' | 'alwaysInParent' | 'resized';

/** What a node needs of an element to place it; `setSize` and `setPosition` are used where markers promise them. */
export interface LayoutTarget {
  width: number;
  height: number;
  x: number;
  y: number;
  pivot?: unknown;
  name?: string;
}

/** Switches the nodes that name it; raises "enabler" when its answer may have changed. */
export interface LayoutEnabler {
  name?: string;
  isLayoutEnabled(layout?: unknown): boolean;
  addEvent(type: string, callback: EventCallback, context?: unknown): void;
  removeEvent(type: string, callback: EventCallback, context?: unknown): void;
}

/** Converts a number with its unit. */
export type LengthConverter = (value: number, unit: string) => number;

/** What the nodes need of the layout that owns them. */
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
  /** At once, or after what is being placed. */
  place(placing: () => void): void;
  /** Measures the whole tree again. */
  measure(): void;
}

type Listened = Pick<IEventCaller, 'addEvent' | 'removeEvent'>;

/** An element of a collection that a layout places. */
export interface CollectionItem extends Listened {
  readonly width: number;
  readonly height: number;
  setPosition(x: number, y: number): void;
  redraw(): void;
}

/** An element that can take its size from its content. Limits of 0 are none. */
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
    /** Raises "change" when its items changed; entries may be missing. */
    ICollection: Listened & { readonly items: readonly (CollectionItem | null | undefined)[] };
    /** Has a scale of its own for "sp" lengths. */
    IScaleDependent: { getScale(): number };
    /** Draws pending changes at once. */
    IQVRender: { redraw(): void };
  }
}
